#include "engine/ui/Slider.h"

#include "engine/ui/ScreenPoints.h"

namespace Engine {

// ---- Track ---------------------------------------------------------------------------------------------------------

void Track::Fields(FieldVisitor& v) {
    Selectable::Fields(v);
    v(Key("handle").Optional(), _handle);
    v(Key("fill").Optional(), _fill);
    v("from", _from);
}

void Track::SetHandle(RectTransform* handle) {
    _handle = handle;
    Show();
}

std::optional<float> Track::ShareAt(const PointerEvent& event) const {
    const SceneObject* parent = _handle ? _handle->Object().Parent() : nullptr;
    if (!parent || !parent->Rect()) return std::nullopt;
    const std::optional<Vector2> point = PointOnRect(*parent->Rect(), event.position, event.pressCamera.Get());
    const Rect track = parent->Rect()->Rect();
    const bool isUpright = _from == Side::Bottom || _from == Side::Top;
    const float length = Length();
    if (!point || !(length > 0)) return std::nullopt;
    const float share = (isUpright ? point->y - track.y : point->x - track.x) / length;
    return _from == Side::Left || _from == Side::Bottom ? share : 1 - share;
}

float Track::Length() const {
    const SceneObject* const parent = _handle ? _handle->Object().Parent() : nullptr;
    if (!parent || !parent->Rect()) return 0;
    return parent->Rect()->Size()[_from == Side::Bottom || _from == Side::Top];
}

void Track::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    const std::optional<float> share = ShareAt(event);
    if (!IsInteractable() || !share) return;
    const Place place = HandlePlace();
    const SceneObject* const hit = event.pressed.Get();
    const bool onHandle = hit && (hit == &_handle->Object() || hit->IsBelow(&_handle->Object()));
    _grip = onHandle ? place.begin - *share : -place.length / 2;
    if (!onHandle) OnMoved(*share + _grip);
}

void Track::OnDrag(PointerEvent& event) {
    if (const std::optional<float> share = ShareAt(event); share && IsInteractable()) OnMoved(*share + _grip);
}

void Track::Show() {
    const Place place = HandlePlace();
    const int axis = _from == Side::Bottom || _from == Side::Top;
    const bool turned = _from == Side::Right || _from == Side::Top;
    const auto put = [&](RectTransform& rect, float begin, float end) {
        if (turned) std::tie(begin, end) = std::pair(1 - end, 1 - begin);
        Vector2 min = rect.AnchorMin(), max = rect.AnchorMax();
        min[axis] = begin;
        max[axis] = end;
        rect.SetAnchors(min, max);
    };
    if (RectTransform* handle = _handle.Get()) put(*handle, place.begin, place.begin + place.length);
    if (RectTransform* fill = _fill.Get()) put(*fill, 0, place.begin + place.length);
}

// ---- Slider --------------------------------------------------------------------------------------------------------

void Slider::Fields(FieldVisitor& v) {
    Track::Fields(v);
    v("min", _min);
    v("max", _max);
    v("value", _value);
    v("onChange", _onChange);
}

Track::Place Slider::HandlePlace() const {
    return {_max != _min ? std::clamp((_value - _min) / (_max - _min), 0.0f, 1.0f) : 0.0f, 0};
}

void Slider::SetRange(float min, float max) {
    _min = min;
    _max = max;
    SetValue(_value);
    Show();
}

void Slider::SetValue(float value) {
    // The ends may stand the other way round.
    value = std::clamp(std::isnan(value) ? _min : value, std::min(_min, _max), std::max(_min, _max));
    if (value == _value) return;
    _value = value;
    Show();
    InvokeAll(_onChange, value);
    Changed.Raise(value);
}

// ---- ScrollBar -----------------------------------------------------------------------------------------------------

void ScrollBar::Fields(FieldVisitor& v) {
    Track::Fields(v);
    v("value", _value);
    v("onChange", _onChange);
    v("size", _size);
    v("steps", _steps);
}

Track::Place ScrollBar::HandlePlace() const {
    constexpr float kShortest = 48;
    const float length = Length(), size = length > 0 ? std::max(_size, std::min(kShortest / length, 0.5f)) : _size;
    return {_value * (1 - size), size};
}

void ScrollBar::OnMoved(float share) {
    const float size = HandlePlace().length;
    SetValue(size < 1 ? share / (1 - size) : 0);
}

void ScrollBar::SetValue(float value) {
    value = std::clamp(std::isnan(value) ? 0.0f : value, 0.0f, 1.0f);
    if (_steps >= 2) {
        const auto last = static_cast<float>(_steps - 1);
        value = std::round(value * last) / last;
    }
    if (value == _value) return;
    _value = value;
    Show();
    InvokeAll(_onChange, value);
    Changed.Raise(value);
}

void ScrollBar::SetSize(float size) {
    size = std::clamp(size, 0.0f, 1.0f);
    if (size == _size) return;
    _size = size;
    Show();
}

void ScrollBar::SetSteps(int steps) {
    _steps = steps;
    SetValue(_value);
}

}  // namespace Engine
