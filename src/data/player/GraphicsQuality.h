#pragma once

#include <cstdint>

#include "engine/data/Fields.h"

namespace Tavrin::Omber {

// How finely the game is drawn, as the player has chosen.
enum class GraphicsQuality : std::int32_t { Low = 0, Mid = 1, High = 2 };
const Engine::EnumTable& NamesOf(GraphicsQuality);

}  // namespace Tavrin::Omber
