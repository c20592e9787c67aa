#pragma once

#include <cstdint>
#include <string>

#include "engine/data/Fields.h"

namespace Tavrin::Omber {

enum class QuestSubTitle : std::int32_t { Story = 0, Battle = 1, Challenge = 2, Activity = 3 };
const Engine::EnumTable& NamesOf(QuestSubTitle);

// How the list of quests shows what a quest drops.
enum class DisplayItemType : std::int32_t { FullItem = 0, NoneItem = 2, FirstItem = 3 };
const Engine::EnumTable& NamesOf(DisplayItemType);

// A quest as the server lists it. Only read, once it has come.
struct QuestInfo {
    std::string Id;
    std::string Name;
    int RequireLevel = 0;
    std::string RequireQuestId;  // must be won first
    std::string LevelId;
    std::string SceneId;
    std::string HeroLimitId;  // of the table of team limits; "-1": no limit
    std::string QuestPOI;     // where the region's map shows the quest
    std::string SubTitle;
    std::string Chapter;
    std::string DisplayDropItem;  // ids of items, separated by semicolons
    std::string DisplayItemTypeName;
    int RecommendLevel = 0;

    // Both follow from their texts.
    QuestSubTitle SubTitleEnum = QuestSubTitle::Battle;
    Omber::DisplayItemType DisplayItemType = Omber::DisplayItemType::FullItem;

    void Fields(Engine::FieldVisitor& v) {
        v("id", Id);
        v("name", Name);
        v("requireLevel", RequireLevel);
        v("requireQuestId", RequireQuestId);
        v("levelId", LevelId);
        v("sceneId", SceneId);
        v("heroLimitId", HeroLimitId);
        v("questLocation", QuestPOI);
        v("subTitle", SubTitle);
        v("chapter", Chapter);
        v("displayDropItem", DisplayDropItem);
        v("displayDropType", DisplayItemTypeName);
        v("recommendLevel", RecommendLevel);
    }
    // Throws when the way to show the drops is unknown.
    void OnRestored();
};

}  // namespace Tavrin::Omber
