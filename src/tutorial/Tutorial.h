#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterTutorial(Engine::Registry& registry);
