#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "async/monads/Monad.h"
#include "engine/core/Clock.h"

namespace Tavrin::Chat {

// What one player has written to another.
struct IPrivateMessage {
    std::string Sender;  // a player's id
    std::string Content;
    Engine::Ticks Timestamp = 0;  // in local time

    virtual ~IPrivateMessage() = default;
    // Marks it as read.
    virtual void Read() = 0;
};

// Whether a player is there, and what his program says of itself.
struct IPresence {
    std::string PlayerOid;
    bool Online = false;
    std::optional<std::map<std::string, std::optional<std::string>>> AppInfo;
};

// A player's connection to those to whom he talks alone.
class IChatClient {
public:
    virtual ~IChatClient() = default;

    virtual bool Online() const = 0;
    virtual std::string Oid() const = 0;

    virtual void SendToPlayerOid(const std::string& oid, const std::string& message) = 0;
    // From now on the player's messages arrive.
    virtual void ListenPlayer(const std::string& oid) = 0;
    virtual void UnlistenPlayer(const std::string& oid) = 0;

    // What has arrived, the oldest first; none when nothing is left.
    virtual int MessageCount() const = 0;
    virtual std::shared_ptr<IPrivateMessage> PopMessage() = 0;
    virtual int PresenceCount() const = 0;
    virtual std::optional<IPresence> PopPresence() = 0;

    // The latest messages between the two.
    virtual Tessel::MonadPtr<std::vector<std::shared_ptr<IPrivateMessage>>> QueryPrivateMessages(const std::string& oid,
                                                                                                 int number) = 0;

    virtual void SignOut() = 0;
};

}  // namespace Tavrin::Chat
