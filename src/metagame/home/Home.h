#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterHome(Engine::Registry& registry);
