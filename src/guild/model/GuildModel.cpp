/*
 * Turns each question of a page into a call to the backend and maps the answer to the pages'
 * records. Where a page wants only a part or a count, the list is cut or counted here, after the
 * answer has come. Two calls also leave something behind: GetGuildStatus refills the cache, and
 * GetPlayerData updates the player's own record.
 */
#include "guild/model/GuildModel.h"

#include "data/backend/GuildCalls.h"
#include "data/backend/StoreCalls.h"
#include "guild/model/LocalPlayerData.h"

namespace Tavrin::Omber::GUI::Guild {

using GuildDataAdaptor::ConvertData;
using Tessel::MonadPtr;

namespace {

// Converts what the answer holds.
constexpr auto kConverted = [](const auto& answer) { return ConvertData(answer.Data); };
constexpr auto kCount = [](const auto& answer) { return static_cast<int>(answer.Data.size()); };

}  // namespace

// The player's record begins without member data; GetPlayerData fills it in. The type is written
// Guild::LocalPlayerData because inside the class the bare name means the method.
GuildModel::GuildModel(const IPlayer& player, Backend::IGuildBackendUser& backendUser,
                       std::shared_ptr<GuildCache> cache)
    : _backendUser(backendUser),
      _cache(std::move(cache)),
      _ownPlayerData(
          std::make_shared<GuildPlayerData>(std::make_shared<Guild::LocalPlayerData>(player), std::nullopt)) {}

MonadPtr<int> GuildModel::GetPartialNumberOfGuilds(const std::string& locale) {
    return _backendUser.QueryGuild(locale)->Map(kCount);
}

// Start and amount aren't sent: each page asks for the list again and cuts its part out of it.
MonadPtr<std::vector<GuildInfoData>> GuildModel::GetGuilds(int startIndex, int amount, const std::string& locale) {
    return _backendUser.QueryGuild(locale)->Map(
        [=](const auto& answer) { return Slice(answer.Data, startIndex, amount); });
}

MonadPtr<GuildData> GuildModel::GetInvolvingGuild() { return _backendUser.GetGuildInfo(OwnGuild())->Map(kConverted); }

MonadPtr<std::vector<GuildMemberData>> GuildModel::GetInvolvingGuildMembers(int startIndex, int amount) {
    // The own id is read now and copied into the callback, which therefore needs nothing from this
    // object when it runs.
    return _backendUser.GetGuildMembers(OwnGuild())->Map([=, own = LocalPlayerData()->OID()](const auto& answer) {
        std::vector<GuildMemberData> members = ConvertData(answer.Data);
        // Sorting has to come before cutting. The other way round, each page would be in order by
        // itself, but the pages together would not.
        SortMembers(members, own);
        return Slice(members, startIndex, amount);
    });
}

MonadPtr<GuildMemberData> GuildModel::GetInvolvingGuildMember(const std::string& memberId) {
    return _backendUser.GetGuildMember(OwnGuild(), memberId)->Map(kConverted);
}

MonadPtr<int> GuildModel::GetInvolvingGuildNumberOfApplicants() {
    return _backendUser.ListGuildApplicants(OwnGuild())->Map(kCount);
}

MonadPtr<std::vector<GuildApplicantData>> GuildModel::GetInvolvingGuildApplicants(int startIndex, int amount) {
    return _backendUser.ListGuildApplicants(OwnGuild())->Map([=](const auto& answer) {
        return Slice(ConvertData(answer.Data), startIndex, amount);
    });
}

// Each call gives the same shared record, so a caller who has kept it from before sees the new
// member data too.
MonadPtr<std::shared_ptr<const GuildPlayerData>> GuildModel::GetPlayerData() {
    using Record = std::shared_ptr<const GuildPlayerData>;
    if (!LocalPlayerData()->IsGuildJoined()) {
        // Without a guild there is nothing to ask. The old member data must go, or a player who
        // has quit would still look like a member.
        _ownPlayerData->MemberData.reset();
        return Tessel::Monad::Of<Record>(_ownPlayerData);
    }
    return GetInvolvingGuildMember(LocalPlayerData()->OID())
        ->Map([own = _ownPlayerData](const GuildMemberData& member) {
            own->MemberData = member;
            return Record(own);
        });
}

MonadPtr<GuildStatusData> GuildModel::GetGuildStatus(const std::string& locale) {
    return _backendUser.GetGuildStatus(locale)->Map([cache = _cache](const auto& answer) {
        const GuildStatusData status = ConvertData(answer.Data);
        // Clearing comes before filling, or it would wipe out what this answer brings. A player in
        // a guild whose answer has no detail leaves the cache empty.
        cache->ClearCache();  // each page begins with this question: what older answers have left is old
        if (!status.IsInGuild) {
            cache->SetGuilds(answer.Data.Guilds);
        } else if (answer.Data.GuildDetail) {
            cache->SetOwnGuild(*answer.Data.GuildDetail);
        }
        return status;
    });
}

MonadPtr<GuildExchangeRateData> GuildModel::GetGuildExchangeRate() {
    return _backendUser.GetGuildExchangeRate()->Map([](const auto& answer) { return answer.Data; });
}

MonadPtr<PlayerProfileData> GuildModel::GetOtherPlayerProfileData(const std::string& playerId) {
    return _backendUser.GetPlayerProfile(playerId)->Map(kConverted);
}

MonadPtr<GuildStoreData> GuildModel::GetGuildStore() {
    return _backendUser.GetStore("guild")->Map([](const auto& answer) { return answer.Data.Store; });
}

}  // namespace Tavrin::Omber::GUI::Guild
