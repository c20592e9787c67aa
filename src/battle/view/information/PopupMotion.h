#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Vector.h"

// How a panel of the battle pops up and goes, over the share of the way.
struct PopupMotion {
    struct Pose {
        Engine::Vector3 scale;
        float alpha;
    };

    Engine::Curve _startScaleCurveX, _startScaleCurveY, _startAlphaCurve;
    Engine::Curve _endScaleCurveX, _endScaleCurveY, _endAlphaCurve;
    float _startDuration = 0.2f, _endDuration = 0.2f;

    Pose Coming(float share) const {
        if (share > 1) return {{1, 1, 1}, 1};
        return {{_startScaleCurveX.Evaluate(share), _startScaleCurveY.Evaluate(share), 1},
                _startAlphaCurve.Evaluate(share)};
    }
    Pose Going(float share) const {
        if (share > 1) return {{0, 0, 1}, 0};
        return {{_endScaleCurveX.Evaluate(share), _endScaleCurveY.Evaluate(share), 1}, _endAlphaCurve.Evaluate(share)};
    }

    void Fields(Engine::FieldVisitor& v) {
        v("_startScaleCurveX", _startScaleCurveX);
        v("_startScaleCurveY", _startScaleCurveY);
        v("_startAlphaCurve", _startAlphaCurve);
        v("_startDuration", _startDuration);
        v("_endScaleCurveX", _endScaleCurveX);
        v("_endScaleCurveY", _endScaleCurveY);
        v("_endAlphaCurve", _endAlphaCurve);
        v("_endDuration", _endDuration);
    }
};
