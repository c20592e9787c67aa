#include "guild/chat/GuildChatroomView.h"

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "guild/chat/SwipeFunction.h"
#include "guild/common/Utils.h"
#include "ui/common/StringExtension.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI::Guild {

void GuildChatroomView::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_guildSendMessageBtn", _guildSendMessageBtn);
    v("_inputField", _inputField);
    v("_swipeFunction", _swipeFunction);
    v("_loadingIcon", _loadingIcon);
}

void GuildChatroomView::OnCreate() {
    _swipeFunction->OnPortraitClicked.Connect(Owned(), [this](const std::string& playerId, bool isGuildMember) {
        OnPortraitClicked.Raise(playerId, isGuildMember);
    });
    _inputField->Changed.Connect(Owned(), [this](const std::string& text) { LimitInput(text); });
    // On a keyboard, Return sends, and one writes on.
    _inputField->EndEdit.Connect(Owned(), [this](const std::string&) {
        if (!Part<Engine::Input>().WentDown(Engine::InputKey::Return)) return;
        _guildSendMessageBtn->Click();
        _inputField->Begin();
    });
    _guildSendMessageBtn->Clicked.Connect(Owned(), [this] { OnSendMessageBtnClicked.Raise(_inputField->Text()); });
}

Tessel::Routine GuildChatroomView::Enter() { return UIPanelExtensions::PlayEnter(this); }
Tessel::Routine GuildChatroomView::Leave() { return UIPanelExtensions::PlayLeave(this); }

void GuildChatroomView::Initialize(const GuildChatDataManager& messages) { _swipeFunction->Initialize(messages); }

void GuildChatroomView::ClearInput() { _inputField->SetText(""); }

void GuildChatroomView::Keep(std::string& draft) { Utils::Keep(*_inputField, draft); }

void GuildChatroomView::SetInput(bool enabled) {
    if (!enabled) _inputField->End();
    _inputField->SetInteractable(enabled);
    _guildSendMessageBtn->SetInteractable(enabled);
}

void GuildChatroomView::LimitInput(const std::string& text) {
    _inputField->SetText(
        StringExtension::Truncate(StringExtension::RemoveUTF16SurrogatePairs(text), MAX_LENGTH_IN_EACH_MESSAGE));
}

}  // namespace Tavrin::Omber::GUI::Guild
