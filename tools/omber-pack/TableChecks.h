#pragma once

#include <string>
#include <string_view>

#include "data/design/GameDataRaw.h"
#include "engine/core/FunctionRef.h"

namespace Pack {

// Hears of a problem in a row of a table, or in the table as a whole: kWholeTable.
inline constexpr std::size_t kWholeTable = static_cast<std::size_t>(-1);
using ProblemHandler = Engine::FunctionRef<void(const void* table, std::size_t row, const std::string& problem)>;

// A coat has a look and skills of its own, in each rank the same: h0012s6.
inline bool IsCoat(std::string_view skillSet) { return skillSet.size() == 7 && skillSet.ends_with("s6"); }

// Whether the rows fit together: every id that is named exists once, and nothing is missing that the game asks for.
void CheckTables(const Tavrin::Omber::GameDataRaw& data, ProblemHandler problem);

}  // namespace Pack
