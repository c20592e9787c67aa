#pragma once

#include <functional>
#include <optional>

#include "async/executors/Routine.h"
#include "engine/core/Signal.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/UIPanel.h"

namespace Tavrin::TavrinPass {

// What lies behind the account's pages, from the first of them to the last.
class KitGround final : public UIPanel {
public:
    Tessel::Routine Enter();
    Tessel::Routine Leave();
};

// Base of the account's pages and popups. Their back key has a stack of its own: they are also there before there is a
// game around them.
class KitPanel : public UIPanel {
public:
    // Before it is first shown. The register outlives the panel.
    virtual void Initialize(Omber::Common::IBackButtonRegister& backButtonRegister) {
        _backButtonRegister = &backButtonRegister;
    }

protected:
    Tessel::Routine EnterPanel(std::function<void()> onBack);
    Tessel::Routine LeavePanel();

    // For buttons: they sound, and whoever listens is told.
    void Press(Engine::Signal<>& event, const char* sound = "account_pop");
    void PlaySound(const char* sound);

private:
    Omber::Common::IBackButtonRegister* _backButtonRegister = nullptr;
    Omber::Common::BackGuard _back;
};

// Base of the popups: a window that stays until it is answered.
class KitPopup : public KitPanel {
public:
    static void Methods(Engine::MethodList& m) {
        m("OnOKClicked", &KitPopup::OnOKClicked);
        m("OnCancelClicked", &KitPopup::OnCancelClicked);
    }
    void OnOKClicked();
    void OnCancelClicked();

protected:
    // Ends when the window has gone. The back key says no.
    Tessel::Routine Ask();
    bool IsConfirmed() const { return _answer.value_or(false); }

private:
    std::optional<bool> _answer;  // the first one counts; the buttons are there until the window has gone
};

}  // namespace Tavrin::TavrinPass
