#include "battle/model/rules/Groups.h"

#include <algorithm>

namespace BattleModel {
namespace {

using Members = std::vector<IBattleCharacter*>;
using VisitCharacter = Visit<IBattleCharacter*>;

Members MembersOf(const IGroupedCharacter& group, const IModelStat& input) {
    Members members;
    group.Each(input, [&](IBattleCharacter* who) { return members.push_back(who), true; });
    return members;
}

// The battler that a side is named by. None, and a line in the log, when the rule has no pick; none when it picks
// nobody, or there is no battle.
IBattleCharacter* ReferenceOf(const Box<ISingleCharacter>& reference, const IModelStat& input) {
    return Complete(reference) && input.BattleManager ? reference->Eval(input) : nullptr;
}

BattleTeam OtherTeam(BattleTeam team) { return team == BattleTeam::FRIEND ? BattleTeam::ENEMY : BattleTeam::FRIEND; }

bool EachOfTeam(const IModelStat& input, BattleTeam team, bool includeDead, VisitCharacter visit) {
    if (!input.BattleManager) return true;
    return team == BattleTeam::FRIEND ? input.BattleManager->EachFriend(includeDead, false, visit)
                                      : input.BattleManager->EachEnemy(includeDead, false, visit);
}

bool EachEmptySlotOfTeam(const IModelStat& input, BattleTeam team, VisitCharacter visit) {
    return team == BattleTeam::FRIEND ? input.BattleManager->EachFriendEmptySlot(visit)
                                      : input.BattleManager->EachEnemyEmptySlot(visit);
}

IBattleCharacter* ExtremeOf(const Box<IGroupedCharacter>& group, const Box<ISingleIntegerOfCharacter>& field,
                            const IModelStat& input, const auto& better) {
    IBattleCharacter* best = nullptr;
    if (!Complete(group, field)) return best;
    std::int32_t bestValue = 0;
    group->Each(input, [&](IBattleCharacter* who) {
        const std::int32_t value = field->Eval(who);
        if (!best || better(value, bestValue)) best = who, bestValue = value;
        return true;
    });
    return best;
}

}  // namespace

// ---- Groups --------------------------------------------------------------------------------------------------------

bool PVEPlayerTeam::Each(const IModelStat& input, VisitCharacter visit) const {
    return EachOfTeam(input, BattleTeam::FRIEND, includeDead, visit);
}

bool PVEEnemyTeam::Each(const IModelStat& input, VisitCharacter visit) const {
    return EachOfTeam(input, BattleTeam::ENEMY, includeDead, visit);
}

bool ThisSkillEffectTargets::Each(const IModelStat& input, VisitCharacter visit) const {
    return std::ranges::all_of(input.SkillEffectTargets, visit);
}

bool SelfTeamChars::Each(const IModelStat& input, VisitCharacter visit) const {
    const IBattleCharacter* self = ReferenceOf(reference, input);
    return !self || EachOfTeam(input, self->Team(), includeDead,
                               [&](IBattleCharacter* who) { return (excludeSelf && who == self) || visit(who); });
}

bool OppositeTeamChars::Each(const IModelStat& input, VisitCharacter visit) const {
    const IBattleCharacter* self = ReferenceOf(reference, input);
    return !self || EachOfTeam(input, OtherTeam(self->Team()), includeDead, visit);
}

bool SelftTeamEmptySlots::Each(const IModelStat& input, VisitCharacter visit) const {
    const IBattleCharacter* self = ReferenceOf(reference, input);
    return !self || EachEmptySlotOfTeam(input, self->Team(), visit);
}

bool OppositeTeamEmptySlots::Each(const IModelStat& input, VisitCharacter visit) const {
    const IBattleCharacter* self = ReferenceOf(reference, input);
    return !self || EachEmptySlotOfTeam(input, OtherTeam(self->Team()), visit);
}

bool SlicedCharGroup::Each(const IModelStat& input, VisitCharacter visit) const {
    if (!Complete(group) || count <= 0) return true;
    std::int32_t passed = 0, left = count;
    bool goOn = true;
    const auto take = [&](IBattleCharacter* who) {
        if (passed < fromIndex) return ++passed, true;
        goOn = visit(who);
        return goOn && --left > 0;
    };
    if (backward) {
        Members members = MembersOf(*group, input);
        std::ranges::reverse(members);
        std::ranges::all_of(members, take);
    } else {
        group->Each(input, take);
    }
    return goOn;
}

bool IntersectCharGroup::Each(const IModelStat& input, VisitCharacter visit) const {
    if (!Complete(group1, group2)) return true;
    Members left = MembersOf(*group2, input);  // in both, and not given yet
    return group1->Each(input, [&](IBattleCharacter* who) { return std::erase(left, who) == 0 || visit(who); });
}

bool UnionCharGroup::Each(const IModelStat& input, VisitCharacter visit) const {
    if (!Complete(group1, group2)) return true;
    Members given;
    const auto once = [&](IBattleCharacter* who) {
        if (std::ranges::find(given, who) != given.end()) return true;
        given.push_back(who);
        return visit(who);
    };
    return group1->Each(input, once) && group2->Each(input, once);
}

bool BuffsOnCharGroup::Each(const IModelStat& input, Visit<IBuff*> visit) const {
    return !Complete(group) || group->Each(input, [&](const IBattleCharacter* who) {
        const auto buff = who->GetBuff(buffId);
        return !buff || visit(buff.get());
    });
}

bool AllBuffsOnChar::Each(const IModelStat& input, Visit<IBuff*> visit) const {
    const IBattleCharacter* who = Complete(character) ? character->Eval(input) : nullptr;
    return !who || std::ranges::all_of(who->BuffList(), [&](const auto& buff) { return visit(buff.get()); });
}

// ---- Picks ---------------------------------------------------------------------------------------------------------

IBuff* BuffOnCharater::Eval(const IModelStat& input) const {
    const IBattleCharacter* who = Complete(character) ? character->Eval(input) : nullptr;
    return who ? who->GetBuff(buffId).get() : nullptr;
}

IBattleCharacter* FriendAssignee::Eval(const IModelStat& input) const {
    const IBattleCharacter* self = ReferenceOf(reference, input);
    if (!self) return nullptr;
    return self->Team() == BattleTeam::LEFT ? input.BattleManager->LeftTeamFriendAssignee()
                                            : input.BattleManager->RightTeamFriendAssignee();
}

IBattleCharacter* EnemyAssignee::Eval(const IModelStat& input) const {
    const IBattleCharacter* self = ReferenceOf(reference, input);
    if (!self) return nullptr;
    return self->Team() == BattleTeam::LEFT ? input.BattleManager->LeftTeamEnemyAssignee()
                                            : input.BattleManager->RightTeamEnemyAssignee();
}

IBattleCharacter* FrontOfChars::Eval(const IModelStat& input) const {
    IBattleCharacter* first = nullptr;
    if (Complete(group)) group->Each(input, [&](IBattleCharacter* who) { return first = who, false; });
    return first;
}

IBattleCharacter* BackOfChars::Eval(const IModelStat& input) const {
    IBattleCharacter* last = nullptr;
    if (Complete(group)) group->Each(input, [&](IBattleCharacter* who) { return last = who, true; });
    return last;
}

IBattleCharacter* IndexOfChars::Eval(const IModelStat& input) const {
    if (!Complete(group, index)) return nullptr;
    const std::int32_t position = index->Eval(input);
    const Members members = MembersOf(*group, input);
    if (position < 0 || std::cmp_greater_equal(position, members.size())) return nullptr;
    return backward ? members[static_cast<std::size_t>(position)]
                    : members[members.size() - 1 - static_cast<std::size_t>(position)];
}

IBattleCharacter* RandomOfChars::Eval(const IModelStat& input) const {
    if (!Complete(group)) return nullptr;
    std::int32_t position = DrawBelow(static_cast<std::int32_t>(MembersOf(*group, input).size()));
    IBattleCharacter* picked = nullptr;
    group->Each(input, [&](IBattleCharacter* who) {
        if (position-- > 0) return true;
        picked = who;
        return false;
    });
    return picked;
}

IBattleCharacter* FieldMaxChar::Eval(const IModelStat& input) const {
    return ExtremeOf(group, field, input, std::greater());
}

IBattleCharacter* FieldMinChar::Eval(const IModelStat& input) const {
    return ExtremeOf(group, field, input, std::less());
}

// ---- Tables --------------------------------------------------------------------------------------------------------

const KindTable& KindsOf(const IGroupedCharacter*) {
    using I = IGroupedCharacter;
    static constexpr KindRow rows[] = {
        Rule<I, PVEPlayerTeam>("PVEPlayerTeam", 1, "(PVE)所有玩家角色"),
        Rule<I, PVEEnemyTeam>("PVEEnemyTeam", 2, "(PVE)所有敵人角色"),
        Rule<I, ThisSkillEffectTargets>("ThisSkillEffectTargets", 3, "當前技能的全部目標"),
        Rule<I, SelfTeamChars>("SelfTeamChars", 4, "{0}的隊友"),
        Rule<I, OppositeTeamChars>("OppositeTeamChars", 5, "{0}的敵隊"),
        Rule<I, SelftTeamEmptySlots>("SelftTeamEmptySlots", 6, "{0}的隊友空位"),
        Rule<I, OppositeTeamEmptySlots>("OppositeTeamEmptySlots", 7, "{0}的敵隊空位"),
        Rule<I, SlicedCharGroup>("SlicedCharGroup", 11, "{0}中的倒數第{1+1}位起共{2}人|{0}中的第{1+1}位起共{2}人"),
        Rule<I, IntersectCharGroup>("IntersectCharGroup", 12, "同時在[{0}]與[{1}]的人"),
        Rule<I, UnionCharGroup>("UnionCharGroup", 13, "在[{0}]或是[{1}]的人"),
        Rule<I, CharGroupWhere>("CharGroupWhere", 14, "[{0}]裡符合({1})的人"),
    };
    static constexpr KindTable table{"IGroupedCharacter", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const IGroupedBuff*) {
    using I = IGroupedBuff;
    static constexpr KindRow rows[] = {
        Rule<I, BuffsOnCharGroup>("BuffsOnCharGroup", 1, "[{0}]的Buff:{1}:"),
        Rule<I, AllBuffsOnChar>("AllBuffsOnChar", 2, "{0}的全部Buff"),
        Rule<I, BuffGroupWhere>("BuffGroupWhere", 3, "[{0}]之中符合({1})的Buff"),
    };
    static constexpr KindTable table{"IGroupedBuff", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const ISingleBuff*) {
    using I = ISingleBuff;
    static constexpr KindRow rows[] = {
        Rule<I, ThisBuff>("ThisBuff", 1, "這個Buff"),
        Rule<I, BuffOnCharater>("BuffOnCharater", 2, "{0}的Buff:{1}:"),
        Rule<I, SpecifiedBuff>("SpecifiedBuff", 3, "新增或移除的Buff"),
    };
    static constexpr KindTable table{"ISingleBuff", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const ISingleCharacter*) {
    using I = ISingleCharacter;
    static constexpr KindRow rows[] = {
        Rule<I, ThisBuffOwner>("ThisBuffOwner", 1, "BuffOwner "),
        Rule<I, ThisBuffCaster>("ThisBuffCaster", 2, "BuffCaster "),
        Rule<I, ThisSkillCaster>("ThisSkillCaster", 3, "SkillCaster "),
        Rule<I, ThisSpecifiedTarget>("ThisSpecifiedTarget", 4, "當前目標 "),
        Rule<I, DeadOrReviveTarget>("DeadOrReviveTarget", 5, "死亡或復活的目標 "),
        Rule<I, FriendAssignee>("FriendAssignee", 6, "友方指定 "),
        Rule<I, EnemyAssignee>("EnemyAssignee", 7, "敵方指定 "),
        Rule<I, FrontOfChars>("FrontOfChars", 11, "[{0}]中的首位"),
        Rule<I, BackOfChars>("BackOfChars", 12, "[{0}]中的末位"),
        Rule<I, IndexOfChars>("IndexOfChars", 13, "[{0}]中的倒數第{1}+1位|[{0}]中的第{1}+1位"),
        Rule<I, RandomOfChars>("RandomOfChars", 14, "[{0}]中的隨機一位"),
        Rule<I, FieldMinChar>("FieldMinChar", 21, "[{0}]之中_{1}_最小的人"),
        Rule<I, FieldMaxChar>("FieldMaxChar", 22, "[{0}]之中_{1}_最大的人"),
    };
    static constexpr KindTable table{"ISingleCharacter", "BattleModel.", rows};
    return table;
}

}  // namespace BattleModel
