/*
 * Declares the common battler and its four final kinds: heroes, enemies, dummies that only serve
 * the board, and empty summon slots. Authored values are protected members that the kinds read
 * directly, while the running state is private and reached through a few protected helpers. Kinds
 * differ mainly in a handful of predicates, such as IsDummy() and IsViewlessPlaceholder(), from
 * which the base derives whether a battler is real, alive and able to act. Battlers must be owned
 * by shared pointers, as results refer to them that way.
 */
#pragma once

#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "battle/model/buffs/Transitions.h"
#include "battle/model/core/BattleHeroData.h"
#include "battle/model/core/BattleSkill.h"
#include "battle/model/core/EnemyAI.h"
#include "battle/model/core/IBattleCharacter.h"
#include "battle/model/core/SkillSet.h"

namespace BattleModel {

// Declared only, which is why the copy constructor and destructor are defined in the source file,
// where the boxed skill's type is complete.
class AssistantSkill;

// One slot of a battle: what was authored, which copies take along, and how it fares, which they begin anew.
class BattleCharacter : public IBattleCharacter {
public:
    // A battler without health is dying until the action that felled it is over.
    enum class State { NORMAL = 0, DEAD = 1, DYING = 2 };

    static constexpr float LEVEL_RATIO = 1.06f;
    static constexpr int SUBRANK_HP_ADD = 300;
    static constexpr int SUBRANK_ATK_ADD = 50;

    BattleCharacter();
    BattleCharacter(const BattleCharacter&);
    // A battler is copied into a new object only. Assigning over one in play would mix authored
    // values with a running state that isn't its own.
    BattleCharacter& operator=(const BattleCharacter&) = delete;
    ~BattleCharacter() override;

    // Virtual, so that a kind can add fields of its own.
    virtual void Fields(FieldVisitor& v);
    void OnRestored() const;
    // Each kind copies itself through its copy constructor, so the clone keeps the kind and begins
    // with a fresh running state.
    virtual std::shared_ptr<BattleCharacter> Clone() const = 0;

    // Set-up, before a battle.
    void SetAssetId(std::string id) { _assetId = std::move(id); }
    // Fills health only where it is still 0, so starting values from Init() have to be set before
    // it.
    virtual void InitCharacter();
    // Does nothing for kinds without levels or ratios, such as SummonSlot.
    virtual void Init(const BattleHeroData&, int /*level*/, float /*bloodRatio*/, float /*armorRatio*/) {}
    virtual void ResetCharacter();

    const std::string& AssetId() const override { return _assetId; }
    int Armor() const override { return _now.armor; }
    void SetArmor(int value);
    int MaxArmor() const override { return _armorCapacity; }
    int ArmorPercent() const override;
    int Hp() const override { return _now.blood; }
    int MaxHp() const override { return _bloodCapacity; }
    int HpPercent() const override;
    int BasePower() const override { return _power; }
    int FullPower() const override;
    int EnemyRank() const override { return _masterRank; }
    // Only enemies have a cool-down; the others report 0 and so never wait for one.
    int CoolDown() const override { return 0; }
    // A dying battler is neither alive nor dead: IsDead() turns true only with Die(). Dummies and
    // summon slots are never alive, whatever their state.
    bool IsAlive() const override { return _now.state == State::NORMAL && IsRealCharacter(); }
    bool IsDead() const override { return _now.state == State::DEAD; }
    bool IsRealCharacter() const override { return !IsViewlessPlaceholder() && !IsDummy(); }
    int TotalReviveCount() const override { return 0; }
    int RemainReviveCount() const override { return 0; }
    BattleTeam Team() const override;
    // The authored _stoneType stays hidden here. Heroes and dummies override this to show theirs.
    BattleModel::StoneType StoneType() const override { return BattleModel::StoneType::None; }
    // Decides the team, together with IsDummy(), when InitCharacter() runs.
    virtual bool IsPVEFriend() const { return false; }
    bool IsViewlessPlaceholder() const override { return false; }
    bool IsDummy() const override { return false; }

    const std::vector<std::shared_ptr<Buff>>& BuffList() const override { return _now.buffList; }
    const std::vector<AddBuffData>& PassiveBuffList() const override { return _passiveBuff; }
    std::shared_ptr<Buff> GetBuff(std::string_view buffId) const override;
    bool HasBuffTag(BuffTag tag) const override;
    int GetBuffRemainingTurn(std::string_view buffId) const;
    int GetBuffLevel(std::string_view buffId) const;

    const IBattleSkill* GetSkill(std::string_view id) const override;
    SkillSet* GetSkillSet(std::string_view id) override;
    // For asking only: unlike GetSkillSet(), it doesn't write the ID into the set.
    bool IsSkillsetIdExists(std::string_view id) const { return _skillsetTable.contains(id); }
    std::vector<std::string> GetSkillsetIdList() const;
    std::set<std::string> ReferencedSkillId() const;

    bool CanAct() const override { return IsAlive(); }
    std::unique_ptr<EnemyActionJudgeResult> GetNextAction() override;

    void InitialCharacterEffect() override;
    int ApplyCoolDown(int) override { return 0; }
    void RestoreCoolDownAfterCast(const ConditionalSkillList&) override {}
    ResultPtr<TransitionResult> TurnEndUpdate(BattleTurn turn) override;
    void RecalculatePower() override;
    void SetBattleManager(IBattleManager* manager) override { _now.manager = manager; }
    // Unless it has joined another battle since.
    void Leave(const IBattleManager& manager) {
        // Only the address is compared. A battler that has moved on keeps its new manager when the
        // old battle lets go of it.
        if (_now.manager == &manager) _now.manager = nullptr;
    }
    void ClearArmor() override { SetArmor(0); }
    void AddArmor(int value);
    // Also trims current health to the new capacity.
    void SetBloodCapacity(int value);
    // The health really gained or lost.
    int Heal(int value);
    int OnDamage(int damageValue);

    // Life and death.
    bool CheckWillDie() override;
    // Sets the final state. CheckWillDie() comes earlier and only marks the battler as dying.
    virtual void Die();
    // A battler stays down unless its kind says otherwise.
    bool IsEligibleForRevive() const override { return false; }
    virtual void Revive(float ratio);

    ResultPtr<TransitionResult> ReceiveDamageTransition(const DamageTransition& transition) override;
    ResultPtr<TransitionResult> ReceiveArmorTransition(const ArmorTransition& transition) override;
    ResultPtr<TransitionResult> ReceiveHealTransition(const HealTransition& transition) override;
    ResultPtr<ModifyCdTransitionResult> ReceiveCdTransition(const ModifyCdTransition& transition) override;
    ResultPtr<ReviveTransitionResult> ReceiveReviveTransition(const ReviveTransition& transition) override;
    ResultPtr<BuffRefreshTransitionResult> ClearAllBuffsExcept(BuffTag tag) override;
    ResultPtr<BuffRefreshTransitionResult> ReceiveAddBuffTransition(const AddBuffTransition& transition) override;
    ResultPtr<BuffRefreshTransitionResult> ReceiveRemoveBuffTransition(const RemoveBuffTransition& transition) override;

    // Adds at the end without looking for an equal id; stacking is settled before this. The order
    // of the list is the order of triggering.
    void AttachBuff(std::shared_ptr<Buff> buff) override { _now.buffList.push_back(std::move(buff)); }
    void DetachBuff(const IBuff& buff) override;
    // Leads straight into the running state, so that a buff can add to the bonus while
    // OnCalculatePower is being handled. RecalculatePower() sets it back to 0 first.
    int* PowerBonus() override { return &_now.powerBonus; }
    int* PowerBonusRate() override { return &_now.powerBonusRate; }

protected:
    // What the armour lets through.
    virtual int OnDefend(int power, bool isBreakArmor);
    // The capacity must not be negative, as std::clamp needs ordered bounds. OnRestored() and
    // SetBloodCapacity() see to that.
    void SetHealth(int value) { _now.blood = std::clamp(value, 0, _bloodCapacity); }
    void SetState(State state) { _now.state = state; }
    IBattleManager* Manager() const { return _now.manager; }
    // Works only while a shared pointer owns the battler, so it can't be used in a constructor.
    BattlerPtr Self() { return shared_from_this(); }

    // Authored.
    int _power = 0;
    // The most health a battler can have; the current amount is in _now.
    int _bloodCapacity = 0;
    // Zero until set means that InitCharacter() uses the health capacity instead.
    int _armorCapacity = 0;
    std::vector<AddBuffData> _passiveBuff;
    Box<EnemyAI> _characterAI;
    // The transparent comparison allows lookup by string_view without building a string. The
    // sorted order matters too: GetNextAction() picks by position.
    std::map<std::string, SkillSet, std::less<>> _skillsetTable;
    std::map<std::string, BattleSkill, std::less<>> _skills;
    // For a hero, the count that has to be reached before it can rise.
    int _reviveCount = 0;
    BattleModel::StoneType _stoneType = BattleModel::StoneType::None;
    Box<BattleModel::AssistantSkill> _assistantSkill;
    // Authored for every kind, but read through EnemyCharacter's accessors only.
    int _initialCoolDown = 0;
    int _defaultCoolDown = 0;
    int _masterRank = 0;

private:
    // A copy begins anew.
    struct Running {
        Running() = default;
        // Deliberately ignores its source. Buffs are held by shared pointers, so copying the list
        // would let two battlers share and count down the same ones.
        Running(const Running&) : Running() {}

        int powerBonus = 0;
        int powerBonusRate = 0;
        // Zero also stands for "not set yet", which InitCharacter() turns into full health.
        int blood = 0;
        int armor = 0;
        State state = State::NORMAL;
        std::optional<BattleTeam> team;  // none until InitCharacter()
        // Not owned. Null outside a battle, and buff triggers are skipped then.
        IBattleManager* manager = nullptr;
        std::vector<std::shared_ptr<Buff>> buffList;
    };

    // Asks the manager to run each attached buff for this timing; specifiedBuff names the one that
    // the event is about, or is null.
    void TriggerAllBuffs(BuffActiveTiming timing, IBuff* specifiedBuff);
    // The changed buff's record, then one of each other buff.
    ResultPtr<BuffRefreshTransitionResult> ChangedBuff(std::string key, const Buff& changed, BuffTransitionType type);

    std::string _assetId;
    // Private, so the kinds change health, state and manager through the members above.
    Running _now;
};

// A hero of the player's team. A fallen one rises when enough stones of its colour are erased.
class FriendCharacter final : public BattleCharacter {
public:
    std::shared_ptr<BattleCharacter> Clone() const override { return std::make_shared<FriendCharacter>(*this); }
    void InitCharacter() override;
    void Init(const BattleHeroData& data, int level, float bloodRatio, float armorRatio) override;
    void ResetCharacter() override;

    bool IsPVEFriend() const override { return true; }
    BattleModel::StoneType StoneType() const override { return _stoneType; }
    int TotalReviveCount() const override { return _reviveCount; }
    // With a count of 8 and 5 gathered, 3 remain.
    int RemainReviveCount() const override { return _reviveCount - _currentReviveCount; }
    int CurrentReviveCount() const { return _currentReviveCount; }
    // Owned by this battler and kept alive with it; none without one.
    std::shared_ptr<BattleModel::AssistantSkill> AssistantSkill();

    void Die() override;
    // Being dead comes first: a dying hero can't rise yet. With a _reviveCount of 0 a dead hero is
    // eligible at once.
    bool IsEligibleForRevive() const override { return IsDead() && _currentReviveCount >= _reviveCount; }
    void Revive(float ratio) override;
    ResultPtr<ReviveTransitionResult> ReceiveReviveTransition(const ReviveTransition& transition) override;

private:
    // Counts up towards _reviveCount, not down from it.
    int _currentReviveCount = 0;
};

// An enemy acts when its cool-down is over.
class EnemyCharacter final : public BattleCharacter {
public:
    std::shared_ptr<BattleCharacter> Clone() const override { return std::make_shared<EnemyCharacter>(*this); }
    void Init(const BattleHeroData& data, int level, float bloodRatio, float armorRatio) override;
    // With the authored battler's own values: one made ready for battle may have gained room for armour.
    void InitFrom(const BattleCharacter& authored, int level, float bloodRatio, float armorRatio) {
        // FullPower() is the base power plus any bonuses that the battler holds at this moment;
        // the two capacities are passed on as they stand.
        Init({"", authored.FullPower(), authored.MaxHp(), authored.MaxArmor(), 1, {}}, level, bloodRatio, armorRatio);
    }
    // Sets the authored start value only; the running cool-down isn't touched.
    void InitCoolDown(int cdBase) { _initialCoolDown = cdBase; }
    void ResetCharacter() override;
    void InitialCharacterEffect() override;

    int CoolDown() const override { return _currentCoolDown; }
    int InitialCoolDown() const { return _initialCoolDown; }
    int DefaultCoolDown() const { return _defaultCoolDown; }
    int MasterRank() const { return _masterRank; }
    // Ready at 0: an enemy with a cool-down of 2 acts once it has been lowered by 2.
    bool CanAct() const override { return IsAlive() && _currentCoolDown < 1; }
    int ApplyCoolDown(int value) override;
    void RestoreCoolDownAfterCast(const ConditionalSkillList& cast) override;

private:
    // What CoolDown() and CanAct() read, as opposed to the authored initial and default values.
    int _currentCoolDown = 0;
};

// Lends its colour and power to the board, but takes no part in the fight.
class DummyCharacter final : public BattleCharacter {
public:
    std::shared_ptr<BattleCharacter> Clone() const override { return std::make_shared<DummyCharacter>(*this); }
    void Init(const BattleHeroData& data, int level, float bloodRatio, float armorRatio) override;

    bool IsPVEFriend() const override { return true; }
    // A dummy is never alive, so this keeps it from being counted among the fallen.
    bool IsDead() const override { return false; }
    BattleModel::StoneType StoneType() const override { return _stoneType; }
    // Together with IsDummy() this makes IsRealCharacter() false, and with it IsAlive() and
    // CanAct().
    bool IsViewlessPlaceholder() const override { return true; }
    bool IsDummy() const override { return true; }
    // Null tells the caller that there is nothing to show. Turns, cool-down changes and buffs all
    // pass a dummy by.
    ResultPtr<TransitionResult> TurnEndUpdate(BattleTurn) override { return nullptr; }
    ResultPtr<ModifyCdTransitionResult> ReceiveCdTransition(const ModifyCdTransition&) override { return nullptr; }
    ResultPtr<BuffRefreshTransitionResult> ReceiveAddBuffTransition(const AddBuffTransition&) override {
        return nullptr;
    }
    ResultPtr<BuffRefreshTransitionResult> ReceiveRemoveBuffTransition(const RemoveBuffTransition&) override {
        return nullptr;
    }
};

// An empty place in the enemies' line, which a summoned battler can take.
class SummonSlot final : public BattleCharacter {
public:
    std::shared_ptr<BattleCharacter> Clone() const override { return std::make_shared<SummonSlot>(*this); }
    // Makes the slot count as not real, so it is never alive, though nothing marks it as dead
    // either.
    bool IsViewlessPlaceholder() const override { return true; }
    bool CanAct() const override { return false; }
};

// The argument serves only to choose the overload by its type.
const KindTable& KindsOf(const BattleCharacter*);

}  // namespace BattleModel
