#pragma once

#include <array>
#include <deque>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "battle/model/core/BattleCommands.h"
#include "battle/model/core/BattleDataModel.h"
#include "battle/model/core/BattleHeroData.h"
#include "battle/model/core/Commanders.h"
#include "battle/model/core/IBattleManager.h"
#include "battle/model/core/ModelStat.h"
#include "engine/core/Signal.h"

namespace BattleModel {

class BattleCharacter;
struct SkillCastInfo;

// Makes summoned battlers.
class IBattlerSpawnable {
public:
    virtual ~IBattlerSpawnable() = default;
    virtual std::shared_ptr<BattleCharacter> Spawn(std::string_view assetName) = 0;
};

// What the player is shown of a skill before it is cast.
struct CastSkillInformationForPreview {
    std::vector<BattlerPtr> SkillTargets;
    bool IsRandom = false;
    bool IsAll = false;
    std::string IdForTranslation;
    int skillPower = 0;
    SkillIcon icon = SkillIcon::None;
};

// Runs a battle without any presentation: call NextStep() once per frame and empty ResultQueue after every call.
class BattleManager final : public IBattleManager {
public:
    enum class BattleState {
        Prepare = 0,
        BeforeTurnStart = 1,
        TurnStarted = 2,
        BeforeTurnEnd = 3,
        TurnEnded = 4,
        TurnExecuting = 5,
        Finished = 8,
    };

    static constexpr int ASSISTANT_NOT_EXISTS = -1;
    static constexpr std::string_view ASSISTANT_NOT_EXISTS_NAME = BattleHeroData::NOBODY;

    // All of these outlive the manager.
    BattleManager(BattleDataModel& data, BattleCommandInterpreter& interpreter, PlayerBattleCommander& friendCommander,
                  IBattleCommander& enemyCommander, Random& sharedRandom);
    ~BattleManager() override;

    // Everything that the presentation must show, in the order in which it happened.
    std::deque<ResultPtr<IBattleCommandResult>> ResultQueue;
    IBattlerSpawnable* BattlerSpawner = nullptr;
    Box<IConditionOfModel> EndCondition;  // ends the battle besides the fall of all enemies; may be none

    // ---- The battle's course ----
    void LoadFriends(std::vector<BattlerPtr> friends);
    void LoadFriendCasters(std::vector<BattlerPtr> casters);
    void LoadEnemies(std::vector<BattlerPtr> enemies);
    void LoadAssistants(std::vector<std::shared_ptr<AssistantSkill>> assistants);
    void SetStonePanel(BattleTurn side, std::shared_ptr<StonePanel> panel);

    // The next step prepares a battle with whoever is loaded.
    void ResetBattleState() { _state = BattleState::Prepare; }
    // Goes on until a commander must decide, or to the battle's end.
    void NextStep();
    // All friends rise, and it is their turn.
    void RestartBattle();
    void BattlePostProcessing();

    BattleState State() const { return _state; }
    int BattleTurnCounter() const { return _data.BattleTurnCounter; }
    int QuestClearCount() const { return _data.QuestClearCount; }
    BattleTurn CurrentTurn() const override { return _data.CurrentTurn; }
    void AssignTurn(BattleTurn next) { _data.AssignedNextTurn = next; }
    bool IsBattleFinished() const { return IsEnemyAllDead() || TestEndCondition(); }
    bool TestEndCondition() const;
    bool IsEnemyAllDead() const;
    bool IsAnyPlayerDead() const;
    bool IsPlayerAllDead() const;
    PlayerBattleCommander& PlayerCommander() const { return _friendCommander; }
    IBattleCommander& EnemyCommander() const { return _enemyCommander; }

    Random& SharedRandom() const override { return _sharedRandom; }
    bool EachFriend(bool includeDead, bool includeEmpty, Visit<IBattleCharacter*> visit) const override;
    bool EachEnemy(bool includeDead, bool includeEmpty, Visit<IBattleCharacter*> visit) const override;
    bool EachFriendEmptySlot(Visit<IBattleCharacter*> visit) const override;
    bool EachEnemyEmptySlot(Visit<IBattleCharacter*> visit) const override;
    StonePanel* GetStonePanel(BattleTurn side) const override;

    // ---- Assistants, by slot ----
    bool IsAssistantExists(int index) const { return Assistant(index) != nullptr; }
    int GetAssistantCd(int index) const;
    int GetAssistantCastStack(int index) const;
    int GetAssistantMaxCastStack(int index) const;
    bool IsAssistantAvailable(int index) const;
    bool IsAssistantPassive(int index) const;
    bool CanAssistantCast(int index) const;
    bool IsNeedStoneSelection(int index) const override;
    std::shared_ptr<AssistantStoneAction> GetStoneSelectionClone(int index) const;
    bool SetStoneSelection(int index, std::shared_ptr<AssistantStoneAction> action) override;
    void PreCastAssistantSkill(int index);
    void CastAssistantSkill(int index) override;

    // ---- Skills, buffs, deaths and revives ----
    void ExecuteStoneAction(const StoneEraseData& action) override;
    void AdvanceReviveProgrss(const BattlerPtr& target, int power);
    void EnqueueCastSkillBattleAction(BattlerPtr caster, SkillSet* skillSet, int target, bool resetCasterCD) override;
    void ExecuteSkillSet(const BattlerPtr& caster, SkillSet& skillSet, int target, bool resetCasterCD) override;
    void BattleCharacterRevive(const BattlerPtr& target, float hpRatio, bool shouldTriggerBuff) override;
    BattlerPtr Summon(std::string_view assetName, IBattleCharacter& slot) override;
    void PushResult(ResultPtr<IBattleCommandResult> result) override;
    void RegisterBuffAtTiming(BuffActiveTiming timing, const std::shared_ptr<Buff>& buff) override;
    void UnRegisterBuffAtTiming(BuffActiveTiming timing, const IBuff& buff) override;
    void TriggerSingleBuff(BuffActiveTiming timing, IBuff& buff, IBuff* specifiedBuff) override;

    // ---- Assigned targets ----
    IBattleCharacter* LeftTeamFriendAssignee() const override { return _leftTeamFriendAssignee.get(); }
    IBattleCharacter* LeftTeamEnemyAssignee() const override { return _leftTeamEnemyAssignee.get(); }
    IBattleCharacter* RightTeamFriendAssignee() const override { return _rightTeamFriendAssignee.get(); }
    IBattleCharacter* RightTeamEnemyAssignee() const override { return _rightTeamEnemyAssignee.get(); }
    bool IsAssignable(const IBattleCharacter* battler, BattleTeam assigner) const;
    void SetAssignedEnemy(IBattleCharacter* target) override;
    void SetAssignedFriend(IBattleCharacter* target) override;

    // What a cast would do now. None without such a skill.
    std::unique_ptr<CastSkillInformationForPreview> RetrieveSkillInformationForView(IBattleCharacter& caster,
                                                                                    std::string_view skillsetId);
    std::unique_ptr<CastSkillInformationForPreview> RetrieveAssitantSkillInformationForView(IBattleCharacter& caster);

private:
    using Targets = std::vector<IBattleCharacter*>;

    // The battle's course.
    void PrepareBattle();
    void ExecuteTurnStart();
    void ExecuteTurnEnd();
    void ResolveNextTurn();
    bool ExecuteCommands();  // whether the commander on turn is finished
    void ExecuteInternalActions();
    void SetReduceTurnForAllBuffs(BattleTurn turn);
    void PushCoolDown(const BattlerPtr& battler);
    void Keep(std::span<const BattlerPtr> battlers);
    void LetGo();
    void LetAssistantsGo();
    AssistantSkill* Assistant(int index) const;
    // Friends, then enemies, whatever their state.
    void EachBattler(FunctionRef<void(const BattlerPtr&)> visit) const;

    // Skills.
    bool CollectTargetsAndTag(const SkillCastInfo& cast, std::vector<Targets>& targets, SkillProperty& tag);
    void ExecuteSingleSkill(const std::string& skillId, const std::vector<Targets>& targets);
    void ApplyTransitions(const std::string& skillId, const std::vector<Targets>& targets);
    void SettleRevivesAndDeaths();
    void TriggerBuffAtTiming(BuffActiveTiming timing, bool postProcess);
    void ProcessAfterTrigger();
    void SetupPassiveBuff(IBattleCharacter& battler, bool isRevive);
    void BattleCharacterDie(const BattlerPtr& target);

    // Assigned targets.
    ResultPtr<TransitionResult> RefreshAllAssignedTargets();
    ResultPtr<TransitionResult> AssigneeResult() const;
    void RefreshTaunt();
    // An enemy's cast may turn its side's focus.
    void AssignByPick(const Box<ISingleCharacter>& pick);
    void Reassign(BattlerPtr& assignee, const std::vector<BattlerPtr>& candidates, BattleTeam assigner);
    void FillSkillInformation(CastSkillInformationForPreview& result, IBattleCharacter& caster,
                              const SkillSet& skillSet, bool isAssistant);

    BattleDataModel& _data;
    BattleCommandInterpreter& _interpreter;
    PlayerBattleCommander& _friendCommander;
    IBattleCommander& _enemyCommander;
    Random& _sharedRandom;

    BattleState _state = BattleState::Prepare;
    std::deque<std::unique_ptr<BattleAction>> _actionQueue;
    std::deque<std::unique_ptr<BattleAction>> _internalActionQueue;
    ModelStatL2 _modelStat;
    std::array<std::vector<std::shared_ptr<Buff>>, 19> _buffTable;  // by the timing's bit, in order of registration
    std::vector<BattlerPtr> _kept;  // all that took part since the preparation: buffs of the fallen still read them
    std::vector<std::unique_ptr<Transition>> _transitions;  // of the skill being cast

    std::vector<const IBattleCharacter*> _taunting;
    std::array<bool, 2> _teamHasTaunt{};  // by BattleTeam
    BattlerPtr _leftTeamFriendAssignee, _leftTeamEnemyAssignee;
    BattlerPtr _rightTeamFriendAssignee, _rightTeamEnemyAssignee;

    Connections _connections;
};

}  // namespace BattleModel
