#pragma once

// The authored rules are trees of small objects, owned and copied as values (Box). They hold no state, and are asked
// with the one evaluation context of a battle, with one buff, or with one battler.

#include <cstdint>
#include <string>

#include "battle/model/core/Enums.h"
#include "engine/core/FunctionRef.h"

namespace BattleModel {

class IBattleCharacter;
class IBuff;
struct ModelStatL2;
using IModelStat = ModelStatL2;  // a battle has one kind of context

// Every rule can describe itself and names its fields.
struct IRule {
    virtual ~IRule() = default;
    virtual void Fields(FieldVisitor&) {}
    virtual std::string ToString() const = 0;
};

// ---- Conditions ----------------------------------------------------------------------------------------------------

struct IConditionOfModel : IRule {
    virtual bool Test(const IModelStat& input) const = 0;
};
struct IConditionOfBuff : IRule {
    virtual bool Test(const IBuff* input) const = 0;
};
struct IConditionOfCharacter : IRule {
    virtual bool Test(const IBattleCharacter* input) const = 0;
};

// ---- Integers ------------------------------------------------------------------------------------------------------

struct ISingleInteger : IRule {
    virtual std::int32_t Eval(const IModelStat& input) const = 0;
};
struct ISingleIntegerOfBuff : IRule {
    virtual std::int32_t Eval(const IBuff* input) const = 0;
};
struct ISingleIntegerOfCharacter : IRule {
    virtual std::int32_t Eval(const IBattleCharacter* input) const = 0;
};

// ---- Groups and picks ----------------------------------------------------------------------------------------------

// Groups push their members, evaluated on demand and in order, until the visitor answers false. Each pass evaluates the
// group anew. Each() answers false when the visitor ended it.
template <class T>
using Visit = FunctionRef<bool(T)>;

struct IGroupedCharacter : IRule {
    virtual bool Each(const IModelStat& input, Visit<IBattleCharacter*> visit) const = 0;
};
struct IGroupedBuff : IRule {
    virtual bool Each(const IModelStat& input, Visit<IBuff*> visit) const = 0;
};
struct IGroupedInteger : IRule {
    virtual bool Each(const IModelStat& input, Visit<std::int32_t> visit) const = 0;
};

struct ISingleCharacter : IRule {
    virtual IBattleCharacter* Eval(const IModelStat& input) const = 0;
};
struct ISingleBuff : IRule {
    virtual IBuff* Eval(const IModelStat& input) const = 0;
};

// ---- Operations of buffs -------------------------------------------------------------------------------------------

struct IBaseOperation : IRule {
    virtual void Execute(IModelStat& data) const = 0;
    // Only such operations run while a battler's power is calculated.
    virtual bool IsCalculatePowerOperation() const { return false; }
};
struct IOperationToCharacter : IRule {
    virtual void Execute(IModelStat& data, IBattleCharacter& target) const = 0;
};
struct IOperationToBuff : IRule {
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
