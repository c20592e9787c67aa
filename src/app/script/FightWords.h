#pragma once

#include <climits>

#include "async/executors/Routine.h"

namespace Tavrin::Omber {

class Script;

// By the stones that the board search would erase, until it is won, the notice says that it is lost, or it is the
// player's turn again after so many.
Tessel::Routine FightByTouch(Script& script, int turns = INT_MAX);

// A fight from its beginning, or from wherever it is by now, to its end.
void AddFightWords(Script& script);

}  // namespace Tavrin::Omber
