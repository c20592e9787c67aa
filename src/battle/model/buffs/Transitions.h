#pragma once

// A transition is one pending change to a battler or the board. Applying it gives a result, the record that the
// presentation shows. Results hold numbers as they were.

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "battle/model/core/IBattleCharacter.h"

namespace BattleModel {

class StonePanel;
class PreselectStoneAction;
struct SkillBattleCommandResult;

// ---- Results -------------------------------------------------------------------------------------------------------

struct ResultVisitor;

// An entry of the battle's queue of results: everything that happened, in order.
struct IBattleCommandResult {
    virtual ~IBattleCommandResult() = default;
    // Calls the visitor's function for this kind.
    virtual void Accept(ResultVisitor& visitor) const = 0;
};

struct TransitionResult : IBattleCommandResult {
    std::string UniqueKey;  // the step of the skill's sequence that shows it; empty for a change of state

    TransitionResult() = default;
    explicit TransitionResult(std::string key) : UniqueKey(std::move(key)) {}
};

struct TransitionResultList : TransitionResult {
    std::vector<ResultPtr<TransitionResult>> Results;

    using TransitionResult::TransitionResult;
    // A list's own items are taken over; an absent result changes nothing.
    void AddTransitionResultIfNotNull(ResultPtr<TransitionResult> result);

    void Accept(ResultVisitor& visitor) const override;
};

// What the end of a turn changed: buffs that ran out, and the assigned targets.
struct TurnEndTransitionResult : TransitionResultList {
    BattleTurn EndedTurn = BattleTurn::None;

    void Accept(ResultVisitor& visitor) const override;
};

// The result itself, or the first of its kind in a list; none otherwise.
template <class T>
std::shared_ptr<T> FindFirstOrNull(const ResultPtr<TransitionResult>& result) {
    if (auto match = std::dynamic_pointer_cast<T>(result)) return match;
    if (auto* list = dynamic_cast<TransitionResultList*>(result.get())) {
        for (const auto& item : list->Results) {
            if (auto match = std::dynamic_pointer_cast<T>(item)) return match;
        }
    }
    return nullptr;
}

struct DamageTransitionResult : TransitionResult {
    BattlerPtr TargetCharacter;
    int FinalDamage = 0;  // what got past the armour
    int LifeChange = 0;   // the health really lost
    int FinalArmor = 0;
    int ArmorChange = 0;  // 0 or negative
    bool BreakArmor = false;

    void Accept(ResultVisitor& visitor) const override;
};

struct HealTransitionResult : TransitionResult {
    BattlerPtr TargetCharacter;
    int FinalHeal = 0;
    int LifeChange = 0;  // the health really gained
    int Overheal = 0;

    void Accept(ResultVisitor& visitor) const override;
};

struct ArmorTransitionResult : TransitionResult {
    BattlerPtr Target;
    int FinalArmor = 0;
    int ArmorChange = 0;

    void Accept(ResultVisitor& visitor) const override;
};

struct ModifyCdTransitionResult : TransitionResult {
    BattlerPtr TargetCharacter;
    int FinalCd = 0;

    void Accept(ResultVisitor& visitor) const override;
};

struct ReviveTransitionResult : TransitionResult {
    BattlerPtr Target;
    bool IsReviveSuccess = false;
    int FinalReviveCount = 0;
    int ReviveBloodChanged = 0;

    void Accept(ResultVisitor& visitor) const override;
};

struct StoneActionTransitionResult : TransitionResult {
    StonePanel* TargetStonePanel = nullptr;
    std::shared_ptr<BattleModel::PreselectStoneAction> PreselectStoneAction;  // run on the board when it is shown

    void Accept(ResultVisitor& visitor) const override;
};

struct SummonTransitionResult : TransitionResult {
    BattlerPtr SummonSlot;
    BattlerPtr SummonedCharacter;

    void Accept(ResultVisitor& visitor) const override;
};

// What the presentation shows of a buff.
struct BuffForView {
    std::string ID;
    int Duration = 0;
    int Level = 0;
    int CountDown = 0;
    int UserDefineVariable = 0;
    BuffTag Tag = BuffTag::None;
    BuffTransitionType Type = BuffTransitionType::Refresh;

    // Whether any bit of the test is set.
    bool HasTag(BuffTag test) const { return HasAny(Tag, test); }
    // Lasting ones first, then by duration, then by id.
    friend bool operator<(const BuffForView& a, const BuffForView& b);
};

struct BuffRefreshTransitionResult : TransitionResult {
    BattlerPtr Target;
    std::vector<BuffForView> Records;

    BuffRefreshTransitionResult(BattlerPtr target, bool refreshAll);
    BuffRefreshTransitionResult(std::string key, BattlerPtr target, BuffForView first);

    void Accept(ResultVisitor& visitor) const override;
};

struct AssigneeRefreshTransitionResult : TransitionResult {
    BattlerPtr FriendAsignee, EnemyAsignee;

    void Accept(ResultVisitor& visitor) const override;
};

struct DieTransitionResult : TransitionResult {
    BattlerPtr Target;

    void Accept(ResultVisitor& visitor) const override;
};

struct StateRefreshTransitionResult : TransitionResult {
    BattlerPtr Target;
    int currentHp = 0, currentArmor = 0, currentCD = 0;

    void Accept(ResultVisitor& visitor) const override;
};

// Sees results by their kind. A skill and a list show what they hold, unless they are wanted as a whole.
struct ResultVisitor {
    virtual void Visit(const SkillBattleCommandResult& skill);
    virtual void Visit(const TransitionResultList& list);
    virtual void Visit(const TurnEndTransitionResult& end);
    virtual void Visit(const DamageTransitionResult&) {}
    virtual void Visit(const HealTransitionResult&) {}
    virtual void Visit(const ArmorTransitionResult&) {}
    virtual void Visit(const ModifyCdTransitionResult&) {}
    virtual void Visit(const ReviveTransitionResult&) {}
    virtual void Visit(const StoneActionTransitionResult&) {}
    virtual void Visit(const SummonTransitionResult&) {}
    virtual void Visit(const BuffRefreshTransitionResult&) {}
    virtual void Visit(const AssigneeRefreshTransitionResult&) {}
    virtual void Visit(const DieTransitionResult&) {}
    virtual void Visit(const StateRefreshTransitionResult&) {}

protected:
    ~ResultVisitor() = default;
};

// ---- Transitions ---------------------------------------------------------------------------------------------------

struct Transition {
    std::string UniqueKey;
    BattlerPtr Sender;  // may be none
    BattlerPtr Target;

    virtual ~Transition() = default;
    virtual ResultPtr<TransitionResult> Apply() = 0;
};

struct DamageTransition : Transition {
    int Power = 0;
    bool BreakArmor = false;
    bool IgnoreArmor = false;
    float DrainRate = 0;
    ResultPtr<TransitionResult> Apply() override;
};

struct HealTransition : Transition {
    int Power = 0;
    ResultPtr<TransitionResult> Apply() override;
};

struct ArmorTransition : Transition {
    int Power = 0;  // negative removes armour
    ResultPtr<TransitionResult> Apply() override;
};

struct ModifyCdTransition : Transition {
    int DiffValue = 0;
    ResultPtr<TransitionResult> Apply() override;
};

struct ReviveTransition : Transition {
    int RevivePower = 0;
    ResultPtr<TransitionResult> Apply() override;
};

struct AddBuffTransition : Transition {
    AddBuffData AddData;
    bool WillTriggerAddOrStack = false;
    ResultPtr<TransitionResult> Apply() override;
};

struct RemoveBuffTransition : Transition {
    std::string RemoveBuffId;
    ResultPtr<TransitionResult> Apply() override;
};

struct StoneActionTransition : Transition {
    StonePanel* TargetStonePanel = nullptr;
    std::shared_ptr<BattleModel::PreselectStoneAction> PreselectStoneAction;
    ResultPtr<TransitionResult> Apply() override;
};

struct SummonTransition : Transition {
    IBattleManager* Manager = nullptr;
    std::string AssetName;
    ResultPtr<TransitionResult> Apply() override;
};

}  // namespace BattleModel
