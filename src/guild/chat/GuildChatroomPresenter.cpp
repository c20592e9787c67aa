#include "guild/chat/GuildChatroomPresenter.h"

#include <algorithm>

#include "async/executors/Defer.h"
#include "async/executors/Executor.h"
#include "engine/core/Log.h"
#include "guild/chat/GuildChatroomView.h"
#include "guild/common/GuildErrorCodeString.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber::GUI::Guild {

using Chat::GroupMessage;
using Tessel::IReturn;
using Tessel::Routine;
using Tessel::Monad::Do;

namespace {

constexpr int kHistory = 300;

Tessel::Job NotOnline() {
    return Tessel::Monad::Failed<Tessel::None>(Engine::MakeError("The chatroom is not online."));
}

// Whoever opened the room has to know.
bool IsThrowableError(const Engine::Error& error) {
    return Net::NetErrorCode(error) == GuildErrorCodeString::DO_NOT_HAVE_GUILD || Net::IsSessionOver(error);
}

}  // namespace

GuildChatroomPresenter::GuildChatroomPresenter(Services services) : _with(std::move(services)), _model(_with.model) {}

Routine GuildChatroomPresenter::Run(std::string groupId, IReturn<Gyre::Block>& ret) {
    _groupId = std::move(groupId);
    _interrupted = false;
    _view = _with.openView();
    const Tessel::Defer leaveGroup([this] { LeaveGroup(); });  // also when the page ends without us

    const Tessel::Job talk = Tessel::Step([this] { return Talk(); });
    Tessel::Executor work;
    work.Add(talk->Do());
    work.Add(_view->Enter());
    co_yield work.JoinWhile([&] { return !_interrupted && !work.Empty(); });
    Engine::ErrorPtr end;
    if (!_interrupted) {
        Engine::Log::Error(talk->Error()->Text());
        PutErrorMessageAndDisableInput();
        if (IsThrowableError(*talk->Error())) end = talk->Error();
        while (!_interrupted && !end) co_yield Tessel::NextFrame;
    }
    _view->DisableInput();
    co_yield _view->Leave();
    end ? ret.Fail(end) : ret.Accept([] { return Routine(); });
}

void GuildChatroomPresenter::LeaveGroup() {
    if (_with.groupChatClient) _with.groupChatClient->UnlistenGroup(_groupId);
    _events.Disconnect();
    _view.reset();
    _messages.Clear();
}

// Ends only by a failure.
Routine GuildChatroomPresenter::Talk() {
    _view->DisableInput();
    _view->ShowLoadingIconMid();
    if (!_with.groupChatClient) co_yield NotOnline();
    Chat::IGroupChatClient& client = *_with.groupChatClient;
    client.ListenGroup(_groupId);
    _model.Initialize();

    GroupMessages messages = co_yield client.QueryGroupMessages(_groupId, kHistory);
    for (bool isFirst = true;; isFirst = false) {
        const bool isDoubtful = PopMessages(messages);
        if (isFirst || isDoubtful) co_yield _with.inGuildCheck();
        if (isDoubtful) client.ListenGroup(_groupId);  // he is in it again
        if (IsSessionNeedToCheck()) co_yield _with.sessionCheck();
        if (!client.Online()) co_yield NotOnline();
        for (const GroupMessage& message : messages) {
            _messages.AddMessage(co_yield ConvertGroupMessageToMessageData(message));
        }
        messages.clear();
        if (isFirst) {
            _view->OnPortraitClicked.Connect(_events, [this](const std::string& playerId, bool isGuildMember) {
                OnAvatarClick.Raise(playerId, isGuildMember);
            });
            _view->OnSendMessageBtnClicked.Connect(
                _events, [this](const std::string& message) { SendMessageToServer(message); });
            _view->Initialize(_messages);
            _view->HideLoadingIconMid();
            _view->EnableInput();
        }
        co_yield Tessel::NextFrame;
    }
}

bool GuildChatroomPresenter::PopMessages(GroupMessages& messages) {
    bool isDoubtful = false;
    while (auto message = _with.groupChatClient->PopMessage()) {
        if (message->Group.empty()) {
            isDoubtful = true;
        } else if (message->Group == _groupId && message->Sender != _model.MyPlayerId() &&
                   std::ranges::find(messages, message->UniqueId, &GroupMessage::UniqueId) == messages.end()) {
            messages.push_back(std::move(*message));
        }
    }
    return isDoubtful;
}

bool GuildChatroomPresenter::IsSessionNeedToCheck() {
    bool isNeeded = false;
    while (_with.groupChatClient->PopPresence()) isNeeded = true;
    return isNeeded;
}

Tessel::MonadPtr<GuildChatMsgData> GuildChatroomPresenter::ConvertGroupMessageToMessageData(GroupMessage message) {
    return Do<GuildChatMsgData>([this, message](IReturn<GuildChatMsgData>& ret) -> Routine {
        if (message.Sender.empty()) {
            const auto valueOf = [&](std::string_view key) {
                const auto found = message.Extra.find(key);
                return found == message.Extra.end() ? std::string() : found->second;
            };
            SystemMessageViewData event{valueOf("key"), {}};
            if (const std::string whom = valueOf("oid"); !whom.empty()) {
                event.AdditionalInfo["memberName"] = (co_yield _model.GetNameFromId(whom)).Name;
            }
            ret.Accept({event});
        } else if (message.Sender == _model.MyPlayerId()) {
            ret.Accept({SelfMessageViewData{DisableWordFilter(message.Content)}});
        } else {
            const ChatJoiner sender = co_yield _model.GetNameFromId(message.Sender);
            ret.Accept({OtherMessageViewData{sender.JoinerId, PortraitIdOf(_with.data.Avatars, sender.AvatarId),
                                             sender.Name, DisableWordFilter(message.Content), sender.Authority}});
        }
    });
}

void GuildChatroomPresenter::SendMessageToServer(const std::string& message) {
    // Nobody would hear blanks.
    if (message.find_first_not_of(' ') == std::string::npos) return;
    const std::string filtered = DisableWordFilter(message);
    _with.groupChatClient->SendToGroup(_groupId, filtered);
    _messages.AddMessage({SelfMessageViewData{filtered}});
    _view->ClearInput();
}

void GuildChatroomPresenter::PutErrorMessageAndDisableInput() {
    _messages.AddMessage({SystemMessageViewData{"cannotLoginChatMessage", {}}});
    _view->Initialize(_messages);
    _view->HideLoadingIconMid();
    _view->DisableInput();
}

}  // namespace Tavrin::Omber::GUI::Guild
