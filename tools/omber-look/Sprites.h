#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <vector>

namespace Look {

// The baked sprites whose names hold one of these words; without words, all.
std::vector<std::string> FindSprites(const std::filesystem::path& baked, std::span<const std::string> words);
// The same of the bodies that move.
std::vector<std::string> FindRigs(const std::filesystem::path& baked, std::span<const std::string> words);

// Prints each sprite with the size of its body and how it can be stretched, and each body with its animations.
void PrintSprites(std::span<const std::string> sprites, std::span<const std::string> rigs);

// Lays the sprites out with their names on a screen that is as large as they need.
void ShowSprites(std::span<const std::string> sprites);

}  // namespace Look
