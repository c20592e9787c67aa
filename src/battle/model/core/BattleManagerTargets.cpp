// The manager's part that knows whom each side aims at, and what a skill would do.

#include <algorithm>

#include "battle/model/buffs/Transitions.h"
#include "battle/model/core/AssistantSkills.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/BattleManager.h"
#include "battle/model/rules/Groups.h"

namespace BattleModel {
namespace {

// Row in _teamHasTaunt: 1 for ENEMY, 0 for any other team.
std::size_t Side(BattleTeam team) { return team == BattleTeam::ENEMY ? 1 : 0; }

}  // namespace

// ---- Assigned targets ----------------------------------------------------------------------------------------------

bool BattleManager::IsAssignable(const IBattleCharacter* battler, BattleTeam assigner) const {
    // The dead can't be assigned, and living battlers of the assigner's own side always can.
    // Across sides, one living taunter rules out all who don't taunt. The answer is as fresh as
    // the last RefreshTaunt.
    if (!battler || !battler->IsAlive()) return false;
    if (battler->Team() == assigner) return true;
    return !_teamHasTaunt[Side(battler->Team())] || std::ranges::find(_taunting, battler) != _taunting.end();
}

// Rebuilt from nothing each time, so a taunter who died or lost the buff stops drawing attacks at
// the next refresh. The list holds plain pointers and doesn't keep battlers alive.
void BattleManager::RefreshTaunt() {
    _taunting.clear();
    _teamHasTaunt = {};
    EachBattler([this](const BattlerPtr& battler) {
        if (!battler->IsAlive() || !battler->HasBuffTag(BuffTag::Taunt)) return;
        _taunting.push_back(battler.get());
        _teamHasTaunt[Side(battler->Team())] = true;
    });
}

void BattleManager::Reassign(BattlerPtr& assignee, const std::vector<BattlerPtr>& candidates, BattleTeam assigner) {
    const auto isAssignable = [&](const BattlerPtr& battler) { return IsAssignable(battler.get(), assigner); };
    // One who is alive may have been left behind in an earlier battle.
    if (isAssignable(assignee) && std::ranges::find(candidates, assignee) != candidates.end()) return;
    // Takes the first fit in list order: with A dead, B plain and C taunting, the other side gets
    // C. If nobody fits, the old assignee stays, even a dead one.
    const auto found = std::ranges::find_if(candidates, isAssignable);
    if (found != candidates.end()) assignee = *found;
}

ResultPtr<TransitionResult> BattleManager::RefreshAllAssignedTargets() {
    // Must come first, as each Reassign below asks IsAssignable, which reads the taunts.
    RefreshTaunt();
    Reassign(_leftTeamEnemyAssignee, _data.Enemies, BattleTeam::FRIEND);
    Reassign(_leftTeamFriendAssignee, _data.Friends, BattleTeam::FRIEND);
    Reassign(_rightTeamEnemyAssignee, _data.Friends, BattleTeam::ENEMY);
    Reassign(_rightTeamFriendAssignee, _data.Enemies, BattleTeam::ENEMY);
    return AssigneeResult();
}

// Reports the left team's two assignees; the right team's aren't in the result.
ResultPtr<TransitionResult> BattleManager::AssigneeResult() const {
    auto result = std::make_shared<AssigneeRefreshTransitionResult>();
    result->FriendAsignee = _leftTeamFriendAssignee;
    result->EnemyAsignee = _leftTeamEnemyAssignee;
    return result;
}

void BattleManager::SetAssignedEnemy(IBattleCharacter* target) {
    if (IsAssignable(target, BattleTeam::FRIEND)) _leftTeamEnemyAssignee = target->shared_from_this();
    // Pushed even when the choice was refused, so the receiver gets the assignee that still holds.
    PushResult(AssigneeResult());
}

void BattleManager::SetAssignedFriend(IBattleCharacter* target) {
    if (IsAssignable(target, BattleTeam::FRIEND)) _leftTeamFriendAssignee = target->shared_from_this();
    PushResult(AssigneeResult());
}

void BattleManager::AssignByPick(const Box<ISingleCharacter>& pick) {
    if (!pick) return;
    IBattleCharacter* target = pick->Eval(_modelStat);
    // A pick moves the right team's assignees and nothing else, so for a caster of the other team
    // it has no effect. A null target fails IsAssignable. The side is seen from the enemies: a
    // picked ENEMY becomes their friend assignee.
    if (_modelStat.Caster->Team() != BattleTeam::ENEMY || !IsAssignable(target, BattleTeam::ENEMY)) return;
    (target->Team() == BattleTeam::ENEMY ? _rightTeamFriendAssignee : _rightTeamEnemyAssignee) =
        target->shared_from_this();
}

// ---- Skill previews ------------------------------------------------------------------------------------------------

std::unique_ptr<CastSkillInformationForPreview> BattleManager::RetrieveSkillInformationForView(
    IBattleCharacter& caster, std::string_view skillsetId) {
    const SkillSet* skillSet = caster.GetSkillSet(skillsetId);
    if (!skillSet) return nullptr;
    auto result = std::make_unique<CastSkillInformationForPreview>();
    // The start of the key. FillSkillInformation adds the number of the list in use, so asset X
    // with set S and its second list ends as X_S_2.
    result->IdForTranslation = caster.AssetId() + "_" + std::string(skillsetId);
    result->skillPower = caster.FullPower();
    FillSkillInformation(*result, caster, *skillSet, false);
    return result;
}

// Gives null for a battler without an assistant skill. One that isn't an active cast still gets
// its key and power, but no icon or targets.
std::unique_ptr<CastSkillInformationForPreview> BattleManager::RetrieveAssitantSkillInformationForView(
    IBattleCharacter& caster) {
    auto* friendly = dynamic_cast<FriendCharacter*>(&caster);
    const auto assistant = friendly ? friendly->AssistantSkill() : nullptr;
    if (!assistant) return nullptr;
    auto result = std::make_unique<CastSkillInformationForPreview>();
    result->IdForTranslation = caster.AssetId() + "_A1";
    result->skillPower = caster.FullPower();
    if (const auto* cast = dynamic_cast<const AssistantActiveCastSkill*>(assistant.get())) {
        FillSkillInformation(*result, caster, cast->Skill, true);
    }
    return result;
}

// Shows what a cast would do now without casting: it sets the caster as ExecuteSkillSet does, but
// triggers no buffs and applies nothing. The first unit of the first skill stands for the whole
// set.
void BattleManager::FillSkillInformation(CastSkillInformationForPreview& result, IBattleCharacter& caster,
                                         const SkillSet& skillSet, bool isAssistant) {
    const Scoped setCaster(_modelStat.Caster, &caster);
    const Scoped setId(_modelStat.SkillsetId, skillSet.ID);
    const ConditionalSkillList* list = skillSet.GetAvailableSkillList(_modelStat);
    if (!list || list->SkillList.empty()) return;
    // The place in ComboList counted from 1, by pointer distance, so list must point into that
    // very vector: the third one gives 2 + 1 = 3.
    if (!isAssistant) result.IdForTranslation += "_" + std::to_string(list - skillSet.ComboList.data() + 1);
    result.icon = list->icon;

    const IBattleSkill* skill = caster.GetSkill(list->SkillList.front().SkillID);
    if (!skill || skill->SkillUnitCount() == 0) return;
    const SkillUnit& unit = *skill->GetSkillUnit(0);
    // A random single pick is marked both IsRandom and IsAll, since the cast draws again and may
    // hit somebody else. A fixed single pick is neither.
    result.IsRandom = !unit.IsMultiple && dynamic_cast<const RandomOfChars*>(unit.singleTarget.Get());
    result.IsAll = unit.IsMultiple || result.IsRandom;
    Targets targets;
    unit.GetTargets(_modelStat, targets);
    for (IBattleCharacter* target : targets) result.SkillTargets.push_back(target->shared_from_this());
}

}  // namespace BattleModel
