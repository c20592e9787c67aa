#include "battle/view/phase/BattleTutorialExecutor.h"

#include <optional>

#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/phase/GamePlayCheckContent.h"
#include "battle/view/stage/BattleData.h"
#include "battle/view/stage/IBattleLevel.h"
#include "battle/view/stage/IBattleUI.h"
#include "data/analytics/IAnalytics.h"
#include "engine/render/Screen.h"
#include "engine/text/Localization.h"

namespace GamePlay {

using namespace Engine;
using Advance = BattleTutorialAdvanceType;
using Tavrin::Tessel::Routine;

namespace {

std::optional<TransformMaskingInfo> RegionOf(IBattleLevel& level, const BattleTutorialMaskingTarget& target) {
    const auto onScreen = [](const std::optional<Box3>& bounds) {
        return bounds ? std::optional<TransformMaskingInfo>({nullptr, *bounds}) : std::nullopt;
    };
    IBattleUI& ui = *level.Scenery().Ui;
    switch (target.Type) {
        case BattleTutorialMaskingTargetType::Stone:
            return onScreen(ui.StoneBounds(target.ParameterOne, target.ParameterTwo));
        case BattleTutorialMaskingTargetType::Assistant: return onScreen(ui.AssistantBounds(target.ParameterOne));
        case BattleTutorialMaskingTargetType::Enemy: {
            const auto& enemies = level.Actors().Enemies();
            const auto index = static_cast<std::size_t>(target.ParameterOne);
            if (index >= enemies.size()) return std::nullopt;
            return TransformMaskingInfo{level.Scenery().MainCamera(), enemies[index]->GetBounds()};
        }
    }
    return std::nullopt;
}

}  // namespace

BattleTutorialExecutor::BattleTutorialExecutor(BattleManagerView& battle, IBattleTutorialManager& manager)
    : _battle(battle), _manager(manager) {
    const auto hook = [this](Signal<>& event, Advance advance) {
        event.Connect(_hooks, [this, advance] { _manager.AdvanceTutorial(*this, advance); });
    };
    BattlePlayer& player = battle.Player();
    hook(player.OnAssignedTargetChanged, Advance::OnCharacterAssignChanged);
    hook(player.OnClickingTarget, Advance::OnClickingTarget);
    player.OnTouchedAnywhere.Connect(_hooks, [this] {
        // An answer isn't meant for the step that waits for it.
        const GamePlayCheckContent* const question = _battle.Ui().GamePlayCheckPanelContent();
        if (!question || !question->IsShown()) _manager.AdvanceTutorial(*this, Advance::OnTouchedAny);
    });
    hook(player.OnCastAssistantSkill, Advance::OnCastAssistantSkill);
    battle.Part<Screen>().Changed.Connect(_hooks, [this] { ShowAgain(); });
    hook(battle.Ui().OnSkillInfoEnded, Advance::OnSkillInfoEnded);
    hook(battle.Ui().OnTutorialFigureConfirmButtonClicked, Advance::OnTutorialConfirmClicked);
}

void BattleTutorialExecutor::OnTurnShown(BattleModel::BattleTurn next) {
    if (next == BattleModel::BattleTurn::FriendTurn) {
        _manager.TriggerTutorialStep(*this, BattleTutorialTriggerType::OnFriendlyTurnStart);
    }
    _manager.AdvanceTutorial(*this, Advance::OnTurnEnded);
}

// ---- What the manager asks -----------------------------------------------------------------------------------------

// Whoever still rests has nothing to say when he is touched.
bool BattleTutorialExecutor::HasMyAssistantOnTeam() {
    const BattleModel::BattleManager& model = _battle.Model();
    return model.IsAssistantExists(0) && (model.IsAssistantPassive(0) || model.CanAssistantCast(0));
}

bool BattleTutorialExecutor::HasAnyFriendlyBattlerDead() { return _battle.Model().IsAnyPlayerDead(); }
bool BattleTutorialExecutor::IsCurrentBattlePlayedMoreThanOnce() { return _battle.Model().QuestClearCount() > 0; }
const std::string& BattleTutorialExecutor::GetBattleName() { return _battle.BattleName(); }

// ---- What it sets up -----------------------------------------------------------------------------------------------

void BattleTutorialExecutor::SetStonePanel(BattleModel::BattleTurn side,
                                           std::shared_ptr<BattleModel::StonePanel> board) {
    _battle.SetStonePanel(side, std::move(board));
}

void BattleTutorialExecutor::SetStoneInputLogic(std::shared_ptr<BattleModel::StoneInputLogic> logic) {
    _battle.Ui().Board().SetStoneInputLogic(std::move(logic));
}

void BattleTutorialExecutor::SetUiSuppressing(bool isSuppressingBattlerInfoUi, bool isSuppressingSkillInfo,
                                              bool isSuppressingAssistant) {
    IBattleUI& ui = _battle.Ui();
    ui.SetSuppressingBattlerInfo(isSuppressingBattlerInfoUi);
    ui.SetSuppressingSkillInfo(isSuppressingSkillInfo);
    ui.SetSuppressingAssistant(isSuppressingAssistant);
}

void BattleTutorialExecutor::LockTargetAssign() {
    _battle.Player().SetAllowedAssignTargets(BattleManagerView::Views());
}

void BattleTutorialExecutor::SetBottomUiActive(bool isActive) { _battle.Ui().SetActive(isActive); }

void BattleTutorialExecutor::EnableBottomUi() {
    _battle.Ui().SetSuppressingStonePanel(false);
    SetBottomUiActive(true);
}

void BattleTutorialExecutor::SetTutorialUiActive(bool isActive) {
    if (!isActive) {
        ++_latestStep;  // what hasn't been shown yet won't be
        _shown.reset();
    }
    if (auto* overlay = _battle.Ui().TutorialUi()) overlay->SetActive(isActive);
}

// ---- Steps ---------------------------------------------------------------------------------------------------------

void BattleTutorialExecutor::ExecuteTutorialStep(const BattleTutorialStep& step) {
    _shown = step;
    _battle.Executer().Run(Explain(step, ++_latestStep));
}

// On a screen of another shape, what a step points at stands elsewhere.
void BattleTutorialExecutor::ShowAgain() {
    if (_shown) _battle.Executer().Run(Explain(*_shown, ++_latestStep));
}

// Another step, or the end of the lesson, may come before all of this one is shown. Nobody could answer a question
// below it.
Routine BattleTutorialExecutor::Explain(BattleTutorialStep step, int number) {
    co_yield GamePlayCheckContent::UntilFree(_battle.Ui().GamePlayCheckPanelContent());
    if (number != _latestStep) co_return;
    if (const Ref<IInGameTutorialUiView> overlay = _battle.Ui().TutorialUi()) {
        ShowMask(*overlay, step);
        overlay->SetTextAlpha(0);
        overlay->SetTextActive(step.IsTextActive);
        if (step.IsTextActive) {
            overlay->SetText(Localization::Current().TranslateOrTerm(step.TextKey));
            co_yield Tavrin::Tessel::NextFrame;  // the box has found its size
            if (!overlay || number != _latestStep) co_return;
            overlay->MatchTextPositionToMask();
            overlay->SetTextAlpha(1);
        }
        overlay->SetErase2IndicatorActive(step.IsErase2IndicatorActive);
        overlay->SetErase4IndicatorActive(step.IsErase4IndicatorActive);
        overlay->SetFingerIndicatorActive(step.IsFingerIndicatorActive);
        if (step.IsMaskActive && !step.IsMaskingAll) overlay->MatchIndicatorPositionToMask();
        overlay->SetEraseFigureActive(step.IsEraseFigureActive);
        overlay->SetReviveFigureActive(step.IsReviveFigureActive);
    }
    _shown->AnalyticsEventKey.clear();  // told once, however often it is shown
    LockInput(step);
    auto* const analytics = _battle.Level().PlayerBattleData()->Analytics;
    if (analytics && !step.AnalyticsEventKey.empty()) analytics->LogTutorialStep(step.AnalyticsEventKey);
}

void BattleTutorialExecutor::ShowMask(IInGameTutorialUiView& overlay, const BattleTutorialStep& step) const {
    if (step.IsMaskActive && step.IsMaskingAll) {
        overlay.SetMaskActive(true);
        overlay.MaskAll();
    } else if (step.IsMaskActive && !step.MaskingTargets.empty()) {  // without any, the same stays uncovered
        std::vector<TransformMaskingInfo> regions;
        for (const BattleTutorialMaskingTarget& target : step.MaskingTargets) {
            if (const auto region = RegionOf(_battle.Level(), target)) regions.push_back(*region);
        }
        overlay.SetMaskActive(true);
        overlay.SetUnmaskRegionToMatch(regions);
    }
    overlay.SetMaskActive(step.IsMaskActive);
}

void BattleTutorialExecutor::LockInput(const BattleTutorialStep& step) {
    if (step.IsBlockingAssignedCharacterChange) {
        LockTargetAssign();
    } else if (step.IsLimitingAssignedCharacterChange) {
        const auto& enemies = _battle.Level().Actors().Enemies();
        const auto index = static_cast<std::size_t>(step.AllowedAssignedEnemyCharacterIndex);
        // Who isn't there can't be chosen: then anybody will do.
        _battle.Player().SetAllowedAssignTargets(
            index < enemies.size() ? std::optional(BattleManagerView::Views{enemies[index]}) : std::nullopt);
    } else {
        _battle.Player().SetAllowedAssignTargets(std::nullopt);
    }
    SetBottomUiActive(!step.IsBlockingBottomUi);
    _battle.Ui().SetSuppressingStonePanel(step.IsBlockingStonePanel);
}

}  // namespace GamePlay
