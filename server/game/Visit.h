#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "data/backend/PlayerTotals.h"
#include "engine/data/Json.h"
#include "server/Database.h"
#include "server/game/StoredPlayer.h"
#include "server/game/World.h"

namespace StandIn {

// Nobody can hold more of anything.
inline constexpr int kMostOfAnything = 2'000'000'000;
inline int AtMost(std::int64_t count) { return static_cast<int>(std::min<std::int64_t>(count, kMostOfAnything)); }
inline int Sum(int held, int more) { return AtMost(std::int64_t{held} + more); }

// One call of one player. All that it reads and changes, of him and of others, lies in one transaction.
class Visit {
    template <class T>
    struct Loaded {
        std::string text;  // as it is stored
        T record;
    };
    Database& _database;
    std::map<std::string, Loaded<StoredPlayer>> _players;
    std::map<std::string, Loaded<StoredGuild>> _guilds;
    std::optional<Engine::Random> _dice;

public:
    Visit(Database& database, const World& world, Engine::Ticks now, std::int64_t account);

    const World& world;
    const Engine::Ticks now;     // whole seconds
    const std::int64_t account;  // at the account service
    bool isNew = false;          // the player was made by this call
    std::string revision;        // of the tables that his program has read, if it says so
    StoredPlayer& player;        // read, or made, with all that stands above it
    Tavrin::Omber::PlayerState& state;

    // Somebody else, who must exist.
    StoredPlayer& Other(const std::string& oid) { return Load(oid); }
    // Somebody whom nobody plays.
    void AddPerson(const std::string& oid, StoredPlayer person);

    // None when there is no such guild.
    StoredGuild* FindGuild(const std::string& id);
    StoredGuild& AddGuild(const std::string& id);
    void CloseGuild(std::string id);
    // All of them, the newest first.
    std::vector<StoredGuild*> Guilds();
    // What no record holds.
    Database& Rows() { return _database; }

    // In days since 1970, UTC: when one ends, whatever is daily begins again.
    std::int64_t Day() const { return DayOf(now); }
    static std::int64_t DayOf(Engine::Ticks moment);
    // The present one of a mission that comes again.
    std::int64_t PeriodOf(const MissionPlan& mission) const;
    // Begins those anew whose time has come. Each visit does so first.
    void BeginMissions();
    // The player's own chance: it goes on where it was, so that a prepared player always has the same.
    Engine::Random& Dice();
    // One more of what missions count: one of kCounted, or the wins of a quest.
    void Count(const std::string& what, int by = 1);

    // Refuses when there isn't enough.
    void Pay(Tavrin::Omber::StoreCurrency currency, int amount);
    void Take(const std::string& item, int count);
    int Owned(const std::string& item) const;
    // All that ever came, also what has been used or sold since.
    int Collected(const std::string& item) const;

    // One of the player's own heroes.
    Tavrin::Omber::HeroEntity Hero(const std::string& id) const;
    // The same in a place of a team: fighters stand in places of their colours, the first three.
    Tavrin::Omber::HeroEntity HeroAt(std::size_t place, const std::string& id) const;
    std::shared_ptr<const Tavrin::Omber::HeroEntity> Keep(Tavrin::Omber::HeroEntity hero);
    // As he comes to the player, in this rank or the one that he begins with, whichever is higher.
    Tavrin::Omber::HeroEntity NewHero(const std::string& id, int rank) const;
    // With experience, as far as the player's own level lets him grow. Answers what he has taken of it.
    int Raise(Tavrin::Omber::HeroEntity& hero, int exp);
    // To a new rank, whose skill set takes the place of the old one's wherever the hero is in a team.
    void SetRank(Tavrin::Omber::HeroEntity& hero, int rank, int subrank);

    // So many keepsakes call a hero of this rank.
    int KeepsakesFor(int rank) const { return world.data.Constants.MineralsToSummon(rank); }

    // What the player gets of these: chests are opened, and money goes where it belongs.
    Tavrin::Omber::ItemPack Give(const Items& items);
    void GiveExp(int exp);

    // Does something that has an id of its own the first time only, and always answers with what came of it then:
    // clients repeat what they had no answer to.
    template <class Result>
    Result Once(const std::string& id, Engine::FunctionRef<Result()> first) {
        if (const auto known = Booked(id)) return Engine::ReadJson<Result>(*known);
        Result result = first();
        Book(id, Engine::WriteJson(result));
        return result;
    }
    // The same for what the client has named. Without a name it is done each time.
    template <class Result>
    Result Once(const std::string& kind, const std::string& name, Engine::FunctionRef<Result()> first) {
        return name.empty() ? first() : Once<Result>(kind + "/" + name, first);
    }

    // The player's present state, for answers. Of items, those that these were among.
    void FillGems(Tavrin::Omber::Backend::GemTotals& totals) const;
    void FillTotals(Tavrin::Omber::Backend::PlayerTotals& totals, const Tavrin::Omber::ItemPack& changed) const;

    // Keeps what was changed.
    void Save();

private:
    StoredPlayer& Load(const std::string& oid);
    StoredPlayer& LoadOrMake(std::int64_t account);
    std::optional<std::string> Booked(const std::string& id);
    void Book(const std::string& id, const std::string& result);
    void GiveOne(const std::string& item, int count, Tavrin::Omber::ItemPack& got);
};

}  // namespace StandIn
