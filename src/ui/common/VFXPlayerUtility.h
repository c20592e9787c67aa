#pragma once

#include <memory>
#include <vector>

#include "ui/common/IVFXPlayer.h"

namespace Engine {
class SceneObject;
}

namespace VFXPlayerUtility {

using Players = std::vector<std::shared_ptr<IVFXPlayer>>;

// One for each piece of an effect that can be played, at its beginning.
Players FindVFXOn(Engine::SceneObject& object);
void Sample(const Players& players, float time);
void SetEnabled(const Players& players, bool flag);
// Whether particles are being sent out.
bool IsEnabled(const Players& players);

}  // namespace VFXPlayerUtility
