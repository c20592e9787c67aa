#pragma once

#include "sequencer/model/Enums.h"

// Ways from one value to another; t is how far one is, 0 to 1.
namespace Kyrra::KEasing {

// Throws for a number that no way has.
float Tween(float start, float end, float t, KEasingType type);
// Swings about zero and dies away.
float Punch(float amplitude, float t);

}  // namespace Kyrra::KEasing
