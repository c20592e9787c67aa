#include "guild/prestige/GuildAssistantPagePanel.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "guild/common/ItemTips.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "guild/prestige/GuildAssistantUiView.h"
#include "guild/prestige/GuildDonatePopupPanel.h"
#include "metagame/heroes/SkillSetSelectorView.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HeroSelectionScroll.h"
#include "ui/shell/LevelProgress.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::Routine;

namespace {

constexpr const char* NOT_JOIN_GUILD_RESOURCES = "--";

void ShowProgress(Engine::RectTransform& bar, int current, int max) {
    if (max > 0) ShowPart(bar, static_cast<float>(current) / static_cast<float>(max));
}

}  // namespace

void GuildAssistantPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_prestigeLevelTxt", _prestigeLevelTxt);
    v("_prestigeTxt", _prestigeTxt);
    v("_prestigeEarnedTxt", _prestigeEarnedTxt);
    v("_donatedCoinTxt", _donatedCoinTxt);
    v("_donatedRingTxt", _donatedRingTxt);
    v("_prestigeBar", _prestigeBar);
    v("_prestigeEarnedBar", _prestigeEarnedBar);
    v("_missionLevel", _missionLevel);
    v("_plusCoinButton", _plusCoinButton);
    v("_plusRingButton", _plusRingButton);
    v("_leaveGuildButton", _leaveGuildButton);
    v("_lockedSigns", _lockedSigns);
    v("_notJoinedSign", _notJoinedSign);
    v("_todayTips", _todayTips);
    v("_selectScrollView", _selectScrollView);
    v("_assistantImgSetter", _assistantImgSetter);
    v("_skillSetSelectorView", _skillSetSelectorView);
    v("_pureTextPopupInvoker", _pureTextPopupInvoker);
    v("_donation", _donation);
}

void GuildAssistantPagePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _selectScrollView->OnClickCard.Connect(Owned(), [this](int index) {
        Services().audio.PlayGameAudio("guild_prestige_char");
        OnHeroClicked.Raise(index);
    });
    _plusCoinButton->Clicked.Connect(Owned(), [this] { OnCoinPlusBtnClicked.Raise(); });
    _plusRingButton->Clicked.Connect(Owned(), [this] { OnRingPlusBtnClicked.Raise(); });
    _leaveGuildButton->Clicked.Connect(Owned(), [this] { OnLeaveGuildBtnClicked.Raise(); });
}

Routine GuildAssistantPagePanel::Enter() { return UIPanelExtensions::PlayEnter(this); }

Routine GuildAssistantPagePanel::Leave() {
    co_yield UIPanelExtensions::PlayLeave(this);
    if (IsPresent()) _selectScrollView->Clear();
}

// ---- What one gives ------------------------------------------------------------------------------------------------

void GuildAssistantPagePanel::SetAssistantViewData(const GuildAssistantViewData& data) {
    const auto given = [&](int amount) { return data.IsMember ? std::to_string(amount) : NOT_JOIN_GUILD_RESOURCES; };
    const int earned = _prestigeEarnedToday = std::min(data.PrestigeEarned, MAX_PRESTIGE_EARNED_ONEDAY);
    _prestigeLevelTxt->SetText(std::to_string(data.PrestigeLevel));
    _prestigeTxt->SetText(std::to_string(data.CurrentPrestige) + "/" + std::to_string(data.PrestigeToNextLevelUp));
    _prestigeEarnedTxt->SetText(std::to_string(earned) + "/" + std::to_string(MAX_PRESTIGE_EARNED_ONEDAY));
    _donatedCoinTxt->SetText(given(data.DonatedMoney));
    _donatedRingTxt->SetText(given(data.DonatedRing));
    ShowProgress(*_prestigeBar, data.CurrentPrestige, data.PrestigeToNextLevelUp);
    ShowProgress(*_prestigeEarnedBar, earned, MAX_PRESTIGE_EARNED_ONEDAY);
    _missionLevel->Set("level", std::to_string(data.MissionLevelMax));
    _todayTips->SetParameter("prestigeEarnedToday", std::to_string(earned));

    constexpr Engine::Color kOpen{1, 1, 1, 1}, kLocked{0.5f, 0.5f, 0.5f, 1};
    for (Engine::Button* const plus : {_plusCoinButton.Get(), _plusRingButton.Get()}) {
        plus->Object().SetActive(data.IsMember);
        plus->Object().Get<Engine::Graphic>()->SetColor(data.CanDonate() ? kOpen : kLocked);
    }
    for (const auto& sign : _lockedSigns) sign->SetActive(data.IsMember && !data.CanDonate());
    _leaveGuildButton->Object().SetActive(data.IsMember);
    _notJoinedSign->SetActive(!data.IsMember);
}

IGuildDonatePopupView& GuildAssistantPagePanel::Donation() { return *_donation; }

// ---- Whom one lends ------------------------------------------------------------------------------------------------

void GuildAssistantPagePanel::SetHeroDataList(std::vector<std::optional<HeroViewData>> heroes) {
    _selectScrollView->DisplayCards(std::move(heroes));
}

void GuildAssistantPagePanel::UpdateHeroData(int index, const HeroViewData& hero) {
    _selectScrollView->UpdateCard(index, hero, index == _highlightIndex);
}

void GuildAssistantPagePanel::HighlightHero(int index) {
    _highlightIndex = index;
    _selectScrollView->MarkUsing(index < 0 ? std::vector<int>() : std::vector{index});
}

void GuildAssistantPagePanel::ShowHeroScrollLockSign() { _selectScrollView->DisplayLock(); }

void GuildAssistantPagePanel::SetAssistantImg(const HeroViewData& hero) {
    _assistantImgSetter->SetHero(hero.ImageKey, hero.OffsetKey);
}
void GuildAssistantPagePanel::ClearAssistantImg() { _assistantImgSetter->ClearHeroSprite(); }

ISkillSetSelectorView& GuildAssistantPagePanel::SkillSets() { return *_skillSetSelectorView; }

// ---- Good-bye ------------------------------------------------------------------------------------------------------

Tessel::MonadPtr<bool> GuildAssistantPagePanel::DisplayLeaveGuildCheckPanel(bool isGuildMemberCountEnough) {
    auto& audio = Services().audio;
    const CommonDialogs& dialogs = *Services().dialogs;
    CheckPanel& question = isGuildMemberCountEnough ? *dialogs.checkPanelSmall : *dialogs.checkPanel;
    question.AddYesEvent([&audio] { audio.PlayGameAudio("guild_prestige_confirm3"); });
    using Size = PureTextPopupInvoker::Size;
    return isGuildMemberCountEnough
               ? _pureTextPopupInvoker->ShowPureMessageCheckPanel({"Guild/leaveGuildDescriptionShort"})
               : _pureTextPopupInvoker->ShowPureMessageCheckPanel({"Guild/leaveGuildDescriptionLong"}, Size::Normal);
}

}  // namespace Tavrin::Omber::GUI::Guild
