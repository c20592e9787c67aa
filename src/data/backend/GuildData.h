/*
 * Defines the guild data that several backend answers share: guilds, members, applicants, lent
 * heroes and player profiles. Larger types hold smaller ones by value, as GuildMemberData and
 * GetPlayerProfileData hold a Guildship. Members start with defaults, Fields lets a visitor reach
 * them, and OnRestored afterwards brings back the rule that an Assistant is never null.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/player/HeroForInspect.h"
#include "engine/core/Clock.h"

namespace Tavrin::Omber::Backend {

// A guild in a list.
struct GuildInfo {
    std::string GuildId;
    std::string Name;
    int Level = 0;
    std::string Description;
    int MemberLimit = 0;
    int MemberCount = 0;
    bool JoinRequested = false;  // by the player who asks
    bool JoinNeedApproval = false;
    Engine::Ticks TimeCreated = 0;

    void Fields(Engine::FieldVisitor& v);
};

// Holds more about a guild than GuildInfo does, but lacks JoinRequested, so it can't replace a
// list entry. The two share no base: a common field has to be changed in both.
struct GuildData {
    std::string GuildId;
    std::string Name;
    std::string Announcement;
    std::string Description;
    int Level = 0;
    int Coin = 0;
    int Ring = 0;
    std::string InviteCode;
    int MemberLimit = 0;
    int MemberCount = 0;
    int CompleteMissions = 0;
    bool JoinNeedApproval = false;
    Engine::Ticks TimeCreated = 0;
    Engine::Ticks DailyConsumeTime = 0;
    bool CanLevelUp = false;

    void Fields(Engine::FieldVisitor& v);
};

// What waits for the player in his guild.
struct GuildNews {
    // A new flag belongs in HasNews as well and in GuildStatusResult::Fields, which reads these
    // flags.
    bool CanLevelUp = false;
    bool HaveFreeItem = false;
    bool FirstEnterGuild = false;
    bool FirstSetAssistant = false;

    // The guild's red dot in the menu.
    bool HasNews() const { return CanLevelUp || HaveFreeItem || FirstEnterGuild || FirstSetAssistant; }
};

struct GuildApplicantData {
    std::string OID;
    std::string AvatarId;
    std::string Name;
    int Level = 0;
    int Prestige = 0;
    Engine::Ticks UpdatedAt = 0;

    void Fields(Engine::FieldVisitor& v);
};

// A player's place in a guild.
struct Guildship {
    std::string GuildId;
    int Position = 0;
    std::string Summary;                                                           // what the player says of himself
    std::shared_ptr<HeroForInspect> Assistant = HeroForInspect::GuestEmptyHero();  // lent to the guild; never null
    int DonateCoin = 0;
    int DonateRing = 0;
    int CompletedMissions = 0;
    int DailyAccumulatePrestige = 0;

    void Fields(Engine::FieldVisitor& v);
    // Must run once Fields is done, also where a Guildship lies inside another object.
    void OnRestored();
};

struct GuildMemberData {
    std::string OID;
    std::string AvatarId;
    std::string Name;
    int Level = 0;
    int Prestige = 0;
    Guildship Guild;
    Engine::Ticks UpdatedAt = 0;

    void Fields(Engine::FieldVisitor& v);
};

// A hero that a member lends, and who lends it.
struct GuildAssistantsData {
    std::string GuildId;
    // Empty in what EmptyGuildAssistant returns. Its Assistant is still the empty guest hero, so
    // "none" can't be recognised by a null pointer.
    std::string OID;
    std::string Name;
    int PlayerLevel = 0;
    std::shared_ptr<HeroForInspect> Assistant = HeroForInspect::GuestEmptyHero();  // never null

    // Stands for none.
    static GuildAssistantsData EmptyGuildAssistant() { return {}; }

    void Fields(Engine::FieldVisitor& v);
    void OnRestored();
};

struct GetGuildAssistantsData {
    std::optional<std::string> GuildId;
    std::vector<GuildAssistantsData> GuildAssistants;

    void Fields(Engine::FieldVisitor& v);
};

// Another player.
struct GetPlayerProfileData {
    std::string OID;
    std::string AvatarId;
    std::string Name;
    int Level = 0;
    std::string GuildName;
    // Qualified because the member has the same name as its type.
    Omber::Team Team;
    std::shared_ptr<HeroForInspect> Assistant = HeroForInspect::GuestEmptyHero();  // never null
    int Prestige = 0;
    Guildship Guild;
    Engine::Ticks UpdatedAt = 0;

    void Fields(Engine::FieldVisitor& v);
    void OnRestored();
};

struct ExchangeRateResult {
    // Both rates are 0 until an answer has been read, so don't divide by them unchecked.
    float CoinToPrestige = 0;
    float RingToPrestige = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("coinToPrestige", CoinToPrestige);
        v("ringToPrestige", RingToPrestige);
    }
};

}  // namespace Tavrin::Omber::Backend
