#pragma once

#include "net/chat/FirebaseSettingData.h"
#include "net/chat/IChatClient.h"
#include "net/nimbra/INimbraUser.h"

namespace Engine {
class Json;
}

namespace Tavrin::Chat {

struct PrivateMessage final : IPrivateMessage {
    void Read() override {}
};

struct Presence final : IPresence {
    // The values are an object, or null. One that is no text stays without its own.
    Presence(std::string playerOid, bool online, const Engine::Json& values);
};

// How much of what arrives is kept until it is asked for.
struct ChatSetting {
    int MessageQueueSize = 0, PresenceQueueSize = 0;
};

// No service carries what players say to each other alone: nobody is there, and nothing arrives.
class ChatClient final : public IChatClient {
public:
    // Succeeds without a client.
    static Tessel::MonadPtr<std::shared_ptr<IChatClient>> SignIn(const Nimbra::INimbraUser& user,
                                                                 const Omber::FirebaseSettingData& application,
                                                                 const ChatSetting& setting = {});

    bool Online() const override { return false; }
    std::string Oid() const override { return {}; }
    void SendToPlayerOid(const std::string&, const std::string&) override {}
    void ListenPlayer(const std::string&) override {}
    void UnlistenPlayer(const std::string&) override {}
    int MessageCount() const override { return 0; }
    std::shared_ptr<IPrivateMessage> PopMessage() override { return nullptr; }
    int PresenceCount() const override { return 0; }
    std::optional<IPresence> PopPresence() override { return std::nullopt; }
    Tessel::MonadPtr<std::vector<std::shared_ptr<IPrivateMessage>>> QueryPrivateMessages(const std::string& oid,
                                                                                         int number) override;
    void SignOut() override {}
};

}  // namespace Tavrin::Chat
