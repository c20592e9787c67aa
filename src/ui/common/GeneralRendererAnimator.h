#pragma once

#include <memory>

#include "ui/common/GeneralRenderer.h"
#include "ui/common/RendererAnimations.h"
#include "ui/common/SimpleAnimator.h"

// Base of what animates the renderer or the page's picture on its object.
class GeneralRendererAnimator : public SimpleAnimator {
public:
    void Initialize() override;
    void Restore() override;
    void UpdateImpl(float deltaTime) override;

protected:
    virtual Tavrin::Omber::Common::SimpleAnimation::IRendererAnimImpl& RendererAnimImpl() = 0;
    virtual std::unique_ptr<IGeneralRenderer> Wrap() const { return WrapPictureOf(Object()); }

private:
    std::unique_ptr<IGeneralRenderer> _generalRenderer;
};

namespace Tavrin::Omber::Common::SimpleAnimation {

class DissolveAnimator final : public GeneralRendererAnimator {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_dissolveAnimImpl", _dissolveAnimImpl); }

protected:
    IRendererAnimImpl& RendererAnimImpl() override { return _dissolveAnimImpl; }

private:
    DissolveAnimImpl _dissolveAnimImpl;
};

class ScrollTextureAnimator final : public GeneralRendererAnimator {
public:
    void Fields(Engine::FieldVisitor& v) override { v("scrollTextureImpl", _scrollTextureImpl); }

protected:
    IRendererAnimImpl& RendererAnimImpl() override { return _scrollTextureImpl; }

private:
    ScrollTextureAnimImpl _scrollTextureImpl;
};

}  // namespace Tavrin::Omber::Common::SimpleAnimation

// Scrolls the texture of a renderer alone. Its settings count from the next start on.
class ScrollTextureBehavior : public GeneralRendererAnimator {
public:
    Engine::Vector2 startOffset, speed;
    float loopTimeLength = 0;

    void Fields(Engine::FieldVisitor& v) override {
        v("startOffset", startOffset);
        v("speed", speed);
        v("loopTimeLength", loopTimeLength);
    }
    void Initialize() override {
        _scrollTextureImpl = Impl(startOffset, speed, loopTimeLength);
        GeneralRendererAnimator::Initialize();
    }

protected:
    Tavrin::Omber::Common::SimpleAnimation::IRendererAnimImpl& RendererAnimImpl() override {
        return _scrollTextureImpl;
    }
    std::unique_ptr<IGeneralRenderer> Wrap() const override { return WrapRendererOf(Object()); }

private:
    using Impl = Tavrin::Omber::Common::SimpleAnimation::ScrollTextureAnimImpl;
    Impl _scrollTextureImpl;
};

// The same, as effects know it.
class TextureScroll final : public ScrollTextureBehavior {
public:
    void Fields(Engine::FieldVisitor& v) override {
        v("startOffset", startOffset);
        v("loopTimeLength", loopTimeLength);
        v("ScrollOffsetSpeed", speed);
    }
};
