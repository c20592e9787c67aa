#pragma once

#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/ScreenPanel.h"

namespace Tavrin::Omber::GUI {

// What a window says in which the player chooses something, and then keeps the choice or doesn't.
class IChoiceView {
public:
    virtual ~IChoiceView() = default;

    Engine::Signal<> OnConfirm, OnCancel;
};

// Base of these windows. The back key leaves the choice as it was.
template <class View>
class ChoiceWindow : public ScreenPanel, public View {
public:
    static void Methods(Engine::MethodList& m) {
        m("OnConfirmButton", &ChoiceWindow::OnConfirmButton);
        m("OnCancelButton", &ChoiceWindow::OnCancelButton);
    }

    void OnConfirmButton() {
        Services().audio.PlayGameAudio("account_confirm");
        this->OnConfirm.Raise();
    }
    void OnCancelButton() {
        Services().audio.PlayGameAudio("cancel");
        this->OnCancel.Raise();
    }

protected:
    Tessel::Routine EnterWindow() {
        return EnterScreen([this] { OnCancelButton(); });
    }
};

}  // namespace Tavrin::Omber::GUI
