#pragma once

// What timelines want of the level they are played in. The level's manager is one; a test brings its own.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Referable.h"
#include "engine/math/Color.h"
#include "sequencer/model/Enums.h"
#include "sequencer/stage/Bodies.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Engine {
class Camera;
class SceneObject;
class Spline;
}  // namespace Engine
namespace Kyrra {
class KSequenceAsset;
}

// The camera that follows the team. Of several shakes the strongest counts.
class ICameraRuler {
public:
    virtual ~ICameraRuler() = default;
    virtual void SetAdditiveRotation(float degree) = 0;
    // The camera of cutscenes in the place of the usual one, and back.
    virtual void SwitchToCGMode() = 0;
    virtual void SwitchToNormalMode() = 0;
    virtual void StartShake() = 0;
    virtual void SetShakeStrength(float x, float y) = 0;
    virtual void SetShakeSpeed(float speed) = 0;
    virtual void StopShake() = 0;
    virtual void ResetCameraShake() = 0;
};

// A colour that several users mix, each by an id of his own.
class IColorControls {
public:
    virtual ~IColorControls() = default;
    virtual int RequestControl() = 0;
    virtual void SetControl(int id, const Engine::Color& color) = 0;
    virtual void ReleaseControl(int id) = 0;
};

// The box in which people speak.
class IDialogBox {
public:
    virtual ~IDialogBox() = default;
    // Without any faces.
    virtual void Init() = 0;
    virtual void Hide() = 0;
    // Looks a line up and begins to show it.
    virtual void ShowDialog(std::string_view dialogKey) = 0;
    virtual void UpdateProgress(float seconds) = 0;
    // The whole page at once, and on to the next one unless a tap is to do that.
    virtual void SkipProgress(bool waitForInput) = 0;
    virtual bool IsFinished() const = 0;
};

// Who is there, for timelines. By itself: nobody.
class IStageActors {
public:
    // None for an unknown tag.
    virtual Engine::Transform* GetTransformByTag([[maybe_unused]] const std::string& tag) { return nullptr; }
    // The battlers of one side.
    virtual std::vector<ITargetable*> Battlers([[maybe_unused]] bool enemies) { return {}; }
    // Where the team's members and the middle of the view are while the team stands at a point of the road.
    virtual Engine::Vector3 GetFriendSlot([[maybe_unused]] int index, const Engine::Vector3& roadPoint) {
        return roadPoint;
    }
    virtual Engine::Vector3 GetViewerCenter(const Engine::Vector3& roadPoint) { return roadPoint; }
};

// How it looks and sounds, for timelines. What isn't there is absent, and they do without.
class IStageScenery {
public:
    virtual ~IStageScenery() = default;

    // Assets by their keys. Nothing is loaded here: what wasn't prepared isn't there.
    virtual const Engine::SceneObject* EffectTemplate([[maybe_unused]] const std::string& key) { return nullptr; }
    virtual std::shared_ptr<Kyrra::KSequenceAsset> SequenceAsset([[maybe_unused]] const std::string& key) { return {}; }

    virtual Tavrin::Omber::Common::Audio::IAudioManagerPresenter* MainAudioPresenter() { return nullptr; }
    virtual IDialogBox* DialogBox() { return nullptr; }
    // Over the head of an actor; without a limit of time, until the next Clear.
    virtual void ShowEmoticon([[maybe_unused]] Engine::Transform& actor, [[maybe_unused]] EmoticonType emoticon,
                              [[maybe_unused]] float seconds) {}
    virtual void ClearEmoticons([[maybe_unused]] const Engine::Transform& actor) {}

    virtual ICameraRuler* GetRuler() { return nullptr; }
    virtual Engine::Camera* MainCamera() { return nullptr; }
    virtual Engine::Camera* BottomUICamera() { return nullptr; }
    // Darkens the scene behind a skill.
    virtual IColorControls* SkillMask() { return nullptr; }
    // The area that the camera keeps in view, and its size.
    virtual Engine::Transform* ViewBound() { return nullptr; }
    virtual void UpdateViewBoundSizeRate([[maybe_unused]] float rate) {}
    virtual const Engine::Spline* RoadSpline() { return nullptr; }
};

// A level, as timelines know it; by itself, one with nobody and nothing.
class ILevelStage {
public:
    virtual ~ILevelStage() = default;

    // The one that is played, or an empty one. Timelines are stored with bodies, buffs and cutscenes, whose makers know
    // no level that they could hand on. Whoever is it says so, and is forgotten when it goes.
    static ILevelStage& Current();
    static void SetCurrent(ILevelStage* stage) { _current = stage; }

    virtual IStageActors& Actors();
    virtual IStageScenery& Scenery();

private:
    static inline Engine::Ref<ILevelStage> _current;
};
