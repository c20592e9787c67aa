#pragma once

// Groups and single picks of battlers and buffs.

#include "battle/model/rules/RuleTools.h"

namespace BattleModel {

// ---- Groups of battlers --------------------------------------------------------------------------------------------

struct PVEPlayerTeam : IGroupedCharacter {
    bool includeDead = false;
    void Fields(FieldVisitor& v) override { v({"includeDead", 1}, includeDead); }
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override;
};

struct PVEEnemyTeam : IGroupedCharacter {
    bool includeDead = false;

    PVEEnemyTeam() = default;
    explicit PVEEnemyTeam(bool includeDeadCharacter) : includeDead(includeDeadCharacter) {}
    void Fields(FieldVisitor& v) override { v({"includeDead", 1}, includeDead); }
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override;
};

struct ThisSkillEffectTargets : IGroupedCharacter {
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override;
};

// The side of the reference.
struct SelfTeamChars : IGroupedCharacter {
    Box<ISingleCharacter> reference;
    bool excludeSelf = false, includeDead = false;
    void Fields(FieldVisitor& v) override {
        v({"reference", 1}, reference), v({"excludeSelf", 2}, excludeSelf), v({"includeDead", 3}, includeDead);
    }
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override;
};

struct OppositeTeamChars : IGroupedCharacter {
    Box<ISingleCharacter> reference;
    bool includeDead = false;
    void Fields(FieldVisitor& v) override { v({"reference", 1}, reference), v({"includeDead", 2}, includeDead); }
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override;
};

struct SelftTeamEmptySlots : IGroupedCharacter {
    Box<ISingleCharacter> reference;
    void Fields(FieldVisitor& v) override { v({"reference", 1}, reference); }
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override;
};

struct OppositeTeamEmptySlots : IGroupedCharacter {
    Box<ISingleCharacter> reference;
    void Fields(FieldVisitor& v) override { v({"reference", 1}, reference); }
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override;
};

// `count` members after the first `fromIndex`; backward: of the reversed group.
struct SlicedCharGroup : IGroupedCharacter {
    Box<IGroupedCharacter> group;
    std::int32_t fromIndex = 0, count = 0;
    bool backward = false;
    void Fields(FieldVisitor& v) override {
        v({"group", 1}, group), v({"fromIndex", 2}, fromIndex), v({"count", 3}, count), v({"backward", 4}, backward);
    }
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override;
};

struct IntersectCharGroup : IGroupedCharacter {
    Box<IGroupedCharacter> group1, group2;
    void Fields(FieldVisitor& v) override { v({"group1", 1}, group1), v({"group2", 2}, group2); }
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override;
};

struct UnionCharGroup : IGroupedCharacter {
    Box<IGroupedCharacter> group1, group2;
    void Fields(FieldVisitor& v) override { v({"group1", 1}, group1), v({"group2", 2}, group2); }
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override;
};

struct CharGroupWhere : IGroupedCharacter {
    Box<IGroupedCharacter> group;
    Box<IConditionOfCharacter> condition;
    void Fields(FieldVisitor& v) override { v({"group", 1}, group), v({"condition", 2}, condition); }
    bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const override {
        return !Complete(group, condition) ||
               group->Each(input, [&](IBattleCharacter* who) { return !condition->Test(who) || visit(who); });
    }
};

// ---- Groups of buffs -----------------------------------------------------------------------------------------------

// The first buff of that id on each member.
struct BuffsOnCharGroup : IGroupedBuff {
    Box<IGroupedCharacter> group;
    std::string buffId;
    void Fields(FieldVisitor& v) override { v({"group", 1}, group), v({"buffId", 2}, buffId); }
    bool Each(const IModelStat& input, Visit<IBuff*> visit) const override;
};

struct AllBuffsOnChar : IGroupedBuff {
    Box<ISingleCharacter> character;
    void Fields(FieldVisitor& v) override { v({"character", 1}, character); }
    bool Each(const IModelStat& input, Visit<IBuff*> visit) const override;
};

struct BuffGroupWhere : IGroupedBuff {
    Box<IGroupedBuff> group;
    Box<IConditionOfBuff> condition;
    void Fields(FieldVisitor& v) override { v({"group", 1}, group), v({"condition", 2}, condition); }
    bool Each(const IModelStat& input, Visit<IBuff*> visit) const override {
        return !Complete(group, condition) ||
               group->Each(input, [&](IBuff* buff) { return !condition->Test(buff) || visit(buff); });
    }
};

// ---- One buff ------------------------------------------------------------------------------------------------------

struct ThisBuff : ISingleBuff {
    IBuff* Eval(const IModelStat& input) const override { return input.TriggerredBuff; }
};

struct BuffOnCharater : ISingleBuff {
    Box<ISingleCharacter> character;
    std::string buffId;
    void Fields(FieldVisitor& v) override { v({"character", 1}, character), v({"buffId", 2}, buffId); }
    IBuff* Eval(const IModelStat& input) const override;
};

// The buff being added or removed.
struct SpecifiedBuff : ISingleBuff {
    IBuff* Eval(const IModelStat& input) const override { return input.SpecifiedBuff; }
};

// ---- One battler ---------------------------------------------------------------------------------------------------

struct ThisBuffOwner : ISingleCharacter {
    IBattleCharacter* Eval(const IModelStat& input) const override {
        return input.TriggerredBuff ? input.TriggerredBuff->Owner() : nullptr;
    }
};

struct ThisBuffCaster : ISingleCharacter {
    IBattleCharacter* Eval(const IModelStat& input) const override {
        return input.TriggerredBuff ? input.TriggerredBuff->Caster() : nullptr;
    }
};

struct ThisSkillCaster : ISingleCharacter {
    IBattleCharacter* Eval(const IModelStat& input) const override { return input.Caster; }
};

struct ThisSpecifiedTarget : ISingleCharacter {
    IBattleCharacter* Eval(const IModelStat& input) const override { return input.SpecifiedTarget; }
};

// While buffs act on a death or revival, it stands where a skill's target does.
struct DeadOrReviveTarget : ISingleCharacter {
    IBattleCharacter* Eval(const IModelStat& input) const override { return input.SpecifiedTarget; }
};

// Whom the reference's side has assigned among its own.
struct FriendAssignee : ISingleCharacter {
    Box<ISingleCharacter> reference;
    void Fields(FieldVisitor& v) override { v("reference", reference); }
    IBattleCharacter* Eval(const IModelStat& input) const override;
};

struct EnemyAssignee : ISingleCharacter {
    Box<ISingleCharacter> reference;
    void Fields(FieldVisitor& v) override { v("reference", reference); }
    IBattleCharacter* Eval(const IModelStat& input) const override;
};

struct FrontOfChars : ISingleCharacter {
    Box<IGroupedCharacter> group;
    void Fields(FieldVisitor& v) override { v({"group", 1}, group); }
    IBattleCharacter* Eval(const IModelStat& input) const override;
};

struct BackOfChars : ISingleCharacter {
    Box<IGroupedCharacter> group;
    void Fields(FieldVisitor& v) override { v({"group", 1}, group); }
    IBattleCharacter* Eval(const IModelStat& input) const override;
};

// Position 0 is the last member; backward, the first.
struct IndexOfChars : ISingleCharacter {
    Box<IGroupedCharacter> group;
    Box<ISingleInteger> index;
    bool backward = false;
    void Fields(FieldVisitor& v) override {
        v({"group", 1}, group), v({"index", 2}, index), v({"backward", 3}, backward);
    }
    IBattleCharacter* Eval(const IModelStat& input) const override;
};

struct RandomOfChars : ISingleCharacter {
    Box<IGroupedCharacter> group;
    void Fields(FieldVisitor& v) override { v({"group", 1}, group); }
    IBattleCharacter* Eval(const IModelStat& input) const override;
};

// Of equal ones, the first.
struct FieldMaxChar : ISingleCharacter {
    Box<IGroupedCharacter> group;
    Box<ISingleIntegerOfCharacter> field;
    void Fields(FieldVisitor& v) override { v({"group", 1}, group), v({"field", 2}, field); }
    IBattleCharacter* Eval(const IModelStat& input) const override;
};

struct FieldMinChar : ISingleCharacter {
    Box<IGroupedCharacter> group;
    Box<ISingleIntegerOfCharacter> field;
    void Fields(FieldVisitor& v) override { v({"group", 1}, group), v({"field", 2}, field); }
    IBattleCharacter* Eval(const IModelStat& input) const override;
};

}  // namespace BattleModel
