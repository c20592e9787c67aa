#include "ui/common/VFXPlayers.h"

#include <algorithm>

#include "engine/anim/Animator.h"
#include "engine/core/Log.h"
#include "engine/render/Particles.h"
#include "engine/render/Rig.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TrailRenderer.h"
#include "ui/common/VFXPlayerUtility.h"

// ---- AnimatorPlayer ------------------------------------------------------------------------------------------------

AnimatorPlayer::AnimatorPlayer(Engine::Animator& animator) : _animator(&animator) {
    animator.Update(0);
    // Else it would go on by itself.
    animator.StopPlayback();
}

const Engine::Clip* AnimatorPlayer::Selected() const {
    const auto clips = _animator ? _animator->Clips() : std::vector<const Engine::Clip*>();
    return _currentIndex < clips.size() ? clips[_currentIndex] : nullptr;
}

void AnimatorPlayer::Sample(float time) {
    _currentTime = time;
    const Engine::Clip* const clip = Selected();
    if (!clip) return Engine::Log::Error("No Animation Clip cached");
    Engine::Sample(*clip, _animator->Object(), time);
}

bool AnimatorPlayer::IsPlaying() const {
    const Engine::Clip* const clip = Selected();
    const float time = clip ? clip->PoseTime(_currentTime) : 0;
    return time > 0 && time < clip->length;
}

void AnimatorPlayer::ChangeClipIndex(std::size_t index) {
    if (!_animator || index >= _animator->Clips().size()) {
        return Engine::Log::Error("No index " + std::to_string(index) + " in this animation.");
    }
    _currentIndex = index;
}

// ---- RendererPlayer ------------------------------------------------------------------------------------------------

RendererPlayer::RendererPlayer(Engine::Renderer& renderer) : _renderer(&renderer) { Reset(); }

void RendererPlayer::SetEnabled(bool flag) {
    if (_renderer) _renderer->SetEnabled(flag);
}
bool RendererPlayer::IsEnabled() const { return _renderer && _renderer->IsEnabled(); }

// ---- ParticlePlayer ------------------------------------------------------------------------------------------------

ParticlePlayer::ParticlePlayer(Engine::ParticleSystem& system) : _particleSystem(&system) { Reset(); }

Engine::ParticleSystem* ParticlePlayer::System(const char* wanted) const {
    if (!_particleSystem) Engine::Log::Error(std::string("No Particle System cached on ") + wanted);
    return _particleSystem.Get();
}

void ParticlePlayer::Reset() {
    _currentTime = 0;
    if (auto* system = System("reset")) system->Simulate(0, true, false);
}

void ParticlePlayer::Advanced(float deltaTime) {
    _currentTime += deltaTime;
    if (auto* system = System("update")) system->Simulate(deltaTime, false, false);
}

void ParticlePlayer::Sample(float time) {
    if (time - _currentTime > MINIMUM_REFRESH_LENGTH) Advanced(time - _currentTime);
}

void ParticlePlayer::SetEnabled(bool flag) {
    if (auto* system = System("set emission")) system->emitting = flag;
}
void ParticlePlayer::SetLoop(bool loop) {
    if (auto* system = System("set looping")) system->looping = loop;
}
bool ParticlePlayer::IsEnabled() const { return _particleSystem && _particleSystem->emitting; }

// ---- SimpleAnimatorPlayer ------------------------------------------------------------------------------------------

SimpleAnimatorPlayer::SimpleAnimatorPlayer(ISimpleAnimator& animator) : _animator(&animator) { animator.Initialize(); }

void SimpleAnimatorPlayer::Reset() {
    _currentTime = 0;
    if (_animator) _animator->Restore();
}

void SimpleAnimatorPlayer::Advanced(float deltaTime) {
    _currentTime += deltaTime;
    if (_animator) _animator->UpdateImpl(deltaTime);
}

void SimpleAnimatorPlayer::SetEnabled(bool flag) {
    if (_animator) _animator->SetEnabled(flag);
}

// ---- TrailRendererPlayer -------------------------------------------------------------------------------------------

TrailRendererPlayer::TrailRendererPlayer(Engine::TrailRenderer& trail) : _trail(&trail) { Reset(); }

void TrailRendererPlayer::Reset() {
    if (_trail) _trail->Clear();
}
void TrailRendererPlayer::SetEnabled(bool flag) {
    if (_trail) _trail->emitting = flag;
}
bool TrailRendererPlayer::IsEnabled() const { return _trail && _trail->emitting; }

// ---- RigPlayer -----------------------------------------------------------------------------------------------------

RigPlayer::RigPlayer(Engine::SkeletonAnimation& animation) : _renderer(&animation) { Reset(); }

void RigPlayer::Reset() {
    _currentTime = 0;
    Sample(0);
}

void RigPlayer::Sample(float time) {
    if (_renderer) _renderer->Pose(_renderer->AnimationName(), _currentTime, time, true);
    _currentTime = time;
}

void RigPlayer::SetEnabled(bool flag) {
    if (_renderer) _renderer->SetEnabled(flag);
}

// ---- All of them ---------------------------------------------------------------------------------------------------

namespace VFXPlayerUtility {

Players FindVFXOn(Engine::SceneObject& object) {
    Players players;
    const auto add = [&]<class Player>(auto* piece, std::type_identity<Player>) {
        if (piece) players.push_back(std::make_shared<Player>(*piece));
    };
    add(object.Get<Engine::Animator>(), std::type_identity<AnimatorPlayer>());
    add(object.Get<Engine::SpriteRenderer>(), std::type_identity<RendererPlayer>());
    auto* const rig = object.Get<Engine::SkeletonAnimation>();
    if (!rig) add(object.Get<Engine::MeshRenderer>(), std::type_identity<RendererPlayer>());
    for (auto* system : object.GetAllInChildren<Engine::ParticleSystem>(true)) {
        add(system, std::type_identity<ParticlePlayer>());
    }
    for (auto* animator : object.GetAllInChildren<ISimpleAnimator>(true)) {
        add(animator, std::type_identity<SimpleAnimatorPlayer>());
    }
    if (rig) {
        rig->Initialize();
        add(rig, std::type_identity<RigPlayer>());
    }
    for (auto* trail : object.GetAllInChildren<Engine::TrailRenderer>(true)) {
        add(trail, std::type_identity<TrailRendererPlayer>());
    }
    return players;
}

void Sample(const Players& players, float time) {
    for (const auto& player : players) player->Sample(time);
}
void SetEnabled(const Players& players, bool flag) {
    for (const auto& player : players) player->SetEnabled(flag);
}
bool IsEnabled(const Players& players) {
    return std::ranges::any_of(players, [](const auto& player) {
        const auto* particles = dynamic_cast<const ParticlePlayer*>(player.get());
        return particles && particles->IsEnabled();
    });
}

}  // namespace VFXPlayerUtility
