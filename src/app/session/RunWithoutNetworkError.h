#pragma once

#include <functional>

#include "async/monads/Monad.h"
#include "engine/core/Referable.h"
#include "net/http/RequestError.h"
#include "ui/shell/IWarningView.h"

namespace Tavrin::Omber {

// Runs what the function makes. The player hears of each failure; once he has dismissed one that the network is to
// blame for, it is tried anew, as often as he likes.
template <class T>
Tessel::MonadPtr<T> _RunWithoutNetworkError(Engine::Ref<GUI::IWarningView> warningView,
                                            std::function<Tessel::MonadPtr<T>()> make) {
    return Tessel::Monad::Do<T>([=](Tessel::IReturn<T>& job) -> Tessel::Routine {
        for (;;) {
            const Tessel::MonadPtr<T> monad = make();
            co_yield monad->Do();
            const Engine::ErrorPtr error = monad->Error();
            if (!error) {
                job.Accept(monad->Result());
                co_return;
            }
            co_yield GUI::WarningViewExtension::Show(*warningView, error);
            if (!Net::IsNetworkError(error)) {
                job.Fail(error);
                co_return;
            }
        }
    });
}

}  // namespace Tavrin::Omber
