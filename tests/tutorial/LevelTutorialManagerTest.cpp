#include "tutorial/LevelTutorialManager.h"

#include <gtest/gtest.h>

#include "tutorial/LessonWorld.h"

namespace Tavrin::Omber::Tutorial::Level {
namespace {

struct LevelTutorialManagerTest : testing::Test, ILevelTutorialExecutor, LessonWorld {
    void SetActive(bool isActive) override { isShown = isActive; }
    void ShowText(const std::string& key) override {
        isShown = true;
        text = key;
    }
    const std::string& GetCurrentLevelId() override { return level; }

    void Begin() { manager.TriggerTutorial(*this, LevelTutorialTriggerType::OnWalkingStart); }
    void ComeHalfWay() { manager.AdvanceTutorial(*this, LevelTutorialAdvanceType::OnWalkedOverHalfWay); }

    bool isShown = false;
    std::string text, level = "quest_1001_1";
    LevelTutorialManager manager{flags, *this};
};

TEST_F(LevelTutorialManagerTest, TellsOnceHowToWalk) {
    ComeHalfWay();
    EXPECT_TRUE(flags->set.empty()) << "nothing was told";
    Begin();
    EXPECT_EQ(text, "Tutorial/step3-1");
    EXPECT_TRUE(isShown && isLocked);
    ComeHalfWay();
    EXPECT_FALSE(isShown || isLocked);
    EXPECT_EQ(flags->set, std::set<std::string>{"LevelTutorialTriggered_FirstIdleWalking"});
    Begin();
    EXPECT_FALSE(isShown || isLocked);
}

TEST_F(LevelTutorialManagerTest, WhoLeavesHalfWayIsToldAgain) {
    Begin();
    isShown = false;
    Begin();
    EXPECT_TRUE(isShown);
}

TEST_F(LevelTutorialManagerTest, TheRoadOfTheFairTellsEverybody) {
    level = "expo_001_u03";
    for (int walk = 0; walk < 2; ++walk) {
        Begin();
        EXPECT_TRUE(isShown && isLocked);
        ComeHalfWay();
        EXPECT_FALSE(isShown || isLocked);
    }
    EXPECT_TRUE(flags->set.empty()) << "of two at once, the last one goes on";
}

}  // namespace
}  // namespace Tavrin::Omber::Tutorial::Level
