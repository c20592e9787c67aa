#pragma once

#include "async/executors/Routine.h"

namespace Engine {
class App;
class SceneObject;
}  // namespace Engine

namespace Tavrin::Omber {

// The page on which panels come and go, and all that may lie over them.
Tessel::Routine RunPanelsPage(Engine::App& app, Engine::SceneObject& page);

}  // namespace Tavrin::Omber
