/*
 * Sorts the rows of the chapter table into lists by category, leaving out those whose required
 * quest isn't won or that nothing opens now, and then puts each list in order.
 */
#include "data/design/ChapterListFactory.h"

#include <algorithm>

#include "engine/text/Dates.h"

namespace Tavrin::Omber {

ChapterListFactory::ChapterLists ChapterListFactory::GenerateChapterList(
    const QuestLog& questLog, const std::vector<Backend::EventData>& eventList) const {
    ChapterLists lists{{ChapterCategory::Main, {}},
                       {ChapterCategory::Region, {}},
                       {ChapterCategory::Challenge, {}},
                       {ChapterCategory::Event, {}}};
    for (const auto& [id, chapter] : _chapterTable) {
        // Tutorial and Test have no list here, so their chapters are dropped.
        auto* list = lists.Find(chapter.Category);
        if (!list) continue;
        if (!chapter.RequireQuestId.empty()) {
            const QuestEntity* required = questLog.Find(chapter.RequireQuestId);
            if (!required || required->WinCount == 0) continue;
        }
        // An Event chapter goes on to the search below even if it is enabled.
        if (chapter.Enable && chapter.Category != ChapterCategory::Event) {
            list->push_back({&chapter, Engine::kLastDate, -1});
            continue;
        }
        // The first event that names the chapter decides its end and count.
        const auto event = std::ranges::find(eventList, id, &Backend::EventData::EffectValue);
        if (event != eventList.end()) list->push_back({&chapter, event->EndTime, event->DailyCount});
    }
    for (auto& [category, list] : lists) {
        // Chapters with the same Order stay as the table has them.
        std::ranges::stable_sort(list, {}, [](const ChapterInfo& chapter) { return chapter.Data->Order; });
    }
    return lists;
}

}  // namespace Tavrin::Omber
