#pragma once

#include <functional>

#include "ui/shell/SendWithRetry.h"

namespace Tavrin::Omber {

// Runs what the function makes, and lets the player wait without a sign of it. He hears of each failure; once he has
// dismissed one that the network is to blame for, it is tried anew, as often as he likes.
template <class T>
Tessel::MonadPtr<T> RunWithoutNetworkError(const Engine::Ref<GUI::IWarningView>& warningView,
                                           std::function<Tessel::MonadPtr<T>()> make) {
    return GUI::SendWithRetry(std::move(make), {.warning = warningView.Get()});
}

}  // namespace Tavrin::Omber
