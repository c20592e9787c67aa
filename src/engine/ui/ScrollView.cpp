#include "engine/ui/ScrollView.h"

#include "engine/ui/Layout.h"
#include "engine/ui/ScreenPoints.h"

namespace Engine {
namespace {

// Shorter distances, and speeds below it, are no movement.
constexpr float kRest = 0.01f;
constexpr float kSlowest = 1;  // units a second
constexpr float kNotch = 120;  // units

// How far the content follows a finger that has pulled it this far over its end.
float Yield(float pulled, float room) {
    return room > 0 ? std::copysign((1 - 1 / (std::abs(pulled) * 0.55f / room + 1)) * room, pulled) : 0;
}
// How far the finger must have pulled.
float Unyield(float yielded, float room) {
    const float share = room > 0 ? std::min(std::abs(yielded) / room, 0.95f) : 0;
    return std::copysign((1 / (1 - share) - 1) * room / 0.55f, yielded);
}

}  // namespace

void ScrollView::Fields(FieldVisitor& v) {
    v("content", _content);
    v(Key("viewport").Optional(), _viewport);
    v("horizontal", _horizontal);
    v("vertical", _vertical);
    v(Key("horizontalBar").Optional(), _horizontalBar);
    v(Key("verticalBar").Optional(), _verticalBar);
    v("glides", _glides);
    v("slowing", _slowing);
    v("springTime", _springTime);
}

void ScrollView::OnEnable() {
    _barConnections.Disconnect();
    for (const int axis : {0, 1}) {
        ScrollBar* bar = axis == 0 ? _horizontalBar.Get() : _verticalBar.Get();
        if (!bar) continue;
        bar->Changed.Connect(_barConnections, [this, axis](float value) {
            if (_isShowingBars) return;
            PutAlong(axis, value);
            Report();
        });
    }
}

// ---- Places --------------------------------------------------------------------------------------------------------

Rect ScrollView::ContentPlace() const {
    const RectTransform &content = *_content, &viewport = *Viewport();
    const Rect own = content.Rect();
    if (content.Object().Parent() == &viewport.Object() && content.LocalRotation() == Quaternion()) {
        const Vector2 scale = content.LocalScale().XY(), place = content.LocalPosition().XY();
        return Rect::FromCorners(place + own.Min() * scale, place + own.Max() * scale);
    }
    const auto corners = content.WorldCorners();
    return Rect::FromCorners(viewport.PointToLocal(corners[0]).XY(), viewport.PointToLocal(corners[2]).XY());
}

Vector2 ScrollView::Excess(const Rect& content) const {
    const Rect view = Viewport()->Rect();
    Vector2 way;
    for (const int axis : {0, 1}) {
        const float hidden = (content.Size() - view.Size())[axis];
        const float before = (content.Min() - view.Min())[axis];  // above 0: the view shows what is before it
        if (hidden <= kRest) {
            // There is no way to go: it rests where its pivot says.
            way[axis] = -hidden * _content->Pivot()[axis] - before;
        } else {
            way[axis] = std::clamp(before, -hidden, 0.0f) - before;
        }
        if (std::abs(way[axis]) < kRest / 10) way[axis] = 0;
    }
    return way;
}

float ScrollView::PositionAlong(int axis) const {
    if (!IsReady()) return axis == 0 ? 0 : 1;
    const Rect content = ContentPlace(), view = Viewport()->Rect();
    const float hidden = (content.Size() - view.Size())[axis];
    if (hidden <= kRest) return axis == 0 ? 0 : 1;
    const float position = (view.Min() - content.Min())[axis] / hidden, end = std::round(position);
    return std::abs(position - end) < 1e-5f ? end : position;
}

void ScrollView::MoveContent(Vector2 by) {
    if (by == Vector2()) return;
    Engine::Transform& content = *_content;
    const SceneObject* parent = _content->Object().Parent();
    if (parent == &Viewport()->Object()) {
        content.SetLocalPosition(content.LocalPosition() + Vector3(by));
    } else {
        content.SetPosition(content.Position() + Viewport()->VectorToWorld(by));
    }
}

void ScrollView::PutAlong(int axis, float position) {
    if (!IsReady() || !std::isfinite(position)) return;
    const Rect content = ContentPlace(), view = Viewport()->Rect();
    const float hidden = (content.Size() - view.Size())[axis];
    if (hidden <= kRest) return;
    Vector2 way;
    way[axis] = view.Min()[axis] - position * hidden - content.Min()[axis];
    MoveContent(way);
    _speed[axis] = 0;
}

void ScrollView::SetHorizontalPosition(float position) {
    PutAlong(0, position);
    Report();
}

void ScrollView::SetVerticalPosition(float position) {
    PutAlong(1, position);
    Report();
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    PutAlong(0, position.x);
    PutAlong(1, position.y);
    Report();
}

void ScrollView::BringIntoView(const RectTransform& part) {
    if (!IsReady()) return;
    Stop();
    RefreshLayout(*_content);
    const RectTransform& viewport = *Viewport();
    const auto corners = part.WorldCorners();
    const Rect place =
        Rect::FromCorners(viewport.PointToLocal(corners[0]).XY(), viewport.PointToLocal(corners[2]).XY());
    const Vector2 before = viewport.Rect().Min() - place.Min(), after = viewport.Rect().Max() - place.Max();
    Vector2 way;
    if (_horizontal) way.x = before.x > 0 ? before.x : std::max(std::min(after.x, 0.0f), before.x);
    if (_vertical) way.y = after.y < 0 ? after.y : std::min(std::max(before.y, 0.0f), after.y);
    MoveContent(way);
    MoveContent(Excess(ContentPlace()));
    Report();
}

void ScrollView::Wheel(float notches) {
    if (!IsActiveAndEnabled() || !IsReady() || _isDragging) return;
    Stop();
    MoveContent(_vertical ? Vector2{0, -notches * kNotch} : Vector2{notches * kNotch, 0});
    MoveContent(Excess(ContentPlace()));
    Report();
}

void ScrollView::Stop() {
    _speed = {};
    _isDragging = false;
}

void ScrollView::Report() {
    if (!IsReady()) return;
    const Vector2 position = NormalizedPosition();
    const bool hasMoved = position != _reported;
    _reported = position;
    ShowBars();
    if (hasMoved) Changed.Raise(position);
}

void ScrollView::ShowBars() {
    const Vector2 content = ContentPlace().Size(), view = Viewport()->Size();
    const auto show = [&](ScrollBar* bar, int axis) {
        if (!bar) return;
        bar->Object().SetActive(content[axis] - view[axis] > kRest);
        bar->SetSize(content[axis] > 0 ? view[axis] / content[axis] : 1);
        bar->SetValue(_reported[axis]);
    };
    // The bars' own answers would pull the content back from beyond an end.
    _isShowingBars = true;
    show(_horizontalBar.Get(), 0);
    show(_verticalBar.Get(), 1);
    _isShowingBars = false;
}

// ---- Drags and what follows them -----------------------------------------------------------------------------------

void ScrollView::OnBeginDrag(PointerEvent& event) {
    if (!IsActiveAndEnabled() || !IsReady()) return;
    const std::optional<Vector2> point = PointOnRect(*Viewport(), event.position, event.pressCamera.Get());
    if (!point) return;
    // A content that is caught beyond its end stays under the finger.
    const Rect content = ContentPlace();
    const Vector2 excess = Excess(content), room = Viewport()->Size();
    const Vector2 pulled{Unyield(-excess.x, room.x), Unyield(-excess.y, room.y)};
    _grip = content.Min() + excess + pulled - *point;
    _isDragging = true;
    _speed = {};
    _lastPlace = content.Min();
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (!_isDragging || !IsReady()) return;
    const std::optional<Vector2> point = PointOnRect(*Viewport(), event.position, event.pressCamera.Get());
    if (!point) return;
    Rect content = ContentPlace();
    const Vector2 before = content.Min(), wanted = *point + _grip;
    content.x = wanted.x;
    content.y = wanted.y;
    const Vector2 excess = Excess(content), room = Viewport()->Size();
    Vector2 way = wanted + excess + Vector2{Yield(-excess.x, room.x), Yield(-excess.y, room.y)} - before;
    if (!_horizontal) way.x = 0;
    if (!_vertical) way.y = 0;
    MoveContent(way);
    Report();
}

void ScrollView::OnEndDrag(PointerEvent&) { _isDragging = false; }

void ScrollView::OnLateUpdate() {
    if (!IsReady()) return;
    const float step = Clock().UnscaledDelta();
    const Rect content = ContentPlace();
    if (_isDragging) {
        // The speed of the last moments, in which a finger at rest counts too.
        if (step > 0) _speed = Lerp(_speed, (content.Min() - _lastPlace) / step, step * 10);
        _lastPlace = content.Min();
    } else if (step > 0) {
        const Vector2 excess = Excess(content);
        Vector2 way;
        for (const int axis : {0, 1}) {
            if (!(axis == 0 ? _horizontal : _vertical)) continue;
            float& speed = _speed[axis];
            const float back = excess[axis];
            if (back != 0) {
                // A spring that doesn't swing.
                const float rate = 2 / std::max(_springTime, 0.001f), decay = std::exp(-rate * step);
                const float push = (speed - rate * back) * step;
                float left = (-back + push) * decay;
                speed = (speed - rate * push) * decay;
                if (std::abs(left) < kRest * 10 && std::abs(speed) < kSlowest * 10) left = speed = 0;
                way[axis] = back + left;
            } else if (speed != 0) {
                speed = _glides ? speed * std::pow(_slowing, step) : 0;
                if (std::abs(speed) < kSlowest) speed = 0;
                way[axis] = speed * step;
            }
        }
        MoveContent(way);
    }
    Report();
}

}  // namespace Engine
