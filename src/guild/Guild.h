#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterGuild(Engine::Registry& registry);
