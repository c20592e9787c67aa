#pragma once

#include "engine/render/Painter.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Transform.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {

// How everything below some object of a canvas is drawn.
struct CanvasStyle {
    Color tint;                // over all colours
    std::optional<Rect> clip;  // on the screen
};

// A component that changes how its object and all below it are drawn.
class ICanvasStyler {
public:
    virtual ~ICanvasStyler() = default;
    virtual void Style(CanvasStyle& style, const Matrix& worldToScreen) const = 0;
    // False: only what is below it.
    virtual bool StylesItself() const { return true; }
};

// A component that says where its object and all below it can be hit.
class IRaycastFilter {
public:
    virtual ~IRaycastFilter() = default;
    // The camera is none for what lies on the screen itself.
    virtual bool Accepts(Vector2 screenPoint, const Camera* camera) const = 0;
};

// Changes the triangles of the graphics on its object, in component order, whenever they were built. What its change
// rests on is its own affair: it marks the graphic dirty.
class IMeshModifier {
public:
    virtual ~IMeshModifier() = default;
    virtual void ModifyMesh(MeshBuilder& mesh) = 0;
};

// Base of everything that a canvas draws.
class Graphic : public Component {
public:
    void Fields(FieldVisitor& v) override;
    void OnRectChanged() override { MarkDirty(); }
    void OnFieldsChanged() override { MarkDirty(); }

    virtual Engine::Color Color() const { return _color; }
    virtual void SetColor(const Engine::Color& color);
    const AssetRef<Engine::Material>& Material() const { return _material; }
    void SetMaterial(AssetRef<Engine::Material> material) { _material = std::move(material); }

    // Whether the pointer meets it, and nothing behind it. A picture that doesn't say so is met where it, or something
    // that it belongs to, listens to the pointer; one that should only shield what is behind it has to say it.
    bool CatchesPointer() const { return _catchesPointer ? *_catchesPointer : HearsPointer(&Object()); }
    void SetCatchesPointer(bool catches) { _catchesPointer = catches; }

    // Before the frame is drawn, the triangles are built anew.
    void MarkDirty() { _dirty = true; }

    // None: the material's, or plain white.
    virtual const Texture* MainTexture() const { return nullptr; }
    // Fills the mesh; by default with the rectangle in the graphic's colour.
    virtual void BuildMesh(MeshBuilder& mesh);

    RectTransform& Rect() const { return *Object().Rect(); }

    // For the canvas: builds what is dirty, and draws.
    void Prepare(float pixelsPerUnit);
    void Draw(Painter& painter, const CanvasStyle& style, const Matrix& worldToScreen, std::uint32_t view);

protected:
    // All but the colour.
    void DescribeDrawing(FieldVisitor& v);
    // Triangles for several textures; pieces without one show the main texture.
    virtual void BuildPieces(std::vector<TextPiece>& pieces, float pixelsPerUnit);

    std::optional<bool> _catchesPointer = true;

private:
    // What the triangles on the screen rest on, besides the mesh.
    struct View {
        std::uint32_t version = 0;  // of the canvas's view
        std::uint32_t place = 0;    // of the transform
        Engine::Color tint;
        Vector2 textureScale{1, 1}, textureOffset;
        friend bool operator==(const View&, const View&) = default;
    };
    void Project(const Matrix& localToScreen);
    void DrawAdded(Painter& painter, const Surface& surface, std::size_t piece, const Texture* texture) const;

    Engine::Color _color;
    AssetRef<Engine::Material> _material;
    bool _dirty = true;
    float _builtFor = 0;  // pixels per unit
    std::vector<TextPiece> _pieces;

    bool _isProjected = false;
    View _view;
    std::vector<std::vector<ScreenVertex>> _screen;  // for each piece
    Engine::Rect _bounds;                            // without size when nothing is to be seen
};

// Invisible, but the pointer meets it.
class EmptyGraphic : public Graphic {
public:
    void BuildMesh(MeshBuilder&) override {}
};

// Draws a mesh that comes from elsewhere, in its own material.
class CanvasRenderer : public Graphic {
public:
    void SetMesh(const Mesh& mesh);
    void BuildMesh(MeshBuilder& mesh) override;

private:
    Mesh _mesh;
};

}  // namespace Engine
