#pragma once

#include <functional>
#include <string>

#include "async/executors/Routine.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/UIPanel.h"

// Base of the panels that the back key closes, or leads away from:
//
//     Routine MailboxPanel::Enter(std::string tag) {
//         return EnterScreen(_backButton, [this] { OnClose(); }, std::move(tag));
//     }
//     Routine MailboxPanel::Leave(std::string tag) { return LeaveScreen(std::move(tag)); }
class ScreenPanel : public UIPanel {
protected:
    // The key has this action from the first step on until LeaveScreen(), or the panel's end.
    Tavrin::Tessel::Routine EnterScreen(Tavrin::Omber::Common::IBackButtonRegister* backButton,
                                        std::function<void()> onBack, std::string tag = {});
    Tavrin::Tessel::Routine LeaveScreen(std::string tag = {});

private:
    Tavrin::Omber::Common::BackGuard _back;
};
