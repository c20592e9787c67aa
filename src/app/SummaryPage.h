#pragma once

#include "async/executors/Routine.h"

namespace Engine {
class App;
class SceneObject;
}  // namespace Engine

namespace Tavrin::Omber {

// What a quest has brought, to a team that has done well: "pages/summary".
Tessel::Routine RunSummaryPage(Engine::App& app, Engine::SceneObject& page);

}  // namespace Tavrin::Omber
