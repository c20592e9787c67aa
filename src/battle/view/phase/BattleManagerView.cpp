#include "battle/view/phase/BattleManagerView.h"

#include <algorithm>
#include <utility>

#include "async/executors/Coroutine.h"
#include "async/executors/Defer.h"
#include "async/util/DeltaTimer.h"
#include "async/util/GameObjectPool.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/rules/Conditions.h"
#include "battle/model/rules/Groups.h"
#include "battle/model/rules/Integers.h"
#include "battle/model/stones/StonePanel.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/phase/BattleTutorialExecutor.h"
#include "battle/view/phase/RestartBattleWindowPresenter.h"
#include "battle/view/phase/ResultDisplay.h"
#include "battle/view/stage/BattleData.h"
#include "battle/view/stage/IBattleLevel.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
#include "engine/ui/Input.h"
#include "sequencer/players/KSequenceCollector.h"

namespace GamePlay {

using namespace Engine;
using namespace BattleModel;
using Tavrin::Omber::LeaveQuestResult;
using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::IReturn;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;
using Window = RestartBattleWindowPresenter;

namespace {

// How long everybody waits for a body that doesn't do what it should.
constexpr float kPatience = 10;
constexpr float kQuiet = 0.5f;  // seconds: whoever has just hurried a talk along would spend his first stones
constexpr float kIntoBattleSeconds = 0.667f, kLeaveBattleSeconds = 0.767f;  // of the curtains
constexpr Vector3 kNowhere{1e6f, 1e6f, 0};

bool IsOutOfPose(const IBattleCharacterView& view) {
    const Engine::Transform* acting = view.GetActingTransform();
    if (!acting) return false;
    return acting->LocalPosition().Length() > 0.1f || acting->LocalScale() != Vector3{1, 1, 1} || !view.IsVisible();
}

// Whoever has no sequence for a skill still takes a moment, so that one sees what it did.
std::shared_ptr<const Kyrra::SkillControlTime> TimeWithoutSequence() {
    auto time = std::make_shared<Kyrra::SkillControlTime>();
    time->endTime = 0.25f;
    time->LengthTime = 0.5f;
    return time;
}

}  // namespace

// The battle without a picture, in the order in which its parts need each other.
struct BattleManagerView::Rules {
    explicit Rules(Random& random)
        : player(data, interpreter, random),
          enemies(data, interpreter),
          manager(data, interpreter, player, enemies, random) {}

    BattleDataModel data;
    BattleCommandInterpreter interpreter;
    PlayerBattleCommander player;
    AiBattleCommander enemies;
    BattleManager manager;
};

BattleManagerView::BattleManagerView() = default;
BattleManagerView::~BattleManagerView() = default;

// ---- Setting up ----------------------------------------------------------------------------------------------------

IBattleLevel& BattleManagerView::Level() {
    IBattleLevel* level = IBattleLevel::Current();
    if (!level) throw Exception("a battle needs a level");
    return *level;
}

BattleManagerView::Views BattleManagerView::Team() {
    Views team = Level().FriendCasters();
    for (IBattleCharacterView* view : Level().Friends()) {
        if (std::ranges::find(team, view) == team.end()) team.push_back(view);
    }
    return team;
}

void BattleManagerView::IgnorePlayerTeamDeathInEndCondition() {
    if (_endCondition) return;
    using BuffEnums::CharacterIntegerField;
    _endCondition = CharGroupCondition(
        PVEEnemyTeam(true),
        IntCompareC(IntFieldC(CharacterIntegerField::HP), NumericCompareOperator::Equal, ConstantIntC(0)), true);
}

void BattleManagerView::SetBattleTutorialManager(IBattleTutorialManager& manager) {
    _tutorials = std::make_unique<BattleTutorialExecutor>(*this, manager);
}

BattleManager& BattleManagerView::Model() {
    if (!_rules) ConstructModel(false);
    return _rules->manager;
}

void BattleManagerView::Know(IBattleCharacterView& view) {
    if (const auto& model = view.getModel()) _modelToView[model.get()] = &view;
}

void BattleManagerView::ConstructModel(bool reloadAllBattlerModel) {
    IBattleLevel& level = Level();
    _modelToView.clear();
    _rules = std::make_unique<Rules>(level.BattleRandom());
    if (const auto data = level.PlayerBattleData()) {
        _rules->data.PlayerAccountLevel = data->PlayerAccountLevel;
        _rules->data.QuestClearCount = data->QuestClearCount;
    }
    const auto models = [&](const Views& views, bool anew) {
        std::vector<BattlerPtr> battlers;
        for (IBattleCharacterView* view : views) battlers.push_back(anew ? view->GetNewModel() : view->getModel());
        return battlers;
    };
    BattleManager& manager = _rules->manager;
    manager.LoadEnemies(models(level.Enemies(), reloadAllBattlerModel));
    manager.LoadFriends(models(level.Friends(), reloadAllBattlerModel));
    manager.LoadFriendCasters(models(level.FriendCasters(), false));
    manager.LoadAssistants(level.AssistantSkills());
    for (const Views& views : {level.Enemies(), Team(), level.AssistantViews()}) {
        for (IBattleCharacterView* view : views) Know(*view);
    }
}

void BattleManagerView::SetStonePanel(BattleTurn side, std::shared_ptr<StonePanel> board) {
    Model().SetStonePanel(side, board);
    if (IBattleUI* ui = IBattleUI::Current()) ui->Board().SetPanel(std::move(board));
}

// ---- The phase -----------------------------------------------------------------------------------------------------

bool BattleManagerView::IsCharacterNeedReset() const {
    const auto isOut = [](IBattleCharacterView* view) { return !view->IsEmpty() && IsOutOfPose(*view); };
    return std::ranges::any_of(Level().Friends(), isOut) || std::ranges::any_of(Level().Enemies(), isOut);
}

IBattleIndicator* BattleManagerView::Indicator() {
    if (!_indicator) _indicator = Part<Scenes>().Find<IBattleIndicator>();
    return _indicator.Get();
}

void BattleManagerView::Enter() {
    IBattleLevel& level = Level();
    IBattleUI* const ui = IBattleUI::Current();
    if (ui) {
        ui->SwitchUI(this);
        SetClickable(false);
    }
    if (CameraRuler* ruler = level.Ruler()) {
        ruler->IntoBattle();
        ruler->UpdateCamera();
    }
    SetCurrent(this);
    // Behind the curtain nobody sees how they take their places.
    if (IsCharacterNeedReset() && !(ui && ui->HasCurtainFallen())) level.ShowFlashLight({});
    level.ArrangeAssistantView();
    for (const Views& views : {level.Enemies(), level.AssistantViews(), Team()}) {
        for (IBattleCharacterView* view : views) view->IntoBattle();
    }
    for (IBattleCharacterView* view : level.Enemies()) {
        const SceneObject& body = view->BodyObject();
        Log::Debug(
            Format("im {0}, id: {1}, phase: {2}", body.Name(), body.Id(), static_cast<int>(view->CurrentPhase())));
        // The rules count its turns only once everybody is ready.
        if (const auto* enemy = dynamic_cast<const EnemyCharacter*>(view->getModel().get())) {
            view->OnStateForceUpdateView(enemy->Hp(), enemy->Armor(), enemy->InitialCoolDown());
        }
    }
    Model().EndCondition = _endCondition;
    if (IBattleIndicator* indicator = Indicator()) {
        indicator->SetFriendCasters(level.FriendCasters());
        indicator->SetEnemies(level.Enemies());
        indicator->SetAssistants(level.AssistantViews());
    }
    if (_tutorials) _tutorials->OnBattleStart();
}

Routine BattleManagerView::BeforeProcessCoroutine() {
    if (Level().HasCutscene()) {
        Log::Debug("Battle Start with cutscene");
        CameraRuler* ruler = Level().Ruler();
        if (IBattleUI* ui = IBattleUI::Current()) ui->PlayIntoBattle("black_out");
        if (ruler) ruler->SetCameraSmooth(false);
        co_yield Coroutine::Sleep(kIntoBattleSeconds);
        if (IsDying()) co_return;
        if ((ruler = Level().Ruler())) ruler->SetCameraSmooth(true);
    }
    const auto all = [] {
        Views views = Level().Enemies();
        const Views friends = Level().Friends();
        views.insert(views.end(), friends.begin(), friends.end());
        return views;
    };
    for (IBattleCharacterView* view : all()) view->SetCharacterInfoVisible(true);
    const auto findLate = [&]() -> IBattleCharacterView* {
        const Views views = all();
        const auto late = std::ranges::find_if(views, [](IBattleCharacterView* view) {
            return !view->IsEmpty() && view->ReadyForPhase() != CharacterPhase::BATTLE;
        });
        return late == views.end() ? nullptr : *late;
    };
    for (float waited = 0; IBattleCharacterView* late = findLate(); waited += Clock().Delta()) {
        if (waited > kPatience) {
            Log::Error(Format("{0} isn't ready for the battle, which begins all the same", late->BodyObject().Name()));
            break;
        }
        co_yield NextFrame;
        if (IsDying()) co_return;
    }

    IBattleUI* const ui = IBattleUI::Current();
    if (ui) ui->StartUIFunction();
    if (IBattleIndicator* indicator = Indicator()) {
        if (const Views friends = Level().Friends(); !friends.empty()) indicator->SetFriendAssignedTarget(*friends[0]);
        if (const Views enemies = Level().Enemies(); !enemies.empty()) indicator->SetEnemyAssignedTarget(*enemies[0]);
        indicator->ShowAssignedIndicator();
    }
    if (!_tutorials || !_tutorials->SetupBeforeBattle()) {
        if (ui && ui->Board().IsPanelExists()) {
            Model().SetStonePanel(BattleTurn::FriendTurn, ui->Board().Panel());
        } else {
            auto stones = std::make_unique<StoneGenerator>(Level().BattleRandom());
            SetStonePanel(BattleTurn::FriendTurn, std::make_shared<StonePanel>(std::move(stones)));
        }
    }
    for (IBattleCharacterView* view : Level().Friends()) view->UpdateStonePanelDeadOrAlive();
}

Routine BattleManagerView::ProcessCoroutine() {
    _isOver = false;
    // Whoever was pressed in the talk before may have gone before the finger did.
    if (IBattlerInfo* info = IBattlerInfo::Current()) info->ReleaseTargetInfo();
    const auto battle = Tavrin::Tessel::Monad::Do<BattleResult>(
        [this](IReturn<BattleResult>& result) { return BattleCoroutine(result); });
    _executer.Run(battle->Do());
    for (float waited = 0; !_executer.Finished();) {
        _executer.Update(Clock().Delta());
        co_yield NextFrame;
        if (IsDying()) co_return;
        // Performances that are still going on may end; one that never does holds nobody up.
        if (_isOver) waited += Clock().Delta();
        if (waited <= kPatience) continue;
        Log::Error("something of the battle never ends, and is left");
        _executer.Clear();
    }

    if (Current() == this) SetCurrent(nullptr);
    if (IBattlerInfo* info = IBattlerInfo::Current()) info->ReleaseTargetInfo();
    LetBattlersGo();
    if (Level().HasCutscene()) {
        Log::Debug("Battle End with cutscene");
        if (IBattleUI* ui = IBattleUI::Current()) ui->PlayLeaveBattle("black_in");
        co_yield Coroutine::Sleep(kLeaveBattleSeconds);
        if (IsDying()) co_return;
    }
    Log::Debug("battle leave");
    if (battle->Error()) Log::Error("a battle ended with an error: " + battle->Error()->Text());
    const BattleResult result = battle->Error() ? BattleResult::Error : battle->Result();
    if (result == BattleResult::Success) {
        OnPhaseLeaved(*this);
        OnPhaseLeaved.DisconnectAll();
    } else {
        Level().LevelEnd(result == BattleResult::Fail ? LeaveQuestResult::QuestFail : LeaveQuestResult::QuestError);
    }
}

void BattleManagerView::LetBattlersGo() {
    for (const Views& views : {Team(), Level().Enemies(), Level().AssistantViews()}) {
        for (IBattleCharacterView* view : views) view->LeaveBattle();
    }
    if (IBattleIndicator* indicator = Indicator()) indicator->HideAssignedIndicator();
}

// ---- The battle's course -------------------------------------------------------------------------------------------

Routine BattleManagerView::BattleCoroutine(IReturn<BattleResult>& result) {
    const Tavrin::Tessel::Defer end([this] { _isOver = true; });
    BattleManager& model = Model();
    model.BattlerSpawner = this;
    model.ResetBattleState();
    float quiet = kQuiet;
    for (bool hasRested = false;; co_yield NextFrame) {
        quiet -= Clock().Delta();
        IssueErase();
        model.NextStep();
        const bool isFinished = model.IsBattleFinished(), isEveryFriendDown = model.IsPlayerAllDead();
        const bool isEndMet = model.TestEndCondition();
        if (isFinished || isEveryFriendDown) SetClickable(false);
        PushResultToScheduler();
        const bool isCleared = _scheduler.IsCleared();
        if (!isCleared) {
            _scheduler.Update(Part<DeltaTimer>().DeltaTime());
        } else if (!isFinished && !isEveryFriendDown && quiet <= 0) {
            SetClickable(true);
        }
        if (!isCleared) _actingTime = 0;
        const bool isResting = isCleared && HasComeToRest();
        if (isResting) {
            if (isEndMet) {
                result.Accept(BattleResult::Success);
                break;
            }
            if (isEveryFriendDown) {
                const auto data = Level().PlayerBattleData();
                Window window(IBattleUI::Current());
                const auto answer = Tavrin::Tessel::Monad::Do<Window::Result>([&](IReturn<Window::Result>& answered) {
                    return window.Enter(data, Level().GetPlayerGem(), answered);
                });
                co_yield answer->Do();
                if (answer->Error()) throw Exception(answer->Error()->Text());
                if (answer->Result() != Window::Result::Restart) {
                    result.Accept(answer->Result() == Window::Result::Error ? BattleResult::Error : BattleResult::Fail);
                    break;
                }
                if (data) data->PlayerRevive();
                Restart();
            }
            if (isFinished) {
                result.Accept(BattleResult::Success);
                break;
            }
            if (!hasRested && _tutorials) _tutorials->OnTurnShown(model.CurrentTurn());
        }
        hasRested = isResting;
    }

    SetClickable(false);
    model.BattlePostProcessing();
    if (IBattleIndicator* indicator = Indicator()) indicator->CleanfocusAllCharacter();
    PushResultToScheduler();
    for (; !_scheduler.IsCleared(); co_yield NextFrame) _scheduler.Update(Part<DeltaTimer>().DeltaTime());
}

void BattleManagerView::PushResultToScheduler() {
    auto& queue = Model().ResultQueue;
    while (!queue.empty()) {
        const auto result = std::move(queue.front());
        queue.pop_front();
        if (!result) continue;
        OnResult(*result);
        const auto* skill = dynamic_cast<const SkillBattleCommandResult*>(result.get());
        if (skill && dynamic_cast<const EnemyCharacter*>(skill->Caster.get())) SetClickable(false);
        _scheduler.AddCommandResult(result);
    }
}

void BattleManagerView::SetClickable(bool clickable) {
    IBattleUI* const ui = IBattleUI::Current();
    if (!ui) return;
    if (clickable) ShowTurn();
    if (_isClickable == clickable) return;
    _isClickable = clickable;
    ui->SetClickable(clickable);
}

// The one that the player is asked for.
void BattleManagerView::ShowTurn() {
    const auto run = Level().PlayerBattleData();
    const int turn = run ? run->BattleRecord.TurnCount() + 1 : _shownTurn;
    if (std::exchange(_shownTurn, turn) != turn) IBattleUI::Current()->SetBattleTurnText(std::to_string(turn));
}

IBattleCharacterView* BattleManagerView::FindActing() const {
    for (const Views& views : {Level().Friends(), Level().Enemies()}) {
        const auto acting = std::ranges::find_if(
            views, [this](IBattleCharacterView* view) { return view->IsActing() && !_neverResting.contains(view); });
        if (acting != views.end()) return *acting;
    }
    return nullptr;
}

bool BattleManagerView::HasComeToRest() {
    const IBattleCharacterView* acting = FindActing();
    _actingTime = acting ? _actingTime + Clock().Delta() : 0;
    if (_actingTime <= kPatience) return !acting;
    Log::Error(Format("{0} never comes to rest, and isn't waited for any more", acting->BodyObject().Name()));
    _neverResting.insert(acting);
    _actingTime = 0;
    return !FindActing();
}

bool BattleManagerView::IsEverythingShown() {
    return _scheduler.IsCleared() && Model().ResultQueue.empty() && IsNoCharacterActing();
}

void BattleManagerView::OnUpdate() {
    if (Part<Input>().PointerWentDown()) OnTouchedAnywhere();
}

// ---- Results on bodies ---------------------------------------------------------------------------------------------

ITargetable* BattleManagerView::TargetableFromModel(const IBattleCharacter& model) const {
    const auto found = _modelToView.find(&model);
    return found == _modelToView.end() ? nullptr : found->second.Get();
}

IBattleCharacterView* BattleManagerView::ViewFromModel(const IBattleCharacter& model) const {
    const auto found = _modelToView.find(&model);
    IBattleCharacterView* const view = found == _modelToView.end() ? nullptr : found->second.Get();
    return view && !view->IsEmpty() ? view : nullptr;
}

std::shared_ptr<const Kyrra::SkillControlTime> BattleManagerView::GetSkillControlTime(
    const SkillBattleCommandResult& skill) {
    static const auto none = TimeWithoutSequence();
    const auto caster = _modelToView.find(skill.Caster.get());
    IBattleCharacterView* const view = caster == _modelToView.end() ? nullptr : caster->second.Get();
    KSequenceCollector* const sequences = view ? view->SequenceCollector() : nullptr;
    Kyrra::KSequence* const sequence = sequences ? sequences->GetSequence(skill.SkillID) : nullptr;
    if (!sequence) {
        const std::string who = skill.Caster ? skill.Caster->AssetId() : "nobody";
        Log::Warning(Format("{0} has no sequence for the skill \"{1}\"", who, skill.SkillID));
        return none;
    }
    std::vector<int> counts;
    for (const auto& targets : skill.TargetsDetail) counts.push_back(static_cast<int>(targets.size()));
    return Kyrra::KSequenceExtension::GetSkillControlTime(*sequence, counts);
}

void BattleManagerView::PlaySkillSequence(const SkillSequenceScheduler::Skill& skill, float startOffset) {
    skill->SequenceStartFrame = Kyrra::ToFrames(startOffset);
    const auto caster = _modelToView.find(skill->Caster.get());
    if (caster != _modelToView.end() && caster->second) _executer.Run(caster->second->PerformSkillCoroutine(skill));
}

void BattleManagerView::Display(const TransitionResult& result) {
    ResultDisplay display(*this);
    result.Accept(display);
}

// ---- What the player decides ---------------------------------------------------------------------------------------

void BattleManagerView::SetAssignedTarget(IBattleCharacterView& target) {
    if (_allowedAssignTargets && std::ranges::find(*_allowedAssignTargets, &target) == _allowedAssignTargets->end()) {
        return;
    }
    const auto model = target.getModel();
    if (!model) return;
    PlayerBattleCommander& player = Model().PlayerCommander();
    if (target.IsEnemy()) {
        player.IssueAssignEnemyCharacterCommand(model);
    } else {
        player.IssueAssignFriendCharacterCommand(model);
    }
    target.OnSelect();
    OnAssignedTargetChanged();
}

void BattleManagerView::ChangeAssignedTarget(IBattleCharacterView* friendTarget, IBattleCharacterView* enemyTarget) {
    IBattleIndicator* const indicator = Indicator();
    if (!indicator) return;
    if (friendTarget) indicator->SetFriendAssignedTarget(*friendTarget);
    if (enemyTarget) indicator->SetEnemyAssignedTarget(*enemyTarget);
}

bool BattleManagerView::IsPlayerAsked() {
    const BattleManager& model = Model();
    return model.State() == BattleManager::BattleState::TurnExecuting &&
           model.CurrentTurn() == BattleTurn::FriendTurn && !model.PlayerCommander().IsCommandingFinished();
}

void BattleManagerView::EnqueueFriendAction(const StoneEraseData& action) { _erases.push_back(action); }

void BattleManagerView::IssueErase() {
    if (Model().IsPlayerAllDead()) _erases.clear();
    if (_erases.empty() || !IsPlayerAsked()) return;
    const StoneEraseData erase = _erases.front();
    _erases.pop_front();
    RecordErase(erase);
    Model().PlayerCommander().IssueStoneConsumeCommand(erase);
}

void BattleManagerView::AIDecideFriendAction() {
    IBattleUI* const ui = IBattleUI::Current();
    if (!ui || !_erases.empty() || !IsPlayerAsked()) return;
    Model().PlayerCommander().IssueRandomStoneConsumeCommandByController(
        ui->Board().Controller(), [this](const StoneEraseData& erase) { RecordErase(erase); });
}

void BattleManagerView::RecordErase(const StoneEraseData& data) {
    OnErase(data);
    const auto run = Level().PlayerBattleData();
    if (!run) return;
    run->BattleRecord.RecordEraseStoneAction(data);
}

// ---- Assistants ----------------------------------------------------------------------------------------------------

void BattleManagerView::PlaySound(const char* name) {
    if (auto* audio = Level().MainAudioPresenter()) audio->PlayGameAudio(name);
}

bool BattleManagerView::IsCurrentSelectedStoneActionValid() {
    return _pick && !_pick->IsEmpty() && _pick->IsFullSelected();
}

bool BattleManagerView::IsAssistantSkillCurrentNeedStoneSelection(int index) {
    const bool isPicked = _pickingAssistant == index && IsCurrentSelectedStoneActionValid();
    return Model().IsNeedStoneSelection(index) && !isPicked;
}

void BattleManagerView::CastAssistantSkill(int index) {
    if (!Model().CanAssistantCast(index) || IsAssistantSkillCurrentNeedStoneSelection(index)) return;
    OnCastAssistantSkill();
    PlaySound("assistant_launch");
    Model().PlayerCommander().IssueCastAssistantSkillCommand(
        index, _pickingAssistant == index && _pick ? _pick : std::make_shared<AssistantStoneAction>());
    if (const auto run = Level().PlayerBattleData()) run->BattleRecord.RecordAssistantAction(index);
}

void BattleManagerView::StartAssistantStonSelection(int index) {
    if (!Model().CanAssistantCast(index)) return;
    if (!Model().IsNeedStoneSelection(index)) {
        throw Exception("Try to start assistant stone selection with other type assistant skill.");
    }
    OnCastAssistantSkill();
    PlaySound("assistant_start");
    _pick = Model().GetStoneSelectionClone(index);
    _pickingAssistant = index;
    if (IBattleUI* ui = IBattleUI::Current()) ui->SwitchToAssistantSelect(_pick, index);
}

// A cast that is under way keeps the stones that were picked for it.
void BattleManagerView::EndAssistantStoneSelection() {
    _pick = nullptr;
    _pickingAssistant = -1;
}

// ---- Summons -------------------------------------------------------------------------------------------------------

std::shared_ptr<BattleCharacter> BattleManagerView::Spawn(std::string_view assetName) {
    IBattleCharacterView* const view = Level().GetSummonEnemy(assetName);
    Log::Debug("summon: " + (view ? view->BodyObject().Name() : std::string("NULL")));
    if (!view) {
        Log::Error("Summon CANNOT find asset in ANYWHERE. load asset failed.");
        return nullptr;
    }
    view->IntoQuest(false);
    Know(*view);
    view->IntoBattle();
    view->Body().SetPosition(kNowhere);
    return view->getModel();
}

// The rules know who stands there by now: only the bodies change.
void BattleManagerView::TakePlace(std::size_t index, IBattleCharacterView& view, bool isOldOneKept) {
    IBattleCharacterView& former = *Level().Enemies()[index];
    SceneObject &place = former.BodyObject(), &body = view.BodyObject();
    _modelToView.erase(former.getModel().get());
    Level().ReplaceEnemy(index, view);
    Know(view);
    body.SetParent(place.Parent());
    body.SetSiblingIndex(place.SiblingIndex());
    body.Transform().SetLocalPosition(place.Transform().LocalPosition());
    if (IBattleIndicator* indicator = Indicator()) indicator->SetEnemies(Level().Enemies());
    GameObjectPool::Instance().DepositObject(place.Name(), &place, isOldOneKept);
}

void BattleManagerView::SummonEnemy(const IBattleCharacter& battler, const IBattleCharacter& slot) {
    IBattleCharacterView* const summoned = ViewFromModel(battler);
    const Views enemies = Level().Enemies();
    if (!summoned || std::ranges::find(enemies, summoned) != enemies.end()) {
        return Log::Error("Summon failed: summon table error.");
    }
    const auto place = std::ranges::find_if(enemies, [&](auto* view) { return view->getModel().get() == &slot; });
    if (place == enemies.end() || !(*place)->IsEmpty()) {
        return Log::Error("Summon failed because of slot is occupied or not exists.");
    }
    TakePlace(static_cast<std::size_t>(place - enemies.begin()), *summoned, false);
}

void BattleManagerView::SetDeadEnemyToSummonSlot(BattleCharacter& deadEnemy) {
    if (!deadEnemy.IsDead()) return;
    const Views enemies = Level().Enemies();
    const auto place = std::ranges::find_if(enemies, [&](auto* view) { return view->getModel().get() == &deadEnemy; });
    if (place == enemies.end()) return;
    IBattleCharacterView* const slot = Level().CreateSummonSlot();
    if (!slot) return Log::Error("unable to create summon slot.");
    // Only this place: others may hold somebody who is summoned, but not shown yet.
    std::vector<BattlerPtr> battlers = _rules->data.Enemies;
    std::ranges::replace_if(
        battlers, [&](const BattlerPtr& each) { return each.get() == &deadEnemy; }, BattlerPtr(slot->getModel()));
    Model().LoadEnemies(std::move(battlers));
    TakePlace(static_cast<std::size_t>(place - enemies.begin()), *slot, true);
}

}  // namespace GamePlay
