#include "engine/render/SpriteRenderer.h"

#include "engine/scene/Transform.h"

namespace Engine {

void SpriteRenderer::Fields(FieldVisitor& v) {
    Renderer::Fields(v);
    v("sprite", sprite);
    v("color", color);
}

Box3 SpriteRenderer::Bounds() const {
    if (!sprite) return {Transform().Position(), {}};
    const Rect area = sprite->Bounds();
    return BoundsInWorld(Transform().LocalToWorld(), area.Min(), area.Max());
}

void SpriteRenderer::Draw(DrawContext& context) {
    if (!sprite) return;
    Surface surface = CurrentSurface();
    surface.tint = surface.tint * color;
    if (!surface.texture) surface.texture = sprite->texture;
    const Mesh mesh = sprite->Outline();
    DrawTriangles(context, Transform().LocalToWorld(), mesh.vertices, mesh.indices, surface);
}

}  // namespace Engine
