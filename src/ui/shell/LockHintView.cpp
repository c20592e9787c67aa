#include "ui/shell/LockHintView.h"

#include "async/util/AnimatorExtensions.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Canvas.h"

namespace Tavrin::Omber::GUI {

LockHintView::LockHintView(const Engine::SceneObject& object)
    : _animator(object.Get<Engine::Animator>()), _canvas(object.Get<Engine::Canvas>()) {}

Tessel::Routine LockHintView::Show() {
    _animator->SetEnabled(true);
    _canvas->SetEnabled(true);
    _animator->Play("Show");
    co_yield Extensions::AnimatorExtensions::WaitForNextState(_animator.Get(), 0);
    if (_animator) _animator->SetEnabled(false);
    if (_canvas) _canvas->SetEnabled(false);
}

}  // namespace Tavrin::Omber::GUI
