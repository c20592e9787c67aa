#include "server/game/World.h"

#include <set>

#include "data/vexil/DataParser.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "engine/text/Dates.h"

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
}

// What the tables don't have, or not yet, is left out.
void World::LeaveOutUnknown() {
    std::set<std::string> unknown;
    const auto isUnknown = [&](const auto& table, const std::string& id) {
        if (table.Contains(id)) return false;
        unknown.insert(id);
        return true;
    };
    const auto checkItems = [&](auto& list) {
        std::erase_if(list, [&](const auto& one) { return isUnknown(data.Items, one.item); });
    };

    std::erase_if(missions, [&](const auto& mission) { return isUnknown(data.Missions, mission.id); });
    std::erase_if(quests, [&](const auto& quest) { return isUnknown(data.Quests, quest.first); });
    for (auto& [id, quest] : quests) {
        for (auto* reward : {&quest.first, &quest.again}) {
            std::erase_if(reward->items, [&](const auto& item) { return isUnknown(data.Items, item.first); });
        }
        checkItems(quest.drops);
        checkItems(quest.chests);
    }
    for (auto& [store, shelf] : shelves) checkItems(shelf.goods);
    for (PackPlan& pack : packs) {
        std::erase_if(pack.odds, [&](auto& odds) {
            const bool isForAll = odds.heroes.empty();
            std::erase_if(odds.heroes, [&](const auto& hero) { return isUnknown(data.Heroes, hero); });
            return odds.weight < 1 || (odds.heroes.empty() && !isForAll);
        });
    }
    std::erase_if(packs, [](const PackPlan& pack) {
        if (pack.odds.empty()) Log::Warning("nobody can come out of the pack " + pack.id);
        return pack.odds.empty();
    });
    for (auto& [chest, plan] : chests) checkItems(plan.of);
    std::erase_if(people, [&](const auto& person) {
        const auto& team = person.second.team;
        return isUnknown(data.Heroes, person.second.lends) ||
               std::ranges::any_of(team, [&](const auto& hero) { return isUnknown(data.Heroes, hero); });
    });
    for (MailPlan& mail : mails) {
        if (mail.AttCount < 1 || !mail.IsItem() || !isUnknown(data.Items, mail.AttType)) continue;
        mail.AttType = "none";
        mail.AttCount = 0;
    }
    if (unknown.empty()) return;

    std::string list;
    for (const std::string& id : unknown) list += " " + id;
    Log::Warning("content/server names what the tables don't have:" + list);
}

std::string GroupOf(const std::string& reward) { return reward.substr(0, reward.rfind('_')); }

}  // namespace StandIn
