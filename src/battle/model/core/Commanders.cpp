#include "battle/model/core/Commanders.h"

#include "battle/model/core/EnemyAI.h"
#include "battle/model/stones/StonePanel.h"

namespace BattleModel {

PlayerBattleCommander::PlayerBattleCommander(const BattleDataModel& data, IBattleCommandAccepter& accepter,
                                             Random& random)
    : _dataModel(data), _commandAccepter(accepter), _stoneSimulator(random) {}

void PlayerBattleCommander::IssueStoneConsumeCommand(const StoneEraseData& data) {
    _commandAccepter.EnqueueBattleCommand(std::make_unique<ConsumeStoneBattleCommand>(data));
    _isSingleTurnActionFinished = true;
}

void PlayerBattleCommander::IssueCastAssistantSkillCommand(int assistantIndex,
                                                           std::shared_ptr<AssistantStoneAction> stoneAction) {
    _commandAccepter.EnqueueBattleCommand(
        std::make_unique<CastAssistantSkillBattleCommand>(assistantIndex, std::move(stoneAction)));
}

void PlayerBattleCommander::IssueAssignFriendCharacterCommand(BattlerPtr target) {
    _commandAccepter.EnqueueBattleCommand(std::make_unique<AssignFriendCharacterBattleCommand>(std::move(target)));
}

void PlayerBattleCommander::IssueAssignEnemyCharacterCommand(BattlerPtr target) {
    _commandAccepter.EnqueueBattleCommand(std::make_unique<AssignEnemyCharacterBattleCommand>(std::move(target)));
}

StonePanel* PlayerBattleCommander::Panel() const {
    return _dataModel.StonePanelTable[static_cast<std::size_t>(BattleTurn::FriendTurn)].get();
}

std::optional<StoneEraseOperation> PlayerBattleCommander::SearchBoard() {
    const StonePanel* panel = Panel();
    if (!panel) return std::nullopt;
    _stoneSimulator.SetInitialBoard(panel->GetStoneList());
    _stoneSimulator.SetDefaultScore();
    _stoneSimulator.Round = 1;
    _stoneSimulator.Depth = StoneSimulator::AI_SEARCH_DEPTH;
    _stoneSimulator.Simulate();
    if (_stoneSimulator.ResultOperation.empty()) return std::nullopt;
    return _stoneSimulator.ResultOperation.front();
}

void PlayerBattleCommander::IssueRandomStoneConsumeCommandByController(
    IStonePanelController& controller, const std::function<void(const StoneEraseData&)>& record) {
    const auto operation = SearchBoard();
    if (!operation) return;
    const GroupEraseStoneAction action(*operation);
    const StoneEraseData data{operation->StoneType, action.eraseCount()};
    if (record) record(data);
    IssueStoneConsumeCommand(data);
    controller.PushStoneAction(action);
}

std::optional<StoneEraseData> PlayerBattleCommander::IssueRandomStoneConsumeCommand() {
    const auto operation = SearchBoard();
    if (!operation) return std::nullopt;
    const GroupEraseStoneAction action(*operation);
    const StoneEraseData data{operation->StoneType, action.eraseCount()};
    IssueStoneConsumeCommand(data);
    Panel()->ExecuteStoneAction(action);
    return data;
}

void AiBattleCommander::AskForCommand() {
    if (IsCommandingFinished()) return;
    const BattlerPtr enemy = _battleDataModel.Enemies[_executingIndex++];
    if (!enemy->CanAct()) return;
    if (const auto action = enemy->GetNextAction()) {
        _battleCommandAccepter.EnqueueBattleCommand(
            std::make_unique<DirectSkillSetCastBattleCommand>(enemy, action->SkillSetId, action->TargetIndex));
    }
}

}  // namespace BattleModel
