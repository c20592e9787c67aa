/*
 * Declares the model that works against the server. It keeps the player's record and a cache
 * shared with others, and borrows the backend by reference. Questions about the own guild take its
 * id from the local player data when they are asked, so no copy of the id has to be kept up to
 * date.
 */
#pragma once

#include "guild/model/GuildCache.h"
#include "guild/model/IGuildModel.h"
#include "net/backend/IGuildBackendUser.h"

namespace Tavrin::Omber {
class IPlayer;
}

namespace Tavrin::Omber::GUI::Guild {

// Asks the game server.
class GuildModel final : public IGuildModel {
public:
    // All outlive it.
    GuildModel(const IPlayer& player, Backend::IGuildBackendUser& backendUser, std::shared_ptr<GuildCache> cache);

    // The pointer to the record is const and never replaced, so this reference is good as long as
    // the model lives.
    const std::shared_ptr<ILocalPlayerData>& LocalPlayerData() const override { return _ownPlayerData->LocalData; }

    Answer<int> GetPartialNumberOfGuilds(const std::string& locale) override;
    Answer<std::vector<GuildInfoData>> GetGuilds(int startIndex, int amount, const std::string& locale) override;
    Answer<GuildData> GetInvolvingGuild() override;
    Answer<std::vector<GuildMemberData>> GetInvolvingGuildMembers(int startIndex, int amount) override;
    Answer<GuildMemberData> GetInvolvingGuildMember(const std::string& memberId) override;
    Answer<int> GetInvolvingGuildNumberOfApplicants() override;
    Answer<std::vector<GuildApplicantData>> GetInvolvingGuildApplicants(int startIndex, int amount) override;
    Answer<std::shared_ptr<const GuildPlayerData>> GetPlayerData() override;
    // What comes with the answer waits in the cache: the own guild, or else those to choose from.
    Answer<GuildStatusData> GetGuildStatus(const std::string& locale) override;
    Answer<GuildExchangeRateData> GetGuildExchangeRate() override;
    Answer<PlayerProfileData> GetOtherPlayerProfileData(const std::string& playerId) override;
    Answer<GuildStoreData> GetGuildStore() override;

private:
    // Read at each call, so the next question after a change of guild goes to the new one.
    std::string OwnGuild() const { return LocalPlayerData()->GuildId(); }

    Backend::IGuildBackendUser& _backendUser;
    // Const fixes which cache is used, not what is in it: GetGuildStatus clears and fills it.
    const std::shared_ptr<GuildCache> _cache;
    const std::shared_ptr<GuildPlayerData> _ownPlayerData;
};

}  // namespace Tavrin::Omber::GUI::Guild
