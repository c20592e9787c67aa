#include <gtest/gtest.h>

#include "data/backend/GuildCalls.h"
#include "data/backend/StoreCalls.h"
#include "data/backend/SummonCalls.h"
#include "data/player/LevelSelectInfo.h"
#include "data/player/Player.h"
#include "data/player/ResonateModel.h"
#include "engine/testing/TestApp.h"
#include "ui/shell/TipPresenter.h"
#include "ui/shell/TipStatusInfo.h"

namespace {

using namespace Tavrin::Omber;
using Engine::kTicksPerSecond;
using Engine::Ticks;

constexpr Ticks kDay = Ticks(739'000) * 86400 * kTicksPerSecond;  // some midnight

Ticks At(int hours, int minutes) { return kDay + (hours * 3600 + minutes * 60) * kTicksPerSecond; }

struct TipTest : testing::Test {
    Engine::TestApp app;
    LocalStorage storage{app.Part<Engine::Preferences>(), app.Clock()};
    ResonateModel resonate{storage};
    LevelSelectInfo::ChapterTable chapters;
    LevelSelectInfo levels{chapters, storage};
    HeroTable heroes;
    GUI::TipStatusInfo status{storage, storage, storage};

    // Seven ranks of one step each, but for the fifth and the last; each step takes a bun, and 100 coins.
    TipTest() {
        HeroData hero;
        for (int rank = 1; rank <= 7; ++rank) {
            for (int subrank = 0; subrank < (rank == 5 || rank == 7 ? 4 : 1); ++subrank) {
                HeroData::RankData step;
                step.RankUpItems = {{"bun", 1}};
                step.Coin = rank == 7 && subrank == 3 ? 900 : 100;
                hero.AddRankData(rank, subrank, step);
            }
        }
        heroes.Add("h1", hero);
    }
    bool IsLit(int rank, int subrank, int coins = 100, int buns = 1) {
        PlayerState state;
        state.Coin = coins;
        state.OwnedItems.Add("bun", {"bun", buns});
        state.MyHeroes.Add("h1", std::make_shared<HeroEntity>("h1", 1, 0, rank, subrank));
        state.MyHeroes.Add("unknown", std::make_shared<HeroEntity>("unknown", 1, 0, 1, 0));
        const Player player(state);
        return GUI::TipPresenter({player, heroes, resonate, storage, storage, storage, levels})
            .CheckCharacterTipStatus();
    }
};

TEST_F(TipTest, AHeroWhoCanRise) {
    EXPECT_TRUE(IsLit(1, 0));
    EXPECT_FALSE(IsLit(1, 0, 99));
    EXPECT_FALSE(IsLit(1, 0, 100, 0));
    EXPECT_TRUE(IsLit(4, 0)) << "the first step of the fifth rank";
    EXPECT_FALSE(IsLit(6, 2)) << "the fourth step of the last one is dear";
    EXPECT_TRUE(IsLit(6, 2, 900));
    EXPECT_FALSE(IsLit(7, 3, 9999)) << "there is nothing above";
    EXPECT_FALSE(IsLit(8, 0, 9999)) << "nor above what there isn't";

    resonate.AddToResonateReadList("h1");
    EXPECT_FALSE(IsLit(1, 0)) << "the player knows";
    resonate.AddToLastNotRankUpList("h1");
    EXPECT_TRUE(IsLit(1, 0)) << "something was missing when he looked";
    EXPECT_TRUE(ResonateModel(storage).ContainsInLastNotRankUpList("h1"));
}

TEST_F(TipTest, AStoreWithNewStock) {
    const auto isRead = [&](Ticks lastLogin) {
        storage.SetStoreLastLoginDate(lastLogin);
        storage.SetHasReadItemStore(true);
        storage.SetHasReadMysteryStore(true);
        status.RefreshStoreTipStatus({.Store = {.ExpiredAt = At(20, 0)}}, At(9, 0));
        EXPECT_EQ(storage.StoreLastLoginDate(), At(9, 0));
        EXPECT_EQ(storage.HasReadItemStore(), storage.HasReadMysteryStore());
        return storage.HasReadItemStore();
    };
    EXPECT_FALSE(isRead(At(7, 59)));
    EXPECT_FALSE(isRead(At(8, 0)));
    EXPECT_TRUE(isRead(At(8, 1)));

    status.CheckGemStoreTip(true);
    EXPECT_FALSE(storage.HasReadGemStore());
    storage.SetHasReadGemStore(true);
    status.CheckGemStoreTip(false);
    EXPECT_TRUE(storage.HasReadGemStore());
    status.CheckGemStoreTip(true);
    EXPECT_FALSE(storage.HasReadGemStore());
}

TEST_F(TipTest, ANewSummonPackAndNewsOfTheGuild) {
    storage.SetStoreLastSeenSummonDate(At(8, 0));
    storage.SetHasReadSummonPage(true);
    const auto refresh = [&](Ticks begin) {
        Backend::GetGashaponPacksResult packs;
        packs.GashaponPacks.resize(2);
        packs.GashaponPacks[1].BeginTime = begin;
        status.RefreshSummonTipStatus(packs);
        return storage.HasReadSummonPage();
    };
    EXPECT_TRUE(refresh(At(8, 0)));
    EXPECT_FALSE(refresh(At(8, 0) + kTicksPerSecond));

    Backend::GuildStatusResult guild;
    status.RefreshGuildTipStatus(guild);
    EXPECT_TRUE(storage.HasReadGuild());
    guild.HaveFreeItem = true;
    status.RefreshGuildTipStatus(guild);
    EXPECT_FALSE(storage.HasReadGuild());
}

}  // namespace
