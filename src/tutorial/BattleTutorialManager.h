#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/view/stage/IBattleTutorials.h"
#include "tutorial/BattleTutorialDataArchive.h"

namespace Engine {
class Random;
}
namespace Tavrin::Omber::Common {
class IBackButtonRegister;
}

namespace Tavrin::Omber::Tutorial {

class ITutorialFlagDataStore;

namespace Battle {

// The lessons of battles, step after step: each is begun by something that happens, and ended by something that the
// player does. Meanwhile the back key does nothing.
class BattleTutorialManager final : public IBattleTutorialManager {
public:
    static constexpr const char* BattleTutorialPlayPrefsKey = "IsBattleTutorialTriggered";
    static constexpr const char* TutorialTriggeredPlayerPrefsPrefix = "BattleTutorialTriggered_";
    static constexpr std::string_view BattleTutorialLevelIdPrefix = "tutorial_001_00";
    static constexpr const char* BattleTutorialQuestId = "617";

    BattleTutorialManager(BattleTutorialDataArchive archive, std::shared_ptr<ITutorialFlagDataStore> flagDataStore,
                          Common::IBackButtonRegister& backButtonRegister, Engine::Random& random);

    // Whether the player has yet to win the opening battles.
    bool IsShowingBattleTutorial() const;
    void SetIsShowingBattleTutorial(bool showing) override;
    bool IsBattleTutorial(const std::string& levelId) const override;

    bool SetupBeforeBattle(IBattleTutorialExecutor& executor, const std::string& battleName) override;
    void TriggerTutorialStep(IBattleTutorialExecutor& executor, BattleTutorialTriggerType trigger) override;
    void AdvanceTutorial(IBattleTutorialExecutor& executor, BattleTutorialAdvanceType advance) override;
    void ForceQuitTutorial() override;

private:
    bool IsOver(const BattleTutorialData& tutorial) const;
    bool CanBegin(const BattleTutorialData& tutorial, IBattleTutorialExecutor& executor,
                  BattleTutorialTriggerType trigger) const;
    // None before the first, between lessons, and after the last.
    const BattleTutorialStep* CurrentStep() const;
    void Begin(const BattleTutorialData* tutorial);
    void Execute(IBattleTutorialExecutor& executor, const BattleTutorialStep& step);
    bool SetUpBoard(const BattleTutorialData& tutorial, IBattleTutorialExecutor& executor);

    const BattleTutorialDataArchive _archive;
    const std::shared_ptr<ITutorialFlagDataStore> _flagDataStore;
    Common::IBackButtonRegister& _backButtonRegister;
    Engine::Random& _random;
    std::vector<std::string> _currentBattleTriggeredIdList;
    const BattleTutorialData* _current = nullptr;
    std::size_t _currentTurnIndex = 0, _currentStepIndex = 0;
    Engine::Connections _erases;  // on the board of the present battle
};

}  // namespace Battle
}  // namespace Tavrin::Omber::Tutorial
