#pragma once

#include <optional>
#include <span>
#include <utility>
#include "engine/math/Quaternion.h"
#include "engine/math/Rect.h"
#include "engine/render/Layers.h"

#include "engine/render/Mesh.h"
#include "engine/render/Parameters.h"
#include "engine/scene/Component.h"
#include "engine/scene/IBounded.h"

namespace Engine {

class Camera;
class Painter;

// One camera drawing one picture.
struct DrawContext {
    Engine::Camera& camera;
    Engine::Painter& painter;
    Matrix worldToScreen;  // Point() gives pixels, AffinePoint() the depth along the view as z
};

// What takes one place in a camera's order: a renderer, or a whole canvas. The order is: sorting layer, order in it,
// distance, hierarchy.
class Visual : public Component {
public:
    void Fields(FieldVisitor& v) override;

    SortingLayer Layer() const { return _sortingLayer; }
    void SetSortingLayer(SortingLayer layer) { _sortingLayer = layer; }
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order) { _sortingOrder = order; }

    // In the world; without extents when there is nothing to see.
    virtual Box3 Bounds() const = 0;
    // Whether a camera draws it at all, wherever it stands; by its object's layer.
    virtual bool IsMeantFor(const Camera& camera) const;
    // Added to the distance.
    virtual float SortOffset() const { return 0; }
    // Drawn after everything else of the camera.
    virtual bool IsOnTop() const { return false; }
    virtual void Draw(DrawContext& context) = 0;

private:
    friend class RenderSystem;

    SortingLayer _sortingLayer;
    int _sortingOrder = 0;
    bool _visible = false;
    std::int64_t _seenIn = 0;  // the last frame that had it in view
};

// Drawn over the whole screen when all cameras are done, smaller orders first. For components: a canvas without camera.
class IOverlay {
public:
    virtual ~IOverlay() = default;
    // Sorting layer's position and order in it; none: not now.
    virtual std::optional<std::pair<int, int>> OverlayOrder() const = 0;
    virtual void DrawOverlay(Painter& painter) = 0;
};

// Base of what is drawn with a material: sprites, meshes, particles, rigs, mesh texts.
class Renderer : public Visual, public IBounded {
public:
    void Fields(FieldVisitor& v) override;

    // An own copy, made at the first use.
    Engine::Material& Material();
    const AssetRef<Engine::Material>& SharedMaterial() const { return _material; }
    void SetSharedMaterial(AssetRef<Engine::Material> material);

    // Wins over the material, until it is replaced.
    PropertyBlock GetPropertyBlock() const { return _block; }
    void SetPropertyBlock(PropertyBlock block) { _block = std::move(block); }

    Box3 Bounds() const override = 0;
    float SortOffset() const override { return CurrentSurface().sortOffset; }
    bool IsOnTop() const override { return CurrentSurface().onTop; }

    // Material and block together.
    Surface CurrentSurface() const { return {_material.Get(), _block}; }

private:
    AssetRef<Engine::Material> _material;
    PropertyBlock _block;
    bool _ownsMaterial = false;
};

// Draws triangles that stand in a space of their own, with all that the surface asks for. A triangle that reaches
// behind the camera is left out.
void DrawTriangles(DrawContext& context, const Matrix& toWorld, std::span<const Vertex> vertices,
                   std::span<const std::uint32_t> indices, const Surface& surface);

// A picture that a slightly tilted camera sees with a few pixels of perspective is drawn without: that is much faster,
// and sharper, and its pieces stay tight. Answers the way to the screen for these vertices; for all others the same.
Matrix Straightened(const Matrix& toScreen, std::span<const Vertex> vertices);

// The world's box around a box of a transformed space.
Box3 BoundsInWorld(const Matrix& toWorld, const Vector3& min, const Vector3& max);

}  // namespace Engine
