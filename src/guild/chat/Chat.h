#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterGuildChat(Engine::Registry& registry);
