/*
 * Moves a scroll view to a cell boundary after a drag. One long-lived routine waits for the drag's
 * end, measures the layout anew and steps an inner routine that waits for the content to slow down
 * and then glides it into place. The drag handlers talk to it only through _isAligning, so a new
 * drag cancels the glide at the next step.
 */
#include "ui/common/ScrollRectAlignModule.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "async/executors/Coroutine.h"
#include "engine/data/EnumNames.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/ScrollView.h"

namespace Tavrin::Omber::Common::CanvasUI {

using Tessel::Coroutine;
using Tessel::NextFrame;
using Tessel::Routine;

ENUM_NAMES(ScrollRectAlignModule::Direction, Name, Vertical, Horizontal)

GridOneDirectionAlignImpl::GridOneDirectionAlignImpl(Engine::ScrollView& scrollView, int axis, float scrollableLength,
                                                     float cellSize, int cellCount, float speedThresholdToStartAlign,
                                                     float approachDuration)
    : _scrollView(&scrollView),
      _axis(axis),
      _scrollableLength(scrollableLength),
      _cellSize(cellSize),
      _cellCount(cellCount),
      _speedThresholdToStartAlign(speedThresholdToStartAlign),
      _approachDuration(approachDuration) {}

float GridOneDirectionAlignImpl::Position() const { return _scrollView->NormalizedPosition()[_axis]; }

void GridOneDirectionAlignImpl::SetPosition(float normalized) {
    // Ends the scroll view's own movement first, so that it doesn't work against the position set
    // here.
    _scrollView->Stop();
    if (_axis == 0) {
        _scrollView->SetHorizontalPosition(normalized);
    } else {
        _scrollView->SetVerticalPosition(normalized);
    }
}

Routine GridOneDirectionAlignImpl::Align() {
    // Infinity makes the loop run at least once, since a speed is known only after two readings a
    // frame apart. With a threshold of 0 it waits until the position no longer changes at all.
    float speed = std::numeric_limits<float>::infinity();
    for (float current = Distance(); speed > _speedThresholdToStartAlign;) {
        co_yield NextFrame;
        speed = std::abs(Distance() - current);
        current = Distance();
    }

    const float origin = Position();
    // At a distance of 260 with cells of 100, the nearest row is 3; if 1000 can be scrolled, the
    // target is 1 - 300 / 1000 = 0.7.
    const int row = std::clamp(static_cast<int>(std::nearbyint(Distance() / _cellSize)), 0, _cellCount);
    const float target = 1 - static_cast<float>(row) * _cellSize / _scrollableLength;
    float rate = 0;
    do {
        rate += Coroutine::Delta() / _approachDuration;
        SetPosition(Engine::Lerp(origin, target, rate));
        co_yield NextFrame;
    } while (rate < 1);
    // The last step may carry the rate past 1, so the end is set exactly.
    SetPosition(target);
}

void ScrollRectAlignModule::Fields(Engine::FieldVisitor& v) {
    v("_scrollView", _scrollView);
    v("_layout", _layout);
    v("_direction", _direction);
    v("_speedThresholdToStartAlign", _speedThresholdToStartAlign);
    v("_alignDuration", _alignDuration);
}

std::unique_ptr<GridOneDirectionAlignImpl> ScrollRectAlignModule::CreateAlignImpl() const {
    const int axis = _direction == Direction::Horizontal ? 0 : 1;
    const float content = _layout->Object().Rect()->Size()[axis];
    const float scrollable = content - _scrollView->Object().Rect()->Size()[axis];
    const float cell = _layout->CellSize()[axis] + _layout->Spacing()[axis];
    // Both are divisors later on, so neither may be zero. Content of 1000 in a view of 400 leaves
    // 600 to scroll; cells of 90 with a spacing of 10 count as 100, ten in all.
    if (scrollable <= 0 || cell <= 0) return nullptr;
    return std::make_unique<GridOneDirectionAlignImpl>(*_scrollView, axis, scrollable, cell,
                                                       static_cast<int>(std::nearbyint(content / cell)),
                                                       _speedThresholdToStartAlign, _alignDuration);
}

Routine ScrollRectAlignModule::Align() {
    for (;;) {
        while (!_isAligning) co_yield NextFrame;
        if (const auto impl = CreateAlignImpl()) {
            Coroutine aligning(impl->Align());
            while (_isAligning && !aligning.Finished()) {
                // The inner routine runs only when resumed here; leaving the block destroys it,
                // wherever it stands.
                aligning.Resume(Coroutine::Delta());
                co_yield NextFrame;
            }
        }
        // Without this the outer loop would align again at once, and with nothing to scroll it
        // would spin without ever yielding.
        _isAligning = false;
    }
}

}  // namespace Tavrin::Omber::Common::CanvasUI
