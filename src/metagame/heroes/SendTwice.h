#pragma once

#include "net/http/RequestError.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI {

// For what is done once, however often it is asked for. When an answer is lost, the player is told, and the server
// asked once more, in silence: it may have been done already. After that it is a failure, and up to the player.
template <class Make, class T = typename std::invoke_result_t<Make&>::element_type::Type>
Tessel::MonadPtr<T> SendTwice(const PageServices& services, Make makeRequest) {
    return Tessel::Monad::Do<T>([&services, makeRequest](Tessel::IReturn<T>& result) mutable -> Tessel::Routine {
        const auto first = services.SendOnce(makeRequest);
        co_yield first->Do();
        if (!first->Error()) {
            result.Accept(first->Result());
            co_return;
        }
        result.Fail(first->Error());
        if (!Net::IsNetworkError(first->Error()) && !IsUnreadableAnswer(first->Error())) co_return;
        const auto second = makeRequest();
        const OverlayGuard waiting(services.sending.overlay);
        co_yield second->Do();
        if (!second->Error()) result.Accept(second->Result());
    });
}

}  // namespace Tavrin::Omber::GUI
