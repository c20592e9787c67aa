#pragma once

// What a quest ends with: sent to the server, and given by it.

#include <cstdint>
#include <string>
#include <vector>

#include "data/player/ItemEntity.h"
#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber {

enum class LeaveQuestResult : std::int32_t { QuestSuccess = 0, QuestFail = 1, QuestQuit = 2, QuestError = 3, None = 4 };
const Engine::EnumTable& NamesOf(LeaveQuestResult);

// Counts of what happened in a quest, by name.
struct QuestStatistic {
    Engine::OrderedMap<std::string, int> Records;

    // Replaces an earlier count.
    void AddRecord(const std::string& type, int count) { Records.Set(type, count); }

    void Fields(Engine::FieldVisitor& v) { v("records", Records); }
};

// The summary of one run through a quest.
struct QuestEndInfo {
    LeaveQuestResult BattleResult;
    QuestStatistic Statistic;
    std::vector<int> ChestPicked;

    QuestEndInfo(LeaveQuestResult battleResult, std::vector<int> pickedDropItemIds)
        : BattleResult(battleResult), ChestPicked(std::move(pickedDropItemIds)) {}
};

struct QuestReward {
    int ExpPlayer = 0;
    int ExpHero = 0;
    int Soul = 0;
    int Coin = 0;
    int Ring = 0;
    std::vector<ItemEntity> DropItems;
    bool IsFirst = false;

    // The value for a first success, unless there is none: -1.
    static int RewardFirstOrRegular(bool isFirst, int first, int regular) {
        return isFirst && first != -1 ? first : regular;
    }

    void Fields(Engine::FieldVisitor& v) {
        v("expPlayer", ExpPlayer);
        v("expHero", ExpHero);
        v("soul", Soul);
        v("coin", Coin);
        v("ring", Ring);
        v("items", DropItems);
        v("isFirst", IsFirst);
    }
};

}  // namespace Tavrin::Omber
