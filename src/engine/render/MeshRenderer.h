#pragma once

#include "engine/render/Renderer.h"

namespace Engine {

// Triangles that belong to one object, and may be rewritten while it runs.
class MeshFilter : public Component {
public:
    void Fields(FieldVisitor& v) override;

    Engine::Mesh mesh;
    // The picture that the coordinates belong to, when it comes with the mesh. A material's own goes before it.
    AssetRef<Texture> texture;
};

// Draws the mesh of the filter on its object.
class MeshRenderer : public Renderer {
public:
    Box3 Bounds() const override;
    void Draw(DrawContext& context) override;
};

}  // namespace Engine
