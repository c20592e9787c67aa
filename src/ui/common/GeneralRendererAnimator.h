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

// An animator that has its animation as a member.
template <class Animator, class Impl>
class AnimatorWith : public Animator {
public:
    void Fields(Engine::FieldVisitor& v) override { v(Impl::kMember, _impl); }

protected:
    IRendererAnimImpl& RendererAnimImpl() override { return _impl; }

private:
    Impl _impl;
};

class DissolveAnimator final : public AnimatorWith<GeneralRendererAnimator, DissolveAnimImpl> {};
class ScrollTextureAnimator final : public AnimatorWith<GeneralRendererAnimator, ScrollTextureAnimImpl> {};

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
