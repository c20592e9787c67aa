#pragma once

#include "guild/common/RunLoopState.h"
#include "ui/common/IBackButtonRegister.h"

namespace Tavrin::Omber::GUI::Guild {

// Runs the states of a popup, from the first one on. Meanwhile the back key interrupts them, which closes it.
inline Tessel::MonadPtr<Tessel::None> RunPopup(Common::IBackButtonRegister& backButton,
                                               std::shared_ptr<IStateContext> context, Gyre::Intent first) {
    return Tessel::Step([&backButton, context, first]() -> Tessel::Routine {
        const Common::BackGuard back(backButton, [context] { context->Interrupt(); });
        co_yield Gyre::IntentTool::RunAll(first);
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
