#pragma once

// What a skill does to each of its targets. An effect computes numbers and makes transitions; nothing changes before
// the battle manager applies them.

#include <memory>
#include <string>
#include <vector>

#include "battle/model/buffs/IBuff.h"
#include "battle/model/core/SkillValue.h"

namespace BattleModel {

class PreselectStoneAction;
struct Transition;

using TransitionQueue = std::vector<std::unique_ptr<Transition>>;

class BaseSkillEffect {
public:
    std::string KeyString;  // names the effect's step in the skill's sequence

    virtual ~BaseSkillEffect() = default;
    virtual void Fields(FieldVisitor& v) { v("_keyString", KeyString); }
    virtual SkillProperty Tag() const { return SkillProperty::None; }
    // For the context's specified target.
    virtual void CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const = 0;

protected:
    // Makes a transition from the caster to the context's target, and queues it.
    template <class T>
    T& Push(const ModelStatL2& data, TransitionQueue& transitions) const;
};

// An amount, dealt at once or in several hits.
class NumericSkillEffect : public BaseSkillEffect {
public:
    static constexpr float DamageCoefficient = 1.0f;
    static constexpr float BreakArmorCoefficient = 0.75f;
    static constexpr float ArmorCoefficient = 1.2f;
    static constexpr float HealCoefficient = 0.9f;

    NumericSkillEffect();  // worth the caster's power
    void Fields(FieldVisitor& v) override;
    void CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const override;

    virtual float Coefficient() const { return 1; }
    bool IsMultiHit() const { return !_multiHitRate.empty(); }
    // The last hit is what the others leave over.
    std::vector<int> DivideToMultiHit(int total) const;

    SkillValue _skillModifier;
    std::vector<float> _multiHitRate;  // the share of each hit

protected:
    // What all hits add up to: the value, raised by the buffs that act on this effect.
    virtual int Total(const ModelStatL2& data) const;
    virtual void PushHit(const ModelStatL2& data, int hit, TransitionQueue& transitions) const = 0;

    float Value(const ModelStatL2& data) const { return _skillModifier.Calculate(data, Coefficient()); }
};

class HpDamageSkillEffect : public NumericSkillEffect {
public:
    SkillProperty Tag() const override { return SkillProperty::Attack | SkillProperty::NormalDamage; }

protected:
    void PushHit(const ModelStatL2& data, int hit, TransitionQueue& transitions) const override;
    virtual bool IgnoresArmor() const { return false; }
    virtual bool BreaksArmor() const { return false; }
    virtual float DrainRate() const { return 0; }
};

class TrueDamageSkillEffect : public HpDamageSkillEffect {
protected:
    bool IgnoresArmor() const override { return true; }
};

class HpDamageDrainSkillEffect : public HpDamageSkillEffect {
public:
    float _drainRatio = 0;
    void Fields(FieldVisitor& v) override;

protected:
    float DrainRate() const override { return _drainRatio; }
};

class AmrBreakSkillEffect : public HpDamageSkillEffect {
public:
    SkillProperty Tag() const override { return SkillProperty::Attack | SkillProperty::BreakArmor; }
    float Coefficient() const override { return BreakArmorCoefficient; }

protected:
    bool BreaksArmor() const override { return true; }
};

class AmrBreakDrainSkillEffect : public HpDamageDrainSkillEffect {
public:
    SkillProperty Tag() const override { return SkillProperty::Attack | SkillProperty::BreakArmor; }
    float Coefficient() const override { return BreakArmorCoefficient; }

protected:
    bool BreaksArmor() const override { return true; }
};

// A share of the target's greatest health. Bonuses for effects don't raise it.
class HpDamageRatioMaxSkillEffect : public HpDamageSkillEffect {
protected:
    int Total(const ModelStatL2& data) const override;
    virtual int GetHp(const IBattleCharacter& target) const;
};

class HpDamageRatioCurrentSkillEffect : public HpDamageRatioMaxSkillEffect {
protected:
    int GetHp(const IBattleCharacter& target) const override;
};

class HpHealSkillEffect : public NumericSkillEffect {
public:
    SkillProperty Tag() const override { return SkillProperty::Defend | SkillProperty::Heal; }
    float Coefficient() const override { return HealCoefficient; }

protected:
    void PushHit(const ModelStatL2& data, int hit, TransitionQueue& transitions) const override;
};

class AmrGainSkillEffect : public NumericSkillEffect {
public:
    SkillProperty Tag() const override { return SkillProperty::Defend | SkillProperty::GainArmor; }
    float Coefficient() const override { return ArmorCoefficient; }

protected:
    void PushHit(const ModelStatL2& data, int hit, TransitionQueue& transitions) const override;
};

// Takes armour away. Bonuses for effects don't raise it.
class AmrReduceSkillEffect : public NumericSkillEffect {
public:
    SkillProperty Tag() const override { return SkillProperty::Special | SkillProperty::DismissArmor; }

protected:
    int Total(const ModelStatL2& data) const override;
    void PushHit(const ModelStatL2& data, int hit, TransitionQueue& transitions) const override;
};

// Takes a share of the target's greatest armour away.
class AmrReduceRatioSkillEffect : public AmrReduceSkillEffect {
protected:
    int Total(const ModelStatL2& data) const override;
};

class ChangeCDSkillEffect : public BaseSkillEffect {
public:
    std::int32_t _value = 1;

    void Fields(FieldVisitor& v) override;
    SkillProperty Tag() const override { return SkillProperty::Special | SkillProperty::ChangeCD; }
    void CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const override;
};

class AddBuffSkillEffect : public BaseSkillEffect {
public:
    std::vector<AddBuffData> _buffData;

    void Fields(FieldVisitor& v) override;
    SkillProperty Tag() const override { return SkillProperty::Special | SkillProperty::AddBuff; }
    void CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const override;
};

class RemoveBuffSkillEffect : public BaseSkillEffect {
public:
    std::string _buffID;

    void Fields(FieldVisitor& v) override;
    SkillProperty Tag() const override { return SkillProperty::Special | SkillProperty::RemoveBuff; }
    void CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const override;
};

// Changes the friends' board when its result is played.
class StoneActionSkillEffect : public BaseSkillEffect {
public:
    std::shared_ptr<PreselectStoneAction> _stoneAction;  // never changed after loading, so that copies may share it

    void Fields(FieldVisitor& v) override;
    SkillProperty Tag() const override { return SkillProperty::Special | SkillProperty::StoneAction; }
    void CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const override;
};

class SummonEnemySkillEffect : public BaseSkillEffect {
public:
    std::string AssetName;

    void Fields(FieldVisitor& v) override;
    SkillProperty Tag() const override { return SkillProperty::Special | SkillProperty::Summon; }
    void CreateTransitions(const ModelStatL2& data, TransitionQueue& transitions) const override;
};

const KindTable& KindsOf(const BaseSkillEffect*);

}  // namespace BattleModel
