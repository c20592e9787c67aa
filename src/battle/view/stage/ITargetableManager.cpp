/*
 * Turns lists of battlers into lists of bodies of the same shape, so that indexes match on both
 * sides.
 */
#include "battle/view/stage/ITargetableManager.h"

std::vector<std::vector<Engine::Ref<ITargetable>>> ITargetableManager::AllTargetListsToView(
    const std::vector<std::vector<BattleModel::BattlerPtr>>& lists) const {
    std::vector<std::vector<Engine::Ref<ITargetable>>> all;
    for (const auto& list : lists) {
        auto& views = all.emplace_back();
        for (const BattleModel::BattlerPtr& battler : list) {
            // A null battler is not looked up, yet keeps its place.
            views.emplace_back(battler ? TargetableFromModel(*battler) : nullptr);
        }
    }
    return all;
}
