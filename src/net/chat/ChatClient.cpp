/*
 * Turns presence values into AppInfo, and answers the chat calls without any request: signing in
 * yields a null client, and a query for private messages yields an empty list.
 */
#include "net/chat/ChatClient.h"

#include "engine/data/Json.h"

namespace Tavrin::Chat {

using Tessel::MonadPtr;

Presence::Presence(std::string playerOid, bool online, const Engine::Json& values)
    : IPresence{std::move(playerOid), online, {}} {
    // Without an object AppInfo stays unset; an empty object sets it, with no entries.
    if (!values.IsObject()) return;
    AppInfo.emplace();
    for (const auto& [name, value] : values.Members()) {
        const std::string* const text = value.If<std::string>();
        // A value that isn't text keeps its name but has no text: {"a": 1} gives "a" with nullopt.
        AppInfo->emplace(name, text ? std::optional(*text) : std::nullopt);
    }
}

MonadPtr<std::shared_ptr<IChatClient>> ChatClient::SignIn(const Nimbra::INimbraUser&, const Omber::FirebaseSettingData&,
                                                          const ChatSetting&) {
    return Tessel::Monad::Of(std::shared_ptr<IChatClient>());
}

MonadPtr<std::vector<std::shared_ptr<IPrivateMessage>>> ChatClient::QueryPrivateMessages(const std::string&, int) {
    return Tessel::Monad::Of(std::vector<std::shared_ptr<IPrivateMessage>>());
}

}  // namespace Tavrin::Chat
