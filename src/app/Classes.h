#pragma once

namespace Engine {
class App;
class Registry;
}  // namespace Engine

namespace Tavrin::Omber {

// The game's component classes, which templates and scenes name. A line for each folder; the folder's own function
// names its classes.
void RegisterGame(Engine::Registry& classes);
// What loads the game's own kinds of assets. After the project was opened.
void AddGameLoaders(Engine::App& app);

}  // namespace Tavrin::Omber
