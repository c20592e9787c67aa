#pragma once

#include <string>

namespace Engine {
class Assets;
class SceneObject;
}  // namespace Engine

// Shows a skill to whoever writes it: a body casts it on targets that bear it patiently, again and again, beginning in
// the next frame.
//
// The stage is an object in the scene with a child "Caster", where he stands, and children "Target", which have a body
// below "Rig/skeleton"; it may hold a camera, which shakes, and a sprite "Mask" that darkens what is behind. An enemy
// casts from the other side. Effects are templates of the project, "effects/NAME". Throws when the body has no such
// skill.
void Rehearse(Engine::SceneObject& stage, const Engine::SceneObject& body, const std::string& skill, bool isEnemy,
              Engine::Assets& assets);
