#include "server/game/World.h"

#include <algorithm>

#include "data/vexil/DataParser.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "engine/text/Dates.h"
#include "engine/text/Format.h"

namespace StandIn {

using namespace Engine;
using namespace Tavrin::Omber;

Season::Times Season::At(Ticks now) const {
    if (every == 0) return {kUnixEpoch, FromUnixSeconds(ToUnixSeconds(kLastDate))};
    constexpr std::int64_t kDay = 86400;
    const std::int64_t today = ToUnixSeconds(now) / kDay, begin = today - today % every + first;
    return {FromUnixSeconds(begin * kDay), FromUnixSeconds((begin + days) * kDay)};
}

void QuestPlan::Fields(FieldVisitor& v) {
    v("level", level);
    v("scene", scene);
    v("place", place);
    v("kind", kind);
    v("team", team);
    v("shows", shows);
    v("recommended", recommended);
    v("first", first);
    v("again", again);
    v("drops", drops);
    v("chests", chests);
}

void ShelfPlan::Fields(FieldVisitor& v) {
    v("hours", hours);
    v("places", places);
    v("medals", medals);
    v("refreshCurrency", refreshCurrency);
    v("refreshPrices", refreshPrices);
    v("goods", goods);
}

void PackPlan::Fields(FieldVisitor& v) {
    v("id", id);
    v("order", order);
    v("type", type);
    v("banner", banner);
    v("background", background);
    v("limit", limit);
    v("after", after);
    season.Fields(v);
    v("odds", odds);
}

void PersonPlan::Fields(FieldVisitor& v) {
    v("id", id);
    v("guild", guild);
    v("position", position);
    v("level", level);
    v("prestige", prestige);
    v("coins", coins);
    v("missions", missions);
    v("away", away);
    v("avatar", avatar);
    v("lends", lends);
    v("team", team);
    v("name", name);
    v("about", about);
}

const std::string& In(const Texts& texts, const std::string& locale) {
    static const std::string none;
    auto text = texts.find(locale);
    if (text == texts.end()) text = texts.find("en_US");
    return text == texts.end() ? none : text->second;
}

namespace {

template <class T>
T Read(const std::string& content, const char* name) {
    const std::string file = content + "/server/" + name + ".json";
    return ReadJson<T>(Files::Read(file), {.file = file, .strict = true, .uniqueNames = true});
}

// A banner with its pictures, one for each language.
struct BannerPlan {
    struct Text {
        std::string strip, cover;
        void Fields(FieldVisitor& v) {
            v("strip", strip);
            v("cover", cover);
        }
    };
    std::string id, actionValue, picture;  // the last for whoever draws it
    Backend::BannerAction action = {};
    int order = 0;
    OrderedMap<std::string, Text> texts;

    void Fields(FieldVisitor& v) {
        v("id", id);
        v("action", action);
        v("actionValue", actionValue);
        v("order", order);
        v("picture", picture);
        v("texts", texts);
    }
};

std::vector<Backend::BannerData> Banners(const std::string& content, const std::string& address) {
    std::vector<Backend::BannerData> banners;
    for (const BannerPlan& plan : Read<std::vector<BannerPlan>>(content, "banners")) {
        Backend::BannerData& banner = banners.emplace_back();
        banner.action = plan.action;
        banner.actionValue = plan.actionValue;
        banner.order = plan.order;
        banner.endTime = Season().At(0).end;
        for (const auto& [locale, text] : plan.texts) {
            const std::string picture = address + "/content/banners/" + plan.id + "_" + locale;
            banner.bannerURLs.Add(locale, {picture + ".png", picture + "_cover.png"});
        }
    }
    return banners;
}

constexpr int kHoursADay = 24;  // a shelf's clock has no days

bool Holds(const auto& list, std::string_view what, auto... member) {
    return std::ranges::find(list, what, member...) != std::ranges::end(list);
}

auto ParseTables(const std::string& tables) {
    try {
        return Tavrin::Vexil::DataParser::Static<GameDataRaw>(tables);
    } catch (const Engine::Exception& fault) {
        throw Engine::Exception(std::string("tables/gamedata.msgpack is damaged, pack it anew: ") + fault.what());
    }
}

}  // namespace

World::World(const std::string& content, const std::string& packed, const std::string& address)
    : content(content),
      levels(packed + "/levels"),
      tables(Files::Read(packed + "/tables/gamedata.msgpack")),
      data(ParseTables(tables), 0),
      quests(Read<decltype(quests)>(content, "quests")),
      missions(Read<decltype(missions)>(content, "missions")),
      mails(Read<decltype(mails)>(content, "mails")),
      banners(Banners(content, address)),
      shelves(Read<decltype(shelves)>(content, "shelves")),
      packs(Read<decltype(packs)>(content, "summons")),
      events(Read<decltype(events)>(content, "events")),
      chests(Read<decltype(chests)>(content, "chests")) {
    const auto written = Read<GuildsPlan>(content, "guilds");
    for (const GuildPlan& guild : written.guilds) guilds.emplace(guild.id, guild);
    for (const PersonPlan& person : written.people) people.emplace(person.id, person);
    said = written.said;
    LeaveOutUnknown();
    CheckLinks();
    for (const std::string& fault : faults) Log::Warning(fault);
}

void World::Fault(std::string_view place, std::string_view text) {
    faults.push_back(Format("server/{0}: {1}", place, text));
}

// What the tables don't have, or not yet.
void World::LeaveOutUnknown() {
    const auto lacks = [&](const auto& table, const char* kind, const std::string& id, const std::string& place) {
        if (table.Contains(id)) return false;
        Fault(place, Format("there is no {0} \"{1}\"", kind, id));
        return true;
    };
    const auto checkItems = [&](auto& list, const std::string& place) {
        std::erase_if(list, [&](const auto& one) { return lacks(data.Items, "item", one.item, place); });
    };

    std::erase_if(missions, [&](const auto& one) { return lacks(data.Missions, "mission", one.id, "missions.json"); });
    std::erase_if(quests, [&](const auto& one) { return lacks(data.Quests, "quest", one.first, "quests.json"); });
    for (auto& [id, quest] : quests) {
        const std::string place = "quests.json: " + id;
        for (auto* reward : {&quest.first, &quest.again}) {
            std::erase_if(reward->items,
                          [&](const auto& item) { return lacks(data.Items, "item", item.first, place); });
        }
        checkItems(quest.drops, place);
        checkItems(quest.chests, place);
    }
    for (auto& [store, shelf] : shelves) {
        const std::string place = "shelves.json: " + store;
        checkItems(shelf.goods, place);
        std::erase_if(shelf.goods, [](const ShelfPlan::Good& good) { return good.weight < 1; });
        const int hours = std::clamp(shelf.hours, 1, kHoursADay);
        if (shelf.hours != hours) Fault(place, Format("its goods stay for {0} hours, not 1 to 24", shelf.hours));
        shelf.hours = hours;
    }
    for (PackPlan& pack : packs) {
        const std::string place = "summons.json: pack " + pack.id;
        std::erase_if(pack.odds, [&](auto& odds) {
            const bool isForAll = odds.heroes.empty();
            std::erase_if(odds.heroes, [&](const auto& hero) { return lacks(data.Heroes, "hero", hero, place); });
            return odds.weight < 1 || (odds.heroes.empty() && !isForAll);
        });
        if (pack.odds.empty()) Fault(place, "nobody can come");
    }
    std::erase_if(packs, [](const PackPlan& pack) { return pack.odds.empty(); });
    for (auto& [chest, plan] : chests) {
        const std::string place = "chests.json: " + chest;
        checkItems(plan.of, place);
        // It could hold itself, and nobody would get to the end of it.
        const auto isChest = [&](const Chance& inside) { return chests.contains(inside.item); };
        if (std::erase_if(plan.of, isChest) > 0) Fault(place, "no chest holds another");
        std::erase_if(plan.of, [](const Chance& inside) { return inside.weight < 1; });
        if (plan.of.empty() || plan.picks < 1) Fault(place, "nothing is in it");
    }
    std::erase_if(guilds, [&](const auto& guild) {
        if (data.GuildLevels.Contains(guild.second.level)) return false;
        Fault("guilds.json: " + guild.first, Format("no guild has level {0}", guild.second.level));
        return true;
    });
    std::erase_if(people, [&](const auto& person) {
        const std::string place = "guilds.json: " + person.first;
        const auto& team = person.second.team;
        return lacks(data.Heroes, "hero", person.second.lends, place) ||
               std::ranges::any_of(team, [&](const auto& hero) { return lacks(data.Heroes, "hero", hero, place); });
    });
    for (MailPlan& mail : mails) {
        if (mail.AttCount < 1 || !mail.IsItem() ||
            !lacks(data.Items, "item", mail.AttType, "mails.json: " + mail.MsgId)) {
            continue;
        }
        mail.AttType = "none";
        mail.AttCount = 0;
    }
}

// What would be missed only once somebody plays as far as that.
void World::CheckLinks() {
    const auto needQuest = [&](const std::string& quest, const std::string& place) {
        if (!quest.empty() && !quests.contains(quest)) Fault(place, "there is no quest \"" + quest + "\"");
    };
    for (const auto& [id, row] : data.Quests) {
        if (!quests.contains(id)) Fault("quests.json", "the quest " + id + " of the tables is missing");
    }
    for (const auto& [id, quest] : quests) {
        const std::string place = "quests.json: " + id;
        if (Files::FolderExists(levels) && !Files::Exists(levels + "/" + quest.level + ".json")) {
            Fault(place, "no story has the level \"" + quest.level + "\"");
        }
        if (quest.team != GameData::NO_LIMIT_TABLE_ID && !data.TeamLimits.Contains(quest.team)) {
            Fault(place, "there is no team limit \"" + quest.team + "\"");
        }
    }
    for (const auto& [id, row] : data.Missions) {
        if (!Holds(missions, id, &MissionPlan::id)) {
            Fault("missions.json", "the mission " + id + " of the tables is missing");
        }
    }
    const auto isCounted = [&](const std::string& what) {
        return Holds(kCounted, what) ||
               std::ranges::any_of(quests, [&](const auto& quest) { return QuestAsCounted(quest.first) == what; });
    };
    for (const MissionPlan& mission : missions) {
        const std::string place = "missions.json: " + mission.id;
        if (!isCounted(mission.counts)) {
            std::string all;
            for (const std::string_view one : kCounted) all += std::string(one) + ", ";
            Fault(place, Format("nobody counts \"{0}\", only {1}and the wins of a quest, like quest1004",
                                mission.counts, all));
        }
        if (!mission.after.empty() && !Holds(missions, mission.after, &MissionPlan::id)) {
            Fault(place, "there is no mission \"" + mission.after + "\"");
        }
        needQuest(mission.quest, place);
    }
    for (const PackPlan& pack : packs) needQuest(pack.after, "summons.json: pack " + pack.id);
    for (const auto& [id, item] : data.Items) {
        if (item.Category == ItemCategory::Treasure && !chests.contains(id)) {
            Fault("chests.json", "the chest " + id + " of the tables is missing");
        }
    }
    const auto hasGroup = [&](const std::string& group) {
        return std::ranges::any_of(data.RewardGroups,
                                   [&](const auto& reward) { return GroupOf(reward.first) == group; });
    };
    for (const EventPlan& event : events) {
        const bool isThere = event.category == "Chapter"       ? data.Chapters.Contains(event.value)
                             : event.category == "RewardGroup" ? hasGroup(event.value)
                             : event.category == "Store"       ? shelves.contains(event.value)
                                                               : false;
        if (!isThere) Fault("events.json", Format("there is no {0} \"{1}\"", event.category, event.value));
    }
    for (const Backend::BannerData& banner : banners) {
        const std::string& to = banner.actionValue;
        if ((banner.action == Backend::BannerAction::Chapter && !data.Chapters.Contains(to)) ||
            (banner.action == Backend::BannerAction::Gashapon && !Holds(packs, to, &PackPlan::id))) {
            Fault(Format("banners.json: order {0}", banner.order), "leads nowhere: \"" + to + "\"");
        }
    }
}

std::string GroupOf(const std::string& reward) { return reward.substr(0, reward.rfind('_')); }

}  // namespace StandIn
