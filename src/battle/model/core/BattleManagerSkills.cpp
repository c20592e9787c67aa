// The manager's part that changes battlers: erases, casts, buffs at their timings, deaths, revives and summons.

#include <algorithm>
#include <bit>

#include "battle/model/buffs/Buff.h"
#include "battle/model/buffs/BuffManager.h"
#include "battle/model/buffs/Transitions.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/BattleManager.h"
#include "battle/model/core/SkillBattleCommandResult.h"
#include "engine/core/Log.h"

namespace BattleModel {
namespace {

// Buffs that add and remove each other for ever end here.
constexpr int kMostCascades = 1000;

// A timing is a single bit, and its place among the bits is the row in _buffTable: the value 8
// gives row 3. Of several bits set together the lowest one counts, and 0 gives 32.
std::size_t IndexOf(BuffActiveTiming timing) {
    return static_cast<std::size_t>(std::countr_zero(static_cast<std::uint32_t>(timing)));
}

}  // namespace

// ---- Erases --------------------------------------------------------------------------------------------------------

void BattleManager::ExecuteStoneAction(const StoneEraseData& action) {
    SetReduceTurnForAllBuffs(BattleTurn::FriendTurn);
    // The first friend in FriendCasters with this stone type acts; later ones of the same type are
    // passed over.
    const auto found = std::ranges::find(_data.FriendCasters, action.Type, &IBattleCharacter::StoneType);
    if (found == _data.FriendCasters.end()) {
        Log::Error("No battler acts for stones of colour " + NameOf(action.Type) + ".");
        return;
    }
    const BattlerPtr caster = *found;
    // Stones matched for a dead battler go into his revive count instead of a cast.
    if (caster->IsDead()) {
        AdvanceReviveProgrss(caster, action.Count);
    } else {
        // Whole-number division: 3 stones give 2, 4 and 5 both give 3, 6 give 4.
        const std::string id = SkillSet::GetDefaultSkillsetId(action.Count / 2 + 1);
        EnqueueCastSkillBattleAction(caster, caster->GetSkillSet(id), 0, true);
    }
}

// The transition is applied at once, outside _transitions, so the progress counts before this
// returns. Battlers that aren't a FriendCharacter are left alone.
void BattleManager::AdvanceReviveProgrss(const BattlerPtr& target, int power) {
    if (!dynamic_cast<FriendCharacter*>(target.get())) return;
    ReviveTransition revive;
    revive.Target = target;
    revive.RevivePower = power;
    const auto result = std::static_pointer_cast<ReviveTransitionResult>(revive.Apply());
    // A revive has shown itself already.
    if (!result->IsReviveSuccess) PushResult(result);
}

void BattleManager::EnqueueCastSkillBattleAction(BattlerPtr caster, SkillSet* skillSet, int target,
                                                 bool resetCasterCD) {
    _actionQueue.push_back(
        std::make_unique<CastSkillSetBattleAction>(std::move(caster), skillSet, target, resetCasterCD));
}

// ---- Casts ---------------------------------------------------------------------------------------------------------

void BattleManager::ExecuteSkillSet(const BattlerPtr& caster, SkillSet& skillSet, int, bool resetCasterCD) {
    if (!caster) return Log::Error("Caster isn't a BattleCharacter.");
    // GetAvailableSkillList, the picks and the buffs read caster and id from _modelStat, so both
    // are set before the first of them runs.
    const Scoped setCaster(_modelStat.Caster, caster.get());
    const Scoped setId(_modelStat.SkillsetId, skillSet.ID);
    const ConditionalSkillList* list = skillSet.GetAvailableSkillList(_modelStat);
    // A cast with no list to play ends here, before a buff triggers or a cool-down restarts.
    if (!list || list->SkillList.empty()) return;

    // The set's own pick comes before the buffs at its start, and each skill's pick comes before
    // that skill looks for targets, so a rule that reads the assigned target sees the new one.
    AssignByPick(list->assignTarget);
    TriggerBuffAtTiming(BuffActiveTiming::OnEachSkillSetStart, true);

    SkillProperty setTag = SkillProperty::None;
    Targets setTargets;  // of all skills, each battler once
    for (const SkillCastInfo& cast : list->SkillList) {
        AssignByPick(cast.assignTarget);
        SkillProperty tag = SkillProperty::None;
        std::vector<Targets> targets;
        // A skill that can't be cast is left out whole: its tag and targets don't reach the
        // end-of-set buffs, and the next skill in the list still gets its turn.
        if (!CollectTargetsAndTag(cast, targets, tag)) continue;
        setTag |= tag;
        for (const Targets& ofUnit : targets) {
            for (IBattleCharacter* target : ofUnit) {
                if (std::ranges::find(setTargets, target) == setTargets.end()) setTargets.push_back(target);
            }
        }
        ExecuteSingleSkill(cast.SkillID, targets);
        // Done between skills, so that the next one picks its targets after revives, and with
        // taunts and assigned targets worked out anew.
        SettleRevivesAndDeaths();
        PushResult(RefreshAllAssignedTargets());
    }
    // The cool-down restarts before the end-of-set buffs trigger. The other way round it would
    // overwrite what those buffs do to it.
    if (resetCasterCD) {
        caster->RestoreCoolDownAfterCast(*list);
        PushCoolDown(caster);
    }

    // The end-of-set buffs see the whole set: the tags of all skills that were cast, joined bit by
    // bit, and everybody they aimed at. The specified target is the first one found, or null when
    // there was nobody.
    const Scoped setEffectTag(_modelStat.EffectTag, setTag);
    const Scoped setEffectTargets(_modelStat.SkillEffectTargets, setTargets);
    const Scoped setTarget(_modelStat.SpecifiedTarget, setTargets.empty() ? nullptr : setTargets.front());
    TriggerBuffAtTiming(BuffActiveTiming::OnEachSkillSetEnd, true);
}

// Finds the targets of all units before the skill changes anything. After false, targets and tag
// may be half filled, and the caller must drop them.
bool BattleManager::CollectTargetsAndTag(const SkillCastInfo& cast, std::vector<Targets>& targets, SkillProperty& tag) {
    const IBattleSkill* skill = _modelStat.Caster->GetSkill(cast.SkillID);
    if (!skill) {
        Log::Error("Skill id [" + cast.SkillID + "] cannot be found on BattleCharacter [" +
                   _modelStat.Caster->AssetId() + "].");
        return false;
    }
    for (int i = 0; i < skill->SkillUnitCount(); ++i) {
        const SkillUnit& unit = *skill->GetSkillUnit(i);
        for (const auto& effect : unit.skillEffects) tag |= effect->Tag();
        // The entry is added even when it stays empty, so targets[i] belongs to unit i.
        // ExecuteSingleSkill relies on that.
        unit.GetTargets(_modelStat, targets.emplace_back());
        if (targets.back().empty() && !unit.CanBeEmpty) return false;
    }
    return true;
}

// All transitions are made before the first one changes anything: no effect sees what another one did.
void BattleManager::ExecuteSingleSkill(const std::string& skillId, const std::vector<Targets>& targets) {
    // Not checked for null: CollectTargetsAndTag has found this id on the same caster just before.
    const IBattleSkill* skill = _modelStat.Caster->GetSkill(skillId);
    for (std::size_t i = 0; i < targets.size(); ++i) {
        // One power modifier serves all targets of a unit, while each effect on each target gets a
        // fresh effect modifier below. Buffs reach both through pointers to these locals, which
        // are good only within their block.
        SkillPowerModifier power;
        const Scoped setPower(_modelStat.SkillPowerModifer, &power);
        const Scoped setTargets(_modelStat.SkillEffectTargets, targets[i]);
        // No processing afterwards, here and at the two timings below: cascades and results wait
        // in _modelStat until the skill's own transitions have been applied.
        TriggerBuffAtTiming(BuffActiveTiming::OnEachSkill, false);

        for (std::size_t j = 0; j < targets[i].size(); ++j) {
            const Scoped setTarget(_modelStat.SpecifiedTarget, targets[i][j]);
            const Scoped setIndex(_modelStat.SpecifiedTargetIndex, static_cast<int>(j));
            TriggerBuffAtTiming(BuffActiveTiming::OnEachSkillTarget, false);

            for (const auto& effect : skill->GetSkillUnit(static_cast<int>(i))->skillEffects) {
                SkillEffectModifier modifier;
                const Scoped setModifier(_modelStat.FinalEffectModifier, &modifier);
                const Scoped setTag(_modelStat.EffectTag, effect->Tag());
                // Buffs must trigger before CreateTransitions, which reads the modifier they may
                // have changed from _modelStat.
                TriggerBuffAtTiming(BuffActiveTiming::OnEachSkillTargetEffect, false);
                effect->CreateTransitions(_modelStat, _transitions);
            }
        }
    }
    // The skill's own result is pushed first, and what the buffs caused follows it.
    ApplyTransitions(skillId, targets);
    _modelStat.InternalActionFromBuff.clear();  // what buffs ask for within a skill is dropped
    ProcessAfterTrigger();
}

// Applies what the effects prepared, in the order they made it, and pushes one result for the
// whole skill. A transition that returns null adds nothing, and if all do, no command is pushed.
void BattleManager::ApplyTransitions(const std::string& skillId, const std::vector<Targets>& targets) {
    std::vector<ResultPtr<TransitionResult>> results;
    results.reserve(_transitions.size());
    for (const auto& transition : _transitions) {
        if (auto result = transition->Apply()) results.push_back(std::move(result));
    }
    _transitions.clear();
    if (results.empty()) return;

    auto command = std::make_shared<SkillBattleCommandResult>();
    command->Caster = _modelStat.Caster->shared_from_this();
    command->SkillID = skillId;
    command->TargetsDetail.reserve(targets.size());
    // Keeps one list per unit, so a battler hit by two units stands in both. Shared pointers keep
    // the battlers alive as long as the result is.
    for (const Targets& ofUnit : targets) {
        auto& detail = command->TargetsDetail.emplace_back();
        detail.reserve(ofUnit.size());
        for (IBattleCharacter* target : ofUnit) detail.push_back(target->shared_from_this());
    }
    command->GenerateTransitionTable(std::move(results));
    PushResult(std::move(command));
}

// ---- Buffs ---------------------------------------------------------------------------------------------------------

void BattleManager::RegisterBuffAtTiming(BuffActiveTiming timing, const std::shared_ptr<Buff>& buff) {
    // Buffs at a timing trigger in the order they were registered. One registered twice triggers
    // twice.
    _buffTable.at(IndexOf(timing)).push_back(buff);
}

// Looks for the same object, not an equal one, and takes out one entry. A buff that isn't there is
// no error.
void BattleManager::UnRegisterBuffAtTiming(BuffActiveTiming timing, const IBuff& buff) {
    auto& buffs = _buffTable.at(IndexOf(timing));
    const auto found = std::ranges::find(buffs, &buff, [](const auto& each) { return each.get(); });
    if (found != buffs.end()) buffs.erase(found);
}

void BattleManager::TriggerBuffAtTiming(BuffActiveTiming timing, bool postProcess) {
    // Buffs only queue what they want, so the list stays as it is.
    for (const auto& buff : _buffTable[IndexOf(timing)]) buff->Trigger(_modelStat, timing);
    // Without postProcess, what the buffs queued stays in _modelStat until the next
    // ProcessAfterTrigger.
    if (postProcess) ProcessAfterTrigger();
}

// Triggers one buff, whether it is registered or not, and lets it see another as SpecifiedBuff.
// Nothing is processed here, so what it queues waits for a later ProcessAfterTrigger.
void BattleManager::TriggerSingleBuff(BuffActiveTiming timing, IBuff& buff, IBuff* specifiedBuff) {
    const Scoped setBuff(_modelStat.SpecifiedBuff, specifiedBuff);
    buff.Trigger(_modelStat, timing);
}

// Empties what buffs queued in a fixed order: ready results, then cascades until none is left,
// then results that came up meanwhile, and last the actions, which are moved to the internal queue
// and not run here.
void BattleManager::ProcessAfterTrigger() {
    const auto pushResults = [this] {
        for (auto& result : _modelStat.TransitionResultsFromBuff) PushResult(std::move(result));
        _modelStat.TransitionResultsFromBuff.clear();
    };
    pushResults();
    for (int count = 0; !_modelStat.CascadeTransitionsFromBuff.empty(); ++count) {
        // After 1000 applied transitions, whatever still waits is dropped.
        if (count == kMostCascades) {
            Log::Error("Buffs cause each other without end. The rest is dropped.");
            _modelStat.CascadeTransitionsFromBuff.clear();
            break;
        }
        // Taken out of the queue before it is applied, because applying it may trigger buffs that
        // add to the same queue or empty it.
        const auto transition = std::move(_modelStat.CascadeTransitionsFromBuff.front());
        _modelStat.CascadeTransitionsFromBuff.pop_front();
        if (auto result = transition->Apply()) PushResult(std::move(result));
    }
    pushResults();
    for (auto& action : _modelStat.InternalActionFromBuff) _internalActionQueue.push_back(std::move(action));
    _modelStat.InternalActionFromBuff.clear();
}

// The battler is both caster and target of his passive buffs. An unknown id is logged and the
// others are still added; on a revive, buffs tagged DoNotAddBackOnRevive stay away.
void BattleManager::SetupPassiveBuff(IBattleCharacter& battler, bool isRevive) {
    const Scoped setCaster(_modelStat.Caster, &battler);
    const Scoped setTarget(_modelStat.SpecifiedTarget, &battler);
    for (const AddBuffData& data : battler.PassiveBuffList()) {
        const Buff* buff = BuffManager::GetInstance().GetBuffRef(data.BuffId);
        if (!buff) {
            Log::Error("Incorrect passive buff key [" + data.BuffId + "]");
            continue;
        }
        if (isRevive && buff->HasTag(BuffTag::DoNotAddBackOnRevive)) continue;
        AddBuffTransition add;
        add.AddData = data;
        add.Target = battler.shared_from_this();
        if (auto result = add.Apply()) PushResult(std::move(result));
    }
}

// ---- Deaths, revives, summons --------------------------------------------------------------------------------------

void BattleManager::SettleRevivesAndDeaths() {
    // Revives go first, so a friend who gets up here is judged by his new state when deaths are
    // checked.
    for (const BattlerPtr& battler : _data.Friends) {
        if (battler->IsEligibleForRevive()) BattleCharacterRevive(battler, 0.5f, true);
    }
    EachBattler([this](const BattlerPtr& battler) {
        if (battler->CheckWillDie()) BattleCharacterDie(battler);
    });
}

// Buffs react at once, but the death itself is queued. It lands behind the actions those buffs
// asked for, so they come first in the queue.
void BattleManager::BattleCharacterDie(const BattlerPtr& target) {
    {
        const Scoped setTarget(_modelStat.SpecifiedTarget, target.get());
        TriggerBuffAtTiming(BuffActiveTiming::BeforeAnyoneDie, true);
    }
    // The action holds its own shared pointer, so the battler still exists when it runs. Buffs
    // tagged NotRemoveWhenDie outlast the death.
    _internalActionQueue.push_back(std::make_unique<InternalDelegateBattleAction>([this, target] {
        auto buffs = target->ClearAllBuffsExcept(BuffTag::NotRemoveWhenDie);
        static_cast<BattleCharacter&>(*target).Die();
        if (buffs) PushResult(std::move(buffs));
        auto death = std::make_shared<DieTransitionResult>();
        death->Target = target;
        PushResult(std::move(death));
    }));
}

void BattleManager::BattleCharacterRevive(const BattlerPtr& target, float hpRatio, bool shouldTriggerBuff) {
    // Makes a second call harmless: one who is already up gets no new health, buffs or results.
    if (!target->IsDead()) return;
    static_cast<BattleCharacter&>(*target).Revive(hpRatio);
    // Passive buffs are added after Revive and before the results, so the buffs at
    // AfterAnyoneRevive meet a battler who is complete.
    SetupPassiveBuff(*target, true);

    auto revive = std::make_shared<ReviveTransitionResult>();
    revive->Target = target;
    revive->IsReviveSuccess = true;
    revive->FinalReviveCount = target->TotalReviveCount();
    revive->ReviveBloodChanged = target->Hp();
    PushResult(std::move(revive));
    PushResult(std::make_shared<BuffRefreshTransitionResult>(target, true));

    if (!shouldTriggerBuff) return;
    const Scoped setTarget(_modelStat.SpecifiedTarget, target.get());
    TriggerBuffAtTiming(BuffActiveTiming::AfterAnyoneRevive, true);
}

BattlerPtr BattleManager::Summon(std::string_view assetName, IBattleCharacter& slot) {
    // The slot is found by address. If two summons aim at one slot, the first replaces it, and the
    // second finds no place and gets null.
    const auto place = std::ranges::find(_data.Enemies, &slot, [](const auto& each) { return each.get(); });
    // Another summon of the same skill may have taken it.
    if (place == _data.Enemies.end() || !BattlerSpawner) return nullptr;
    const std::shared_ptr<BattleCharacter> summoned = BattlerSpawner->Spawn(assetName);
    // Just an EnemyCharacter takes the place; another kind is returned without being put among the
    // enemies. The swap lets go of the old entry, so slot mustn't be used after it.
    if (dynamic_cast<EnemyCharacter*>(summoned.get())) {
        *place = summoned;
        Keep({&*place, 1});
    }
    return summoned;
}

}  // namespace BattleModel
