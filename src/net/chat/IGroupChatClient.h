#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "async/monads/Monad.h"
#include "engine/core/Clock.h"

namespace Tavrin::Chat {

// What somebody has written to a group, or what has happened there.
struct GroupMessage {
    std::string Sender;  // a player's id; empty for an event
    std::string Group;
    std::string Content;
    std::string UniqueId;
    std::map<std::string, std::string, std::less<>> Extra;  // of an event: "key" names it, "oid" whom it concerns
    Engine::Ticks Timestamp = 0;                            // in local time
};

struct InGamePresence {
    std::string InGameId;
    bool Online = false;
};

// A player's connection to the chat of guilds. A guild's id names its group.
class IGroupChatClient {
public:
    virtual ~IGroupChatClient() = default;

    virtual bool Online() const = 0;
    virtual std::string InGameId() const = 0;

    virtual void SendToGroup(const std::string& gid, const std::string& message) = 0;
    // From now on the group's messages arrive.
    virtual void ListenGroup(const std::string& gid) = 0;
    virtual void UnlistenGroup(const std::string& gid) = 0;

    // What has arrived, the oldest first; none when nothing is left.
    virtual int MessageCount() const = 0;
    virtual std::optional<GroupMessage> PopMessage() = 0;
    virtual int PresenceCount() const = 0;
    virtual std::optional<InGamePresence> PopPresence() = 0;

    // The group's latest messages, or the latest before one of them.
    virtual Tessel::MonadPtr<std::vector<GroupMessage>> QueryGroupMessages(const std::string& gid, int number) = 0;
    virtual Tessel::MonadPtr<std::vector<GroupMessage>> QueryGroupMessages(const std::string& gid,
                                                                           const std::string& uniqueId, int number) = 0;
    virtual Tessel::MonadPtr<std::set<std::string>> QueryGroupPresence(const std::string& gid) = 0;
    virtual Tessel::MonadPtr<bool> QueryPresence(const std::string& inGameId) = 0;

    virtual void SignOut() = 0;
};

}  // namespace Tavrin::Chat
