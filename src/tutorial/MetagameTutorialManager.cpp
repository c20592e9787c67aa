#include "tutorial/MetagameTutorialManager.h"

#include <utility>

#include "async/util/DeltaTimer.h"
#include "data/player/IPlayer.h"
#include "engine/render/Screen.h"
#include "tutorial/TutorialFlagDataStore.h"
#include "ui/common/IBackButtonRegister.h"

namespace Tavrin::Omber::Tutorial::Metagame {

using Tessel::NextFrame;
using Advance = TutorialAdvanceCondition;
using Step = MetagameTutorialStep;
using Trigger = TutorialTriggerCondition;

namespace {

constexpr const char* kWindowOverPage = "PlayerNamePanel";

bool IsTriggered(const Step& step, Trigger trigger, const std::string& panelId) {
    if (step.TriggerCondition == Trigger::ImmediatelyAfter) return true;
    if (step.TriggerCondition != trigger) return false;
    return trigger != Trigger::OnTransitionToPanelEnd || step.TriggerPanelId.empty() || step.TriggerPanelId == panelId;
}

}  // namespace

MetagameTutorialManager::MetagameTutorialManager(MetagameTutorialDataArchive archive,
                                                 std::shared_ptr<ITutorialFlagDataStore> flagDataStore,
                                                 const IPlayer& player, Common::IBackButtonRegister& backButtonRegister,
                                                 const LevelSelectInfo& levelSelectInfo, const GameData& gameData)
    : _archive(std::move(archive)),
      _flagDataStore(std::move(flagDataStore)),
      _player(player),
      _backButtonRegister(backButtonRegister),
      _levelSelectInfo(levelSelectInfo),
      _gameData(gameData) {}

void MetagameTutorialManager::BindMetagameTutorialExecutor(IMetagameTutorialExecutor& executor,
                                                           Engine::Screen& screen) {
    _executor = &executor;
    executor.OnTutorialTriggerEvent.Connect(
        _events, [this](Trigger trigger, const std::string& panelId) { TriggerTutorial(trigger, panelId); });
    executor.OnTutorialAdvanceEvent.Connect(
        _events, [this](Advance advance, const std::string& panelId) { AdvanceTutorialStep(advance, panelId); });
    screen.Changed.Connect(_events, [this] { ShowAgain(); });
}

void MetagameTutorialManager::UnbindMetagameTutorialExecutor() {
    if (_currentTutorial) _backButtonRegister.Unlock();
    _events.Disconnect();
    _executor = nullptr;
    _panelId.clear();
}

// ---- Flags ---------------------------------------------------------------------------------------------------------

std::string MetagameTutorialManager::GetTutorialCompletedPlayerPrefsFlag(const std::string& tutorialId) {
    return kTutorialTriggeredPrefix + tutorialId;
}
bool MetagameTutorialManager::IsTutorialCompleted(const std::string& tutorialId) const {
    return IsFlagSet(GetTutorialCompletedPlayerPrefsFlag(tutorialId));
}
bool MetagameTutorialManager::IsFlagSet(const std::string& flag) const {
    return _flagDataStore->IsTutorialCompleted(flag);
}
void MetagameTutorialManager::SkipAllTutorial() { _flagDataStore->SkipAllTutorial(); }

// ---- Which lesson begins -------------------------------------------------------------------------------------------

TutorialSituation MetagameTutorialManager::Situation(Trigger trigger, const std::string& currentPanelId) const {
    return {_player, _gameData, _levelSelectInfo, *_flagDataStore, trigger, currentPanelId};
}

bool MetagameTutorialManager::IsExecutable(const MetagameTutorialData& tutorial, const TutorialSituation& situation) {
    if (IsTutorialCompleted(tutorial.Id)) return false;
    if (tutorial.activeCondition && !tutorial.activeCondition(situation)) return false;
    if (!tutorial.autoCompleteCondition || !tutorial.autoCompleteCondition(situation)) return true;
    _flagDataStore->SetTutorialFlag(GetTutorialCompletedPlayerPrefsFlag(tutorial.Id), true);
    return false;
}

std::size_t MetagameTutorialManager::FirstNotSkippableStep(const MetagameTutorialData& tutorial, std::size_t start,
                                                           const TutorialSituation& situation) {
    const auto isSkipped = [&](const Step& step) { return step.skipCondition && step.skipCondition(situation); };
    while (start < tutorial.Steps.size() && isSkipped(tutorial.Steps[start])) ++start;
    return start;
}

const Step* MetagameTutorialManager::CurrentStep() const {
    const bool isThere = _currentTutorial && _currentStepIndex < _currentTutorial->Steps.size();
    return isThere ? &_currentTutorial->Steps[_currentStepIndex] : nullptr;
}

// Only the first one that could be given counts, even if another would begin just now.
void MetagameTutorialManager::Begin(const TutorialSituation& situation) {
    for (const MetagameTutorialData& tutorial : _archive.DataList) {
        if (!IsExecutable(tutorial, situation)) continue;
        const std::size_t first = FirstNotSkippableStep(tutorial, 0, situation);
        if (first == tutorial.Steps.size()) return;
        if (!IsTriggered(tutorial.Steps[first], situation.trigger, situation.panelId)) return;
        _currentTutorial = &tutorial;
        _currentStepIndex = first;
        return Execute(tutorial.Steps[first]);
    }
}

// A step belongs to the page on which it was shown: what it uncovers is only there.
void MetagameTutorialManager::TriggerTutorial(Trigger triggerCondition, const std::string& currentPanelId) {
    const bool hasCome = triggerCondition == Trigger::OnTransitionToPanelEnd;
    if (hasCome && currentPanelId != kWindowOverPage) _panelId = currentPanelId;
    const Step* const step = CurrentStep();
    if (!step) return Begin(Situation(triggerCondition, currentPanelId));
    const bool isShown = step == _executingStep;
    const bool isBegun = IsTriggered(*step, triggerCondition, currentPanelId) || (isShown && hasCome);
    if (isBegun && (!isShown || _panelId == _stepPanelId)) {
        Execute(*step);
    } else if (hasCome) {
        LetGo();
        _isAway = true;
    }
}

// ---- Step after step -----------------------------------------------------------------------------------------------

void MetagameTutorialManager::Execute(const Step& step) {
    IMetagameTutorialExecutor& executor = *_executor;
    _isAway = false;
    _backButtonRegister.Lock();
    executor.SetActive(true);
    if (_executingStep != &step) _stepPanelId = _panelId;
    _executingStep = &step;
    ShowMask(step);
    ShowText(step);
    PointAt(step);
    if (!step.CurrentChapterId.empty()) executor.SetCurrentChapter(step.CurrentChapterId);
    if (!step.NextChapterId.empty()) executor.SwitchToSpecificChapter(step.NextChapterId);
    if (_executingStep != &step) return;  // the change of chapters has ended it, and shown the next one
    Prepare(step);
    AdvanceTutorialStep(Advance::AdvanceImmediately, {});
}

void MetagameTutorialManager::ShowMask(const Step& step) {
    _executor->SetMaskActive(step.IsMasking);
    if (!step.IsMasking) return;
    if (step.IsMaskingAll) {
        _executor->MaskAll();
    } else if (step.MaskingRegion) {
        _executor->SetUnmaskRegionCoordinate(step.MaskingRegion->min, step.MaskingRegion->max);
    } else {
        _executor->SetUnmaskRegionToMatch(step.MaskingTarget, step.MaskingTargetStringParameter);
    }
}

void MetagameTutorialManager::ShowText(const Step& step) {
    _executor->SetTextActive(!step.TextLocalizationKey.empty());
    if (step.TextLocalizationKey.empty()) return;
    std::map<std::string, std::string> parameters;
    if (const auto& generator = step.TextLocalizationParameterGeneratorGenerator) parameters = generator(_player);
    parameters.emplace("playerName", _player.Name());
    _executor->SetTerm(step.TextLocalizationKey, parameters);
    _executor->MatchTextPositionToMask();
    if (step.TextPosition) _executor->SetTextPosition(*step.TextPosition);
    _executor->SetUsePreferredTextWidth(step.IsUsePreferredTextWidth);
}

void MetagameTutorialManager::PointAt(const Step& step) {
    _executor->SetFingerIndicatorActive(step.IsShowingIndicator);
    if (!step.IsShowingIndicator) return;
    step.IndicatorPosition ? _executor->SetIndicatorPosition(*step.IndicatorPosition)
                           : _executor->MatchIndicatorPositionToMask();
}

// On a screen of another shape, what a step points at stands elsewhere.
void MetagameTutorialManager::ShowAgain() {
    const Step* const step = CurrentStep();
    if (!step || step != _executingStep || _isAway) return;
    ShowMask(*step);
    ShowText(*step);
    PointAt(*step);
    if (step->SlideIndicatorPosition) _executor->SetSlideIndicatorPosition(*step->SlideIndicatorPosition);
}

void MetagameTutorialManager::Prepare(const Step& step) {
    IMetagameTutorialExecutor& executor = *_executor;
    step.IsLockingChapterSelectionButton ? executor.LockChapterSwitch() : executor.UnlockChapterSwitch();
    executor.SetSlideFingerIndicatorActive(step.SlideIndicatorPosition.has_value());
    if (step.SlideIndicatorPosition) executor.SetSlideIndicatorPosition(*step.SlideIndicatorPosition);
    executor.SetFigureActive(step.IsShowingFigure);
    executor.SetIsBlockingRegionQuestCircularScrollDraging(step.IsBlockingRegionQuestCircularScrollDraging);
    executor.SetIsBlockingDailyQuestCircularScrollDraging(step.IsBlockingDailyQuestCircularScrollDraging);

    const auto call = [&](void (IMetagameTutorialExecutor::*what)(const std::string&), const std::string& id) {
        if (!id.empty()) (executor.*what)(id);
    };
    using Executor = IMetagameTutorialExecutor;
    call(&Executor::SetRegionQuestPanelFocus, step.FocusRegionQuestId);
    call(&Executor::SetDailyQuestPanelFocus, step.FocusDailyQuestId);
    if (step.IsSupressGashponConfirmationOnceAndSetPriceToZero) executor.SupressGashponConfirmationOnce();
    call(&Executor::SetGashaponPack, step.GashaponPackId);
    call(&Executor::MakeFightArrangementCandidateVisible, step.ForceScrollingFightArrangementHeroScrollTargetHeroId);
    call(&Executor::MakeHeroSelectCardVisible, step.ForceScrollingHeroSelectGridTargetHeroId);
    if (step.IsShowingPlayerNamePanel) executor.ShowPlayerNamePanel();
}

void MetagameTutorialManager::AdvanceTutorialStep(Advance advanceCondition, const std::string& currentPanelId) {
    if (!_executingStep || _isAway) return;
    const TutorialSituation situation = Situation(Trigger::ImmediatelyAfter, currentPanelId);
    const bool isNeedless = _executingStep->skipCondition && _executingStep->skipCondition(situation);
    if (!isNeedless && advanceCondition != _executingStep->AdvanceCondition) return;

    // Nothing can be touched until the next step shows.
    _executor->SetActive(false);
    _executor->SetMaskActive(true);
    _executor->MaskAllInvisible();
    _currentStepIndex = FirstNotSkippableStep(*_currentTutorial, _currentStepIndex + 1, situation);
    const Step* const next = CurrentStep();
    if (!next) return Complete();
    switch (next->TriggerCondition) {
        case Trigger::AfterSpecificTime: return _deferActionQueue.push_back({next->DelayedTriggerTime, next});
        case Trigger::NextFrame: return _deferActionQueue.push_back({0, next});
        case Trigger::ImmediatelyAfter: return Execute(*next);
        default: return;
    }
}

void MetagameTutorialManager::Complete() {
    LetGo();
    _executingStep = nullptr;
    const MetagameTutorialData& ended = *std::exchange(_currentTutorial, nullptr);
    _flagDataStore->SetTutorialFlag(GetTutorialCompletedPlayerPrefsFlag(ended.Id), true);
}

void MetagameTutorialManager::LetGo() {
    _backButtonRegister.Unlock();
    _executor->SetActive(false);
    _executor->SetSlideFingerIndicatorActive(false);
    _executor->UnlockChapterSwitch();
    _executor->SetIsBlockingRegionQuestCircularScrollDraging(false);
    _executor->SetIsBlockingDailyQuestCircularScrollDraging(false);
}

// What waits stays in the queue until it is done: the menus may close meanwhile, and open again.
Tessel::Routine MetagameTutorialManager::DeferExecutor() {
    co_yield NextFrame;
    for (;;) {
        while (_deferActionQueue.empty() || !_executor) co_yield NextFrame;
        const DelayedAction action = _deferActionQueue.front();
        for (float timer = 0; timer < action.delayedTime; co_yield NextFrame) timer += DeltaTimer::Timer().DeltaTime();
        if (!_executor) continue;
        _deferActionQueue.pop_front();
        if (action.step == CurrentStep()) Execute(*action.step);
        co_yield NextFrame;
    }
}

}  // namespace Tavrin::Omber::Tutorial::Metagame
