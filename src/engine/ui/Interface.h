#pragma once

namespace Engine {

class Registry;

// All classes of the interface, for templates.
void RegisterInterface(Registry& registry);

}  // namespace Engine
