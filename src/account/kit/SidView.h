#pragma once

#include <string>

#include "account/kit/KitPanel.h"
#include "account/kit/KitPresenter.h"

namespace Engine {
class Button;
class InputField;
}  // namespace Engine

namespace Tavrin::TavrinPass {

class ISidView : public IKitPage {
public:
    virtual const std::string& NewSid() const = 0;

    Engine::Signal<> OnBack, OnConfirm, OnCancel;
};

// A field for a new social id: 3 to 12 letters, digits or underscores, a letter first.
class SidView final : public KitPanel, public ISidView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);
    void Initialize(Omber::Common::IBackButtonRegister& backButtonRegister) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override { return LeavePanel(); }
    const std::string& NewSid() const override;

    void OnBackClicked() { Press(OnBack, "cancel"); }
    void OnConfirmClicked() { Press(OnConfirm, "account_confirm"); }
    void OnCancelClicked() { Press(OnCancel, "cancel"); }

private:
    Engine::Ref<Engine::InputField> _newSid;
    Engine::Ref<Engine::Button> _confirmButton;
    Engine::Ref<Engine::SceneObject> _sidCorrect, _sidWrong;
};

}  // namespace Tavrin::TavrinPass
