#pragma once

#include <string>

#include "data/design/Enums.h"

namespace Tavrin::Omber {

// A chapter as it was designed.
struct ChapterData {
    std::string Id;
    ChapterCategory Category = ChapterCategory::Main;
    std::string Name;
    std::string Title;
    std::string RequireQuestId;  // must have been won before the chapter is listed; empty: none
    int Region = 0;
    bool Enable = false;  // open without a timed event
    bool IsLock = false;
    int Order = 0;
    int DailyCount = 0;  // negative: as often as one likes
    std::string MainImage;
    std::string RewardGroupId;

    void Fields(Engine::FieldVisitor& v) {
        v("id", Id);
        v("category", Category);
        v("name", Name);
        v("title", Title);
        v("requireQuestId", RequireQuestId);
        v("region", Region);
        v("enable", Enable);
        v("isLock", IsLock);
        v("order", Order);
        v("dailyCount", DailyCount);
        v("mainImage", MainImage);
        v("rewardGroupId", RewardGroupId);
    }
};

}  // namespace Tavrin::Omber
