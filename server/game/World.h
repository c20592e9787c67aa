#pragma once

// What the game server knows before anybody plays: the game's tables, and content/server, where authors write what only
// a server has to know. content/server/README.md tells them how.

#include <map>
#include <string>
#include <vector>

#include "data/backend/EventData.h"
#include "data/backend/Mail.h"
#include "data/design/GameData.h"
#include "data/player/GashaponPackInfo.h"
#include "data/player/StoreEntity.h"
#include "engine/core/Clock.h"
#include "engine/math/Random.h"

namespace StandIn {

// Something that is open now and then: from a day of each period on, for some days. Without a period it always is.
struct Season {
    int every = 0, first = 0, days = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("every", every);
        v("first", first);
        v("days", days);
    }

    struct Times {
        Engine::Ticks begin, end;
        bool Has(Engine::Ticks moment) const { return moment >= begin && moment < end; }
    };
    // Of the present period, whether it is open or not.
    Times At(Engine::Ticks now) const;
};

// One of several things; twice the weight comes twice as often.
struct Chance {
    std::string item;
    int count = 1;
    int weight = 1;

    void Fields(Engine::FieldVisitor& v) {
        v("item", item);
        v("count", count);
        v("weight", weight);
    }
};

template <class T>
const T& Pick(Engine::Random& dice, const std::vector<T>& from) {
    int all = 0;
    for (const T& one : from) all += one.weight;
    int at = dice.Range(0, all);
    for (const T& one : from) {
        if (at < one.weight) return one;
        at -= one.weight;
    }
    throw Engine::Exception("there is nothing to pick from");
}

using Items = std::map<std::string, int>;  // how many of each; money is written as the items 1001 to 1005

struct QuestPlan {
    struct Reward {
        int exp = 0, heroExp = 0;
        Items items;
        void Fields(Engine::FieldVisitor& v) {
            v("exp", exp);
            v("heroExp", heroExp);
            v("items", items);
        }
    };
    struct Drop {
        std::string item;
        int count = 1;
        int percent = 100;
        void Fields(Engine::FieldVisitor& v) {
            v("item", item);
            v("count", count);
            v("percent", percent);
        }
    };

    std::string level, place, kind, team = "-1";
    std::string scene;                // where the road is; without one it is called like the level
    std::string shows = "firstItem";  // how the list of quests shows what it brings
    int recommended = 1;
    Reward first, again;
    std::vector<Drop> drops;     // each time
    std::vector<Chance> chests;  // waiting by the road, one each

    void Fields(Engine::FieldVisitor& v);
};

// What a mission can count: what the player has done, and what he is. The wins of each quest are counted besides.
inline constexpr std::string_view kCounted[] = {
    "chaptersWon",  "chestsOpened", "coinsGiven",      "guildItemsBought",       "heroLevelsGained",
    "heroRank",     "heroRankUps",  "heroesAtLevel10", "heroesAtLevel5",         "heroesCalled",
    "heroesOwned",  "itemsBought",  "itemsSold",       "keepsakesGained",        "lettersRead",
    "messagesSent", "playerLevel",  "questsWon",       "questsWonWithGuildHero", "trialsWon"};
inline std::string QuestAsCounted(const std::string& quest) { return "quest" + quest; }

struct MissionPlan {
    std::string id, category, counts;
    int target = 0;
    int days = 0;              // a new chance so often; 0: only one
    int level = 0;             // that the guild and the player's prestige need
    std::string after, quest;  // comes when the reward of that mission was taken, and that quest won

    void Fields(Engine::FieldVisitor& v) {
        v("id", id);
        v("category", category);
        v("counts", counts);
        v("target", target);
        v("days", days);
        v("level", level);
        v("after", after);
        v("quest", quest);
    }
};

struct MailPlan : Tavrin::Omber::Backend::Mail {
    int day = 0;        // of the player's life in the game
    bool card = false;  // comes each day of a month card instead

    void Fields(Engine::FieldVisitor& v) {
        v("day", day);
        v("card", card);
        Mail::Fields(v);
    }
};

struct ShelfPlan {
    struct Good {
        std::string item;
        int count = 1;
        Tavrin::Omber::StoreCurrency currency = {};
        int price = 0;
        int weight = 1;
        void Fields(Engine::FieldVisitor& v) {
            v("item", item);
            v("count", count);
            v("currency", currency);
            v("price", price);
            v("weight", weight);
        }
    };
    int hours = 24;  // then everything is new
    int places = 0;
    bool medals = false;  // are what it takes, and a guild
    Tavrin::Omber::StoreCurrency refreshCurrency = {};
    std::vector<int> refreshPrices;  // of the first, the second ... in one period, as ItemStorePresenter shows them
    std::vector<Good> goods;

    void Fields(Engine::FieldVisitor& v);
};

struct PackPlan {
    struct Odds {
        int rank = 0;
        int weight = 0;
        std::vector<std::string> heroes;  // all alike; without any, every hero that the game has
        void Fields(Engine::FieldVisitor& v) {
            v("rank", rank);
            v("weight", weight);
            v("heroes", heroes);
        }
    };
    std::string id, banner, background;
    int order = 0;
    Tavrin::Omber::GashaponPackType type = {};
    int limit = 0;      // rolls; 0: as many as one likes
    std::string after;  // the quest that opens it
    Season season;
    std::vector<Odds> odds;

    void Fields(Engine::FieldVisitor& v);
};

struct EventPlan {
    std::string category, value;
    Season season;

    void Fields(Engine::FieldVisitor& v) {
        v("category", category);
        v("value", value);
        season.Fields(v);
    }
};

// A text in every language, by its code.
using Texts = std::map<std::string, std::string>;
const std::string& In(const Texts& texts, const std::string& locale);

// Guilds that were there before any player.
struct GuildPlan {
    std::string id;
    int level = 1, rings = 0;
    bool full = false;  // has no chair left, whatever its level
    Texts name, motto;

    void Fields(Engine::FieldVisitor& v) {
        v("id", id);
        v("level", level);
        v("rings", rings);
        v("full", full);
        v("name", name);
        v("motto", motto);
    }
};

// Somebody who isn't played. Without a guild he applies to each that a player founds.
struct PersonPlan {
    std::string id, guild;
    int position = 1;  // 99 helps to lead, 100 leads
    int level = 1, prestige = 0, coins = 0, missions = 0;
    int away = 0;  // minutes since he was last seen
    std::string avatar, lends;
    std::vector<std::string> team;  // in their places
    Texts name, about;

    void Fields(Engine::FieldVisitor& v);
};

// What was said in a guild before any player came, or has happened there.
struct SaidPlan {
    std::string guild, by, key;
    int ago = 0;  // minutes
    Texts text;

    void Fields(Engine::FieldVisitor& v) {
        v("guild", guild);
        v("by", by);
        v("key", key);
        v("ago", ago);
        v("text", text);
    }
};

struct GuildsPlan {
    std::vector<GuildPlan> guilds;
    std::vector<PersonPlan> people;
    std::vector<SaidPlan> said;

    void Fields(Engine::FieldVisitor& v) {
        v("guilds", guilds);
        v("people", people);
        v("said", said);
    }
};

struct ChestPlan {
    int picks = 1;
    std::vector<Chance> of;

    void Fields(Engine::FieldVisitor& v) {
        v("picks", picks);
        v("of", of);
    }
};

struct World {
    // Throws when a file is missing or broken.
    World(const std::string& content, const std::string& packed, const std::string& address);

    std::string content;  // the folder
    std::string levels;   // and that of the levels, as they were packed
    std::string tables;   // as they were packed
    Tavrin::Omber::GameData data;

    std::map<std::string, QuestPlan> quests;
    std::vector<MissionPlan> missions;
    std::vector<MailPlan> mails;
    std::vector<Tavrin::Omber::Backend::BannerData> banners;
    std::map<std::string, ShelfPlan> shelves;  // by store
    std::vector<PackPlan> packs;
    std::vector<EventPlan> events;
    std::map<std::string, ChestPlan> chests;  // by item
    std::map<std::string, GuildPlan> guilds;
    std::map<std::string, PersonPlan> people;
    std::vector<SaidPlan> said;

    std::vector<std::string>
        faults;  // what leads nowhere, with its place; as far as the tables lack it, it is left out

private:
    void Fault(std::string_view place, std::string_view text);
    void LeaveOutUnknown();
    void CheckLinks();
};

// Rewards of one group are called like it, with a number: "hours_1".
std::string GroupOf(const std::string& reward);

}  // namespace StandIn
