#pragma once

#include <deque>
#include <memory>
#include <string>

#include "async/executors/Routine.h"
#include "tutorial/MetagameTutorialDataArchive.h"

namespace Engine {
class Screen;
}
namespace Tavrin::Omber::Common {
class IBackButtonRegister;
}

namespace Tavrin::Omber::Tutorial::Metagame {

// The lessons of the menus, step after step: each is begun by something that happens there, and ended by something that
// the player does. Meanwhile the back key does nothing. Whoever comes to another page than the lesson expects goes on
// freely, and is led again once he is back.
class MetagameTutorialManager final {
public:
    // All but the archive outlive it.
    MetagameTutorialManager(MetagameTutorialDataArchive archive, std::shared_ptr<ITutorialFlagDataStore> flagDataStore,
                            const IPlayer& player, Common::IBackButtonRegister& backButtonRegister,
                            const LevelSelectInfo& levelSelectInfo, const GameData& gameData);

    // The menus have opened, and are to close. A lesson survives that.
    void BindMetagameTutorialExecutor(IMetagameTutorialExecutor& executor, Engine::Screen& screen);
    void UnbindMetagameTutorialExecutor();

    void TriggerTutorial(TutorialTriggerCondition triggerCondition, const std::string& currentPanelId);
    void AdvanceTutorialStep(TutorialAdvanceCondition advanceCondition, const std::string& currentPanelId);
    // Begins the steps that wait for their time. Never ends.
    Tessel::Routine DeferExecutor();

    bool IsRunning() const { return _currentTutorial != nullptr; }
    bool IsTutorialCompleted(const std::string& tutorialId) const;
    bool IsFlagSet(const std::string& flag) const;
    static std::string GetTutorialCompletedPlayerPrefsFlag(const std::string& tutorialId);
    void SkipAllTutorial();

private:
    struct DelayedAction {
        float delayedTime = 0;
        const MetagameTutorialStep* step = nullptr;
    };

    TutorialSituation Situation(TutorialTriggerCondition trigger, const std::string& currentPanelId) const;
    // None after the last.
    const MetagameTutorialStep* CurrentStep() const;
    bool IsExecutable(const MetagameTutorialData& tutorial, const TutorialSituation& situation);
    static std::size_t FirstNotSkippableStep(const MetagameTutorialData& tutorial, std::size_t start,
                                             const TutorialSituation& situation);

    void Begin(const TutorialSituation& situation);
    void Execute(const MetagameTutorialStep& step);
    void ShowMask(const MetagameTutorialStep& step);
    void ShowText(const MetagameTutorialStep& step);
    void PointAt(const MetagameTutorialStep& step);
    void ShowAgain();
    void Prepare(const MetagameTutorialStep& step);
    void Complete();
    void LetGo();

    const MetagameTutorialDataArchive _archive;
    const std::shared_ptr<ITutorialFlagDataStore> _flagDataStore;
    const IPlayer& _player;
    Common::IBackButtonRegister& _backButtonRegister;
    const LevelSelectInfo& _levelSelectInfo;
    const GameData& _gameData;

    IMetagameTutorialExecutor* _executor = nullptr;  // none while the menus are closed
    Engine::Connections _events;
    const MetagameTutorialData* _currentTutorial = nullptr;
    std::size_t _currentStepIndex = 0;
    const MetagameTutorialStep* _executingStep = nullptr;  // the last one; still there when it is over
    std::string _panelId, _stepPanelId;                    // where the player is, and where he was shown that step
    bool _isAway = false;  // from the page of the lesson: what he does there doesn't count
    std::deque<DelayedAction> _deferActionQueue;
};

}  // namespace Tavrin::Omber::Tutorial::Metagame
