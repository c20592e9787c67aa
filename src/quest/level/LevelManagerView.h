#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "async/composable/CoroutineExecuter.h"
#include "battle/view/stage/IBattleLevel.h"
#include "battle/view/stage/ILevelPhase.h"
#include "engine/scene/Component.h"
#include "quest/events/ILevelPhaseManager.h"
#include "quest/interaction/DropItemData.h"
#include "quest/level/ActorManager.h"
#include "quest/level/LevelScenery.h"
#include "quest/level/QuestActorPresetHelper.h"
#include "quest/road/QuestWalkingPresenter.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/ILoadingOverlayView.h"

class LevelEventModel;
class QuestBundleOperation;
namespace Tavrin::Omber::QuestSceneView {
class InteractionPointCollector;
}

namespace GamePlay {

// What a level is entered with. All of its assets are loaded, or on their way.
struct LevelEntry {
    std::string SceneName;
    std::shared_ptr<Tavrin::Omber::Quest::LevelInfo> Level;  // a copy for this run, which its events remember
    std::shared_ptr<BattleData> Data;
    std::vector<Tavrin::Omber::Quest::DropItemData> DropItems;  // the quest's chests
    Engine::Random* Chance = nullptr;                           // deals them out, where the level has places for them
    std::shared_ptr<QuestBundleOperation> Assets;               // given back at the end; may be none
    // The quest goes on there. Called once this level has gone dark.
    std::function<void(const std::string& sceneName, std::shared_ptr<Tavrin::Omber::Quest::LevelInfo> level)>
        SwitchSubQuest;
    // Each may be none.
    Tavrin::Omber::Common::IBackButtonRegister* BackButton = nullptr;
    Engine::Ref<Tavrin::Omber::GUI::ILoadingOverlayView> LoadingOverlay;

    std::uint32_t Seed = 0;  // of all that chance decides in it
};

// Plays a level: sets it up, and lets walk, battles and cutscenes take turns until it is over; the battle data tell how
// it ended. On the root of a scene that has a camera with its view bound, and "Actors".
class LevelManagerView final : public Engine::Component, public IBattleLevel, public ILevelPhaseManager {
public:
    LevelManagerView();
    ~LevelManagerView() override;

    // Once.
    void EnterLevel(LevelEntry entry);
    // The back key, or its button: asks whether to give up. Nobody leaves a battle lesson.
    void OnLeaveQuestButton();
    // Asks whether to skip what is going on.
    void OnSkipPhaseButton();
    bool IsLeaving() const { return _isLeaving; }

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    // ---- Its parts ----
    const Tavrin::Omber::Quest::LevelInfo& Level() const { return *_entry.Level; }
    ActorManager& Actors() override { return *_actorManager; }
    LevelScenery& Scenery() override { return *_scenery; }
    const std::shared_ptr<BattleData>& PlayerBattleData() override { return _entry.Data; }
    Tavrin::Omber::QuestRoad::QuestWalkingPresenter& WalkingPresenter() { return *_walkingPresenter; }

    // ---- For events and phases ----
    // None before the first one.
    ILevelPhase* CurrentPhase() const { return _currentPhase.Get(); }
    Dravel::CoroutineExecuter* PhaseExecuter() const { return _currentPhase ? &_currentPhase->Executer() : nullptr; }
    bool HasCutscene() override;
    // As soon as the present event is over, a battle begins at the same place.
    bool IsNextActingBattle() const { return _isNextActingBattle; }
    // Ends the present phase's component, and puts one of this class in its place. SwitchPhase enters it.
    template <class T>
    T& CreateNextPhase() {
        T& next = static_cast<T&>(CreateNextPhase(Engine::ClassOf<T>()));
        next.SetLevel(*this);
        return next;
    }
    void SwitchPhase(const Tavrin::Omber::Quest::QuestEventTriggeredInfo& info) override;
    void SkipPhase();
    void RestartCurrentPhase();
    // For good, or for the player to go on.
    void StopWalking(bool isLeaveWalkPhase);
    void SwitchLevel(const std::string& sceneName, std::shared_ptr<Tavrin::Omber::Quest::LevelInfo> level);
    void LevelEnd(Tavrin::Omber::LeaveQuestResult result) override;

    // The same work; when it fails, the level ends: nobody is left waiting in one that can't go on.
    Tavrin::Tessel::Routine EndOnFailure(Tavrin::Tessel::Routine work);
    // Beside the phases, until the level is left.
    void RunBeside(Tavrin::Tessel::Routine work) { _beside.Run(EndOnFailure(std::move(work))); }
    // Shown while the level waits for a server; may be none.
    Engine::Ref<Tavrin::Omber::GUI::ILoadingOverlayView> LoadingOverlay() { return _entry.LoadingOverlay; }
    // Until the player has read what is wrong.
    Tavrin::Tessel::Routine ShowError(Engine::ErrorPtr error);

private:
    using Routine = Tavrin::Tessel::Routine;

    Engine::Component& CreateNextPhase(const Engine::ClassInfo& phase);

    Routine Begin();
    void BuildScene();
    void BuildInteractions(const Engine::SceneObject& level);
    void StartWalk();
    void OpenInterface();
    Routine AfterActing();
    void Ask(const char* term, std::function<void()> yes);
    void WinUnlessMoreFollows();
    void CountDeaths();
    void Leave(std::function<void()> endAction);
    Routine GoDark(std::function<void()> endAction);
    void ReleaseCurrentQuest();
    bool IsBattleTutorial() const;

    LevelEntry _entry;
    LevelEventModel* _eventModel = nullptr;  // the entry's

    std::unique_ptr<LevelScenery> _scenery;
    std::unique_ptr<ActorManager> _actorManager;
    std::unique_ptr<Tavrin::Omber::QuestRoad::QuestWalkingPresenter> _walkingPresenter;
    std::optional<Tavrin::Omber::Quest::QuestActorPresetHelper> _actorPresetHelper;
    // None where nothing can be touched.
    Engine::Ref<Tavrin::Omber::QuestSceneView::InteractionPointCollector> _interactionPoints;

    Engine::Ref<Engine::SceneObject> _phaseNode;
    Engine::Ref<ILevelPhase> _currentPhase;
    int _currentBattleIndex = 0;
    bool _isNextActingBattle = false;
    bool _isEveryFightWon = false;  // of this level
    bool _isLeaving = false;        // the first end counts
    Tavrin::Omber::Common::BackGuard _backAction;

    Dravel::CoroutineExecuter _phases{*this};
    Dravel::CoroutineExecuter _beside{*this};  // questions, finds and fades, in the time that a timeline may slow down
};

}  // namespace GamePlay
