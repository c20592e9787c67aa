#include "quest/level/LevelManagerView.h"

#include <algorithm>
#include <numeric>

#include "assets/AssetFactory.h"
#include "async/composable/ExecuterTable.h"
#include "async/monads/Monad.h"
#include "async/util/DeltaTimer.h"
#include "async/util/GameObjectPool.h"
#include "battle/model/core/BattleManager.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/camera/SceneCameras.h"
#include "battle/view/interface/BottomUIController.h"
#include "battle/view/interface/CustomUIController.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/phase/GamePlayCheckContent.h"
#include "battle/view/stage/BattleData.h"
#include "battle/view/stage/IBattleTutorials.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/anim/Spline.h"
#include "engine/core/Error.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "engine/ui/Button.h"
#include "net/http/RequestError.h"
#include "quest/events/ActingEvents.h"
#include "quest/hud/BottomTextPopupView.h"
#include "quest/hud/LeaveQuestButton.h"
#include "quest/interaction/InteractionPointCollector.h"
#include "quest/level/LevelInfo.h"
#include "quest/phases/WalkingManagerView.h"
#include "quest/preload/QuestBundleOperation.h"
#include "quest/road/SceneryActor.h"
#include "quest/talk/DialogMaid.h"
#include "quest/talk/DialogPool.h"
#include "quest/talk/EmoticonContainer.h"
#include "sequencer/model/KSequence.h"
#include "ui/common/GameAudio.h"
#include "ui/common/PointerButton.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"

namespace GamePlay {

using namespace Engine;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::QuestRoad;
using Dravel::CoroutinePtr;
using Dravel::Predefined::LogicCoroutine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

constexpr Vector3 kScenePosition{0, 0, 100};
constexpr float kFadeSeconds = 1, kSoundFadeSeconds = 0.3f;

template <class T>
T* FindBelow(const SceneObject& object) {
    T* const found = object.GetInChildren<T>(true);
    if (!found) throw Exception(Format("{0} has no {1}", object.Name(), ShortTypeName<T>()));
    return found;
}

void Put(IBattleCharacterView& view, const Vector3& place) {
    view.Body().SetPosition(place);
    view.Body().SetLocalScale({1, 1, 1});
    view.Body().SetLocalEulerAngles({0, view.IsEnemy() ? 180.0f : 0, 0});
}

std::string Say(const char* term) {
    const auto text = Localization::Current().Translate(term);
    return text ? *text : Format("Localized string [{0}] not found.", term);
}

}  // namespace

ILevelManager& ILevelManager::Playing() {
    auto* const level = dynamic_cast<ILevelManager*>(ILevelStage::Current());
    if (!level) throw Exception("no level is played");
    return *level;
}

LevelManagerView::LevelManagerView() = default;
LevelManagerView::~LevelManagerView() = default;

void LevelManagerView::OnEnable() { ExecuterTable::RegisterExecuter(_executer, true); }
void LevelManagerView::OnDisable() { ExecuterTable::UnregisterExecuter(_executer); }
void LevelManagerView::OnUpdate() {
    const float delta = DeltaTimer::Timer().DeltaTime();
    _questions.Resume(delta);
    _executor.Resume(delta);
}

// ---- The beginning -------------------------------------------------------------------------------------------------

void LevelManagerView::EnterLevel(LevelEntry entry) {
    _entry = std::move(entry);
    _random.Seed(_entry.Seed);
    BattleModel::IBattleManager::GlobalRandom().Seed(~_entry.Seed);  // the rules have a row of their own
    SetCurrent(this);
    _executor.Add(EndOnFailure(Begin()));
}

Routine LevelManagerView::EndOnFailure(Routine work) {
    const auto job = Tavrin::Tessel::Monad::Do<Tavrin::Tessel::None>(
        [held = std::make_shared<Routine>(std::move(work))](auto&) -> Routine { co_yield std::move(*held); });
    co_yield job->Do();
    if (!job->Error()) co_return;
    Log::Error("the level can't go on: " + job->Error()->Text());
    LevelEnd(LeaveQuestResult::QuestError);
}

Routine LevelManagerView::Begin() {
    if (!_entry.Level->EventData) throw Exception("nothing happens in the level " + _entry.Level->Name);
    _eventModel = &*_entry.Level->EventData;
    BuildScene();
    _actorManager->SetupFriends(_entry.Data->BattleTeam.Battlers);
    _actorManager->SetupAssistants(_entry.Data->BattleTeam.Assistants);
    Initialize();
    OpenInterface();
    _backAction = {_entry.BackButton, [this] { OnLeaveQuestButton(); }};
    if (_renderPath) _renderPath->SetMaskColor({0, 0, 0, 1});
    co_yield _actorPresetHelper->PresetActors(*_actorManager);
    _walkingPresenter->TransportTo(_questRoadView->GetRoadPointDistance(_eventModel->GetBeginIndex()));
    _cameraRuler->IntoWalk();
    _cameraRuler->UpdateCameraAtOnce();
    co_yield _walkingPresenter->TryTriggerEventPointUnderFoot();
    if (_renderPath) co_yield _renderPath->FadeMaskColor({0, 0, 0, 0}, kFadeSeconds);
}

void LevelManagerView::BuildScene() {
    _viewBound = FindBelow<CameraViewBound>(Object());
    _cameraRuler = FindBelow<CameraRuler>(Object());
    _renderPath = Object().GetInChildren<SceneCameraRenderPath>(true);
    _texts = Object().GetInChildren<IFloatingTexts>(true);
    _emoticons = Object().GetInChildren<EmoticonStage>(true);
    auto& factory = Part<AssetFactory>();
    SceneObject* actors = Object().FindChild("Actors");
    if (!actors) actors = SceneObject::Create("Actors", &Object());
    _phaseNode = SceneObject::Create("Current Phase", &Object());
    _actorManager = std::make_unique<ActorManager>(*this, factory, *actors);

    const auto scene =
        factory.LoadAssetFromBundle<Template>(BrenvaleAssetType::LevelData_LevelScenePrefab, _entry.SceneName);
    if (!scene) throw Exception("there is no scene " + _entry.SceneName);
    SceneObject* const level = Instantiate(&scene->Root(), {.parent = &Object()});
    level->Transform().SetPosition(kScenePosition);
    _questRoadView = FindBelow<LevelRoadView>(*level);
    _questRoadView->RoadSpline().Refresh();
    for (SceneryActor* thing : level->GetAllInChildren<SceneryActor>()) {
        _actorManager->AddActor(thing->Tag(), thing->Object());
    }
    BuildInteractions(*level);
}

void LevelManagerView::BuildInteractions(const SceneObject& level) {
    std::vector<Quest::DropItemData> items = _entry.DropItems;
    // Some lay in the levels before this one.
    std::erase_if(items,
                  [&](const auto& item) { return std::ranges::count(_entry.Data->PickedDropItemIds, item.Id) > 0; });
    _interactionPoints = level.GetInChildren<QuestSceneView::InteractionPointCollector>(true);
    if (!_interactionPoints) {
        for (const Quest::DropItemData& item : items) _entry.Data->PickItem(item.Id);
        return;
    }
    auto* const ui = dynamic_cast<Component*>(IBattleUI::Current());
    _interactionPoints->Initialize({
        .Executor = _executor,
        .Random = *_entry.Chance,
        .Team = _actorManager->Friends(),
        .ItemRecord = *_entry.Data,
        .DropItems = std::move(items),
        .AudioPresenter = MainAudioPresenter(),
        .PopupView = ui ? ui->GetInChildren<QuestGUI::IBottomTextPopupView>(true) : nullptr,
    });
}

void LevelManagerView::OpenInterface() {
    CustomUIController* const ui = CustomUIController::Controller();
    if (!ui || !_entry.BackButton) return;
    ui->Dialogs().Initialize(*_entry.BackButton, MainAudioPresenter());
    ui->LeaveButton().Clicked.Connect(Owned(), [this] { OnLeaveQuestButton(); });
    ui->LeaveButton().Object().SetActive(!IsBattleTutorial());
    for (auto* button : ui->Object().GetAllInChildren<QuestGUI::LeaveQuestButton>(true)) {
        button->Object().SetActive(!IsBattleTutorial());
    }
    ui->Bottom().SetAssistants();
}

void LevelManagerView::Initialize() {
    LevelRoadView& road = *_questRoadView;
    const float begin = road.GetRoadPointDistance(0);
    const float leftLimit = road.GetRoadPointPosition(0).x;
    _arrangeCalculator = std::make_unique<CharacterArrangeCaculator>(*_viewBound, road.RoadSpline(), *_cameraRuler);
    _viewBoundPresenter = std::make_unique<CameraViewBoundPresenter>(*_viewBound, _viewBound->GetProperty(), leftLimit);
    _walkingPresenter = std::make_unique<QuestWalkingPresenter>(QuestWalkingModel(road.RoadLength(), begin), road,
                                                                *_viewBoundPresenter, *_eventModel, *this);
    // The team is measured as the camera will see it.
    _viewBoundPresenter->UpdateViewBound(Box3::FromSize(road.GetRoadPointPosition(_eventModel->GetBeginIndex()), {}));
    _cameraRuler->UpdateCameraAtOnce();
    OnNewFriendLoaded();
    _actorPresetHelper.emplace(*_eventModel, road);
}

// ---- The phases ----------------------------------------------------------------------------------------------------

Component& LevelManagerView::CreateNextPhase(const ClassInfo& phase) {
    for (Component* component : std::vector(_phaseNode->Components())) {
        if (dynamic_cast<ILevelPhase*>(component)) Destroy(component);
    }
    Component& next = *_phaseNode->Attach(phase);
    _currentPhase = dynamic_cast<ILevelPhase*>(&next);
    return next;
}

void LevelManagerView::SwitchPhase(const Quest::QuestEventTriggeredInfo& info) {
    if (info.isQuestEnd || _isLeaving) return;
    _isNextActingBattle = info.isNextAtSamePoint && dynamic_cast<BattleEventPoint*>(info.nextActingEvent);
    if (info.IsActingEventTriggered()) {
        if (_interactionPoints) _interactionPoints->SetClickable(false);
        _currentPhase->OnPhaseLeaved.Connect([this, end = info.OnTriggeredActingEventEnd](ILevelPhase&) {
            end();
            if (_interactionPoints) _interactionPoints->SetClickable(true);
        });
    } else if (dynamic_cast<WalkingManagerView*>(_currentPhase.Get())) {
        return;
    } else {
        ILevelManager::CreateNextPhase<WalkingManagerView>();
    }

    ILevelPhase& phase = *_currentPhase;
    auto* const battle = dynamic_cast<BattleManagerView*>(&phase);
    const int battleCount = _eventModel->GetBattleCount();
    if (battle && ++_currentBattleIndex == battleCount && _eventModel->IsLastSubQuest()) {
        battle->IgnorePlayerTeamDeathInEndCondition();
    }
    CoroutinePtr run = std::make_shared<LogicCoroutine>(EndOnFailure(phase.BeforeProcessCoroutine()));
    IBattleUI* const ui = IBattleUI::Current();
    if (battle && ui && !HasCutscene()) run = run + ui->StartBattleTip(_currentBattleIndex, battleCount);
    if (battle && _entry.Data->BattleTutorialManager) {
        battle->SetBattleTutorialManager(*_entry.Data->BattleTutorialManager);
    }
    run = run / EndOnFailure(phase.ProcessCoroutine());
    if (info.IsActingEventTriggered()) run = run / EndOnFailure(AfterActing());
    phase.Enter();
    _executer.Run(std::move(run));
}

Routine LevelManagerView::AfterActing() {
    co_yield _actorPresetHelper->PresetActors(*_actorManager);
    co_yield _walkingPresenter->TryTriggerEventPointUnderFoot();
}

void LevelManagerView::StopWalking(bool isLeaveWalkPhase) {
    auto* const walk = dynamic_cast<WalkingManagerView*>(_currentPhase.Get());
    if (isLeaveWalkPhase && walk) walk->isInWalkingPhase = false;
    _walkingPresenter->StopWalking();
}

bool LevelManagerView::HasCutscene() { return _eventModel && _eventModel->HasCutscene(); }

const ITargetableManager* LevelManagerView::CurrentTargetableManager() {
    return dynamic_cast<const ITargetableManager*>(_currentPhase.Get());
}

// ---- Questions -----------------------------------------------------------------------------------------------------

void LevelManagerView::Ask(const char* term, std::function<void()> yes) {
    IBattleUI* const ui = IBattleUI::Current();
    if (_isLeaving || !ui || !ui->CheckPanelSmall() || !ui->GamePlayCheckPanelContent()) return;
    ui->GamePlayCheckPanelContent()->SetContent(Say(term));
    ui->SetActive(false);
    _questions.Add([](Ref<CheckPanel> panel, Ref<GamePlayCheckContent> content, std::function<void()> yes) -> Routine {
        co_yield panel->Confirm(content.Get());
        if (IBattleUI* bar = IBattleUI::Current()) bar->SetActive(true);
        if (panel->Yes()) yes();
    }(ui->CheckPanelSmall(), ui->GamePlayCheckPanelContent(), std::move(yes)));
}

Routine LevelManagerView::ShowError(ErrorPtr error) {
    const Ref<IBattleUI> ui = IBattleUI::Current();
    if (ui) co_yield GamePlayCheckContent::UntilFree(ui->GamePlayCheckPanelContent());
    if (!ui || !ui->InformPanel() || !ui->GamePlayCheckPanelContent()) co_return;
    auto& texts = Part<Localization>();
    ui->GamePlayCheckPanelContent()->SetContent(
        texts.TranslateOrTerm(Tavrin::Net::ExtractMessage(*error, texts.Language())));
    co_yield ui->InformPanel()->Show(ui->GamePlayCheckPanelContent());
}

bool LevelManagerView::IsBattleTutorial() const {
    const auto& lessons = _entry.Data->BattleTutorialManager;
    return lessons && lessons->IsBattleTutorial(_entry.Level->Name);
}

void LevelManagerView::OnLeaveQuestButton() {
    if (IsBattleTutorial()) return;
    Ask("giveUpBattle", [this] { LevelEnd(LeaveQuestResult::QuestQuit); });
}

void LevelManagerView::OnSkipPhaseButton() {
    // Not the one that has followed meanwhile.
    Ask("skipCutscene", [this, asked = _currentPhase] {
        if (asked && asked == _currentPhase) asked->Skip();
    });
}

// ---- The end -------------------------------------------------------------------------------------------------------

void LevelManagerView::LevelEnd(LeaveQuestResult result) {
    if (_isLeaving) return;
    if (const auto& lessons = _entry.Data->BattleTutorialManager) lessons->ForceQuitTutorial();
    if (_actorManager) {
        const Views friends = Friends();
        _entry.Data->DeathHeroCount = std::accumulate(friends.begin(), friends.end(), 0,
                                                      [](int sum, auto* view) { return sum + view->DeathCount(); });
    }
    Leave([this, result] {
        const bool isLesson = IsBattleTutorial();
        MainAudioPresenter()->StopAllSFX(kSoundFadeSeconds, isLesson || !HasCutscene());
        // One that was lost is given again.
        if (isLesson) {
            _entry.Data->BattleTutorialManager->SetIsShowingBattleTutorial(result != LeaveQuestResult::QuestSuccess);
        }
        _entry.Data->SetBattleResult(result);
    });
}

void LevelManagerView::SwitchLevel(const std::string& sceneName, std::shared_ptr<Quest::LevelInfo> level) {
    Leave([this, sceneName, level] {
        MainAudioPresenter()->StopAllSFX(kSoundFadeSeconds);
        if (_entry.SwitchSubQuest) _entry.SwitchSubQuest(sceneName, level);
    });
}

void LevelManagerView::Leave(std::function<void()> endAction) {
    if (std::exchange(_isLeaving, true)) return;
    _executer.Clear();
    _questions.Clear();
    _executor.Add(GoDark(std::move(endAction)));
}

Routine LevelManagerView::GoDark(std::function<void()> endAction) {
    _backAction.TakeBack();
    if (IBattleUI* ui = IBattleUI::Current()) ui->SwitchUI(nullptr);
    co_yield NextFrame;
    if (_currentPhase) _currentPhase->Skip();
    if (_renderPath && !IsBattleTutorial()) co_yield _renderPath->FadeMaskColor({0, 0, 0, 1}, kFadeSeconds);
    ReleaseCurrentQuest();
    endAction();
}

void LevelManagerView::ReleaseCurrentQuest() {
    if (_actorManager) {
        _actorManager->ClearFriends();
        _actorManager->ClearEnemies();
        _actorManager->ClearAssistants();
        _actorManager->ClearCutsceneActor();
    }
    if (_eventModel) _eventModel->ReleaseAllEventRefAssets();
    Part<DialogPool>().Release();
    GameObjectPool::Instance().Release(false, true);
    if (_entry.Assets) std::exchange(_entry.Assets, nullptr)->Release();
}

// ---- Places --------------------------------------------------------------------------------------------------------

std::vector<Engine::Transform*> LevelManagerView::FriendBodies() const {
    std::vector<Engine::Transform*> bodies;
    for (auto* const view : _actorManager->Friends()) bodies.push_back(&view->Body());
    return bodies;
}

void LevelManagerView::OnNewFriendLoaded() {
    _questRoadView->InitLevelRoad(Friends(), _arrangeCalculator->GetTeamOffsetInBounds(FriendBodies()),
                                  _viewBound->CenterToTeamBackLength());
    ArrangeFriendCharacters();
}

void LevelManagerView::ArrangeFriendCharacters() {
    const auto slots = _arrangeCalculator->GetFriendSlots(FriendBodies(), _viewBound->Bounds().centre);
    for (std::size_t i = 0; i < slots.size(); ++i) Put(*Friends()[i], slots[i]);
}

void LevelManagerView::ArrangeEnemyCharacters(const Vector3& eventPos, std::span<const float> adjustX,
                                              std::span<const float> adjustZ) {
    std::vector<Engine::Transform*> bodies;
    for (auto* const view : Enemies()) bodies.push_back(&view->Body());
    const auto slots = _arrangeCalculator->GetEnemySlots(bodies, eventPos, adjustX, adjustZ);
    for (std::size_t i = 0; i < slots.size(); ++i) Put(*Enemies()[i], slots[i]);
}

void LevelManagerView::ArrangeAssistantView() {
    const Vector3 slot = _arrangeCalculator->GetAssistantsSlots(_viewBound->Bounds().centre);
    for (auto* const view : AssistantViews()) Put(*view, slot);
}

Vector3 LevelManagerView::GetFriendSlot(int index, const Vector3& roadPoint) {
    const auto slots = _arrangeCalculator->GetFriendSlots(FriendBodies(), roadPoint);
    return index >= 0 && index < std::ssize(slots) ? slots[static_cast<std::size_t>(index)] : roadPoint;
}

Vector3 LevelManagerView::GetViewerCenter(const Vector3& roadPoint) {
    const auto slots = _arrangeCalculator->GetFriendSlots(FriendBodies(), roadPoint);
    if (slots.empty()) return roadPoint;
    Box3 team = Box3::FromSize(slots.front(), {});
    for (const Vector3& slot : slots) team.Grow(slot);
    return ForwardViewBoundResolver(_viewBound->GetProperty()).CalculateViewBounds(team).centre;
}

// ---- For battles and timelines -------------------------------------------------------------------------------------

void LevelManagerView::ShowFlashLight(std::function<void()> task) {
    _executor.Add([](Ref<::SceneCameraRenderPath> path, std::function<void()> task) -> Routine {
        if (path) co_yield path->FadeMaskColor({1, 1, 1, 1}, 0.2f);
        if (task) task();
        if (path) co_yield path->FadeMaskColor({1, 1, 1, 0}, 0.5f);
    }(_renderPath, std::move(task)));
}

const SceneObject* LevelManagerView::EffectTemplate(const std::string& key) {
    const auto effect = Part<AssetFactory>().LoadAssetFromBundle<Template>(BrenvaleAssetType::VFXPrefab, key);
    return effect ? &effect->Root() : nullptr;
}

std::shared_ptr<Kyrra::KSequenceAsset> LevelManagerView::SequenceAsset(const std::string& key) {
    const auto asset =
        Part<AssetFactory>().LoadAssetFromBundle<Kyrra::KSequenceAsset>(BrenvaleAssetType::CutsceneSequence, key);
    return asset ? std::shared_ptr<Kyrra::KSequenceAsset>(asset.Slot(), asset.Get()) : nullptr;
}

Common::Audio::IAudioManagerPresenter* LevelManagerView::MainAudioPresenter() {
    return &Part<Common::Audio::GameAudio>().Presenter();
}

IDialogBox* LevelManagerView::DialogBox() { return DialogMaid::Current(); }

void LevelManagerView::ShowEmoticon(const std::string& actorTag, EmoticonType emoticon, float seconds) {
    Engine::Transform* const actor = GetTransformByActorTag(actorTag);
    if (_emoticons && actor) _emoticons->Show(*actor, emoticon, seconds);
}

void LevelManagerView::ClearEmoticons(const std::string& actorTag) {
    if (const Engine::Transform* const actor = GetTransformByActorTag(actorTag)) EmoticonStage::Clear(*actor);
}

Common::GUIUtility::PointerButton* LevelManagerView::WalkButton() { return Get<Common::GUIUtility::PointerButton>(); }

ICameraRuler* LevelManagerView::GetRuler() { return _cameraRuler.Get(); }
Camera* LevelManagerView::MainCamera() { return CameraRuler::MainCamera(); }
Camera* LevelManagerView::BottomUICamera() {
    const CameraManager* const cameras = CameraManager::Instance();
    return cameras ? cameras->GetBottomUICamera() : nullptr;
}
IColorControls* LevelManagerView::SkillMask() { return _renderPath ? &_renderPath->SkillMask() : nullptr; }

std::vector<ITargetable*> LevelManagerView::Battlers(bool enemies) {
    const Views views = enemies ? Enemies() : Friends();
    return {views.begin(), views.end()};
}

}  // namespace GamePlay
