#include "guild/model/GuildRecords.h"

#include <tuple>

namespace Tavrin::Omber::GUI::Guild {

void SortMembers(std::vector<GuildMemberData>& members, const std::string& ownId) {
    const auto rank = [&](const GuildMemberData& member) {
        return std::tuple(member.MemberId == ownId, member.Position, member.Prestige, member.LastUpdated);
    };
    std::ranges::stable_sort(members, std::ranges::greater(), rank);
}

}  // namespace Tavrin::Omber::GUI::Guild
