#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterPublisher(Engine::Registry& registry);
