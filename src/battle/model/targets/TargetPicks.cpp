/*
 * Turns a targeting rule into a list of characters in two steps. TargetSelector asks its locator
 * whether dead or empty places count, has the group gather one side through SideOf, and hands that
 * list to the locator, which narrows or replaces it. Locators by value also use a selector, which
 * derives a reference number, and a comparator, which tests member values against it. The order of
 * the gathered list matters, as front, back and numbered positions are read from it. The KindsOf
 * tables pair the concrete types with their names.
 */
#include "battle/model/targets/TargetPicks.h"

#include <algorithm>
#include <cmath>

#include "battle/model/buffs/Buff.h"
#include "battle/model/buffs/SkillEffects.h"
#include "battle/model/rules/CompareOperator.h"
#include "engine/data/EnumNames.h"

namespace BattleModel {
namespace {

TargetList SideOf(const IBattleManager& manager, BattleTeam team, bool includeDead, bool includeEmpty) {
    TargetList members;
    // The comma pushes the character first and then yields true, so the answer is the same for
    // everyone visited.
    const auto add = [&](IBattleCharacter* who) { return members.push_back(who), true; };
    if (team == BattleTeam::ENEMY) {
        manager.EachEnemy(includeDead, includeEmpty, add);
    } else {
        manager.EachFriend(includeDead, includeEmpty, add);
    }
    return members;
}

}  // namespace

// ---- Groups --------------------------------------------------------------------------------------------------------

TargetList TeamTargetGroup::GetGroup(const IBattleManager& manager, const IBattleCharacter& caster, bool includeDead,
                                     bool includeEmpty) const {
    TargetList members = SideOf(manager, caster.Team(), includeDead, includeEmpty);
    // Removes by address, so a caster that isn't in the list leaves it unchanged.
    if (excludeSelf) std::erase(members, &caster);
    return members;
}

TargetList OppositeTargetGroup::GetGroup(const IBattleManager& manager, const IBattleCharacter& caster,
                                         bool includeDead, bool includeEmpty) const {
    // Relative to the caster: for one on the ENEMY team the opposite side is FRIEND, and for any
    // other it is ENEMY.
    const BattleTeam other = caster.Team() == BattleTeam::ENEMY ? BattleTeam::FRIEND : BattleTeam::ENEMY;
    return SideOf(manager, other, includeDead, includeEmpty);
}

// ---- Locators ------------------------------------------------------------------------------------------------------

TargetList FrontTargetLocator::GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const {
    // front() needs at least one member, so an empty list is handed back as it is.
    return members.empty() ? members : TargetList{members.front()};
}

TargetList BackTargetLocator::GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const {
    return members.empty() ? members : TargetList{members.back()};
}

TargetList OrderXToYTargetLocator::GetTargets(const IBattleManager&, IBattleCharacter&,
                                              const TargetList& members) const {
    TargetList ordered = members;
    // Reversing the copy first lets From and To count from the back with the same arithmetic
    // below.
    if (OrderFromBack) std::ranges::reverse(ordered);
    const int count = static_cast<int>(ordered.size());
    // Both ends are clamped so that the range stays valid. With 5 members, From 2 and To 3 give
    // first 2 and end 3, which copies positions 2 and 3. From 7 gives first 6 and end 5, and From
    // 3 with To 1 gives first 3 and end 2; both ranges are empty.
    const int first = std::clamp(From, 1, count + 1), end = std::clamp(To, first - 1, count);
    return {ordered.begin() + (first - 1), ordered.begin() + end};
}

TargetList EmptySlotForSummonTargetLocator::GetTargets(const IBattleManager& manager, IBattleCharacter& caster,
                                                       const TargetList& members) const {
    // The qualified name calls the base version; a plain virtual call would come back here without
    // end. The window keeps the base's order, so from the back the rearmost free place wins.
    const TargetList window = OrderXToYTargetLocator::GetTargets(manager, caster, members);
    const auto slot = std::ranges::find_if(window, &IBattleCharacter::IsViewlessPlaceholder);
    return slot == window.end() ? TargetList{} : TargetList{*slot};
}

TargetList RandomTargetLocator::GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const {
    if (members.empty()) return {};
    // The index is used unchecked, which relies on Range leaving out its upper bound. An empty
    // list has returned before a number is drawn.
    const int index = IBattleManager::GlobalRandom().Range(0, static_cast<int>(members.size()));
    return {members[static_cast<std::size_t>(index)]};
}

TargetList AssignedTargetLocator::GetTargets(const IBattleManager& manager, IBattleCharacter& caster,
                                             const TargetList& members) const {
    if (members.empty()) return {};
    // The first member stands for the whole list, so members must come from one side. They serve
    // only to tell that side: the assignee is returned without being looked up among them.
    const bool isOwnSide = members.front()->Team() == caster.Team();
    IBattleCharacter* assignee = nullptr;
    if (caster.Team() == BattleTeam::FRIEND) {
        assignee = isOwnSide ? manager.LeftTeamFriendAssignee() : manager.LeftTeamEnemyAssignee();
    } else {
        assignee = isOwnSide ? manager.RightTeamFriendAssignee() : manager.RightTeamEnemyAssignee();
    }
    return assignee ? TargetList{assignee} : TargetList{};
}

TargetList AISelectableTargetLocator::GetTargets(const IBattleManager&, IBattleCharacter&,
                                                 const TargetList& members) const {
    if (members.empty()) return {};
    // With 3 members an index of 7 becomes 2 and -1 becomes 0. The empty check has to come first,
    // since the upper bound would otherwise be -1, below the lower one.
    return {members[static_cast<std::size_t>(std::clamp(index, 0, static_cast<int>(members.size()) - 1))]};
}

void BuffDependentTargetLocator::Fields(FieldVisitor& v) {
    v("BuffID", BuffID);
    v("JudgeLevel", JudgeLevel);
    v("LevelOp", LevelOp);
    v("LevelValue", LevelValue);
    v("JudgeDuration", JudgeDuration);
    v("DurationOp", DurationOp);
    v("DurationValue", DurationValue);
}

// Both enabled tests must pass, and with neither enabled everyone does. By default only the
// duration is judged, as not equal to 0, so a member without the buff counts as 0 and is left out.
TargetList BuffDependentTargetLocator::GetTargets(const IBattleManager&, IBattleCharacter&,
                                                  const TargetList& members) const {
    using CompareOperatorHelper::Calc;
    TargetList targets;
    for (IBattleCharacter* member : members) {
        const auto buff = member->GetBuff(BuffID);
        if (JudgeLevel && !Calc(LevelOp, buff ? buff->Level() : 0, LevelValue)) continue;
        if (JudgeDuration && !Calc(DurationOp, buff ? buff->Duration() : 0, DurationValue)) continue;
        targets.push_back(member);
    }
    return targets;
}

// ---- Locators by health or armour ----------------------------------------------------------------------------------

ENUM_NAMES(TargetNumber, Number, SINGLE, MULTIPLE)

bool EqualPredicate::GetPredicate(float p1, float p2) const { return std::abs(p1 - p2) <= 0.00001f; }

// Neither the minimum nor the maximum exists for an empty list; ValueTargetLocator returns before
// asking when there are no members.
int MinSelector::GetValue(const std::vector<int>& values) const { return std::ranges::min(values); }
int MaxSelector::GetValue(const std::vector<int>& values) const { return std::ranges::max(values); }

void ValueTargetLocator::Fields(FieldVisitor& v) {
    v("targetNumber", targetNumber);
    v("comparator", comparator);
    v("selector", selector);
}

// Takes values 40, 25 and 25 with MinSelector and EqualPredicate: the reference is 25, SINGLE
// gives the second member, and MULTIPLE the second and third.
TargetList ValueTargetLocator::GetTargets(const IBattleManager&, IBattleCharacter&, const TargetList& members) const {
    if (members.empty()) return {};
    TargetList targets;
    if (comparator && selector) {
        std::vector<int> values;
        // Keeps values in step with members, so that index i means the same character in both.
        for (const IBattleCharacter* member : members) values.push_back(ValueOf(*member));
        const auto reference = static_cast<float>(selector->GetValue(values));
        for (std::size_t i = 0; i < members.size(); ++i) {
            if (!comparator->GetPredicate(static_cast<float>(values[i]), reference)) continue;
            targets.push_back(members[i]);
            if (targetNumber == TargetNumber::SINGLE) break;
        }
    }
    // Also reached when the comparator or selector is unset, or when no value can pass, as with
    // LessPredicate against the minimum. A list with members therefore yields at least one target.
    if (targets.empty()) targets.push_back(members.front());
    return targets;
}

// ---- TargetSelector ------------------------------------------------------------------------------------------------

bool TargetSelector::IsNotSelfConstraint() const {
    // The cast gives null for an unset locator too, so that counts as not self; GetTargets rules
    // it out beforehand.
    return !dynamic_cast<const SelfTargetLocator*>(targetConstraint.Get());
}

TargetList TargetSelector::GetTargets(IBattleCharacter& caster, const IBattleManager& manager) const {
    if (!targetConstraint) return {};
    TargetList members;
    // A self locator needs no candidates, so no side is gathered for it. Without a group the list
    // stays empty, and the other locators here then find nobody.
    if (IsNotSelfConstraint() && targetGroup) {
        members =
            targetGroup->GetGroup(manager, caster, targetConstraint->IncludeDead(), targetConstraint->IncludeEmpty());
    }
    return targetConstraint->GetTargets(manager, caster, members);
}

// Fields isn't virtual in TargetSelector and this one hides it, so the base's settings have to be
// visited by an explicit call.
void TargetAndEffectSet::Fields(FieldVisitor& v) {
    TargetSelector::Fields(v);
    v("skillEffects", skillEffects);
}

// ---- Tables --------------------------------------------------------------------------------------------------------

const KindTable& KindsOf(const ITargetGroup*) {
    using I = ITargetGroup;
    // The unnamed pointer parameter only picks the overload. Static storage keeps rows and table
    // alive after the return, as the caller gets a reference.
    static constexpr KindRow rows[] = {
        KindOf<I, TeamTargetGroup>("TeamTargetGroup"),
        KindOf<I, OppositeTargetGroup>("OppositeTargetGroup"),
    };
    static constexpr KindTable table{"ITargetGroup", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const ITargetLocator*) {
    using I = ITargetLocator;
    // ValueTargetLocator has no row: its ValueOf is pure, so only its health and armour children
    // can be created.
    static constexpr KindRow rows[] = {
        KindOf<I, SelfTargetLocator>("SelfTargetLocator"),
        KindOf<I, AllTargetLocator>("AllTargetLocator"),
        KindOf<I, FrontTargetLocator>("FrontTargetLocator"),
        KindOf<I, BackTargetLocator>("BackTargetLocator"),
        KindOf<I, OrderXToYTargetLocator>("OrderXToYTargetLocator"),
        KindOf<I, EmptySlotForSummonTargetLocator>("EmptySlotForSummonTargetLocator"),
        KindOf<I, RandomTargetLocator>("RandomTargetLocator"),
        KindOf<I, AssignedTargetLocator>("AssignedTargetLocator"),
        KindOf<I, AISelectableTargetLocator>("AISelectableTargetLocator"),
        KindOf<I, BuffDependentTargetLocator>("BuffDependentTargetLocator"),
        KindOf<I, HealthTargetLocator>("HealthTargetLocator"),
        KindOf<I, ArmorTargetLocator>("ArmorTargetLocator"),
    };
    static constexpr KindTable table{"ITargetLocator", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const IComparatorPredicate*) {
    using I = IComparatorPredicate;
    static constexpr KindRow rows[] = {
        KindOf<I, EqualPredicate>("EqualPredicate"),
        KindOf<I, LessPredicate>("LessPredicate"),
        KindOf<I, GreaterPredicate>("GreaterPredicate"),
    };
    static constexpr KindTable table{"IComparatorPredicate", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const ISelector*) {
    using I = ISelector;
    static constexpr KindRow rows[] = {
        KindOf<I, MinSelector>("MinSelector"),
        KindOf<I, MaxSelector>("MaxSelector"),
        KindOf<I, ConstantSelector>("ConstantSelector"),
    };
    static constexpr KindTable table{"ISelector", "BattleModel.", rows};
    return table;
}

}  // namespace BattleModel
