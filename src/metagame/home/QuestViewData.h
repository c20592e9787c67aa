#pragma once

#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "data/design/GameData.h"
#include "data/player/QuestInfo.h"
#include "engine/core/Clock.h"
#include "ui/shell/ItemFigure.h"

namespace Tavrin::Omber {
class IPlayer;
}

namespace Tavrin::Omber::GUI {

// A quest on the wheel, without the things that it gives.
struct QuestViewData {
    std::string Id;
    std::string QuestNameKey;  // a term
    int RecommendLevel = 0;
    QuestSubTitle SubTitle = QuestSubTitle::Battle;
    bool IsLowerThanRecommendLevel = false;  // so far that the player is warned

    QuestViewData(const QuestInfo& quest, const IPlayer& player);

    // The quest's own, but what is only found once is no longer shown once it was.
    static DisplayItemType GetDisplayItemType(const QuestInfo& quest, const IPlayer& player);
};

struct FullItemQuestViewData {
    using ItemTable = decltype(GameData::Items);

    QuestViewData QuestTitle;
    std::vector<ItemFigureViewData> DropItems;

    FullItemQuestViewData(const QuestInfo& quest, const IPlayer& player, const ItemTable& items);

    // Of a text such as "101;-1;102", in which -1 is nothing. Things that nobody knows are left out.
    static std::vector<ItemFigureViewData> ExtractDropItems(std::string_view itemStr, const ItemTable& items);
};

// It gives something once a day.
struct DailyItemQuestViewData {
    QuestViewData QuestTitle;
    std::vector<ItemFigureViewData> DropItems;
    int SecondsToRefreshReward = 0;  // 0: today's is still to be had

    // What the whole chapter waits for, and when that is asked.
    DailyItemQuestViewData(const QuestInfo& quest, const IPlayer& player, int secondsToRefreshReward,
                           const FullItemQuestViewData::ItemTable& items, Engine::Ticks utcNow);
};

using QuestListElementViewData = std::variant<QuestViewData, FullItemQuestViewData, DailyItemQuestViewData>;

}  // namespace Tavrin::Omber::GUI
