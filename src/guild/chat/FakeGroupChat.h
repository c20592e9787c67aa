#pragma once

#include <deque>
#include <utility>

#include "net/chat/IGroupChatClient.h"

namespace Tavrin::Omber::GUI::Guild {

// A chat without a server, to try rooms with: it has what somebody puts in, and keeps what is sent.
class FakeGroupChat final : public Chat::IGroupChatClient {
public:
    using GroupMessage = Chat::GroupMessage;

    static GroupMessage Said(std::string sender, std::string text) {
        static int count = 0;
        return {std::move(sender), kGroup, std::move(text), std::to_string(++count), {}, 0};
    }
    static GroupMessage Happened(std::string key, std::string oid) {
        GroupMessage event = Said("", "");
        event.Extra = {{"key", std::move(key)}, {"oid", std::move(oid)}};
        return event;
    }

    static constexpr const char* kGroup = "guild";
    std::vector<GroupMessage> history;
    std::deque<GroupMessage> arriving;
    std::vector<std::string> sent;
    std::string listened;  // to which group
    int presences = 0;
    bool online = true;

    bool Online() const override { return online; }
    std::string InGameId() const override { return {}; }
    void SendToGroup(const std::string&, const std::string& message) override { sent.push_back(message); }
    void ListenGroup(const std::string& gid) override { listened = gid; }
    void UnlistenGroup(const std::string&) override { listened.clear(); }
    int MessageCount() const override { return static_cast<int>(arriving.size()); }
    std::optional<GroupMessage> PopMessage() override {
        if (arriving.empty()) return std::nullopt;
        GroupMessage message = std::move(arriving.front());
        arriving.pop_front();
        return message;
    }
    int PresenceCount() const override { return presences; }
    std::optional<Chat::InGamePresence> PopPresence() override {
        if (presences == 0) return std::nullopt;
        --presences;
        return Chat::InGamePresence();
    }
    Tessel::MonadPtr<std::vector<GroupMessage>> QueryGroupMessages(const std::string&, int) override {
        return Tessel::Monad::Of(history);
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

}  // namespace Tavrin::Omber::GUI::Guild
