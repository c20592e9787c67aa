#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/model/buffs/IBuff.h"
#include "battle/model/core/Enums.h"

namespace BattleModel {

class IBattleManager;
class IBattleSkill;
struct SkillSet;
struct ConditionalSkillList;
struct EnemyActionJudgeResult;
struct TransitionResult;
struct BuffRefreshTransitionResult;
struct ModifyCdTransitionResult;
struct ReviveTransitionResult;
struct DamageTransition;
struct ArmorTransition;
struct HealTransition;
struct ModifyCdTransition;
struct ReviveTransition;
struct AddBuffTransition;
struct RemoveBuffTransition;

template <class T>
using ResultPtr = std::shared_ptr<T>;

// A battler as all others see it. Battlers are shared: views, lists, results and queued work keep them alive.
class IBattleCharacter : public std::enable_shared_from_this<IBattleCharacter> {
public:
    virtual ~IBattleCharacter() = default;

    virtual const std::string& AssetId() const = 0;
    virtual int Armor() const = 0;
    virtual int MaxArmor() const = 0;
    virtual int ArmorPercent() const = 0;
    virtual int Hp() const = 0;
    virtual int MaxHp() const = 0;
    virtual int HpPercent() const = 0;
    virtual int BasePower() const = 0;
    virtual int FullPower() const = 0;
    virtual int EnemyRank() const = 0;
    virtual int CoolDown() const = 0;
    virtual bool IsAlive() const = 0;
    virtual bool IsDead() const = 0;
    virtual bool IsRealCharacter() const = 0;
    virtual int TotalReviveCount() const = 0;
    virtual int RemainReviveCount() const = 0;
    virtual BattleTeam Team() const = 0;
    virtual BattleModel::StoneType StoneType() const = 0;
    virtual const std::vector<std::shared_ptr<Buff>>& BuffList() const = 0;
    virtual const std::vector<AddBuffData>& PassiveBuffList() const = 0;
    // The first buff of that id.
    virtual std::shared_ptr<Buff> GetBuff(std::string_view buffId) const = 0;
    virtual const IBattleSkill* GetSkill(std::string_view id) const = 0;
    virtual SkillSet* GetSkillSet(std::string_view id) = 0;
    // A place in the line without a body: a dummy or an empty summon slot.
    virtual bool IsViewlessPlaceholder() const = 0;
    virtual bool IsDummy() const = 0;
    virtual bool CanAct() const = 0;
    virtual std::unique_ptr<EnemyActionJudgeResult> GetNextAction() = 0;

    virtual void InitialCharacterEffect() = 0;
    virtual int ApplyCoolDown(int value) = 0;
    virtual void RestoreCoolDownAfterCast(const ConditionalSkillList& cast) = 0;
    virtual ResultPtr<TransitionResult> TurnEndUpdate(BattleTurn turn) = 0;
    virtual void RecalculatePower() = 0;
    virtual void SetBattleManager(IBattleManager* manager) = 0;
    virtual void ClearArmor() = 0;
    virtual bool CheckWillDie() = 0;
    virtual bool IsEligibleForRevive() const = 0;
    virtual bool HasBuffTag(BuffTag tag) const = 0;

    virtual ResultPtr<TransitionResult> ReceiveDamageTransition(const DamageTransition& transition) = 0;
    virtual ResultPtr<TransitionResult> ReceiveArmorTransition(const ArmorTransition& transition) = 0;
    virtual ResultPtr<TransitionResult> ReceiveHealTransition(const HealTransition& transition) = 0;
    virtual ResultPtr<ModifyCdTransitionResult> ReceiveCdTransition(const ModifyCdTransition& transition) = 0;
    virtual ResultPtr<ReviveTransitionResult> ReceiveReviveTransition(const ReviveTransition& transition) = 0;
    virtual ResultPtr<BuffRefreshTransitionResult> ClearAllBuffsExcept(BuffTag tag) = 0;
    virtual ResultPtr<BuffRefreshTransitionResult> ReceiveAddBuffTransition(const AddBuffTransition& transition) = 0;
    virtual ResultPtr<BuffRefreshTransitionResult> ReceiveRemoveBuffTransition(
        const RemoveBuffTransition& transition) = 0;

    // For buffs, which add and remove themselves.
    virtual void AttachBuff(std::shared_ptr<Buff> buff) = 0;
    virtual void DetachBuff(const IBuff& buff) = 0;
    // What power buffs raise during RecalculatePower(); null for what is no real battler.
    virtual int* PowerBonus() = 0;
    virtual int* PowerBonusRate() = 0;
};

using BattlerPtr = std::shared_ptr<IBattleCharacter>;

}  // namespace BattleModel
