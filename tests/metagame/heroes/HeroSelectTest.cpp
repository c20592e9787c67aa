#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "metagame/heroes/HeroSelectInfo.h"
#include "net/backend/IBackendUser.h"

namespace {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;

struct HeroSelectTest : PageTest {
    const GameData& data = stage.Services().data;
    const IPlayer& player = stage.Services().user.Player();
    HeroSelectInfo info{data.Heroes, data.HeroSkills};

    std::string Current() const { return info.HeroSelector.CurrentHero()->Hero->HeroId; }
};

TEST_F(HeroSelectTest, LooksThroughTheList) {
    EXPECT_FALSE(info.HeroSelector.CurrentHero());
    info.SetHeroListFromHeroIds({"17", "no such hero", "18", "40"}, player);
    EXPECT_EQ(Current(), "17");
    EXPECT_FALSE(info.HeroSelector.HasPreviousHero());
    info.HeroSelector.Previous();
    EXPECT_EQ(Current(), "17");
    info.HeroSelector.SetIndex(9);
    EXPECT_EQ(Current(), "40") << "the last one";
    EXPECT_FALSE(info.HeroSelector.HasNextHero());
    EXPECT_EQ(info.HeroSelector.CurrentHero()->Hero->Level, 1) << "not the player's: as she would begin";
    info.HeroSelector.Previous();
    EXPECT_EQ(info.HeroSelector.CurrentHero()->Hero, player.MyHeroes().At("18"));
    info.Reset();
    EXPECT_FALSE(info.HeroSelector.CurrentHero());
}

TEST_F(HeroSelectTest, SharesHeroesWithTheirTeam) {
    std::vector<Team> teams;
    player.LoadTeamToBuffer(teams);
    Team& team = teams.at(0);  // 17 18 10 32
    team[3] = HeroForInspect::MyEmptyHero();
    info.SetHeroListFromTeam(team, *team[1]->Hero);
    EXPECT_EQ(info.HeroSelector.CurrentHero(), team[1]);
    info.HeroSelector.Previous();
    EXPECT_EQ(Current(), "10") << "white stands before black";
    info.HeroSelector.SetIndex(9);
    EXPECT_EQ(Current(), "17") << "the empty place is left out";
    info.SetHeroListFromTeam(team, HeroEntity());
    EXPECT_EQ(Current(), "10") << "nobody was chosen: the first one";
}

}  // namespace
