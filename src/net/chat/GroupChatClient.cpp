/*
 * Keeps a player's group chat going by polling a server. Run() picks the group of the first
 * waiting sentence, or else the one listened to, and Exchange() sends what waits and fetches what
 * is new in one request. Accept() then fills the queue that the room pops from, while Refuse()
 * stops the polling when the session is over. The history queries run beside this loop and share
 * its state: _handedOut decides which messages are still new, and _waiting holds what the server
 * has not confirmed.
 */
#include "net/chat/GroupChatClient.h"

#include <algorithm>
#include <charconv>

#include "async/executors/Coroutine.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "net/http/Request.h"

namespace Tavrin::Chat {

using namespace Omber::Backend;
using Tessel::MonadPtr;
using Tessel::Routine;

namespace {

constexpr float kPause = 0.5f;
constexpr double kPatience = 10;

// Accept() relies on the ascending order, as it skips numbers up to the latest it has taken. If 9,
// 7, 8 arrive after 7, it queues 8 and 9; unsorted, 9 would come first and 8 would be lost.
std::vector<ChatMessage> InOrder(std::vector<ChatMessage> messages) {
    std::ranges::sort(messages, {}, &ChatMessage::Number);
    return messages;
}

}  // namespace

GroupChatClient::GroupChatClient(Server server, std::shared_ptr<Nimbra::INimbraUser> user, std::string inGameId)
    : _server(std::move(server)), _user(std::move(user)), _inGameId(std::move(inGameId)) {}

template <class Call>
auto GroupChatClient::Ask(const Call& call, bool logsFailure) {
    using Response = ResponseTo<Call>;
    const auto request = Net::Request<Response>::PostJSON(_server.http, _server.baseUri.Resolve(Call::route.path), call)
                             ->AddHeader("Access-Token", _user->AccessToken())
                             ->WithTimeout();
    if (!logsFailure) request->WithoutLog();
    return request->Map([](const Response& answer) { return answer.Data; });
}

// ---- Twice a second ------------------------------------------------------------------------------------------------

Routine GroupChatClient::Run() {
    while (!_signedOut) {
        // Sentences go to where they were meant for, whatever is listened to by now.
        const std::string group = _waiting.empty() ? _group : _waiting.front().group;
        if (!group.empty() && _isKnown) co_yield Exchange(group);
        // With nobody listening and nothing waiting, this is the loop's one suspension; without it
        // the loop would spin and block its thread.
        co_yield Tessel::Coroutine::Sleep(kPause);
    }
}

Routine GroupChatClient::Exchange(std::string group) {
    // _handedOut is a number of the group listened to, so a group that is asked just to deliver a
    // sentence gets -1.
    ChatExchange wish{group, group == _group ? _handedOut : -1, {}};
    for (const Waiting& waiting : _waiting) {
        if (wish.Sentences.size() == wish.kMostSentences) break;
        if (waiting.group == group) wish.Sentences.push_back(waiting.sentence);
    }
    const auto exchange = Ask(wish, !_isSilent);
    co_yield exchange->Do();
    // SignOut() may have come during the request, and the queues it emptied must stay empty.
    if (_signedOut) co_return;
    _isSilent = exchange->Error() != nullptr;
    if (exchange->Error()) {
        Refuse(*exchange->Error());
    } else {
        Accept(group, wish, exchange->Result());
    }
}

void GroupChatClient::Accept(const std::string& group, const ChatExchange& wish, const ChatAnswer& answer) {
    _answeredAt = _server.clock.RealTime();
    // A sentence added during the request is not in the wish and stays. For a group the player is
    // no longer in, all of them go, or Run() would find them at the front again and again.
    std::erase_if(_waiting, [&](const Waiting& waiting) {
        return waiting.group == group &&
               (!answer.IsMember ||
                std::ranges::find(wish.Sentences, waiting.sentence.Id, &ChatSentence::Id) != wish.Sentences.end());
    });
    if (group != _group) return;
    if (!answer.IsMember) {
        // The empty message tells the room that the player is out; clearing the group keeps the
        // next round from repeating it.
        _messages.push_back({});
        _group.clear();
        return;
    }
    // Meanwhile the history may have brought some of them.
    for (const ChatMessage& message : InOrder(answer.Messages)) {
        if (message.Number <= _handedOut) continue;
        _handedOut = message.Number;
        _messages.push_back(Message(group, message));
    }
    if (_handedOut < 0) _handedOut = answer.Last;
}

// Other errors change nothing here: the sentences stay in _waiting and go out again in a later
// round, and Online() turns false once the group listened to has been silent for ten seconds.
void GroupChatClient::Refuse(const Engine::Error& error) {
    if (!Net::IsSessionOver(error)) return;
    _isKnown = false;
    _presences.push_back({_inGameId, false});
}

GroupMessage GroupChatClient::Message(const std::string& group, const ChatMessage& message) const {
    GroupMessage known{
        message.Sender, group, message.Text, std::to_string(message.Number), {}, _server.clock.ToLocal(message.SentAt)};
    if (!message.Key.empty()) known.Extra["key"] = message.Key;
    if (!message.Concerns.empty()) known.Extra["oid"] = message.Concerns;
    return known;
}

std::vector<GroupMessage> GroupChatClient::Messages(const std::string& group, const ChatAnswer& answer) const {
    std::vector<GroupMessage> messages;
    for (const ChatMessage& message : InOrder(answer.Messages)) messages.push_back(Message(group, message));
    return messages;
}

// ---- For the room --------------------------------------------------------------------------------------------------

bool GroupChatClient::Online() const {
    // Without a group there is no regular request, so silence proves nothing. With one, an answer
    // at second 100 counts until just before 110.
    return !_signedOut && _isKnown && (_group.empty() || _server.clock.RealTime() - _answeredAt < kPatience);
}

void GroupChatClient::SendToGroup(const std::string& gid, const std::string& message) {
    if (_signedOut || gid.empty() || message.empty()) return;
    // By this random id, 24 hex digits, Accept() and the history recognise the sentence later,
    // even when two have the same text.
    _waiting.push_back({gid, {Engine::ToHex(Engine::RandomBytes(12)), message}});
}

void GroupChatClient::ListenGroup(const std::string& gid) {
    _group = gid;
    _handedOut = -1;
    _messages.clear();
    // Gives the server ten seconds for its first answer; an old time could make Online() false at
    // once.
    _answeredAt = _server.clock.RealTime();
}

void GroupChatClient::UnlistenGroup(const std::string& gid) {
    if (gid != _group) return;
    _group.clear();
    _messages.clear();
}

std::optional<GroupMessage> GroupChatClient::PopMessage() {
    if (_messages.empty()) return std::nullopt;
    GroupMessage message = std::move(_messages.front());
    _messages.pop_front();
    return message;
}

std::optional<InGamePresence> GroupChatClient::PopPresence() {
    if (_presences.empty()) return std::nullopt;
    InGamePresence presence = std::move(_presences.front());
    _presences.pop_front();
    return presence;
}

MonadPtr<std::vector<GroupMessage>> GroupChatClient::QueryGroupMessages(const std::string& gid, int number) {
    return Ask(ChatHistory{gid, 0, number})->Map([=, this](const ChatAnswer& answer) {
        std::vector<GroupMessage> history = Messages(gid, answer);
        if (gid == _group && answer.IsMember) {
            _answeredAt = _server.clock.RealTime();
            // An exchange may have got further in the meantime: 45 stays 45 when the history ends
            // at 42.
            _handedOut = std::max(_handedOut, answer.Last);
            std::erase_if(_messages, [&](const GroupMessage& message) {
                // The group is tested first because the message about the player's removal has an
                // empty UniqueId, on which std::stoll throws. With 42 as the last number, 42 goes
                // and 43 stays.
                return !message.Group.empty() && std::stoll(message.UniqueId) <= answer.Last;
            });
        }
        // The server has it, though it couldn't say so.
        std::erase_if(_waiting, [&](const Waiting& waiting) {
            return std::ranges::find(answer.Messages, waiting.sentence.Id, &ChatMessage::Id) != answer.Messages.end();
        });
        // The player has said it, and nobody else has heard it yet.
        for (const Waiting& waiting : _waiting) {
            if (waiting.group != gid) continue;
            history.push_back(
                {_inGameId, gid, waiting.sentence.Text, waiting.sentence.Id, {}, _server.clock.LocalNow()});
        }
        return history;
    });
}

MonadPtr<std::vector<GroupMessage>> GroupChatClient::QueryGroupMessages(const std::string& gid,
                                                                        const std::string& uniqueId, int number) {
    std::int64_t before = 0;
    const auto [end, fault] = std::from_chars(uniqueId.data(), uniqueId.data() + uniqueId.size(), before);
    // Text that doesn't start with a number, a number beyond 64 bits and one below 1 give an empty
    // history without asking the server.
    if (fault != std::errc() || before < 1) return Tessel::Monad::Of(std::vector<GroupMessage>());
    return Ask(ChatHistory{gid, before, number})->Map([=, this](const ChatAnswer& answer) {
        return Messages(gid, answer);
    });
}

MonadPtr<std::set<std::string>> GroupChatClient::QueryGroupPresence(const std::string& gid) {
    return Ask(ChatPresence{{gid}})->Map([](const ChatPresenceAnswer& answer) {
        return std::set<std::string>(answer.Present.begin(), answer.Present.end());
    });
}

MonadPtr<bool> GroupChatClient::QueryPresence(const std::string& inGameId) {
    return QueryGroupPresence(_group)->Map(
        [inGameId](const std::set<std::string>& present) { return present.contains(inGameId); });
}

void GroupChatClient::SignOut() {
    // Run() sees this when it next resumes, so the client has to live until that loop has ended.
    _signedOut = true;
    _group.clear();
    _messages.clear();
    _presences.clear();
    _waiting.clear();
}

}  // namespace Tavrin::Chat
