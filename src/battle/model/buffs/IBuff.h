#pragma once

#include <memory>
#include <string>

#include "battle/model/core/Enums.h"

namespace BattleModel {

class Buff;
class IBattleCharacter;
class IBattleManager;
struct BuffForView;
enum class BuffTransitionType : std::int32_t { Refresh = 0, Add = 1, Stack = 2, Remove = 3 };
struct ModelStatL2;

// A levelled, timed package of rules that lies on one battler.
class IBuff {
public:
    virtual ~IBuff() = default;

    virtual const std::string& ID() const = 0;
    virtual void SetID(std::string id) = 0;
    virtual std::int32_t Duration() const = 0;
    virtual void SetDuration(std::int32_t value) = 0;
    virtual std::int32_t Level() const = 0;
    virtual void SetLevel(std::int32_t value) = 0;
    virtual std::int32_t CountDown() const = 0;
    virtual void SetCountDown(std::int32_t value) = 0;
    virtual std::int32_t UserDefineVariable() const = 0;
    virtual void SetUserDefineVariable(std::int32_t value) = 0;
    virtual void ReplaceTag(BuffTag newTag) = 0;
    virtual IBattleCharacter* Owner() const = 0;
    virtual IBattleCharacter* Caster() const = 0;

    virtual void Trigger(ModelStatL2& data, BuffActiveTiming timing) = 0;
    // Whether every bit of the flags is set.
    virtual bool HasTag(BuffTag flags) const = 0;
    virtual void SetReduceTurn(BattleTurn turn) = 0;
    virtual void ReduceDuration(BattleTurn turn) = 0;
    virtual void ClearTriggerTimes() = 0;
    virtual bool IsFinish() const = 0;
    virtual void Stack(std::int32_t level, std::int32_t duration, BattleTurn reduceTurn) = 0;
    virtual void RemoveFrom(IBattleCharacter& target, IBattleManager& manager) = 0;
    virtual BuffForView GetViewState(BuffTransitionType type) const = 0;
};

// Names one buff to apply.
struct AddBuffData {
    std::string BuffId;
    std::int32_t OverwriteDuration = -1;
    std::int32_t LevelStack = 1;

    void Fields(FieldVisitor& v) {
        v({"BuffId", 1}, BuffId);
        v({"OverwriteDuration", 2}, OverwriteDuration);
        v({"LevelStack", 3}, LevelStack);
    }
    // A fresh copy of the definition, ready to append; none when the id has no buff.
    std::shared_ptr<Buff> GetBuff() const;
};

}  // namespace BattleModel
