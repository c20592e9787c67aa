/*
 * Describes two questions to the server and their answers: what is open in a category, and which
 * banners to show. Each question names its answer in its route, and each record ties its fields to
 * the keys that travel. Times pass through UnixTimeToDateTimeConverter on their way to and from
 * Ticks.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/backend/Call.h"
#include "data/player/UnixTimeToDateTimeConverter.h"
#include "engine/core/Clock.h"
#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber::Backend {

// Something that is open for a time, such as a chapter.
struct EventData {
    std::string Category;
    std::string EffectValue;  // what is open
    Engine::Ticks BeginTime = 0;
    Engine::Ticks EndTime = 0;
    int DailyCount = 0;  // how often it was played today

    void Fields(Engine::FieldVisitor& v) {
        v("category", Category);
        v("effectValue", EffectValue);
        v({"beginTime", UnixTimeToDateTimeConverter()}, BeginTime);
        v({"endTime", UnixTimeToDateTimeConverter()}, EndTime);
        v("dailyCount", DailyCount);
    }
};

struct EventDataList {
    std::vector<EventData> EventList;

    void Fields(Engine::FieldVisitor& v) { v("events", EventList); }
};

// Has no flags, so it is posted, in a hurry, and carries the revision of the tables.
struct GetEventList {
    static constexpr Route<EventDataList> route = {"/p/events"};
    std::string category;
    void Fields(Engine::FieldVisitor& v) { v("category", category); }
};

// What a tap on a banner does.
enum class BannerAction : std::int32_t { Chapter = 0, Gashapon = 1, GemStore = 2, Store = 3, WWW = 4, Display = 5 };
// Declared beside the enumeration, so that a call with a BannerAction finds it by the namespace of
// its argument. The names are in EnumNames.cpp.
const Engine::EnumTable& NamesOf(BannerAction);

struct BannerURL {
    std::string banner;
    std::string cover;

    void Fields(Engine::FieldVisitor& v) {
        v("banner", banner);
        v("cover", cover);
    }
};

struct BannerData {
    BannerAction action = BannerAction::Chapter;
    std::string actionValue;
    // Alone decides the comparison below: two banners with the same order rank equally, whatever
    // else they hold.
    int order = 0;
    Engine::Ticks endTime = 0;
    Engine::OrderedMap<std::string, BannerURL> bannerURLs;  // by language

    void Fields(Engine::FieldVisitor& v) {
        v("action", action);
        v("actionValue", actionValue);
        v("order", order);
        v({"endTime", UnixTimeToDateTimeConverter()}, endTime);
        v("bannerUrls", bannerURLs);
    }
    // Sorted banners begin with the smallest order.
    friend auto operator<=>(const BannerData& a, const BannerData& b) { return a.order <=> b.order; }
};

struct BannerDataList {
    std::vector<BannerData> BannerList;

    void Fields(Engine::FieldVisitor& v) { v("banners", BannerList); }
};

// Sends no fields of its own, hence no Fields method.
struct GetBannerList {
    static constexpr Route<BannerDataList> route = {"/p/banners", kGet};
};

}  // namespace Tavrin::Omber::Backend
