#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterAccount(Engine::Registry& registry);
