/*
 * Shows the login form and keeps its button and icons in step with what is typed. A change of
 * either field runs the check that allows the button, and a change of the address also picks the
 * icon. Whoever runs the page fetches the texts through Email and Password once the login signal
 * comes. Initialize must come before the first Enter, since it makes the connections to the
 * fields.
 */
#include "account/kit/EmailCredentialView.h"

#include "account/kit/EmailAddress.h"
#include "account/kit/PopupView.h"
#include "engine/text/Localization.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/InputField.h"
#include "ui/common/StringExtension.h"

namespace Tavrin::TavrinPass {

using Tessel::Routine;

void EmailCredentialView::Fields(Engine::FieldVisitor& v) {
    KitPanel::Fields(v);
    v(Engine::Key("_background").Optional(), _background);
    v("_inputEmail", _inputEmail);
    v("_inputPassword", _inputPassword);
    v("_textError", _textError);
    v("_buttonSignin", _buttonSignin);
    v("_emailCorrectIcon", _emailCorrectIcon);
    v("_emailWrongIcon", _emailWrongIcon);
}

void EmailCredentialView::Methods(Engine::MethodList& m) {
    m("OnLoginClicked", &EmailCredentialView::OnLoginClicked);
    m("OnExitIconClicked", &EmailCredentialView::OnExitIconClicked);
    m("OnForgetPasswordClicked", &EmailCredentialView::OnForgetPasswordClicked);
    m("OnSignUpClicked", &EmailCredentialView::OnSignUpClicked);
}

void EmailCredentialView::Initialize(Omber::Common::IBackButtonRegister& backButtonRegister) {
    KitPanel::Initialize(backButtonRegister);
    _inputEmail->Changed.Connect(Owned(), [this](const std::string& text) {
        // The cleaned text goes back into the field first, because the checks below read the field
        // and not the argument.
        _inputEmail->SetText(StringExtension::RemoveUTF16SurrogatePairs(text));
        CheckButton();
        SetEmailIcon(IsEmailAddress(Email()));
    });
    _inputPassword->Changed.Connect(Owned(), [this](const std::string&) { CheckButton(); });
    _inputPassword->EndEdit.Connect(Owned(), [this](const std::string&) {
        // An edit can end without the Return key, and the key must not get past a button that is
        // disabled.
        if (_buttonSignin->IsInteractable() && Part<Engine::Input>().WentDown(Engine::InputKey::Return))
            OnLoginClicked();
    });
}

Routine EmailCredentialView::Enter() {
    _inputEmail->SetText("");
    _inputPassword->SetText("");
    // Hidden after the fields are emptied: if that raises Changed, the handler lights the icon for
    // a wrong address, and an untouched form would show it.
    _emailCorrectIcon->SetActive(false);
    _emailWrongIcon->SetActive(false);
    CheckButton();
    DisplayErrorMsg(false);
    co_yield _background->Enter();
    co_yield EnterPanel([this] { OnBack.Raise(); });
}

// The service may have reasons that nobody has written about.
void EmailCredentialView::SetErrorMsg(const std::string& code) {
    const std::string term = std::string(kTerms) + code;
    const bool isKnown = Part<Engine::Localization>().Translate(term).has_value();
    _textError->SetTerm(isKnown ? term : std::string(kTerms) + "UNKNOWN_ERROR");
}

void EmailCredentialView::DisplayErrorMsg(bool enable) { _textError->Object().SetActive(enable); }

const std::string& EmailCredentialView::Email() const { return _inputEmail->Text(); }
const std::string& EmailCredentialView::Password() const { return _inputPassword->Text(); }

void EmailCredentialView::CheckButton() {
    _buttonSignin->SetInteractable(IsEmailAddress(Email()) && !Password().empty());
}

void EmailCredentialView::SetEmailIcon(bool isCorrect) {
    _emailCorrectIcon->SetActive(isCorrect);
    _emailWrongIcon->SetActive(!isCorrect);
}

}  // namespace Tavrin::TavrinPass
