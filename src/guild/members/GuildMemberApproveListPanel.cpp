#include "guild/members/GuildMemberApproveListPanel.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/TabControl.h"

namespace Tavrin::Omber::GUI::Guild {

void GuildMemberApproveElementView::SetData(Dunmore::IAssetSession& assetSession, const GuildMemberApplyData& data) {
    _isAnswered = false;
    SetPerson(assetSession, data);
}

void GuildMemberApproveElementView::Answer(const Engine::Signal<>& answer) {
    if (!std::exchange(_isAnswered, true)) answer.Raise();
}

void GuildMemberApproveListPanel::Fields(Engine::FieldVisitor& v) {
    v("_tab", _tab);
    v("_notificationSign", _notificationSign);
    v("_applicationNumTxt", _applicationNumTxt);
    v("_entranceForbidden", _entranceForbidden);
    v("_body", _body);
    v("_list", _list);
    v("_currentlyNoApplicationsText", _currentlyNoApplicationsText);
    v("_autoAppoveCheckBox", _autoApproveCheckBox);
    v("_checkMark", _checkMark);
    v("_noCheckMark", _noCheckMark);
    v("_pureTextPopupInvoker", _pureTextPopupInvoker);
}

void GuildMemberApproveListPanel::OnCreate() {
    _tab->OnClicked.Connect(Owned(), [this] { OnTabClicked.Raise(); });
}

void GuildMemberApproveListPanel::SetActive(bool isActive) {
    isActive ? _tab->Select() : _tab->Deselect();
    _body->SetActive(isActive);
}

void GuildMemberApproveListPanel::SetCount(int count) {
    _applicationNumTxt->SetText(count > APPLICATION_NOTIFY_TEXT_MAX ? "99+" : std::to_string(count));
}

void GuildMemberApproveListPanel::SetAutoApproveCheckStatus(bool check) {
    _checkMark->SetActive(check);
    _noCheckMark->SetActive(!check);
}

void GuildMemberApproveListPanel::SetAutoApproveCheckInteractive(bool interactive) {
    _autoApproveCheckBox->SetInteractable(interactive);
}

void GuildMemberApproveListPanel::AutoApprove() {
    if (_checkMark->IsActiveSelf()) Services().audio.PlayGameAudio("guild_member_auto2");
    OnAutoApproveCheckBoxClicked.Raise();
}

Tessel::Routine GuildMemberApproveListPanel::DisplayAutoApproveContentPanel() {
    Services().dialogs->informPanelMedium->AddEvent(
        [&audio = Services().audio] { audio.PlayGameAudio("guild_member_confirm3"); });
    return _pureTextPopupInvoker->ShowPureMessageInformPanel({"Guild/guildAutoApproveBoxClicked"});
}

Tessel::Routine GuildMemberApproveListPanel::AddElement(GuildMemberApplyData data) {
    return _list->AddEntry<GuildMemberApproveElementView>([this, data](GuildMemberApproveElementView& row) {
        const auto forward = [&](Engine::Signal<>& from, Engine::Signal<const GuildMemberApplyData&>& to) {
            from.DisconnectAll();
            from.Connect(Owned(), [&to, data] { to.Raise(data); });
        };
        forward(row.OnAcceptButtonClicked, OnAcceptMemberButtonClicked);
        forward(row.OnRejectButtonClicked, OnRejectMemberButtonClicked);
        forward(row.OnPersonalInfoButtonClicked, OnApplyMemberPersonalIconClicked);
        row.SetData(Services().assets, data);
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
