#include "tutorial/BattleTutorialManager.h"

#include <gtest/gtest.h>

#include "battle/model/stones/StonePanel.h"
#include "engine/math/Random.h"
#include "tutorial/LessonWorld.h"

namespace Tavrin::Omber::Tutorial::Battle {
namespace {

using Advance = BattleTutorialAdvanceType;
using Trigger = BattleTutorialTriggerType;
using BattleModel::StoneType;

struct BattleTutorialManagerTest : testing::Test, IBattleTutorialExecutor, LessonWorld {
    bool HasMyAssistantOnTeam() override { return hasAssistant; }
    bool HasAnyFriendlyBattlerDead() override { return isAnyDead; }
    bool IsCurrentBattlePlayedMoreThanOnce() override { return false; }
    const std::string& GetBattleName() override { return battle; }
    void SetStonePanel(BattleModel::BattleTurn, std::shared_ptr<BattleModel::StonePanel> panel) override {
        board = std::move(panel);
    }
    void SetStoneInputLogic(std::shared_ptr<BattleModel::StoneInputLogic> logic) override {
        rule = std::dynamic_pointer_cast<BattleModel::LimitedEraseToUseStoneInputLogic>(logic);
    }
    void SetUiSuppressing(bool, bool, bool isSuppressingAssistant) override {
        isAssistantHidden = isSuppressingAssistant;
    }
    void LockTargetAssign() override {}
    void ExecuteTutorialStep(const BattleTutorialStep& step) override {
        told.push_back(step.TextKey.empty() ? step.AnalyticsEventKey : step.TextKey);
        isShown = true;
    }
    void SetTutorialUiActive(bool isActive) override { isShown = isActive; }
    void EnableBottomUi() override { isBarOn = true; }
    void DisabledBottomUi() override { isBarOn = false; }

    bool SetUp(const char* name) {
        battle = name;
        return manager.SetupBeforeBattle(*this, battle);
    }
    void Happens(Trigger trigger) { manager.TriggerTutorialStep(*this, trigger); }
    void Does(Advance advance) { manager.AdvanceTutorial(*this, advance); }

    bool hasAssistant = false, isAnyDead = false;
    bool isShown = false, isBarOn = true, isAssistantHidden = false;
    std::string battle;
    std::vector<std::string> told;
    std::shared_ptr<BattleModel::StonePanel> board;
    std::shared_ptr<BattleModel::LimitedEraseToUseStoneInputLogic> rule;
    Engine::Random random{1};
    BattleTutorialManager manager{{}, flags, *this, random};

    using testing::Test::SetUp;
};

TEST_F(BattleTutorialManagerTest, LeadsThroughTheSecondWave) {
    ASSERT_TRUE(SetUp("battle_tutorial_wave_2"));
    EXPECT_EQ(board->GetStoneType(0, 1), StoneType::White);
    EXPECT_EQ(board->GetStoneType(1, 3), StoneType::Black);
    ASSERT_EQ(rule->Limiters.size(), 2u);
    EXPECT_EQ(rule->Limiters[1].Left, 3);
    EXPECT_EQ(rule->Limiters[1].MinCount, 4);
    EXPECT_TRUE(isAssistantHidden);

    Happens(Trigger::OnBattleStart);
    EXPECT_TRUE(isLocked);
    Does(Advance::OnValidStoneErase);  // not what is waited for
    Does(Advance::OnTurnEnded);
    EXPECT_EQ(told.back(), "Tutorial/step1-3");
    rule->OnValidErase();
    EXPECT_FALSE(isShown || isBarOn);
    Happens(Trigger::OnFriendlyTurnStart);
    EXPECT_EQ(told.back(), "Tutorial/step1-4");
    Does(Advance::OnCharacterAssignChanged);
    EXPECT_EQ(told.back(), "Tutorial/step1-5");
    EXPECT_TRUE(isLocked);
    rule->OnValidErase();
    EXPECT_FALSE(isShown || isLocked);
    EXPECT_TRUE(isBarOn);
    EXPECT_TRUE(flags->set.empty()) << "whoever fights it again is told again";

    const auto old = rule;
    EXPECT_FALSE(SetUp("another"));
    old->OnValidErase();
    EXPECT_EQ(told.size(), 4u);
}

TEST_F(BattleTutorialManagerTest, TellsOnceOfHelpersAndOfTheFallen) {
    EXPECT_FALSE(SetUp("any"));
    Happens(Trigger::OnFriendlyTurnStart);
    EXPECT_TRUE(told.empty());
    hasAssistant = true;
    Happens(Trigger::OnFriendlyTurnStart);
    EXPECT_EQ(told, std::vector<std::string>{"Tutorial/assistant-1"});
    Does(Advance::OnSkillInfoEnded);
    EXPECT_FALSE(isLocked);
    EXPECT_EQ(flags->set, std::set<std::string>{"BattleTutorialTriggered_AssistantTutorial"});

    SetUp("any");
    Happens(Trigger::OnFriendlyTurnStart);
    EXPECT_EQ(told.size(), 1u);
    isAnyDead = true;
    Happens(Trigger::OnFriendlyTurnStart);
    EXPECT_EQ(told.size(), 2u);
    manager.ForceQuitTutorial();
    Does(Advance::OnTutorialConfirmClicked);
    EXPECT_EQ(flags->set.size(), 1u) << "it wasn't read to its end";
}

TEST_F(BattleTutorialManagerTest, TheOpeningIsPlayedUntilItIsWon) {
    EXPECT_TRUE(manager.IsShowingBattleTutorial());
    manager.SetIsShowingBattleTutorial(false);
    EXPECT_FALSE(manager.IsShowingBattleTutorial());
    manager.SetIsShowingBattleTutorial(true);
    EXPECT_TRUE(manager.IsShowingBattleTutorial());
    EXPECT_TRUE(manager.IsBattleTutorial("tutorial_001_002"));
    EXPECT_FALSE(manager.IsBattleTutorial("tutorial_001"));
    EXPECT_FALSE(manager.IsBattleTutorial(""));
}

}  // namespace
}  // namespace Tavrin::Omber::Tutorial::Battle
