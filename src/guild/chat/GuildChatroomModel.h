#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "guild/common/MemberDisplay.h"
#include "guild/model/IGuildModel.h"

namespace Tavrin::Omber::GUI::Guild {

// Somebody who has written in the room, or whom an event concerns.
struct ChatJoiner {
    std::string JoinerId;
    std::string AvatarId;
    std::string Name;
    std::optional<Guild::Authority> Authority;  // none outside the guild
};

// Who is who in a room. The server is asked once for all members, and once for each of the others.
class GuildChatroomModel {
public:
    explicit GuildChatroomModel(std::shared_ptr<IGuildModel> model) : _model(std::move(model)) {}

    const std::string& MyPlayerId() const { return _model->LocalPlayerData()->OID(); }
    // For a new visit: forgets everybody.
    void Initialize() { _memberIdToNameTable.reset(); }
    // One at a time.
    Tessel::MonadPtr<ChatJoiner> GetNameFromId(const std::string& id);

private:
    Tessel::Routine FindName(std::string id, Tessel::IReturn<ChatJoiner>& ret);

    const std::shared_ptr<IGuildModel> _model;
    std::optional<std::map<std::string, ChatJoiner>> _memberIdToNameTable;
};

}  // namespace Tavrin::Omber::GUI::Guild
