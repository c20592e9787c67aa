#include "guild/chat/GuildChatroomModel.h"

namespace Tavrin::Omber::GUI::Guild {
namespace {

std::optional<Authority> RankOf(GuildPosition position) {
    switch (position) {
        case GuildPosition::Member:
        case GuildPosition::DeputyLeader:
        case GuildPosition::Leader: return AuthorityOf(position);
    }
    return std::nullopt;  // a position that this client doesn't know
}

}  // namespace

Tessel::MonadPtr<ChatJoiner> GuildChatroomModel::GetNameFromId(const std::string& id) {
    return Tessel::Monad::Do<ChatJoiner>([this, id](Tessel::IReturn<ChatJoiner>& ret) { return FindName(id, ret); });
}

Tessel::Routine GuildChatroomModel::FindName(std::string id, Tessel::IReturn<ChatJoiner>& ret) {
    if (!_memberIdToNameTable) {
        _memberIdToNameTable.emplace();
        const GuildData guild = co_yield _model->GetInvolvingGuild();
        const auto members = co_yield _model->GetInvolvingGuildMembers(0, guild.GuildInfo.MemberCount);
        for (const GuildMemberData& member : members) {
            (*_memberIdToNameTable)[member.MemberId] = {member.MemberId, member.AvatarId, member.Name,
                                                        RankOf(member.Position)};
        }
    }
    auto found = _memberIdToNameTable->find(id);
    if (found == _memberIdToNameTable->end()) {
        const PlayerProfileData profile = co_yield _model->GetOtherPlayerProfileData(id);
        const bool isMember = profile.GuildId == _model->LocalPlayerData()->GuildId();
        const ChatJoiner joiner{profile.PlayerId, profile.AvatarId, profile.Name,
                                isMember ? RankOf(profile.Position) : std::nullopt};
        found = _memberIdToNameTable->emplace(id, joiner).first;
    }
    ret.Accept(found->second);
}

}  // namespace Tavrin::Omber::GUI::Guild
