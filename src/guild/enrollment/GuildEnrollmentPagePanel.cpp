/*
 * Draws the page for players without a guild: rows of guilds, the question for an invitation code
 * and the notice about too many applications. A press in a row flips that row's buttons, then
 * travels from the row's signal to the page's signal of the same name. Nothing here talks to the
 * server; fresh data comes back through UpdateElements() or AddElement(), and both end in
 * SetData(), which overrules what a press has shown.
 */
#include "guild/enrollment/GuildEnrollmentPagePanel.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/InputField.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/StringExtension.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::Routine;

void GuildElementView::Fields(Engine::FieldVisitor& v) {
    GuildListElementView::Fields(v);
    v("_name", _name);
    v("_guildDescription", _guildDescription);
    v("_guildDefaultDescription", _guildDefaultDescription);
    v("_memberCount", _memberCount);
    v("_level", _level);
    v("_applyButton", _applyButton);
    v("_withdrawButton", _withdrawButton);
}

void GuildElementView::SetData(const GuildViewData& viewData) {
    // The data is kept whole and only the shown texts are cut, so the signals and GetData() carry
    // the full name and description.
    _viewData = viewData;
    _name->SetText(StringExtension::Truncate(viewData.Name, GUILD_NAME_MAX_LENGTH));
    const std::string about = StringExtension::Truncate(viewData.Description, DEFAULT_INTRODUCTION_MAX_LENGTH);
    _guildDescription->SetText(about);
    // The default text stands in when there is no description to show.
    _guildDefaultDescription->SetActive(about.empty());
    // For example "12/30" for 12 members out of 30.
    _memberCount->SetText(std::to_string(viewData.MemberCount) + "/" + std::to_string(viewData.MemberLimit));
    _level->Set("level", std::to_string(viewData.Level));
    ShowApplied(viewData.IsApplied());
}

void GuildElementView::Apply() {
    // The buttons flip before the signal, so that a listener that calls SetData() at once has the
    // last word. _viewData itself stays unchanged, and its IsApplied() still tells the old state.
    ShowApplied(true);
    OnApply.Raise(_viewData);
}

void GuildElementView::Withdraw() {
    ShowApplied(false);
    OnWithdraw.Raise(_viewData);
}

void GuildElementView::ShowApplied(bool isApplied) {
    _applyButton->SetActive(!isApplied);
    _withdrawButton->SetActive(isApplied);
}

void CheckInvitationCodeContent::Fields(Engine::FieldVisitor& v) { v("_userInput", _userInput); }
const std::string& CheckInvitationCodeContent::InvitationCode() const { return _userInput->Text(); }

void GuildEnrollmentPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_list", _list);
    v("_empty", _empty);
    v("_checkInvitationCodeContent", _checkInvitationCodeContent);
    v("_pureTextPopupInvoker", _pureTextPopupInvoker);
}

Routine GuildEnrollmentPagePanel::Enter() { return UIPanelExtensions::PlayEnter(this); }
Routine GuildEnrollmentPagePanel::Leave() { return UIPanelExtensions::PlayLeave(this); }

Tessel::MonadPtr<std::optional<std::string>> GuildEnrollmentPagePanel::DisplayEnterInvitationCodePanel() {
    return Tessel::Monad::Do<bool>([this](Tessel::IReturn<bool>& yes) {
               const auto& panel = Services().dialogs->checkPanelSmall;
               panel->AddYesEvent([&audio = Services().audio] { audio.PlayGameAudio("guild_apply_confirm"); });
               return panel->Ask(_checkInvitationCodeContent, yes);
           })
        ->Map([content = _checkInvitationCodeContent](bool yes) {
            return yes ? std::optional(content->InvitationCode()) : std::nullopt;
        });
}

Routine GuildEnrollmentPagePanel::DisplayOverApplyLimitationPanel() {
    return _pureTextPopupInvoker->ShowPureMessageInformPanel({"Error/REACH_MAX_GUILD_APPLICATIONS"});
}

void GuildEnrollmentPagePanel::UpdateElements(const std::vector<GuildInfoData>& guilds) {
    for (const auto& row : _list->Rows()) {
        auto& view = *row->Get<GuildElementView>();
        // Matched by id. Rows without a match stay as they are, and guilds without a row are
        // passed over.
        const auto now = std::ranges::find(guilds, view.GetData().GuildId, &GuildInfoData::GuildId);
        if (now != guilds.end()) view.SetData({*now});
    }
}

Routine GuildEnrollmentPagePanel::AddElement(GuildViewData data) {
    return _list->AddEntry<GuildElementView>([this, data](GuildElementView& row) {
        // If the list hands out a row that was used before, its old connections would raise the
        // page's signal twice for one press. This drops every listener of the row, so connect
        // others only afterwards.
        row.OnApply.DisconnectAll();
        row.OnWithdraw.DisconnectAll();
        row.OnApply.Connect(Owned(), [this](const GuildViewData& guild) { OnApply.Raise(guild); });
        row.OnWithdraw.Connect(Owned(), [this](const GuildViewData& guild) { OnWithdraw.Raise(guild); });
        row.SetData(data);
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
