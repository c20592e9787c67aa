#pragma once

#include <functional>

#include "async/executors/Routine.h"

namespace Engine {
class App;
}
namespace GamePlay {
class BattleManagerView;
}

namespace Tavrin::Omber {

class RoadStage;

// Fights the battle of a piece of road, wave after wave, until it is won or lost: the stage's data tell which. Without
// a board on the screen it plays by itself. Whoever looks on is shown each wave's battle before it begins.
Tessel::Routine Fight(Engine::App& app, RoadStage& stage,
                      std::function<void(GamePlay::BattleManagerView&)> lookOn = {});

// Fights, and leaves the program a moment after the end.
Tessel::Routine FightOnly(Engine::App& app, RoadStage& stage);

}  // namespace Tavrin::Omber
