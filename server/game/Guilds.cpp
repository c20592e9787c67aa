#include "server/game/Guilds.h"

#include <utf8proc.h>

#include "data/player/PreparedPlayer.h"
#include "engine/text/Dates.h"
#include "engine/text/Unicode.h"
#include "server/Routes.h"
#include "ui/common/StringExtension.h"

namespace StandIn {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;

StoredGuild* FindOwnGuild(Visit& visit) {
    const std::string id = visit.state.GuildId.value_or("");
    return id.empty() ? nullptr : visit.FindGuild(id);
}

StoredGuild& OwnGuild(Visit& visit) {
    StoredGuild* const guild = FindOwnGuild(visit);
    if (!guild) throw Refusal("DO_NOT_HAVE_GUILD");
    return *guild;
}

std::string NameOf(const Visit& visit, const StoredPlayer& player) {
    const auto person = visit.world.people.find(player.person);
    return person == visit.world.people.end() ? player.state.Username : In(person->second.name, visit.player.locale);
}

std::string NameOf(const Visit& visit, const StoredGuild& guild) {
    const auto plan = visit.world.guilds.find(guild.id);
    return plan == visit.world.guilds.end() ? guild.name : In(plan->second.name, visit.player.locale);
}

std::shared_ptr<HeroForInspect> LentBy(const Visit& visit, const StoredPlayer& player) {
    const PartyMember& lent = player.guild.assistant;
    const auto* const hero = player.state.MyHeroes.Find(lent.HeroId);
    if (!hero) return HeroForInspect::GuestEmptyHero();
    const auto assistant = HeroForInspect::CreateByGuestHero(*hero, lent.SkillSetId);
    assistant->ValidateIsUsingOwnedSkillSetId(visit.world.data.Heroes.At(lent.HeroId));
    assistant->OwnerData = {player.state.GuildId.value_or(""), player.state.ObjectId, NameOf(visit, player),
                            player.state.Level};
    return assistant;
}

GuildAssistantsData Borrow(Visit& visit, const std::string& owner, const std::string& hero) {
    const StoredGuild* const guild = FindOwnGuild(visit);
    if (!guild || owner == visit.state.ObjectId || !guild->HasMember(owner)) return {};
    const StoredPlayer& neighbour = visit.Other(owner);
    const auto assistant = LentBy(visit, neighbour);
    if (assistant->Hero->IsEmpty() || assistant->Hero->HeroId != hero) return {};
    return {guild->id, owner, NameOf(visit, neighbour), neighbour.state.Level, assistant};
}

Guildship GuildshipOf(const Visit& visit, const StoredPlayer& player) {
    Guildship guild;
    guild.GuildId = player.state.GuildId.value_or("");
    if (guild.GuildId.empty()) return guild;
    const StoredMembership& membership = player.guild;
    const auto person = visit.world.people.find(player.person);
    guild.Position = membership.position;
    guild.Summary =
        person == visit.world.people.end() ? membership.summary : In(person->second.about, visit.player.locale);
    guild.Assistant = LentBy(visit, player);
    guild.DonateCoin = membership.donatedCoin;
    guild.DonateRing = membership.donatedRing;
    guild.CompletedMissions = membership.missions;
    guild.DailyAccumulatePrestige = membership.today == visit.Day() ? membership.prestigeToday : 0;
    return guild;
}

void GainPrestige(Visit& visit, int amount) {
    StoredMembership& membership = visit.player.guild;
    if (membership.today != visit.Day()) membership.prestigeToday = 0;
    membership.today = visit.Day();
    membership.prestigeToday = Sum(membership.prestigeToday, amount);
    visit.state.Prestige = Sum(visit.state.Prestige, amount);
}

void Tell(Visit& visit, const StoredGuild& guild, std::string_view key, const std::string& concerns) {
    visit.Rows().Run(
        "INSERT INTO messages SELECT ?1, COALESCE(MAX(number), 0) + 1, '', '', ?2, ?3, '', ?4 FROM messages"
        " WHERE guild = ?1",
        {guild.id, std::string(key), concerns, Engine::ToUnixSeconds(visit.now)});
}

// ---- Written guilds ------------------------------------------------------------------------------------------------

StoredPlayer Prepare(const World& world, const PersonPlan& person) {
    StoredPlayer player;
    player.person = person.id;
    PlayerState& state = player.state;
    state.ObjectId = person.id;
    state.Username = In(person.name, "en_US");
    state.Level = person.level;
    state.Prestige = person.prestige;
    state.AvatarId = person.avatar;
    state.AvatarIds = {person.avatar};
    Party& party = state.Parties.emplace_back();
    const auto know = [&](const std::string& id) {
        if (state.MyHeroes.Contains(id)) return;
        state.MyHeroes.Add(id, std::make_shared<const HeroEntity>(id, person.level, 0, 2 + person.level / 8, 0));
    };
    for (const std::string& id : person.team) {
        know(id);
        party.push_back({id, ""});
    }
    know(person.lends);
    CompletePlayer(world.data, state);
    player.guild.position = person.position;
    player.guild.assistant = {person.lends, state.MyHeroes.At(person.lends)->SkillIds[0]};
    player.guild.hasLent = true;
    player.guild.donatedCoin = person.coins;
    player.guild.missions = person.missions;
    return player;
}

void BeginGuilds(Database& database, const World& world, Engine::Ticks now) {
    constexpr std::int64_t kYear = 365 * 86400 * Engine::kTicksPerSecond;
    const auto isThere = [&](const char* find, const std::string& id) { return !database.Run(find, {id}).empty(); };
    database.Transaction([&] {
        for (const auto& [id, plan] : world.guilds) {
            if (isThere("SELECT id FROM guilds WHERE id = ?", id)) continue;
            StoredGuild guild;
            guild.id = guild.inviteCode = id;
            guild.level = plan.level;
            guild.ring = plan.rings;
            guild.founded = now - now % Engine::kTicksPerSecond - 11 * kYear;
            for (const auto& [oid, person] : world.people) {
                if (person.guild != id) continue;
                guild.members.push_back(oid);
                guild.coin += person.coins;
                guild.missions += person.missions;
                if (isThere("SELECT oid FROM players WHERE oid = ?", oid)) continue;
                StoredPlayer member = Prepare(world, person);
                member.state.GuildId = id;
                database.Run("INSERT INTO players VALUES (?, NULL, ?)", {oid, Engine::WriteJson(member)});
            }
            database.Run("INSERT INTO guilds VALUES (?, ?)", {id, Engine::WriteJson(guild)});
            std::int64_t number = 0;
            for (std::size_t line = 0; line < world.said.size(); ++line) {
                const SaidPlan& said = world.said[line];
                if (said.guild != id) continue;
                const std::int64_t sent = Engine::ToUnixSeconds(now) - said.ago * 60;
                const bool isEvent = !said.key.empty();
                database.Run("INSERT INTO messages VALUES (?, ?, ?, ?, ?, ?, '', ?)",
                             {id, ++number, isEvent ? "" : said.by, isEvent ? "" : std::to_string(line), said.key,
                              isEvent ? said.by : "", sent});
            }
        }
    });
}

std::string Legible(std::string_view text, int columns) {
    std::string legible;
    for (std::size_t at = 0; at < text.size();) {
        char32_t c = Engine::NextCodePoint(text, at);
        const utf8proc_property_t& known = *utf8proc_get_property(static_cast<utf8proc_int32_t>(c));
        if (known.category == UTF8PROC_CATEGORY_ZS || c == 0x2800) c = ' ';  // blanks of all kinds
        const bool isControl = (c < 0x20 && c != '\n') || (c >= 0x7F && c < 0xA0);
        const bool isUnseen = (c >= 0x200B && c <= 0x200F) || (c >= 0x2028 && c <= 0x202E) ||
                              (c >= 0x2060 && c <= 0x206F) || known.ignorable || c == 0xFFFD;
        if (!isControl && !isUnseen) Engine::AppendCodePoint(legible, c);
    }
    legible.erase(0, legible.find_first_not_of(" \n"));
    legible = StringExtension::Truncate(legible, columns);
    legible.erase(legible.find_last_not_of(" \n") + 1);
    return legible;
}

}  // namespace StandIn
