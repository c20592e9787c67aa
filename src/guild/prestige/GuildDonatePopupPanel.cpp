#include "guild/prestige/GuildDonatePopupPanel.h"

#include <cmath>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::Routine;

void GuildDonatePopupPanel::Fields(Engine::FieldVisitor& v) {
    PopupPanel::Fields(v);
    v("_donateCount", _donateCount);
    v("_prestigeCount", _prestigeCount);
    v("_exitBtn", _exitBtn);
    v("_confirmBtn", _confirmBtn);
    v("_cancelBtn", _cancelBtn);
    v("_increaseBtn", _increaseBtn);
    v("_decreaseBtn", _decreaseBtn);
    v("_coinImage", _coinImage);
    v("_ringImage", _ringImage);
    v("_slider", _slider);
    v("_pureTextPopupInvoker", _pureTextPopupInvoker);
}

void GuildDonatePopupPanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _increaseBtn->Clicked.Connect(Owned(), [this] { OnIncreaseClicked.Raise(); });
    _decreaseBtn->Clicked.Connect(Owned(), [this] { OnDecreaseClicked.Raise(); });
    _exitBtn->Clicked.Connect(Owned(), [this] { OnExitClicked.Raise(); });
    _cancelBtn->Clicked.Connect(Owned(), [this] { OnCancelClicked.Raise(); });
    _confirmBtn->Clicked.Connect(Owned(), [this] {
        Services().audio.PlayGameAudio(IsForRings() ? "guild_prestige_sell2" : "guild_prestige_sell");
        OnConfirmClicked.Raise();
    });
    _slider->Changed.Connect(Owned(), [this](float value) {
        if (!_isSetting) OnScrollValueChanged.Raise(static_cast<int>(std::nearbyint(value)));
    });
}

bool GuildDonatePopupPanel::IsForRings() const { return _ringImage->IsActiveSelf(); }

Routine GuildDonatePopupPanel::Enter() {
    Services().audio.PlayGameAudio(IsForRings() ? "guild_prestige_pop2" : "guild_prestige_pop");
    return PopupPanel::Enter();
}
Routine GuildDonatePopupPanel::Leave() {
    Services().audio.PlayGameAudio("cancel");
    return PopupPanel::Leave();
}

void GuildDonatePopupPanel::SetRightArrowStatus(bool status) { _increaseBtn->SetInteractable(status); }
void GuildDonatePopupPanel::SetLeftArrowStatus(bool status) { _decreaseBtn->SetInteractable(status); }

void GuildDonatePopupPanel::SetDonateType(DonateType type) {
    _coinImage->SetActive(type == DonateType::Coin);
    _ringImage->SetActive(type == DonateType::Ring);
}

void GuildDonatePopupPanel::InitializeMaxScrollValue(int maxValue) {
    _slider->SetInteractable(maxValue > 0);
    _isSetting = true;
    _slider->SetRange(0, static_cast<float>(std::max(maxValue, 1)));
    _isSetting = false;
}

void GuildDonatePopupPanel::SetSliderStatus(int value) {
    _isSetting = true;
    _slider->SetValue(static_cast<float>(value));
    _isSetting = false;
}

void GuildDonatePopupPanel::SetDonateNumber(int num) { _donateCount->SetText(std::to_string(num)); }
void GuildDonatePopupPanel::SetPrestigeNumber(int num) { _prestigeCount->SetText(std::to_string(num)); }
void GuildDonatePopupPanel::SetConfirmBtnStatus(bool isInteractable) { _confirmBtn->SetInteractable(isInteractable); }

Routine GuildDonatePopupPanel::DisplayThanksPanel(DonateType type, int donateNum, int prestigeEarned) {
    return _pureTextPopupInvoker->ShowPureMessageInformPanel(
        {type == DonateType::Coin ? "Guild/donateCoinThanksText" : "Guild/donateRingThanksText",
         {{"count", std::to_string(donateNum)}, {"prestigeEarned", std::to_string(prestigeEarned)}}});
}

Routine GuildDonatePopupPanel::DisplayDonateSucceededPanel() {
    return _pureTextPopupInvoker->ShowPureMessageInformPanel({"Guild/guildDonateSucceeded"});
}

}  // namespace Tavrin::Omber::GUI::Guild
