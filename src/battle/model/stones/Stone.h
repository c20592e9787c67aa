#pragma once

#include <memory>

#include "battle/model/core/StoneType.h"

namespace BattleModel {

// The mark that a stone carries, ordered by strength.
enum class Effect : std::int32_t {
    Normal = 0,
    Strengthen = 1,
    Weaken = 2,
    Curse = 3,
    Frozen = 4,
    Petrified = 5,
    Tomb = 6,   // the battler of this colour has fallen
    Erase = 7,  // only within an erase of listed cells
};

const EnumTable& NamesOf(Effect);

// One stone. Board, change results and view share it.
class Stone {
public:
    static constexpr int StoneTypeCount = 3;
    static constexpr int StoneEffectTypeCount = 8;

    Stone() = default;
    Stone(BattleModel::StoneType type, Effect effect) : _stoneType(type), _attachedEffect(effect) {}

    void Fields(FieldVisitor& v) {
        v("StoneType", _stoneType);
        v("AttachedEffect", _attachedEffect);
    }

    BattleModel::StoneType StoneType() const { return _stoneType; }
    void SetStoneType(BattleModel::StoneType type) { _stoneType = type; }
    Effect AttachedEffect() const { return _attachedEffect; }

    // A stronger effect replaces a weaker one; Normal clears all but a tomb. Answers whether the stone changed.
    bool AttachEffect(Effect effect);
    bool Purify() { return AttachEffect(Effect::Normal); }
    // Even a tomb.
    void RemoveEffect() { _attachedEffect = Effect::Normal; }

private:
    BattleModel::StoneType _stoneType = BattleModel::StoneType::Black;
    Effect _attachedEffect = Effect::Normal;
};

using StonePtr = std::shared_ptr<Stone>;

}  // namespace BattleModel
