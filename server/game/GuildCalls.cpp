// Guilds: finding, founding, joining and leaving them, who is in them and who may do what there.
//
// Clients repeat what they had no answer to. What is so already is therefore answered as if it had just been done; a
// gift and an upgrade, which can't be told from the next ones, have names.

#include "data/backend/GuildCalls.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/text/Unicode.h"
#include "guild/common/GuildUtility.h"
#include "server/game/Calls.h"
#include "server/game/Guilds.h"
#include "server/game/Shelves.h"

namespace StandIn {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;
namespace GuildPermission = GUI::Guild::GuildPermission;

namespace {

constexpr int kFoundingCoin = 2000, kFoundingRing = 20;  // as GuildCreatePanelPresenter shows it
constexpr int kNameColumns = 16, kDescriptionColumns = 72, kAnnouncementColumns = 400;
constexpr int kMostApplications = 5;
constexpr std::ptrdiff_t kMostDeputies = 2;
constexpr Engine::Ticks kRest = 600 * Engine::kTicksPerSecond;  // after leaving a guild, before the next
constexpr ExchangeRateResult kRates{0.02f, 1};                  // a unit of fifty coins is worth what a ring is

constexpr int kMember = static_cast<int>(GuildPosition::Member);
constexpr int kDeputy = static_cast<int>(GuildPosition::DeputyLeader);
constexpr int kLeader = static_cast<int>(GuildPosition::Leader);

// ---- What is answered ----------------------------------------------------------------------------------------------

const GuildPlan* PlanOf(const Visit& visit, const StoredGuild& guild) {
    const auto plan = visit.world.guilds.find(guild.id);
    return plan == visit.world.guilds.end() ? nullptr : &plan->second;
}

int LimitOf(const Visit& visit, const StoredGuild& guild) {
    const GuildPlan* const plan = PlanOf(visit, guild);
    return plan && plan->full ? static_cast<int>(guild.members.size())
                              : visit.world.data.GuildLevels.At(guild.level).MemberLimit;
}

// Whoever leads a written guild answers nobody, so it is open.
bool NeedsApproval(const Visit& visit, const StoredGuild& guild) {
    return guild.needsApproval && !PlanOf(visit, guild);
}

bool IsFull(const Visit& visit, const StoredGuild& guild) {
    return static_cast<int>(guild.members.size()) >= LimitOf(visit, guild);
}

std::string DescriptionOf(const Visit& visit, const StoredGuild& guild) {
    const GuildPlan* const plan = PlanOf(visit, guild);
    return plan && guild.description.empty() ? In(plan->motto, visit.player.locale) : guild.description;
}

bool HasAllForNextLevel(const Visit& visit, const StoredGuild& guild) {
    const auto& levels = visit.world.data.GuildLevels;
    const GuildLevelData& cost = levels.At(guild.level);
    return levels.Contains(guild.level + 1) && guild.coin > cost.UpgradeCoin && guild.ring > cost.UpgradeRing &&
           guild.missions > cost.UpgradeMission;
}

GuildInfo InfoOf(const Visit& visit, const StoredGuild& guild) {
    GuildInfo info;
    info.GuildId = guild.id;
    info.Name = NameOf(visit, guild);
    info.Level = guild.level;
    info.Description = DescriptionOf(visit, guild);
    info.MemberLimit = LimitOf(visit, guild);
    info.MemberCount = static_cast<int>(guild.members.size());
    info.JoinRequested = guild.HasApplicant(visit.state.ObjectId);
    info.JoinNeedApproval = NeedsApproval(visit, guild);
    info.TimeCreated = guild.founded;
    return info;
}

GuildData DetailOf(const Visit& visit, const StoredGuild& guild) {
    GuildData data;
    data.GuildId = guild.id;
    data.Name = NameOf(visit, guild);
    data.Announcement = guild.announcement;
    data.Description = DescriptionOf(visit, guild);
    data.Level = guild.level;
    data.Coin = guild.coin;
    data.Ring = guild.ring;
    data.InviteCode = guild.inviteCode;
    data.MemberLimit = LimitOf(visit, guild);
    data.MemberCount = static_cast<int>(guild.members.size());
    data.CompleteMissions = guild.missions;
    data.JoinNeedApproval = NeedsApproval(visit, guild);
    data.TimeCreated = guild.founded;
    data.DailyConsumeTime = visit.now;
    data.CanLevelUp = visit.player.guild.position == kLeader && !guild.hintSeen && HasAllForNextLevel(visit, guild);
    return data;
}

std::vector<GuildInfo> ToChooseFrom(Visit& visit) {
    std::vector<GuildInfo> guilds;
    for (const StoredGuild* guild : visit.Guilds()) guilds.push_back(InfoOf(visit, *guild));
    return guilds;
}

Engine::Ticks LastSeen(const Visit& visit, const StoredPlayer& player) {
    const auto person = visit.world.people.find(player.person);
    return person == visit.world.people.end() ? player.seen
                                              : visit.now - person->second.away * 60 * Engine::kTicksPerSecond;
}

template <class T>
T PersonOf(const Visit& visit, const StoredPlayer& player) {
    T person;
    person.OID = player.state.ObjectId;
    person.AvatarId = player.state.AvatarId;
    person.Name = NameOf(visit, player);
    person.Level = player.state.Level;
    person.Prestige = player.state.Prestige;
    person.UpdatedAt = LastSeen(visit, player);
    return person;
}

GuildMemberData MemberOf(Visit& visit, const std::string& oid) {
    const StoredPlayer& player = visit.Other(oid);
    auto member = PersonOf<GuildMemberData>(visit, player);
    member.Guild = GuildshipOf(visit, player);
    return member;
}

std::vector<GuildMemberData> MembersOf(Visit& visit, const StoredGuild& guild) {
    std::vector<GuildMemberData> members;
    for (const std::string& oid : guild.members) members.push_back(MemberOf(visit, oid));
    return members;
}

// Only for those who may decide on them.
std::vector<GuildApplicantData> ApplicantsOf(Visit& visit, const StoredGuild& guild) {
    std::vector<GuildApplicantData> applicants;
    if (visit.player.guild.position < kDeputy) return applicants;
    for (const std::string& oid : guild.applicants) {
        applicants.push_back(PersonOf<GuildApplicantData>(visit, visit.Other(oid)));
    }
    return applicants;
}

// ---- What changes --------------------------------------------------------------------------------------------------

// Refuses what the player's position doesn't allow.
StoredGuild& Leading(Visit& visit, int atLeast) {
    StoredGuild& guild = OwnGuild(visit);
    if (visit.player.guild.position < atLeast) throw Refusal("NO_PERMISSION");
    return guild;
}

void Join(Visit& visit, StoredGuild& guild, StoredPlayer& player, int position) {
    const std::string& oid = player.state.ObjectId;
    for (StoredGuild* other : visit.Guilds()) std::erase(other->applicants, oid);
    guild.members.push_back(oid);
    player.state.GuildId = guild.id;
    StoredMembership& membership = player.guild;
    membership.position = position;
    membership.hasSeenHall = false;
    membership.donatedCoin = membership.donatedRing = membership.missions = 0;
    Tell(visit, guild, "join_guild", oid);
}

// The next in rank follows a leader. The last one closes the guild.
void Leave(Visit& visit, StoredGuild& guild, StoredPlayer& player, std::string_view how) {
    const std::string& oid = player.state.ObjectId;
    std::erase(guild.members, oid);
    player.state.GuildId.reset();
    const bool hasLed = std::exchange(player.guild.position, kMember) == kLeader;
    if (guild.members.empty()) return visit.CloseGuild(guild.id);
    Tell(visit, guild, how, oid);
    if (!hasLed) return;
    const auto rank = [&](const std::string& member) {
        const StoredPlayer& other = visit.Other(member);
        return std::pair(other.guild.position, other.state.Prestige);
    };
    visit.Other(*std::ranges::max_element(guild.members, {}, rank)).guild.position = kLeader;
}

void CheckHasRested(const Visit& visit) {
    if (visit.now - visit.player.guild.left < kRest) throw Refusal("JOIN_GUILD_COOL_DOWN");
}

bool IsNameTaken(Visit& visit, const std::string& name) {
    const std::string folded = Engine::FoldCase(name);
    const auto isSame = [&](const std::string& other) { return Engine::FoldCase(other) == folded; };
    return std::ranges::any_of(visit.Guilds(), [&](const StoredGuild* guild) {
        const GuildPlan* const plan = PlanOf(visit, *guild);
        return plan ? std::ranges::any_of(plan->name, [&](const auto& text) { return isSame(text.second); })
                    : isSame(guild->name);
    });
}

CreateGuildResult Found(Visit& visit, const std::string& wished) {
    const std::string name = Legible(wished, kNameColumns);
    if (const StoredGuild* const own = FindOwnGuild(visit)) {
        if (own->name != name || visit.player.guild.position != kLeader) throw Refusal("ALREADY_HAVE_GUILD");
        return {own->id, visit.state.Coin, visit.state.Ring};
    }
    const auto isBroken = [&] { return visit.world.data.DisableWordTrie.Filter(name, '*') != name; };
    if (name.empty() || name.find('\n') != std::string::npos || isBroken()) throw Refusal("INVALID_NAME");
    if (IsNameTaken(visit, name)) throw Refusal("GUILD_NAME_DUP");
    CheckHasRested(visit);
    if (visit.state.Coin < kFoundingCoin || visit.state.Ring < kFoundingRing) throw Refusal("INSUFFICIENT_CURRENCY");
    visit.state.Coin -= kFoundingCoin;
    visit.state.Ring -= kFoundingRing;

    const std::string id = Engine::ToHex(Engine::RandomBytes(8));
    StoredGuild& guild = visit.AddGuild(id);
    guild.name = name;
    guild.needsApproval = true;
    guild.inviteCode = id.substr(0, 6);
    Join(visit, guild, visit.player, kLeader);
    for (const auto& [person, plan] : visit.world.people) {
        if (!plan.guild.empty()) continue;
        const std::string oid = person + "@" + id;  // he may apply elsewhere too
        visit.AddPerson(oid, Prepare(visit.world, plan));
        guild.applicants.push_back(oid);
    }
    return {id, visit.state.Coin, visit.state.Ring};
}

StoredGuild& Wished(Visit& visit, const JoinGuild& wish) {
    if (wish.guildId && !wish.guildId->empty()) {
        StoredGuild* const guild = visit.FindGuild(*wish.guildId);
        if (!guild) throw Refusal("GUILD_NOT_FOUND");
        return *guild;
    }
    const std::string code = Engine::FoldCase(Legible(wish.inviteCode.value_or(""), 64));
    const auto guilds = visit.Guilds();
    const auto guild = std::ranges::find(guilds, code, &StoredGuild::inviteCode);
    if (code.empty() || guild == guilds.end()) throw Refusal("INVITE_CODE_NOT_FOUND");
    return **guild;
}

JoinGuildResult Apply(Visit& visit, const JoinGuild& wish) {
    StoredGuild& guild = Wished(visit, wish);
    const std::string& oid = visit.state.ObjectId;
    if (const StoredGuild* const own = FindOwnGuild(visit)) {
        if (own != &guild || wish.isCancel) throw Refusal("ALREADY_HAVE_GUILD");
        return {true, {}, DetailOf(visit, guild)};
    }
    if (wish.isCancel) {
        std::erase(guild.applicants, oid);
    } else if (!guild.HasApplicant(oid)) {
        CheckHasRested(visit);
        if (IsFull(visit, guild)) throw Refusal("REACH_MAX_GUILD_MEMBERS");
        if (!NeedsApproval(visit, guild)) {
            Join(visit, guild, visit.player, kMember);
            return {true, {}, DetailOf(visit, guild)};
        }
        const auto applied =
            std::ranges::count_if(visit.Guilds(), [&](const StoredGuild* other) { return other->HasApplicant(oid); });
        if (applied >= kMostApplications) throw Refusal("REACH_MAX_GUILD_APPLICATIONS");
        guild.applicants.push_back(oid);
    }
    return {false, ToChooseFrom(visit), std::nullopt};
}

void Decide(Visit& visit, StoredGuild& guild, const std::string& applicant, bool isApproved) {
    if (guild.HasMember(applicant)) return;
    if (!guild.HasApplicant(applicant)) {
        if (isApproved) throw Refusal("APPLICANT_NOT_FOUND");
        return;
    }
    if (!isApproved) {
        std::erase(guild.applicants, applicant);
        return;
    }
    if (IsFull(visit, guild)) throw Refusal("REACH_MAX_GUILD_MEMBERS");
    Join(visit, guild, visit.Other(applicant), kMember);
}

void Kick(Visit& visit, StoredGuild& guild, const std::string& member) {
    const int own = visit.player.guild.position;
    if (own < kDeputy) throw Refusal("NO_PERMISSION");
    if (!guild.HasMember(member)) return;
    StoredPlayer& player = visit.Other(member);
    if (member == visit.state.ObjectId ||
        !GuildPermission::CheckKickGuildMemberPermission(own, player.guild.position)) {
        throw Refusal("NO_PERMISSION");
    }
    Leave(visit, guild, player, "kick_guild_member");
}

void Assign(Visit& visit, StoredGuild& guild, const std::string& member, int position) {
    if (!guild.HasMember(member)) throw Refusal("MEMBER_NOT_FOUND");
    int& present = visit.Other(member).guild.position;
    int& own = visit.player.guild.position;
    if (present == position) return;
    const bool isPosition = position == kMember || position == kDeputy || position == kLeader;
    if (!isPosition || member == visit.state.ObjectId ||
        !GuildPermission::CheckAssignPositionToGuildMemberPermission(own, present)) {
        throw Refusal("NO_PERMISSION");
    }
    const auto deputies = std::ranges::count_if(
        guild.members, [&](const std::string& oid) { return visit.Other(oid).guild.position == kDeputy; });
    if (position == kDeputy && deputies >= kMostDeputies) throw Refusal("REACH_MAX_DEPUTY_LEADERS");
    if (position == kLeader) own = present;
    present = position;
}

void Donate(Visit& visit, StoredGuild& guild, int coin, int ring) {
    PlayerState& state = visit.state;
    const bool isGift = coin >= 0 && ring >= 0 && (coin > 0 || ring > 0);
    const bool hasRoom = coin <= kMostOfAnything - guild.coin && ring <= kMostOfAnything - guild.ring;
    if (!isGift || coin > state.Coin || ring > state.Ring || !hasRoom) throw Refusal("INSUFFICIENT_CURRENCY");
    state.Coin -= coin;
    state.Ring -= ring;
    guild.coin += coin;
    guild.ring += ring;
    StoredMembership& membership = visit.player.guild;
    membership.donatedCoin = Sum(membership.donatedCoin, coin);
    membership.donatedRing = Sum(membership.donatedRing, ring);
    GainPrestige(visit, static_cast<int>(static_cast<float>(coin) * kRates.CoinToPrestige) +
                            static_cast<int>(static_cast<float>(ring) * kRates.RingToPrestige));
    visit.Count("coinsGiven", coin);
}

void LevelUp(Visit& visit, StoredGuild& guild) {
    const auto& levels = visit.world.data.GuildLevels;
    if (!levels.Contains(guild.level + 1)) throw Refusal("REACH_MAX_GUILD_LEVEL");
    if (!HasAllForNextLevel(visit, guild)) throw Refusal("LEVLE_UP_GUILD_FAILED");
    const GuildLevelData& cost = levels.At(guild.level);
    guild.coin -= cost.UpgradeCoin;
    guild.ring -= cost.UpgradeRing;
    guild.missions -= cost.UpgradeMission;
    guild.hintSeen = false;
    ++guild.level;
    Tell(visit, guild, "level_up_guild", visit.state.ObjectId);
}

// The hero and his skill set are the player's own, or nobody.
void Lend(Visit& visit, const HeroForInspect* assistant) {
    StoredMembership& membership = visit.player.guild;
    membership.hasLent = true;
    membership.assistant = {};
    if (!assistant || assistant->Hero->IsEmpty()) return;
    const HeroEntity hero = visit.Hero(assistant->Hero->HeroId);
    const bool isHis = std::ranges::find(hero.SkillIds, assistant->UsingSkillSetId) != hero.SkillIds.end();
    membership.assistant = {hero.HeroId, isHis ? assistant->UsingSkillSetId : hero.SkillIds.at(0)};
}

GuildStatusResult Status(Visit& visit) {
    GuildStatusResult status;
    const StoredGuild* const guild = FindOwnGuild(visit);
    if (!guild) {
        status.Guilds = ToChooseFrom(visit);
        return status;
    }
    status.GuildID = guild->id;
    status.GuildDetail = DetailOf(visit, *guild);
    status.CanLevelUp = status.GuildDetail->CanLevelUp;
    status.HaveFreeItem = std::ranges::any_of(ShelfOf(visit, "guild").Items, [](const StoreItem& item) {
        return item.Price == 0 && item.InStock && item.IsAvailable;
    });
    status.FirstEnterGuild = !visit.player.guild.hasSeenHall;
    status.FirstSetAssistant = !visit.player.guild.hasLent;
    return status;
}

// Other languages show the written names in another form.
void SetLocale(Visit& visit, const std::string& locale) {
    if (!locale.empty() && locale.size() <= 8) visit.player.locale = locale;
}

// What anybody may know of a player.
GetPlayerProfileData ProfileOf(Visit& visit, const std::string& oid) {
    const StoredPlayer& player = visit.Other(oid);
    auto profile = PersonOf<GetPlayerProfileData>(visit, player);
    const Party party = player.state.Parties.empty() ? Party() : player.state.Parties[0];
    const auto hero = [&](std::size_t place) {
        const auto* known = place < party.size() ? player.state.MyHeroes.Find(party[place].HeroId) : nullptr;
        return known ? HeroForInspect::CreateByGuestHero(*known, party[place].SkillSetId)
                     : HeroForInspect::GuestEmptyHero();
    };
    profile.Team = {hero(0), hero(1), hero(2)};
    profile.Assistant = hero(3);
    profile.Guild = GuildshipOf(visit, player);
    const StoredGuild* const guild = visit.FindGuild(profile.Guild.GuildId);
    if (guild) profile.GuildName = NameOf(visit, *guild);
    return profile;
}

}  // namespace

void AddGuildCalls(Calls& calls) {
    // ---- Without a guild ----
    calls.On([](Visit& visit, const GetGuildStatus& wish) {
        SetLocale(visit, wish.locale);
        return Status(visit);
    });
    calls.On([](Visit& visit, const QueryGuild& wish) {
        SetLocale(visit, wish.locale);
        return ToChooseFrom(visit);
    });
    calls.On([](Visit& visit, const GetGuildCount&) {
        return GetGuildCountResult{static_cast<int>(visit.Guilds().size())};
    });
    calls.On([](Visit& visit, const CreateGuild& wish) {
        SetLocale(visit, wish.locale);
        return Found(visit, wish.name);
    });
    calls.On([](Visit& visit, const JoinGuild& wish) {
        SetLocale(visit, wish.locale);
        return Apply(visit, wish);
    });
    calls.On([](Visit& visit, const GetPlayerProfile& wish) { return ProfileOf(visit, wish.targetOid); });
    // The page of the team asks whether there is a guild or not.
    calls.On([](Visit& visit, const GetGuildAssistants&) {
        GetGuildAssistantsData data;
        const StoredGuild* const guild = FindOwnGuild(visit);
        if (!guild) return data;
        data.GuildId = guild->id;
        for (const std::string& oid : guild->members) {
            const auto lent = Borrow(visit, oid, visit.Other(oid).guild.assistant.HeroId);
            if (!lent.Assistant->Hero->IsEmpty()) data.GuildAssistants.push_back(lent);
        }
        return data;
    });

    // ---- For members, whatever guild they name ----
    calls.On([](Visit& visit, const CheckStillInGuild&) { return CheckGuildResult{OwnGuild(visit).id}; });
    calls.On([](Visit&, const GetGuildExchangeRate&) { return kRates; });
    calls.On([](Visit& visit, const GetGuildInfo&) {
        visit.player.guild.hasSeenHall = true;
        return DetailOf(visit, OwnGuild(visit));
    });
    calls.On([](Visit& visit, const GetGuildMembers&) {
        visit.player.guild.hasSeenHall = true;
        return MembersOf(visit, OwnGuild(visit));
    });
    calls.On([](Visit& visit, const GetGuildMember& wish) {
        if (!OwnGuild(visit).HasMember(wish.memberOid)) throw Refusal("MEMBER_NOT_FOUND");
        return MemberOf(visit, wish.memberOid);
    });
    calls.On([](Visit& visit, const BorrowGuildAssistant& wish) {
        if (!OwnGuild(visit).HasMember(wish.memberOid)) throw Refusal("MEMBER_NOT_FOUND");
        return *LentBy(visit, visit.Other(wish.memberOid))->Hero;
    });
    calls.On([](Visit& visit, const UpdateGuildMember& wish) -> UpdateMemberResult {
        OwnGuild(visit);
        StoredMembership& membership = visit.player.guild;
        if (wish.updateType == "summary") {
            membership.summary = Legible(wish.summary.value_or(""), kDescriptionColumns);
        } else if (wish.updateType == "assistant") {
            Lend(visit, wish.assistant.get());
        } else {
            throw Refusal("INVALID_ARGUMENT", "updateType");
        }
        return {wish.updateType, membership.summary, LentBy(visit, visit.player)};
    });
    calls.On([](Visit& visit, const DonateGuild& wish) -> DonateGuildResult {
        StoredGuild& guild = OwnGuild(visit);
        visit.Once<bool>("gift", wish.requestId, [&] {
            Donate(visit, guild, wish.coin, wish.ring);
            return true;
        });
        return {visit.state.Prestige, visit.state.Coin, visit.state.Ring, wish.coin, wish.ring};
    });
    calls.On([](Visit& visit, const QuitGuild& wish) -> QuitGuildResult {
        SetLocale(visit, wish.locale);
        if (StoredGuild* const guild = FindOwnGuild(visit)) {
            if (guild->members.size() > 1) visit.player.guild.left = visit.now;
            Leave(visit, *guild, visit.player, "quit_guild");
            visit.state.Prestige /= 2;
        }
        return {std::nullopt, ToChooseFrom(visit), visit.state.Prestige};
    });

    // ---- For those who lead ----
    calls.On([](Visit& visit, const ListGuildApplicants&) { return ApplicantsOf(visit, OwnGuild(visit)); });
    calls.On([](Visit& visit, const ApproveGuildApplication& wish) {
        StoredGuild& guild = Leading(visit, kDeputy);
        Decide(visit, guild, wish.applicantOid, wish.isApprove);
        return ApplicantsOf(visit, guild);
    });
    calls.On([](Visit& visit, const AutoAcceptGuildApplications& wish) {
        StoredGuild& guild = Leading(visit, kDeputy);
        guild.needsApproval = wish.joinNeedApproval;
        while (!guild.needsApproval && !guild.applicants.empty() && !IsFull(visit, guild)) {
            Decide(visit, guild, std::string(guild.applicants[0]), true);
        }
        return ApplicantsOf(visit, guild);
    });
    calls.On([](Visit& visit, const KickGuildMember& wish) {
        StoredGuild& guild = OwnGuild(visit);
        Kick(visit, guild, wish.memberOid);
        return MembersOf(visit, guild);
    });
    calls.On([](Visit& visit, const AssignGuildMember& wish) {
        StoredGuild& guild = OwnGuild(visit);
        Assign(visit, guild, wish.memberOid, wish.position);
        return MembersOf(visit, guild);
    });
    calls.On([](Visit& visit, const UpdateGuild& wish) -> UpdateGuildResult {
        StoredGuild& guild = Leading(visit, kLeader);
        if (wish.updateType == "description") {
            guild.description = Legible(wish.description.value_or(""), kDescriptionColumns);
        } else if (wish.updateType == "announcement") {
            guild.announcement = Legible(wish.announcement.value_or(""), kAnnouncementColumns);
        } else {
            throw Refusal("INVALID_ARGUMENT", "updateType");
        }
        return {wish.updateType, guild.announcement, guild.description};
    });
    calls.On([](Visit& visit, const CheckRedDot&) -> CheckRedDotResult {
        StoredGuild& guild = Leading(visit, kLeader);
        guild.hintSeen = true;
        return {guild.id};
    });
    calls.On([](Visit& visit, const LevelUpGuild& wish) {
        StoredGuild& guild = Leading(visit, kLeader);
        visit.Once<bool>("upgrade", wish.requestId, [&] {
            LevelUp(visit, guild);
            return true;
        });
        return DetailOf(visit, guild);
    });
}

}  // namespace StandIn
