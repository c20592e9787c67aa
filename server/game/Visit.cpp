#include "server/game/Visit.h"

#include "data/design/HeroLimit.h"
#include "data/player/PreparedPlayer.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/io/Files.h"
#include "engine/text/Dates.h"
#include "server/Routes.h"

namespace StandIn {

using namespace Engine;
using namespace Tavrin::Omber;

namespace {

constexpr int kSecondsADay = 86400;

// Money as an item, for rewards.
struct MoneyRow {
    std::string_view item;
    int PlayerState::* amount;
};
constexpr MoneyRow kMoney[] = {{"1001", &PlayerState::Coin},
                               {"1002", &PlayerState::Ring},
                               {"1003", &PlayerState::SystemGem},
                               {"1004", &PlayerState::Soul},
                               {"1005", &PlayerState::Medal}};

bool Has(const std::vector<std::string>& list, const std::string& text) {
    return std::ranges::find(list, text) != list.end();
}

}  // namespace

Visit::Visit(Database& database, const World& world, Ticks now, std::int64_t account)
    : _database(database), world(world), now(now), account(account), player(LoadOrMake(account)), state(player.state) {
    BeginMissions();
    constexpr Ticks kMinute = 60 * kTicksPerSecond;
    if (now - player.seen >= kMinute) player.seen = now;
}

Random& Visit::Dice() {
    if (!_dice) {
        _dice.emplace(player.dice);
        player.dice = static_cast<std::uint32_t>(_dice->Next());
    }
    return *_dice;
}

StoredPlayer& Visit::Load(const std::string& oid) {
    if (const auto known = _players.find(oid); known != _players.end()) return known->second.record;
    const auto rows = _database.Run("SELECT state FROM players WHERE oid = ?", {oid});
    if (rows.empty()) throw Refusal("MEMBER_NOT_FOUND", "nobody is called " + oid);
    auto& loaded = _players[oid];
    loaded.text = rows[0][0];
    ReadJson(loaded.text, loaded.record);
    return loaded.record;
}

void Visit::AddPerson(const std::string& oid, StoredPlayer person) {
    _database.Run("INSERT INTO players VALUES (?, NULL, '')", {oid});
    person.state.ObjectId = oid;
    _players[oid].record = std::move(person);
}

StoredGuild* Visit::FindGuild(const std::string& id) {
    if (const auto known = _guilds.find(id); known != _guilds.end()) return &known->second.record;
    const auto rows = _database.Run("SELECT state FROM guilds WHERE id = ?", {id});
    if (rows.empty()) return nullptr;
    auto& loaded = _guilds[id];
    loaded.text = rows[0][0];
    ReadJson(loaded.text, loaded.record);
    return &loaded.record;
}

StoredGuild& Visit::AddGuild(const std::string& id) {
    _database.Run("INSERT INTO guilds VALUES (?, '')", {id});
    StoredGuild& guild = _guilds[id].record;
    guild.id = id;
    guild.founded = now;
    return guild;
}

void Visit::CloseGuild(std::string id) {
    _guilds.erase(id);
    _database.Run("DELETE FROM guilds WHERE id = ?", {id});
    _database.Run("DELETE FROM messages WHERE guild = ?", {id});
}

std::vector<StoredGuild*> Visit::Guilds() {
    std::vector<StoredGuild*> guilds;
    for (const auto& row : _database.Run("SELECT id FROM guilds ORDER BY rowid DESC")) {
        guilds.push_back(FindGuild(row[0]));
    }
    return guilds;
}

StoredPlayer& Visit::LoadOrMake(std::int64_t account) {
    const auto known = _database.Run("SELECT oid FROM players WHERE account = ?", {account});
    if (!known.empty()) return Load(known[0][0]);

    const auto prepared =
        _database.Run("SELECT name FROM credentials WHERE kind = 'prepared' AND account = ?", {account});
    const std::string file =
        world.content + "/server/players/" + (prepared.empty() ? std::string("new") : prepared[0][0]) + ".json";
    const std::string oid = ToHex(RandomBytes(12));
    isNew = true;
    StoredPlayer& made = _players[oid].record;
    ReadJson(Files::Read(file), made, {.file = file, .strict = true});
    made.state.ObjectId = oid;
    CompletePlayer(world.data, made.state);
    made.made = now - made.days * kSecondsADay * kTicksPerSecond;
    if (made.dice == 0) made.dice = static_cast<std::uint32_t>(std::stoul(oid.substr(0, 7), nullptr, 16));
    _database.Run("INSERT INTO players VALUES (?, ?, '')", {oid, account});
    if (StoredGuild* const guild = FindGuild(made.state.GuildId.value_or(""))) {
        // One who leads does so in the place of the written leader.
        for (const std::string& other : guild->members) {
            int& position = Other(other).guild.position;
            if (position == made.guild.position && position > 1) position = 1;
        }
        guild->members.push_back(oid);
    }
    return made;
}

void Visit::Save() {
    const auto save = [&](auto& records, const char* update) {
        for (auto& [id, loaded] : records) {
            std::string text = WriteJson(loaded.record);
            if (text != loaded.text) _database.Run(update, {std::move(text), id});
        }
    };
    save(_players, "UPDATE players SET state = ? WHERE oid = ?");
    save(_guilds, "UPDATE guilds SET state = ? WHERE id = ?");
}

std::optional<std::string> Visit::Booked(const std::string& id) {
    const auto rows = _database.Run("SELECT result FROM booked WHERE oid = ? AND id = ?", {state.ObjectId, id});
    return rows.empty() ? std::nullopt : std::optional(rows[0][0]);
}

void Visit::Book(const std::string& id, const std::string& result) {
    _database.Run("INSERT INTO booked VALUES (?, ?, ?)", {state.ObjectId, id, result});
}

std::int64_t Visit::DayOf(Ticks moment) { return ToUnixSeconds(moment) / kSecondsADay; }

std::int64_t Visit::PeriodOf(const MissionPlan& mission) const { return Day() / mission.days + 1; }

// A mission that comes again counts from where its period found the player. Whatever he has reached waits until he
// takes its reward.
void Visit::BeginMissions() {
    for (const MissionPlan& mission : world.missions) {
        if (mission.days == 0) continue;
        auto& record = player.missions[mission.id];
        const int count = player.counts[mission.counts];
        const bool waits = record.period > 0 && !record.done && count - record.from >= mission.target;
        if (record.period != PeriodOf(mission) && !waits) record = {count, PeriodOf(mission), record.paid, false};
    }
}

void Visit::Count(const std::string& what, int by) {
    int& count = player.counts[what];
    count = Sum(count, by);
}

// ---- Things and money ----------------------------------------------------------------------------------------------

int Visit::Owned(const std::string& item) const {
    const ItemEntity* owned = state.OwnedItems.Find(item);
    return owned ? owned->ItemCount : 0;
}

void Visit::Take(const std::string& item, int count) {
    if (count < 0 || Owned(item) < count) throw Refusal("INSUFFICIENT_CURRENCY", "not enough of " + item);
    state.OwnedItems.Set(item, ItemEntity(item, Owned(item) - count));
    int& taken = player.taken[item];
    taken = Sum(taken, count);
}

int Visit::Collected(const std::string& item) const {
    const auto taken = player.taken.find(item);
    return Sum(Owned(item), taken == player.taken.end() ? 0 : taken->second);
}

void Visit::Pay(StoreCurrency currency, int amount) {
    const auto pay = [&](int& purse, const char* shortage) {
        if (amount < 0 || purse < amount) throw Refusal(shortage);
        purse -= amount;
    };
    switch (currency) {
        case StoreCurrency::Coin: return pay(state.Coin, "INSUFFICIENT_COIN");
        case StoreCurrency::Ring: return pay(state.Ring, "INSUFFICIENT_RING");
        case StoreCurrency::Soul: return pay(state.Soul, "INSUFFICIENT_CURRENCY");
        case StoreCurrency::Gem: {
            pay(state.Gem, "INSUFFICIENT_GEM");
            const int given = std::min(state.SystemGem, amount);  // bought ones go last
            state.SystemGem -= given;
            state.PurchasedGem -= amount - given;
            return;
        }
    }
    throw Refusal("INVALID_ARGUMENT", "there is no such money");
}

ItemPack Visit::Give(const Items& items) {
    ItemPack got;
    for (const auto& [item, count] : items) GiveOne(item, count, got);
    return got;
}

void Visit::GiveOne(const std::string& item, int count, ItemPack& got) {
    const ItemData& data = world.data.Items.At(item);
    if (data.Category == ItemCategory::Treasure) {
        const ChestPlan& chest = world.chests.at(item);
        for (int i = 0; i < count * chest.picks; ++i) {
            const Chance& inside = Pick(Dice(), chest.of);
            GiveOne(inside.item, inside.count, got);
        }
        return;
    }

    const auto money = std::ranges::find(kMoney, item, &MoneyRow::item);
    if (money != std::end(kMoney)) {
        int& purse = state.*money->amount;
        purse = Sum(purse, count);
        state.Gem = Sum(state.SystemGem, state.PurchasedGem);
    } else if (data.Category == ItemCategory::PlayerExp) {
        GiveExp(data.EffectValue * count);
    } else if (data.Category == ItemCategory::Avatar) {
        const std::string avatar = std::to_string(data.EffectValue);
        if (!Has(state.AvatarIds, avatar)) state.AvatarIds.push_back(avatar);
    } else {
        state.OwnedItems.Set(item, ItemEntity(item, Sum(Owned(item), count)));
        if (data.Category == ItemCategory::Mineral) Count("keepsakesGained", count);
    }
    if (ItemEntity* known = got.Find(item)) {
        known->ItemCount = Sum(known->ItemCount, count);
    } else {
        got.Add(item, ItemEntity(item, count));
    }
}

void Visit::GiveExp(int exp) {
    const auto& table = world.data.ExpOfLevel;
    state.Exp = std::min(Sum(state.Exp, exp), table.At(GameData::MAX_PLAYER_LEVEL));
    while (state.Level < GameData::MAX_PLAYER_LEVEL && state.Exp >= table.At(state.Level + 1)) ++state.Level;
}

void Visit::FillGems(Backend::GemTotals& totals) const {
    totals.Gem = state.Gem;
    totals.SystemGem = state.SystemGem;
    totals.PurchasedGem = state.PurchasedGem;
}

void Visit::FillTotals(Backend::PlayerTotals& totals, const ItemPack& changed) const {
    FillGems(totals);
    totals.Coin = state.Coin;
    totals.Ring = state.Ring;
    totals.Soul = state.Soul;
    totals.Medal = state.Medal;
    totals.Level = state.Level;
    totals.Exp = state.Exp;
    totals.Items.emplace();
    for (const auto& [id, item] : changed) {
        if (const ItemEntity* owned = state.OwnedItems.Find(id)) totals.Items->Add(id, *owned);
    }
}

// ---- Heroes --------------------------------------------------------------------------------------------------------

HeroEntity Visit::Hero(const std::string& id) const {
    const auto* hero = state.MyHeroes.Find(id);
    if (!hero) throw Refusal("INVALID_ARGUMENT", "the player has no hero " + id);
    return **hero;
}

HeroEntity Visit::HeroAt(std::size_t place, const std::string& id) const {
    HeroEntity hero = Hero(id);
    if (place < std::size(kFighterColours) && !(world.data.Heroes.At(id).*kFighterColours[place])) {
        throw Refusal("INVALID_ARGUMENT", id + " stands in the wrong place");
    }
    return hero;
}

std::shared_ptr<const HeroEntity> Visit::Keep(HeroEntity hero) {
    return state.MyHeroes.Set(hero.HeroId, std::make_shared<const HeroEntity>(hero));
}

HeroEntity Visit::NewHero(const std::string& id, int rank) const {
    const HeroData& data = world.data.Heroes.At(id);
    HeroEntity hero(id, 1, 0, std::max(rank, data.InitRank), 0);
    hero.SkillIds = SkillSetsAt(data, hero.Rank);
    return hero;
}

int Visit::Raise(HeroEntity& hero, int exp) {
    const auto& levels = world.data.Heroes.At(hero.HeroId).Levels;
    // Up to the last point before a level that the player hasn't reached himself.
    const int most =
        state.Level < HeroData::MAX_LEVEL ? levels.At(state.Level + 1).Exp - 1 : levels.At(HeroData::MAX_LEVEL).Exp;
    const int taken = std::clamp(most - hero.Exp, 0, exp);
    hero.Exp += taken;
    while (hero.Level < HeroData::MAX_LEVEL && hero.Exp >= levels.At(hero.Level + 1).Exp) {
        ++hero.Level;
        Count("heroLevelsGained");
    }
    return taken;
}

void Visit::SetRank(HeroEntity& hero, int rank, int subrank) {
    const HeroData& data = world.data.Heroes.At(hero.HeroId);
    const std::string old = data.DefaultSkillForRank.At(hero.Rank), now = data.DefaultSkillForRank.At(rank);
    hero.Rank = rank;
    hero.Subrank = subrank;
    if (const std::string& avatar = data.Ranks.At(rank).At(subrank).AvatarId;
        !avatar.empty() && !Has(state.AvatarIds, avatar)) {
        state.AvatarIds.push_back(avatar);
    }
    if (old == now) return;
    std::erase(hero.SkillIds, now);
    std::ranges::replace(hero.SkillIds, old, now);
    for (const std::string& set : SkillSetsAt(data, rank)) {
        if (!Has(hero.SkillIds, set)) hero.SkillIds.push_back(set);
    }
    for (Party& party : state.Parties) {
        for (PartyMember& member : party) {
            if (member.HeroId == hero.HeroId && member.SkillSetId == old) member.SkillSetId = now;
        }
    }
}

}  // namespace StandIn
