/*
 * Adds the audio collector and the enemy action judge container to the registry that it is given.
 */
#include "assets/Classes.h"

#include "assets/records/AudioCollector.h"
#include "assets/records/EnemyActionJudge.h"
#include "engine/scene/ClassInfo.h"

namespace Tavrin::Omber {

void RegisterAssets(Engine::Registry& registry) {
    registry.Add<AudioCollector>();
    registry.Add<EnemyActionJudgeContainer>();
}

}  // namespace Tavrin::Omber
