/*
 * Hands out an object's own copy of a stored record.
 */
#include "assets/records/EnemyActionJudge.h"

#include "engine/core/Log.h"

namespace Tavrin::Omber {

std::shared_ptr<EnemyActionJudge> EnemyActionJudgeContainer::GetJudge() {
    if (!Asset) {
        Engine::Log::Error("No AI model in " + Name() + ".");
        return nullptr;
    }
    // Copied once; later calls share it, and the asset's Model stays unchanged.
    if (!_model) _model = Asset->Model.Clone();
    return _model;
}

}  // namespace Tavrin::Omber
