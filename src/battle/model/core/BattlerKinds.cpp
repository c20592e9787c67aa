/*
 * Gives each kind of battler its own numbers for health, armour, revives and cool-down. Where an
 * override extends a BattleCharacter method, it calls that first and then sets its own counters.
 * Revive progress goes through the manager and comes back to Revive, which clears the count.
 * KindsOf lists the kinds by name.
 */
#include <algorithm>
#include <cmath>

#include "battle/model/core/AssistantSkill.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/IBattleManager.h"
#include "engine/math/Vector.h"

namespace BattleModel {

// ---- Friends -------------------------------------------------------------------------------------------------------

void FriendCharacter::InitCharacter() {
    BattleCharacter::InitCharacter();
    _currentReviveCount = 0;
}

void FriendCharacter::Init(const BattleHeroData& data, int, float bloodRatio, float armorRatio) {
    // Without override data the battler keeps the values he already has.
    if (!data.IsOverrideData) return;
    _bloodCapacity = std::max(0, data.Hp);
    _armorCapacity = std::max(0, data.Armor);
    _power = std::max(0, data.Atk);
    // Rounded down, where enemies round up: a capacity of 25 at ratio 0.5 gives 12 here and 13 for
    // an enemy.
    SetHealth(ToInt(std::floor(static_cast<float>(_bloodCapacity) * bloodRatio)));
    SetArmor(ToInt(std::floor(static_cast<float>(_armorCapacity) * armorRatio)));
    _reviveCount = data.Revive;
    _currentReviveCount = 0;
    _stoneType = data.Type;
}

void FriendCharacter::ResetCharacter() {
    BattleCharacter::ResetCharacter();
    _currentReviveCount = 0;
}

std::shared_ptr<BattleModel::AssistantSkill> FriendCharacter::AssistantSkill() {
    if (!_assistantSkill) return nullptr;
    _assistantSkill->SetSkillOwner(this);
    // Shares ownership with the battler but points at his skill, so whoever holds it keeps the
    // whole battler alive.
    return {Self(), _assistantSkill.Get()};
}

void FriendCharacter::Die() {
    BattleCharacter::Die();
    _currentReviveCount = 0;
}

void FriendCharacter::Revive(float ratio) {
    BattleCharacter::Revive(ratio);
    _currentReviveCount = 0;
}

ResultPtr<ReviveTransitionResult> FriendCharacter::ReceiveReviveTransition(const ReviveTransition& transition) {
    auto result = BattleCharacter::ReceiveReviveTransition(transition);
    _currentReviveCount += transition.RevivePower;
    // With 10 needed, 7 gathered and a power of 5, 12 is cut to 10 and the revive runs at once.
    // Revive clears the count, so the result then reports 0; without a manager it reports 10.
    if (_currentReviveCount >= _reviveCount) {
        _currentReviveCount = _reviveCount;
        result->IsReviveSuccess = true;
        if (Manager()) Manager()->BattleCharacterRevive(Self(), 0.5f, true);
    }
    result->FinalReviveCount = _currentReviveCount;
    return result;
}

// ---- Enemies -------------------------------------------------------------------------------------------------------

void EnemyCharacter::Init(const BattleHeroData& data, int level, float bloodRatio, float armorRatio) {
    // Level 1 gives a growth of 1, so the data is taken as it is; each further level multiplies by
    // LEVEL_RATIO once more.
    const double growth = std::pow(static_cast<double>(LEVEL_RATIO), level - 1);
    const auto grown = [&](int value) { return ToInt(std::ceil(std::max(0, value) * growth)); };
    SetState(State::NORMAL);
    _bloodCapacity = grown(data.Hp);
    _armorCapacity = grown(data.Armor);
    _power = grown(data.Atk);
    SetHealth(ToInt(std::ceil(static_cast<float>(_bloodCapacity) * bloodRatio)));
    SetArmor(ToInt(std::ceil(static_cast<float>(_armorCapacity) * armorRatio)));
}

void EnemyCharacter::ResetCharacter() {
    BattleCharacter::ResetCharacter();
    _currentCoolDown = _initialCoolDown;
}

void EnemyCharacter::InitialCharacterEffect() {
    BattleCharacter::InitialCharacterEffect();
    _currentCoolDown = _initialCoolDown;
}

int EnemyCharacter::ApplyCoolDown(int value) {
    // Added as double, so a huge value can't overflow int. The count stops at 0: 2 with -5 gives
    // 0.
    return _currentCoolDown = std::max(0, ToInt(static_cast<double>(_currentCoolDown) + value));
}

void EnemyCharacter::RestoreCoolDownAfterCast(const ConditionalSkillList& cast) {
    // A list with a cool-down below 1 has none of its own, and the default is used.
    _currentCoolDown = cast.CharacterCoolDown >= 1 ? cast.CharacterCoolDown : _defaultCoolDown;
}

// ---- Places --------------------------------------------------------------------------------------------------------

void DummyCharacter::Init(const BattleHeroData& data, int, float, float) {
    if (!data.IsOverrideData) return;
    // Capacities of 1 with no health or armour: the place is empty, yet a ratio to capacity
    // doesn't divide by zero.
    _bloodCapacity = _armorCapacity = 1;
    _power = data.Atk;
    SetHealth(0);
    SetArmor(0);
    _reviveCount = 0;
    _stoneType = data.Type;
}

// The argument isn't read; its type chooses the overload. A new kind needs a row here to be found
// by name.
const KindTable& KindsOf(const BattleCharacter*) {
#define KIND(Kind) KindOf<BattleCharacter, Kind>(#Kind)
    static constexpr KindRow rows[] = {KIND(FriendCharacter), KIND(EnemyCharacter), KIND(DummyCharacter),
                                       KIND(SummonSlot)};
#undef KIND
    static constexpr KindTable table{"BattleCharacter", "BattleModel.", rows};
    return table;
}

}  // namespace BattleModel
