#include "battle/model/buffs/Buff.h"

#include <algorithm>

#include "battle/model/buffs/Transitions.h"
#include "battle/model/core/IBattleManager.h"
#include "battle/model/core/ModelStat.h"
#include "battle/model/rules/Operations.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/math/Vector.h"

namespace BattleModel {
namespace {

bool AllHold(const std::vector<Box<IConditionOfModel>>& conditions, const ModelStatL2& data) {
    return std::ranges::all_of(conditions, [&](const auto& each) { return !each || each->Test(data); });
}

// The buff that an operation puts on one battler or several; empty for other operations.
std::string AddedBuffId(const IBaseOperation* operation) {
    const IOperationToCharacter* toCharacter = nullptr;
    if (const auto* one = dynamic_cast<const OperateCharacter*>(operation)) toCharacter = one->operation.Get();
    if (const auto* all = dynamic_cast<const OperateCharacterGroup*>(operation)) toCharacter = all->operation.Get();
    const auto* add = dynamic_cast<const AddBuff*>(toCharacter);
    return add ? add->buffToAdd.BuffId : "";
}

// An author who names a timing that never comes is told so; what is stored may know more than this program.
const MemberConverter& ActionTableInJson() {
    static const struct final : MemberConverter {
        void Read(const Json& value, void* member, const JsonOptions& options) const override {
            auto& table = *static_cast<Buff::ActionTable*>(member);
            FromJson(value, table, options);
            for (const auto& [timing, effect] : table) {
                if (NamesOf(timing).NameOf(static_cast<std::int64_t>(timing)).empty()) {
                    throw Exception(NameOf(timing) + " is no timing");
                }
            }
        }
        Json Write(const void* member, const JsonOptions& options) const override {
            return ToJson(*static_cast<const Buff::ActionTable*>(member), options);
        }
    } converter;
    return converter;
}

}  // namespace

void BuffSequence::Fields(FieldVisitor& v) {
    v({"Conditions", 1}, Conditions);
    v({"Actions", 2}, Actions);
}

bool BuffSequence::Execute(ModelStatL2& data) const {
    if (!AllHold(Conditions, data)) return false;
    for (const BuffAction& action : Actions) {
        if (action.TargetField) action.TargetField->Execute(data);
    }
    return true;
}

void BuffEffect::Fields(FieldVisitor& v) {
    v({"Conditions", 1}, Conditions);
    v({"Actions", 2}, Actions);
}

bool BuffEffect::Execute(ModelStatL2& data) const {
    if (!AllHold(Conditions, data)) return false;
    bool triggered = false;
    for (const BuffSequence& sequence : Actions) triggered |= sequence.Execute(data);
    return triggered;
}

void BuffEffect::AppendWith(BuffEffect source) { std::ranges::move(source.Actions, std::back_inserter(Actions)); }

void Buff::Fields(FieldVisitor& v) {
    v({"_tag", 1, Unless{0}}, _tag);
    v({"_duration", 2}, _duration);
    Key actions("_actionTable", 3);
    actions.converter = &ActionTableInJson();
    v(actions, _actionTable);
    v({"_maxLevel", 4, Unless{99}}, _maxLevel);
}

std::int32_t Buff::Duration() const { return std::max(_duration, 0); }
std::int32_t Buff::Level() const { return std::clamp(_level, 0, std::max(_maxLevel, 0)); }

bool Buff::MayTrigger(BuffActiveTiming timing) const {
    if (IsFinish()) return false;
    // Power may be calculated any number of times in a turn, and always with every buff.
    if (timing == BuffActiveTiming::OnCalculatePower) return true;
    if (HasTag(BuffTag::TriggerOncePerTurn) && _triggerTimesInTurn > 0) return false;
    if (HasTag(BuffTag::TriggerMaxLeveLTimesPerTurn) && _triggerTimesInTurn >= _maxLevel) return false;
    return _triggerTimesInTurn <= TRIGGER_LIMIT_PER_TURN;
}

void Buff::Trigger(ModelStatL2& data, BuffActiveTiming timing) {
    if (!MayTrigger(timing)) return;
    const auto effect = _actionTable.find(timing);
    if (effect == _actionTable.end()) return;
    const Scoped<IBuff*> triggered(data.TriggerredBuff, this);
    if (effect->second.Execute(data)) ++_triggerTimesInTurn;
}

void Buff::SetReduceTurn(BattleTurn turn) {
    if (_reduceTurn == BattleTurn::None) _reduceTurn = turn;
    for (BuffDurationInfo& stack : _multipleDurations) {
        if (stack.ReduceTurn == BattleTurn::None) stack.ReduceTurn = turn;
    }
}

void Buff::ReduceDuration(BattleTurn turn) {
    const bool lasts = HasTag(BuffTag::Forever);
    if (_reduceTurn == BattleTurn::None) {
        _reduceTurn = turn;
    } else if (_reduceTurn == turn) {
        if (_countDown > 0) --_countDown;
        if (_multipleDurations.empty() && !lasts && _duration > 0) --_duration;
    }
    if (!_multipleDurations.empty() && !lasts) ReduceStacks(turn);
}

void Buff::ReduceStacks(BattleTurn turn) {
    bool changed = false;
    std::erase_if(_multipleDurations, [&](BuffDurationInfo& stack) {
        if (stack.ReduceTurn == BattleTurn::None) {
            stack.ReduceTurn = turn;
        } else if (stack.ReduceTurn == turn && stack.Duration > 0) {
            --stack.Duration;
        }
        if (stack.Duration != 0) return false;
        _level = ToInt(static_cast<double>(_level) - stack.Level);
        return changed = true;
    });
    _duration = 0;
    for (const BuffDurationInfo& stack : _multipleDurations) _duration = std::max(_duration, stack.Duration);
    if (changed) RecalculateOwnersPower();
}

void Buff::Stack(std::int32_t level, std::int32_t duration, BattleTurn reduceTurn) {
    _level = ToInt(static_cast<double>(_level) + level);
    if (HasTag(BuffTag::StackIndependent)) {
        _multipleDurations.push_back({reduceTurn, duration, level});
    } else if (duration >= _duration) {
        _duration = duration;
        _reduceTurn = reduceTurn;
    }
}

std::shared_ptr<Buff> Buff::AppendTo(IBattleCharacter& target, const BattlerPtr& caster, IBattleManager& manager) {
    _owner = target.weak_from_this();
    _caster = caster;
    _reduceTurn = BattleTurn::None;

    auto standing = target.GetBuff(_id);
    if (standing) {
        standing->Stack(_level, _duration, BattleTurn::None);
    } else {
        standing = shared_from_this();
        if (HasTag(BuffTag::StackIndependent)) _multipleDurations.push_back({BattleTurn::None, _duration, _level});
        target.AttachBuff(standing);
        KeepOnlyPowerOperations();
        for (const auto& [timing, effect] : _actionTable) manager.RegisterBuffAtTiming(timing, standing);
    }
    RecalculateOwnersPower();
    return standing;
}

void Buff::RemoveFrom(IBattleCharacter& target, IBattleManager& manager) {
    if (Owner() != &target) return;
    const auto self = shared_from_this();  // both lists may let go of it
    for (const auto& [timing, effect] : _actionTable) manager.UnRegisterBuffAtTiming(timing, *this);
    target.DetachBuff(*this);
    RecalculateOwnersPower();
}

void Buff::KeepOnlyPowerOperations() {
    const auto power = _actionTable.find(BuffActiveTiming::OnCalculatePower);
    if (power == _actionTable.end()) return;
    for (BuffSequence& sequence : power->second.Actions) {
        std::erase_if(sequence.Actions, [](const BuffAction& action) {
            return !action.TargetField || !action.TargetField->IsCalculatePowerOperation();
        });
    }
}

void Buff::RecalculateOwnersPower() const {
    if (!_actionTable.contains(BuffActiveTiming::OnCalculatePower)) return;
    if (IBattleCharacter* owner = Owner()) owner->RecalculatePower();
}

BuffForView Buff::GetViewState(BuffTransitionType type) const {
    return {.ID = _id,
            .Duration = std::max(1, _duration),
            .Level = Level(),
            .CountDown = _countDown,
            .UserDefineVariable = _udv,
            .Tag = _tag,
            .Type = type};
}

std::set<std::string> Buff::GetAllDependentBuffId(const std::set<std::string>& excluded) const {
    std::set<std::string> ids;
    for (const auto& [timing, effect] : _actionTable) {
        for (const BuffSequence& sequence : effect.Actions) {
            for (const BuffAction& action : sequence.Actions) {
                const std::string id = AddedBuffId(action.TargetField.Get());
                if (!id.empty() && !excluded.contains(id)) ids.insert(id);
            }
        }
    }
    return ids;
}

}  // namespace BattleModel
