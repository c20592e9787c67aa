#pragma once

#include <filesystem>
#include <string_view>

namespace Look {

// Prints what the objects of a template may hold: each component class with its members, their types and defaults, and
// what can be called on it. With a name, only that class.
void PrintClasses(std::string_view only);

// Prints each sprite of the baked art, with the size of its body and how it can be stretched.
void PrintSprites(const std::filesystem::path& baked);

}  // namespace Look
