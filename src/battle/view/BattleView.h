#pragma once

namespace Engine {
class Registry;
}

// The components of this folder.
void RegisterBattleView(Engine::Registry& registry);
