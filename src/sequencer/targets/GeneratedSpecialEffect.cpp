#include "sequencer/targets/GeneratedSpecialEffect.h"

#include "engine/render/Rig.h"

namespace Kyrra {

std::unique_ptr<IGeneratedSpecialEffect> GeneratedSpecialEffect::CreateInterface(Transform& owner) {
    if (owner.Get<SkeletonRenderer>()) return std::make_unique<GeneratedRigEffect>(owner);
    return std::make_unique<NormalGeneratedSpecialEffect>(owner);
}

}  // namespace Kyrra
