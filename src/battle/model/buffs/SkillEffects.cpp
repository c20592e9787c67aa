/*
 * Turns the effects of a skill into queued transitions for one target, without changing a battler
 * itself. Numeric effects work in three steps: Total finds the whole amount, DivideToMultiHit cuts
 * it up if there are hit rates, and PushHit queues one transition per hit. Subclasses replace the
 * steps in which they differ. The other effects fill their transitions straight from their own
 * fields.
 */
#include "battle/model/buffs/SkillEffects.h"

#include <algorithm>
#include <cmath>

#include "battle/model/buffs/Transitions.h"
#include "battle/model/core/IBattleManager.h"
#include "battle/model/core/ModelStat.h"
#include "battle/model/rules/Integers.h"
#include "battle/model/stones/StoneAction.h"
#include "engine/math/Vector.h"

namespace BattleModel {
namespace {

// A value, raised by the buffs that act on this effect.
int Modified(const ModelStatL2& data, float value) {
    // Without a modifier in the context the value is only converted to a whole number.
    return ToInt(data.FinalEffectModifier ? data.FinalEffectModifier->ModifyEffectValue(value) : value);
}

}  // namespace

// ---- What all share ------------------------------------------------------------------------------------------------

template <class T>
T& BaseSkillEffect::Push(const ModelStatL2& data, TransitionQueue& transitions) const {
    auto transition = std::make_unique<T>();
    T& made = *transition;
    // The index keeps the keys of several targets apart: "hit" for target 2 becomes "hit_2".
    made.UniqueKey = KeyString + "_" + std::to_string(data.SpecifiedTargetIndex);
    // The context holds plain pointers, while a transition shares ownership of its battlers.
    // shared_from_this needs a battler that a shared_ptr already owns.
    if (data.Caster) made.Sender = data.Caster->shared_from_this();
    if (data.SpecifiedTarget) made.Target = data.SpecifiedTarget->shared_from_this();
    // Moving the pointer leaves the object where it is, so the reference stays good for the caller
    // to fill in, even when the queue grows.
    transitions.push_back(std::move(transition));
    return made;
}

NumericSkillEffect::NumericSkillEffect() { _skillModifier.Parameter = SkillCasterPower(); }

void NumericSkillEffect::Fields(FieldVisitor& v) {
    BaseSkillEffect::Fields(v);
    v({"_skillModifier", SkillValue::Converter()}, _skillModifier);
    v("_multiHitRate", _multiHitRate);
}

void NumericSkillEffect::CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const {
    // Worked out once, before any hit is applied, so that all hits are shares of the same amount.
    const int total = Total(data);
    if (!IsMultiHit()) return PushHit(data, total, transitions);
    for (const int hit : DivideToMultiHit(total)) PushHit(data, hit, transitions);
}

int NumericSkillEffect::Total(const ModelStatL2& data) const { return Modified(data, Value(data)); }

std::vector<int> NumericSkillEffect::DivideToMultiHit(int total) const {
    if (!IsMultiHit()) return {total};
    std::vector<int> hits;
    std::int64_t rest = total;
    // Each hit but the last is rounded down, and the last takes the rest, so the hits add up to
    // the total. 10 at rates 0.25, 0.25, 0.5 gives 2, 2 and 6. The last rate is never read; it
    // only counts as a hit.
    for (std::size_t i = 0; i + 1 < _multiHitRate.size(); ++i) {
        hits.push_back(ToInt(std::floor(static_cast<float>(total) * _multiHitRate[i])));
        rest -= hits.back();
    }
    hits.push_back(static_cast<int>(rest));
    return hits;
}

// ---- Damage --------------------------------------------------------------------------------------------------------

void HpDamageSkillEffect::PushHit(const ModelStatL2& data, int hit, TransitionQueue& transitions) const {
    auto& damage = Push<DamageTransition>(data, transitions);
    // A hit does at least 1, even if its share rounds down to nothing. A total of 3 at rates 0.25,
    // 0.25, 0.5 is cut into 0, 0, 3 and queued as 1, 1, 3.
    damage.Power = std::max(1, hit);
    damage.IgnoreArmor = IgnoresArmor();
    damage.BreakArmor = BreaksArmor();
    damage.DrainRate = DrainRate();
}

void HpDamageDrainSkillEffect::Fields(FieldVisitor& v) {
    HpDamageSkillEffect::Fields(v);
    v("_drainRatio", _drainRatio);
}

int HpDamageRatioMaxSkillEffect::Total(const ModelStatL2& data) const {
    // Leaves out Modified, which is what keeps bonuses away. The context must have a target here:
    // 200 health at a value of 0.25 gives 50.
    return ToInt(static_cast<float>(GetHp(*data.SpecifiedTarget)) * Value(data));
}

int HpDamageRatioMaxSkillEffect::GetHp(const IBattleCharacter& target) const { return target.MaxHp(); }
// Health is read when the transitions are made, so damage still waiting in the queue doesn't lower
// it.
int HpDamageRatioCurrentSkillEffect::GetHp(const IBattleCharacter& target) const { return target.Hp(); }

// ---- Health and armour ---------------------------------------------------------------------------------------------

void HpHealSkillEffect::PushHit(const ModelStatL2& data, int hit, TransitionQueue& transitions) const {
    Push<HealTransition>(data, transitions).Power = std::max(1, hit);
}

void AmrGainSkillEffect::PushHit(const ModelStatL2& data, int hit, TransitionQueue& transitions) const {
    Push<ArmorTransition>(data, transitions).Power = std::max(1, hit);
}

int AmrReduceSkillEffect::Total(const ModelStatL2& data) const { return ToInt(Value(data)); }

void AmrReduceSkillEffect::PushHit(const ModelStatL2& data, int hit, TransitionQueue& transitions) const {
    // The sign turns a gain into a loss: a hit of 5 is queued as -5, and a hit of 0 as -1.
    Push<ArmorTransition>(data, transitions).Power = -std::max(1, hit);
}

int AmrReduceRatioSkillEffect::Total(const ModelStatL2& data) const {
    // Replaces only the amount; the inherited PushHit still makes it negative. 40 greatest armour
    // at a value of 0.5 queues -20.
    return ToInt(static_cast<float>(data.SpecifiedTarget->MaxArmor()) * Value(data));
}

// ---- The others ----------------------------------------------------------------------------------------------------

void ChangeCDSkillEffect::Fields(FieldVisitor& v) {
    BaseSkillEffect::Fields(v);
    v("_value", _value);
}

void ChangeCDSkillEffect::CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const {
    Push<ModifyCdTransition>(data, transitions).DiffValue = _value;
}

void AddBuffSkillEffect::Fields(FieldVisitor& v) {
    BaseSkillEffect::Fields(v);
    v("_buffData", _buffData);
}

void AddBuffSkillEffect::CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const {
    // One transition for each entry, in the order of the list. They all carry the same key, since
    // effect and target are the same.
    for (const AddBuffData& buff : _buffData) {
        auto& add = Push<AddBuffTransition>(data, transitions);
        add.AddData = buff;
        add.WillTriggerAddOrStack = true;
    }
}

void RemoveBuffSkillEffect::Fields(FieldVisitor& v) {
    BaseSkillEffect::Fields(v);
    v("_buffID", _buffID);
}

void RemoveBuffSkillEffect::CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const {
    Push<RemoveBuffTransition>(data, transitions).RemoveBuffId = _buffID;
}

void StoneActionSkillEffect::Fields(FieldVisitor& v) {
    BaseSkillEffect::Fields(v);
    v("_stoneAction", _stoneAction);
}

void StoneActionSkillEffect::CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const {
    // Made without Push, as it acts on a board: it has no sender or target, and its key has no
    // target index.
    auto transition = std::make_unique<StoneActionTransition>();
    transition->UniqueKey = KeyString;
    // The friends' board is taken whoever the caster is.
    transition->TargetStonePanel = data.BattleManager->GetStonePanel(BattleTurn::FriendTurn);
    transition->PreselectStoneAction = _stoneAction;
    transitions.push_back(std::move(transition));
}

void SummonEnemySkillEffect::Fields(FieldVisitor& v) {
    BaseSkillEffect::Fields(v);
    v("AssetName", AssetName);
}

void SummonEnemySkillEffect::CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const {
    auto& summon = Push<SummonTransition>(data, transitions);
    // The target set by Push is the slot to fill; the manager goes along because applying the
    // transition needs it to summon.
    summon.Manager = data.BattleManager;
    summon.AssetName = AssetName;
}

// ---- Their names ---------------------------------------------------------------------------------------------------

const KindTable& KindsOf(const BaseSkillEffect*) {
// The function's argument is never read; its type alone picks this table. The macro takes each
// name from the class itself, so renaming a class also changes its name here.
#define KIND(Effect) KindOf<BaseSkillEffect, Effect>(#Effect)
    static constexpr KindRow rows[] = {
        KIND(HpDamageSkillEffect),
        KIND(TrueDamageSkillEffect),
        KIND(HpDamageDrainSkillEffect),
        KIND(AmrBreakSkillEffect),
        KIND(AmrBreakDrainSkillEffect),
        KIND(HpDamageRatioMaxSkillEffect),
        KIND(HpDamageRatioCurrentSkillEffect),
        KIND(HpHealSkillEffect),
        KIND(AmrGainSkillEffect),
        KIND(AmrReduceSkillEffect),
        KIND(AmrReduceRatioSkillEffect),
        KIND(ChangeCDSkillEffect),
        KIND(AddBuffSkillEffect),
        KIND(RemoveBuffSkillEffect),
        KIND(StoneActionSkillEffect),
        KIND(SummonEnemySkillEffect),
    };
#undef KIND
    static constexpr KindTable table{"BaseSkillEffect", "BattleModel.", rows};
    return table;
}

}  // namespace BattleModel
