#pragma once

#include <functional>
#include <type_traits>

#include "async/monads/Monad.h"
#include "net/http/RequestError.h"
#include "ui/shell/ILoadingOverlayView.h"
#include "ui/shell/IWarningView.h"

namespace Tavrin::Omber::GUI {

// What the player sees of a request.
struct SendPolicy {
    Engine::Ref<ILoadingOverlayView> overlay;  // over the page while it waits; may be none
    IWarningView* warning = nullptr;           // tells of each failure; may be none
    bool retriesNetwork = true;                // an answer that didn't come is asked for again, without limit
    std::function<bool(const Engine::ErrorPtr&)> retries = nullptr;  // the caller's own rule, in place of all others
};

// The server has stumbled, or its answer has suffered on the way: the next one may be whole.
bool IsUnreadableAnswer(const Engine::ErrorPtr& error);

// Whether the same is asked for again after a failure: always when no answer came, and twice when it couldn't be read.
class AskingAgain {
public:
    bool MayHelp(const Engine::ErrorPtr& error);

private:
    int _unreadable = 0;
};

// Sends what `makeRequest` makes, anew at each attempt:
//     const auto claimed = co_yield SendWithRetry([=] { return user.ClaimMail(id); }, _policy);
// A failure that remains was shown.
template <class Make, class T = typename std::invoke_result_t<Make&>::element_type::Type>
Tessel::MonadPtr<T> SendWithRetry(Make makeRequest, SendPolicy policy) {
    return Tessel::Monad::Do<T>([makeRequest, policy](Tessel::IReturn<T>& result) mutable -> Tessel::Routine {
        for (AskingAgain asking;; co_yield Tessel::NextFrame) {
            const auto request = makeRequest();
            {
                const OverlayGuard waiting(policy.overlay);
                co_yield request->Do();
            }
            const Engine::ErrorPtr error = request->Error();
            if (!error) {
                result.Accept(request->Result());
                co_return;
            }
            if (policy.warning) co_yield WarningViewExtension::Show(*policy.warning, error);
            const bool isAnother =
                policy.retries ? policy.retries(error) : policy.retriesNetwork && asking.MayHelp(error);
            if (!isAnother) {
                result.Fail(error);
                co_return;
            }
        }
    });
}

}  // namespace Tavrin::Omber::GUI
