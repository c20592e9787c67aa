#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "async/monads/Job.h"
#include "data/design/GameData.h"
#include "guild/GuildPresenters.h"
#include "guild/chat/GuildChatDataManager.h"
#include "guild/chat/GuildChatroomModel.h"
#include "net/chat/IGroupChatClient.h"

namespace Tavrin::Omber::GUI::Guild {

class GuildChatroomView;

// Keeps the player in the room of his guild: what was said lately, what is being said, and what he says himself. Its
// failures stand among the rows; only what ends his membership or his login ends the visit.
class GuildChatroomPresenter final : public IGuildChatroomPresenter {
public:
    // All that is referred to outlives it.
    struct Services {
        // The room's page, for as long as the answer is kept.
        std::function<std::shared_ptr<GuildChatroomView>()> openView;
        const GameData& data;
        // Fail when the player has lost his guild, or his login.
        std::function<Tessel::Job()> inGuildCheck, sessionCheck;
        std::shared_ptr<IGuildModel> model;
        std::shared_ptr<Chat::IGroupChatClient> groupChatClient;  // none: nobody hears anybody
    };
    explicit GuildChatroomPresenter(Services services);

    Gyre::Routine Run(std::string groupId, Tessel::IReturn<Gyre::Block>& ret) override;
    void Interrupt() override { _interrupted = true; }

private:
    using GroupMessages = std::vector<Chat::GroupMessage>;

    Tessel::Routine Talk();
    // Adds what has come. True when a notice says that the player may not be in the group any more.
    bool PopMessages(GroupMessages& messages);
    bool IsSessionNeedToCheck();
    Tessel::MonadPtr<GuildChatMsgData> ConvertGroupMessageToMessageData(Chat::GroupMessage message);
    std::string DisableWordFilter(const std::string& text) const {
        return _with.data.DisableWordTrie.Filter(text, '*');
    }
    void SendMessageToServer(const std::string& message);
    void PutErrorMessageAndDisableInput();
    void LeaveGroup();

    const Services _with;
    GuildChatroomModel _model;

    // Of the present visit.
    std::string _groupId;
    std::shared_ptr<GuildChatroomView> _view;
    GuildChatDataManager _messages;
    Engine::Connections _events;
    bool _interrupted = false;
};

}  // namespace Tavrin::Omber::GUI::Guild
