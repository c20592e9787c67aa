/*
 * Turns graphics into triangles in two cached stages. Prepare() builds the mesh pieces in local
 * units when something is dirty or the pixel density has changed, and lets the modifiers on the
 * object alter them. Draw() projects and tints them for the screen, again only when the view, the
 * transform, the tint or the texture placement differs from last time. Prepare() has to come
 * before Draw(), which otherwise shows the old pieces.
 */
#include "engine/ui/Graphic.h"

#include "engine/render/PictureLoads.h"
#include "engine/scene/CallAll.h"

namespace Engine {
namespace {

// Adding 0.5 rounds to the nearest value: 255 at a factor of 0.5 gives 128. The clamp keeps
// factors above 1 from overflowing the byte.
std::uint8_t Multiply(std::uint8_t channel, float factor) {
    return static_cast<std::uint8_t>(std::clamp(static_cast<float>(channel) * factor + 0.5f, 0.0f, 255.0f));
}

}  // namespace

void Graphic::Fields(FieldVisitor& v) {
    v("color", _color);
    DescribeDrawing(v);
}

void Graphic::DescribeDrawing(FieldVisitor& v) {
    v("material", _material);
    v("catchesPointer", _catchesPointer);
}

void Graphic::SetColor(const Engine::Color& color) {
    if (color == _color) return;
    _color = color;
    MarkDirty();
}

void Graphic::BuildMesh(MeshBuilder& mesh) { mesh.AddRect(Rect().Rect(), {0, 0, 1, 1}, Color()); }

void Graphic::BuildPieces(std::vector<TextPiece>& pieces, float) {
    pieces.resize(1);
    MeshBuilder mesh(pieces[0].mesh);
    // The piece still holds the triangles of the last build.
    mesh.Clear();
    BuildMesh(mesh);
}

void Graphic::Prepare(float pixelsPerUnit) {
    if (!_dirty && pixelsPerUnit == _builtFor) return;
    // Cleared before building, so that a MarkDirty() during the build counts for the next frame.
    _dirty = false;
    _builtFor = pixelsPerUnit;
    _isProjected = false;
    BuildPieces(_pieces, pixelsPerUnit);
    for (TextPiece& piece : _pieces) {
        MeshBuilder mesh(piece.mesh);
        CallAll<&IMeshModifier::ModifyMesh>(&Object(), mesh);
    }
}

void Graphic::Draw(Painter& painter, const CanvasStyle& style, const Matrix& worldToScreen, std::uint32_t view) {
    const Surface surface = _material ? Surface(_material.Get(), {}) : Surface();
    const Matrix& place = Transform().LocalToWorld();
    const View now{view, Transform().Version(), style.tint * surface.tint, surface.scale, surface.offset};
    if (now.tint.a <= 0) return;
    // The matrix itself isn't compared; the view number stands for it and has to change whenever
    // worldToScreen does. The clip isn't part of the view either, so moving a mask alone projects
    // nothing anew.
    if (!_isProjected || now != _view) {
        _isProjected = true;
        _view = now;
        Project(worldToScreen * place);
    }
    const Vector2 size = painter.Size();
    if (!_bounds.Overlaps(style.clip.value_or(Engine::Rect{0, 0, size.x, size.y}))) return;
    const Texture* mainTexture = MainTexture();
    if (!mainTexture) mainTexture = surface.texture.Get();
    for (std::size_t i = 0; i < _pieces.size(); ++i) {
        const Texture* texture = _pieces[i].texture.Get();
        if (!texture) texture = mainTexture;
        painter.Draw(texture, _screen[i], _pieces[i].mesh.indices, surface.blend);
        if (surface.added.a > 0) DrawAdded(painter, surface, i, texture);
    }
}

void Graphic::DrawAdded(Painter& painter, const Surface& surface, std::size_t piece, const Texture* texture) const {
    // Works on a copy, as the projected vertices are kept for later frames. Each takes the added
    // colour, with its alpha scaled by the vertex's own: 0.5 over a vertex alpha of 51 gives 0.1,
    // so faded parts stay faded.
    std::vector<ScreenVertex> over = _screen[piece];
    for (ScreenVertex& vertex : over) {
        Engine::Color color = surface.added;
        color.a *= static_cast<float>(vertex.color.a) / 255;
        vertex.color = color;
    }
    painter.Draw(texture ? &Part<PictureLoads>().SilhouetteOf(*texture) : nullptr, over, _pieces[piece].mesh.indices,
                 surface.addedCovers ? Blend::Normal : Blend::Add);
}

void Graphic::Project(const Matrix& localToScreen) {
    const auto& m = localToScreen.m;
    // A last row of 0, 0, 0, 1 means that there is no perspective, and points need no division.
    // Otherwise each piece gets a matrix of its own, worked out from its vertices.
    const bool isFlat = m[3][0] == 0 && m[3][1] == 0 && m[3][2] == 0 && m[3][3] == 1;
    const bool isTinted = _view.tint != Engine::Color();
    const Engine::Color& tint = _view.tint;
    Vector2 min{INFINITY, INFINITY}, max{-INFINITY, -INFINITY};
    bool isSeen = false;
    _screen.resize(_pieces.size());
    for (std::size_t i = 0; i < _pieces.size(); ++i) {
        const auto& from = _pieces[i].mesh.vertices;
        const Matrix straight = isFlat ? localToScreen : Straightened(localToScreen, from);
        auto& to = _screen[i];
        to.resize(from.size());
        for (std::size_t k = 0; k < from.size(); ++k) {
            const Vector2 place =
                (isFlat ? localToScreen.AffinePoint(from[k].position) : straight.Point(from[k].position)).XY();
            Color32 color = from[k].color;
            if (isTinted) {
                color = {Multiply(color.r, tint.r), Multiply(color.g, tint.g), Multiply(color.b, tint.b),
                         Multiply(color.a, tint.a)};
            }
            to[k] = {place, color, from[k].uv * _view.textureScale + _view.textureOffset};
            isSeen |= color.a > 0;
            min = {std::min(min.x, place.x), std::min(min.y, place.y)};
            max = {std::max(max.x, place.x), std::max(max.y, place.y)};
        }
    }
    // One vertex with some alpha is enough for the bounds to count, and they then enclose the
    // transparent ones too. Without any, min and max may still be infinite, so a rectangle without
    // size takes their place.
    _bounds = isSeen ? Engine::Rect::FromCorners(min, max) : Engine::Rect{-1, -1, 0, 0};
}

// ---- CanvasRenderer ------------------------------------------------------------------------------------------------

void CanvasRenderer::SetMesh(const Mesh& mesh) {
    _mesh = mesh;
    MarkDirty();
}

void CanvasRenderer::BuildMesh(MeshBuilder& mesh) {
    for (const Vertex& vertex : _mesh.vertices) {
        Vertex own = vertex;
        own.color = Engine::Color(vertex.color) * Color();
        mesh.Add(own);
    }
    // The indices fit unchanged because the vertices were added in the same order to an emptied
    // mesh. Leftover indices that make no full triangle are dropped: of 7, the last is ignored.
    for (std::size_t i = 0; i + 2 < _mesh.indices.size(); i += 3) {
        mesh.AddTriangle(_mesh.indices[i], _mesh.indices[i + 1], _mesh.indices[i + 2]);
    }
}

}  // namespace Engine
