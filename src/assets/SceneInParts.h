#pragma once

#include <memory>
#include <string>

#include "async/monads/Monad.h"

namespace Engine {
class App;
class SceneLoad;
enum class SceneMode;
}  // namespace Engine

namespace Tavrin::Dunmore {

// Begins to load a scene once the templates that it is made of are there, over as many frames as that takes. Whoever
// keeps the load keeps them.
Tessel::MonadPtr<std::shared_ptr<Engine::SceneLoad>> LoadSceneInParts(Engine::App& app, std::string scene,
                                                                      Engine::SceneMode mode);

}  // namespace Tavrin::Dunmore
