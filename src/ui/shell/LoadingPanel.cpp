#include "ui/shell/LoadingPanel.h"

#include "async/composable/ExecuterUpdater.h"
#include "async/util/CommonUtility.h"
#include "engine/math/Vector.h"
#include "engine/render/Particles.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/RigImage.h"
#include "ui/shell/BaseProgressBar.h"
#include "ui/shell/UIPanelExtensions.h"

using Tavrin::Tessel::Routine;
using namespace Tavrin::Omber::GUI;

namespace {

// One of the tips "IntroTip/Tip_1" and so on; "IntroTip/Tip_num" is the number after the last one.
void PickTip(const Engine::Ref<Engine::LocalizedText>& tip) {
    if (!tip) return;
    const auto number = tip->Part<Engine::Localization>().Translate("IntroTip/Tip_num");
    const int end = Engine::ParseNumber<int>(number.value_or("")).value_or(0);
    if (end < 2) return;
    const int index = std::min(Engine::ToInt(CommonUtility::SystemRandomRange(1, static_cast<float>(end))), end - 1);
    tip->SetTerm("IntroTip/Tip_" + std::to_string(index));
}

}  // namespace

void LoadingPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_background", _background);
    v("_baseProgressBarGO", _baseProgressBarGO);
    v("_baseProgressBar", _baseProgressBar);
    v(Engine::Key("_tip").Optional(), _tip);
}

void LoadingPanel::ShowProgress(float progress) { _baseProgressBar->AdvanceTo(progress); }

Routine LoadingPanel::Enter() {
    PickTip(_tip);
    if (_background) _background->SetEnabled(true);
    co_yield UIPanelExtensions::PlayEnter(this);
}

Routine LoadingPanel::Leave() {
    if (_background) _background->SetEnabled(false);
    co_yield UIPanelExtensions::PlayLeave(this);
}

void LoadingPanelMottle::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v(Engine::Key("loadingText").Optional(), loadingText);
    v("_baseProgressBarGO", _baseProgressBarGO);
    v("_baseProgressBar", _baseProgressBar);
    v("animatedSkeleton", animatedSkeleton);
    v("idleAnimation", idleAnimation);
    v("pressedAnimation", pressedAnimation);
    v("animationDuration", animationDuration);
    v("actionToMoveWhenClick", actionToMoveWhenClick);
    v("runningParticle", runningParticle);
    v(Engine::Key("_tip").Optional(), _tip);
}

void LoadingPanelMottle::OnStart() { PickTip(_tip); }
Routine LoadingPanelMottle::Enter() { return UIPanelExtensions::PlayEnter(this); }
Routine LoadingPanelMottle::Leave() { return UIPanelExtensions::PlayLeave(this); }
void LoadingPanelMottle::ShowProgress(float progress) { _baseProgressBar->AdvanceTo(progress); }

void LoadingPanelMottle::PressSkeleton() {
    for (const auto& motion : actionToMoveWhenClick) {
        if (motion) motion->DoAction();
    }
    if (!_isPlayingPressAnimation) ExecuterUpdater::GeneralUpdateExecuter().Run(PlayPress(this));
}

// Runs in the scene's executer, so each step asks whether the panel is still there.
Routine LoadingPanelMottle::PlayPress(Engine::Ref<LoadingPanelMottle> self) {
    if (!self || !self->animatedSkeleton) co_return;
    self->_isPlayingPressAnimation = true;
    if (self->runningParticle) self->runningParticle->Stop();
    self->animatedSkeleton->SetAnimationName(self->pressedAnimation);
    co_yield std::make_shared<Dravel::Predefined::WaitSecondsCoroutine>(self->animationDuration);
    if (!self) co_return;
    self->_isPlayingPressAnimation = false;
    if (self->runningParticle) self->runningParticle->Play();
    if (self->animatedSkeleton) self->animatedSkeleton->SetAnimationName(self->idleAnimation);
}
