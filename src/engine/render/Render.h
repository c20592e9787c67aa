#pragma once

namespace Engine {

class Assets;
class Registry;

// The components of this folder.
void RegisterRender(Registry& registry);

// Its assets, by name. A sprite or texture "name" is the picture art/<name>.pixels (baked), .png or .jpg, with the
// sprite's measures in art/<name>.json if it has any; a rig is art/rigs/<name>.json with its sheets, a material
// art/<name>.material.json.
void AddRenderLoaders(Assets& assets);

}  // namespace Engine
