#pragma once

#include <deque>
#include <memory>

#include "async/executors/Routine.h"
#include "data/backend/ChatCalls.h"
#include "engine/net/Http.h"
#include "net/chat/IGroupChatClient.h"
#include "net/nimbra/INimbraUser.h"

namespace Tavrin::Chat {

// The chat at the game server, which is asked twice a second as long as somebody listens or a sentence waits. What the
// player says waits here until the server has it, and goes with the session.
class GroupChatClient final : public IGroupChatClient {
public:
    struct Server {
        Engine::Http& http;
        const Engine::Clock& clock;
        Engine::Uri baseUri;
    };
    GroupChatClient(Server server, std::shared_ptr<Nimbra::INimbraUser> user, std::string inGameId);

    // Serves the chat until SignOut(). Whoever owns the client runs it beside what the player does.
    Tessel::Routine Run();

    // Until the server hasn't answered for ten seconds.
    bool Online() const override;
    std::string InGameId() const override { return _inGameId; }

    void SendToGroup(const std::string& gid, const std::string& message) override;
    // One group at a time. The history ends where what arrives from now on begins.
    void ListenGroup(const std::string& gid) override;
    void UnlistenGroup(const std::string& gid) override;

    int MessageCount() const override { return static_cast<int>(_messages.size()); }
    // One without a group says that the player is no longer in it.
    std::optional<GroupMessage> PopMessage() override;
    int PresenceCount() const override { return static_cast<int>(_presences.size()); }
    // Only of the player himself, when the server no longer knows him.
    std::optional<InGamePresence> PopPresence() override;

    Tessel::MonadPtr<std::vector<GroupMessage>> QueryGroupMessages(const std::string& gid, int number) override;
    Tessel::MonadPtr<std::vector<GroupMessage>> QueryGroupMessages(const std::string& gid, const std::string& uniqueId,
                                                                   int number) override;
    Tessel::MonadPtr<std::set<std::string>> QueryGroupPresence(const std::string& gid) override;
    Tessel::MonadPtr<bool> QueryPresence(const std::string& inGameId) override;

    void SignOut() override;

private:
    struct Waiting {
        std::string group;
        Omber::Backend::ChatSentence sentence;
    };

    template <class Call>
    auto Ask(const Call& call, bool logsFailure = true);
    Tessel::Routine Exchange(std::string group);
    void Accept(const std::string& group, const Omber::Backend::ChatExchange& wish,
                const Omber::Backend::ChatAnswer& answer);
    void Refuse(const Engine::Error& error);
    GroupMessage Message(const std::string& group, const Omber::Backend::ChatMessage& message) const;
    std::vector<GroupMessage> Messages(const std::string& group, const Omber::Backend::ChatAnswer& answer) const;

    const Server _server;
    const std::shared_ptr<Nimbra::INimbraUser> _user;
    const std::string _inGameId;

    std::string _group;            // that is listened to
    std::int64_t _handedOut = -1;  // the number of its latest message that was; none yet below 0
    std::deque<GroupMessage> _messages;
    std::deque<InGamePresence> _presences;
    std::deque<Waiting> _waiting;
    double _answeredAt = 0;  // or when it was first asked
    bool _isSilent = false;  // the server; the first failure of a row is logged
    bool _isKnown = true;    // the server accepts the player's token
    bool _signedOut = false;
};

}  // namespace Tavrin::Chat
