#pragma once

#include "async/monads/Monad.h"

// The player's settings, which open from his portrait.
namespace Tavrin::Omber {

struct Menu;

// Accepts whether the game has to begin anew. The menu outlives all of them.
Tessel::Routine ShowSettings(const Menu& menu, Tessel::IReturn<bool>& restarts);
// The same for the developers' console.
Tessel::Routine ShowDebugConsole(const Menu& menu, Tessel::IReturn<bool>& restarts);
// Asks for the player's name: for a new one, or by offering a name that is made up.
Tessel::Routine ShowPlayerName(const Menu& menu, bool useDefaultName, bool hideCancelButton);
// The same in his first lesson, which he can't leave. Whoever has a name already is offered that.
Tessel::Routine ShowFirstName(const Menu& menu);

}  // namespace Tavrin::Omber
