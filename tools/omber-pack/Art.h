#pragma once

#include <filesystem>
#include <string_view>

#include "omber-pack/Jobs.h"

namespace Pack {

// The faces that characters have beside their plain one, for talks.
inline constexpr std::string_view kMoods[] = {"happy", "hurt", "shut"};
// What is painted of them. Looks beyond the last rank are coats, in which a hero has other skills.
inline constexpr int kFirstLook = 3, kLastRank = 5, kLastLook = 6;

// Everything that is drawn: the parts of the interface, the pictures of places, the characters and their movements.
void AddArt(Jobs& jobs, const std::filesystem::path& content);

}  // namespace Pack
