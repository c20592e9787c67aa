#pragma once

// A level and battlers that write down what timelines ask of them.

#include <map>

#include "engine/anim/Spline.h"
#include "engine/render/Rig.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"
#include "sequencer/Recording.h"
#include "sequencer/Sequencer.h"
#include "sequencer/players/SkillTiming.h"
#include "sequencer/stage/ILevelStage.h"
#include "ui/common/TransformControl.h"

namespace Kyrra {

using namespace Tavrin::Omber::Common::Audio;

// A battler whose rig stands below "Rig/skeleton".
class Battler : public Component,
                public ISkillPerformer,
                public ITargetable,
                public IAnchoredMultiTransform,
                public IRigStateControl,
                public IViewObject {
public:
    bool enemy = false;
    int stops = 0;       // requests to stand still
    std::string state;   // that it was asked to show
    std::string layers;  // that it was lifted to

    Engine::Transform& Body() const override { return Transform(); }
    bool IsEnemy() const override { return enemy; }
    Engine::Transform* GetActingTransform() const override { return GetActingTransform("skeleton"); }
    Engine::Transform* GetActingTransform(std::string_view name) const override {
        const SceneObject* child = Object().FindChild("Rig/" + std::string(name));
        return child ? &child->Transform() : nullptr;
    }
    void SetRigStateFreeze(bool freeze) override { stops += freeze ? 1 : -1; }
    void SetRigStateByString(std::string_view name) override { state = name; }
    void ReleaseRigStateFromBT() override { state.clear(); }
    void FocusTo(int layer) override { layers += "+" + std::to_string(layer); }
    void UnfocusFrom(int layer) override { layers += "-" + std::to_string(layer); }
};

class Stage : public Referable,
              public ILevelStage,
              public IStageActors,
              public IStageScenery,
              public ICameraRuler,
              public IColorControls,
              public IDialogBox,
              public IAudioManagerPresenter {
public:
    TestApp app{RegisterSequencer};
    std::string trace;  // what was asked of the level
    std::map<std::string, SceneObject*> effects;
    std::map<std::string, Engine::Transform*> actors;
    std::vector<ITargetable*> friends, enemies;
    const Spline* road = nullptr;
    bool hasSaidAll = true;  // the line in the box

    Stage() { ILevelStage::SetCurrent(this); }
    ~Stage() override {
        for (const auto& [key, effect] : effects) Scenes::FreeTemplate(effect);
    }

    // With animations of a second each, one of which repeats.
    Battler& AddBattler(const std::string& name, const Vector3& place) {
        auto* root = app.Create(name);
        root->Transform().SetPosition(place);
        auto& battler = *root->AddComponent<Battler>();
        auto* rig = app.Create("Rig", root);
        rig->AddComponent<AnimationTarget>();
        auto* skeleton = app.Create("skeleton", rig);
        auto pictures = std::make_unique<Engine::Rig>();
        pictures->animations = {
            {"Attack", {.seconds = 1}}, {"Blink", {.seconds = 0.05f}}, {"Idle", {.seconds = 1, .loop = true}}};
        skeleton->AddComponent<SkeletonRenderer>()->rig = AssetRef<Engine::Rig>(std::move(pictures));
        skeleton->AddComponent<TargetablePartCollector>();
        app.Create("HitClose", skeleton)->Transform().SetLocalPosition({1, 0, 0});
        app.Create("HitCenter", skeleton)->Transform().SetLocalPosition({0, 1, 0});
        return battler;
    }
    void AddEffect(const std::string& key) {
        effects[key] = app.Scenes().BuildTemplate([&] { return SceneObject::Create(key); });
    }
    // On an object of its own below a battler, marked as a skill.
    KSequence& AddSkill(Battler& caster, const std::string& name) {
        auto* object = app.Create(name, &caster.Object());
        object->AddComponent<GamePlay::BattleSkillView>();
        return KSequence::CreateSequence(object);
    }

    IStageActors& Actors() override { return *this; }
    IStageScenery& Scenery() override { return *this; }

    const SceneObject* EffectTemplate(const std::string& key) override {
        return effects.contains(key) ? effects[key] : nullptr;
    }
    IAudioManagerPresenter* MainAudioPresenter() override { return this; }
    IDialogBox* DialogBox() override { return this; }
    ICameraRuler* GetRuler() override { return this; }
    IColorControls* SkillMask() override { return this; }
    const Spline* RoadSpline() override { return road; }
    Engine::Transform* GetTransformByTag(const std::string& tag) override { return actors[tag]; }
    std::vector<ITargetable*> Battlers(bool ofEnemies) override { return ofEnemies ? enemies : friends; }
    void UpdateViewBoundSizeRate(float rate) override { Note("view {0:0.00}", rate); }
    void ShowEmoticon(Engine::Transform& actor, EmoticonType face, float) override {
        Note("{0} {1}", actor.Object().Name(), NameOf(face));
    }
    void ClearEmoticons(const Engine::Transform& actor) override { Note("{0} calm", actor.Object().Name()); }

    void SetAdditiveRotation(float degree) override { Note("rotate {0:0.0}", degree); }
    void SwitchToCGMode() override { Note("cg"); }
    void SwitchToNormalMode() override { Note("normal"); }
    void StartShake() override { Note("shake"); }
    void SetShakeStrength(float x, float y) override { Note("strength {0:0.0} {1:0.0}", x, y); }
    void SetShakeSpeed(float speed) override { Note("speed {0:0.0}", speed); }
    void StopShake() override { Note("still"); }
    void ResetCameraShake() override { Note("reset"); }

    int RequestControl() override { return Note("mask"), _masks++; }
    void SetControl(int id, const Color& color) override { Note("mask {0} {1:0.00}", id, color.a); }
    void ReleaseControl(int id) override { Note("unmask {0}", id); }

    void Init() override { Note("box"); }
    void Hide() override { Note("hide"); }
    void ShowDialog(std::string_view key) override {
        Note("say {0}", key);
        hasSaidAll = false;
    }
    void UpdateProgress(float) override {}
    void SkipProgress(bool) override { hasSaidAll = true; }
    bool IsFinished() const override { return hasSaidAll; }

    void StopAll() override {}
    std::string PlaySFX(std::string_view key, AudioSFXType, std::string_view tag, bool loop, float volume, float, float,
                        float) override {
        Note(loop ? "loop {0} {1:0.0}" : "sound {0} {1:0.0}", key, volume);
        return tag.empty() ? "SFX_0" : std::string(tag);
    }
    std::string PlayMusic(std::string_view key, MusicType type, bool, float, float, float, float) override {
        return Note("music {0} {1}", key, NameOf(type)), "";
    }
    void StopMusic(MusicType type, float) override { Note("silence {0}", NameOf(type)); }
    void StopSFX(std::string_view tag, float) override { Note("stop {0}", tag); }
    void StopAllSFX(float, bool) override {}
    void PauseSFX(std::string_view) override {}
    void ResumeSFX(std::string_view) override {}
    void PlayGameAudio(std::string_view, float) override {}
    void SetVolume(std::string_view tag, float volume) override { Note("volume {0} {1:0.0}", tag, volume); }
    bool IsPlaying(MusicType) override { return false; }
    bool IsPlaying(std::string_view) override { return false; }
    void SwitchSnapshot(MusicSnapshot snapshot, float) override { Note("mixer {0}", NameOf(snapshot)); }
    float MusicVolume() const override { return 1; }
    float SFXVolume() const override { return 1; }
    float GetCurrentAudioTime(std::string_view) override { return 0; }
    void UpdateMusicVolume(float) override {}
    void UpdateSFXVolume(float) override {}

private:
    template <class... Values>
    void Note(std::string_view format, const Values&... values) {
        if (!trace.empty()) trace += ", ";
        trace += Format(format, values...);
    }

    int _masks = 0;
};

// A timeline with a performer, an owner and, if wished, one target.
inline Box<KTimeline> OwnerTimeline(AbstractOwnerType owner, bool withTarget = false) {
    Box<KTimeline> timeline = KAbstractOwnerTimeline::Create();
    timeline->AsOwnerTimeline()->TargetList()[KAbstractOwnerTimeline::OWNER]->SetType(owner);
    if (withTarget) {
        timeline->AsOwnerTimeline()->AddTarget(std::make_shared<VirtualTarget>(AbstractOwnerType::SkillTarget));
    }
    return timeline;
}

template <class Track, class... Events>
KTrack& AddTrack(KTimeline& timeline, Track track, Events... events) {
    KTrack& added = KObjectExtension::Add(timeline, Box<KTrack>(std::move(track)));
    (KObjectExtension::Add(added, Box<KEvent>(std::move(events))), ...);
    return added;
}

// An event of these frames, changed as wished.
template <class Event>
Event At(int start, int end, auto&& change) {
    Event event;
    event.SetFrameRange({start, end});
    change(event);
    return event;
}
template <class Event>
Event At(int start, int end) {
    return At<Event>(start, end, [](Event&) {});
}

}  // namespace Kyrra
