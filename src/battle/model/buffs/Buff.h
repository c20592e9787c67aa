#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "battle/model/buffs/IBuff.h"
#include "battle/model/core/IBattleCharacter.h"
#include "battle/model/rules/RuleInterfaces.h"

namespace BattleModel {

struct BuffAction {
    Box<IBaseOperation> TargetField;

    void Fields(FieldVisitor& v) { v({"TargetField", 1}, TargetField); }
    std::string ToDescription() const;
};

struct BuffSequence {
    std::vector<Box<IConditionOfModel>> Conditions;
    std::vector<BuffAction> Actions;

    void Fields(FieldVisitor& v);
    // Whether the conditions held.
    bool Execute(ModelStatL2& data) const;
    std::string ToDescription() const;
};

// What a buff does at one timing.
struct BuffEffect {
    std::vector<Box<IConditionOfModel>> Conditions;
    std::vector<BuffSequence> Actions;

    void Fields(FieldVisitor& v);
    // Whether the conditions held, and those of at least one sequence.
    bool Execute(ModelStatL2& data) const;
    // Takes over the source's sequences, but not its conditions.
    void AppendWith(BuffEffect source);
    std::string ToDescription() const;
};

// Copied from its definition each time it is applied. Copies share nothing.
class Buff final : public IBuff, public std::enable_shared_from_this<Buff> {
public:
    // One successful trigger more than this, and a buff rests until the turn's end.
    static constexpr int TRIGGER_LIMIT_PER_TURN = 8;

    using ActionTable = std::map<BuffActiveTiming, BuffEffect>;

    void Fields(FieldVisitor& v);

    const std::string& ID() const override { return _id; }
    void SetID(std::string id) override { _id = std::move(id); }
    std::int32_t Duration() const override;
    void SetDuration(std::int32_t value) override { _duration = value; }
    std::int32_t Level() const override;
    void SetLevel(std::int32_t value) override { _level = value; }
    std::int32_t CountDown() const override { return _countDown; }
    void SetCountDown(std::int32_t value) override { _countDown = value; }
    std::int32_t UserDefineVariable() const override { return _udv; }
    void SetUserDefineVariable(std::int32_t value) override { _udv = value; }
    void ReplaceTag(BuffTag newTag) override { _tag = newTag; }
    IBattleCharacter* Owner() const override { return _owner.lock().get(); }
    IBattleCharacter* Caster() const override { return _caster.lock().get(); }
    BuffTag Tag() const { return _tag; }
    const ActionTable& Actions() const { return _actionTable; }

    void Trigger(ModelStatL2& data, BuffActiveTiming timing) override;
    bool HasTag(BuffTag flags) const override { return HasAll(_tag, flags); }
    void SetReduceTurn(BattleTurn turn) override;
    void ReduceDuration(BattleTurn turn) override;
    void ClearTriggerTimes() override { _triggerTimesInTurn = 0; }
    bool IsFinish() const override { return !HasTag(BuffTag::Forever) && _duration < 1; }
    void Stack(std::int32_t level, std::int32_t duration, BattleTurn reduceTurn) override;
    // Puts this buff on the target. The answer is what lies there now: this buff, or an older one that it stacked on.
    std::shared_ptr<Buff> AppendTo(IBattleCharacter& target, const BattlerPtr& caster, IBattleManager& manager);
    void RemoveFrom(IBattleCharacter& target, IBattleManager& manager) override;
    BuffForView GetViewState(BuffTransitionType type) const override;
    // The buffs that this one can put on battlers.
    std::set<std::string> GetAllDependentBuffId(const std::set<std::string>& excluded) const;

private:
    struct BuffDurationInfo {
        BattleTurn ReduceTurn;
        std::int32_t Duration;
        std::int32_t Level;
    };

    bool MayTrigger(BuffActiveTiming timing) const;
    void KeepOnlyPowerOperations();
    void RecalculateOwnersPower() const;
    void ReduceStacks(BattleTurn turn);

    // Authored.
    BuffTag _tag = BuffTag::None;
    std::int32_t _duration = 1;
    std::int32_t _maxLevel = 99;
    ActionTable _actionTable;

    std::string _id;
    BattleTurn _reduceTurn = BattleTurn::None;         // the side at whose turn end it counts down; None until fixed
    std::vector<BuffDurationInfo> _multipleDurations;  // of independent stacks
    std::int32_t _level = 0;                           // the sum of all stacks
    std::int32_t _countDown = 0;
    std::int32_t _udv = 0;
    std::weak_ptr<IBattleCharacter> _owner;
    std::weak_ptr<IBattleCharacter> _caster;
    std::int32_t _triggerTimesInTurn = 0;
};

namespace BuffDescriptionHelper {
// What a buff does, in words: a line for each timing.
std::string GenerateTextDescription(const Buff::ActionTable& actions);
}  // namespace BuffDescriptionHelper

}  // namespace BattleModel
