#pragma once

#include "engine/render/Texture.h"

namespace Look {

// A part of a picture; what lies outside is clear.
Engine::Pixels Cut(const Engine::Pixels& picture, const Engine::PixelArea& part);

// Two pictures next to each other, the second in the height of the first.
Engine::Pixels SideBySide(const Engine::Pixels& picture, const Engine::Pixels& wanted);

}  // namespace Look
