#pragma once

namespace Engine {
class Registry;
}

void RegisterGuildStore(Engine::Registry& registry);
