#include "battle/model/headless/BattleTrace.h"

#include <cstdlib>

#include "battle/model/core/SkillBattleCommandResult.h"

namespace BattleModel {
namespace {

std::string Counted(int count, const std::string& what) {
    return std::to_string(count) + " " + what + (count == 1 ? "" : "s");
}

}  // namespace

std::string BattleTrace::Take() { return std::exchange(_done, {}); }
std::string BattleTrace::TakeAll() { return Take() + std::exchange(_lines, {}); }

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

void BattleTrace::Add(const IBattleCommandResult& result) {
    if (const auto* skill = dynamic_cast<const SkillBattleCommandResult*>(&result)) return AddSkill(*skill);
    if (const auto* list = dynamic_cast<const TransitionResultList*>(&result)) {
        for (const auto& each : list->Results) Add(*each);
        if (const auto* end = dynamic_cast<const TurnEndTransitionResult*>(list)) {
            const bool isFriends = end->EndedTurn == BattleTurn::FriendTurn;
            _done += "Turn " + std::to_string(++_turn) + (isFriends ? ", friends\n" : ", enemies\n");
            _done += std::exchange(_lines, {});
        }
        return;
    }
    if (const auto* transition = dynamic_cast<const TransitionResult*>(&result)) {
        AddChange(*transition) || AddBuffs(*transition) || AddLives(*transition);
    }
}

void BattleTrace::AddSkill(const SkillBattleCommandResult& skill) {
    Line(Name(skill.Caster) + " casts " + skill.SkillID);
    _indent = "  ";
    for (const auto& [key, results] : skill.TransitionResultTable) {
        for (const auto& each : results) Add(*each);
    }
    _indent.clear();
}

bool BattleTrace::AddChange(const TransitionResult& result) {
    if (const auto* damage = dynamic_cast<const DamageTransitionResult*>(&result)) {
        Seen& target = See(damage->TargetCharacter);
        target.hp -= damage->LifeChange;
        std::string text = target.name + " loses " + std::to_string(damage->LifeChange) + " health";
        if (damage->ArmorChange) text += " and " + std::to_string(-damage->ArmorChange) + " armour";
        text += ", has " + std::to_string(target.hp) + " left";
        if (damage->FinalArmor) text += " under " + std::to_string(damage->FinalArmor) + " armour";
        Line(text);
    } else if (const auto* heal = dynamic_cast<const HealTransitionResult*>(&result)) {
        Seen& target = See(heal->TargetCharacter);
        target.hp += heal->LifeChange;
        Line(target.name + " gains " + std::to_string(heal->LifeChange) + " health, has " + std::to_string(target.hp));
    } else if (const auto* armor = dynamic_cast<const ArmorTransitionResult*>(&result)) {
        Line(Name(armor->Target) + (armor->ArmorChange < 0 ? " loses " : " gains ") +
             std::to_string(std::abs(armor->ArmorChange)) + " armour, has " + std::to_string(armor->FinalArmor));
    } else if (const auto* coolDown = dynamic_cast<const ModifyCdTransitionResult*>(&result)) {
        // That it counts down each turn needs no telling.
        Seen& target = See(coolDown->TargetCharacter);
        const int before = std::exchange(target.coolDown, coolDown->FinalCd);
        if (coolDown->FinalCd > before || !coolDown->UniqueKey.empty()) {
            Line(target.name + " rests for " + Counted(coolDown->FinalCd, "turn"));
        }
    } else if (const auto* stones = dynamic_cast<const StoneActionTransitionResult*>(&result)) {
        const PreselectStoneAction& action = *stones->PreselectStoneAction;
        Line("up to " + Counted(action.targetStoneCount, "stone") + ": " + NameOf(action.changeTo));
    } else {
        return false;
    }
    return true;
}

bool BattleTrace::AddBuffs(const TransitionResult& result) {
    const auto* refresh = dynamic_cast<const BuffRefreshTransitionResult*>(&result);
    if (!refresh) return false;
    for (const BuffForView& buff : refresh->Records) {
        const std::string length = buff.HasTag(BuffTag::Forever) ? "for good" : "for " + Counted(buff.Duration, "turn");
        const std::string state = " (level " + std::to_string(buff.Level) + ", " + length + ")";
        switch (buff.Type) {
            case BuffTransitionType::Add: Line(Name(refresh->Target) + " gets " + buff.ID + state); break;
            case BuffTransitionType::Stack: Line(Name(refresh->Target) + " gets more " + buff.ID + state); break;
            case BuffTransitionType::Remove: Line(Name(refresh->Target) + " is rid of " + buff.ID); break;
            case BuffTransitionType::Refresh: break;
        }
    }
    return true;
}

bool BattleTrace::AddLives(const TransitionResult& result) {
    if (const auto* state = dynamic_cast<const StateRefreshTransitionResult*>(&result)) {
        See(state->Target).hp = state->currentHp;
        See(state->Target).coolDown = state->currentCD;
        if (!state->Target->IsRealCharacter()) return true;
        Line(Name(state->Target) + " has " + std::to_string(state->currentHp) + " health, " +
             std::to_string(state->currentArmor) + " armour");
    } else if (const auto* focus = dynamic_cast<const AssigneeRefreshTransitionResult*>(&result)) {
        if (std::exchange(_enemyFocus, focus->EnemyAsignee) != focus->EnemyAsignee && focus->EnemyAsignee) {
            Line("the friends aim at " + Name(focus->EnemyAsignee));
        }
        if (std::exchange(_friendFocus, focus->FriendAsignee) != focus->FriendAsignee && focus->FriendAsignee) {
            Line("the friends look after " + Name(focus->FriendAsignee));
        }
    } else if (const auto* death = dynamic_cast<const DieTransitionResult*>(&result)) {
        Line(Name(death->Target) + " falls");
    } else if (const auto* revive = dynamic_cast<const ReviveTransitionResult*>(&result)) {
        if (revive->IsReviveSuccess) {
            See(revive->Target).hp = revive->ReviveBloodChanged;
            Line(Name(revive->Target) + " rises with " + std::to_string(revive->ReviveBloodChanged) + " health");
        } else {
            Line(Name(revive->Target) + " rises in " +
                 Counted(revive->Target->TotalReviveCount() - revive->FinalReviveCount, "stone"));
        }
    } else if (const auto* summon = dynamic_cast<const SummonTransitionResult*>(&result)) {
        if (summon->SummonedCharacter) Line(Name(summon->SummonedCharacter) + " joins the enemies");
    } else {
        return false;
    }
    return true;
}

}  // namespace BattleModel
