#include "guild/members/GuildMemberListPanel.h"

#include "engine/text/Format.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/InputField.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "guild/common/Utils.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/StringExtension.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/TabControl.h"

namespace Tavrin::Omber::GUI::Guild {

namespace {

// On the tab that is open, and on the one that isn't.
constexpr const char* kCountColours[] = {"#A3501E", "#FFD873"};

}  // namespace

void GuildMemberElementView::Fields(Engine::FieldVisitor& v) {
    GuildPersonElementView::Fields(v);
    v("_description", _description);
    v("_defaultDescription", _defaultDescription);
    v("_setMessageBtn", _setMessageBtn);
    v("_way", _way);
    v("_decoratorSwitcher", _decoratorSwitcher);
}

void GuildMemberElementView::SetData(Dunmore::IAssetSession& assetSession, const GuildMemberViewData& data) {
    SetPerson(assetSession, data);
    const std::string about = StringExtension::Truncate(data.Description, DESCRIPTION_MAX_LENGTH);
    _description->SetText(about);
    _defaultDescription->SetActive(about.empty());
    _setMessageBtn->SetActive(data.IsOwn);
    _way->SetActive(!data.IsOwn);
    _decoratorSwitcher->SwitchSimbolTo(data.Authority);
}

void SetMessagesContent::Fields(Engine::FieldVisitor& v) { v("_inputField", _inputField); }

void SetMessagesContent::OnCreate() {
    _inputField->Changed.Connect(Owned(), [this](const std::string& text) {
        _inputField->SetText(
            StringExtension::Truncate(StringExtension::RemoveUTF16SurrogatePairs(text), MAX_TEXT_LENGTH));
    });
}

const std::string& SetMessagesContent::messages() const { return _inputField->Text(); }

void SetMessagesContent::Keep(std::string& text) { Utils::Keep(*_inputField, text); }

void GuildMemberListPanel::Fields(Engine::FieldVisitor& v) {
    v("_tab", _tab);
    v("_body", _body);
    v("_list", _list);
    v("_setMessageContent", _setMessageContent);
    v("_pureTextPopupInvoker", _pureTextPopupInvoker);
    v("_tabNames", _tabNames);
}

void GuildMemberListPanel::OnCreate() {
    _tab->OnClicked.Connect(Owned(), [this] { OnTabClicked.Raise(); });
    for (std::size_t i = 0; i < _tabNames.size(); ++i) {
        _tabNames[i]->OnLocalize.Connect(Owned(), [this, colour = kCountColours[i]](std::string& text) {
            if (!_count.empty()) text += Engine::Format(" <color={0}>{1}</color>", colour, _count);
        });
    }
}

void GuildMemberListPanel::SetActive(bool isActive) {
    isActive ? _tab->Select() : _tab->Deselect();
    _body->SetActive(isActive);
}

void GuildMemberListPanel::SetCount(int count, int maxCount) {
    _count = std::to_string(count) + "/" + std::to_string(maxCount);
    for (const auto& name : _tabNames) name->Localize();
}

Tessel::MonadPtr<std::optional<std::string>> GuildMemberListPanel::DisplayEnterMessagePanel() {
    return Tessel::Monad::Do<bool>([this](Tessel::IReturn<bool>& yes) {
               const auto& panel = Services().dialogs->checkPanelSmall;
               panel->AddYesEvent([&audio = Services().audio] { audio.PlayGameAudio("guild_member_confirm2"); });
               return panel->Ask(_setMessageContent, yes);
           })
        ->Map([content = _setMessageContent](bool yes) {
            return yes ? std::optional(content->messages()) : std::nullopt;
        });
}

Tessel::Routine GuildMemberListPanel::DisplayDeputyLeaderNumExceedPanel() {
    return _pureTextPopupInvoker->ShowPureMessageInformPanel({"Guild/vicePresidentNumExceed"});
}

Tessel::Routine GuildMemberListPanel::AddElement(GuildMemberViewData data) {
    return _list->AddEntry<GuildMemberElementView>([this, data](GuildMemberElementView& row) {
        row.OnPersonalInfoButtonClicked.DisconnectAll();
        row.OnSetMessageBtnClicked.DisconnectAll();
        row.OnPersonalInfoButtonClicked.Connect(Owned(), [this, data] { OnPersonalInfoClicked.Raise(data); });
        row.OnSetMessageBtnClicked.Connect(Owned(), [this, data] { OnSetMessageClicked.Raise(data); });
        row.SetData(Services().assets, data);
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
