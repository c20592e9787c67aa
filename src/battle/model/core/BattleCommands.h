#pragma once

// Commanders never touch a battle: they queue commands, which the manager's step takes out one at a time. A command
// acts at once, or dispatches an action that runs after it.

#include <deque>
#include <memory>
#include <string>

#include "battle/model/core/BattleActions.h"
#include "battle/model/stones/StoneAction.h"
#include "engine/core/Signal.h"

namespace BattleModel {

struct IBattleActionDispatcher {
    virtual ~IBattleActionDispatcher() = default;
    virtual void DispatchAction(std::unique_ptr<BattleAction> action) = 0;
};

struct BattleCommand {
    virtual ~BattleCommand() = default;
    virtual void Execute(IBattleManager& manager, IBattleActionDispatcher& dispatcher) = 0;
};

struct ConsumeStoneBattleCommand final : BattleCommand {
    StoneEraseData StoneAction;

    explicit ConsumeStoneBattleCommand(const StoneEraseData& data) : StoneAction(data) {}
    void Execute(IBattleManager& manager, IBattleActionDispatcher& dispatcher) override;
};

struct CastAssistantSkillBattleCommand final : BattleCommand {
    CastAssistantSkillBattleCommand(int assistantIndex, std::shared_ptr<AssistantStoneAction> stoneAction)
        : _assistantIndex(assistantIndex), _stoneAction(std::move(stoneAction)) {}
    void Execute(IBattleManager& manager, IBattleActionDispatcher& dispatcher) override;

private:
    int _assistantIndex;
    std::shared_ptr<AssistantStoneAction> _stoneAction;
};

struct DirectSkillSetCastBattleCommand final : BattleCommand {
    BattlerPtr skillSetCaster;
    std::string skillSetId;
    int skillSetTargetIndex = 0;

    DirectSkillSetCastBattleCommand(BattlerPtr caster, std::string id, int targetIndex)
        : skillSetCaster(std::move(caster)), skillSetId(std::move(id)), skillSetTargetIndex(targetIndex) {}
    void Execute(IBattleManager& manager, IBattleActionDispatcher& dispatcher) override;
};

struct AssignEnemyCharacterBattleCommand final : BattleCommand {
    BattlerPtr Target;

    explicit AssignEnemyCharacterBattleCommand(BattlerPtr target) : Target(std::move(target)) {}
    void Execute(IBattleManager& manager, IBattleActionDispatcher& dispatcher) override;
};

struct AssignFriendCharacterBattleCommand final : BattleCommand {
    BattlerPtr Target;

    explicit AssignFriendCharacterBattleCommand(BattlerPtr target) : Target(std::move(target)) {}
    void Execute(IBattleManager& manager, IBattleActionDispatcher& dispatcher) override;
};

struct IBattleCommandAccepter {
    virtual ~IBattleCommandAccepter() = default;
    virtual void EnqueueBattleCommand(std::unique_ptr<BattleCommand> command) = 0;
};

// The queue of commands that both commanders fill and the manager empties.
class BattleCommandInterpreter final : public IBattleCommandAccepter, public IBattleActionDispatcher {
public:
    // A handler may take the action.
    Signal<std::unique_ptr<BattleAction>&> OnActionCreatedFromInterpretation;

    void EnqueueBattleCommand(std::unique_ptr<BattleCommand> command) override;
    bool HasPendingCommand() const { return !_commandQueue.empty(); }
    void ExecuteNext(IBattleManager& manager);
    void DispatchAction(std::unique_ptr<BattleAction> action) override;

private:
    std::deque<std::unique_ptr<BattleCommand>> _commandQueue;
};

}  // namespace BattleModel
