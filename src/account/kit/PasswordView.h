#pragma once

#include <string>

#include "account/kit/KitPanel.h"
#include "account/kit/KitPresenter.h"

namespace Engine {
class Button;
class InputField;
}  // namespace Engine

namespace Tavrin::TavrinPass {

class IPasswordView : public IKitPage {
public:
    // Empties the form.
    virtual void Init() = 0;
    virtual void DisplayPasswordErrorMsg(bool enable) = 0;
    virtual const std::string& OriginalPassword() const = 0;
    virtual const std::string& NewPassword() const = 0;

    Engine::Signal<> OnBack, OnConfirm, OnCancel;
};

// A form for the password that the player has, and twice for the one that he wants.
class PasswordView final : public KitPanel, public IPasswordView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);
    void Initialize(Omber::Common::IBackButtonRegister& backButtonRegister) override;

    Tessel::Routine Enter() override {
        return EnterPanel([this] { OnBack.Raise(); });
    }
    Tessel::Routine Leave() override { return LeavePanel(); }
    void Init() override;
    void DisplayPasswordErrorMsg(bool enable) override { _wrongOriginalPasswordMsg->SetActive(enable); }
    const std::string& OriginalPassword() const override;
    const std::string& NewPassword() const override;

    void OnBackClicked() { Press(OnBack, "cancel"); }
    void OnConfirmClicked() { Press(OnConfirm, "account_confirm"); }
    void OnCancelClicked() { Press(OnCancel, "cancel"); }

private:
    // Whether something is right, is wrong, or isn't there to be judged.
    struct Mark {
        Engine::Ref<Engine::SceneObject> correct, wrong, message;
        void Show(bool isCorrect) const;
        void Hide() const;
    };

    void Check();
    void ResetConfirmation();

    Engine::Ref<Engine::InputField> _originalPassword, _newPassword, _confirmPassword;
    Engine::Ref<Engine::Button> _confirmButton;
    Mark _newMark, _confirmMark;
    Engine::Ref<Engine::SceneObject> _wrongOriginalPasswordMsg;
};

}  // namespace Tavrin::TavrinPass
