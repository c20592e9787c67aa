#pragma once

#include <deque>
#include <memory>
#include <span>
#include <string>

#include "battle/model/core/IBattleCharacter.h"

namespace BattleModel {

class IBattleManager;
struct BattleAction;
struct Transition;

// Raised by power buffs while a skill unit is cast.
struct SkillPowerModifier {
    int ExtraPower = 0;
    int ExtraPowerPercent = 0;
};

// Raised by buffs for the one effect being computed.
struct SkillEffectModifier {
    int BonusEffect = 0;
    int BonusEffectPercent = 0;

    float ModifyEffectValue(float value) const {
        return (static_cast<float>(BonusEffectPercent) + 100) * value / 100 + static_cast<float>(BonusEffect);
    }
};

// The evaluation context: what every rule may ask about the battle, and where buffs leave the work they want done.
// The battle manager owns the one of its battle. Pointers are valid during the call that hands them out.
struct ModelStatL0 {
    IBattleManager* BattleManager = nullptr;
    IBuff* TriggerredBuff = nullptr;
    BattleTurn CurrentTurn = BattleTurn::None;
    std::deque<ResultPtr<TransitionResult>> TransitionResultsFromBuff;
    std::deque<std::unique_ptr<Transition>> CascadeTransitionsFromBuff;
    std::deque<std::unique_ptr<BattleAction>> InternalActionFromBuff;

    ModelStatL0();
    ~ModelStatL0();
};

struct ModelStatL2 : ModelStatL0 {
    IBattleCharacter* Caster = nullptr;
    std::string SkillsetId;
    IBattleCharacter* SpecifiedTarget = nullptr;
    int SpecifiedTargetIndex = 0;
    IBuff* SpecifiedBuff = nullptr;
    SkillProperty EffectTag = SkillProperty::None;
    std::span<IBattleCharacter* const> SkillEffectTargets;
    SkillEffectModifier* FinalEffectModifier = nullptr;  // only while an effect is being evaluated
    SkillPowerModifier* SkillPowerModifer = nullptr;     // only while a skill unit is cast
};

// Sets a field of the context, or any other value, until the end of the scope.
template <class T>
class Scoped {
public:
    template <class U>
    Scoped(T& field, U&& value) : _field(field), _before(std::exchange(field, T(std::forward<U>(value)))) {}
    Scoped(const Scoped&) = delete;
    Scoped& operator=(const Scoped&) = delete;
    ~Scoped() { _field = std::move(_before); }

private:
    T& _field;
    T _before;
};
template <class T, class U>
Scoped(T&, U&&) -> Scoped<T>;

}  // namespace BattleModel
