#include "guild/model/GuildDataAdaptor.h"

namespace Tavrin::Omber::GUI::Guild::GuildDataAdaptor {
namespace {

// Members and profiles have the same part that tells of the guild.
template <class T>
void FillGuildship(T& data, const Backend::Guildship& guild) {
    data.GuildId = guild.GuildId;
    data.GuildAssistant = guild.Assistant;
    data.CompletedMissionsCount = guild.CompletedMissions;
    data.CumulativeCoinDonation = guild.DonateCoin;
    data.CumulativeRingDonation = guild.DonateRing;
    data.DailyAccumulatePrestige = guild.DailyAccumulatePrestige;
    data.Position = static_cast<GuildPosition>(guild.Position);
    data.Summary = guild.Summary;
}

}  // namespace

GuildInfoData ConvertData(const Backend::GuildInfo& data) {
    return {.GuildId = data.GuildId,
            .Name = data.Name,
            .Level = data.Level,
            .Description = data.Description,
            .MemberLimit = data.MemberLimit,
            .MemberCount = data.MemberCount,
            .JoinNeedApproval = data.JoinNeedApproval,
            .JoinRequested = data.JoinRequested,
            .TimeCreated = data.TimeCreated};
}

GuildData ConvertData(const Backend::GuildData& data) {
    return {.GuildInfo = {.GuildId = data.GuildId,
                          .Name = data.Name,
                          .Level = data.Level,
                          .Description = data.Description,
                          .MemberLimit = data.MemberLimit,
                          .MemberCount = data.MemberCount,
                          .JoinNeedApproval = data.JoinNeedApproval,
                          .JoinRequested = false,
                          .TimeCreated = data.TimeCreated},
            .Announcement = data.Announcement,
            .Coin = data.Coin,
            .Ring = data.Ring,
            .InviteCode = data.InviteCode,
            .CompleteMissionsCount = data.CompleteMissions,
            .CanLevelUp = data.CanLevelUp};
}

GuildMemberData ConvertData(const Backend::GuildMemberData& data) {
    GuildMemberData member;
    member.MemberId = data.OID;
    member.AvatarId = data.AvatarId;
    member.Name = data.Name;
    member.Level = data.Level;
    member.Prestige = data.Prestige;
    member.LastUpdated = data.UpdatedAt;
    FillGuildship(member, data.Guild);
    return member;
}

GuildApplicantData ConvertData(const Backend::GuildApplicantData& data) {
    return {data.OID, data.AvatarId, data.Name, data.Level, data.Prestige, data.UpdatedAt};
}

GuildExchangeRateData ConvertData(const Backend::ExchangeRateResult& data) {
    return {data.CoinToPrestige, data.RingToPrestige};
}

PlayerProfileData ConvertData(const Backend::GetPlayerProfileData& data) {
    PlayerProfileData profile;
    profile.PlayerId = data.OID;
    profile.AvatarId = data.AvatarId;
    profile.Name = data.Name;
    profile.Level = data.Level;
    profile.GuildName = data.GuildName;
    profile.Team = data.Team;
    profile.Assistant = data.Assistant;
    profile.Prestige = data.Prestige;
    profile.LastUpdated = data.UpdatedAt;
    FillGuildship(profile, data.Guild);
    return profile;
}

GuildStoreData ConvertData(const StoreEntity& data) {
    GuildStoreData store{.Items = {}, .UpdatedAt = data.UpdatedAt, .ExpiredAt = data.ExpiredAt};
    for (const StoreItem& item : data.Items) {
        store.Items.push_back({.ShelfNo = item.ShelfNo,
                               .Name = item.Name,
                               .ItemId = item.ItemId,
                               .ItemCount = item.ItemCount,
                               .Price = item.Price,
                               .InStock = item.InStock,
                               .IsAvailable = item.IsAvailable});
    }
    return store;
}

GuildStatusData ConvertData(const Backend::GuildStatusResult& data) {
    return {.IsInGuild = data.GuildID && !data.GuildID->empty(),
            .CanLevelUp = data.CanLevelUp,
            .HaveFreeItem = data.HaveFreeItem,
            .FirstEnterGuild = data.FirstEnterGuild,
            .FirstSetAssistant = data.FirstSetAssistant};
}

JoinGuildOperationResult ConvertData(const Backend::JoinGuildResult& data) {
    JoinGuildOperationResult result{.JoinSuccess = data.JoinSuccess, .Guilds = {}, .GuildDetail = {}};
    if (!data.Guilds.empty()) result.Guilds = ConvertData(data.Guilds);
    if (data.GuildDetail) result.GuildDetail = ConvertData(*data.GuildDetail);
    return result;
}

BuyItemData ConvertData(const Backend::BuyItemData& data) {
    return {.BoughtItems = data.DeltaItems, .IsTreasure = data.IsTreasure, .StoreData = ConvertData(data.Store)};
}

}  // namespace Tavrin::Omber::GUI::Guild::GuildDataAdaptor
