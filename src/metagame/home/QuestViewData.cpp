#include "metagame/home/QuestViewData.h"

#include <algorithm>
#include <ranges>

#include "data/player/IPlayer.h"
#include "engine/core/Log.h"
#include "engine/text/Dates.h"

namespace Tavrin::Omber::GUI {

QuestViewData::QuestViewData(const QuestInfo& quest, const IPlayer& player)
    : Id(quest.Id),
      QuestNameKey("Quest Name/" + quest.LevelId),
      RecommendLevel(quest.RecommendLevel),
      SubTitle(quest.SubTitleEnum),
      IsLowerThanRecommendLevel(player.Level() + 5 < quest.RecommendLevel) {
    // A level lies in folders, its name doesn't.
    std::replace(QuestNameKey.end() - static_cast<std::ptrdiff_t>(quest.LevelId.size()), QuestNameKey.end(), '/', '_');
}

DisplayItemType QuestViewData::GetDisplayItemType(const QuestInfo& quest, const IPlayer& player) {
    if (quest.DisplayItemType != DisplayItemType::FirstItem) return quest.DisplayItemType;
    const QuestEntity* const entity = player.MyQuests().Find(quest.Id);
    return entity && entity->WinCount > 0 ? DisplayItemType::NoneItem : DisplayItemType::FullItem;
}

FullItemQuestViewData::FullItemQuestViewData(const QuestInfo& quest, const IPlayer& player, const ItemTable& items)
    : QuestTitle(quest, player), DropItems(ExtractDropItems(quest.DisplayDropItem, items)) {}

std::vector<ItemFigureViewData> FullItemQuestViewData::ExtractDropItems(std::string_view itemStr,
                                                                        const ItemTable& items) {
    std::vector<ItemFigureViewData> found;
    for (const auto part : std::views::split(itemStr, ';')) {
        const std::string id(part.begin(), part.end());
        if (id.empty() || id == "-1") continue;
        if (const ItemData* const item = items.Find(id)) {
            found.emplace_back(*item);
        } else {
            Engine::Log::Warning("a quest gives an unknown thing: " + id);
        }
    }
    return found;
}

DailyItemQuestViewData::DailyItemQuestViewData(const QuestInfo& quest, const IPlayer& player,
                                               int secondsToRefreshReward,
                                               const FullItemQuestViewData::ItemTable& items, Engine::Ticks utcNow)
    : QuestTitle(quest, player), DropItems(FullItemQuestViewData::ExtractDropItems(quest.DisplayDropItem, items)) {
    const QuestEntity* const entity = player.MyQuests().Find(quest.Id);
    if (!entity) return;
    const Engine::Ticks nextRefresh = utcNow + secondsToRefreshReward * Engine::kTicksPerSecond;
    const bool isToBeHad = Engine::TimeSpan{nextRefresh - entity->LastReward}.TotalHours() > 24;
    if (!isToBeHad) SecondsToRefreshReward = secondsToRefreshReward;
}

}  // namespace Tavrin::Omber::GUI
