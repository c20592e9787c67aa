/*
 * Builds the fixed list of battle lessons. Small functions each fill one kind of step, the wave
 * functions join such steps to a board and a limit for each turn, and the constructor puts the
 * lessons in order. The manager finds a lesson by its battle name or walks DataList for one whose
 * conditions hold. It reads the first step of the first turn to do so, which means that a lesson
 * needs at least one turn with one step.
 */
#include "tutorial/BattleTutorialDataArchive.h"

#include <algorithm>

namespace Tavrin::Omber::Tutorial::Battle {

namespace {

using Advance = BattleTutorialAdvanceType;
using Trigger = BattleTutorialTriggerType;
using BattleModel::LimiterPerTurn;

constexpr auto G = BattleModel::StoneType::Gold, B = BattleModel::StoneType::Black, W = BattleModel::StoneType::White;

// Row and column count from 0, as in InitialStonePattern with its two rows of eight.
BattleTutorialMaskingTarget Stone(int row, int column) { return {BattleTutorialMaskingTargetType::Stone, row, column}; }
BattleTutorialMaskingTarget Enemy(int index) { return {BattleTutorialMaskingTargetType::Enemy, index}; }
BattleTutorialMaskingTarget Assistant(int index) { return {BattleTutorialMaskingTargetType::Assistant, index}; }

// Both ends belong to the range: 5 to 6 is two columns, which over two rows makes the four stones
// asked for.
LimiterPerTurn Exactly(int count, int left, int right) {
    return {.Left = left, .Right = right, .MinCount = count, .MaxCount = count};
}

// The hand shows two or four stones that are to be erased, from one corner to the other.
BattleTutorialStep Erase(Trigger trigger, int count, BattleTutorialMaskingTarget from, BattleTutorialMaskingTarget to,
                         const char* text, const char* analytics, bool blocksBarAfterwards = true) {
    // A count other than 2 or 4 would light neither indicator. The last member acts later, when
    // AdvanceTutorial leaves this step and disables or enables the bottom bar.
    return {.TriggerCondition = trigger,
            .IsMaskActive = true,
            .MaskingTargets = {from, to},
            .IsErase2IndicatorActive = count == 2,
            .IsErase4IndicatorActive = count == 4,
            .IsFingerIndicatorActive = true,
            .IsTextActive = true,
            .TextKey = text,
            .AnalyticsEventKey = analytics,
            .IsBlockingAssignedCharacterChange = true,
            .AdvanceCondition = Advance::OnValidStoneErase,
            .IsBlockingBottomUiAfterAdvance = blocksBarAfterwards};
}

// The first turn erases the golds of column 2. The second points at columns 5 and 6, meaning the
// golds that start in 6 and 7 and stand one further left after the first erase. A change to the
// pattern has to be traced through both turns.
BattleTutorialData FirstWave() {
    return {.Id = "BattleTutorialWave1",
            .CheckingBattleName = "battle_tutorial_wave_1",
            .InitialStonePattern = {{G, B, G, W, W, B, G, G}, {G, G, G, W, B, B, G, G}},
            .IsSuppressingSkillInfo = true,
            .IsSuppressingBattlerInfoUi = true,
            .IsSuppressingAssistant = true,
            .TurnDataList = {
                {Exactly(2, 2, 2),
                 {Erase(Trigger::OnFriendlyTurnStart, 2, Stone(0, 2), Stone(1, 2), "Tutorial/step1-1", "1_1")}},
                {Exactly(4, 5, 6),
                 {Erase(Trigger::OnFriendlyTurnStart, 4, Stone(0, 5), Stone(1, 6), "Tutorial/step1-2", "1_2")}}}};
}

BattleTutorialData SecondWave() {
    // Holds the lesson from the start of the battle until a turn ends; the erase step beside it
    // then follows at once.
    const BattleTutorialStep waitForTurn{.TriggerCondition = Trigger::OnBattleStart,
                                         .IsBlockingAssignedCharacterChange = true,
                                         .AdvanceCondition = Advance::OnTurnEnded};
    // The enemy pointed at and the one that may be assigned are both index 2 and have to change
    // together, or the step asks for a choice that it doesn't allow.
    const BattleTutorialStep aim{.TriggerCondition = Trigger::OnFriendlyTurnStart,
                                 .IsMaskActive = true,
                                 .MaskingTargets = {Enemy(2)},
                                 .IsFingerIndicatorActive = true,
                                 .IsTextActive = true,
                                 .TextKey = "Tutorial/step1-4",
                                 .AnalyticsEventKey = "1_4",
                                 .IsLimitingAssignedCharacterChange = true,
                                 .AllowedAssignedEnemyCharacterIndex = 2,
                                 .IsBlockingBottomUi = true,
                                 .IsBlockingStonePanel = true,
                                 .AdvanceCondition = Advance::OnCharacterAssignChanged};
    // The whites of columns 1 and 2 go first. The blacks of columns 5 and 6 then stand at 3 and 4,
    // where the second erase points. That last step passes false, so the bottom bar is enabled
    // when the lesson ends.
    return {
        .Id = "BattleTutorialWave2",
        .CheckingBattleName = "battle_tutorial_wave_2",
        .InitialStonePattern = {{G, W, W, W, G, B, B, G}, {G, W, W, B, W, B, B, G}},
        .IsSuppressingSkillInfo = true,
        .IsSuppressingBattlerInfoUi = true,
        .IsSuppressingAssistant = true,
        .TurnDataList = {
            {Exactly(4, 1, 2),
             {waitForTurn, Erase(Trigger::ImmediatelyAfter, 4, Stone(0, 1), Stone(1, 2), "Tutorial/step1-3", "1_3")}},
            {Exactly(4, 3, 4),
             {aim, Erase(Trigger::ImmediatelyAfter, 4, Stone(0, 3), Stone(1, 4), "Tutorial/step1-5", "1_5", false)}}}};
}

// Everything is covered but a figure, until it is confirmed.
BattleTutorialStep Figure(bool erasing, const char* analytics) {
    return {.TriggerCondition = Trigger::OnFriendlyTurnStart,
            .IsMaskActive = true,
            .IsMaskingAll = true,
            .IsEraseFigureActive = erasing,
            .IsReviveFigureActive = !erasing,
            .AnalyticsEventKey = analytics,
            .IsBlockingBottomUi = true,
            .IsBlockingStonePanel = true,
            .AdvanceCondition = Advance::OnTutorialConfirmClicked};
}

BattleTutorialStep TellOfEnemy(bool blocksBar, Advance advance) {
    // Bar and stones are blocked together or not at all.
    return {.TriggerCondition = Trigger::OnFriendlyTurnStart,
            .IsMaskActive = true,
            .MaskingTargets = {Enemy(0)},
            .IsFingerIndicatorActive = true,
            .IsTextActive = true,
            .TextKey = "Tutorial/enemyInfo-1",
            .IsBlockingBottomUi = blocksBar,
            .IsBlockingStonePanel = blocksBar,
            .AdvanceCondition = advance};
}

BattleTutorialStep TellOfAssistant() {
    return {.TriggerCondition = Trigger::OnFriendlyTurnStart,
            .IsMaskActive = true,
            .MaskingTargets = {Assistant(0)},
            .IsTextActive = true,
            .TextKey = "Tutorial/assistant-1",
            .IsBlockingIdleBall = true,
            .IsBlockingStonePanel = true,
            .AdvanceCondition = Advance::OnSkillInfoEnded};
}

}  // namespace

// Lessons with a battle name belong to that battle; the two without one may begin in any battle
// once their conditions hold. The empty first member of a turn stands for no limit. The order
// counts where several could begin at once.
BattleTutorialDataArchive::BattleTutorialDataArchive()
    : DataList{FirstWave(),
               SecondWave(),
               {.Id = "BattleTutorialWave3",
                .CheckingBattleName = "battle_tutorial_wave_3",
                .IsForceRecreateStoneGenerator = true,
                .TurnDataList = {{{}, {Figure(true, "1_6")}}}},
               {.Id = "AssistantTutorial",
                .IsCheckingOnlyTriggerOnce = true,
                .IsCheckingMyAssistantExist = true,
                .TurnDataList = {{{}, {TellOfAssistant()}}}},
               {.Id = "ReviveTutorial",
                .IsCheckingOnlyTriggerOnce = true,
                .IsCheckingAnyFriendlyBattlerDead = true,
                .TurnDataList = {{{}, {Figure(false, "")}}}},
               {.Id = "EnemyInfoTutorial",
                .IsCheckingOnlyTriggerOnce = true,
                .CheckingBattleName = "enemy_info_tutorial_wave_1",
                .TurnDataList = {{{}, {TellOfEnemy(true, Advance::OnClickingTarget)}}}},
               {.Id = "EnemyInfoTutorialExpo",
                .CheckingBattleName = "enemy_info_tutorial_wave_expo",
                .TurnDataList = {{{}, {TellOfEnemy(false, Advance::OnTouchedAny)}}}}} {}

const BattleTutorialData* BattleTutorialDataArchive::GetTutorialDataByBattleName(std::string_view battleName) const {
    // An empty name would match the first lesson that has none, hence the test below. The result
    // points into DataList and holds only as long as that vector isn't changed.
    const auto found = std::ranges::find(DataList, battleName, &BattleTutorialData::CheckingBattleName);
    return battleName.empty() || found == DataList.end() ? nullptr : &*found;
}

}  // namespace Tavrin::Omber::Tutorial::Battle
