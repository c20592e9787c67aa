#pragma once

namespace Engine {
class Registry;
}

// The component classes of panels, dialogs and loading views.
void RegisterShell(Engine::Registry& registry);
