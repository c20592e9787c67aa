#pragma once

#include <string>

#include "data/player/UnixTimeToDateTimeConverter.h"
#include "engine/core/Clock.h"
#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber {

// The player's record of one quest.
struct QuestEntity {
    std::string RowId;  // the quest's id
    int EnterCount = 0;
    int WinCount = 0;
    int NewUnlock = 0;
    Engine::Ticks LastReward = 0;  // when the quest last gave its reward

    QuestEntity() = default;
    explicit QuestEntity(std::string rowId) : RowId(std::move(rowId)) {}

    int LoseCount() const { return EnterCount - WinCount; }

    void Fields(Engine::FieldVisitor& v) {
        v("id", RowId);
        v("enter", EnterCount);
        v("win", WinCount);
        v("newUnlock", NewUnlock);
        v({"lastReward", UnixTimeToDateTimeConverter()}, LastReward);
    }
};

// By quest id; quests that were never entered have no entry.
using QuestLog = Engine::OrderedMap<std::string, QuestEntity>;

// The limits that quests have each day.
struct QuestRecord {
    Engine::OrderedMap<std::string, int> QuestDailyLimit;
    Engine::Ticks RefreshedAt = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("dailyLimit", QuestDailyLimit);
        v({"refreshedAt", UnixTimeToDateTimeConverter()}, RefreshedAt);
    }
};

}  // namespace Tavrin::Omber
