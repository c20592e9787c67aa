#include "account/kit/SidView.h"

#include "engine/ui/InputField.h"
#include "net/nimbra/Rules.h"
#include "ui/common/StringExtension.h"

namespace Tavrin::TavrinPass {

void SidView::Fields(Engine::FieldVisitor& v) {
    KitPanel::Fields(v);
    v("_newSid", _newSid);
    v("_confirmButton", _confirmButton);
    v("_sidCorrect", _sidCorrect);
    v("_sidWrong", _sidWrong);
}

void SidView::Methods(Engine::MethodList& m) {
    m("OnBackClicked", &SidView::OnBackClicked);
    m("OnConfirmClicked", &SidView::OnConfirmClicked);
    m("OnCancelClicked", &SidView::OnCancelClicked);
}

void SidView::Initialize(Omber::Common::IBackButtonRegister& backButtonRegister) {
    KitPanel::Initialize(backButtonRegister);
    _newSid->Changed.Connect(Owned(), [this](const std::string& text) {
        _newSid->SetText(StringExtension::RemoveUTF16SurrogatePairs(text));
        const bool isAllowed = Nimbra::IsSocialName(NewSid());
        _sidCorrect->SetActive(isAllowed);
        _sidWrong->SetActive(!isAllowed);
        _confirmButton->SetInteractable(isAllowed);
    });
}

Tessel::Routine SidView::Enter() {
    _newSid->SetText("");
    _sidCorrect->SetActive(false);
    _sidWrong->SetActive(false);
    _confirmButton->SetInteractable(false);
    return EnterPanel([this] { OnBack.Raise(); });
}

const std::string& SidView::NewSid() const { return _newSid->Text(); }

}  // namespace Tavrin::TavrinPass
