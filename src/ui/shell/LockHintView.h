#pragma once

#include "async/executors/Routine.h"
#include "engine/core/Referable.h"

namespace Engine {
class Animator;
class Canvas;
class SceneObject;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// Says for a moment that something is locked.
class ILockHintView {
public:
    virtual ~ILockHintView() = default;
    virtual Tessel::Routine Show() = 0;
};

// On an object with a canvas, whose animator has a state "Show".
class LockHintView final : public ILockHintView {
public:
    explicit LockHintView(const Engine::SceneObject& object);
    Tessel::Routine Show() override;

private:
    Engine::Ref<Engine::Animator> _animator;
    Engine::Ref<Engine::Canvas> _canvas;
};

}  // namespace Tavrin::Omber::GUI
