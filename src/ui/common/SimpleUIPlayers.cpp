#include "ui/common/SimpleUIPlayers.h"

#include <set>

#include "async/composable/ExecuterUpdater.h"
#include "async/executors/Defer.h"
#include "async/util/AnimatorExtensions.h"
#include "engine/anim/Animator.h"
#include "engine/core/Log.h"
#include "engine/render/Particles.h"
#include "engine/scene/Transform.h"
#include "ui/common/GameAudio.h"
#include "ui/common/IAudioManagerPresenter.h"

using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

// ---- Animations ----------------------------------------------------------------------------------------------------

void SimpleUIAnimationPlayer::Fields(Engine::FieldVisitor& v) {
    SimpleUIBase::Fields(v);
    v("animator", animator);
    v("_animationName", _animationName);
    v("_isDisactiveOnEnd", _isDisactiveOnEnd);
}

void SimpleUIAnimationPlayer::DoAction(TriggerType type) {
    if (type != triggerType) return;
    ExecuterUpdater::GeneralUpdateExecuter().Run(Run(animator, _animationName, _isDisactiveOnEnd, Object().Path()));
}

Routine SimpleUIAnimationPlayer::Run(Engine::Ref<Engine::Animator> animator, std::string state, bool hides,
                                     std::string player) {
    static std::set<const Engine::Animator*> active;

    if (!animator) {
        Engine::Log::Error("the animator of " + player + " is not set");
        co_return;
    }
    const Engine::Animator* const key = animator.Get();
    animator->Object().SetActive(true);
    while (active.contains(key)) co_yield NextFrame;
    if (!animator) co_return;

    animator->Object().SetActive(true);  // the one before may have hidden it
    active.insert(key);
    const Tavrin::Tessel::Defer end([&, wasEnabled = animator->IsEnabled()] {
        active.erase(key);
        if (!animator) return;
        animator->SetEnabled(wasEnabled);
        if (hides) animator->Object().SetActive(false);
    });
    animator->SetEnabled(true);
    animator->Play(state);
    co_yield Tavrin::Extensions::AnimatorExtensions::WaitForNextState(animator, 0, 1);
}

// ---- Sounds and particles ------------------------------------------------------------------------------------------

void SimpleUIAudioPlayer::Fields(Engine::FieldVisitor& v) {
    SimpleUIBase::Fields(v);
    v("audioName", audioName);
}

void SimpleUIAudioPlayer::DoAction(TriggerType type) {
    using Tavrin::Omber::Common::Audio::GameAudio;
    if (type != triggerType) return;
    (_audioPresenter ? *_audioPresenter : Part<GameAudio>().Presenter()).PlayGameAudio(audioName);
}

void SimpleUIParticlePlayer::Fields(Engine::FieldVisitor& v) {
    SimpleUIBase::Fields(v);
    v("isResetPosition", isResetPosition);
    v("particlesToPlay", particlesToPlay);
}

void SimpleUIParticlePlayer::DoAction(TriggerType type) {
    if (type != triggerType) return;
    if (!particlesToPlay) {
        Engine::Log::Warning("No particles assigned: " + Name());
        return;
    }
    if (isResetPosition) {
        Engine::Transform& place = particlesToPlay->Transform();
        const Engine::Vector3 here = Transform().Position();
        place.SetPosition({here.x, here.y, place.Position().z});
    }
    particlesToPlay->Play();
}

// ---- Pins ----------------------------------------------------------------------------------------------------------

void SimpleUIPin::Fields(Engine::FieldVisitor& v) {
    v("target", target);
    v("followPosition", followPosition);
    v("followRotation", followRotation);
    v("followScale", followScale);
    v("followRectSize", followRectSize);
    v("offsetPos", offsetPos);
}

void SimpleUIPin::Pin() {
    if (!target || IsDying()) return;
    Engine::Transform& place = Transform();
    if (followPosition) place.SetPosition(target->Position() + offsetPos);
    if (followRotation) place.SetRotation(target->Rotation());
    if (followScale) place.SetLocalScale(target->LocalScale());
    const auto* const from = target->Object().Rect();
    if (auto* const rect = Object().Rect(); followRectSize && rect && from) rect->SetSizeDelta(from->SizeDelta());
}
