#pragma once

#include "async/executors/Routine.h"

namespace Engine {
class App;
class SceneObject;
}  // namespace Engine

namespace Tavrin::Omber {

// The page that shows every widget: its settings do what they say.
Tessel::Routine RunWidgetsPage(Engine::App& app, Engine::SceneObject& page);

}  // namespace Tavrin::Omber
