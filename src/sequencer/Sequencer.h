#pragma once

namespace Engine {
class Registry;
}

// The component classes of timelines.
void RegisterSequencer(Engine::Registry& registry);
