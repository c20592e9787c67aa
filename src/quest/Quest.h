#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterQuest(Engine::Registry& registry);
