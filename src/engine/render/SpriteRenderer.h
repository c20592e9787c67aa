#pragma once

#include "engine/render/Renderer.h"

namespace Engine {

// Shows a sprite in the object's plane, around the sprite's pivot. A negative scale mirrors it.
class SpriteRenderer : public Renderer {
public:
    void Fields(FieldVisitor& v) override;

    AssetRef<Engine::Sprite> sprite;
    Color color;

    Box3 Bounds() const override;
    void Draw(DrawContext& context) override;
};

}  // namespace Engine
