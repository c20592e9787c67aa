#pragma once

namespace Engine {
class Registry;
}

namespace Tavrin::Omber {

// The component classes that hold stored assets.
void RegisterAssets(Engine::Registry& registry);

}  // namespace Tavrin::Omber
