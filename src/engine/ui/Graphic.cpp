#include "engine/ui/Graphic.h"

namespace Engine {
namespace {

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

const Texture* Graphic::MainTexture() const { return _material ? _material->mainTexture.Get() : nullptr; }

void Graphic::BuildMesh(MeshBuilder& mesh) { mesh.AddRect(Rect().Rect(), {0, 0, 1, 1}, Color()); }

void Graphic::BuildPieces(std::vector<TextPiece>& pieces, float) {
    pieces.resize(1);
    MeshBuilder mesh(pieces[0].mesh);
    mesh.Clear();
    BuildMesh(mesh);
}

void Graphic::Prepare(float pixelsPerUnit) {
    if (!_dirty && pixelsPerUnit == _builtFor) return;
    _dirty = false;
    _builtFor = pixelsPerUnit;
    _screen.stale = true;
    BuildPieces(_pieces, pixelsPerUnit);
    for (std::size_t i = 0; i < Object().Components().size(); ++i) {
        Component* component = Object().Components()[i];
        IMeshModifier* modifier = As<IMeshModifier>(component);
        if (!modifier || !component->IsActiveAndEnabled()) continue;
        for (TextPiece& piece : _pieces) {
            MeshBuilder mesh(piece.mesh);
            modifier->ModifyMesh(mesh);
        }
    }
}

void Graphic::Draw(Painter& painter, const CanvasStyle& style, const Matrix& worldToScreen, std::uint32_t view) {
    const Matrix& place = Transform().LocalToWorld();
    Engine::Color tint = style.tint;
    Surface surface;
    if (_material) {
        surface = Surface(_material.Get(), {});
        tint = tint * surface.tint;
    }
    if (tint.a <= 0) return;
    if (_screen.stale || _screen.view != view || _screen.place != Transform().Version() || _screen.tint != tint) {
        _screen.stale = false;
        _screen.view = view;
        _screen.place = Transform().Version();
        _screen.tint = tint;
        Project(worldToScreen * place, tint);
    }
    if (!_screen.bounds.Overlaps(style.clip.value_or(Engine::Rect{{}, {}, painter.Size().x, painter.Size().y}))) return;
    const Texture* const mainTexture = MainTexture();
    for (std::size_t i = 0; i < _pieces.size(); ++i) {
        const Texture* texture = _pieces[i].texture.Get();
        painter.Draw(texture ? texture : mainTexture, _screen.vertices[i], _pieces[i].mesh.indices);
    }
}

void Graphic::Project(const Matrix& localToScreen, const Engine::Color& tint) {
    const auto& m = localToScreen.m;
    const bool isFlat = m[3][0] == 0 && m[3][1] == 0 && m[3][2] == 0 && m[3][3] == 1;
    const bool isTinted = tint != Engine::Color();
    Vector2 min{1e30f, 1e30f}, max{-1e30f, -1e30f};
    _screen.vertices.resize(_pieces.size());
    for (std::size_t i = 0; i < _pieces.size(); ++i) {
        const auto& from = _pieces[i].mesh.vertices;
        auto& to = _screen.vertices[i];
        to.resize(from.size());
        for (std::size_t k = 0; k < from.size(); ++k) {
            const Vector2 place =
                (isFlat ? localToScreen.AffinePoint(from[k].position) : localToScreen.Point(from[k].position)).XY();
            Color32 color = from[k].color;
            if (isTinted) {
                color = {Multiply(color.r, tint.r), Multiply(color.g, tint.g), Multiply(color.b, tint.b),
                         Multiply(color.a, tint.a)};
            }
            to[k] = {place, color, from[k].uv};
            min = {std::min(min.x, place.x), std::min(min.y, place.y)};
            max = {std::max(max.x, place.x), std::max(max.y, place.y)};
        }
    }
    _screen.bounds = max.x >= min.x ? Engine::Rect::FromCorners(min, max) : Engine::Rect{};
}

// ---- CanvasRenderer ------------------------------------------------------------------------------------------------

void CanvasRenderer::SetMesh(std::shared_ptr<const Mesh> mesh) {
    _mesh = std::move(mesh);
    MarkDirty();
}

void CanvasRenderer::BuildMesh(MeshBuilder& mesh) {
    if (!_mesh) return;
    for (const Vertex& vertex : _mesh->vertices) {
        Vertex own = vertex;
        own.color = Engine::Color(vertex.color) * Color();
        mesh.Add(own);
    }
    for (std::size_t i = 0; i + 2 < _mesh->indices.size(); i += 3) {
        mesh.AddTriangle(_mesh->indices[i], _mesh->indices[i + 1], _mesh->indices[i + 2]);
    }
}

}  // namespace Engine
