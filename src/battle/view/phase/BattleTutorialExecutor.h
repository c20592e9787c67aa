#pragma once

#include <optional>

#include "async/executors/Routine.h"
#include "battle/view/stage/IBattleTutorials.h"
#include "engine/core/Signal.h"

namespace GamePlay {

class BattleManagerView;

// Gives lessons in a battle: tells their manager what happens and what the player does, shows the steps, and keeps the
// player from all that a step forbids.
class BattleTutorialExecutor final : public IBattleTutorialExecutor {
public:
    // Both outlive it.
    BattleTutorialExecutor(BattleManagerView& battle, IBattleTutorialManager& manager);

    void OnBattleStart() { _manager.TriggerTutorialStep(*this, BattleTutorialTriggerType::OnBattleStart); }
    // Answers whether the lesson has a board of its own.
    bool SetupBeforeBattle() { return _manager.SetupBeforeBattle(*this, GetBattleName()); }
    // Whenever all of a turn was shown.
    void OnTurnShown(BattleModel::BattleTurn next);

    bool HasMyAssistantOnTeam() override;
    bool HasAnyFriendlyBattlerDead() override;
    bool IsCurrentBattlePlayedMoreThanOnce() override;
    const std::string& GetBattleName() override;
    void SetStonePanel(BattleModel::BattleTurn side, std::shared_ptr<BattleModel::StonePanel> board) override;
    void SetStoneInputLogic(std::shared_ptr<BattleModel::StoneInputLogic> logic) override;
    void SetUiSuppressing(bool isSuppressingBattlerInfoUi, bool isSuppressingSkillInfo,
                          bool isSuppressingAssistant) override;
    void LockTargetAssign() override;
    void ExecuteTutorialStep(const BattleTutorialStep& step) override;
    void SetTutorialUiActive(bool isActive) override;
    // With its stones, which a step may have kept closed. The bar opens only when it is the player's turn as well.
    void EnableBottomUi() override;
    void DisabledBottomUi() override { SetBottomUiActive(false); }

private:
    void ShowAgain();
    Tavrin::Tessel::Routine Explain(BattleTutorialStep step, int number);
    void ShowMask(IInGameTutorialUiView& overlay, const BattleTutorialStep& step) const;
    void LockInput(const BattleTutorialStep& step);
    void SetBottomUiActive(bool isActive);

    BattleManagerView& _battle;
    IBattleTutorialManager& _manager;
    int _latestStep = 0;
    std::optional<BattleTutorialStep> _shown;
    Engine::Connections _hooks;
};

}  // namespace GamePlay
