#include "guild/store/GuildTreasurePopupPanel.h"

#include "engine/anim/Animator.h"
#include "engine/ui/Image.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::NextFrame;
using Tessel::Routine;

void GuildTreasurePopupPanel::Fields(Engine::FieldVisitor& v) {
    PopupPanel::Fields(v);
    v("_treasureBackground", _treasureBackground);
    v("_treasureAnimation", _treasureAnimation);
    v("_animationTrigger", _animationTrigger);
    v("_openListPopup", _openListPopup);
}

void GuildTreasurePopupPanel::OnEnable() {
    _openListPopup->OnConfirmClicked.Connect(_whileEnabled, [this] { OnReceiveButtonClicked.Raise(); });
    _animationTrigger->OnEnableTreasureListTrigger.Connect(_whileEnabled, [this] { _animationEventTriggered = true; });
}

Routine GuildTreasurePopupPanel::OpenGuildTreasureBox(std::vector<GuildTreasureItemViewData> treasureItems) {
    co_yield CloseGuildTreasureBox();
    if (!IsPresent()) co_return;
    _animationExecutor.Add(ShowReceivedTreasureList(std::move(treasureItems)));
    co_yield PlayTreasureBoxAnimation();
}

Routine GuildTreasurePopupPanel::PlayTreasureBoxAnimation() {
    ShowChest(true);
    const Engine::Ref<Engine::Animator> animator = _treasureAnimation->Get<Engine::Animator>();
    if (!animator) co_return;
    while (animator && animator->CurrentState(BASE_LAYER).NormalizedTime() < 1) co_yield NextFrame;
    if (IsPresent()) ShowChest(false);
}

// Beside the chest's animation, from its event on.
Routine GuildTreasurePopupPanel::ShowReceivedTreasureList(std::vector<GuildTreasureItemViewData> treasureItems) {
    while (!_animationEventTriggered) co_yield NextFrame;
    _openListPopup->Initialize(&Services().assets);
    _openListPopup->Object().SetActive(true);
    _openListPopup->SetData(treasureItems);
    co_yield _openListPopup->Enter();
}

Routine GuildTreasurePopupPanel::CloseGuildTreasureBox() {
    _animationExecutor.Clear();
    _animationEventTriggered = false;
    if (_openListPopup && _openListPopup->Object().IsActive()) {
        co_yield _openListPopup->Leave();
        if (!_openListPopup) co_return;
        _openListPopup->Clear();
        _openListPopup->DeInitialize();
    }
    if (IsPresent()) ShowChest(false);
}

void GuildTreasurePopupPanel::ShowChest(bool isShown) {
    _treasureBackground->SetEnabled(isShown);
    _treasureAnimation->SetActive(isShown);
}

}  // namespace Tavrin::Omber::GUI::Guild
