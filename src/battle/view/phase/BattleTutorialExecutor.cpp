#include "battle/view/phase/BattleTutorialExecutor.h"

#include <optional>

#include "battle/view/phase/BattleManagerView.h"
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

std::optional<TransformMaskingInfo> RegionOf(const BattleTutorialMaskingTarget& target) {
    const auto onScreen = [](const std::optional<Box3>& bounds) {
        return bounds ? std::optional<TransformMaskingInfo>({nullptr, *bounds}) : std::nullopt;
    };
    IBattleUI* const ui = IBattleUI::Current();
    IBattleLevel* const level = IBattleLevel::Current();
    switch (target.Type) {
        case BattleTutorialMaskingTargetType::Stone:
            return ui ? onScreen(ui->StoneBounds(target.ParameterOne, target.ParameterTwo)) : std::nullopt;
        case BattleTutorialMaskingTargetType::Assistant:
            return ui ? onScreen(ui->AssistantBounds(target.ParameterOne)) : std::nullopt;
        case BattleTutorialMaskingTargetType::Enemy: {
            const auto enemies = level ? level->Enemies() : IBattleLevel::Views();
            const auto index = static_cast<std::size_t>(target.ParameterOne);
            if (index >= enemies.size()) return std::nullopt;
            return TransformMaskingInfo{level->MainCamera(), enemies[index]->GetBounds()};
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
    hook(battle.OnAssignedTargetChanged, Advance::OnCharacterAssignChanged);
    hook(battle.OnClickingTarget, Advance::OnClickingTarget);
    hook(battle.OnTouchedAnywhere, Advance::OnTouchedAny);
    hook(battle.OnCastAssistantSkill, Advance::OnCastAssistantSkill);
    battle.Part<Screen>().Changed.Connect(_hooks, [this] { ShowAgain(); });
    if (IBattleUI* ui = IBattleUI::Current()) {
        hook(ui->OnSkillInfoEnded, Advance::OnSkillInfoEnded);
        hook(ui->OnTutorialFigureConfirmButtonClicked, Advance::OnTutorialConfirmClicked);
    }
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
    if (IBattleUI* ui = IBattleUI::Current()) ui->Board().SetStoneInputLogic(std::move(logic));
}

void BattleTutorialExecutor::SetUiSuppressing(bool isSuppressingBattlerInfoUi, bool isSuppressingSkillInfo,
                                              bool isSuppressingAssistant) {
    IBattleUI* const ui = IBattleUI::Current();
    if (!ui) return;
    ui->SetSuppressingBattlerInfo(isSuppressingBattlerInfoUi);
    ui->SetSuppressingSkillInfo(isSuppressingSkillInfo);
    ui->SetSuppressingAssistant(isSuppressingAssistant);
}

void BattleTutorialExecutor::LockTargetAssign() { _battle.SetAllowedAssignTargets(BattleManagerView::Views()); }

void BattleTutorialExecutor::SetBottomUiActive(bool isActive) {
    if (IBattleUI* ui = IBattleUI::Current()) ui->SetActive(isActive);
}

void BattleTutorialExecutor::EnableBottomUi() {
    if (IBattleUI* ui = IBattleUI::Current()) ui->SetSuppressingStonePanel(false);
    SetBottomUiActive(true);
}

void BattleTutorialExecutor::SetTutorialUiActive(bool isActive) {
    if (!isActive) {
        ++_latestStep;  // what hasn't been shown yet won't be
        _shown.reset();
    }
    if (auto* overlay = IBattleUI::CurrentTutorialUi()) overlay->SetActive(isActive);
}

// ---- Steps ---------------------------------------------------------------------------------------------------------

void BattleTutorialExecutor::ExecuteTutorialStep(const BattleTutorialStep& step) {
    _shown = step;
    _battle.Executer().Run(Explain(step, ++_latestStep));
}

// On a screen of another shape, what a step points at stands elsewhere.
void BattleTutorialExecutor::ShowAgain() {
    if (!_shown) return;
    BattleTutorialStep again = *_shown;
    again.AnalyticsEventKey.clear();  // it has been told
    _battle.Executer().Run(Explain(std::move(again), ++_latestStep));
}

// Another step, or the end of the lesson, may come before all of this one is shown.
Routine BattleTutorialExecutor::Explain(BattleTutorialStep step, int number) {
    if (number != _latestStep) co_return;
    if (const Ref<IInGameTutorialUiView> overlay = IBattleUI::CurrentTutorialUi()) {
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
    LockInput(step);
    IBattleLevel* const level = IBattleLevel::Current();
    auto* const analytics = level && !step.AnalyticsEventKey.empty() ? level->Analytics() : nullptr;
    if (analytics) analytics->LogTutorialStep(step.AnalyticsEventKey);
}

void BattleTutorialExecutor::ShowMask(IInGameTutorialUiView& overlay, const BattleTutorialStep& step) const {
    if (step.IsMaskActive && step.IsMaskingAll) {
        overlay.SetMaskActive(true);
        overlay.MaskAll();
    } else if (step.IsMaskActive) {
        std::vector<TransformMaskingInfo> regions;
        for (const BattleTutorialMaskingTarget& target : step.MaskingTargets) {
            if (const auto region = RegionOf(target)) regions.push_back(*region);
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
        const auto enemies = IBattleLevel::Current()->Enemies();
        const auto index = static_cast<std::size_t>(step.AllowedAssignedEnemyCharacterIndex);
        // Who isn't there can't be chosen: then anybody will do.
        _battle.SetAllowedAssignTargets(index < enemies.size() ? std::optional(BattleManagerView::Views{enemies[index]})
                                                               : std::nullopt);
    } else {
        _battle.SetAllowedAssignTargets(std::nullopt);
    }
    SetBottomUiActive(!step.IsBlockingBottomUi);
    if (IBattleUI* ui = IBattleUI::Current()) ui->SetSuppressingStonePanel(step.IsBlockingStonePanel);
}

}  // namespace GamePlay
