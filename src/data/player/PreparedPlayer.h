#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/player/PlayerState.h"

namespace Tavrin::Omber {

class GameData;
struct HeroData;

// What a hero has who has come this far: the skill set of the rank, and from the third star on those with a coat of
// their own.
std::vector<std::string> SkillSetsAt(const HeroData& hero, int rank);

// Players who are written by hand leave out what follows from the rest: this fills it in.
void CompletePlayer(const GameData& data, PlayerState& state);

// The state in a file of such a player: content/server/players/
PlayerState ReadPreparedPlayer(const GameData& data, std::string_view json);

}  // namespace Tavrin::Omber
