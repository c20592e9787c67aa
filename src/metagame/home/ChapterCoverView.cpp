#include "metagame/home/ChapterCoverView.h"

#include "async/util/AnimatorExtensions.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Graphic.h"

namespace Tavrin::Omber::GUI {

using Engine::Animator;

void ChapterCoverView::Fields(Engine::FieldVisitor& v) {
    v("_mainImage", _mainImage);
    v("_background", _background);
}

void ChapterCoverView::ActiveMainImage(bool isLock) {
    constexpr float kDimmed = 0.6f;
    _mainImage->SetActive(true);
    _background->SetActive(false);
    if (!isLock) return;
    for (auto* const picture : _mainImage->GetAllInChildren<Engine::Graphic>(true)) {
        picture->SetColor({kDimmed, kDimmed, kDimmed, picture->Color().a});
    }
}

void ChapterCoverView::ActiveBackground() {
    _mainImage->SetActive(false);
    _background->SetActive(true);
}

Tessel::Routine ChapterCoverView::PerformMainImageAnimator(int direction) {
    Animator* const animator = _mainImage->GetInChildren<Animator>();
    if (!animator) co_return;
    animator->SetInteger("Direction", direction);
    co_yield Extensions::AnimatorExtensions::WaitForNextState(animator, 0, 1.0f);
}

}  // namespace Tavrin::Omber::GUI
