#pragma once

namespace Engine {
class Registry;
}

namespace Tavrin::Omber {

// The game's component classes, which templates and scenes name. A line for each folder; the folder's own function
// names its classes.
void RegisterGame(Engine::Registry& classes);

}  // namespace Tavrin::Omber
