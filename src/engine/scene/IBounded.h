#pragma once

#include "engine/math/Rect.h"

namespace Engine {

// A component that takes up room in the world, as renderers do.
class IBounded {
public:
    virtual ~IBounded() = default;
    // In the world; without size when there is nothing.
    virtual Box3 Bounds() const = 0;
};

}  // namespace Engine
