#pragma once

#include "engine/math/Curve.h"
#include "sequencer/model/KEvent.h"

namespace Kyrra {

// How something shakes over the time of an event.
struct ShakeSettings {
    float magnitudeX = 0, magnitudeY = 0, speed = 5;
    bool syncSpeedWithMagnitude = false;
    Curve magnitudeOverTime{{0, 0}, {1, 0}};

    float SpeedAt(float magnitude) const { return syncSpeedWithMagnitude ? magnitude * speed : speed; }

protected:
    void ShakeFields(FieldVisitor& v) {
        v({"magnitudeX", 1}, magnitudeX);
        v({"magnitudeY", 2}, magnitudeY);
        v({"speed", 3}, speed);
        v({"syncSpeedWithMagnitude", 4}, syncSpeedWithMagnitude);
        v({"magnitudeOverTime", 5}, magnitudeOverTime);
    }
};

}  // namespace Kyrra
