/*
 * Copies the server's records field by field into those the pages use, giving the fields their
 * names there. What several records share, the person and his place in a guild, is built by two
 * helpers, so members, applicants and profiles can't drift apart. Nothing is kept between calls.
 */
#include "guild/model/GuildDataAdaptor.h"

#include "data/backend/GuildCalls.h"
#include "data/backend/StoreCalls.h"

namespace Tavrin::Omber::GUI::Guild::GuildDataAdaptor {
namespace {

// Members, applicants and profiles have it alike.
template <class T>
PersonData PersonOf(const T& data) {
    // Any record with these five fields will do; one that lacks a field fails to compile.
    return {.AvatarId = data.AvatarId,
            .Name = data.Name,
            .Level = data.Level,
            .Prestige = data.Prestige,
            .LastUpdated = data.UpdatedAt};
}

// The position comes as a number and is cast without a look at its range, so GuildPosition must
// number its values as the server does. AssignGuildMember casts the other way.
GuildshipData GuildshipOf(const Backend::Guildship& guild) {
    return {.GuildId = guild.GuildId,
            .GuildAssistant = guild.Assistant,
            .CompletedMissionsCount = guild.CompletedMissions,
            .CumulativeCoinDonation = guild.DonateCoin,
            .CumulativeRingDonation = guild.DonateRing,
            .DailyAccumulatePrestige = guild.DailyAccumulatePrestige,
            .Position = static_cast<GuildPosition>(guild.Position),
            .Summary = guild.Summary};
}

}  // namespace

// JoinRequested is set to false here, not read from the record.
GuildData ConvertData(const Backend::GuildData& data) {
    return {.GuildInfo = {.GuildId = data.GuildId,
                          .Name = data.Name,
                          .Level = data.Level,
                          .Description = data.Description,
                          .MemberLimit = data.MemberLimit,
                          .MemberCount = data.MemberCount,
                          .JoinRequested = false,
                          .JoinNeedApproval = data.JoinNeedApproval,
                          .TimeCreated = data.TimeCreated},
            .Announcement = data.Announcement,
            .Coin = data.Coin,
            .Ring = data.Ring,
            .InviteCode = data.InviteCode,
            .CompleteMissionsCount = data.CompleteMissions,
            .CanLevelUp = data.CanLevelUp};
}

GuildMemberData ConvertData(const Backend::GuildMemberData& data) {
    return {PersonOf(data), GuildshipOf(data.Guild), data.OID};
}

GuildApplicantData ConvertData(const Backend::GuildApplicantData& data) { return {PersonOf(data), data.OID}; }

PlayerProfileData ConvertData(const Backend::GetPlayerProfileData& data) {
    return {PersonOf(data), GuildshipOf(data.Guild), data.OID, data.GuildName, data.Team, data.Assistant};
}

// A missing id and an empty one both count as having no guild. The test for a missing id comes
// first, since the second part looks inside it.
GuildStatusData ConvertData(const Backend::GuildStatusResult& data) {
    return {data, data.GuildID && !data.GuildID->empty()};
}

JoinGuildOperationResult ConvertData(const Backend::JoinGuildResult& data) {
    JoinGuildOperationResult result{.JoinSuccess = data.JoinSuccess, .Guilds = {}, .GuildDetail = {}};
    // An empty list isn't copied, so Guilds stays as it was initialized.
    if (!data.Guilds.empty()) result.Guilds = data.Guilds;
    if (data.GuildDetail) result.GuildDetail = ConvertData(*data.GuildDetail);
    return result;
}

// The store comes in the same answer as the bought items, so the buyer needn't call GetGuildStore
// for it.
BuyItemData ConvertData(const Backend::BuyItemData& data) {
    return {.BoughtItems = data.DeltaItems, .IsTreasure = data.IsTreasure, .StoreData = data.Store};
}

}  // namespace Tavrin::Omber::GUI::Guild::GuildDataAdaptor
