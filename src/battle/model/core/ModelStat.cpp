#include "battle/model/core/ModelStat.h"

#include "battle/model/buffs/Transitions.h"
#include "battle/model/core/BattleActions.h"

namespace BattleModel {

ModelStatL0::ModelStatL0() = default;
ModelStatL0::~ModelStatL0() = default;

}  // namespace BattleModel
