#pragma once

#include <memory>
#include <string_view>

#include "battle/model/core/IBattleCharacter.h"
#include "battle/model/rules/RuleInterfaces.h"
#include "engine/math/Random.h"

namespace BattleModel {

class StonePanel;
class AssistantStoneAction;
struct IBattleCommandResult;
struct StoneEraseData;

// A running battle, as battlers, buffs, rules, actions and picks see it. What only the presentation calls stands on
// BattleManager itself.
class IBattleManager {
public:
    virtual ~IBattleManager() = default;

    // The one source of chance of the rules of all battles.
    static Random& GlobalRandom();
    // The program's shared source: for new stones, and for an enemy that has no order to follow.
    virtual Random& SharedRandom() const = 0;

    // In list order, without what is dead or has no body unless it is asked for; until the visitor answers false.
    virtual bool EachFriend(bool includeDead, bool includeEmpty, Visit<IBattleCharacter*> visit) const = 0;
    virtual bool EachEnemy(bool includeDead, bool includeEmpty, Visit<IBattleCharacter*> visit) const = 0;
    virtual bool EachFriendEmptySlot(Visit<IBattleCharacter*> visit) const = 0;
    virtual bool EachEnemyEmptySlot(Visit<IBattleCharacter*> visit) const = 0;

    // The assigned targets of the two sides; may be none.
    virtual IBattleCharacter* LeftTeamFriendAssignee() const = 0;
    virtual IBattleCharacter* LeftTeamEnemyAssignee() const = 0;
    virtual IBattleCharacter* RightTeamFriendAssignee() const = 0;
    virtual IBattleCharacter* RightTeamEnemyAssignee() const = 0;
    virtual void SetAssignedEnemy(IBattleCharacter* target) = 0;
    virtual void SetAssignedFriend(IBattleCharacter* target) = 0;

    virtual BattleTurn CurrentTurn() const = 0;
    virtual StonePanel* GetStonePanel(BattleTurn side) const = 0;

    // Buffs at their timings.
    virtual void RegisterBuffAtTiming(BuffActiveTiming timing, const std::shared_ptr<Buff>& buff) = 0;
    virtual void UnRegisterBuffAtTiming(BuffActiveTiming timing, const IBuff& buff) = 0;
    virtual void TriggerSingleBuff(BuffActiveTiming timing, IBuff& buff, IBuff* specifiedBuff) = 0;

    // Changes.
    virtual void ExecuteStoneAction(const StoneEraseData& action) = 0;
    virtual void EnqueueCastSkillBattleAction(BattlerPtr caster, SkillSet* skillSet, int target,
                                              bool resetCasterCD) = 0;
    virtual void ExecuteSkillSet(const BattlerPtr& caster, SkillSet& skillSet, int target, bool resetCasterCD) = 0;
    virtual void BattleCharacterRevive(const BattlerPtr& target, float hpRatio, bool shouldTriggerBuff) = 0;
    virtual BattlerPtr Summon(std::string_view assetName, IBattleCharacter& slot) = 0;
    virtual void PushResult(ResultPtr<IBattleCommandResult> result) = 0;

    // Assistants, by slot.
    virtual bool IsNeedStoneSelection(int index) const = 0;
    virtual bool SetStoneSelection(int index, std::shared_ptr<AssistantStoneAction> action) = 0;
    virtual void CastAssistantSkill(int index) = 0;
};

}  // namespace BattleModel
