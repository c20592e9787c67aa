/*
 * Holds what battlers of different kinds share: health, armour, power, skill lookup, buffs and
 * death. A transition comes in through a Receive method, changes the running state in _now, and
 * goes back as a result object that tells the view what really changed. Damage meets armour first
 * and health second. Falling to zero health doesn't kill by itself: CheckWillDie() marks the
 * battler as dying, and Die() finishes it. Buffs act through the battle manager, so triggering,
 * adding and removing them needs one to be set.
 */
#include "battle/model/core/BattleCharacter.h"

#include <algorithm>
#include <cmath>

#include "battle/model/buffs/Buff.h"
#include "battle/model/core/AssistantSkill.h"
#include "battle/model/core/IBattleManager.h"
#include "engine/core/Error.h"
#include "engine/math/Vector.h"

namespace BattleModel {
namespace {

int Percent(int value, int capacity) {
    // The product is made in 64 bits so that large values can't overflow. The division cuts off: 1
    // of 300 reads as 0 percent and 299 of 300 as 99, so a living battler can show 0.
    return capacity == 0 ? 0 : static_cast<int>(static_cast<std::int64_t>(value) * 100 / capacity);
}

// Begins the results of a changed state; word to the view that the battler's buffs may read differently ends them.
std::shared_ptr<TransitionResultList> ListOf(const Transition& transition, ResultPtr<TransitionResult> result) {
    auto list = std::make_shared<TransitionResultList>(transition.UniqueKey);
    // Room for the change and the closing refresh; drained health can add one more.
    list->Results.reserve(2);
    list->Results.push_back(std::move(result));
    return list;
}

}  // namespace

// A battler without an authored AI gets this one. GetNextAction() also copes with having none.
BattleCharacter::BattleCharacter() : _characterAI(SequenceEnemyAI()) {}
// Takes the authored members along, while the copy constructor of Running leaves the new battler
// without health, buffs, team or manager.
BattleCharacter::BattleCharacter(const BattleCharacter&) = default;
BattleCharacter::~BattleCharacter() = default;

// The names "hp" and "armor" stand for the capacities, not for the current values, which aren't
// visited.
void BattleCharacter::Fields(FieldVisitor& v) {
    v("power", _power);
    v("hp", _bloodCapacity);
    v("armor", _armorCapacity);
    v("passiveBuffs", _passiveBuff);
    v("ai", _characterAI);
    v("skillSets", _skillsetTable);
    v("skills", _skills);
    v("reviveCount", _reviveCount);
    v("stoneType", _stoneType);
    v("assistantSkill", _assistantSkill);
    v("initialCoolDown", _initialCoolDown);
    v("defaultCoolDown", _defaultCoolDown);
    v("rank", _masterRank);
}

void BattleCharacter::OnRestored() const {
    // Later clamps use the capacities as upper bounds above 0, so a negative one must not get
    // through. Zero is allowed, and for armour it means the same room as health, as
    // InitCharacter() sets it.
    if (_power < 0 || _bloodCapacity < 0 || _armorCapacity < 0 || _reviveCount < 0) {
        throw Exception("power, hp, armor and reviveCount can't be negative");
    }
}

void BattleCharacter::InitCharacter() {
    // A dummy reports itself as a PVE friend, hence the second test, which puts it on the ENEMY
    // side.
    _now.team = IsPVEFriend() && !IsDummy() ? BattleTeam::FRIEND : BattleTeam::ENEMY;
    // Only empty health is filled, so health that was set earlier, for example to a part of the
    // capacity, is kept.
    if (_now.blood == 0) _now.blood = _bloodCapacity;
    // This changes an authored member, so copies made afterwards have the widened armour capacity
    // too.
    if (_armorCapacity == 0) _armorCapacity = _bloodCapacity;
}

// Buffs are dropped straight from the list, without their RemoveFrom() and without triggers.
// Armour and power bonuses stay as they are.
void BattleCharacter::ResetCharacter() {
    _now.blood = _bloodCapacity;
    _now.state = State::NORMAL;
    _now.buffList.clear();
}

void BattleCharacter::InitialCharacterEffect() {
    _now.buffList.clear();
    // The bonuses go together with the buffs, so that nothing is left to raise FullPower().
    _now.powerBonus = _now.powerBonusRate = 0;
}

// ---- Values --------------------------------------------------------------------------------------------------------

void BattleCharacter::SetArmor(int value) { _now.armor = std::max(0, std::min(value, _armorCapacity)); }
int BattleCharacter::ArmorPercent() const { return Percent(_now.armor, _armorCapacity); }
int BattleCharacter::HpPercent() const { return Percent(_now.blood, _bloodCapacity); }

int BattleCharacter::FullPower() const {
    // The rate counts in percent on top of 100, and the flat bonus comes after it. Power 150 with
    // rate 25 and bonus 10 gives 150 * 125 = 18750, then 187.5 + 10 = 197.5, rounded down to 197.
    const auto raised = static_cast<std::int64_t>(_power) * (static_cast<std::int64_t>(_now.powerBonusRate) + 100);
    return ToInt(std::floor(static_cast<float>(raised) / 100 + static_cast<float>(_now.powerBonus)));
}

BattleTeam BattleCharacter::Team() const {
    // Before InitCharacter() there is no stored team, and the kind of battler decides.
    return _now.team.value_or(IsPVEFriend() ? BattleTeam::FRIEND : BattleTeam::ENEMY);
}

void BattleCharacter::RecalculatePower() {
    // The bonuses are built up from zero each time; otherwise a buff that adds to them would count
    // again at every recalculation. Without a manager no buff is triggered and both stay 0.
    _now.powerBonus = _now.powerBonusRate = 0;
    TriggerAllBuffs(BuffActiveTiming::OnCalculatePower, nullptr);
}

// ---- Skills --------------------------------------------------------------------------------------------------------

const IBattleSkill* BattleCharacter::GetSkill(std::string_view id) const {
    const auto found = _skills.find(id);
    return found == _skills.end() ? nullptr : &found->second;
}

SkillSet* BattleCharacter::GetSkillSet(std::string_view id) {
    const auto found = _skillsetTable.find(id);
    if (found == _skillsetTable.end()) return nullptr;
    // The map key is the authority for the ID, so it is written at each lookup. The returned
    // pointer leads into the map and stays valid as long as the entry does.
    found->second.ID = found->first;
    return &found->second;
}

std::vector<std::string> BattleCharacter::GetSkillsetIdList() const {
    std::vector<std::string> ids;
    for (const auto& [id, skillSet] : _skillsetTable) ids.push_back(id);
    return ids;
}

std::set<std::string> BattleCharacter::ReferencedSkillId() const {
    std::set<std::string> ids;
    // An id used by several skill sets ends up in the result once.
    for (const auto& [id, skillSet] : _skillsetTable) ids.merge(skillSet.ReferencedSkillId());
    return ids;
}

std::unique_ptr<EnemyActionJudgeResult> BattleCharacter::GetNextAction() {
    if (_characterAI) {
        // An AI that finds nothing to do returns null, and the choice falls through to chance.
        if (auto action = _characterAI->GetAction(*this)) return action;
    }
    auto action = std::make_unique<EnemyActionJudgeResult>();
    if (_now.manager && !_skillsetTable.empty()) {
        // The index counts skill sets in key order and must stay below their number. It comes from
        // the battle's shared generator, so an extra draw here would shift the numbers that later
        // users get.
        const int index = _now.manager->SharedRandom().Range(0, static_cast<int>(_skillsetTable.size()));
        action->SkillSetId = std::next(_skillsetTable.begin(), index)->first;
    }
    // The result is never null. Without a manager or skill sets, its SkillSetId is simply not
    // filled in.
    return action;
}

// ---- Health and armour ---------------------------------------------------------------------------------------------

int BattleCharacter::OnDefend(int power, bool isBreakArmor) {
    // Armour 100 against power 30 leaves 70 and lets nothing through. When broken it counts as 50:
    // power 30 leaves 20 of that, doubled to 40, while power 80 uses it up and lets 30 through.
    const int effective = isBreakArmor ? RoundToInt(static_cast<float>(_now.armor) * 0.5f) : _now.armor;
    const int through = power - effective;
    // Half of a broken armour doesn't count, so what survives counts double.
    SetArmor(through >= 0 ? 0 : isBreakArmor ? ToInt(-2.0 * through) : -through);
    return std::max(through, 0);
}

ResultPtr<TransitionResult> BattleCharacter::ReceiveDamageTransition(const DamageTransition& transition) {
    // Remembered before OnDefend() changes it, since the result reports the difference.
    const int armor = _now.armor;
    int power = std::max(0, transition.Power);
    if (!transition.IgnoreArmor) power = OnDefend(power, transition.BreakArmor);

    auto damage = std::make_shared<DamageTransitionResult>();
    damage->UniqueKey = transition.UniqueKey;
    damage->TargetCharacter = Self();
    damage->FinalDamage = power;
    // FinalDamage is what got past the armour; LifeChange can be smaller, as no more health is
    // lost than there was.
    damage->LifeChange = OnDamage(power);
    damage->FinalArmor = _now.armor;
    damage->ArmorChange = _now.armor - armor;
    damage->BreakArmor = transition.BreakArmor;
    auto list = ListOf(transition, damage);

    if (transition.DrainRate > 0 && transition.Sender) {
        HealTransition heal;
        // ArmorChange is zero or negative after a loss, so subtracting it adds the lost armour to
        // the lost health. With 30 health and 50 armour gone, a rate of 0.25 heals the sender by
        // 80 * 0.25 = 20.
        const double taken = static_cast<double>(damage->LifeChange) - damage->ArmorChange;
        heal.Power = ToInt(std::floor(static_cast<float>(taken) * transition.DrainRate));
        heal.Target = transition.Sender;
        list->AddTransitionResultIfNotNull(heal.Apply());
    }
    list->Results.push_back(std::make_shared<BuffRefreshTransitionResult>(Self(), false));
    return list;
}

void BattleCharacter::SetBloodCapacity(int value) {
    _bloodCapacity = std::max(0, value);
    // Health above a lowered capacity is cut down to it. A raised capacity doesn't heal.
    SetHealth(_now.blood);
}

int BattleCharacter::Heal(int value) {
    // No more than the missing health is gained.
    const int gain = std::min(value, _bloodCapacity - _now.blood);
    _now.blood += gain;
    return gain;
}

int BattleCharacter::OnDamage(int damageValue) {
    // Negative damage counts as none, and health stops at 0.
    const int loss = std::clamp(damageValue, 0, _now.blood);
    _now.blood -= loss;
    return loss;
}

ResultPtr<TransitionResult> BattleCharacter::ReceiveHealTransition(const HealTransition& transition) {
    auto heal = std::make_shared<HealTransitionResult>();
    heal->UniqueKey = transition.UniqueKey;
    heal->TargetCharacter = Self();
    heal->FinalHeal = transition.Power;
    heal->LifeChange = Heal(transition.Power);
    // At 90 of 100 health, a heal of 25 changes life by 10 and reports 15 as overheal.
    heal->Overheal = heal->FinalHeal - heal->LifeChange;
    auto list = ListOf(transition, std::move(heal));
    list->Results.push_back(std::make_shared<BuffRefreshTransitionResult>(Self(), false));
    return list;
}

// The sum is made in double, where two ints can't overflow. SetArmor() then limits it, and a
// negative value takes armour away.
void BattleCharacter::AddArmor(int value) { SetArmor(ToInt(static_cast<double>(_now.armor) + value)); }

ResultPtr<TransitionResult> BattleCharacter::ReceiveArmorTransition(const ArmorTransition& transition) {
    const int before = _now.armor;
    AddArmor(transition.Power);
    auto armor = std::make_shared<ArmorTransitionResult>();
    armor->UniqueKey = transition.UniqueKey;
    armor->Target = Self();
    armor->FinalArmor = _now.armor;
    // The change after the limits: at 90 of 100, a Power of 25 reports 10.
    armor->ArmorChange = _now.armor - before;
    auto list = ListOf(transition, std::move(armor));
    list->Results.push_back(std::make_shared<BuffRefreshTransitionResult>(Self(), false));
    return list;
}

ResultPtr<ModifyCdTransitionResult> BattleCharacter::ReceiveCdTransition(const ModifyCdTransition& transition) {
    auto result = std::make_shared<ModifyCdTransitionResult>();
    result->UniqueKey = transition.UniqueKey;
    result->TargetCharacter = Self();
    // The base ApplyCoolDown() changes nothing and gives 0; battlers with a cool-down override it.
    result->FinalCd = ApplyCoolDown(transition.DiffValue);
    return result;
}

// ---- Buffs ---------------------------------------------------------------------------------------------------------

std::shared_ptr<Buff> BattleCharacter::GetBuff(std::string_view buffId) const {
    // The first buff with the id wins, even a finished one that still waits for removal.
    for (const auto& buff : _now.buffList) {
        if (buff->ID() == buffId) return buff;
    }
    return nullptr;
}

bool BattleCharacter::HasBuffTag(BuffTag tag) const {
    // Finished buffs can stay in the list until the turn ends, but their tags no longer count.
    return std::ranges::any_of(_now.buffList, [&](const auto& buff) { return buff->HasTag(tag) && !buff->IsFinish(); });
}

int BattleCharacter::GetBuffRemainingTurn(std::string_view buffId) const {
    const auto buff = GetBuff(buffId);
    // A missing buff reads as 0, so the result alone doesn't tell whether the buff is there.
    return buff ? buff->Duration() : 0;
}

int BattleCharacter::GetBuffLevel(std::string_view buffId) const {
    const auto buff = GetBuff(buffId);
    return buff ? buff->Level() : 0;
}

void BattleCharacter::DetachBuff(const IBuff& buff) {
    // Looks for this very object, not for an equal id. A buff that isn't in the list is ignored.
    const auto found = std::ranges::find(_now.buffList, &buff, [](const auto& each) { return each.get(); });
    if (found != _now.buffList.end()) _now.buffList.erase(found);
}

void BattleCharacter::TriggerAllBuffs(BuffActiveTiming timing, IBuff* specifiedBuff) {
    if (!_now.manager) return;
    // Buffs fire in the order in which they were attached. The loop holds iterators into the list,
    // so a triggered buff must not attach or detach any.
    for (const auto& buff : _now.buffList) _now.manager->TriggerSingleBuff(timing, *buff, specifiedBuff);
}

ResultPtr<TransitionResult> BattleCharacter::TurnEndUpdate(BattleTurn turn) {
    // All durations go down before any buff is judged, and this happens for a fallen battler too,
    // though its finished buffs aren't removed here.
    for (const auto& buff : _now.buffList) {
        buff->ClearTriggerTimes();
        buff->ReduceDuration(turn);
    }
    if (!IsAlive() || _now.buffList.empty() || !_now.manager) return nullptr;

    auto result = std::make_shared<BuffRefreshTransitionResult>(Self(), false);
    result->Records.reserve(_now.buffList.size());
    // Runs backwards because removal shortens the list: taking out index 1 of three moves only the
    // entry at 2, which has been handled already.
    for (std::size_t i = _now.buffList.size(); i-- > 0;) {
        // The copied pointer keeps a removed buff alive for the trigger and the view record below.
        const auto buff = _now.buffList[i];
        const bool finished = buff->IsFinish();
        if (finished) {
            buff->RemoveFrom(*this, *_now.manager);
            // Comes after the removal, so the buffs that remain are the ones told about the
            // finished one.
            TriggerAllBuffs(BuffActiveTiming::OnBuffFinish, buff.get());
        }
        result->Records.push_back(
            buff->GetViewState(finished ? BuffTransitionType::Remove : BuffTransitionType::Refresh));
    }
    return result;
}

ResultPtr<BuffRefreshTransitionResult> BattleCharacter::ChangedBuff(std::string key, const Buff& changed,
                                                                    BuffTransitionType type) {
    auto result = std::make_shared<BuffRefreshTransitionResult>(std::move(key), Self(), changed.GetViewState(type));
    for (const auto& other : _now.buffList) {
        // Compared by address. After a removal the changed buff is already out of the list, and
        // its own record came from the reference.
        if (other.get() != &changed) result->Records.push_back(other->GetViewState(BuffTransitionType::Refresh));
    }
    return result;
}

ResultPtr<BuffRefreshTransitionResult> BattleCharacter::ReceiveAddBuffTransition(const AddBuffTransition& transition) {
    if (!_now.manager) return nullptr;
    const auto buff = transition.AddData.GetBuff();
    // A battler that is dying or dead accepts only buffs tagged to outlast death.
    if (!buff || (!IsAlive() && !buff->HasTag(BuffTag::NotRemoveWhenDie))) return nullptr;

    // Returns the buff that now stands on the battler: the new one itself, or an older one that
    // took it in as a stack. Comparing the two tells an add from a stack.
    const auto standing = buff->AppendTo(*this, transition.Sender, *_now.manager);
    const bool isNew = standing == buff;
    if (transition.WillTriggerAddOrStack) {
        // Triggers run before the records are made, so the view gets the state that they leave
        // behind.
        TriggerAllBuffs(isNew ? BuffActiveTiming::OnBuffAdd : BuffActiveTiming::OnBuffStack, standing.get());
    }
    return ChangedBuff(transition.UniqueKey, *standing, isNew ? BuffTransitionType::Add : BuffTransitionType::Stack);
}

ResultPtr<BuffRefreshTransitionResult> BattleCharacter::ReceiveRemoveBuffTransition(
    const RemoveBuffTransition& transition) {
    // Holding the pointer keeps the buff readable after its removal. Unlike the end of a turn,
    // this fires no OnBuffFinish.
    const auto buff = GetBuff(transition.RemoveBuffId);
    if (!buff || !_now.manager) return nullptr;
    buff->RemoveFrom(*this, *_now.manager);
    return ChangedBuff(transition.UniqueKey, *buff, BuffTransitionType::Remove);
}

ResultPtr<BuffRefreshTransitionResult> BattleCharacter::ClearAllBuffsExcept(BuffTag tag) {
    ResultPtr<BuffRefreshTransitionResult> result;
    if (!_now.manager) return result;
    // Backwards for the same reason as in TurnEndUpdate(): removals must not shift entries still
    // to be visited.
    for (std::size_t i = _now.buffList.size(); i-- > 0;) {
        const auto buff = _now.buffList[i];
        if (buff->HasTag(tag)) continue;
        buff->RemoveFrom(*this, *_now.manager);
        // Made at the first removal, so the caller gets null when nothing was cleared.
        if (!result) result = std::make_shared<BuffRefreshTransitionResult>(Self(), false);
        result->Records.push_back(buff->GetViewState(BuffTransitionType::Remove));
    }
    return result;
}

// ---- Life and death ------------------------------------------------------------------------------------------------

bool BattleCharacter::CheckWillDie() {
    // True only once for each fall: a dying battler no longer counts as alive, so a second call
    // returns false. An Undead buff holds it at zero health without dying.
    if (_now.blood > 0 || !IsAlive() || HasBuffTag(BuffTag::Undead)) return false;
    _now.state = State::DYING;
    return true;
}

void BattleCharacter::Die() {
    // Armour is lost on death, and Revive() doesn't bring it back.
    _now.armor = 0;
    _now.state = State::DEAD;
}

void BattleCharacter::Revive(float ratio) {
    _now.state = State::NORMAL;
    // The ratio is a share of full health, and SetHealth() keeps the outcome between 0 and the
    // capacity.
    SetHealth(ToInt(static_cast<float>(_bloodCapacity) * ratio));
}

ResultPtr<ReviveTransitionResult> BattleCharacter::ReceiveReviveTransition(const ReviveTransition& transition) {
    // Only reports the target here; kinds that can rise override this.
    auto result = std::make_shared<ReviveTransitionResult>();
    result->UniqueKey = transition.UniqueKey;
    result->Target = Self();
    return result;
}

}  // namespace BattleModel
