#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/player/HeroForInspect.h"
#include "data/player/ItemEntity.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "guild/model/ILocalPlayerData.h"

// What the guild's pages show.
namespace Tavrin::Omber::GUI::Guild {

enum class GuildPosition : int { Member = 1, DeputyLeader = 99, Leader = 100 };

using SharedHero = std::shared_ptr<HeroForInspect>;  // never null

// A guild in a list.
struct GuildInfoData {
    std::string GuildId;
    std::string Name;
    int Level = 0;
    std::string Description;
    int MemberLimit = 0;
    int MemberCount = 0;
    bool JoinNeedApproval = false;
    bool JoinRequested = false;  // by this player
    Engine::Ticks TimeCreated = 0;
};

struct GuildData {
    GuildInfoData GuildInfo;
    std::string Announcement;
    int Coin = 0;  // what members have given
    int Ring = 0;
    std::string InviteCode;
    int CompleteMissionsCount = 0;
    bool CanLevelUp = false;
};

struct GuildMemberData {
    std::string MemberId;
    std::string AvatarId;
    std::string GuildId;
    std::string Name;
    int Level = 0;
    SharedHero GuildAssistant = HeroForInspect::GuestEmptyHero();  // lent to the guild
    int Prestige = 0;
    int CompletedMissionsCount = 0;
    int CumulativeCoinDonation = 0;
    int CumulativeRingDonation = 0;
    int DailyAccumulatePrestige = 0;
    GuildPosition Position = GuildPosition::Member;
    std::string Summary;
    Engine::Ticks LastUpdated = 0;
};

struct GuildApplicantData {
    std::string ApplicantId;
    std::string AvatarId;
    std::string Name;
    int Level = 0;
    int Prestige = 0;
    Engine::Ticks LastUpdated = 0;
};

struct GuildStatusData {
    bool IsInGuild = false;
    bool CanLevelUp = false;
    bool HaveFreeItem = false;
    bool FirstEnterGuild = false;
    bool FirstSetAssistant = false;
};

struct GuildItemData {
    int ShelfNo = 0;  // 0 is the free one
    std::string Name;
    std::string ItemId;
    int ItemCount = 0;
    int Price = 0;  // in medals
    bool InStock = false;
    bool IsAvailable = false;
};

struct GuildStoreData {
    std::vector<GuildItemData> Items;
    Engine::Ticks UpdatedAt = 0;
    Engine::Ticks ExpiredAt = 0;
};

struct GuildExchangeRateData {
    float CoinToPrestige = 0;
    float RingToPrestige = 0;
};

struct BuyItemData {
    ItemPack BoughtItems;
    bool IsTreasure = false;
    GuildStoreData StoreData;  // after the purchase
};

struct JoinGuildOperationResult {
    bool JoinSuccess = false;
    std::optional<std::vector<GuildInfoData>> Guilds;  // for an applicant
    std::optional<GuildData> GuildDetail;              // for a member
};

struct GuildPlayerData {
    std::shared_ptr<ILocalPlayerData> LocalData;
    std::optional<GuildMemberData> MemberData;  // none without a guild
};

// What anybody may know of a player.
struct PlayerProfileData {
    std::string PlayerId;
    std::string GuildId;
    std::string AvatarId;
    std::string Name;
    int Level = 0;
    std::string GuildName;
    std::vector<SharedHero> Team;
    SharedHero Assistant = HeroForInspect::GuestEmptyHero();
    SharedHero GuildAssistant = HeroForInspect::GuestEmptyHero();
    int Prestige = 0;
    int CompletedMissionsCount = 0;
    int CumulativeCoinDonation = 0;
    int CumulativeRingDonation = 0;
    int DailyAccumulatePrestige = 0;
    GuildPosition Position = GuildPosition::Member;
    std::string Summary;
    Engine::Ticks LastUpdated = 0;
};

// Something costs more medals than the player has.
class InsufficientMedalException : public Engine::Error {
public:
    InsufficientMedalException() : Error("INSUFFICIENT_MEDAL") {}
};

class GuildNameDuplicationException : public Engine::Error {
public:
    GuildNameDuplicationException() : Error("GUILD_NAME_DUP") {}
};

// The player himself first, then by position and prestige; of equals, who was here last.
void SortMembers(std::vector<GuildMemberData>& members, const std::string& ownId);

// A part of a list, as far as the list goes.
template <class T>
std::vector<T> Slice(const std::vector<T>& all, int startIndex, int amount) {
    const auto size = static_cast<int>(all.size());
    const int begin = std::clamp(startIndex, 0, size), end = begin + std::clamp(amount, 0, size - begin);
    return {all.begin() + begin, all.begin() + end};
}

}  // namespace Tavrin::Omber::GUI::Guild
