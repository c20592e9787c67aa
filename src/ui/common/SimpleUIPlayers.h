#pragma once

#include <string>

#include "async/executors/Routine.h"
#include "ui/common/SimpleUIBase.h"

namespace Engine {
class Animator;
class ParticleSystem;
}  // namespace Engine
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

// Plays a state of an animator. Several players of one animator wait for each other.
class SimpleUIAnimationPlayer : public SimpleUIBase {
public:
    Engine::Ref<Engine::Animator> animator;

    void Fields(Engine::FieldVisitor& v) override;
    using SimpleUIBase::DoAction;
    void DoAction(TriggerType type) override;

private:
    static Tavrin::Tessel::Routine Run(Engine::Ref<Engine::Animator> animator, std::string state, bool hides,
                                       std::string player);

    std::string _animationName;
    bool _isDisactiveOnEnd = true;
};

// Plays a sound of the interface: on its trigger, or when a button calls "PlaySound".
class SimpleUIAudioPlayer : public SimpleUIBase {
public:
    std::string audioName;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("PlaySound", &SimpleUIAudioPlayer::PlaySound); }
    void PlaySound() { DoAction(triggerType); }
    // Another audio manager than the game's.
    void Initialize(Tavrin::Omber::Common::Audio::IAudioManagerPresenter& audioPresenter) {
        _audioPresenter = &audioPresenter;
    }
    using SimpleUIBase::DoAction;
    using SimpleUIBase::Initialize;
    void DoAction(TriggerType type) override;

private:
    Tavrin::Omber::Common::Audio::IAudioManagerPresenter* _audioPresenter = nullptr;
};

class SimpleUIParticlePlayer : public SimpleUIBase {
public:
    bool isResetPosition = false;  // the particles come to this object first
    Engine::Ref<Engine::ParticleSystem> particlesToPlay;

    void Fields(Engine::FieldVisitor& v) override;
    using SimpleUIBase::DoAction;
    void DoAction(TriggerType type) override;
};

// Keeps its object where another one is.
class SimpleUIPin : public SimpleAnimator {
public:
    Engine::Ref<Engine::Transform> target;
    bool followPosition = true, followRotation = true, followScale = true, followRectSize = false;
    Engine::Vector3 offsetPos;

    void Fields(Engine::FieldVisitor& v) override;
    void Initialize() override { Pin(); }
    void Restore() override { Pin(); }
    void UpdateImpl(float) override { Pin(); }

private:
    void Pin();
};
