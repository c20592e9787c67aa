#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/backend/GuildData.h"
#include "data/player/HeroForInspect.h"
#include "data/player/ItemEntity.h"
#include "data/player/StoreEntity.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "guild/model/ILocalPlayerData.h"

// What the guild's pages show.
namespace Tavrin::Omber::GUI::Guild {

enum class GuildPosition : int { Member = 1, DeputyLeader = 99, Leader = 100 };

using SharedHero = std::shared_ptr<HeroForInspect>;  // never null

// These are shown as the server sends them.
using GuildInfoData = Backend::GuildInfo;
using GuildExchangeRateData = Backend::ExchangeRateResult;
using GuildItemData = StoreItem;  // on shelf 0 lies the free one; the others cost medals
using GuildStoreData = StoreEntity;

struct GuildData {
    GuildInfoData GuildInfo;
    std::string Announcement;
    int Coin = 0;  // what members have given
    int Ring = 0;
    std::string InviteCode;
    int CompleteMissionsCount = 0;
    bool CanLevelUp = false;
};

// What is shown of every player.
struct PersonData {
    std::string AvatarId;
    std::string Name;
    int Level = 0;
    int Prestige = 0;
    Engine::Ticks LastUpdated = 0;
};

// A player's place in a guild.
struct GuildshipData {
    std::string GuildId;
    SharedHero GuildAssistant = HeroForInspect::GuestEmptyHero();  // lent to the guild
    int CompletedMissionsCount = 0;
    int CumulativeCoinDonation = 0;
    int CumulativeRingDonation = 0;
    int DailyAccumulatePrestige = 0;
    GuildPosition Position = GuildPosition::Member;
    std::string Summary;
};

struct GuildMemberData : PersonData, GuildshipData {
    std::string MemberId;
};

struct GuildApplicantData : PersonData {
    std::string ApplicantId;
};

struct GuildStatusData : Backend::GuildNews {
    bool IsInGuild = false;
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
struct PlayerProfileData : PersonData, GuildshipData {
    std::string PlayerId;
    std::string GuildName;
    std::vector<SharedHero> Team;
    SharedHero Assistant = HeroForInspect::GuestEmptyHero();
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
