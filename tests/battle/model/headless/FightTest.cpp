#include <gtest/gtest.h>

#include "battle/model/headless/BattleContent.h"
#include "battle/model/headless/BattleTrace.h"
#include "battle/model/headless/HeadlessBattle.h"
#include "battle/model/stones/StonePanel.h"

namespace BattleModel {
namespace {

constexpr const char* kContent = "tests/battle/model/headless/content";

// A fight by moves written by hand, on a board that deals known stones.
class Fight : public testing::Test {
protected:
    void Begin(const char* file, TutorialStoneGenerator::Pattern stones) {
        battle.OnResult = [this](const IBattleCommandResult& result) { trace.Add(result); };
        battle.OnErase = [this](const StoneEraseData& erase) { trace.AddErase(erase); };
        battle.Start(content.ReadBattle(std::string(kContent) + "/battles/" + file));
        battle.Manager().SetStonePanel(BattleTurn::FriendTurn, std::make_shared<StonePanel>(
                                                                   std::make_unique<TutorialStoneGenerator>(stones)));
        battle.Advance();
    }
    void Erase(int row, int column, int height, int width) {
        battle.Erase({row, column, height, width});
        battle.Advance();
    }

    Random random{1};
    BattleContent content{kContent};
    HeadlessBattle battle{content, random};
    BattleTrace trace;
};

TEST_F(Fight, IsToldLineByLine) {
    constexpr auto G = StoneType::Gold, B = StoneType::Black, W = StoneType::White;
    Begin("road.json", {{G, G, B, B, W, G, G, B, B, G, W}, {G, G, B, W, B, G, G, W, W, W}});

    auto& player = battle.Manager().PlayerCommander();
    player.IssueAssignEnemyCharacterCommand(battle.Data().Enemies[0]);  // refused: somebody taunts
    Erase(0, 0, 2, 2);
    Erase(0, 3, 2, 2);
    std::cout << trace.TakeAll();
}

}  // namespace
}  // namespace BattleModel
