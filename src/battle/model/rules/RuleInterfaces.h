#pragma once

// The authored rules are trees of small objects, owned and copied as values (Box). They hold no state, and are asked
// with the one evaluation context of a battle, with one buff, or with one battler.

#include <cstdint>
#include <string>

#include "battle/model/core/StoneType.h"
#include "engine/core/FunctionRef.h"

namespace BattleModel {

class IBattleCharacter;
class IBuff;
struct ModelStatL2;
using IModelStat = ModelStatL2;  // a battle has one kind of context

// Every rule names its fields, and describes itself in words.
struct IRule {
    virtual ~IRule() = default;
    virtual void Fields(FieldVisitor&) {}
    virtual std::string ToString() const = 0;

protected:
    // By the text that the class has in its interface's table.
    std::string Describe(const KindTable& kinds) const;
};

template <class Interface>
struct RuleOf : IRule {
    std::string ToString() const override { return Describe(KindsOf(static_cast<const Interface*>(this))); }
};

// ---- Conditions ----------------------------------------------------------------------------------------------------

struct IConditionOfModel : RuleOf<IConditionOfModel> {
    virtual bool Test(const IModelStat& input) const = 0;
};
struct IConditionOfBuff : RuleOf<IConditionOfBuff> {
    virtual bool Test(const IBuff* input) const = 0;
};
struct IConditionOfCharacter : RuleOf<IConditionOfCharacter> {
    virtual bool Test(const IBattleCharacter* input) const = 0;
};

// ---- Integers ------------------------------------------------------------------------------------------------------

struct ISingleInteger : RuleOf<ISingleInteger> {
    virtual std::int32_t Eval(const IModelStat& input) const = 0;
};
struct ISingleIntegerOfBuff : RuleOf<ISingleIntegerOfBuff> {
    virtual std::int32_t Eval(const IBuff* input) const = 0;
};
struct ISingleIntegerOfCharacter : RuleOf<ISingleIntegerOfCharacter> {
    virtual std::int32_t Eval(const IBattleCharacter* input) const = 0;
};

// ---- Groups and picks ----------------------------------------------------------------------------------------------

// Groups push their members, evaluated on demand and in order, until the visitor answers false. Each pass evaluates the
// group anew. Each() answers false when the visitor ended it.
template <class T>
using Visit = FunctionRef<bool(T)>;

struct IGroupedCharacter : RuleOf<IGroupedCharacter> {
    virtual bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const = 0;
};
struct IGroupedBuff : RuleOf<IGroupedBuff> {
    virtual bool Each(const IModelStat& input, Visit<IBuff*> visit) const = 0;
};
struct IGroupedInteger : RuleOf<IGroupedInteger> {
    virtual bool Each(const IModelStat& input, Visit<std::int32_t> visit) const = 0;
};

struct ISingleCharacter : RuleOf<ISingleCharacter> {
    virtual IBattleCharacter* Eval(const IModelStat& input) const = 0;
};
struct ISingleBuff : RuleOf<ISingleBuff> {
    virtual IBuff* Eval(const IModelStat& input) const = 0;
};

// ---- Operations of buffs -------------------------------------------------------------------------------------------

struct IBaseOperation : RuleOf<IBaseOperation> {
    virtual void Execute(IModelStat& data) const = 0;
    // Only such operations run while a battler's power is calculated.
    virtual bool IsCalculatePowerOperation() const { return false; }
};
struct IOperationToCharacter : RuleOf<IOperationToCharacter> {
    virtual void Execute(IModelStat& data, IBattleCharacter& target) const = 0;
};
struct IOperationToBuff : RuleOf<IOperationToBuff> {
    virtual void Execute(IModelStat& data, IBuff* targetBuff) const = 0;
};

// The closed tables of classes that data may name for each interface.
const KindTable& KindsOf(const IConditionOfModel*);
const KindTable& KindsOf(const IConditionOfBuff*);
const KindTable& KindsOf(const IConditionOfCharacter*);
const KindTable& KindsOf(const ISingleInteger*);
const KindTable& KindsOf(const ISingleIntegerOfBuff*);
const KindTable& KindsOf(const ISingleIntegerOfCharacter*);
const KindTable& KindsOf(const IGroupedCharacter*);
const KindTable& KindsOf(const IGroupedBuff*);
const KindTable& KindsOf(const IGroupedInteger*);
const KindTable& KindsOf(const ISingleCharacter*);
const KindTable& KindsOf(const ISingleBuff*);
const KindTable& KindsOf(const IBaseOperation*);
const KindTable& KindsOf(const IOperationToCharacter*);
const KindTable& KindsOf(const IOperationToBuff*);

}  // namespace BattleModel
