#include "ui/shell/SendWithRetry.h"

#include <algorithm>

namespace Tavrin::Omber::GUI {

// The last is what somebody on the way answers in the server's place: a gateway, a limit.
bool IsUnreadableAnswer(const Engine::ErrorPtr& error) {
    static constexpr const char* kCodes[] = {"PARSE_ERROR", "VERIFICATION_ERROR", "UNKOWN_SERVER_ERROR",
                                             "UNKOWN_CLIENT_ERROR"};
    return error && std::ranges::find(kCodes, error->Code()) != std::end(kCodes);
}

bool AskingAgain::MayHelp(const Engine::ErrorPtr& error) {
    return Net::IsNetworkError(error) || (IsUnreadableAnswer(error) && ++_unreadable < 3);
}

}  // namespace Tavrin::Omber::GUI
