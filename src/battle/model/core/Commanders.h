#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "battle/model/core/BattleCommands.h"
#include "battle/model/core/BattleDataModel.h"
#include "battle/model/stones/StoneSimulator.h"

namespace BattleModel {

class IStonePanelController;

// Turns the decisions of one side into commands.
class IBattleCommander {
public:
    virtual ~IBattleCommander() = default;
    virtual void Reset() = 0;
    virtual void AskForCommand() = 0;
    virtual bool IsCommandingFinished() const = 0;
};

// The player's side: waits for what the presentation issues.
class PlayerBattleCommander : public IBattleCommander {
public:
    PlayerBattleCommander(const BattleDataModel& data, IBattleCommandAccepter& accepter, Random& random);

    void IssueStoneConsumeCommand(const StoneEraseData& data);  // ends the turn's commands
    void IssueCastAssistantSkillCommand(int assistantIndex, std::shared_ptr<AssistantStoneAction> stoneAction);
    void IssueAssignFriendCharacterCommand(BattlerPtr target);
    void IssueAssignEnemyCharacterCommand(BattlerPtr target);

    // Auto-play: erases the best group that the board search finds, on the view's board or on the panel itself. Answers
    // what it erased.
    void IssueRandomStoneConsumeCommandByController(IStonePanelController& controller,
                                                    const std::function<void(const StoneEraseData&)>& record);
    std::optional<StoneEraseData> IssueRandomStoneConsumeCommand();
    // The best group by now; none without stones.
    std::optional<StoneEraseOperation> SearchBoard();

    void Reset() override { _isSingleTurnActionFinished = false; }
    void AskForCommand() override {}
    bool IsCommandingFinished() const override { return _isSingleTurnActionFinished; }

protected:
    StonePanel* Panel() const;

private:
    const BattleDataModel& _dataModel;
    IBattleCommandAccepter& _commandAccepter;
    StoneSimulator _stoneSimulator;  // remembers boards as long as it lives
    bool _isSingleTurnActionFinished = false;
};

// A player's side that plays by itself.
class MonkeyPlayerBattleCommander : public PlayerBattleCommander {
public:
    using PlayerBattleCommander::PlayerBattleCommander;
    void AskForCommand() override { IssueRandomStoneConsumeCommand(); }
};

// The enemies' side: asks one enemy for its action at each call.
class AiBattleCommander final : public IBattleCommander {
public:
    AiBattleCommander(const BattleDataModel& data, IBattleCommandAccepter& accepter)
        : _battleDataModel(data), _battleCommandAccepter(accepter) {}

    void Reset() override { _executingIndex = 0; }
    void AskForCommand() override;
    bool IsCommandingFinished() const override { return _executingIndex >= _battleDataModel.Enemies.size(); }

private:
    const BattleDataModel& _battleDataModel;
    IBattleCommandAccepter& _battleCommandAccepter;
    std::size_t _executingIndex = 0;
};

}  // namespace BattleModel
