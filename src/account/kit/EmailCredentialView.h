/*
 * Declares the login form as the interface its presenter drives and as the panel that fulfils it.
 * The presenter puts errors in and reads the two texts; the player's clicks come back as signals.
 */
#pragma once

#include <string>

#include "account/kit/KitPanel.h"
#include "account/kit/KitPresenter.h"

namespace Engine {
class Button;
class InputField;
class LocalizedText;
}  // namespace Engine

namespace Tavrin::TavrinPass {

class IEmailCredentialView : public IKitPage {
public:
    virtual void SetErrorMsg(const std::string& code) = 0;
    // Only shows or hides; the text stays what SetErrorMsg made it.
    virtual void DisplayErrorMsg(bool enable) = 0;
    // This and Password return references, not copies, so a caller who needs the text past the
    // next edit has to copy it.
    virtual const std::string& Email() const = 0;
    virtual const std::string& Password() const = 0;

    Engine::Signal<> OnLogin, OnBack, OnForgetPassword, OnSignUp;
};

// A form for an address and its password.
class EmailCredentialView final : public KitPanel, public IEmailCredentialView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);
    void Initialize(Omber::Common::IBackButtonRegister& backButtonRegister) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override { return LeavePanel(); }
    void SetErrorMsg(const std::string& code) override;
    void DisplayErrorMsg(bool enable) override;
    const std::string& Email() const override;
    const std::string& Password() const override;

    // The Return key in the password field comes through here too, so it sounds the same as a
    // click.
    void OnLoginClicked() { Press(OnLogin, "account_confirm"); }
    void OnExitIconClicked() { Press(OnBack, "cancel"); }
    void OnForgetPasswordClicked() { Press(OnForgetPassword); }
    void OnSignUpClicked() { Press(OnSignUp); }

private:
    void CheckButton();
    void SetEmailIcon(bool isCorrect);

    Engine::Ref<KitGround> _background;
    Engine::Ref<Engine::InputField> _inputEmail, _inputPassword;
    Engine::Ref<Engine::LocalizedText> _textError;
    Engine::Ref<Engine::Button> _buttonSignin;
    Engine::Ref<Engine::SceneObject> _emailCorrectIcon, _emailWrongIcon;
};

}  // namespace Tavrin::TavrinPass
