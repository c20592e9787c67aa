#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "async/composable/CoroutineExecuter.h"
#include "async/monads/Monad.h"
#include "battle/model/core/BattleManager.h"
#include "battle/view/phase/BattlePlayer.h"
#include "battle/view/scheduler/SkillSequenceScheduler.h"
#include "battle/view/stage/IBattleLevel.h"
#include "battle/view/stage/ILevelPhase.h"
#include "engine/scene/Component.h"

class IBattleTutorialManager;

namespace GamePlay {

class BattleTutorialExecutor;
class IBattleIndicator;
class IBattleUI;

// The phase of a level that is a battle. It sets up the rules for the bodies that stand there, steps them once a frame,
// has their results shown in time, and lets the player decide when it is his turn.
class BattleManagerView final : public Engine::Component,
                                public IBattle,
                                public ILevelPhase,
                                BattleModel::IBattlerSpawnable,
                                SkillSequenceScheduler::IStage {
public:
    enum class BattleResult { Success = 0, Fail = 1, Error = 2 };
    using Views = std::vector<IBattleCharacterView*>;

    BattleManagerView();
    ~BattleManagerView() override;

    // Everything that happens, in order, before any of it is shown.
    Engine::Signal<const BattleModel::IBattleCommandResult&> OnResult;
    // Once, as soon as the rules have decided it for the player; he still has to see how.
    Engine::Signal<> OnWon;

    // ---- Before it is entered ----
    // First.
    void SetLevel(IBattleLevel& level);
    void SetBattleName(std::string name) { _battleName = std::move(name); }
    const std::string& BattleName() const { return _battleName; }
    void SetBattleEndCondition(BattleModel::Box<BattleModel::IConditionOfModel> condition) {
        _endCondition = std::move(condition);
    }
    // Unless something else ends it, the battle is won as soon as no enemy has any health left, whoever fell with them.
    void IgnorePlayerTeamDeathInEndCondition();
    // It outlives the battle.
    void SetBattleTutorialManager(IBattleTutorialManager& manager);

    // ---- The phase ----
    void Enter() override;
    Tavrin::Tessel::Routine BeforeProcessCoroutine() override;
    Tavrin::Tessel::Routine ProcessCoroutine() override;
    Dravel::CoroutineExecuter& Executer() override { return _executer; }
    // Lets everybody go, behind the curtain. The rules go on.
    void Skip() override;
    void Restart() override { Model().RestartBattle(); }

    // ---- The battle ----
    // Made when it is first asked for.
    BattleModel::BattleManager& Model() override;
    BattlePlayer& Player() override { return _player; }
    IBattleLevel& Level() const { return *_level; }
    IBattleUI& Ui() const { return *Level().Scenery().Ui; }
    void ConstructModel(bool reloadAllBattlerModel);
    void SetStonePanel(BattleModel::BattleTurn side, std::shared_ptr<BattleModel::StonePanel> board);

    IBattleCharacterView* ViewFromModel(const BattleModel::IBattleCharacter& model) const override;
    IBattleCharacterView* ViewOf(const BattleModel::BattlerPtr& model) const {
        return model ? ViewFromModel(*model) : nullptr;
    }
    // Moves the marks of those that are given.
    void ChangeAssignedTarget(IBattleCharacterView* friendTarget, IBattleCharacterView* enemyTarget);

    // How many turns the player has had on this run.
    void ShowTurn();

    bool IsEverythingShown() override;

    // A summoned enemy appears in its place.
    void SummonEnemy(const BattleModel::IBattleCharacter& battler, const BattleModel::IBattleCharacter& slot);
    void SetDeadEnemyToSummonSlot(BattleModel::BattleCharacter& deadEnemy) override;

    // Puts the enemies away who fade once they have fallen, whether they have or not.
    void InactiveEnemyBattleCharacter();

    // Nobody performs or falls.
    bool IsNoCharacterActing() const { return !FindActing(); }

    void OnUpdate() override;

private:
    struct Rules;
    using Routine = Tavrin::Tessel::Routine;

    // For the scheduler, and for the rules.
    std::shared_ptr<const Kyrra::SkillControlTime> GetSkillControlTime(
        const BattleModel::SkillBattleCommandResult& skill) override;
    void PlaySkillSequence(const SkillSequenceScheduler::Skill& skill, float startOffset) override;
    void Display(const BattleModel::TransitionResult& result) override;
    std::shared_ptr<BattleModel::BattleCharacter> Spawn(std::string_view assetName) override;

    IBattleIndicator* Indicator();
    // Who casts for the colours, and the friends who don't.
    Views Team() const;
    bool IsCharacterNeedReset() const;
    IBattleCharacterView* FindActing() const;
    void TakePlace(std::size_t index, IBattleCharacterView& view, bool isOldOneKept);

    Routine BattleCoroutine(Tavrin::Tessel::IReturn<BattleResult>& result);
    void LetBattlersGo();
    void Win();

    void PushResultToScheduler();
    void SetClickable(bool clickable);
    // False while somebody acts. Who never ends is waited for only once.
    bool HasComeToRest();

    Engine::Ref<IBattleLevel> _level;
    std::string _battleName;
    BattleModel::Box<BattleModel::IConditionOfModel> _endCondition;
    std::unique_ptr<BattleTutorialExecutor> _tutorials;

    std::unique_ptr<Rules> _rules;
    BattlePlayer _player{*this};

    bool _isWon = false;               // OnWon was raised
    bool _isOver = false;              // it is decided, and all of it was shown
    std::optional<bool> _isClickable;  // as the bar was told last
    float _actingTime = 0;             // since there is nothing else to wait for
    std::set<const IBattleCharacterView*> _neverResting;
    SkillSequenceScheduler _scheduler{*this};
    Engine::Ref<IBattleIndicator> _indicator;
    Dravel::CoroutineExecuter _executer{*this};
};

}  // namespace GamePlay
