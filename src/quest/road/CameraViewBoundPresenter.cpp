/*
 * Slides the view between two framings of one focus box, for walking right and walking left.
 * _approachProgress carries the state from call to call: 0 is the backward framing, 1 the forward
 * one. Walk steps and the final alignment both move it and hand the resulting box to the view
 * bound.
 */
#include "quest/road/CameraViewBoundPresenter.h"

#include <algorithm>

#include "async/util/DeltaTimer.h"

namespace Tavrin::Omber::QuestRoad {

using namespace Engine;

// The edge that the walkers come from stays, and so does the ground.
Box3 CameraViewBoundPresenter::Rescale(const Box3& box, float rate, FocusMode mode) {
    const Vector3 size = box.Size() * rate;
    Vector3 growth = (size - box.Size()) * 0.5f;
    if (mode == FocusMode::Backward) growth.x = -growth.x;
    return Box3::FromSize(box.centre + growth, size);
}

CameraViewBoundPresenter::Framings CameraViewBoundPresenter::Frame(const Box3& focusBounds) const {
    return {Rescale(_forwardResolver.CalculateViewBounds(focusBounds), _sizeRate, FocusMode::Forward),
            Rescale(_backwardResolver.CalculateViewBounds(focusBounds), _sizeRate, FocusMode::Backward)};
}

Box3 CameraViewBoundPresenter::Framings::At(float progress) const {
    return Box3::FromSize(backward.centre + (forward.centre - backward.centre) * progress, forward.Size());
}

void CameraViewBoundPresenter::UpdateViewBound(const Box3& focusBounds) {
    const Framings framings = Frame(focusBounds);
    const float step = _focusMode == FocusMode::Forward ? APPROACH_PER_STEP : -APPROACH_PER_STEP;
    // Counted in calls, not in time: a full slide from 0 to 1 takes about 100 of them.
    _approachProgress = std::clamp(_approachProgress + step, 0.0f, 1.0f);
    Box3 box = framings.At(_approachProgress);
    const float width = box.Size().x;
    // The limit shifts with the rate, so that the left edge stops at the same place: at width 12
    // and rate 1.2 the middle stops at limit + 1, the edge at limit - 5.
    box.centre.x = std::max(box.centre.x, _leftLimit + (width - width / _sizeRate) / 2);
    _viewBound.UpdateBounds(box);
    // A view that was held by the limit slides on from where it is.
    const float way = (framings.forward.centre - framings.backward.centre).Length();
    if (way != 0) _approachProgress = (box.centre - framings.backward.centre).Length() / way;
}

void CameraViewBoundPresenter::UpdateViewBoundSizeRate(float sizeRate) {
    // The current bounds already contain the old rate, so only the ratio is applied: from 1.2 to
    // 1.5 they grow by 1.25.
    const float change = sizeRate / _sizeRate;
    _sizeRate = sizeRate;
    _viewBound.UpdateBoundSize(Rescale(_viewBound.Bounds(), change, _focusMode));
}

Tessel::Routine CameraViewBoundPresenter::AlignFocusForward(Box3 focusBounds, float duration) {
    const Framings framings = Frame(focusBounds);
    const float missing = 1 - _approachProgress;
    for (float time = 0; time < duration;) {
        time += DeltaTimer::Timer().DeltaTime();
        // By all the time that has passed, not by the step's: the view slides faster and faster.
        _approachProgress = std::clamp(_approachProgress + time * missing / duration, 0.0f, 1.0f);
        _viewBound.UpdateBounds(framings.At(_approachProgress));
        co_yield Tessel::NextFrame;
    }
    // With a duration of 0 the loop is skipped and the view jumps here at once.
    _viewBound.UpdateBounds(framings.forward);
}

}  // namespace Tavrin::Omber::QuestRoad
