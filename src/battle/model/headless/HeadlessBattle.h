#pragma once

#include <functional>
#include <memory>
#include <set>

#include "battle/model/core/BattleManager.h"
#include "battle/model/headless/BattleContent.h"

namespace BattleModel {

// A battle without a presentation. It drains the results, runs the board actions that they carry, turns the stones of
// the fallen into tombs and back, and clears the places of defeated enemies.
class HeadlessBattle final : IBattlerSpawnable, ResultVisitor {
public:
    enum class Outcome { Undecided, Won, Lost };

    // New stones and free choices draw from this source, the rules from their own.
    HeadlessBattle(BattleContent& content, Random& random);

    // Hears every result before it takes effect on the board.
    std::function<void(const IBattleCommandResult&)> OnResult;
    std::function<void(const StoneEraseData&)> OnErase;

    // With a setup that the content has read, and so checked.
    void Start(const BattleFile& setup);
    // Goes on until the player must decide, or to the end. Whether the player must.
    bool Advance();

    // The decisions that end the friends' turn. The group is a legal one.
    void Erase(const GroupEraseStoneAction& group);
    void EraseBest();
    void EraseAny();

    BattleModel::BattleManager& Manager() { return _manager; }
    const BattleDataModel& Data() const { return _data; }
    StonePanel& Board() { return *_data.StonePanelTable[static_cast<std::size_t>(BattleTurn::FriendTurn)]; }
    Outcome Result() const { return _outcome; }
    // Of both sides, in all waves.
    int CompletedTurns() const { return _completedTurns; }

private:
    std::shared_ptr<BattleCharacter> Spawn(std::string_view assetName) override;
    std::shared_ptr<BattleCharacter> NewEnemy(const EnemyEntry& entry);
    std::vector<BattlerPtr> FindCasters();
    void StartWave(std::size_t index);
    void DrainResults();
    void TellErase(const StoneEraseData& data) const {
        if (OnErase) OnErase(data);
    }
    using ResultVisitor::Visit;
    void Visit(const TurnEndTransitionResult& end) override;
    void Visit(const StoneActionTransitionResult& stones) override;
    void Visit(const ReviveTransitionResult& revive) override;
    void Visit(const DieTransitionResult& death) override;
    void MarkStones(const IBattleCharacter& battler, bool isTomb);

    BattleContent& _content;
    Random& _random;
    BattleFile _setup;
    std::size_t _wave = 0;
    std::set<const IBattleCharacter*> _staying;  // enemies that keep their places when they fall

    BattleDataModel _data;
    BattleCommandInterpreter _interpreter;
    PlayerBattleCommander _player;
    AiBattleCommander _enemies;
    BattleModel::BattleManager _manager;
    Outcome _outcome = Outcome::Undecided;
    int _completedTurns = 0;
};

}  // namespace BattleModel
