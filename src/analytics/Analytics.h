#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterAnalytics(Engine::Registry& registry);
