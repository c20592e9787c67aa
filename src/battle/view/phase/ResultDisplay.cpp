#include "battle/view/phase/ResultDisplay.h"

#include "battle/model/stones/StonePanel.h"
#include "battle/view/phase/BattleManagerView.h"

namespace GamePlay {

using namespace BattleModel;

void ResultDisplay::Visit(const DamageTransitionResult& damage) {
    if (auto* view = _battle.ViewOf(damage.TargetCharacter)) {
        view->OnDamageUpdateView(damage.FinalDamage, damage.ArmorChange, damage.BreakArmor);
    }
}

void ResultDisplay::Visit(const HealTransitionResult& heal) {
    if (auto* view = _battle.ViewOf(heal.TargetCharacter)) view->OnHealUpdateView(heal.LifeChange);
}

void ResultDisplay::Visit(const ArmorTransitionResult& armor) {
    if (auto* view = _battle.ViewOf(armor.Target)) view->OnArmorUpdateView(armor.ArmorChange, false);
}

void ResultDisplay::Visit(const ModifyCdTransitionResult& coolDown) {
    if (auto* view = _battle.ViewOf(coolDown.TargetCharacter)) view->OnCoolDownUpdateView(coolDown.FinalCd);
}

void ResultDisplay::Visit(const ReviveTransitionResult& revive) {
    auto* view = _battle.ViewOf(revive.Target);
    if (!view) return;
    if (revive.IsReviveSuccess) {
        view->OnReviveUpdateView(revive.ReviveBloodChanged);
    } else {
        view->OnReviveCountUpdateView(revive.FinalReviveCount);
    }
}

// The board may have been replaced since.
void ResultDisplay::Visit(const StoneActionTransitionResult& stones) {
    StonePanel* const board = _battle.Model().GetStonePanel(BattleTurn::FriendTurn);
    if (board && board == stones.TargetStonePanel) board->ExecuteStoneAction(*stones.PreselectStoneAction);
}

void ResultDisplay::Visit(const SummonTransitionResult& summon) {
    if (summon.SummonedCharacter && summon.SummonSlot) {
        _battle.SummonEnemy(*summon.SummonedCharacter, *summon.SummonSlot);
    }
}

void ResultDisplay::Visit(const BuffRefreshTransitionResult& buffs) {
    if (auto* view = _battle.ViewOf(buffs.Target)) view->OnBuffUpdateView(buffs.Records);
}

void ResultDisplay::Visit(const AssigneeRefreshTransitionResult& targets) {
    _battle.ChangeAssignedTarget(_battle.ViewOf(targets.FriendAsignee), _battle.ViewOf(targets.EnemyAsignee));
}

void ResultDisplay::Visit(const DieTransitionResult& death) {
    if (auto* view = _battle.ViewOf(death.Target)) view->OnDieUpdateView();
}

void ResultDisplay::Visit(const StateRefreshTransitionResult& state) {
    if (auto* view = _battle.ViewOf(state.Target)) {
        view->OnStateForceUpdateView(state.currentHp, state.currentArmor, state.currentCD);
    }
}

}  // namespace GamePlay
