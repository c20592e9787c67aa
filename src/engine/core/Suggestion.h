#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// For messages about names that people write: `; did you mean "color"?`, or nothing when none of the known ones is
// near.
std::string Suggest(std::string_view name, const std::vector<std::string_view>& known);

}  // namespace Engine
