/*
 * Runs the archive's lessons during a battle, step by step. SetupBeforeBattle picks a lesson by
 * battle name and prepares the board. TriggerTutorialStep shows the step whose moment has come, or
 * looks for a lesson to begin when none is under way, and AdvanceTutorial leaves a step once the
 * event it waits for arrives. They share the current lesson with its turn and step indices, which
 * CurrentStep turns into a step or null.
 */
#include "tutorial/BattleTutorialManager.h"

#include <algorithm>

#include "battle/model/stones/StoneGenerator.h"
#include "battle/model/stones/StonePanel.h"
#include "tutorial/TutorialFlagDataStore.h"
#include "ui/common/IBackButtonRegister.h"

namespace Tavrin::Omber::Tutorial::Battle {

using BattleModel::BattleTurn;
using BattleModel::StonePanel;

BattleTutorialManager::BattleTutorialManager(BattleTutorialDataArchive archive,
                                             std::shared_ptr<ITutorialFlagDataStore> flagDataStore,
                                             Common::IBackButtonRegister& backButtonRegister, Engine::Random& random)
    : _archive(std::move(archive)),
      _flagDataStore(std::move(flagDataStore)),
      _backButtonRegister(backButtonRegister),
      _random(random) {}

// ---- The opening battles -------------------------------------------------------------------------------------------

bool BattleTutorialManager::IsShowingBattleTutorial() const {
    return !_flagDataStore->IsTutorialCompleted(std::string(TutorialTriggeredPlayerPrefsPrefix) +
                                                BattleTutorialPlayPrefsKey);
}

void BattleTutorialManager::SetIsShowingBattleTutorial(bool showing) {
    // The store holds the opposite, completion, so showing the tutorial again means clearing the
    // flag.
    _flagDataStore->SetTutorialFlag(std::string(TutorialTriggeredPlayerPrefsPrefix) + BattleTutorialPlayPrefsKey,
                                    !showing);
}

bool BattleTutorialManager::IsBattleTutorial(const std::string& levelId) const {
    return levelId.starts_with(BattleTutorialLevelIdPrefix);
}

// ---- Before a battle -----------------------------------------------------------------------------------------------

bool BattleTutorialManager::IsOver(const BattleTutorialData& tutorial) const {
    // A lesson that may repeat is never over, whatever the store says.
    return tutorial.IsCheckingOnlyTriggerOnce &&
           _flagDataStore->IsTutorialCompleted(TutorialTriggeredPlayerPrefsPrefix + tutorial.Id);
}

bool BattleTutorialManager::SetupBeforeBattle(IBattleTutorialExecutor& executor, const std::string& battleName) {
    executor.SetTutorialUiActive(false);
    _currentBattleTriggeredIdList.clear();
    // The handler from an earlier battle refers to that battle's executor, so it is cut before a
    // new board is set up.
    _erases.Disconnect();
    const BattleTutorialData* const tutorial = _archive.GetTutorialDataByBattleName(battleName);
    if (!tutorial || IsOver(*tutorial)) return false;

    // Entered at once, so that CanBegin refuses this lesson for the rest of the battle.
    _currentBattleTriggeredIdList.push_back(tutorial->Id);
    const bool isStonePanelChanged = SetUpBoard(*tutorial, executor);
    executor.SetUiSuppressing(tutorial->IsSuppressingBattlerInfoUi, tutorial->IsSuppressingSkillInfo,
                              tutorial->IsSuppressingAssistant);
    if (tutorial->IsLockingTargetAssign) executor.LockTargetAssign();
    // Shows nothing yet: the first step waits until TriggerTutorialStep brings its trigger.
    Begin(tutorial);
    return isStonePanelChanged;
}

bool BattleTutorialManager::SetUpBoard(const BattleTutorialData& tutorial, IBattleTutorialExecutor& executor) {
    // Goes before a pattern, and returns without setting limits for erasing.
    if (tutorial.IsForceRecreateStoneGenerator) {
        executor.SetStonePanel(BattleTurn::FriendTurn,
                               std::make_shared<StonePanel>(std::make_unique<BattleModel::StoneGenerator>(_random)));
        return true;
    }
    if (tutorial.InitialStonePattern.empty()) return false;
    auto stones = std::make_unique<BattleModel::TutorialStoneGenerator>(tutorial.InitialStonePattern);
    executor.SetStonePanel(BattleTurn::FriendTurn, std::make_shared<StonePanel>(std::move(stones)));
    const auto rule = std::make_shared<BattleModel::LimitedEraseToUseStoneInputLogic>();
    for (const auto& turn : tutorial.TurnDataList) {
        // A turn without limits still gets an entry, so that the places in Limiters match the
        // turns.
        rule->Limiters.push_back(turn.StoneEraseLimitPerTurn.value_or(kNoLimit));
    }
    // The handler refers to this manager and to the executor, so both have to live until _erases
    // is disconnected.
    rule->OnValidErase.Connect(
        _erases, [this, &executor] { AdvanceTutorial(executor, BattleTutorialAdvanceType::OnValidStoneErase); });
    executor.SetStoneInputLogic(rule);
    return true;
}

// ---- Step after step -----------------------------------------------------------------------------------------------

const BattleTutorialStep* BattleTutorialManager::CurrentStep() const {
    // Null without a lesson, and also after its last turn: _current then stays set while the turn
    // index has run past the end.
    if (!_current || _currentTurnIndex >= _current->TurnDataList.size()) return nullptr;
    const auto& steps = _current->TurnDataList[_currentTurnIndex].StepList;
    return _currentStepIndex < steps.size() ? &steps[_currentStepIndex] : nullptr;
}

void BattleTutorialManager::Begin(const BattleTutorialData* tutorial) {
    // Points into _archive.DataList, which must not change while a lesson is set.
    _current = tutorial;
    _currentTurnIndex = 0;
    _currentStepIndex = 0;
}

// Writes no flag, so a lesson that runs only once can return in a later battle. In this one its id
// stays listed and keeps it from starting again.
void BattleTutorialManager::ForceQuitTutorial() {
    _erases.Disconnect();
    Begin(nullptr);
}

void BattleTutorialManager::Execute(IBattleTutorialExecutor& executor, const BattleTutorialStep& step) {
    _backButtonRegister.Lock();
    executor.ExecuteTutorialStep(step);
}

bool BattleTutorialManager::CanBegin(const BattleTutorialData& tutorial, IBattleTutorialExecutor& executor,
                                     BattleTutorialTriggerType trigger) const {
    if (!tutorial.CheckingBattleName.empty() && tutorial.CheckingBattleName != executor.GetBattleName()) return false;
    if (IsOver(tutorial)) return false;
    if (tutorial.IsCheckingMyAssistantExist && !executor.HasMyAssistantOnTeam()) return false;
    if (tutorial.IsCheckingPlayerPlayedThisBattle && !executor.IsCurrentBattlePlayedMoreThanOnce()) return false;
    if (tutorial.IsCheckingAnyFriendlyBattlerDead && !executor.HasAnyFriendlyBattlerDead()) return false;
    return tutorial.TurnDataList.front().StepList.front().TriggerCondition == trigger &&
           std::ranges::find(_currentBattleTriggeredIdList, tutorial.Id) == _currentBattleTriggeredIdList.end();
}

// Of several that begin at once, the last one goes on.
void BattleTutorialManager::TriggerTutorialStep(IBattleTutorialExecutor& executor, BattleTutorialTriggerType trigger) {
    // While a lesson has a step left no other may begin, even if that step waits for a different
    // trigger.
    if (const BattleTutorialStep* step = CurrentStep()) {
        if (step->TriggerCondition == trigger) Execute(executor, *step);
        return;
    }
    for (const BattleTutorialData& tutorial : _archive.DataList) {
        if (!CanBegin(tutorial, executor, trigger)) continue;
        _currentBattleTriggeredIdList.push_back(tutorial.Id);
        Begin(&tutorial);
        // Not null, because CanBegin has just read this first step.
        Execute(executor, *CurrentStep());
    }
}

void BattleTutorialManager::AdvanceTutorial(IBattleTutorialExecutor& executor, BattleTutorialAdvanceType advance) {
    const BattleTutorialStep* const step = CurrentStep();
    // An event that the current step doesn't wait for changes nothing.
    if (!step || step->AdvanceCondition != advance) return;
    if (step->IsBlockingBottomUiAfterAdvance) {
        executor.DisabledBottomUi();
    } else {
        executor.EnableBottomUi();
    }

    ++_currentStepIndex;
    if (const BattleTutorialStep* next = CurrentStep()) {
        // In the second wave the end of a turn brings up the erase step at once. A step with
        // another trigger stays hidden until TriggerTutorialStep shows it.
        if (next->TriggerCondition == BattleTutorialTriggerType::ImmediatelyAfter) {
            executor.ExecuteTutorialStep(*next);
        } else {
            executor.SetTutorialUiActive(false);
        }
        return;
    }
    // The steps of this turn are used up. In the first wave, with two turns of one step, the first
    // erase leads to turn 1, step 0, and the second to turn 2, which is the end.
    _currentStepIndex = 0;
    ++_currentTurnIndex;
    executor.SetTutorialUiActive(false);
    if (_currentTurnIndex < _current->TurnDataList.size()) return;
    // Lessons that may repeat leave no flag behind.
    if (_current->IsCheckingOnlyTriggerOnce) {
        _flagDataStore->SetTutorialFlag(TutorialTriggeredPlayerPrefsPrefix + _current->Id, true);
    }
    _backButtonRegister.Unlock();
}

}  // namespace Tavrin::Omber::Tutorial::Battle
