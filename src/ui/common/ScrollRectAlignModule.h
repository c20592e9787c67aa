#pragma once

#include "async/executors/Executor.h"
#include "engine/core/Clock.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {
class GridLayout;
class ScrollView;
}  // namespace Engine

namespace Tavrin::Omber::Common::CanvasUI {

// Brings a scroll view to a whole cell along one direction, once it has nearly come to rest.
class GridOneDirectionAlignImpl {
public:
    // The threshold is a movement in one step, all lengths are units of the content.
    GridOneDirectionAlignImpl(Engine::ScrollView& scrollView, int axis, float scrollableLength, float cellSize,
                              int cellCount, float speedThresholdToStartAlign, float approachDuration);

    Tessel::Routine Align();

private:
    // 1 at the top or at the right.
    float Position() const;
    void SetPosition(float normalized);
    // From there, along the content.
    float Distance() const { return (1 - Position()) * _scrollableLength; }

    Engine::Ref<Engine::ScrollView> _scrollView;
    int _axis;
    float _scrollableLength, _cellSize;
    int _cellCount;
    float _speedThresholdToStartAlign, _approachDuration;
};

// On the object of a scroll view whose content is a grid: after a drag, whole cells stand at its beginning.
class ScrollRectAlignModule final : public Engine::Component,
                                    public Engine::IBeginDragHandler,
                                    public Engine::IEndDragHandler {
public:
    enum class Direction { Vertical, Horizontal };

    void Fields(Engine::FieldVisitor& v) override;
    void OnStart() override { _executor.Add(Align()); }
    void OnUpdate() override { _executor.Resume(Clock().Delta()); }
    void OnBeginDrag(Engine::PointerEvent&) override { _isAligning = false; }
    void OnEndDrag(Engine::PointerEvent&) override { _isAligning = true; }

private:
    Tessel::Routine Align();
    // None when everything fits.
    std::unique_ptr<GridOneDirectionAlignImpl> CreateAlignImpl() const;

    Engine::Ref<Engine::ScrollView> _scrollView;
    Engine::Ref<Engine::GridLayout> _layout;
    Direction _direction = Direction::Vertical;
    float _speedThresholdToStartAlign = 0;
    float _alignDuration = 0.3f;  // seconds
    bool _isAligning = false;     // from the end of a drag on
    Tessel::Executor _executor{*this};
};
const Engine::EnumTable& NamesOf(ScrollRectAlignModule::Direction);

}  // namespace Tavrin::Omber::Common::CanvasUI
