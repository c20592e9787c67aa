#pragma once

namespace Engine {
class Registry;
}

// What stands on the pages with the guild's people.
void RegisterGuildMembers(Engine::Registry& registry);
