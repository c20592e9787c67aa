#pragma once

#include <algorithm>
#include <span>
#include <vector>

#include "guild/chat/GuildChatData.h"

namespace Tavrin::Omber::GUI::Guild {

// All rows of a room, the oldest first. A row's index is its place. What is read counts until the next row comes.
class GuildChatDataManager {
public:
    using Rows = std::span<const GuildChatMsgData>;

    int MessageCount() const { return static_cast<int>(_chatMessageData.size()); }
    void AddMessage(GuildChatMsgData row) { _chatMessageData.push_back(std::move(row)); }
    void Clear() { _chatMessageData.clear(); }

    Rows GetLatestMessages(int n) const { return Between(MessageCount() - n, MessageCount()); }
    // Those before a row.
    Rows GetPreviousMessages(int index, int n) const { return Between(index - n, index); }
    // From a row on.
    Rows GetNextMessages(int index, int n) const { return Between(index, index + n); }

private:
    Rows Between(int begin, int end) const {
        end = std::clamp(end, 0, MessageCount());
        begin = std::clamp(begin, 0, end);
        return Rows(_chatMessageData).subspan(static_cast<std::size_t>(begin), static_cast<std::size_t>(end - begin));
    }

    std::vector<GuildChatMsgData> _chatMessageData;
};

}  // namespace Tavrin::Omber::GUI::Guild
