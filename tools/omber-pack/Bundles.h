#pragma once

#include <filesystem>
#include <iosfwd>

namespace Pack {

// Puts what the game loads into bundles, AssetBundles/*.ab, with their manifest and the lists that servers and the game
// read. Only what has changed is made anew. Each reference that leads nowhere is named with its file and line; answers
// how many there are.
int PackBundles(const std::filesystem::path& content, const std::filesystem::path& output, std::ostream& report);

}  // namespace Pack
