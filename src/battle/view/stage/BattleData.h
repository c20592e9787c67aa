#pragma once

#include <array>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "battle/model/stones/StoneAction.h"
#include "data/player/BattleTeamData.h"
#include "data/player/DropItemChest.h"
#include "data/player/QuestResults.h"
#include "engine/math/Random.h"

class IBattleTutorialManager;
class ILevelTutorialManager;
namespace Tavrin::Omber::Analytics {
class IAnalytics;
}

// What the player did in one run through a quest, in numbers.
class BattleActionRecord {
public:
    int Assistant1Count = 0, Assistant2Count = 0;

    void RecordEraseStoneAction(const BattleModel::StoneEraseData& data);
    void RecordAssistantAction(int assistIndex) { ++(assistIndex == 0 ? Assistant1Count : Assistant2Count); }

    // By colour and by how many stones were erased at once: 1, 2 or 4.
    int Count(BattleModel::StoneType type, int size) const;
    int S1Count() const { return CountOfSize(1); }
    int S2Count() const { return CountOfSize(2); }
    int S4Count() const { return CountOfSize(4); }
    int TurnCount() const { return S1Count() + S2Count() + S4Count(); }

private:
    int CountOfSize(int size) const;

    std::array<std::array<int, 3>, 3> _eraseStoneRecord{};  // colours, then sizes
};

// One run through a quest, shared by all of its levels and battles.
class BattleData : public Tavrin::Omber::IDropItemPickRecord {
public:
    using LeaveQuestResult = Tavrin::Omber::LeaveQuestResult;
    using BattleTeamData = Tavrin::Omber::BattleTeamData;

    static constexpr int MAX_REVIVE_TIMES = 0;
    static constexpr std::array ReviveCost{10, 20, 30, 50, 100};

    BattleData() = default;
    BattleData(BattleTeamData team, int playerLevel, int questClearCount,
               std::shared_ptr<ILevelTutorialManager> levelTutorials,
               std::shared_ptr<IBattleTutorialManager> battleTutorials)
        : BattleTeam(std::move(team)),
          PlayerAccountLevel(playerLevel),
          QuestClearCount(questClearCount),
          LevelTutorialManager(std::move(levelTutorials)),
          BattleTutorialManager(std::move(battleTutorials)) {}

    BattleTeamData BattleTeam;
    int PlayerAccountLevel = 0;
    int QuestClearCount = 0;
    std::shared_ptr<ILevelTutorialManager> LevelTutorialManager;
    std::shared_ptr<IBattleTutorialManager> BattleTutorialManager;

    LeaveQuestResult BattleResult = LeaveQuestResult::None;
    bool BattleEnd = false, SubQuestEnd = false;
    int ReviveCount = 0;
    int MaxReviveTimes = MAX_REVIVE_TIMES;
    BattleActionRecord BattleRecord;
    int DeathHeroCount = 0;
    std::vector<int> PickedDropItemIds;

    // Deals stones and makes free choices. Only battles draw from it, so that a seed repeats them.
    Engine::Random BattleRandom;
    std::function<int()> GetPlayerGem = [] { return 0; };
    Tavrin::Omber::Analytics::IAnalytics* Analytics = nullptr;  // outlives it; may be none

    void SetBattleResult(LeaveQuestResult result) {
        BattleResult = IsWon && result == LeaveQuestResult::QuestError ? LeaveQuestResult::QuestSuccess : result;
        BattleEnd = SubQuestEnd = true;
    }
    void StartSubQuest() { SubQuestEnd = false; }
    void EndSubQuest() { SubQuestEnd = true; }

    // Its last battle is won: whatever can't go on after that ends the run as won.
    bool IsWon = false;
    std::function<void()> KeepWin = [] {};  // and what has been found; again with each thing that is found later
    void Win() {
        IsWon = true;
        KeepWin();
    }

    bool IsPlayerCanBeRevived() const { return ReviveCount < MaxReviveTimes; }
    // Of the next revive; later ones cost as much as the last in the list.
    int CurrentReviveCost() const;
    void PlayerRevive() { ++ReviveCount; }
    void PlayerRevive(int count) { ReviveCount = count; }

    void PickItem(int dropItemId) override {
        PickedDropItemIds.push_back(dropItemId);
        if (IsWon && !BattleEnd) KeepWin();
    }
};
