#pragma once

#include <vector>

#include "engine/scene/Component.h"

// Something small that animates without clips. It is stepped by a manager above it, or by a timeline.
class ISimpleAnimator {
public:
    virtual ~ISimpleAnimator() = default;

    virtual void UpdateImpl(float deltaTime) = 0;
    // Back to how it is at rest.
    virtual void Restore() = 0;
    virtual void Initialize() = 0;
    virtual bool Enabled() const = 0;
    virtual void SetEnabled(bool enabled) = 0;
};

// Base of those that are components. Nobody sees it: nobody steps it.
class SimpleAnimator : public Engine::Component, public ISimpleAnimator {
public:
    void OnBecameVisible() override { SetEnabled(true); }
    void OnBecameInvisible() override { SetEnabled(false); }
    void OnDestroy() override { Restore(); }

    void Initialize() override {}
    bool Enabled() const override { return IsActiveAndEnabled(); }
    void SetEnabled(bool enabled) override { Component::SetEnabled(enabled); }
};

// Several as one.
class SimpleAnimatorGroup final : public ISimpleAnimator {
public:
    SimpleAnimatorGroup() = default;
    explicit SimpleAnimatorGroup(const std::vector<ISimpleAnimator*>& animators) { AddRange(animators); }

    // Components; what isn't one is never stepped.
    void Add(ISimpleAnimator* animator) { _animators.emplace_back(animator); }
    void AddRange(const std::vector<ISimpleAnimator*>& animators);
    void Clear() { _animators.clear(); }

    void UpdateImpl(float deltaTime) override;
    void Restore() override;
    void Initialize() override;
    bool Enabled() const override { return _enabled; }
    void SetEnabled(bool enabled) override { _enabled = enabled; }

private:
    template <class F>
    void Each(F&& f);

    std::vector<Engine::Ref<ISimpleAnimator>> _animators;
    bool _enabled = false;
};

// Steps every simple animator on its object and below it, at most some forty times a second.
class SimpleAnimatorManager : public Engine::Component {
public:
    void OnCreate() override { SetEnabled(true); }  // also one that was switched off where it is described
    void OnStart() override { Play(); }
    void OnDisable() override { Stop(); }
    void OnUpdate() override;

    // Finds them, and sets them to their beginning.
    void Play();
    void Stop();

private:
    SimpleAnimatorGroup _animators;
    bool _isPlaying = false;
    float _delayedTime = 0;
};
