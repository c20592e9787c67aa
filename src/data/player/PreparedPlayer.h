#pragma once

#include <string_view>

#include "data/player/PlayerState.h"

namespace Tavrin::Omber {

class GameData;

// Players who are written by hand leave out what follows from the rest: this fills it in.
void CompletePlayer(const GameData& data, PlayerState& state);

// The state in a file of such a player: content/server/players/
PlayerState ReadPreparedPlayer(const GameData& data, std::string_view json);

}  // namespace Tavrin::Omber
