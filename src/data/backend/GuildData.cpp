/*
 * Binds the members of the guild types to their string keys and repairs heroes that are missing
 * after reading. Fields passes each member to the visitor by reference; for the types that hold a
 * hero directly, OnRestored then puts the empty guest hero where a null was left. That order
 * matters, since reading can undo the non-null value the members start with.
 */
#include "data/backend/GuildData.h"

#include "data/player/UnixTimeToDateTimeConverter.h"

namespace Tavrin::Omber::Backend {
namespace {

// Takes the pointer by reference so that the member itself is replaced; a hero that is there stays
// untouched.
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
    // The member holds Engine::Ticks, so the key is paired with a converter. With the plain key
    // the number would be taken over unconverted.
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

void Guildship::OnRestored() { FillEmptyPlace(Assistant); }

void GuildMemberData::Fields(Engine::FieldVisitor& v) {
    v("oid", OID);
    v("avatarId", AvatarId);
    v("name", Name);
    v("level", Level);
    v("prestige", Prestige);
    // A nested object with its own Fields and OnRestored, which is why GuildMemberData needs no
    // OnRestored for the hero inside.
    v("guild", Guild);
    v({"updatedAt", UnixTimeToDateTimeConverter()}, UpdatedAt);
}

void GuildAssistantsData::Fields(Engine::FieldVisitor& v) {
    v("guildId", GuildId);
    v("oid", OID);
    v("name", Name);
    // The key is "level" though the member is PlayerLevel: it's the level of the lender, not of
    // the hero.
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

void GetPlayerProfileData::OnRestored() {
    // Covers only the heroes held directly. The one in Guild is the business of
    // Guildship::OnRestored.
    FillEmptyPlace(Assistant);
    FillEmptyPlaces(Team);
}

}  // namespace Tavrin::Omber::Backend
