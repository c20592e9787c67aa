#include "battle/model/stones/Stone.h"

#include "engine/data/EnumNames.h"

namespace BattleModel {

ENUM_NAMES(Effect, Number, Normal, Strengthen, Weaken, Curse, Frozen, Petrified, Tomb, Erase)

bool Stone::AttachEffect(Effect effect) {
    if (effect == Effect::Normal) {
        if (_attachedEffect == Effect::Normal || _attachedEffect == Effect::Tomb) return false;
    } else if (effect <= _attachedEffect || (effect == Effect::Curse && _attachedEffect == Effect::Weaken) ||
               (effect == Effect::Petrified && _attachedEffect == Effect::Frozen)) {
        return false;
    }
    _attachedEffect = effect;
    return true;
}

}  // namespace BattleModel
