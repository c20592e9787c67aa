#include "account/kit/PasswordView.h"

#include "engine/ui/InputField.h"
#include "net/nimbra/Rules.h"

namespace Tavrin::TavrinPass {

void PasswordView::Mark::Show(bool isCorrect) const {
    correct->SetActive(isCorrect);
    wrong->SetActive(!isCorrect);
    message->SetActive(!isCorrect);
}

void PasswordView::Mark::Hide() const {
    for (const auto* part : {&correct, &wrong, &message}) (*part)->SetActive(false);
}

void PasswordView::Fields(Engine::FieldVisitor& v) {
    KitPanel::Fields(v);
    v("_originalPassword", _originalPassword);
    v("_newPassword", _newPassword);
    v("_confirmPassword", _confirmPassword);
    v("_confirmButton", _confirmButton);
    v("_newPasswordCorrectIcon", _newMark.correct);
    v("_newPasswordWrongIcon", _newMark.wrong);
    v("_confirmPasswordCorrectIcon", _confirmMark.correct);
    v("_confirmPasswordWrongIcon", _confirmMark.wrong);
    v("_wrongOriginalPasswordMsg", _wrongOriginalPasswordMsg);
    v("_wrongNewPasswordMsg", _newMark.message);
    v("_wrongConfirmPasswordMsg", _confirmMark.message);
}

void PasswordView::Methods(Engine::MethodList& m) {
    m("OnBackClicked", &PasswordView::OnBackClicked);
    m("OnConfirmClicked", &PasswordView::OnConfirmClicked);
    m("OnCancelClicked", &PasswordView::OnCancelClicked);
}

void PasswordView::Initialize(Omber::Common::IBackButtonRegister& backButtonRegister) {
    KitPanel::Initialize(backButtonRegister);
    _newPassword->Changed.Connect(Owned(), [this](const std::string&) {
        ResetConfirmation();
        Check();
    });
    _confirmPassword->Changed.Connect(Owned(), [this](const std::string&) { Check(); });
    _confirmPassword->EndEdit.Connect(Owned(), [this](const std::string&) {
        if (_confirmButton->IsInteractable() && Part<Engine::Input>().WentDown(Engine::InputKey::Return))
            OnConfirmClicked();
    });
}

void PasswordView::Init() {
    _originalPassword->SetText("");
    _newPassword->SetText("");
    ResetConfirmation();
    _newMark.Hide();
    _confirmButton->SetInteractable(false);
    DisplayPasswordErrorMsg(false);
}

void PasswordView::ResetConfirmation() {
    _confirmPassword->SetText("");
    _confirmMark.Hide();
}

void PasswordView::Check() {
    const std::string &wanted = NewPassword(), &repeated = _confirmPassword->Text();
    const bool isAllowed = Nimbra::IsNewPassword(wanted);
    _newMark.Show(isAllowed);
    if (repeated.empty()) {
        _confirmMark.Hide();
    } else if (isAllowed) {
        _confirmMark.Show(repeated == wanted);
    }
    _confirmButton->SetInteractable(isAllowed && repeated == wanted);
}

const std::string& PasswordView::OriginalPassword() const { return _originalPassword->Text(); }
const std::string& PasswordView::NewPassword() const { return _newPassword->Text(); }

}  // namespace Tavrin::TavrinPass
