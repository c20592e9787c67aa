#pragma once

#include <memory>

#include "engine/render/Parameters.h"

namespace Engine {
class Graphic;
class Renderer;
class SceneObject;
}  // namespace Engine

// What an effect changes of a picture, be it in the world or on a page.
class IGeneralRenderer {
public:
    virtual ~IGeneralRenderer() = default;
    virtual bool IsPresent() const = 0;
    virtual Engine::Material& Material() = 0;
    virtual Engine::PropertyBlock GetPropertyBlock() const = 0;
    virtual void SetPropertyBlock(Engine::PropertyBlock block) = 0;
};

// With a material of its own.
class RendererWrapper final : public IGeneralRenderer {
public:
    explicit RendererWrapper(Engine::Renderer& renderer);
    bool IsPresent() const override { return static_cast<bool>(_renderer); }
    Engine::Material& Material() override;
    Engine::PropertyBlock GetPropertyBlock() const override;
    void SetPropertyBlock(Engine::PropertyBlock block) override;

private:
    Engine::Ref<Engine::Renderer> _renderer;
};

// A picture of a page takes no property blocks: these calls throw.
class MaskableGraphicWrapper final : public IGeneralRenderer {
public:
    explicit MaskableGraphicWrapper(Engine::Graphic& graphic);
    bool IsPresent() const override { return static_cast<bool>(_graphic); }
    Engine::Material& Material() override;
    Engine::PropertyBlock GetPropertyBlock() const override;
    void SetPropertyBlock(Engine::PropertyBlock block) override;

private:
    Engine::Ref<Engine::Graphic> _graphic;
};

// The object's renderer; without one, none.
std::unique_ptr<IGeneralRenderer> WrapRendererOf(const Engine::SceneObject& object);
// Or else its picture on a page.
std::unique_ptr<IGeneralRenderer> WrapPictureOf(const Engine::SceneObject& object);
