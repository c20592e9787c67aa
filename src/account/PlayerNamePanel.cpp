#include "account/PlayerNamePanel.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/InputField.h"
#include "ui/common/StringExtension.h"
#include "ui/shell/CheckPanel.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void PlayerNameConfirmContent::SetPlayerName(const std::string& name) { _playerName->SetText(name); }

void PlayerNamePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_confirmContent", _confirmContent);
    v("_playerNameText", _playerNameText);
    v("_cancelButton", _cancelButton);
    v("_confirmButton", _confirmButton);
    v("_confirmButtonCentered", _confirmButtonCentered);
    v("_errorTextGO", _errorTextGO);
    v("_errorLocalize", _errorLocalize);
}

void PlayerNamePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _playerNameText->Changed.Connect(Owned(), [this](const std::string& text) {
        _playerNameText->SetText(StringExtension::RemoveUTF16SurrogatePairs(text));
    });
    _playerNameText->EndEdit.Connect(Owned(), [this](const std::string& text) { OnEndEditName(text); });
}

Routine PlayerNamePanel::ShowConfirmDialog(std::string newPlayerName, CheckPanel& checkPanelSmall,
                                           Tessel::IReturn<bool>& ret) {
    _confirmContent->SetPlayerName(newPlayerName);
    return checkPanelSmall.Ask(_confirmContent, ret);
}

Routine PlayerNamePanel::Enter(std::string defaultName, bool hideCancelButton) {
    _playerNameText->SetText(std::move(defaultName));
    _confirmButtonCentered->SetActive(hideCancelButton);
    _confirmButton->SetActive(!hideCancelButton);
    _cancelButton->SetActive(!hideCancelButton);
    if (hideCancelButton) {  // there are no settings beside it
        Engine::RectTransform& window = *_confirmButtonCentered->Parent()->Rect();
        window.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        window.SetAnchoredPosition({0, window.AnchoredPosition().y});
    }
    HideError();
    return EnterWindow();
}

void PlayerNamePanel::HideError() { _errorTextGO->SetActive(false); }

void PlayerNamePanel::ShowError(const char* term) {
    _errorLocalize->SetTerm(term);
    _errorTextGO->SetActive(true);
}

}  // namespace Tavrin::Omber::GUI
