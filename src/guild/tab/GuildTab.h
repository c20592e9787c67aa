#pragma once

namespace Engine {
class Registry;
}

// The place of the guild's pages, its home, and the guilds that one can choose from.
void RegisterGuildTab(Engine::Registry& registry);
