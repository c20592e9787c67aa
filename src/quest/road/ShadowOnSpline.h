#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class SplineWalker;
}

// The shadow of something that goes along a spline: it lies flat on the way. Below its walker.
class ShadowOnSpline final : public Engine::Component {
public:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Engine::Ref<Engine::SplineWalker> _splineWalker;
};
