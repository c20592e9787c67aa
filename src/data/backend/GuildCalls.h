/*
 * Describes the guild requests to the backend and the answers they get. Each request is a plain
 * struct whose static route gives the path, the flags and the type of the answer, so whoever holds
 * the request type also knows what comes back. Requests with parameters and the answer structs
 * hand their members to an Engine::FieldVisitor in Fields; the string keys there, not the member
 * names, are what has to match the backend. Whole guilds, members and applicants come as the types
 * from GuildData.h. Nothing here sends anything or keeps state between calls.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/backend/Call.h"
#include "data/backend/GuildData.h"

namespace Tavrin::Omber::Backend {

struct CreateGuildResult {
    // No value and an empty string are different things here: look whether there is a value before
    // dereferencing it.
    std::optional<std::string> GuildId;
    int Coin = 0;
    int Ring = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("guildId", GuildId);
        v("coin", Coin);
        v("ring", Ring);
    }
};

struct CreateGuild {
    static constexpr Route<CreateGuildResult> route = {"/guild/create", kUnhurried};
    // Both are strings and the struct can be filled by position, as in {name, locale}. Swapping
    // the two declarations would still compile, but send each text under the other's key.
    std::string name, locale;
    void Fields(Engine::FieldVisitor& v) {
        v("name", name);
        v("locale", locale);
    }
};

struct CheckRedDotResult {
    std::string GuildId;

    void Fields(Engine::FieldVisitor& v) { v("guildId", GuildId); }
};

// The leader has seen that the next level can be reached.
struct CheckRedDot {
    static constexpr Route<CheckRedDotResult> route = {"/guild/reddot", kUnhurried};
    std::string guildId;
    void Fields(Engine::FieldVisitor& v) { v("guildId", guildId); }
};

struct CheckGuildResult {
    std::string GuildId;

    void Fields(Engine::FieldVisitor& v) { v("guildId", GuildId); }
};

// Has no Fields because it takes no parameters; whose membership is meant can't be told from this
// struct.
struct CheckStillInGuild {
    static constexpr Route<CheckGuildResult> route = {"guild/check", kGet};
};

struct QuitGuildResult {
    std::optional<std::string> GuildId;
    std::vector<GuildInfo> Guilds;
    int Prestige = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("guildId", GuildId);
        v("guilds", Guilds);
        v("prestige", Prestige);
    }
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
    // Optional, so an answer can come without a guild. Check this itself before reading it, and
    // not JoinSuccess alone.
    std::optional<GuildData> GuildDetail;

    void Fields(Engine::FieldVisitor& v) {
        v("joinSuccess", JoinSuccess);
        v("guilds", Guilds);
        v("guildDetail", GuildDetail);
    }
};

struct JoinGuild {
    static constexpr Route<JoinGuildResult> route = {"/guild/join", kUnhurried};
    // The type lets guildId and inviteCode both be absent, or both be set; which to fill is left
    // to the caller.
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

// Inherits the news flags, so HasNews can be asked of the answer directly.
struct GuildStatusResult : GuildNews {
    std::optional<std::string> GuildID;
    std::vector<GuildInfo> Guilds;
    std::optional<GuildData> GuildDetail;

    void Fields(Engine::FieldVisitor& v) {
        v("guildId", GuildID);
        v("guilds", Guilds);
        v("guildDetail", GuildDetail);
        // These four live in GuildNews, which has no Fields of its own. A flag added there must be
        // added here too, or it stays false whatever the answer says.
        v("canLevelUp", CanLevelUp);
        v("haveFreeItem", HaveFreeItem);
        v("firstEnterGuild", FirstEnterGuild);
        v("firstSetAssistant", FirstSetAssistant);
    }
};

struct GetGuildStatus {
    static constexpr Route<GuildStatusResult> route = {"/guild/status"};
    std::string locale;
    void Fields(Engine::FieldVisitor& v) { v("locale", locale); }
};

struct GetGuildExchangeRate {
    // The path is the one DonateGuild uses; only the flags tell asking for the rate from donating.
    static constexpr Route<ExchangeRateResult> route = {"/guild/donate", kGet | kWithoutRevision};
};

struct GetGuildCountResult {
    int Count = 0;

    void Fields(Engine::FieldVisitor& v) { v("count", Count); }
};

struct GetGuildCount {
    static constexpr Route<GetGuildCountResult> route = {"guild/count", kGet};
};

struct UpdateGuildResult {
    std::string UpdateType;
    std::string Announcement;
    std::string Description;

    void Fields(Engine::FieldVisitor& v) {
        v("updateType", UpdateType);
        v("announcement", Announcement);
        v("description", Description);
    }
};

struct UpdateGuild {
    static constexpr Route<UpdateGuildResult> route = {"/guild/update", kUnhurried};
    std::string guildId, updateType;
    // Optional, so that one text can be sent without an empty string standing in for the other.
    // updateType is a separate field and isn't derived from which of them is set.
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

    void Fields(Engine::FieldVisitor& v) {
        v("updateType", UpdateType);
        v("summary", Summary);
        v("assistant", Assistant);
    }
    // The initializer covers a result that was never read; this covers a null that reading has put
    // in its place. It has to run after Fields, or that null would reach the users of Assistant.
    void OnRestored() {
        if (!Assistant) Assistant = HeroForInspect::GuestEmptyHero();
    }
};

struct UpdateGuildMember {
    static constexpr Route<UpdateMemberResult> route = {"/guild/member/update", kUnhurried};
    std::string updateType;
    std::optional<std::string> summary;
    // Unlike the Assistant of the result, this one starts as null and nothing here replaces it.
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

    void Fields(Engine::FieldVisitor& v) {
        v("prestige", Prestige);
        v("coin", Coin);
        v("ring", Ring);
        v("donateCoin", DonateCoin);
        v("donateRing", DonateRing);
    }
};

struct DonateGuild {
    static constexpr Route<DonateGuildResult> route = {"/guild/donate", kUnhurried};
    std::string guildId;
    int coin = 0, ring = 0;
    // Starts empty and nothing in this struct fills it in. Being last, it can be left out when the
    // others are given by position.
    std::string requestId = {};
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("coin", coin);
        v("ring", ring);
        v("requestId", requestId);
    }
};

struct QueryGuild {
    // The answer is a bare list without a key around it, so there is no result struct for this
    // call.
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
    // Answers with the whole guild, as GetGuildInfo does, so the same code can take in either
    // answer.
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

// The parameters that calls about one member share. It has no route, so it isn't a request by
// itself; a derived request adds the route and inherits Fields.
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
    // The answer is a list of members, of the same type that GetGuildMembers gives.
    static constexpr Route<std::vector<GuildMemberData>> route = {"/guild/kick"};
};

struct BorrowGuildAssistant : AboutMember {
    // Gives a HeroEntity, while GuildAssistantsData holds a HeroForInspect; the two are different
    // types.
    static constexpr Route<HeroEntity> route = {"/guild/assistant/borrow"};
};

// Declares guildId and memberOid itself and doesn't inherit AboutMember, so a change to those keys
// has to be made in both places.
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
    // One request serves both decisions. The default is false, so an approval must be set
    // explicitly.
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
    // Runs counter to the struct's name: true asks for approval by hand, and false, the default,
    // goes with automatic acceptance.
    bool joinNeedApproval = false;
    void Fields(Engine::FieldVisitor& v) {
        v("guildId", guildId);
        v("joinNeedApproval", joinNeedApproval);
    }
};

}  // namespace Tavrin::Omber::Backend
