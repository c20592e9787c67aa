#pragma once

#include "engine/core/Referable.h"
#include "ui/common/IVFXPlayer.h"
#include "ui/common/SimpleAnimator.h"

namespace Engine {
class Animator;
class Clip;
class ParticleSystem;
class Renderer;
class SkeletonAnimation;
class TrailRenderer;
}  // namespace Engine

// Poses by one of the animator's clips, the first unless another is chosen; one that doesn't loop holds its end.
class AnimatorPlayer final : public IVFXPlayer {
public:
    explicit AnimatorPlayer(Engine::Animator& animator);
    void Reset() override { Sample(0); }
    void Advanced(float deltaTime) override { Sample(_currentTime + deltaTime); }
    void Sample(float time) override;
    void SetEnabled(bool) override {}
    void SetLoop(bool) override {}
    // Neither at the clip's beginning nor at its end.
    bool IsPlaying() const;
    // The clip stays as it is when there is no such one.
    void ChangeClipIndex(std::size_t index);

private:
    const Engine::Clip* Selected() const;

    Engine::Ref<Engine::Animator> _animator;
    std::size_t _currentIndex = 0;
    float _currentTime = 0;
};

// Shows and hides.
class RendererPlayer final : public IVFXPlayer {
public:
    explicit RendererPlayer(Engine::Renderer& renderer);
    void Reset() override { SetEnabled(false); }
    void Advanced(float) override {}
    void Sample(float) override {}
    void SetEnabled(bool flag) override;
    void SetLoop(bool) override {}
    bool IsEnabled() const;

private:
    Engine::Ref<Engine::Renderer> _renderer;
};

// Moves particles on by hand: never back, and no less than a frame at once.
class ParticlePlayer final : public IVFXPlayer {
public:
    static constexpr float MINIMUM_REFRESH_LENGTH = 1.0f / 60;

    explicit ParticlePlayer(Engine::ParticleSystem& system);
    void Reset() override;
    void Advanced(float deltaTime) override;
    void Sample(float time) override;
    void SetEnabled(bool flag) override;
    void SetLoop(bool loop) override;
    bool IsEnabled() const;

private:
    Engine::ParticleSystem* System(const char* wanted) const;

    Engine::Ref<Engine::ParticleSystem> _particleSystem;
    float _currentTime = 0;
};

// Steps what animates without clips, also backwards.
class SimpleAnimatorPlayer final : public IVFXPlayer {
public:
    explicit SimpleAnimatorPlayer(ISimpleAnimator& animator);
    void Reset() override;
    void Advanced(float deltaTime) override;
    void Sample(float time) override { Advanced(time - _currentTime); }
    void SetEnabled(bool flag) override;
    void SetLoop(bool) override {}
    bool IsEnabled() const { return _animator && _animator->Enabled(); }

private:
    Engine::Ref<ISimpleAnimator> _animator;
    float _currentTime = 0;
};

// Lets a trail grow, and wipes it away.
class TrailRendererPlayer final : public IVFXPlayer {
public:
    explicit TrailRendererPlayer(Engine::TrailRenderer& trail);
    void Reset() override;
    void Advanced(float) override {}
    void Sample(float) override {}
    void SetEnabled(bool flag) override;
    void SetLoop(bool) override {}
    bool IsEnabled() const;

private:
    Engine::Ref<Engine::TrailRenderer> _trail;
};

class RigPlayer final : public IVFXPlayer {
public:
    explicit RigPlayer(Engine::SkeletonAnimation& animation);
    void Reset() override;
    void Advanced(float deltaTime) override { Sample(_currentTime + deltaTime); }
    void Sample(float time) override;
    void SetEnabled(bool flag) override;
    void SetLoop(bool) override {}

private:
    Engine::Ref<Engine::SkeletonAnimation> _renderer;
    float _currentTime = 0;
};
