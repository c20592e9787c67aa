#pragma once

#include <map>
#include <optional>
#include <string>
#include <variant>

#include "guild/common/MemberDisplay.h"

// The rows of a guild's room.
namespace Tavrin::Omber::GUI::Guild {

// What others have said. The text is masked.
struct OtherMessageViewData {
    std::string PlayerId;
    std::string PortraitId;
    std::string Name;
    std::string MessageText;
    std::optional<Guild::Authority> Authority;  // none: he no longer belongs to the guild
};

// What the player has said himself.
struct SelfMessageViewData {
    std::string MessageText;
};

// What has happened.
struct SystemMessageViewData {
    std::string SystemEventKey;  // without one there is nothing to tell
    std::map<std::string, std::string> AdditionalInfo;
};

struct GuildChatMsgData {
    std::variant<OtherMessageViewData, SelfMessageViewData, SystemMessageViewData> Data;
};

}  // namespace Tavrin::Omber::GUI::Guild
