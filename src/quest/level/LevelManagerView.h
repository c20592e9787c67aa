#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "async/composable/CoroutineExecuter.h"
#include "async/executors/Executor.h"
#include "battle/view/stage/ILevelPhase.h"
#include "engine/math/Random.h"
#include "engine/scene/Component.h"
#include "quest/interaction/DropItemData.h"
#include "quest/level/ActorManager.h"
#include "quest/level/ILevelManager.h"
#include "quest/level/QuestActorPresetHelper.h"
#include "quest/road/CameraViewBoundPresenter.h"
#include "quest/road/CharacterArrangeCaculator.h"
#include "quest/road/LevelRoadView.h"
#include "quest/road/QuestWalkingPresenter.h"
#include "ui/common/IBackButtonRegister.h"

class EmoticonStage;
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
    std::function<int()> GetPlayerGem;
    Tavrin::Omber::Common::IBackButtonRegister* BackButton = nullptr;
    Tavrin::Omber::Analytics::IAnalytics* Analytics = nullptr;
    Engine::Ref<Tavrin::Omber::GUI::ILoadingOverlayView> LoadingOverlay;

    std::uint32_t Seed = 0;  // of all that chance decides in it
};

// Plays a level: sets it up, and lets walk, battles and cutscenes take turns until it is over; the battle data tell how
// it ended. On the root of a scene that has a camera with its view bound, and "Actors".
class LevelManagerView final : public Engine::Component, public ILevelManager {
public:
    LevelManagerView();
    ~LevelManagerView() override;

    // Once.
    void EnterLevel(LevelEntry entry);
    // The back key, or its button: asks whether to give up. Nobody leaves a battle lesson.
    void OnLeaveQuestButton() override;
    bool IsLeaving() const { return _isLeaving; }

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    // ---- For events and phases ----
    const Tavrin::Omber::Quest::LevelInfo& Level() const override { return *_entry.Level; }
    ActorManager& Actors() override { return *_actorManager; }
    Tavrin::Omber::QuestRoad::LevelRoadView& Road() override { return *_questRoadView; }
    Tavrin::Omber::QuestRoad::QuestWalkingPresenter& WalkingPresenter() override { return *_walkingPresenter; }
    Tavrin::Omber::QuestRoad::CameraViewBoundPresenter& ViewBoundPresenter() override { return *_viewBoundPresenter; }
    float AlignDuration() const override { return _viewBound->AlignDurationBeforeBattle(); }
    Tavrin::Omber::Common::GUIUtility::PointerButton* WalkButton() override;
    bool IsNextActingBattle() const override { return _isNextActingBattle; }
    void SwitchPhase(const Tavrin::Omber::Quest::QuestEventTriggeredInfo& info) override;
    void StopWalking(bool isLeaveWalkPhase) override;
    void OnSkipPhaseButton() override;
    void SwitchLevel(const std::string& sceneName, std::shared_ptr<Tavrin::Omber::Quest::LevelInfo> level) override;
    Tavrin::Tessel::Routine EndOnFailure(Tavrin::Tessel::Routine work) override;
    void RunBeside(Tavrin::Tessel::Routine work) override { _executor.Add(EndOnFailure(std::move(work))); }
    Engine::Ref<Tavrin::Omber::GUI::ILoadingOverlayView> LoadingOverlay() override { return _entry.LoadingOverlay; }
    Tavrin::Tessel::Routine ShowError(Engine::ErrorPtr error) override;
    void LevelEnd(Tavrin::Omber::LeaveQuestResult result) override;

    // ---- Who is there, and where ----
    Views Friends() override { return _actorManager->Friends(); }
    Views FriendCasters() override { return _actorManager->FriendCasters(); }
    Views Enemies() override { return _actorManager->Enemies(); }
    Views AssistantViews() override { return _actorManager->Assistants(); }
    std::vector<std::shared_ptr<BattleModel::AssistantSkill>> AssistantSkills() override {
        return _actorManager->AssistantSkills();
    }
    void ReplaceEnemy(std::size_t index, IBattleCharacterView& view) override {
        _actorManager->ReplaceEnemy(index, view);
    }
    IBattleCharacterView* GetSummonEnemy(std::string_view assetName) override {
        return _actorManager->GetSummonEnemy(assetName);
    }
    IBattleCharacterView* CreateSummonSlot() override { return &_actorManager->CreateSummonSlot(); }
    void OnNewFriendLoaded() override;
    void ArrangeFriendCharacters();
    void ArrangeEnemyCharacters(const Engine::Vector3& eventPos, std::span<const float> adjustX,
                                std::span<const float> adjustZ) override;
    void ArrangeAssistantView() override;
    Engine::Vector3 GetFriendSlot(int index, const Engine::Vector3& roadPoint) override;
    Engine::Vector3 GetViewerCenter(const Engine::Vector3& roadPoint) override;

    // ---- For battles and timelines ----
    std::shared_ptr<BattleData> PlayerBattleData() override { return _entry.Data; }
    Engine::Random& BattleRandom() override { return _random; }
    int GetPlayerGem() override { return _entry.GetPlayerGem ? _entry.GetPlayerGem() : 0; }
    bool HasCutscene() override;
    Tavrin::Omber::Analytics::IAnalytics* Analytics() override { return _entry.Analytics; }
    ILevelPhase* CurrentPhase() override { return _currentPhase.Get(); }
    const ITargetableManager* CurrentTargetableManager() override;
    CameraRuler* Ruler() override { return _cameraRuler.Get(); }
    SceneCameraRenderPath* RenderPath() override { return _renderPath.Get(); }
    IFloatingTexts* FloatingTexts() override { return _texts.Get(); }
    void ShowFlashLight(std::function<void()> task) override;
    const Engine::SceneObject* EffectTemplate(const std::string& key) override;
    std::shared_ptr<Kyrra::KSequenceAsset> SequenceAsset(const std::string& key) override;
    Tavrin::Omber::Common::Audio::IAudioManagerPresenter* MainAudioPresenter() override;
    IDialogBox* DialogBox() override;
    void ShowEmoticon(const std::string& actorTag, EmoticonType emoticon, float seconds) override;
    void ClearEmoticons(const std::string& actorTag) override;
    ICameraRuler* GetRuler() override;
    Engine::Camera* MainCamera() override;
    Engine::Camera* BottomUICamera() override;
    IColorControls* SkillMask() override;
    Engine::Transform* ViewBound() override { return _viewBound->GetActingTransform(); }
    void UpdateViewBoundSizeRate(float rate) override { _viewBoundPresenter->UpdateViewBoundSizeRate(rate); }
    const Engine::Spline* RoadSpline() override { return &_questRoadView->RoadSpline(); }
    Engine::Transform* GetTransformByActorTag(const std::string& tag) override {
        return _actorManager->GetTransformByTag(tag);
    }
    std::vector<ITargetable*> Battlers(bool enemies) override;

private:
    using Routine = Tavrin::Tessel::Routine;

    Engine::Component& CreateNextPhase(const Engine::ClassInfo& phase) override;

    void BuildScene();
    void OpenInterface();
    void BuildInteractions(const Engine::SceneObject& level);
    void Initialize();
    Routine Begin();
    Routine AfterActing();
    void Ask(const char* term, std::function<void()> yes);
    void Leave(std::function<void()> endAction);
    Routine GoDark(std::function<void()> endAction);
    void ReleaseCurrentQuest();
    bool IsBattleTutorial() const;
    std::vector<Engine::Transform*> FriendBodies() const;

    LevelEntry _entry;
    LevelEventModel* _eventModel = nullptr;  // the entry's
    Engine::Random _random;

    Engine::Ref<CameraRuler> _cameraRuler;
    Engine::Ref<SceneCameraRenderPath> _renderPath;
    Engine::Ref<Tavrin::Omber::QuestRoad::CameraViewBound> _viewBound;
    Engine::Ref<IFloatingTexts> _texts;
    Engine::Ref<EmoticonStage> _emoticons;
    Engine::Ref<Tavrin::Omber::QuestRoad::LevelRoadView> _questRoadView;
    Engine::Ref<Engine::SceneObject> _phaseNode;
    Engine::Ref<ILevelPhase> _currentPhase;

    std::unique_ptr<ActorManager> _actorManager;
    std::unique_ptr<Tavrin::Omber::QuestRoad::CharacterArrangeCaculator> _arrangeCalculator;
    std::unique_ptr<Tavrin::Omber::QuestRoad::CameraViewBoundPresenter> _viewBoundPresenter;
    std::unique_ptr<Tavrin::Omber::QuestRoad::QuestWalkingPresenter> _walkingPresenter;
    // None where nothing can be touched.
    Engine::Ref<Tavrin::Omber::QuestSceneView::InteractionPointCollector> _interactionPoints;

    std::optional<Tavrin::Omber::Quest::QuestActorPresetHelper> _actorPresetHelper;

    int _currentBattleIndex = 0;
    bool _isNextActingBattle = false;
    bool _isLeaving = false;  // the first end counts
    Tavrin::Omber::Common::BackGuard _backAction;

    Dravel::CoroutineExecuter _executer{*this};  // the phases
    Tavrin::Tessel::Executor _executor{*this};   // fades, and the end
    Tavrin::Tessel::Executor _questions{*this};  // to the player, until the level is left
};

}  // namespace GamePlay
