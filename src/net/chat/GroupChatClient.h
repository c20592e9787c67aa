#pragma once

#include "net/chat/IGroupChatClient.h"

namespace Tavrin::Chat {

// Where there is no chat service: never online, and nobody ever writes.
class GroupChatClient final : public IGroupChatClient {
public:
    bool Online() const override { return false; }
    std::string InGameId() const override { return {}; }
    void SendToGroup(const std::string&, const std::string&) override {}
    void ListenGroup(const std::string&) override {}
    void UnlistenGroup(const std::string&) override {}
    int MessageCount() const override { return 0; }
    std::optional<GroupMessage> PopMessage() override { return std::nullopt; }
    int PresenceCount() const override { return 0; }
    std::optional<InGamePresence> PopPresence() override { return std::nullopt; }
    Tessel::MonadPtr<std::vector<GroupMessage>> QueryGroupMessages(const std::string&, int) override {
        return Tessel::Monad::Of(std::vector<GroupMessage>());
    }
    Tessel::MonadPtr<std::vector<GroupMessage>> QueryGroupMessages(const std::string&, const std::string&,
                                                                   int) override {
        return Tessel::Monad::Of(std::vector<GroupMessage>());
    }
    Tessel::MonadPtr<std::set<std::string>> QueryGroupPresence(const std::string&) override {
        return Tessel::Monad::Of(std::set<std::string>());
    }
    Tessel::MonadPtr<bool> QueryPresence(const std::string&) override { return Tessel::Monad::Of(false); }
    void SignOut() override {}
};

}  // namespace Tavrin::Chat
