#pragma once

#include "async/executors/Routine.h"

namespace Engine {
class App;
class SceneObject;
}  // namespace Engine

namespace Tavrin::Omber {

// All that is said in the first quest, tap by tap, again and again.
Tessel::Routine RunTalkPage(Engine::App& app, Engine::SceneObject& page);

}  // namespace Tavrin::Omber
