#pragma once

#include <memory>
#include <span>
#include <string>

#include "async/executors/Routine.h"
#include "battle/view/stage/IBattleLevel.h"
#include "engine/core/Error.h"
#include "engine/scene/ClassInfo.h"
#include "quest/events/ILevelPhaseManager.h"
#include "ui/shell/ILoadingOverlayView.h"

class ActorManager;
namespace Tavrin::Omber::QuestRoad {
class CameraViewBoundPresenter;
class LevelRoadView;
class QuestWalkingPresenter;
}  // namespace Tavrin::Omber::QuestRoad
namespace Tavrin::Omber::Quest {
class LevelInfo;
}
namespace Tavrin::Omber::Common::GUIUtility {
class PointerButton;
}

namespace GamePlay {

// The level that is played, as its events and phases change it.
class ILevelManager : public IBattleLevel, public ILevelPhaseManager {
public:
    // Throws when no level is played.
    static ILevelManager& Playing();

    virtual const Tavrin::Omber::Quest::LevelInfo& Level() const = 0;
    virtual ActorManager& Actors() = 0;
    virtual Tavrin::Omber::QuestRoad::LevelRoadView& Road() = 0;
    virtual Tavrin::Omber::QuestRoad::QuestWalkingPresenter& WalkingPresenter() = 0;
    virtual Tavrin::Omber::QuestRoad::CameraViewBoundPresenter& ViewBoundPresenter() = 0;
    // Seconds in which the camera comes to rest when a walk ends.
    virtual float AlignDuration() const = 0;
    // The whole view, for drags that walk the team; none where nobody can walk.
    virtual Tavrin::Omber::Common::GUIUtility::PointerButton* WalkButton() = 0;
    // As soon as the present event is over, a battle begins at the same place.
    virtual bool IsNextActingBattle() const = 0;

    // Ends the present phase's component, and puts one of this class in its place. SwitchPhase enters it.
    template <class T>
    T& CreateNextPhase() {
        return static_cast<T&>(CreateNextPhase(Engine::ClassOf<T>()));
    }
    // Asks whether to give up.
    virtual void OnLeaveQuestButton() = 0;
    // For good, or for the player to go on.
    virtual void StopWalking(bool isLeaveWalkPhase) = 0;
    // Asks whether to skip what is going on.
    virtual void OnSkipPhaseButton() = 0;
    virtual void SwitchLevel(const std::string& sceneName, std::shared_ptr<Tavrin::Omber::Quest::LevelInfo> level) = 0;

    // The same work; when it fails, the level ends: nobody is left waiting in one that can't go on.
    virtual Tavrin::Tessel::Routine EndOnFailure(Tavrin::Tessel::Routine work) = 0;
    // Beside the phases, until the level is left.
    virtual void RunBeside(Tavrin::Tessel::Routine work) = 0;
    // Shown while the level waits for a server; may be none.
    virtual Engine::Ref<Tavrin::Omber::GUI::ILoadingOverlayView> LoadingOverlay() = 0;
    // Until the player has read what is wrong.
    virtual Tavrin::Tessel::Routine ShowError(Engine::ErrorPtr error) = 0;

    // Enemies around a point of the road, with the shifts that their set wants.
    virtual void ArrangeEnemyCharacters(const Engine::Vector3& eventPos, std::span<const float> adjustX,
                                        std::span<const float> adjustZ) = 0;
    // The team has changed.
    virtual void OnNewFriendLoaded() = 0;

protected:
    virtual Engine::Component& CreateNextPhase(const Engine::ClassInfo& phase) = 0;
};

}  // namespace GamePlay
