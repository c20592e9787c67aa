#include "battle/model/core/BattleCommands.h"

#include "battle/model/core/IBattleManager.h"

namespace BattleModel {

void ConsumeStoneBattleCommand::Execute(IBattleManager& manager, IBattleActionDispatcher&) {
    manager.ExecuteStoneAction(StoneAction);
}

void CastAssistantSkillBattleCommand::Execute(IBattleManager&, IBattleActionDispatcher& dispatcher) {
    dispatcher.DispatchAction(std::make_unique<CastAssistantSkillBattleAction>(_assistantIndex, _stoneAction));
}

void DirectSkillSetCastBattleCommand::Execute(IBattleManager&, IBattleActionDispatcher& dispatcher) {
    dispatcher.DispatchAction(
        std::make_unique<DirectSkillSetCastBattleAction>(skillSetCaster, skillSetId, skillSetTargetIndex));
}

void AssignEnemyCharacterBattleCommand::Execute(IBattleManager& manager, IBattleActionDispatcher&) {
    manager.SetAssignedEnemy(Target.get());
}

void AssignFriendCharacterBattleCommand::Execute(IBattleManager& manager, IBattleActionDispatcher&) {
    manager.SetAssignedFriend(Target.get());
}

void BattleCommandInterpreter::EnqueueBattleCommand(std::unique_ptr<BattleCommand> command) {
    _commandQueue.push_back(std::move(command));
}

void BattleCommandInterpreter::ExecuteNext(IBattleManager& manager) {
    if (_commandQueue.empty()) return;
    const auto command = std::move(_commandQueue.front());
    _commandQueue.pop_front();
    command->Execute(manager, *this);
}

void BattleCommandInterpreter::DispatchAction(std::unique_ptr<BattleAction> action) {
    OnActionCreatedFromInterpretation(action);
}

}  // namespace BattleModel
