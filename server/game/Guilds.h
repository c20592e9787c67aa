#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "data/backend/GuildData.h"
#include "guild/model/GuildRecords.h"
#include "server/game/Visit.h"

// What guilds mean to all that a player does.
namespace StandIn {

using Tavrin::Omber::GUI::Guild::GuildPosition;

// The player's own; refuses when he has none.
StoredGuild& OwnGuild(Visit& visit);
// None without one.
StoredGuild* FindOwnGuild(Visit& visit);

// As the asking player reads it.
std::string NameOf(const Visit& visit, const StoredPlayer& player);
std::string NameOf(const Visit& visit, const StoredGuild& guild);

// Whom the player lends, as he is now; an empty place when nobody.
std::shared_ptr<Tavrin::Omber::HeroForInspect> LentBy(const Visit& visit, const StoredPlayer& player);
// A neighbour's hero that the player may take along, with his owner. Empty when there is no such loan (any more).
Tavrin::Omber::Backend::GuildAssistantsData Borrow(Visit& visit, const std::string& owner, const std::string& hero);

Tavrin::Omber::Backend::Guildship GuildshipOf(const Visit& visit, const StoredPlayer& player);
void GainPrestige(Visit& visit, int amount);

// Tells the chat of a guild what has happened to whom.
void Tell(Visit& visit, const StoredGuild& guild, std::string_view key, const std::string& concerns);

// Sees to it that the written guilds are there.
void BeginGuilds(Database& database, const World& world, Engine::Ticks now);
StoredPlayer Prepare(const World& world, const PersonPlan& person);

// What a player writes for others to read: without what isn't seen or turns the text around, and not too long.
std::string Legible(std::string_view text, int columns);

}  // namespace StandIn
