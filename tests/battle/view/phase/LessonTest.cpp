#include <gtest/gtest.h>

#include "battle/view/phase/BattleTutorialExecutor.h"
#include "battle/view/phase/Dialogs.h"
#include "battle/view/phase/Field.h"
#include "data/analytics/AnalyticsMock.h"

namespace GamePlay {
namespace {

using Advance = BattleTutorialAdvanceType;
using Trigger = BattleTutorialTriggerType;

// Gives a step whenever the player's turn begins, or two.
struct Teacher : IBattleTutorialManager {
    BattleTutorialStep step;
    std::optional<BattleTutorialStep> another;
    IBattleTutorialExecutor* pupil = nullptr;
    std::vector<Advance> heard;

    bool IsBattleTutorial(const std::string&) const override { return false; }
    void SetIsShowingBattleTutorial(bool) override {}
    void ForceQuitTutorial() override {}
    bool SetupBeforeBattle(IBattleTutorialExecutor& executor, const std::string&) override {
        pupil = &executor;
        return false;
    }
    void TriggerTutorialStep(IBattleTutorialExecutor& executor, Trigger trigger) override {
        if (trigger != Trigger::OnFriendlyTurnStart) return;
        executor.ExecuteTutorialStep(step);
        if (another) executor.ExecuteTutorialStep(*another);
    }
    void AdvanceTutorial(IBattleTutorialExecutor&, Advance advance) override { heard.push_back(advance); }
};

class Blackboard : public Component, public IInGameTutorialUiView {
public:
    std::string shown;
    bool hasFigure = false;

    void SetActive(bool isActive) override { Say(isActive, "all"); }
    void SetMaskActive(bool isActive) override { Say(isActive, "mask"); }
    void MaskAll() override { shown += "everything "; }
    void SetUnmaskRegionToMatch(const std::vector<TransformMaskingInfo>& regions) override {
        shown += "but " + std::to_string(regions.size()) + " ";
    }
    void UnmaskAll() override {}
    void SetTextActive(bool isActive) override { Say(isActive, "box"); }
    void SetTextAlpha(float alpha) override { Say(alpha > 0, "text"); }
    void SetText(const std::string& text) override { shown += text + " "; }
    void MatchTextPositionToMask() override { shown += "beside "; }
    void SetTextPosition(Vector2) override {}
    void MatchIndicatorPositionToMask() override {}
    void SetErase2IndicatorActive(bool isActive) override { Say(isActive, "two"); }
    void SetErase4IndicatorActive(bool isActive) override { Say(isActive, "four"); }
    void SetFingerIndicatorActive(bool isActive) override { Say(isActive, "finger"); }
    void SetTapFingerIndicatorActive(bool) override {}
    void SetSlideFingerIndicatorActive(bool) override {}
    void MatchSlideFingerIndicatorToTextbox() override {}
    void SetEraseFigureActive(bool) override {}
    void SetReviveFigureActive(bool isActive) override { hasFigure = isActive; }

private:
    void Say(bool isOn, const char* what) { shown += (isOn ? "+" : "-") + std::string(what) + " "; }
};

struct LessonTest : testing::Test, Field {
    Teacher teacher;
    Blackboard& board = *app.Create("Lesson")->AddComponent<Blackboard>();

    LessonTest() {
        bar.lesson = &board;
        Add("lamp", friends);
        Add("fox", enemies);
        Add("fox", enemies);
        battle.SetBattleTutorialManager(teacher);
    }
    void UntilTaught() {
        Begin();
        Until([&] { return std::ranges::find(teacher.heard, Advance::OnTurnEnded) != teacher.heard.end(); });
        Frames(3);
    }
};

TEST_F(LessonTest, ShowsAStepAndHearsWhatThePlayerDoes) {
    teacher.step = {
        .IsMaskActive = true,
        .MaskingTargets = {{BattleTutorialMaskingTargetType::Enemy, 1}, {BattleTutorialMaskingTargetType::Enemy, 7}},
        .IsFingerIndicatorActive = true,
        .IsTextActive = true,
        .TextKey = "Lesson/one"};
    UntilTaught();
    EXPECT_THAT(board.shown, testing::StartsWith("+mask but 1 +mask -text +box "));
    EXPECT_THAT(board.shown, testing::EndsWith("beside +text -two -four +finger "));

    board.shown.clear();
    teacher.pupil->ExecuteTutorialStep({.IsMaskActive = true});
    Frames(1);
    EXPECT_THAT(board.shown, testing::StartsWith("+mask -text ")) << "the same stays uncovered";

    teacher.heard.clear();
    battle.Player().SetAssignedTarget(*enemies[1]);
    battle.Player().ClickingOnTarget();
    bar.OnSkillInfoEnded();
    EXPECT_THAT(teacher.heard, testing::ElementsAre(Advance::OnCharacterAssignChanged, Advance::OnClickingTarget,
                                                    Advance::OnSkillInfoEnded));
}

TEST_F(LessonTest, KeepsThePlayerFromWhatAStepForbids) {
    teacher.step = {.IsLimitingAssignedCharacterChange = true,
                    .AllowedAssignedEnemyCharacterIndex = 1,
                    .IsBlockingBottomUi = true,
                    .IsBlockingStonePanel = true};
    UntilTaught();
    EXPECT_FALSE(bar.isActive);
    EXPECT_TRUE(bar.areStonesClosed);
    teacher.heard.clear();
    battle.Player().SetAssignedTarget(*enemies[0]);
    EXPECT_TRUE(teacher.heard.empty());
    battle.Player().SetAssignedTarget(*enemies[1]);
    EXPECT_EQ(teacher.heard.size(), 1u);
    teacher.pupil->LockTargetAssign();
    battle.Player().SetAssignedTarget(*enemies[1]);
    EXPECT_EQ(teacher.heard.size(), 1u);
    teacher.pupil->EnableBottomUi();
    EXPECT_TRUE(bar.isActive);
    EXPECT_FALSE(bar.areStonesClosed) << "nobody could go on";
}

TEST_F(LessonTest, OnlyTheLatestStepStays) {
    teacher.step = {.IsTextActive = true, .TextKey = "Lesson/one"};
    teacher.another = {.IsReviveFigureActive = true, .IsBlockingStonePanel = true};
    UntilTaught();
    EXPECT_TRUE(board.hasFigure) << "it has the button that ends the lesson";
    EXPECT_TRUE(bar.areStonesClosed);

    teacher.pupil->ExecuteTutorialStep({.IsTextActive = true, .TextKey = "Lesson/one", .IsBlockingStonePanel = true});
    Frames(1);
    teacher.pupil->EnableBottomUi();
    teacher.pupil->SetTutorialUiActive(false);
    Frames(3);
    EXPECT_FALSE(bar.areStonesClosed) << "the lesson is over";
}

TEST_F(LessonTest, PointsAnewOnAScreenOfAnotherShape) {
    teacher.step = {.IsMaskActive = true, .MaskingTargets = {{BattleTutorialMaskingTargetType::Enemy, 1}}};
    UntilTaught();
    board.shown.clear();
    app.SetScreen(1024, 768);
    Frames(3);
    EXPECT_THAT(board.shown, testing::StartsWith("+mask but 1 "));
    board.shown.clear();
    teacher.pupil->SetTutorialUiActive(false);
    app.SetScreen(1280, 720);
    Frames(3);
    EXPECT_EQ(board.shown, "-all ");
}

TEST_F(LessonTest, WaitsUntilAQuestionIsAnswered) {
    app.Load(kDialogs)->SetParent(&bar.Object());
    bar.GamePlayCheckPanelContent()->Object().SetActive(true);
    teacher.step = {.IsMaskActive = true, .IsMaskingAll = true};
    UntilTaught();
    EXPECT_EQ(board.shown, "") << "nobody could answer";
    teacher.heard.clear();
    battle.Player().OnTouchedAnywhere();
    EXPECT_TRUE(teacher.heard.empty()) << "he has only answered";
    bar.GamePlayCheckPanelContent()->Object().SetActive(false);
    Frames(3);
    EXPECT_THAT(board.shown, testing::StartsWith("+mask everything "));
    battle.Player().OnTouchedAnywhere();
    EXPECT_EQ(teacher.heard, std::vector{Advance::OnTouchedAny});
}

TEST_F(LessonTest, AStepCountsOnceHoweverOftenItIsShown) {
    struct : Tavrin::Omber::Analytics::AnalyticsMock {
        std::vector<std::string> steps;
        void LogTutorialStep(const std::string& key) override { steps.push_back(key); }
    } analytics;
    data->Analytics = &analytics;
    app.Load(kDialogs)->SetParent(&bar.Object());
    bar.GamePlayCheckPanelContent()->Object().SetActive(true);
    teacher.step = {.AnalyticsEventKey = "one"};
    UntilTaught();
    app.SetScreen(1024, 768);
    bar.GamePlayCheckPanelContent()->Object().SetActive(false);
    Frames(3);
    app.SetScreen(1280, 720);
    Frames(3);
    EXPECT_THAT(analytics.steps, testing::ElementsAre("one"));
}

TEST_F(LessonTest, WhoIsNotThereNeedNotBeChosen) {
    teacher.step = {.IsLimitingAssignedCharacterChange = true, .AllowedAssignedEnemyCharacterIndex = 7};
    UntilTaught();
    teacher.heard.clear();
    battle.Player().SetAssignedTarget(*enemies[1]);
    EXPECT_EQ(teacher.heard, std::vector{Advance::OnCharacterAssignChanged});
}

}  // namespace
}  // namespace GamePlay
