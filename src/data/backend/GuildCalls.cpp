/*
 * Ties the fields of the guild records to the keys under which they travel, and fills the gaps
 * that an answer may leave among heroes. Each Fields method hands its members to the visitor one
 * by one. Where a record has an assistant or a team that is shown, OnRestored replaces null by a
 * guest's empty hero. None of the keys is marked Required, in contrast to those of the envelope
 * around an answer.
 */
#include "data/backend/GuildCalls.h"

#include "data/player/UnixTimeToDateTimeConverter.h"

namespace Tavrin::Omber::Backend {
namespace {

// Takes the pointer by reference, because it is the record's own pointer that has to change. A
// hero who is there stays untouched.
void FillEmptyPlace(std::shared_ptr<HeroForInspect>& hero) {
    if (!hero) hero = HeroForInspect::GuestEmptyHero();
}

}  // namespace

void GuildInfo::Fields(Engine::FieldVisitor& v) {
    v("guildId", GuildId);
    v("name", Name);
    v("level", Level);
    v("description", Description);
    v("memberLimit", MemberLimit);
    v("memberCount", MemberCount);
    v("joinRequested", JoinRequested);
    v("joinNeedApproval", JoinNeedApproval);
    // Without the converter the key would be tied to the bare number of Ticks instead of the
    // server's form of a time.
    v({"timeCreated", UnixTimeToDateTimeConverter()}, TimeCreated);
}

void GuildData::Fields(Engine::FieldVisitor& v) {
    v("guildId", GuildId);
    v("name", Name);
    v("announcement", Announcement);
    v("description", Description);
    v("level", Level);
    v("coin", Coin);
    v("ring", Ring);
    v("inviteCode", InviteCode);
    v("memberLimit", MemberLimit);
    v("memberCount", MemberCount);
    v("completeMissions", CompleteMissions);
    v("joinNeedApproval", JoinNeedApproval);
    v({"timeCreated", UnixTimeToDateTimeConverter()}, TimeCreated);
    v({"dailyConsumeTime", UnixTimeToDateTimeConverter()}, DailyConsumeTime);
    v("canLevelUp", CanLevelUp);
}

void GuildApplicantData::Fields(Engine::FieldVisitor& v) {
    v("oid", OID);
    v("avatarId", AvatarId);
    v("name", Name);
    v("level", Level);
    v("prestige", Prestige);
    v({"updatedAt", UnixTimeToDateTimeConverter()}, UpdatedAt);
}

void Guildship::Fields(Engine::FieldVisitor& v) {
    v("guildId", GuildId);
    v("position", Position);
    v("summary", Summary);
    v("assistant", Assistant);
    v("donateCoin", DonateCoin);
    v("donateRing", DonateRing);
    v("completedMissions", CompletedMissions);
    v("dailyAccumulatePrestige", DailyAccumulatePrestige);
}

// Has to run after Fields has filled the record: before that, Assistant is not yet the answered
// one.
void Guildship::OnRestored() { FillEmptyPlace(Assistant); }

void GuildMemberData::Fields(Engine::FieldVisitor& v) {
    v("oid", OID);
    v("avatarId", AvatarId);
    v("name", Name);
    v("level", Level);
    v("prestige", Prestige);
    v("guild", Guild);
    v({"updatedAt", UnixTimeToDateTimeConverter()}, UpdatedAt);
}

void GuildAssistantsData::Fields(Engine::FieldVisitor& v) {
    v("guildId", GuildId);
    v("oid", OID);
    v("name", Name);
    // The key is "level" although the field is PlayerLevel. The text of the key is what both sides
    // agree on, so it can't simply follow the field's name.
    v("level", PlayerLevel);
    v("assistant", Assistant);
}

void GuildAssistantsData::OnRestored() { FillEmptyPlace(Assistant); }

void GetGuildAssistantsData::Fields(Engine::FieldVisitor& v) {
    v("guildId", GuildId);
    v("guildAssistants", GuildAssistants);
}

void GetPlayerProfileData::Fields(Engine::FieldVisitor& v) {
    v("oid", OID);
    v("avatarId", AvatarId);
    v("name", Name);
    v("level", Level);
    v("guildName", GuildName);
    v("team", Team);
    v("assistant", Assistant);
    v("prestige", Prestige);
    v("guild", Guild);
    v({"updatedAt", UnixTimeToDateTimeConverter()}, UpdatedAt);
}

// The one record here with a whole team besides the assistant; the places of the team are filled
// by a function of their own.
void GetPlayerProfileData::OnRestored() {
    FillEmptyPlace(Assistant);
    FillEmptyPlaces(Team);
}

// Coins and rings are what the player has left, not the price: CreateGuildEventProperty subtracts
// his present amounts from them.
void CreateGuildResult::Fields(Engine::FieldVisitor& v) {
    v("guildId", GuildId);
    v("coin", Coin);
    v("ring", Ring);
}

void CheckRedDotResult::Fields(Engine::FieldVisitor& v) { v("guildId", GuildId); }

void CheckGuildResult::Fields(Engine::FieldVisitor& v) { v("guildId", GuildId); }

void QuitGuildResult::Fields(Engine::FieldVisitor& v) {
    v("guildId", GuildId);
    v("guilds", Guilds);
    // Reported unchanged by QuitGuildEventProperty, which subtracts nothing from it.
    v("prestige", Prestige);
}

void JoinGuildResult::Fields(Engine::FieldVisitor& v) {
    v("joinSuccess", JoinSuccess);
    v("guilds", Guilds);
    v("guildDetail", GuildDetail);
}

void GuildStatusResult::Fields(Engine::FieldVisitor& v) {
    // Again the names differ: the key "guildId" belongs to the field GuildID.
    v("guildId", GuildID);
    v("guilds", Guilds);
    v("guildDetail", GuildDetail);
    v("canLevelUp", CanLevelUp);
    v("haveFreeItem", HaveFreeItem);
    v("firstEnterGuild", FirstEnterGuild);
    v("firstSetAssistant", FirstSetAssistant);
}

void ExchangeRateResult::Fields(Engine::FieldVisitor& v) {
    v("coinToPrestige", CoinToPrestige);
    v("ringToPrestige", RingToPrestige);
}

void GetGuildCountResult::Fields(Engine::FieldVisitor& v) { v("count", Count); }

void UpdateGuildResult::Fields(Engine::FieldVisitor& v) {
    v("updateType", UpdateType);
    v("announcement", Announcement);
    v("description", Description);
}

void UpdateMemberResult::Fields(Engine::FieldVisitor& v) {
    v("updateType", UpdateType);
    v("summary", Summary);
    v("assistant", Assistant);
}

// Afterwards Assistant is set in any case, so it no longer tells whether the answer had one.
void UpdateMemberResult::OnRestored() { FillEmptyPlace(Assistant); }

// Two pairs that are easily mixed up: DonateGuildEventProperty reports donateCoin and donateRing
// as the amounts given, and leaves coin and ring aside.
void DonateGuildResult::Fields(Engine::FieldVisitor& v) {
    v("prestige", Prestige);
    v("coin", Coin);
    v("ring", Ring);
    v("donateCoin", DonateCoin);
    v("donateRing", DonateRing);
}

}  // namespace Tavrin::Omber::Backend
