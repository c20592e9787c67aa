#pragma once

#include <functional>
#include <string>

#include "async/executors/Executor.h"
#include "engine/core/Clock.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/UIPanel.h"

// Base of the panels that the back key closes, or leads away from:
//
//     Routine MailboxPanel::Enter(std::string tag) {
//         return EnterScreen([this] { OnClose.Raise(); }, std::move(tag));
//     }
//     Routine MailboxPanel::Leave(std::string tag) { return LeaveScreen(std::move(tag)); }
class ScreenPanel : public UIPanel, public Tavrin::Omber::GUI::PagePart {
public:
    void OnUpdate() override { _executor.Resume(Clock().Delta()); }

protected:
    // The key has this action from the first step on until LeaveScreen(), or the panel's end.
    Tavrin::Tessel::Routine EnterScreen(std::function<void()> onBack, std::string tag = {});
    Tavrin::Tessel::Routine LeaveScreen(std::string tag = {});

    // For what goes on by itself while the panel is shown.
    Tavrin::Tessel::Executor _executor{*this};

private:
    Tavrin::Omber::Common::BackGuard _back;
};
