#pragma once

#include <functional>
#include <string>
#include <type_traits>
#include <utility>

#include "net/http/ShownException.h"
#include "ui/shell/SendWithRetry.h"

namespace Tavrin::Omber::GUI::Guild {

// Each failure of a guild's request is shown to the player once, in a warning. Then the request is made again, or has a
// value in its place, or goes on as a ShownException, which nobody shows a second time.
namespace Sentinel {

using Net::ShownException;

// None for errors that were shown.
Tessel::MonadPtr<Tessel::None> ShowWarning(IWarningView& warningView, Engine::ErrorPtr exception);
// Shows it and fails with it.
Tessel::MonadPtr<Tessel::None> ForwardError(Engine::ErrorPtr exception, IWarningView& warningView);

// After a warning, a failure that passes is a success with another value.
//     Sentinel::BypassError(model.GetInvolvingGuild(), warning, GuildErrorCodeString::DO_NOT_HAVE_GUILD, [] { … })
template <class T>
Tessel::MonadPtr<T> BypassError(const Tessel::MonadPtr<T>& monad, IWarningView& warningView,
                                std::type_identity_t<std::function<bool(const Engine::ErrorPtr&)>> isPass,
                                std::type_identity_t<std::function<T()>> pass) {
    return monad->Catch([=, view = &warningView](const Engine::ErrorPtr& error) {
        return Tessel::Monad::Do<T>([=](Tessel::IReturn<T>& result) -> Tessel::Routine {
            co_yield WarningViewExtension::Show(*view, error);
            const Engine::ErrorPtr shown = ShownException::Wrap(error);
            if (isPass(shown)) {
                result.Accept(pass());
            } else {
                result.Fail(shown);
            }
        });
    });
}
template <class T>
Tessel::MonadPtr<T> BypassError(const Tessel::MonadPtr<T>& monad, IWarningView& warningView, std::string_view errcode,
                                std::type_identity_t<std::function<T()>> pass) {
    return BypassError<T>(
        monad, warningView,
        [code = std::string(errcode)](const Engine::ErrorPtr& error) { return Net::NetErrorCode(*error) == code; },
        std::move(pass));
}

// For a job that has shown its failure.
template <class T>
Tessel::MonadPtr<T> Shown(const Tessel::MonadPtr<T>& monad) {
    return monad->Catch(
        [](const Engine::ErrorPtr& error) { return Tessel::Monad::Failed<T>(ShownException::Wrap(error)); });
}

// Runs what the factory makes, anew after each failure for which `checkRetry` says so. Without one, only once.
template <class Make, class T = typename std::invoke_result_t<Make&>::element_type::Type>
Tessel::MonadPtr<T> Run(Make monadFactory, IWarningView& warningView,
                        std::function<bool(const Engine::ErrorPtr&)> checkRetry) {
    return Shown(SendWithRetry(std::move(monadFactory),
                               {.warning = &warningView, .retriesNetwork = false, .retries = std::move(checkRetry)}));
}

}  // namespace Sentinel

namespace GuildErrorHandlerUtility {

// For whatever only asks, or may be asked twice: goes on as SendWithRetry does, without a veil over the page.
template <class Make, class T = typename std::invoke_result_t<Make&>::element_type::Type>
Tessel::MonadPtr<T> GeneralRetryErrorHandler(Make monadFactory, IWarningView& warningView) {
    return Sentinel::Shown(SendWithRetry(std::move(monadFactory), {.warning = &warningView}));
}

}  // namespace GuildErrorHandlerUtility
}  // namespace Tavrin::Omber::GUI::Guild
