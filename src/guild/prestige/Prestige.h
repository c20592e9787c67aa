#pragma once

namespace Engine {
class Registry;
}

void RegisterPrestige(Engine::Registry& registry);
