#include "battle/view/scheduler/SkillSequenceScheduler.h"

#include <algorithm>

#include "engine/core/FunctionRef.h"
#include "engine/core/Log.h"

using namespace BattleModel;
using Kyrra::SkillControlTime;
using Kyrra::ViewActionTime;

namespace {

void SortByTime(std::vector<ViewActionTime>& actions) { std::ranges::stable_sort(actions, std::less()); }

void Guarded(const char* what, Engine::FunctionRef<void()> call) {
    try {
        call();
    } catch (...) {
        Engine::Log::CurrentException(what);
    }
}

}  // namespace

void SkillSequenceScheduler::AddCommandResult(const ResultPtr<IBattleCommandResult>& result) {
    if (auto skill = std::dynamic_pointer_cast<SkillBattleCommandResult>(result)) {
        AddSkill(std::move(skill));
    } else if (const auto loose = std::dynamic_pointer_cast<TransitionResult>(result)) {
        AddLoose(loose);
    }
}

// ---- Skills --------------------------------------------------------------------------------------------------------

void SkillSequenceScheduler::AddSkill(Skill skill) {
    ViewActionGroup group;
    group.controlTime = _stage.GetSkillControlTime(*skill);
    group.skill = std::move(skill);
    const SkillControlTime& time = *group.controlTime;
    const bool follows = !_allGroups.empty() && _allGroups.back().controlTime;
    const float start = follows ? CalculateSkillStartTime(_allGroups.back(), group) : 0;
    group.groupStartTime = std::max(start - group.skillPerformOffset, _currentTime);
    group.groupOverTime = group.groupStartTime + std::max(time.LengthTime, time.LastHitTime());
    FillViewActions(group);
    _allGroups.push_back(std::move(group));
}

// When the next one's sequence begins, and by its offset, how much of it is left out.
float SkillSequenceScheduler::CalculateSkillStartTime(const ViewActionGroup& previous, ViewActionGroup& next) {
    const SkillControlTime &former = *previous.controlTime, &latter = *next.controlTime;
    const IBattleCharacter *formerCaster = previous.skill->Caster.get(), *latterCaster = next.skill->Caster.get();
    const float formerEnd = previous.groupStartTime + former.endTime;
    const bool bothMove = former.needMoveAfterAction && latter.needMoveAfterAction;

    if (formerCaster == latterCaster) {
        // Who stands where he has to be doesn't come again.
        const auto isThere = [&] {
            return std::ranges::all_of(next.skill->TargetsDetail, [&](const auto& list) {
                return std::ranges::all_of(
                    list, [&](const BattlerPtr& target) { return previous.skill->TargetsContain(target.get()); });
            });
        };
        if (!latter.needMoveAfterAction || (bothMove && isThere())) next.skillPerformOffset = latter.startTime;
        const bool waitsForReturn = former.needMoveAfterAction && !latter.needMoveAfterAction;
        return waitsForReturn ? previous.groupOverTime : formerEnd;
    }

    float start = formerEnd - latter.startTime;
    if (next.skill->TargetsContain(formerCaster)) start = std::max(start, previous.groupOverTime - latter.startTime);
    if (previous.skill->TargetsContain(latterCaster)) {
        const float lastHit = bothMove ? formerEnd : previous.groupStartTime + former.LastHitTime();
        start = std::max(start, lastHit + TIME_FIX);
    }
    return start;
}

// An outcome belongs to the mark of its key. Others are shown with the last mark whose key theirs begins with, or else
// when the action ends.
void SkillSequenceScheduler::FillViewActions(ViewActionGroup& group) {
    std::vector<ViewActionTime>& actions = group.viewActions = group.controlTime->GetViewActionTimes();
    for (ViewActionTime& mark : actions) mark.displayResult = group.skill->DequeueTransitionResult(mark.keyAndIndex);
    const std::size_t marks = actions.size();
    while (auto rest = group.skill->DequeueTransitionResult()) {
        float time = group.controlTime->endTime;
        for (std::size_t i = 0; i < marks; ++i) {
            if (rest->UniqueKey.starts_with(actions[i].key)) time = actions[i].displayTime;
        }
        const std::string key = rest->UniqueKey;
        actions.push_back({time, key, key, std::move(rest)});
    }
    SortByTime(actions);
}

// ---- Other outcomes ------------------------------------------------------------------------------------------------

void SkillSequenceScheduler::AddLoose(const ResultPtr<TransitionResult>& result) {
    if (_allGroups.empty()) {
        ViewActionGroup& group = _allGroups.emplace_back();
        group.groupStartTime = group.groupOverTime = _currentTime;
    }
    ViewActionGroup& group = _allGroups.back();
    const auto add = [&](const ResultPtr<TransitionResult>& each) {
        float time = 0;
        if (group.controlTime) {
            const auto* death = dynamic_cast<const DieTransitionResult*>(each.get());
            const bool isOwnDeath = death && death->Target == group.skill->Caster;
            time = isOwnDeath ? group.controlTime->LengthTime : group.controlTime->endTime;
        }
        group.viewActions.push_back({time, {}, {}, each});
    };
    if (const auto* list = dynamic_cast<const TransitionResultList*>(result.get())) {
        std::ranges::for_each(list->Results, add);
    } else {
        add(result);
    }
    SortByTime(group.viewActions);
}

// ---- Showing -------------------------------------------------------------------------------------------------------

void SkillSequenceScheduler::Update(float delta) {
    if (IsCleared()) return;
    _currentTime += delta;
    while (_skillPerformIndex < _allGroups.size() && _currentTime >= _allGroups[_skillPerformIndex].TriggerTime()) {
        const ViewActionGroup& group = _allGroups[_skillPerformIndex++];
        // What the frame was longer isn't carried on: clock and sequence agree.
        _currentTime = group.TriggerTime();
        if (!group.skill) continue;
        Guarded("a skill's sequence can't begin",
                [&] { _stage.PlaySkillSequence(group.skill, group.skillPerformOffset); });
    }
    for (std::size_t i = _displayIndex; i < _skillPerformIndex; ++i) ShowDue(_allGroups[i]);
    while (_displayIndex < _skillPerformIndex && _allGroups[_displayIndex].IsOver(_currentTime)) ++_displayIndex;
    if (_displayIndex < _allGroups.size()) return;
    _allGroups.clear();
    _currentTime = 0;
    _skillPerformIndex = _displayIndex = 0;
}

void SkillSequenceScheduler::ShowDue(ViewActionGroup& group) {
    const float time = _currentTime - group.groupStartTime;
    const auto later =
        std::ranges::find_if(group.viewActions, [&](const auto& each) { return each.displayTime > time; });
    // They leave the list first: none is shown twice, whatever it does.
    const std::vector<ViewActionTime> due(std::make_move_iterator(group.viewActions.begin()),
                                          std::make_move_iterator(later));
    group.viewActions.erase(group.viewActions.begin(), later);
    for (const ViewActionTime& action : due) {
        if (!action.displayResult) continue;
        Guarded("an outcome can't be shown", [&] { _stage.Display(*action.displayResult); });
    }
}
