#pragma once

#include "engine/ui/IWheelHandler.h"
#include "engine/ui/Slider.h"

namespace Engine {

// Moves a content that is larger than the rectangle through which it is seen. It glides on after a drag, and springs
// back from beyond the ends.
class ScrollView : public Component,
                   public IDragHandler,
                   public IBeginDragHandler,
                   public IEndDragHandler,
                   public IWheelHandler {
public:
    void Fields(FieldVisitor& v) override;
    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void OnLateUpdate() override;

    // These may also be called to pass on the drags of something inside.
    void OnDragPossible(PointerEvent&) override { _speed = {}; }
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

    RectTransform* Content() const { return _content.Get(); }
    void SetContent(RectTransform* content) { _content = content; }
    // None: the view's own rectangle.
    RectTransform* Viewport() const { return _viewport ? _viewport.Get() : Object().Rect(); }
    void SetHorizontal(bool horizontal) { _horizontal = horizontal; }
    void SetVertical(bool vertical) { _vertical = vertical; }

    // Horizontal 0 is left, vertical 1 is top; beyond them while it is pulled over the end. A content that fits stands
    // at 0 and 1, and setting does nothing.
    Vector2 NormalizedPosition() const { return {HorizontalPosition(), VerticalPosition()}; }
    float HorizontalPosition() const { return PositionAlong(0); }
    float VerticalPosition() const { return PositionAlong(1); }
    void SetNormalizedPosition(Vector2 position);
    void SetHorizontalPosition(float position);
    void SetVerticalPosition(float position);

    // Moves as little as it takes to see a part of the content, or its beginning if it is too large.
    void BringIntoView(const RectTransform& part);

    void Wheel(float notches) override;

    bool IsDragged() const { return _isDragging; }
    // Ends the glide.
    void Stop();

    // On every movement.
    Signal<Vector2> Changed;

private:
    // The content's place in the viewport's space.
    Rect ContentPlace() const;
    float PositionAlong(int axis) const;
    void PutAlong(int axis, float position);
    void MoveContent(Vector2 by);
    // How far the content has to go to cover the viewport again.
    Vector2 Excess(const Rect& content) const;
    void Report();
    // The bars show the place, and set it. They are only seen where there is a way to go.
    void ShowBars();

    bool IsReady() const { return _content && Viewport(); }

    Ref<RectTransform> _content, _viewport;
    Ref<ScrollBar> _horizontalBar, _verticalBar;
    bool _horizontal = true, _vertical = true;
    bool _glides = true;
    float _slowing = 0.135f;  // what is left of the speed after a second
    float _springTime = 0.1f;

    bool _isDragging = false;
    Vector2 _grip;  // from the pointer to the content's corner, as if there were no ends
    Vector2 _speed, _lastPlace;
    Vector2 _reported{-1e9f, -1e9f};
    Connections _barConnections;
    bool _isShowingBars = false;
};

}  // namespace Engine
