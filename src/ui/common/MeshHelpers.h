#pragma once

#include "engine/render/MeshRenderer.h"
#include "engine/ui/Graphic.h"

// A horizontal bar of any length, whose right tip keeps its shape. It rewrites a filter's mesh.
class ResizableBarMesh final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnStart() override { Rebuild(); }

    // 0: the tip alone; 1: the full width.
    void SetRatio(float ratio);

private:
    void Rebuild();

    float _fullWidth = 1, _fullHeight = 0.2f, _ratio = 1;
    Engine::Ref<Engine::MeshFilter> _meshFilter;  // none: the one on its object
    Engine::AssetRef<Engine::Sprite> _barSprite;  // its right border is the tip
};

// Shows a mesh of the world, such as a rig's, on a page.
class UIRig final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnStart() override { _canvasRenderer->SetMaterial(_material); }
    void OnUpdate() override {
        if (_meshFilter && _canvasRenderer) _canvasRenderer->SetMesh(_meshFilter->mesh);
    }

private:
    Engine::Ref<Engine::MeshFilter> _meshFilter;
    Engine::AssetRef<Engine::Material> _material;
    Engine::Ref<Engine::CanvasRenderer> _canvasRenderer;
};

// Draws of a plain image only what lies inside its sprite's outline.
class TightImageMeshEffect final : public Engine::Component, public Engine::IMeshModifier {
public:
    void ModifyMesh(Engine::MeshBuilder& mesh) override;
};

// Invisible, and touched only inside the collider on its object.
class Collider2DCanvasRaycastFilter final : public Engine::EmptyGraphic, public Engine::IRaycastFilter {
public:
    bool Accepts(Engine::Vector2 screenPoint, const Engine::Camera* camera) const override;
};
