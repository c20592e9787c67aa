#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace Engine {

// Base of what moves a handle along a track: the rectangle of the handle's parent. A press beside the handle brings it
// there.
class Track : public Selectable, public IDragHandler {
public:
    void Fields(FieldVisitor& v) override;
    void OnEnable() override { Show(); }
    void OnFieldsChanged() override { Show(); }
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

    void SetHandle(RectTransform* handle);

protected:
    // Where the handle begins along the track, and how much of it it covers, in shares. Without a length it keeps its
    // own size, and its middle stands there.
    struct Place {
        float begin, length;
    };
    virtual Place HandlePlace() const = 0;
    // The player wants the handle's middle (or beginning, if it has a length) here.
    virtual void OnMoved(float share) = 0;
    void Show();
    // Of the track, along it; 0 without a handle.
    float Length() const;

private:
    // Along the track, in shares; none when it isn't seen.
    std::optional<float> ShareAt(const PointerEvent& event) const;

    Ref<RectTransform> _handle, _fill;
    Side _from = Side::Left;
    float _grip = 0;  // from the pointer to where the handle is placed by
};

// A number between two ends.
class Slider : public Track {
public:
    void Fields(FieldVisitor& v) override;

    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetRange(float min, float max);
    float Value() const { return _value; }
    // Brought between the ends; handlers hear only of a real change.
    void SetValue(float value);

    Signal<float> Changed;

protected:
    Place HandlePlace() const override;
    void OnMoved(float share) override { SetValue(LerpUnclamped(_min, _max, std::clamp(share, 0.0f, 1.0f))); }

private:
    std::vector<BoundCall> _onChange;
    float _min = 0, _max = 1, _value = 0;
};

// A place between 0 and 1, with a handle as long as the part that is seen.
class ScrollBar : public Track {
public:
    void Fields(FieldVisitor& v) override;

    float Value() const { return _value; }
    void SetValue(float value);
    // How much of the track the handle stands for. It never gets too short for a finger.
    void SetSize(float size);
    void OnRectChanged() override { Show(); }
    // 0: free; n of 2 and more: the value is a multiple of 1 / (n - 1).
    int Steps() const { return _steps; }
    void SetSteps(int steps);

    Signal<float> Changed;

protected:
    Place HandlePlace() const override;
    void OnMoved(float share) override;

private:
    std::vector<BoundCall> _onChange;
    float _value = 0, _size = 0.2f;
    int _steps = 0;
};

}  // namespace Engine
