#include "battle/model/headless/BattleTrace.h"

#include <algorithm>
#include <cstdlib>

#include "battle/model/core/SkillBattleCommandResult.h"

namespace BattleModel {
namespace {

std::string Counted(int count, const std::string& what) {
    return std::to_string(count) + " " + what + (count == 1 ? "" : "s");
}

}  // namespace

std::string BattleTrace::Take() { return std::exchange(_done, {}); }
std::string BattleTrace::TakeAll(BattleTurn unfinished) {
    if (unfinished != BattleTurn::None && !_lines.empty()) EndTurn(unfinished);
    return Take() + std::exchange(_lines, {});
}

void BattleTrace::Line(const std::string& text) { _lines += "  " + _indent + text + "\n"; }

BattleTrace::Seen& BattleTrace::See(const BattlerPtr& battler) {
    const auto [entry, isNew] = _seen.try_emplace(battler);
    if (isNew) {
        const std::string& id = battler->AssetId();
        const int count = ++_countOfIds[id];
        entry->second = {count == 1 ? id : id + "-" + std::to_string(count), battler->Hp()};
    }
    return entry->second;
}

void BattleTrace::AddErase(const StoneEraseData& erase) { Line(Counted(erase.Count, NameOf(erase.Type) + " stone")); }

void BattleTrace::Visit(const SkillBattleCommandResult& skill) {
    Line(Name(skill.Caster) + " casts " + skill.SkillID);
    _indent = "  ";
    ResultVisitor::Visit(skill);
    _indent.clear();
}

void BattleTrace::EndTurn(BattleTurn side) {
    _done += "Turn " + std::to_string(++_turn) + (side == BattleTurn::FriendTurn ? ", friends\n" : ", enemies\n");
    _done += std::exchange(_lines, {});
}

void BattleTrace::Visit(const TurnEndTransitionResult& end) {
    ResultVisitor::Visit(end);
    EndTurn(end.EndedTurn);
}

void BattleTrace::Visit(const DamageTransitionResult& damage) {
    Seen& target = See(damage.TargetCharacter);
    target.hp -= damage.LifeChange;
    std::string text = target.name + " loses " + std::to_string(damage.LifeChange) + " health";
    if (damage.ArmorChange) text += " and " + std::to_string(-damage.ArmorChange) + " armour";
    text += ", has " + std::to_string(target.hp) + " left";
    if (damage.FinalArmor) text += " under " + std::to_string(damage.FinalArmor) + " armour";
    Line(text);
}

void BattleTrace::Visit(const HealTransitionResult& heal) {
    Seen& target = See(heal.TargetCharacter);
    target.hp += heal.LifeChange;
    Line(target.name + " gains " + std::to_string(heal.LifeChange) + " health, has " + std::to_string(target.hp));
}

void BattleTrace::Visit(const ArmorTransitionResult& armor) {
    Line(Name(armor.Target) + (armor.ArmorChange < 0 ? " loses " : " gains ") +
         std::to_string(std::abs(armor.ArmorChange)) + " armour, has " + std::to_string(armor.FinalArmor));
}

void BattleTrace::Visit(const ModifyCdTransitionResult& coolDown) {
    Seen& target = See(coolDown.TargetCharacter);
    const int before = std::exchange(target.coolDown, coolDown.FinalCd);
    // That it counts down, or acts each turn, needs no telling.
    if (coolDown.FinalCd > std::max(before, 1) || !coolDown.UniqueKey.empty()) {
        Line(target.name + " rests for " + Counted(coolDown.FinalCd, "turn"));
    }
}

void BattleTrace::Visit(const ReviveTransitionResult& revive) {
    if (revive.IsReviveSuccess) {
        See(revive.Target).hp = revive.ReviveBloodChanged;
        Line(Name(revive.Target) + " rises with " + std::to_string(revive.ReviveBloodChanged) + " health");
    } else {
        Line(Name(revive.Target) + " rises in " +
             Counted(revive.Target->TotalReviveCount() - revive.FinalReviveCount, "stone"));
    }
}

void BattleTrace::Visit(const StoneActionTransitionResult& stones) {
    const PreselectStoneAction& action = *stones.PreselectStoneAction;
    Line("up to " + Counted(action.targetStoneCount, "stone") + ": " + NameOf(action.changeTo));
}

void BattleTrace::Visit(const SummonTransitionResult& summon) {
    if (summon.SummonedCharacter) Line(Name(summon.SummonedCharacter) + " joins the enemies");
}

void BattleTrace::Visit(const BuffRefreshTransitionResult& buffs) {
    for (const BuffForView& buff : buffs.Records) {
        const std::string length = buff.HasTag(BuffTag::Forever) ? "for good" : "for " + Counted(buff.Duration, "turn");
        const std::string state = " (level " + std::to_string(buff.Level) + ", " + length + ")";
        switch (buff.Type) {
            case BuffTransitionType::Add: Line(Name(buffs.Target) + " gets " + buff.ID + state); break;
            case BuffTransitionType::Stack: Line(Name(buffs.Target) + " gets more " + buff.ID + state); break;
            case BuffTransitionType::Remove: Line(Name(buffs.Target) + " is rid of " + buff.ID); break;
            case BuffTransitionType::Refresh: break;
        }
    }
}

void BattleTrace::Visit(const AssigneeRefreshTransitionResult& focus) {
    if (std::exchange(_enemyFocus, focus.EnemyAsignee) != focus.EnemyAsignee && focus.EnemyAsignee) {
        Line("the friends aim at " + Name(focus.EnemyAsignee));
    }
    if (std::exchange(_friendFocus, focus.FriendAsignee) != focus.FriendAsignee && focus.FriendAsignee) {
        Line("the friends look after " + Name(focus.FriendAsignee));
    }
}

void BattleTrace::Visit(const DieTransitionResult& death) { Line(Name(death.Target) + " falls"); }

void BattleTrace::Visit(const StateRefreshTransitionResult& state) {
    Seen& target = See(state.Target);
    target.hp = state.currentHp;
    target.coolDown = state.currentCD;
    if (!state.Target->IsRealCharacter()) return;
    Line(target.name + " has " + std::to_string(state.currentHp) + " health, " + std::to_string(state.currentArmor) +
         " armour");
}

}  // namespace BattleModel
