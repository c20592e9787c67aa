#include <gtest/gtest.h>

#include "battle/view/stage/BattleData.h"
#include "engine/core/Log.h"

namespace {

using BattleModel::StoneType;

TEST(BattleData, CountsErasesByColourAndSize) {
    std::vector<std::string> errors;
    const Engine::Log::Listener listener([&](Engine::LogLevel, std::string_view text) { errors.emplace_back(text); });
    BattleActionRecord record;
    record.RecordEraseStoneAction({StoneType::Gold, 2});
    record.RecordEraseStoneAction({StoneType::White, 4});
    record.RecordEraseStoneAction({StoneType::Gold, 3});
    EXPECT_EQ(record.Count(StoneType::Gold, 2), 1);
    EXPECT_EQ(record.S4Count(), 1);
    EXPECT_EQ(record.TurnCount(), 2);
    EXPECT_THAT(errors, testing::ElementsAre("EraseStone record key [GoldS3Count] not found in record table."));
}

TEST(BattleData, AsksMoreForEachRevive) {
    BattleData data;
    EXPECT_FALSE(data.IsPlayerCanBeRevived());
    std::vector<int> costs;
    for (int i = 0; i < 6; ++i, data.PlayerRevive()) costs.push_back(data.CurrentReviveCost());
    EXPECT_THAT(costs, testing::ElementsAre(10, 20, 30, 50, 100, 100));
    data.SetBattleResult(BattleData::LeaveQuestResult::QuestFail);
    data.StartSubQuest();
    EXPECT_TRUE(data.BattleEnd);
    EXPECT_FALSE(data.SubQuestEnd);
}

}  // namespace
