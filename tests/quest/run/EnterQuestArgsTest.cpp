#include "quest/run/EnterQuestArgs.h"

#include <gtest/gtest.h>

#include "data/player/LevelSelectInfo.h"
#include "engine/core/Error.h"

namespace Tavrin::Omber::Quest {
namespace {

using BattleModel::StoneType;

GameDataRaw Tables() {
    GameDataRaw raw;
    raw.Heroes = {{.Id = "17", .Model = "h0012", .Enable = true, .InitRank = 1, .White = true, .Gold = true}};
    raw.HeroLevels = {{"17", 1, 0, 1000, 100}};
    for (int level = 2; level <= 60; ++level) raw.HeroLevels.push_back({"17", level, level * 10, 1, 1});
    for (int rank = 1; rank <= 5; ++rank) {
        raw.HeroRanks.push_back({.HeroId = "17", .Rank = rank, .Revive = 4, .AttrModifier = 1});
        raw.HeroSkills.push_back({std::to_string(rank), "17", rank, 0, "h0012s5_a1"});
    }
    raw.Items = {{.Id = "bread", .IconKey = "bun"}, {.Id = "lamp", .IconKey = "candle"}};
    return raw;
}

std::shared_ptr<HeroForInspect> Hero(int rank, std::string skillSet) {
    return HeroForInspect::CreateByPlayerHero(std::make_shared<HeroEntity>("17", 1, 0, rank, 0), std::move(skillSet));
}

GameplayArgs Chosen(Team team, std::vector<DropItemChest> chests) {
    const auto quest = std::make_shared<QuestInfo>();
    quest->SceneId = "meadow";
    return {.Quest = quest, .Team = std::move(team), .DropItemChests = std::move(chests)};
}

TEST(EnterQuestArgs, GiveEachPlaceItsColourAndEachChestItsNumber) {
    const GameData tables(Tables(), 1);
    const EnterQuestArgs args(
        Chosen({Hero(2, ""), Hero(2, "5"), HeroForInspect::MyEmptyHero(), Hero(3, "")},
               {{.CategoryValue = 1, .ItemId = "lamp", .ItemCount = 2}, {.ItemId = "bread", .ItemCount = 5}}),
        7, 3, tables);
    EXPECT_EQ(args.SceneId, "meadow");
    const auto& [battlers, assistants] = args.BattleTeamData;
    ASSERT_EQ(battlers.size(), 3u);
    EXPECT_EQ(battlers[0].AssetId, "h0012s2");
    EXPECT_EQ(battlers[0].Type, StoneType::Gold);
    EXPECT_EQ(battlers[1].AssetId, "h0012s5_a1") << "the skill set's, whatever the rank";
    EXPECT_EQ(battlers[1].Type, StoneType::Black);
    EXPECT_EQ(battlers[2].AssetId, "h0000s0");
    EXPECT_EQ(battlers[2].Type, StoneType::None);
    EXPECT_EQ(battlers[2].Hp, 1);
    ASSERT_EQ(assistants.size(), 2u);
    EXPECT_EQ(assistants[0].AssetId, "h0012s3");
    EXPECT_EQ(assistants[1].AssetId, "h0000s0");

    ASSERT_EQ(args.DropItemList.size(), 2u);
    EXPECT_EQ(args.DropItemList[0].Category, DropItemChest::Category::Silver);
    EXPECT_EQ(args.DropItemList[0].ImageKey, "candle");
    EXPECT_EQ(args.DropItemList[1].Id, 1);
    EXPECT_EQ(args.DropItemList[1].ItemCount, 5);

    EXPECT_THROW(EnterQuestArgs(Chosen({}, {{.ItemId = "nothing"}}), 1, 0, tables), Engine::Exception);
}

}  // namespace
}  // namespace Tavrin::Omber::Quest
