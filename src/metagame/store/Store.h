#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterStore(Engine::Registry& registry);
