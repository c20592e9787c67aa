#pragma once

#include "battle/model/buffs/Transitions.h"

namespace GamePlay {

class BattleManagerView;

// Shows on bodies and board what a result has changed. Who has no body shows nothing.
class ResultDisplay final : public BattleModel::ResultVisitor {
public:
    explicit ResultDisplay(BattleManagerView& battle) : _battle(battle) {}

    void Visit(const BattleModel::DamageTransitionResult& damage) override;
    void Visit(const BattleModel::HealTransitionResult& heal) override;
    void Visit(const BattleModel::ArmorTransitionResult& armor) override;
    void Visit(const BattleModel::ModifyCdTransitionResult& coolDown) override;
    void Visit(const BattleModel::ReviveTransitionResult& revive) override;
    void Visit(const BattleModel::StoneActionTransitionResult& stones) override;
    void Visit(const BattleModel::SummonTransitionResult& summon) override;
    void Visit(const BattleModel::BuffRefreshTransitionResult& buffs) override;
    void Visit(const BattleModel::AssigneeRefreshTransitionResult& targets) override;
    void Visit(const BattleModel::DieTransitionResult& death) override;
    void Visit(const BattleModel::StateRefreshTransitionResult& state) override;

private:
    BattleManagerView& _battle;
};

}  // namespace GamePlay
