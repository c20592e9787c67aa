#pragma once

#include "async/monads/Monad.h"
#include "guild/model/GuildRecords.h"

namespace Tavrin::Omber::GUI::Guild {

// What the guild's pages ask. Nothing is sent before somebody runs the monad; its error is the server's. A locale is a
// language's code, "ja_JP".
class IGuildModel {
public:
    template <class T>
    using Answer = Tessel::MonadPtr<T>;

    virtual ~IGuildModel() = default;
    virtual const std::shared_ptr<ILocalPlayerData>& LocalPlayerData() const = 0;

    virtual Answer<int> GetPartialNumberOfGuilds(const std::string& locale) = 0;
    virtual Answer<std::vector<GuildInfoData>> GetGuilds(int startIndex, int amount, const std::string& locale) = 0;
    virtual Answer<GuildData> GetInvolvingGuild() = 0;
    // In the order of SortMembers.
    virtual Answer<std::vector<GuildMemberData>> GetInvolvingGuildMembers(int startIndex, int amount) = 0;
    virtual Answer<GuildMemberData> GetInvolvingGuildMember(const std::string& memberId) = 0;
    virtual Answer<int> GetInvolvingGuildNumberOfApplicants() = 0;
    virtual Answer<std::vector<GuildApplicantData>> GetInvolvingGuildApplicants(int startIndex, int amount) = 0;
    // Always the same record: whoever keeps it sees later changes.
    virtual Answer<std::shared_ptr<const GuildPlayerData>> GetPlayerData() = 0;
    virtual Answer<GuildStatusData> GetGuildStatus(const std::string& locale) = 0;
    virtual Answer<GuildExchangeRateData> GetGuildExchangeRate() = 0;
    virtual Answer<PlayerProfileData> GetOtherPlayerProfileData(const std::string& playerId) = 0;
    virtual Answer<GuildStoreData> GetGuildStore() = 0;
};

}  // namespace Tavrin::Omber::GUI::Guild
