#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/backend/Call.h"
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
    Omber::Team Team;
    std::shared_ptr<HeroForInspect> Assistant = HeroForInspect::GuestEmptyHero();  // never null
    int Prestige = 0;
    Guildship Guild;
    Engine::Ticks UpdatedAt = 0;

    void Fields(Engine::FieldVisitor& v);
    void OnRestored();
};

// ---- Calls
// -------------------------------------------------------------------------------------------------------------

struct CreateGuildResult {
    std::optional<std::string> GuildId;
    int Coin = 0;
    int Ring = 0;

    void Fields(Engine::FieldVisitor& v);
};

struct CreateGuild {
    static constexpr Route<CreateGuildResult> route = {"/guild/create", kUnhurried};
    std::string name, locale;
    void Fields(Engine::FieldVisitor& v) {
        v("name", name);
        v("locale", locale);
    }
};

struct CheckRedDotResult {
    std::string GuildId;

    void Fields(Engine::FieldVisitor& v);
};

// The leader has seen that the next level can be reached.
struct CheckRedDot {
    static constexpr Route<CheckRedDotResult> route = {"/guild/reddot", kUnhurried};
    std::string guildId;
    void Fields(Engine::FieldVisitor& v) { v("guildId", guildId); }
};

struct CheckGuildResult {
    std::string GuildId;

    void Fields(Engine::FieldVisitor& v);
};

struct CheckStillInGuild {
    static constexpr Route<CheckGuildResult> route = {"guild/check", kGet};
};

struct QuitGuildResult {
    std::optional<std::string> GuildId;
    std::vector<GuildInfo> Guilds;
    int Prestige = 0;

    void Fields(Engine::FieldVisitor& v);
};

struct QuitGuild {
    static constexpr Route<QuitGuildResult> route = {"/guild/quit"};
    std::string guildId, locale;
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("locale", locale);
    }
};

struct JoinGuildResult {
    bool JoinSuccess = false;
    std::vector<GuildInfo> Guilds;
    std::optional<GuildData> GuildDetail;

    void Fields(Engine::FieldVisitor& v);
};

struct JoinGuild {
    static constexpr Route<JoinGuildResult> route = {"/guild/join", kUnhurried};
    std::optional<std::string> guildId;
    bool isCancel = false;
    std::optional<std::string> inviteCode;
    std::string locale;
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("isCancel", isCancel);
        v("inviteCode", inviteCode);
        v("locale", locale);
    }
};

struct GuildStatusResult {
    std::optional<std::string> GuildID;
    std::vector<GuildInfo> Guilds;
    std::optional<GuildData> GuildDetail;
    bool CanLevelUp = false;
    bool HaveFreeItem = false;
    bool FirstEnterGuild = false;
    bool FirstSetAssistant = false;

    void Fields(Engine::FieldVisitor& v);
};

struct GetGuildStatus {
    static constexpr Route<GuildStatusResult> route = {"/guild/status"};
    std::string locale;
    void Fields(Engine::FieldVisitor& v) { v("locale", locale); }
};

struct ExchangeRateResult {
    float CoinToPrestige = 0;
    float RingToPrestige = 0;

    void Fields(Engine::FieldVisitor& v);
};

struct GetGuildExchangeRate {
    static constexpr Route<ExchangeRateResult> route = {"/guild/donate", kGet | kWithoutRevision};
};

struct GetGuildCountResult {
    int Count = 0;

    void Fields(Engine::FieldVisitor& v);
};

struct GetGuildCount {
    static constexpr Route<GetGuildCountResult> route = {"guild/count", kGet};
};

struct UpdateGuildResult {
    std::string UpdateType;
    std::string Announcement;
    std::string Description;

    void Fields(Engine::FieldVisitor& v);
};

struct UpdateGuild {
    static constexpr Route<UpdateGuildResult> route = {"/guild/update", kUnhurried};
    std::string guildId, updateType;
    std::optional<std::string> description, announcement;
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("updateType", updateType);
        v("description", description);
        v("announcement", announcement);
    }
};

struct UpdateMemberResult {
    std::string UpdateType;
    std::string Summary;
    std::shared_ptr<HeroForInspect> Assistant = HeroForInspect::GuestEmptyHero();  // never null

    void Fields(Engine::FieldVisitor& v);
    void OnRestored();
};

struct UpdateGuildMember {
    static constexpr Route<UpdateMemberResult> route = {"/guild/member/update", kUnhurried};
    std::string updateType;
    std::optional<std::string> summary;
    std::shared_ptr<HeroForInspect> assistant;
    void Fields(Engine::FieldVisitor& v) {
        v("updateType", updateType);
        v("summary", summary);
        v("assistant", assistant);
    }
};

struct DonateGuildResult {
    int Prestige = 0;
    int Coin = 0;
    int Ring = 0;
    int DonateCoin = 0;
    int DonateRing = 0;

    void Fields(Engine::FieldVisitor& v);
};

struct DonateGuild {
    static constexpr Route<DonateGuildResult> route = {"/guild/donate", kUnhurried};
    std::string guildId;
    int coin = 0, ring = 0;
    std::string requestId = {};
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("coin", coin);
        v("ring", ring);
        v("requestId", requestId);
    }
};

struct QueryGuild {
    static constexpr Route<std::vector<GuildInfo>> route = {"/guild/query"};
    std::string locale;
    void Fields(Engine::FieldVisitor& v) { v("locale", locale); }
};

struct GetGuildInfo {
    static constexpr Route<GuildData> route = {"/guild/info", kUnhurried};
    std::string guildId;
    void Fields(Engine::FieldVisitor& v) { v("guildId", guildId); }
};

struct LevelUpGuild {
    static constexpr Route<GuildData> route = {"/guild/levelup"};
    std::string guildId, requestId = {};
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("requestId", requestId);
    }
};

struct GetGuildAssistants {
    static constexpr Route<GetGuildAssistantsData> route = {"/guild/assistants", kGet};
};

struct GetPlayerProfile {
    static constexpr Route<GetPlayerProfileData> route = {"/p/profile"};
    std::string targetOid;
    void Fields(Engine::FieldVisitor& v) { v("targetOid", targetOid); }
};

// ---- Its members and applicants -------------------------------------------------------------------------------------

struct GetGuildMembers {
    static constexpr Route<std::vector<GuildMemberData>> route = {"/guild/members", kUnhurried};
    std::string guildId;
    void Fields(Engine::FieldVisitor& v) { v("guildId", guildId); }
};

struct AboutMember {
    std::string guildId, memberOid;
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("memberOid", memberOid);
    }
};

struct GetGuildMember : AboutMember {
    static constexpr Route<GuildMemberData> route = {"/guild/member", kUnhurried};
};

struct KickGuildMember : AboutMember {
    static constexpr Route<std::vector<GuildMemberData>> route = {"/guild/kick"};
};

struct BorrowGuildAssistant : AboutMember {
    static constexpr Route<HeroEntity> route = {"/guild/assistant/borrow"};
};

struct AssignGuildMember {
    static constexpr Route<std::vector<GuildMemberData>> route = {"/guild/assign"};
    std::string guildId, memberOid;
    int position = 0;
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("memberOid", memberOid);
        v("position", position);
    }
};

struct ListGuildApplicants {
    static constexpr Route<std::vector<GuildApplicantData>> route = {"/guild/applicants/list"};
    std::string guildId;
    void Fields(Engine::FieldVisitor& v) { v("guildId", guildId); }
};

struct ApproveGuildApplication {
    static constexpr Route<std::vector<GuildApplicantData>> route = {"/guild/approve", kUnhurried};
    std::string guildId, applicantOid;
    bool isApprove = false;
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("applicantOid", applicantOid);
        v("isApprove", isApprove);
    }
};

struct AutoAcceptGuildApplications {
    static constexpr Route<std::vector<GuildApplicantData>> route = {"/guild/applications/update"};
    std::string guildId;
    bool joinNeedApproval = false;
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("joinNeedApproval", joinNeedApproval);
    }
};

}  // namespace Tavrin::Omber::Backend
