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
#include "battle/view/interface/BottomUIController.h"
#include "battle/view/interface/CustomUIController.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/phase/GamePlayCheckContent.h"
#include "battle/view/stage/BattleData.h"
#include "battle/view/stage/IBattleTutorials.h"
#include "engine/core/Error.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "engine/ui/Button.h"
#include "net/http/RequestError.h"
#include "quest/events/ActingEvents.h"
#include "quest/hud/BottomTextPopupView.h"
#include "quest/hud/LeaveQuestButton.h"
#include "quest/hud/WalkerUIGroup.h"
#include "quest/interaction/InteractionPointCollector.h"
#include "quest/level/LevelInfo.h"
#include "quest/phases/WalkingManagerView.h"
#include "quest/preload/QuestBundleOperation.h"
#include "quest/road/LevelRoadView.h"
#include "quest/road/SceneryActor.h"
#include "quest/talk/CutsceneUIGroup.h"
#include "quest/talk/DialogPool.h"
#include "ui/common/GameAudio.h"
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

constexpr float kSoundFadeSeconds = 0.3f;

std::string Say(const char* term) {
    const auto text = Localization::Current().Translate(term);
    return text ? *text : Format("Localized string [{0}] not found.", term);
}

}  // namespace

LevelManagerView::LevelManagerView() = default;
LevelManagerView::~LevelManagerView() = default;

void LevelManagerView::OnEnable() { ExecuterTable::RegisterExecuter(_phases, true); }
void LevelManagerView::OnDisable() { ExecuterTable::UnregisterExecuter(_phases); }
void LevelManagerView::OnUpdate() { _beside.Update(DeltaTimer::Timer().DeltaTime()); }

// ---- The beginning -------------------------------------------------------------------------------------------------

void LevelManagerView::EnterLevel(LevelEntry entry) {
    _entry = std::move(entry);
    _entry.Data->BattleRandom.Seed(_entry.Seed);
    BattleModel::IBattleManager::GlobalRandom().Seed(~_entry.Seed);  // the rules have a row of their own
    RunBeside(Begin());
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
    _eventModel->SetLevel(*this);
    BuildScene();
    SetCurrent(this);
    if (const auto& team = _entry.Data->BattleTeam; !team.Battlers.empty()) {
        _actorManager->SetupFriends(team.Battlers);
        _actorManager->SetupAssistants(team.Assistants);
    }
    StartWalk();
    OpenInterface();
    _backAction = {_entry.BackButton, [this] { OnLeaveQuestButton(); }};
    if (_scenery->RenderPath) _scenery->RenderPath->SetMaskColor({0, 0, 0, 1});
    co_yield _actorPresetHelper->PresetActors(*_actorManager);
    _walkingPresenter->TransportTo(_scenery->Road->GetRoadPointDistance(_eventModel->GetBeginIndex()));
    _scenery->Ruler->IntoWalk();
    _scenery->Ruler->UpdateCameraAtOnce();
    co_yield _walkingPresenter->TryTriggerEventPointUnderFoot();
    co_yield _scenery->FadeInLevel();
}

void LevelManagerView::BuildScene() {
    SceneObject* actors = Object().FindChild("Actors");
    if (!actors) actors = SceneObject::Create("Actors", &Object());
    _phaseNode = SceneObject::Create("Current Phase", &Object());
    auto& factory = Part<AssetFactory>();
    _scenery = std::make_unique<LevelScenery>(Object(), _entry.SceneName, factory,
                                              Part<Common::Audio::GameAudio>().Presenter(), _beside);
    _scenery->Ui = Part<Scenes>().Find<IBattleUI>();
    _actorManager = std::make_unique<ActorManager>(*_entry.Level, factory, *actors, *_scenery);
    for (SceneryActor* thing : _scenery->Scene->GetAllInChildren<SceneryActor>()) {
        _actorManager->AddActor(thing->Tag(), thing->Object());
    }
    BuildInteractions(*_scenery->Scene);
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
    auto* const ui = dynamic_cast<Component*>(_scenery->Ui.Get());
    _interactionPoints->Initialize({
        .Executer = _beside,
        .Random = *_entry.Chance,
        .Team = _actorManager->Friends(),
        .ItemRecord = *_entry.Data,
        .DropItems = std::move(items),
        .AudioPresenter = _scenery->MainAudioPresenter(),
        .PopupView = ui ? ui->GetInChildren<QuestGUI::IBottomTextPopupView>(true) : nullptr,
    });
}

void LevelManagerView::OpenInterface() {
    auto* const ui = dynamic_cast<CustomUIController*>(_scenery->Ui.Get());
    if (!ui || !_entry.BackButton) return;
    ui->Dialogs().Initialize(*_entry.BackButton, _scenery->MainAudioPresenter());
    ui->Bottom().SetAssistants(_actorManager->Assistants());
    const auto addWayOut = [this](Button& button) {
        button.Clicked.Connect(Owned(), [this] { OnLeaveQuestButton(); });
        button.Object().SetActive(!IsBattleTutorial());
    };
    addWayOut(ui->LeaveButton());
    for (auto* way : ui->Object().GetAllInChildren<QuestGUI::LeaveQuestButton>(true)) {
        if (auto* button = way->Get<Button>()) addWayOut(*button);
    }
    if (auto* walk = ui->GetInChildren<WalkerUIGroup>(true)) walk->SetLevel(*this);
    if (auto* talk = ui->GetInChildren<CutsceneUIGroup>(true)) {
        talk->SkipButton().Clicked.Connect(Owned(), [this] { OnSkipPhaseButton(); });
    }
}

void LevelManagerView::StartWalk() {
    const LevelRoadView& road = *_scenery->Road;
    _walkingPresenter =
        std::make_unique<QuestWalkingPresenter>(QuestWalkingModel(road.RoadLength(), road.GetRoadPointDistance(0)),
                                                *_scenery->Road, *_scenery->BoundPresenter, *_eventModel, *this);
    // The team is measured as the camera will see it.
    _scenery->BoundPresenter->UpdateViewBound(
        Box3::FromSize(road.GetRoadPointPosition(_eventModel->GetBeginIndex()), {}));
    _scenery->Ruler->UpdateCameraAtOnce();
    _actorManager->OnNewFriendLoaded();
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
        CreateNextPhase<WalkingManagerView>();
    }

    ILevelPhase& phase = *_currentPhase;
    CoroutinePtr run = std::make_shared<LogicCoroutine>(EndOnFailure(phase.BeforeProcessCoroutine()));
    if (auto* const battle = dynamic_cast<BattleManagerView*>(&phase)) {
        const int number = ++_currentBattleIndex, count = _eventModel->GetBattleCount();
        if (number == count) {
            if (_eventModel->IsLastSubQuest()) battle->IgnorePlayerTeamDeathInEndCondition();
            battle->OnWon.Connect([this] {
                _isEveryFightWon = true;
                WinUnlessMoreFollows();
            });
        }
        if (!HasCutscene()) run = run + _scenery->Ui->StartBattleTip(number, count);
        if (const auto& lessons = _entry.Data->BattleTutorialManager) battle->SetBattleTutorialManager(*lessons);
    }
    run = run / EndOnFailure(phase.ProcessCoroutine());
    if (info.IsActingEventTriggered()) run = run / EndOnFailure(AfterActing());
    phase.Enter();
    _phases.Run(std::move(run));
}

Routine LevelManagerView::AfterActing() {
    co_yield _actorPresetHelper->PresetActors(*_actorManager);
    co_yield _walkingPresenter->TryTriggerEventPointUnderFoot();
}

void LevelManagerView::StopWalking(bool isLeaveWalkPhase) {
    auto* const walk = dynamic_cast<WalkingManagerView*>(_currentPhase.Get());
    if (isLeaveWalkPhase && walk) {
        walk->isInWalkingPhase = false;
        _scenery->Ui->StopUIFunction();  // else whoever still holds a key sets them going again
    }
    _walkingPresenter->StopWalking();
}

void LevelManagerView::SkipPhase() {
    if (_currentPhase) _currentPhase->Skip();
}

void LevelManagerView::RestartCurrentPhase() {
    if (_currentPhase) _currentPhase->Restart();
}

bool LevelManagerView::HasCutscene() { return _eventModel && _eventModel->HasCutscene(); }

// ---- Questions -----------------------------------------------------------------------------------------------------

void LevelManagerView::Ask(const char* term, std::function<void()> yes) {
    IBattleUI& ui = *_scenery->Ui;
    if (_isLeaving || !ui.CheckPanelSmall() || !ui.GamePlayCheckPanelContent()) return;
    ui.GamePlayCheckPanelContent()->SetContent(Say(term));
    ui.SetActive(false);
    _beside.Run([](Ref<IBattleUI> ui, std::function<void()> yes) -> Routine {
        const Ref<CheckPanel> panel = ui->CheckPanelSmall();
        co_yield panel->Confirm(ui->GamePlayCheckPanelContent());
        ui->SetActive(true);
        if (panel->Yes()) yes();
    }(&ui, std::move(yes)));
}

Routine LevelManagerView::ShowError(ErrorPtr error) {
    const Ref<IBattleUI> ui = _scenery->Ui;
    co_yield GamePlayCheckContent::UntilFree(ui->GamePlayCheckPanelContent());
    if (!ui->InformPanel() || !ui->GamePlayCheckPanelContent()) co_return;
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
    CountDeaths();
    if (result == LeaveQuestResult::QuestSuccess) _entry.Data->Win();
    Leave([this, result] {
        const bool isLesson = IsBattleTutorial();
        auto& audio = Part<Common::Audio::GameAudio>().Presenter();
        audio.StopAllSFX(kSoundFadeSeconds, isLesson || !HasCutscene());
        audio.StopMusic(Common::Audio::MusicType::Battle, kSoundFadeSeconds);  // one that wasn't won still plays
        _entry.Data->SetBattleResult(result);
        // One that was lost is given again.
        const bool isLost = _entry.Data->BattleResult != LeaveQuestResult::QuestSuccess;
        if (isLesson) _entry.Data->BattleTutorialManager->SetIsShowingBattleTutorial(isLost);
    });
}

// From then on nobody loses the quest but by turning back: not by closing the game, nor by a talk that can't go on.
void LevelManagerView::WinUnlessMoreFollows() {
    if (!_isEveryFightWon || _entry.Data->IsWon || _eventModel->IsFightAhead()) return;
    CountDeaths();
    _entry.Data->Win();
}

void LevelManagerView::CountDeaths() {
    if (!_actorManager) return;
    const auto& friends = _actorManager->Friends();
    _entry.Data->DeathHeroCount = std::accumulate(friends.begin(), friends.end(), 0,
                                                  [](int sum, auto* view) { return sum + view->DeathCount(); });
}

void LevelManagerView::SwitchLevel(const std::string& sceneName, std::shared_ptr<Quest::LevelInfo> level) {
    WinUnlessMoreFollows();  // the next level may not have been known when the last enemy fell
    Leave([this, sceneName, level] {
        Part<Common::Audio::GameAudio>().Presenter().StopAllSFX(kSoundFadeSeconds);
        if (_entry.SwitchSubQuest) _entry.SwitchSubQuest(sceneName, level);
    });
}

void LevelManagerView::Leave(std::function<void()> endAction) {
    if (std::exchange(_isLeaving, true)) return;
    _phases.Clear();
    _beside.Clear();
    _beside.Run(GoDark(std::move(endAction)));
}

Routine LevelManagerView::GoDark(std::function<void()> endAction) {
    _backAction.TakeBack();
    if (_scenery && _scenery->Ui) _scenery->Ui->SwitchUI(nullptr);
    co_yield NextFrame;
    SkipPhase();
    // After a lesson at once: what follows begins in the dark.
    if (_scenery) co_yield _scenery->FadeOutLevel(IsBattleTutorial() ? 0.0f : 1.0f);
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

}  // namespace GamePlay
