#include "ui/common/MeshHelpers.h"

#include <array>

#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/ui/Image.h"

using namespace Engine;

// ---- ResizableBarMesh ----------------------------------------------------------------------------------------------

void ResizableBarMesh::Fields(FieldVisitor& v) {
    v("_fullWidth", _fullWidth);
    v("_fullHeight", _fullHeight);
    v("_ratio", _ratio);
    v(Key("_meshFilter").Optional(), _meshFilter);
    v("_barSprite", _barSprite);
}

void ResizableBarMesh::SetRatio(float ratio) {
    _ratio = ratio;
    Rebuild();
}

void ResizableBarMesh::Rebuild() {
    if (!_meshFilter) _meshFilter = Get<MeshFilter>();
    if (!_meshFilter) return;
    const float tip = _barSprite ? _barSprite->border.z / _barSprite->rect.width : 0;
    const float body = _fullWidth * (1 - tip) * _ratio, end = body + _fullWidth * tip;
    const Engine::Rect part = _barSprite ? _barSprite->Uv() : Engine::Rect{0, 0, 1, 1};
    const auto column = [&](float x, float u) {
        const float along = part.x + u * part.width;
        return std::array{Vertex{{x, 0}, {}, {along, part.y}},
                          Vertex{{x, _fullHeight}, {}, {along, part.y + part.height}}};
    };
    Mesh& mesh = _meshFilter->mesh;
    mesh.vertices.clear();
    for (const auto& [low, high] : {column(0, 0), column(body, 1 - tip), column(end, 1)}) {
        mesh.vertices.insert(mesh.vertices.end(), {low, high});
    }
    mesh.indices = {0, 1, 2, 1, 2, 3, 2, 3, 4, 3, 4, 5};
    if (_barSprite) _meshFilter->texture = _barSprite->texture;
}

// ---- On pages ------------------------------------------------------------------------------------------------------

void UIRig::Fields(FieldVisitor& v) {
    v("_meshFilter", _meshFilter);
    v("_material", _material);
    v("_canvasRenderer", _canvasRenderer);
}

void TightImageMeshEffect::ModifyMesh(MeshBuilder& mesh) {
    const auto* const image = Get<Image>();
    const Sprite* const sprite = image ? image->ShownSprite().Get() : nullptr;
    if (!sprite || image->Kind() != ImageKind::Simple || mesh.Count() != 4 || sprite->mesh.vertices.empty()) return;
    const Vector3 low = mesh.Get(0).position, high = mesh.Get(2).position;
    const Engine::Rect bounds = sprite->Bounds();
    const Color32 color(image->Color());
    mesh.Clear();
    for (const Vertex& vertex : sprite->mesh.vertices) {
        mesh.Add({{Lerp(low.x, high.x, (vertex.position.x - bounds.x) / bounds.width),
                   Lerp(low.y, high.y, (vertex.position.y - bounds.y) / bounds.height)},
                  color,
                  vertex.uv});
    }
    const auto& indices = sprite->mesh.indices;
    for (std::size_t i = 0; i + 3 <= indices.size(); i += 3)
        mesh.AddTriangle(indices[i], indices[i + 1], indices[i + 2]);
}

bool Collider2DCanvasRaycastFilter::Accepts(Vector2 screenPoint, const Camera* camera) const {
    const auto* const collider = Get<Collider2D>();
    const Vector3 point = camera ? camera->ScreenToWorldPoint(screenPoint) : Vector3(screenPoint);
    return collider && collider->Contains(point.XY());
}
