/*
 * The popup's side of founding a guild: it tidies the name while it is typed, shows the two costs
 * and hands the name on when the create button is pressed. It decides nothing about whether the
 * player can pay; that comes in through the setters.
 */
#include "guild/enrollment/GuildCreatePopupPanel.h"

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "guild/common/Utils.h"
#include "ui/common/StringExtension.h"

namespace Tavrin::Omber::GUI::Guild {

void GuildCreatePopupPanel::Fields(Engine::FieldVisitor& v) {
    PopupPanel::Fields(v);
    v("_confirmButton", _confirmButton);
    v("_inputField", _inputField);
    v("_coin", _coin);
    v("_ring", _ring);
    v("_pureTextPopupInvoker", _pureTextPopupInvoker);
}

void GuildCreatePopupPanel::OnCreate() {
    // Removal comes before truncation, so that characters that are dropped anyway take up none of
    // the 16 columns.
    _inputField->Changed.Connect(Owned(), [this](const std::string& text) {
        _inputField->SetText(
            StringExtension::Truncate(StringExtension::RemoveUTF16SurrogatePairs(text), GUILD_NAME_MAX_LENGTH));
    });
}

void GuildCreatePopupPanel::Keep(std::string& name) { Utils::Keep(*_inputField, name); }

void GuildCreatePopupPanel::Create() {
    // A copy, so that the listeners' name stays the same even if the field changes while the
    // signal is raised.
    const std::string name = _inputField->Text();
    OnCreateButtonClicked.Raise(name);
}

void GuildCreatePopupPanel::ShowCost(Engine::Label& text, int amount, bool enough) {
    text.SetText(std::to_string(amount));
    Utils::MarkResourceTextTo(text, enough);
}

Tessel::Routine GuildCreatePopupPanel::DisplayGuildNameDuplicatedPanel() {
    return _pureTextPopupInvoker->ShowPureMessageInformPanel({"Guild/guildNameDuplicated"});
}

void GuildCreatePopupPanel::SetCreateButton(bool enabled) { _confirmButton->SetInteractable(enabled); }

}  // namespace Tavrin::Omber::GUI::Guild
