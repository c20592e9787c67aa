#pragma once

#include <map>
#include <string>

#include "battle/model/buffs/Transitions.h"
#include "battle/model/stones/StoneAction.h"

namespace BattleModel {

// A battle told in words: a line for each result that changed something, under a heading for each turn.
class BattleTrace final : ResultVisitor {
public:
    void Add(const IBattleCommandResult& result) { result.Accept(*this); }
    void AddErase(const StoneEraseData& erase);
    // What is finished since the last call: a turn's lines come at its end.
    std::string Take();
    // The same, with the lines since the last turn's end: under a heading if a side was still at its turn.
    std::string TakeAll(BattleTurn unfinished = BattleTurn::None);

private:
    struct Seen {
        std::string name;
        int hp = 0;
        int coolDown = 0;
    };

    using ResultVisitor::Visit;
    void Visit(const SkillBattleCommandResult& skill) override;
    void Visit(const TurnEndTransitionResult& end) override;
    void Visit(const DamageTransitionResult& damage) override;
    void Visit(const HealTransitionResult& heal) override;
    void Visit(const ArmorTransitionResult& armor) override;
    void Visit(const ModifyCdTransitionResult& coolDown) override;
    void Visit(const ReviveTransitionResult& revive) override;
    void Visit(const StoneActionTransitionResult& stones) override;
    void Visit(const SummonTransitionResult& summon) override;
    void Visit(const BuffRefreshTransitionResult& buffs) override;
    void Visit(const AssigneeRefreshTransitionResult& focus) override;
    void Visit(const DieTransitionResult& death) override;
    void Visit(const StateRefreshTransitionResult& state) override;

    Seen& See(const BattlerPtr& battler);
    const std::string& Name(const BattlerPtr& battler) { return See(battler).name; }
    void Line(const std::string& text);
    void EndTurn(BattleTurn side);

    std::map<BattlerPtr, Seen> _seen;
    std::map<std::string, int> _countOfIds;  // the second "e0001" is "e0001-2"
    BattlerPtr _friendFocus, _enemyFocus;
    std::string _done, _lines, _indent;
    int _turn = 0;
};

}  // namespace BattleModel
