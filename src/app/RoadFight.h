#pragma once

#include <climits>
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

class Script;

// By the stones that the board search would erase, until it is won, the notice says that it is lost, or it is the
// player's turn again after so many.
Tessel::Routine FightByTouch(Script& script, int turns = INT_MAX);

// A fight from its beginning, or from wherever it is by now, to its end.
void AddFightWords(Script& script);

}  // namespace Tavrin::Omber
