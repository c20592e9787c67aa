#pragma once

// Chooses whom a rule acts on: a group lists the candidates of one side, and a locator picks among them.

#include <string>
#include <vector>

#include "battle/model/core/IBattleManager.h"

namespace BattleModel {

class BaseSkillEffect;

using TargetList = std::vector<IBattleCharacter*>;

// ---- Groups --------------------------------------------------------------------------------------------------------

struct ITargetGroup {
    virtual ~ITargetGroup() = default;
    virtual void Fields(FieldVisitor&) {}
    virtual TargetList GetGroup(const IBattleManager& manager, const IBattleCharacter& caster, bool includeDead,
                                bool includeEmpty) const = 0;
};

struct TeamTargetGroup : ITargetGroup {
    bool excludeSelf = false;
    void Fields(FieldVisitor& v) override { v("excludeSelf", excludeSelf); }
    TargetList GetGroup(const IBattleManager& manager, const IBattleCharacter& caster, bool includeDead,
                        bool includeEmpty) const override;
};

struct OppositeTargetGroup : ITargetGroup {
    TargetList GetGroup(const IBattleManager& manager, const IBattleCharacter& caster, bool includeDead,
                        bool includeEmpty) const override;
};

// ---- Locators ------------------------------------------------------------------------------------------------------

struct ITargetLocator {
    virtual ~ITargetLocator() = default;
    virtual void Fields(FieldVisitor&) {}
    virtual bool IncludeEmpty() const { return false; }
    virtual bool IncludeDead() const { return false; }
    virtual TargetList GetTargets(const IBattleManager& manager, IBattleCharacter& caster,
                                  const TargetList& members) const = 0;
};

// The caster, whatever the members.
struct SelfTargetLocator : ITargetLocator {
    TargetList GetTargets(const IBattleManager&, IBattleCharacter& caster, const TargetList&) const override {
        return {&caster};
    }
};

struct AllTargetLocator : ITargetLocator {
    TargetList GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const override {
        return members;
    }
};

struct FrontTargetLocator : ITargetLocator {
    TargetList GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const override;
};

struct BackTargetLocator : ITargetLocator {
    TargetList GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const override;
};

// Positions count from 1; from the back, the last member is the first.
struct OrderXToYTargetLocator : ITargetLocator {
    bool OrderFromBack = false;
    int From = 1, To = 3;
    void Fields(FieldVisitor& v) override { v("OrderFromBack", OrderFromBack), v("From", From), v("To", To); }
    TargetList GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const override;
};

// The first place without a body among those positions.
struct EmptySlotForSummonTargetLocator : OrderXToYTargetLocator {
    bool IncludeEmpty() const override { return true; }
    TargetList GetTargets(const IBattleManager& manager, IBattleCharacter& caster,
                          const TargetList& members) const override;
};

struct RandomTargetLocator : ITargetLocator {
    TargetList GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const override;
};

// Whom the caster's side has assigned on the members' side.
struct AssignedTargetLocator : ITargetLocator {
    TargetList GetTargets(const IBattleManager& manager, IBattleCharacter& caster,
                          const TargetList& members) const override;
};

// The index is held within the list.
struct AISelectableTargetLocator : ITargetLocator {
    int index = 0;
    void Fields(FieldVisitor& v) override { v("index", index); }
    TargetList GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const override;
};

// Those whose level and remaining turns of a buff pass the enabled tests; without the buff, both are 0.
struct BuffDependentTargetLocator : ITargetLocator {
    std::string BuffID;
    bool JudgeLevel = false;
    NumericCompareOperator LevelOp{};
    int LevelValue = 0;
    bool JudgeDuration = true;
    NumericCompareOperator DurationOp = NumericCompareOperator::NotEqual;
    int DurationValue = 0;
    void Fields(FieldVisitor& v) override;
    TargetList GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const override;
};

// ---- Locators by health or armour ----------------------------------------------------------------------------------

enum class TargetNumber : std::int32_t { SINGLE = 0, MULTIPLE = 1 };
const EnumTable& NamesOf(TargetNumber);

struct IComparatorPredicate {
    virtual ~IComparatorPredicate() = default;
    virtual void Fields(FieldVisitor&) {}
    virtual bool GetPredicate(float p1, float p2) const = 0;
};

struct EqualPredicate : IComparatorPredicate {
    bool GetPredicate(float p1, float p2) const override;
};
struct LessPredicate : IComparatorPredicate {
    bool GetPredicate(float p1, float p2) const override { return p1 < p2; }
};
struct GreaterPredicate : IComparatorPredicate {
    bool GetPredicate(float p1, float p2) const override { return p1 > p2; }
};

// The number that members are compared with, made of their own values. There is at least one.
struct ISelector {
    virtual ~ISelector() = default;
    virtual void Fields(FieldVisitor&) {}
    virtual int GetValue(const std::vector<int>& values) const = 0;
};

struct MinSelector : ISelector {
    int GetValue(const std::vector<int>& values) const override;
};
struct MaxSelector : ISelector {
    int GetValue(const std::vector<int>& values) const override;
};
struct ConstantSelector : ISelector {
    float selectNumber = 0;
    void Fields(FieldVisitor& v) override { v("selectNumber", selectNumber); }
    int GetValue(const std::vector<int>&) const override { return ToInt(selectNumber); }
};

// The first or all members whose value compares with the selected one as asked; if nobody's does, the first member.
struct ValueTargetLocator : ITargetLocator {
    TargetNumber targetNumber = TargetNumber::SINGLE;
    Box<IComparatorPredicate> comparator;
    Box<ISelector> selector;
    void Fields(FieldVisitor& v) override;
    TargetList GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const override;

protected:
    virtual int ValueOf(const IBattleCharacter& member) const = 0;
};

struct HealthTargetLocator : ValueTargetLocator {
    bool usingRate = true;
    void Fields(FieldVisitor& v) override { ValueTargetLocator::Fields(v), v("usingRate", usingRate); }

protected:
    int ValueOf(const IBattleCharacter& member) const override { return usingRate ? member.HpPercent() : member.Hp(); }
};

struct ArmorTargetLocator : ValueTargetLocator {
protected:
    int ValueOf(const IBattleCharacter& member) const override { return member.Armor(); }
};

// ---- Both together -------------------------------------------------------------------------------------------------

// By default the assigned target of the other side.
struct TargetSelector {
    Box<ITargetLocator> targetConstraint = AssignedTargetLocator();
    Box<ITargetGroup> targetGroup = OppositeTargetGroup();

    void Fields(FieldVisitor& v) { v("targetConstraint", targetConstraint), v("targetGroup", targetGroup); }
    bool IsNotSelfConstraint() const;
    TargetList GetTargets(IBattleCharacter& caster, const IBattleManager& manager) const;
};

// Whom to act on, and with what.
struct TargetAndEffectSet : TargetSelector {
    std::vector<Box<BaseSkillEffect>> skillEffects;

    void Fields(FieldVisitor& v);
};

const KindTable& KindsOf(const ITargetGroup*);
const KindTable& KindsOf(const ITargetLocator*);
const KindTable& KindsOf(const IComparatorPredicate*);
const KindTable& KindsOf(const ISelector*);

}  // namespace BattleModel
