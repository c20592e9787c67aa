#pragma once

#include <string>

#include "ui/shell/ScreenPanel.h"

namespace Tavrin::Omber::GUI {

class IFightArrangementView {
public:
    virtual ~IFightArrangementView() = default;
    virtual Tessel::Routine Enter(std::string tag) = 0;
    virtual Tessel::Routine Leave(std::string tag) = 0;

    Engine::Signal<> OnBack;
};

// The page before a quest, on which the team gets ready.
class FightArrangementPagePanel final : public ScreenPanel, public IFightArrangementView {
public:
    static void Methods(Engine::MethodList& m) { m("OnBackButton", &FightArrangementPagePanel::OnBackButton); }

    void Initialize(Common::IBackButtonRegister& backButton) { _backButton = &backButton; }

    Tessel::Routine Enter(std::string tag) override {
        return EnterScreen(_backButton, [this] { OnBackButton(); }, std::move(tag));
    }
    Tessel::Routine Leave(std::string tag) override { return LeaveScreen(std::move(tag)); }

    void OnBackButton() { OnBack.Raise(); }

private:
    Common::IBackButtonRegister* _backButton = nullptr;
};

}  // namespace Tavrin::Omber::GUI
