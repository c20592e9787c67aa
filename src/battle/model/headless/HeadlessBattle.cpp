#include "battle/model/headless/HeadlessBattle.h"

#include <algorithm>

#include "battle/model/core/AssistantSkill.h"
#include "battle/model/stones/StonePanel.h"
#include "engine/core/Error.h"

namespace BattleModel {

HeadlessBattle::HeadlessBattle(BattleContent& content, Random& random)
    : _content(content),
      _random(random),
      _player(_data, _interpreter, random),
      _enemies(_data, _interpreter),
      _manager(_data, _interpreter, _player, _enemies, random) {
    _manager.BattlerSpawner = this;
}

// ---- Setting up ----------------------------------------------------------------------------------------------------

void HeadlessBattle::Start(const BattleFile& setup) {
    _setup = setup;
    _outcome = Outcome::Undecided;
    _completedTurns = 0;
    _data.BattleTurnCounter = 0;
    _data.PlayerAccountLevel = setup.PlayerAccountLevel;
    _data.QuestClearCount = setup.QuestClearCount;
    _manager.EndCondition = setup.EndCondition;
    std::unique_ptr<IStoneGenerator> stones = std::make_unique<StoneGenerator>(_random);
    if (!setup.Board.empty()) stones = std::make_unique<TutorialStoneGenerator>(setup.Board);
    _manager.SetStonePanel(BattleTurn::FriendTurn, std::make_shared<StonePanel>(std::move(stones)));
    _player.Reset();
    _enemies.Reset();

    std::vector<BattlerPtr> friends;
    for (const std::string& id : setup.Friends) friends.push_back(_content.NewBattler(id));
    _manager.LoadFriends(std::move(friends));
    _manager.LoadFriendCasters(FindCasters());

    std::vector<std::shared_ptr<AssistantSkill>> assistants;
    for (const std::string& id : setup.Assistants) {
        auto skill = std::dynamic_pointer_cast<FriendCharacter>(_content.NewBattler(id))->AssistantSkill();
        skill->OwnerName = id;
        assistants.push_back(std::move(skill));
    }
    _manager.LoadAssistants(std::move(assistants));
    StartWave(0);
}

std::vector<BattlerPtr> HeadlessBattle::FindCasters() {
    std::vector<BattlerPtr> casters;
    for (const StoneType color : {StoneType::Gold, StoneType::Black, StoneType::White}) {
        const auto chosen = _setup.Casters.find(color);
        const auto acts = [&](const BattlerPtr& each) {
            return each->StoneType() == color && (chosen == _setup.Casters.end() || each->AssetId() == chosen->second);
        };
        const auto found = std::ranges::find_if(_data.Friends, acts);
        if (found != _data.Friends.end()) {
            casters.push_back(*found);
        } else if (chosen != _setup.Casters.end()) {
            casters.push_back(_content.NewBattler(chosen->second));
        } else {
            const auto dummy = std::make_shared<DummyCharacter>();
            dummy->Init({"", 0, 0, 0, 0, color}, 1, 1, 0);
            casters.push_back(dummy);
        }
    }
    return casters;
}

void HeadlessBattle::StartWave(std::size_t index) {
    _wave = index;
    _staying.clear();
    std::vector<BattlerPtr> enemies;
    if (index < _setup.Waves.size()) {
        for (const EnemyEntry& entry : _setup.Waves[index]) enemies.push_back(NewEnemy(entry));
    }
    _manager.LoadEnemies(std::move(enemies));
    _manager.ResetBattleState();
}

std::shared_ptr<BattleCharacter> HeadlessBattle::NewEnemy(const EnemyEntry& entry) {
    auto battler = _content.NewBattler(entry.Id);
    if (auto* enemy = dynamic_cast<EnemyCharacter*>(battler.get())) {
        enemy->InitFrom(_content.Authored(entry.Id), entry.Level, entry.HpRatio, entry.ArmorRatio);
        if (entry.InitialCoolDown >= 0) enemy->InitCoolDown(entry.InitialCoolDown);
    }
    if (!entry.DisappearAfterDefeat) _staying.insert(battler.get());
    return battler;
}

std::shared_ptr<BattleCharacter> HeadlessBattle::Spawn(std::string_view assetName) {
    const EnemyEntry* const entry = _setup.FindSummon(assetName);
    if (!entry) throw Exception("Cannot find summon enemy data [" + std::string(assetName) + "]");
    return NewEnemy(*entry);
}

// ---- Playing -------------------------------------------------------------------------------------------------------

bool HeadlessBattle::Advance() {
    while (_outcome == Outcome::Undecided) {
        _manager.NextStep();
        DrainResults();
        if (_manager.IsPlayerAllDead() && !_manager.TestEndCondition()) {
            _outcome = Outcome::Lost;
        } else if (_manager.State() == BattleManager::BattleState::Finished) {
            _manager.BattlePostProcessing();
            DrainResults();
            if (_wave + 1 < _setup.Waves.size()) {
                StartWave(_wave + 1);
            } else {
                _outcome = Outcome::Won;
            }
        } else if (_manager.CurrentTurn() == BattleTurn::FriendTurn && !_player.IsCommandingFinished()) {
            return true;
        }
    }
    return false;
}

void HeadlessBattle::Erase(const GroupEraseStoneAction& group) {
    const StoneEraseData data{Board().GetStoneType(group.row, group.column), group.eraseCount()};
    if (!Board().ExecuteStoneAction(group)) throw Exception("these stones can't be erased together");
    TellErase(data);
    _player.IssueStoneConsumeCommand(data);
}

void HeadlessBattle::EraseBest() {
    if (const auto data = _player.IssueRandomStoneConsumeCommand()) TellErase(*data);
}

void HeadlessBattle::EraseAny() {
    std::vector<GroupEraseStoneAction> groups;
    for (int row = 0; row < Board().Height(); ++row) {
        for (int column = 0; column < Board().Width(); ++column) {
            for (const auto [height, width] : {std::pair(1, 1), {1, 2}, {2, 1}, {2, 2}}) {
                const GroupEraseStoneAction group(row, column, height, width);
                if (group.IsValid(Board())) groups.push_back(group);
            }
        }
    }
    Erase(groups[static_cast<std::size_t>(_random.Range(0, static_cast<int>(groups.size())))]);
}

// ---- What the presentation would do with the results ---------------------------------------------------------------

void HeadlessBattle::DrainResults() {
    while (!_manager.ResultQueue.empty()) {
        const auto result = std::move(_manager.ResultQueue.front());
        _manager.ResultQueue.pop_front();
        if (!result) continue;
        if (OnResult) OnResult(*result);
        result->Accept(*this);
    }
    while (Board().IsChanged()) Board().NextChangeResult();
}

void HeadlessBattle::Visit(const TurnEndTransitionResult& end) {
    ResultVisitor::Visit(end);
    ++_completedTurns;
}

void HeadlessBattle::Visit(const StoneActionTransitionResult& stones) {
    if (stones.TargetStonePanel) stones.TargetStonePanel->ExecuteStoneAction(*stones.PreselectStoneAction);
}

void HeadlessBattle::Visit(const ReviveTransitionResult& revive) {
    if (revive.IsReviveSuccess) MarkStones(*revive.Target, false);
}

void HeadlessBattle::Visit(const DieTransitionResult& death) {
    MarkStones(*death.Target, true);
    const auto place = std::ranges::find(_data.Enemies, death.Target);
    if (place == _data.Enemies.end() || _staying.contains(death.Target.get())) return;
    std::vector<BattlerPtr> enemies = _data.Enemies;
    enemies[static_cast<std::size_t>(place - _data.Enemies.begin())] = std::make_shared<SummonSlot>();
    _manager.LoadEnemies(std::move(enemies));
}

void HeadlessBattle::MarkStones(const IBattleCharacter& battler, bool isTomb) {
    const auto isThis = [&](const BattlerPtr& caster) { return caster.get() == &battler; };
    if (std::ranges::none_of(_data.FriendCasters, isThis)) return;
    if (isTomb) {
        Board().SetCurrentAndFutureStonesOfStoneTypeToTomb(battler.StoneType());
    } else {
        Board().SetCurrentAndFutureStonesOfStoneTypeToNormal(battler.StoneType());
    }
    Board().PushResultSet();
}

}  // namespace BattleModel
