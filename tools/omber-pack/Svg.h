#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace Pack {

struct Size {
    int width, height;
};

// The size that the drawing gives itself.
Size SizeOf(std::string_view svg);

// Shows another part of the drawing: replaces its first view box.
std::string WithViewBox(std::string svg, std::string_view viewBox);

// Draws it as a PNG, with rules of a stylesheet on top.
void Bake(std::string_view svg, std::string_view stylesheet, Size size, const std::filesystem::path& png);

}  // namespace Pack
