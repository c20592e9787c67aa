#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterHeroes(Engine::Registry& registry);
