#pragma once

#include <cstdint>

#include "engine/data/Fields.h"

namespace BattleModel {

using namespace Engine;

// A stone's colour, as one bit of a mask.
enum class StoneType : std::int32_t { None = 0, Gold = 1, Black = 2, White = 4 };

const EnumTable& NamesOf(StoneType);

// Gold 0, Black 1, White 2: the index under which colours are counted and drawn.
constexpr int IndexOfColor(StoneType type) { return static_cast<std::int32_t>(type) >> 1; }
constexpr StoneType ColorOfIndex(int index) { return static_cast<StoneType>(1 << index); }

}  // namespace BattleModel
