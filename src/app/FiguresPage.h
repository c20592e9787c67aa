#pragma once

#include "async/executors/Routine.h"

namespace Engine {
class App;
class SceneObject;
}  // namespace Engine

namespace Tavrin::Omber {

// Heroes and items as all pages show them: "pages/figures". A touched hero is taken, and a touched item tells more.
Tessel::Routine RunFiguresPage(Engine::App& app, Engine::SceneObject& page);

// A hero's large picture: "pages/hero_figure". Its arrows lead to the others, whom the player doesn't all have.
Tessel::Routine RunHeroFigurePage(Engine::App& app, Engine::SceneObject& page);

}  // namespace Tavrin::Omber
