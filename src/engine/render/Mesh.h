/*
 * Holds triangles as a list of vertices and a list of indices into it, with a builder for filling
 * both. The builder keeps a reference, so its changes land at once in the caller's Mesh, which has
 * to outlive it. Corners go in before the triangles that name them, and indices already written
 * stay right because adding only appends.
 */
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Rect.h"

namespace Engine {

struct Vertex {
    Vector3 position;
    Color32 color;
    Vector2 uv;  // 0 to 1 over the texture, from its lower left corner

    void Fields(FieldVisitor& v) {
        v("position", position);
        v("color", color);
        v("uv", uv);
    }
};

struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;  // three a triangle
};

// What a graphic fills, and mesh modifiers change afterwards.
class MeshBuilder {
public:
    explicit MeshBuilder(Mesh& mesh) : _mesh(mesh) {}

    void Clear() {
        _mesh.vertices.clear();
        _mesh.indices.clear();
    }
    int Count() const { return static_cast<int>(_mesh.vertices.size()); }
    // Neither this nor Set checks the index, which has to lie between 0 and Count() - 1.
    const Vertex& Get(int index) const { return _mesh.vertices[index]; }
    void Set(int index, const Vertex& vertex) { _mesh.vertices[index] = vertex; }
    int Add(const Vertex& vertex) {
        _mesh.vertices.push_back(vertex);
        return Count() - 1;
    }
    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        _mesh.indices.insert(_mesh.indices.end(), {a, b, c});
    }
    // Lower left, upper left, upper right, lower right; as 0-1-2 and 2-3-0.
    void AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
        // Taken before the corners go in: with 4 vertices present, the triangles become 4-5-6 and
        // 6-7-4.
        const auto first = static_cast<std::uint32_t>(Count());
        for (const Vertex* vertex : {&a, &b, &c, &d}) Add(*vertex);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }
    void AddRect(const Rect& place, const Rect& uv, const Color32& color) {
        const Vector2 p = place.Min(), q = place.Max(), s = uv.Min(), t = uv.Max();
        AddQuad({p, color, s}, {{p.x, q.y}, color, {s.x, t.y}}, {q, color, t}, {{q.x, p.y}, color, {t.x, s.y}});
    }

private:
    Mesh& _mesh;
};

}  // namespace Engine
