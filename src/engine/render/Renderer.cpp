#include "engine/render/Renderer.h"

#include "engine/render/Camera.h"
#include "engine/render/Painter.h"
#include "engine/render/PictureLoads.h"

namespace Engine {

void Visual::Fields(FieldVisitor& v) {
    v("sortingLayer", _sortingLayer);
    v("sortingOrder", _sortingOrder);
}

bool Visual::IsMeantFor(const Camera& camera) const { return camera.Sees(Object().Layer()); }

void Renderer::Fields(FieldVisitor& v) {
    Visual::Fields(v);
    v("material", _material);
}

Engine::Material& Renderer::Material() {
    if (!_ownsMaterial) {
        auto own = _material ? std::make_unique<Engine::Material>(*_material) : std::make_unique<Engine::Material>();
        _material = AssetRef<Engine::Material>(std::move(own));
        _ownsMaterial = true;
    }
    return *_material;
}

void Renderer::SetSharedMaterial(AssetRef<Engine::Material> material) {
    _material = std::move(material);
    _ownsMaterial = false;
}

Matrix Straightened(const Matrix& toScreen, std::span<const Vertex> vertices) {
    const auto& m = toScreen.m;
    if (vertices.empty() || (m[3][0] == 0 && m[3][1] == 0 && m[3][2] == 0)) return toScreen;
    Vector2 min = vertices.front().position.XY(), max = min;
    for (const Vertex& vertex : vertices) {
        const Vector3& p = vertex.position;
        if (p.z != 0) return toScreen;
        min = {std::min(min.x, p.x), std::min(min.y, p.y)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y)};
    }
    if (min.x == max.x || min.y == max.y) return toScreen;
    const Vector2 a = toScreen.Point(min).XY(), b = toScreen.Point({min.x, max.y}).XY(), c = toScreen.Point(max).XY(),
                  d = toScreen.Point({max.x, min.y}).XY();
    constexpr float kShare = 0.02f;  // of the size
    const float allowed = kShare * std::max({std::abs(c.x - a.x), std::abs(c.y - a.y)});
    const auto apart = [&](float one, float other) { return !(std::abs(one - other) <= allowed); };
    if (apart(a.x, b.x) || apart(c.x, d.x) || apart(b.y, c.y) || apart(a.y, d.y)) return toScreen;
    const Vector2 from{(a.x + b.x) / 2, (a.y + d.y) / 2}, to{(c.x + d.x) / 2, (b.y + c.y) / 2};
    const Vector2 scale{(to.x - from.x) / (max.x - min.x), (to.y - from.y) / (max.y - min.y)};
    return {{{scale.x, 0, 0, from.x - min.x * scale.x}, {0, scale.y, 0, from.y - min.y * scale.y}, {}, {0, 0, 0, 1}}};
}

void DrawTriangles(DrawContext& context, const Matrix& toWorld, std::span<const Vertex> vertices,
                   std::span<const std::uint32_t> indices, const Surface& surface) {
    if (surface.tint.a <= 0) return;
    static thread_local std::vector<ScreenVertex> seen;
    static thread_local std::vector<float> depths;
    static thread_local std::vector<std::uint32_t> inFront;
    seen.clear();
    depths.clear();
    const Matrix toScreen = context.worldToScreen * toWorld, straight = Straightened(toScreen, vertices);
    const bool plain = surface.tint == Color();
    float nearest = context.camera.nearPlane;
    for (const Vertex& vertex : vertices) {
        const Color32 color = plain ? vertex.color : Color32(Color(vertex.color) * surface.tint);
        seen.push_back({straight.Point(vertex.position).XY(), color, vertex.uv * surface.scale + surface.offset});
        depths.push_back(toScreen.AffinePoint(vertex.position).z);
        nearest = std::min(nearest, depths.back());
    }
    if (nearest < context.camera.nearPlane) {
        inFront.clear();
        for (std::size_t i = 0; i + 3 <= indices.size(); i += 3) {
            const bool whole = std::ranges::all_of(indices.subspan(i, 3), [&](std::uint32_t index) {
                return index < depths.size() && depths[index] >= context.camera.nearPlane;
            });
            if (whole) inFront.insert(inFront.end(), &indices[i], &indices[i] + 3);
        }
        indices = inFront;
    }
    const Texture* texture = surface.texture.Get();
    context.painter.Draw(texture, seen, indices, surface.blend);

    if (surface.added.a <= 0) return;
    const Color32 over = surface.added;
    for (std::size_t i = 0; i < seen.size(); ++i) {
        const int alpha = over.a * static_cast<int>(vertices[i].color.a * surface.tint.a);
        seen[i].color = {over.r, over.g, over.b, static_cast<std::uint8_t>(alpha / 255)};
    }
    context.painter.Draw(texture ? &App::Current().Part<PictureLoads>().SilhouetteOf(*texture) : nullptr, seen, indices,
                         surface.addedCovers ? Blend::Normal : Blend::Add);
}

Box3 BoundsInWorld(const Matrix& toWorld, const Vector3& min, const Vector3& max) {
    const Vector3 centre = toWorld.AffinePoint((min + max) * 0.5f), half = (max - min) * 0.5f;
    const auto extent = [&](int row) {
        return std::abs(toWorld.m[row][0]) * half.x + std::abs(toWorld.m[row][1]) * half.y +
               std::abs(toWorld.m[row][2]) * half.z;
    };
    return {centre, {extent(0), extent(1), extent(2)}};
}

}  // namespace Engine
