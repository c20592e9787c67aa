#pragma once

namespace Engine {

class Assets;
class Registry;

// The components of this folder.
void RegisterAnimation(Registry& registry);

// Its assets: the clip "name" is the file animations/<name>.clip.json, and so on with .animator.json for the states of
// an animator and .graph.json for a behaviour graph.
void AddAnimationLoaders(Assets& assets);

}  // namespace Engine
