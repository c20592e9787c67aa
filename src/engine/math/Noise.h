#pragma once

namespace Engine {

// Smooth chance over the plane, in 0 to 1: the same at the same point, and exactly 0.5 at whole-number points.
float PerlinNoise(float x, float y);

}  // namespace Engine
