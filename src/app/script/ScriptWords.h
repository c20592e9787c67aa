#pragma once

#include "engine/math/Vector.h"

namespace Tavrin::Omber {

class Script;

// What AddCommonWords is made of.
void AddTouchWords(Script& script);   // a finger and the keyboard
void AddSightWords(Script& script);   // a patient eye
void AddPlayerWords(Script& script);  // somebody who finds a way by himself

// A finger that rests there for so long.
Tessel::Routine Hold(Script& script, Engine::Vector2 point, float seconds = 0);

}  // namespace Tavrin::Omber
