#pragma once

#include "engine/render/Texture.h"

namespace Engine {

// How much of a picture, from 0 to 1, differs visibly from another of the same size. What stands within two
// pixels is alike, so that edges may be drawn in their own way.
float ShareUnlike(const Pixels& picture, const Pixels& other);

}  // namespace Engine
