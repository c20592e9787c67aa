#pragma once

#include <string>
#include <vector>

#include "data/backend/EventData.h"
#include "data/design/ChapterData.h"
#include "data/player/QuestEntity.h"
#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber {

// A chapter that the player may see now.
struct ChapterInfo {
    const ChapterData* Data = nullptr;  // of the table, which outlives the list; never null in a list
    Engine::Ticks EndTime = 0;          // the last date of all for a chapter that stays
    int PlayedDailyCount = 0;           // -1 for a chapter that stays

    // How often it may be played today; -1: as often as one likes.
    int RemainCount() const { return Data->DailyCount < 0 ? -1 : Data->DailyCount - PlayedDailyCount; }
};

// Finds the chapters that are open to a player.
class ChapterListFactory {
public:
    using ChapterTable = Engine::OrderedMap<std::string, ChapterData>;
    using ChapterLists = Engine::OrderedMap<ChapterCategory, std::vector<ChapterInfo>>;

    explicit ChapterListFactory(const ChapterTable& chapterTable) : _chapterTable(chapterTable) {}

    // Lists for Main, Region, Challenge and Event, each in its order. Events, and chapters that aren't enabled, are
    // open only while the server names them.
    ChapterLists GenerateChapterList(const QuestLog& questLog, const std::vector<Backend::EventData>& eventList) const;

private:
    const ChapterTable& _chapterTable;
};

}  // namespace Tavrin::Omber
