#pragma once

namespace Engine {
class Registry;
}

// The component classes of the game's widgets, motions and effects.
void RegisterWidgets(Engine::Registry& registry);
