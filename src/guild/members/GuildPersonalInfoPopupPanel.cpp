#include "guild/members/GuildPersonalInfoPopupPanel.h"

#include <algorithm>

#include "data/design/AssetNameRule.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "metagame/heroes/RigDisplayer.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/StringExtension.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"

namespace Tavrin::Omber::GUI::Guild {

namespace {

// What is asked before a change, under the name of its button, and said after it.
struct Texts {
    const char *title, *question, *notice;
};
constexpr const char* kSeatsAreChanged = "Guild/authorityTransferSuccessfully";

// By MemberChange.
constexpr Texts kTexts[] = {
    {"Guild/promoteToVicePresident", "Guild/promoteToVicePresidentInquireContent", kSeatsAreChanged},
    {"Guild/demoteToOrdinaryMember", "Guild/demoteToOrdinaryMemberInquireContent", kSeatsAreChanged},
    {"Guild/presdientTransfer", "Guild/presdientTransferInquireContent", kSeatsAreChanged},
    {"Guild/kickOutMember", "Guild/kickOutMemberInquireContent", "Guild/kickOutMemberSuccessfully"},
};
const Texts& TextsOf(MemberChange change) { return kTexts[static_cast<std::size_t>(change)]; }

}  // namespace

void GuildPersonalInfoPopupPanel::GuildPersonalInfoBattlerUiView::Fields(Engine::FieldVisitor& v) {
    v(Engine::Key("_levelText").Optional(), levelText);
    v("_rigDisplayer", rigDisplayer);
}

void GuildPersonalInfoPopupPanel::GuildPersonalInfoBattlerUiView::Show(const std::optional<HeroViewData>& hero) const {
    if (levelText) levelText->SetText(hero ? "Lv" + std::to_string(hero->Level) : "Lv-");
    if (hero) {
        rigDisplayer->UpdateRig(hero->OffsetKey, hero->RigKey, CharacterUIOffset::Type::FightArrangementRig);
    } else {
        rigDisplayer->Reset();
    }
}

void GuildPersonalInfoPopupPanel::Fields(Engine::FieldVisitor& v) {
    PopupPanel::Fields(v);
    v("_icon", _icon.image);
    v("_name", _name);
    v("_level", _level);
    v("_prestigeLevel", _prestigeLevel);
    v("_guildJoinedName", _guildJoinedName);
    v("_guildNotJoinedName", _guildNotJoinedName);
    v("_coin", _coin);
    v("_ring", _ring);
    v("_mission", _mission);
    v("_loginStatusSwitcher", _loginStatusSwitcher);
    v("_battlersUiView", _battlersUiView);
    v("_assistant", _assistant);
    v("_authorityTranferBtn", _authorityTransferBtn);
    v("_authorityTransferLocalize", _authorityTransferLocalize);
    v("_presidentTransferBtn", _presidentTransferBtn);
    v("_kickOutMemberBtn", _kickOutMemberBtn);
    v("_pureTextPopupInvoker", _pureTextPopupInvoker);
}

void GuildPersonalInfoPopupPanel::SetData(const GuildPersonalInfoViewData& data) {
    _icon.Show(Services().assets, BrenvaleAssetType::CharacterPortrait_LARGE,
               AssetNameRule::PortraitIdToPortraitImageLargeName(data.PortraitId));
    _name->SetText(data.Name);
    _level->Set("level", std::to_string(data.Level));
    _prestigeLevel->Set("level", std::to_string(data.PrestigeLevel));
    _guildJoinedName->Object().SetActive(!data.GuildName.empty());
    _guildJoinedName->SetText(StringExtension::Truncate(data.GuildName, MAX_GUILD_NAME_LENGTH));
    _guildNotJoinedName->SetActive(data.GuildName.empty());
    _coin->SetText(std::to_string(data.Coin));
    _ring->SetText(std::to_string(data.Ring));
    _mission->SetText(std::to_string(data.Mission));
    _loginStatusSwitcher->Show(data.Status);
    for (std::size_t i = 0; i < _battlersUiView.size(); ++i) {
        _battlersUiView[i].Show(i < data.Team.size() ? data.Team[i] : std::nullopt);
    }
    _assistant.Show(data.Assistant);
}

void GuildPersonalInfoPopupPanel::ShowButtons(const std::vector<MemberChange>& changes) {
    const auto has = [&](MemberChange change) { return std::ranges::find(changes, change) != changes.end(); };
    const bool isDemotion = has(MemberChange::DemoteToOrdinaryMember);
    _authorityTransfer = isDemotion ? MemberChange::DemoteToOrdinaryMember : MemberChange::PromoteToVicePresident;
    _authorityTransferLocalize->SetTerm(TextsOf(_authorityTransfer).title);
    _authorityTransferBtn->SetActive(has(_authorityTransfer));
    _presidentTransferBtn->SetActive(has(MemberChange::PresidentTransfer));
    _kickOutMemberBtn->SetActive(has(MemberChange::KickOutMember));
}

Tessel::MonadPtr<bool> GuildPersonalInfoPopupPanel::DisplayInquirePanel(MemberChange change) {
    const Texts& texts = TextsOf(change);
    Services().dialogs->checkPanelSmall->AddYesEvent(
        [&audio = Services().audio] { audio.PlayGameAudio("guild_member_confirm"); });
    return _pureTextPopupInvoker->ShowPureMessageCheckPanel({.messageKey = texts.question, .titleKey = texts.title});
}

Tessel::Routine GuildPersonalInfoPopupPanel::DisplaySucceededPanel(MemberChange change) {
    return _pureTextPopupInvoker->ShowPureMessageHintPanel({TextsOf(change).notice});
}

}  // namespace Tavrin::Omber::GUI::Guild
