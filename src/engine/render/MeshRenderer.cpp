/*
 * Looks up the MeshFilter on the same object at each call, and from its mesh works out the box in
 * the world and draws the triangles; without a filter nothing is drawn.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/scene/Transform.h"

namespace Engine {

void MeshFilter::Fields(FieldVisitor& v) {
    v("vertices", mesh.vertices);
    v("triangles", mesh.indices);
    v("texture", texture);
}

Box3 MeshRenderer::Bounds() const {
    const auto* filter = Get<MeshFilter>();
    // An empty mesh has no first vertex to start from, so it counts as a box without size at the
    // object's position.
    if (!filter || filter->mesh.vertices.empty()) return {Transform().Position(), {}};
    Vector3 min = filter->mesh.vertices.front().position, max = min;
    for (const Vertex& vertex : filter->mesh.vertices) {
        const Vector3& p = vertex.position;
        min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
    }
    return BoundsInWorld(Transform().LocalToWorld(), min, max);
}

void MeshRenderer::Draw(DrawContext& context) {
    const auto* filter = Get<MeshFilter>();
    if (!filter) return;
    Surface surface = CurrentSurface();
    if (!surface.texture) surface.texture = filter->texture;
    DrawTriangles(context, Transform().LocalToWorld(), filter->mesh.vertices, filter->mesh.indices, surface);
}

}  // namespace Engine
