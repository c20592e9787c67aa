#include "battle/model/core/BattleManager.h"

#include <algorithm>
#include <chrono>

#include "battle/model/buffs/Buff.h"
#include "battle/model/buffs/Transitions.h"
#include "battle/model/core/AssistantSkill.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/stones/StonePanel.h"

namespace BattleModel {
namespace {

constexpr int kMostInternalActions = 20;

bool Each(const std::vector<BattlerPtr>& battlers, bool includeDead, bool includeEmpty,
          Visit<IBattleCharacter*> visit) {
    for (const BattlerPtr& battler : battlers) {
        if ((!includeDead && battler->IsDead()) || (!includeEmpty && battler->IsViewlessPlaceholder())) continue;
        if (!visit(battler.get())) return false;
    }
    return true;
}

bool EachEmpty(const std::vector<BattlerPtr>& battlers, Visit<IBattleCharacter*> visit) {
    for (const BattlerPtr& battler : battlers) {
        if (battler->IsViewlessPlaceholder() && !visit(battler.get())) return false;
    }
    return true;
}

}  // namespace

Random& IBattleManager::GlobalRandom() {
    static Random random(static_cast<std::uint32_t>(std::chrono::system_clock::now().time_since_epoch().count()));
    return random;
}

void BattleDataModel::AdvanceToNextTurn() {
    if (AssignedNextTurn == BattleTurn::None) {
        CurrentTurn = CurrentTurn == BattleTurn::FriendTurn ? BattleTurn::EnemyTurn : BattleTurn::FriendTurn;
    } else {
        CurrentTurn = std::exchange(AssignedNextTurn, BattleTurn::None);
    }
}

BattleManager::BattleManager(BattleDataModel& data, BattleCommandInterpreter& interpreter,
                             PlayerBattleCommander& friendCommander, IBattleCommander& enemyCommander,
                             Random& sharedRandom)
    : _data(data),
      _interpreter(interpreter),
      _friendCommander(friendCommander),
      _enemyCommander(enemyCommander),
      _sharedRandom(sharedRandom) {
    _modelStat.BattleManager = this;
    _interpreter.OnActionCreatedFromInterpretation.Connect(
        _connections, [this](std::unique_ptr<BattleAction>& action) { _actionQueue.push_back(std::move(action)); });
}

BattleManager::~BattleManager() {
    LetAssistantsGo();
    LetGo();
}

void BattleManager::EachBattler(FunctionRef<void(const BattlerPtr&)> visit) const {
    for (const BattlerPtr& battler : _data.Friends) visit(battler);
    for (const BattlerPtr& battler : _data.Enemies) visit(battler);
}

// ---- Loading -------------------------------------------------------------------------------------------------------

void BattleManager::Keep(std::span<const BattlerPtr> battlers) {
    for (const BattlerPtr& battler : battlers) {
        battler->SetBattleManager(this);
        if (std::ranges::find(_kept, battler) == _kept.end()) _kept.push_back(battler);
    }
}

void BattleManager::LetGo() {
    for (const BattlerPtr& battler : std::exchange(_kept, {})) static_cast<BattleCharacter&>(*battler).Leave(*this);
}

void BattleManager::LoadFriends(std::vector<BattlerPtr> friends) {
    _data.Friends = std::move(friends);
    Keep(_data.Friends);
}

void BattleManager::LoadFriendCasters(std::vector<BattlerPtr> casters) {
    _data.FriendCasters = std::move(casters);
    Keep(_data.FriendCasters);
}

void BattleManager::LoadEnemies(std::vector<BattlerPtr> enemies) {
    _data.Enemies = std::move(enemies);
    Keep(_data.Enemies);
}

void BattleManager::LoadAssistants(std::vector<std::shared_ptr<AssistantSkill>> assistants) {
    LetAssistantsGo();
    _data.Assistants = std::move(assistants);
    for (const auto& skill : _data.Assistants) {
        skill->SetManager(this);
        if (skill->SkillOwner()) skill->SkillOwner()->SetBattleManager(this);
    }
}

void BattleManager::LetAssistantsGo() {
    for (const auto& skill : _data.Assistants) {
        if (skill->Manager() == this) skill->SetManager(nullptr);
        if (skill->SkillOwner()) static_cast<BattleCharacter&>(*skill->SkillOwner()).Leave(*this);
    }
}

void BattleManager::SetStonePanel(BattleTurn side, std::shared_ptr<StonePanel> panel) {
    _data.StonePanelTable.at(static_cast<std::size_t>(side)) = std::move(panel);
}

StonePanel* BattleManager::GetStonePanel(BattleTurn side) const {
    const auto index = static_cast<std::size_t>(side);
    return index < _data.StonePanelTable.size() ? _data.StonePanelTable[index].get() : nullptr;
}

// ---- The battle's course -------------------------------------------------------------------------------------------

void BattleManager::NextStep() {
    while (true) {
        switch (_state) {
            case BattleState::Prepare:
                PrepareBattle();
                _state = BattleState::BeforeTurnStart;
                break;
            case BattleState::BeforeTurnStart:
                ExecuteTurnStart();
                ExecuteInternalActions();
                _state = BattleState::TurnStarted;
                break;
            case BattleState::TurnStarted:
                SetReduceTurnForAllBuffs(CurrentTurn());
                _state = BattleState::TurnExecuting;
                break;
            case BattleState::TurnExecuting:
                if (!ExecuteCommands()) return;
                _state = BattleState::BeforeTurnEnd;
                break;
            case BattleState::BeforeTurnEnd:
                ExecuteTurnEnd();
                ExecuteInternalActions();
                _state = BattleState::TurnEnded;
                break;
            case BattleState::TurnEnded:
                if (IsBattleFinished()) {
                    _state = BattleState::Finished;
                    return;
                }
                ResolveNextTurn();
                _state = BattleState::BeforeTurnStart;
                break;
            case BattleState::Finished: return;
        }
    }
}

void BattleManager::PrepareBattle() {
    // Nothing that an earlier battle left undone happens in this one.
    for (auto& buffs : _buffTable) buffs.clear();
    _actionQueue.clear();
    _internalActionQueue.clear();
    _modelStat.TransitionResultsFromBuff.clear();
    _modelStat.CascadeTransitionsFromBuff.clear();
    _modelStat.InternalActionFromBuff.clear();
    LetGo();
    for (const auto* list : {&_data.Friends, &_data.FriendCasters, &_data.Enemies}) Keep(*list);

    EachBattler([this](const BattlerPtr& battler) {
        battler->InitialCharacterEffect();
        SetupPassiveBuff(*battler, false);
    });
    PushResult(RefreshAllAssignedTargets());
    for (int index = 0; index < BattleDataModel::ASSISTANT_COUNT; ++index) {
        if (AssistantSkill* assistant = Assistant(index)) assistant->Init();
    }
    for (const auto& assistant : _data.Assistants) assistant->OnBattleStartTakeEffect();

    _data.CurrentTurn = BattleTurn::EnemyTurn;
    _data.AssignedNextTurn = BattleTurn::None;
    EachBattler([this](const BattlerPtr& battler) {
        PushResult(std::make_shared<BuffRefreshTransitionResult>(battler, true));
        auto state = std::make_shared<StateRefreshTransitionResult>();
        state->Target = battler;
        state->currentHp = battler->Hp();
        state->currentArmor = battler->Armor();
        state->currentCD = battler->CoolDown();
        PushResult(std::move(state));
    });
}

void BattleManager::ExecuteTurnStart() {
    _modelStat.CurrentTurn = CurrentTurn();
    TriggerBuffAtTiming(BuffActiveTiming::OnTurnBegin, true);
}

void BattleManager::SetReduceTurnForAllBuffs(BattleTurn turn) {
    const BattleTurn reduceTurn = turn == BattleTurn::EnemyTurn ? BattleTurn::FriendTurn : BattleTurn::EnemyTurn;
    for (const auto* list : {&_data.Enemies, &_data.Friends}) {
        for (const BattlerPtr& battler : *list) {
            for (const auto& buff : battler->BuffList()) buff->SetReduceTurn(reduceTurn);
        }
    }
}

bool BattleManager::ExecuteCommands() {
    const bool isFriendTurn = CurrentTurn() == BattleTurn::FriendTurn;
    IBattleCommander& commander = isFriendTurn ? _friendCommander : _enemyCommander;
    if (!commander.IsCommandingFinished()) commander.AskForCommand();
    while (_interpreter.HasPendingCommand()) {
        _interpreter.ExecuteNext(*this);
        while (!_actionQueue.empty()) {
            const auto action = std::move(_actionQueue.front());
            _actionQueue.pop_front();
            action->Execute(*this);
            ExecuteInternalActions();
        }
    }
    if (!commander.IsCommandingFinished()) return false;
    commander.Reset();
    return true;
}

void BattleManager::ExecuteInternalActions() {
    for (int count = 0; !_internalActionQueue.empty(); ++count) {
        const auto action = std::move(_internalActionQueue.front());
        _internalActionQueue.pop_front();
        // Casts that cause each other for ever end here. Whoever is dying still dies.
        if (count < kMostInternalActions || action->IsIndispensable()) action->Execute(*this);
    }
}

void BattleManager::ExecuteTurnEnd() {
    TriggerBuffAtTiming(BuffActiveTiming::OnTurnEnd, true);
    if (CurrentTurn() == BattleTurn::FriendTurn) ++_data.BattleTurnCounter;
    auto results = std::make_shared<TurnEndTransitionResult>();
    results->EndedTurn = CurrentTurn();
    EachBattler([&](const BattlerPtr& battler) {
        results->AddTransitionResultIfNotNull(battler->TurnEndUpdate(CurrentTurn()));
    });
    results->AddTransitionResultIfNotNull(RefreshAllAssignedTargets());
    PushResult(std::move(results));
}

void BattleManager::ResolveNextTurn() {
    _data.AdvanceToNextTurn();
    if (CurrentTurn() == BattleTurn::FriendTurn) {
        for (int index = 0; index < BattleDataModel::ASSISTANT_COUNT; ++index) {
            if (AssistantSkill* assistant = Assistant(index)) assistant->ReduceCD(1);
        }
    } else if (CurrentTurn() == BattleTurn::EnemyTurn) {
        for (const BattlerPtr& enemy : _data.Enemies) {
            if (enemy->IsDead()) continue;
            enemy->ApplyCoolDown(-1);
            PushCoolDown(enemy);
        }
    }
}

void BattleManager::PushCoolDown(const BattlerPtr& battler) {
    auto result = std::make_shared<ModifyCdTransitionResult>();
    result->TargetCharacter = battler;
    result->FinalCd = battler->CoolDown();
    PushResult(std::move(result));
}

void BattleManager::RestartBattle() {
    for (const BattlerPtr& battler : _data.Friends) BattleCharacterRevive(battler, 1, false);
    AssignTurn(BattleTurn::FriendTurn);
    _state = BattleState::TurnEnded;
}

void BattleManager::BattlePostProcessing() {
    EachBattler([this](const BattlerPtr& battler) {
        battler->ClearArmor();
        if (auto result = battler->ClearAllBuffsExcept(BuffTag::NotRemoveAfterBattle)) PushResult(std::move(result));
    });
}

void BattleManager::PushResult(ResultPtr<IBattleCommandResult> result) { ResultQueue.push_back(std::move(result)); }

// ---- Who stands ----------------------------------------------------------------------------------------------------

bool BattleManager::TestEndCondition() const { return EndCondition && EndCondition->Test(_modelStat); }
bool BattleManager::IsEnemyAllDead() const {
    return std::ranges::none_of(_data.Enemies, [](const auto& each) { return each->IsAlive(); });
}
bool BattleManager::IsPlayerAllDead() const {
    return std::ranges::none_of(_data.Friends, [](const auto& each) { return each->IsAlive(); });
}
bool BattleManager::IsAnyPlayerDead() const {
    return std::ranges::any_of(_data.Friends, [](const auto& each) { return each->IsDead(); });
}

bool BattleManager::EachFriend(bool includeDead, bool includeEmpty, Visit<IBattleCharacter*> visit) const {
    return Each(_data.Friends, includeDead, includeEmpty, visit);
}
bool BattleManager::EachEnemy(bool includeDead, bool includeEmpty, Visit<IBattleCharacter*> visit) const {
    return Each(_data.Enemies, includeDead, includeEmpty, visit);
}
bool BattleManager::EachFriendEmptySlot(Visit<IBattleCharacter*> visit) const {
    return EachEmpty(_data.Friends, visit);
}
bool BattleManager::EachEnemyEmptySlot(Visit<IBattleCharacter*> visit) const { return EachEmpty(_data.Enemies, visit); }

// ---- Assistants ----------------------------------------------------------------------------------------------------

AssistantSkill* BattleManager::Assistant(int index) const {
    if (index < 0 || index >= BattleDataModel::ASSISTANT_COUNT ||
        std::cmp_greater_equal(index, _data.Assistants.size())) {
        return nullptr;
    }
    AssistantSkill* assistant = _data.Assistants[static_cast<std::size_t>(index)].get();
    return assistant->OwnerName == ASSISTANT_NOT_EXISTS_NAME ? nullptr : assistant;
}

int BattleManager::GetAssistantCd(int index) const {
    const AssistantSkill* assistant = Assistant(index);
    return assistant ? assistant->CD() : ASSISTANT_NOT_EXISTS;
}
int BattleManager::GetAssistantCastStack(int index) const {
    const AssistantSkill* assistant = Assistant(index);
    return assistant ? assistant->CastStack() : ASSISTANT_NOT_EXISTS;
}
int BattleManager::GetAssistantMaxCastStack(int index) const {
    const AssistantSkill* assistant = Assistant(index);
    return assistant ? assistant->MaxCastStack() : ASSISTANT_NOT_EXISTS;
}
bool BattleManager::IsAssistantAvailable(int index) const {
    const AssistantSkill* assistant = Assistant(index);
    return assistant && assistant->IsAvailable();
}
bool BattleManager::IsAssistantPassive(int index) const {
    const AssistantSkill* assistant = Assistant(index);
    return assistant && assistant->IsPassive();
}
bool BattleManager::CanAssistantCast(int index) const {
    const auto& all = _data.Assistants;
    return index >= 0 && std::cmp_less(index, all.size()) && all[static_cast<std::size_t>(index)]->CanCast();
}
bool BattleManager::IsNeedStoneSelection(int index) const {
    const AssistantSkill* assistant = Assistant(index);
    return assistant && assistant->NeedStoneSelection();
}
std::shared_ptr<AssistantStoneAction> BattleManager::GetStoneSelectionClone(int index) const {
    const AssistantSkill* assistant = Assistant(index);
    return assistant ? assistant->GetStoneActionClone() : nullptr;
}
bool BattleManager::SetStoneSelection(int index, std::shared_ptr<AssistantStoneAction> action) {
    AssistantSkill* assistant = Assistant(index);
    return assistant && assistant->SetStoneSelection(std::move(action));
}
void BattleManager::PreCastAssistantSkill(int index) {
    if (CanAssistantCast(index)) _data.Assistants[static_cast<std::size_t>(index)]->PreCast();
}
void BattleManager::CastAssistantSkill(int index) {
    if (!CanAssistantCast(index)) return;
    AssistantSkill& assistant = *_data.Assistants[static_cast<std::size_t>(index)];
    if (assistant.Cast()) assistant.ResetCD();
}

}  // namespace BattleModel
