#pragma once

namespace Engine {

class Registry;

// The components of this folder, so that data may name them.
void RegisterText(Registry& registry);

}  // namespace Engine
