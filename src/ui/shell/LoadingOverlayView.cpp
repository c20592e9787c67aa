#include "ui/shell/LoadingOverlayView.h"

#include "engine/anim/Animator.h"

namespace Tavrin::Omber::GUI {

namespace {

constexpr const char* kIsShow = "IsShow";

}  // namespace

void LoadingOverlayView::Fields(Engine::FieldVisitor& v) {
    v("_gameObject", _gameObject);
    v("_animator", _animator);
}

void LoadingOverlayView::Show() {
    _gameObject->SetActive(true);
    _animator->SetBool(kIsShow, true);
}

void LoadingOverlayView::Hide() {
    _animator->SetBool(kIsShow, false);
    _gameObject->SetActive(false);
}

}  // namespace Tavrin::Omber::GUI
