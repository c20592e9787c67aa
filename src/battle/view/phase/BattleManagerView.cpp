#include "battle/view/phase/BattleManagerView.h"

#include <algorithm>
#include <utility>

#include "async/executors/Coroutine.h"
#include "async/executors/Defer.h"
#include "async/util/DeltaTimer.h"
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

void BattleManagerView::SetLevel(IBattleLevel& level) { _level = &level; }

BattleManagerView::Views BattleManagerView::Team() const {
    Views team = Level().Actors().FriendCasters();
    for (IBattleCharacterView* view : Level().Actors().Friends()) {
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

void BattleManagerView::ConstructModel(bool reloadAllBattlerModel) {
    BattleActors& actors = Level().Actors();
    BattleData& run = *Level().PlayerBattleData();
    _rules = std::make_unique<Rules>(run.BattleRandom);
    _rules->data.PlayerAccountLevel = run.PlayerAccountLevel;
    _rules->data.QuestClearCount = run.QuestClearCount;
    const auto models = [&](const Views& views, bool anew) {
        std::vector<BattlerPtr> battlers;
        for (IBattleCharacterView* view : views) battlers.push_back(anew ? view->GetNewModel() : view->getModel());
        return battlers;
    };
    BattleManager& manager = _rules->manager;
    manager.LoadEnemies(models(actors.Enemies(), reloadAllBattlerModel));
    manager.LoadFriends(models(actors.Friends(), reloadAllBattlerModel));
    manager.LoadFriendCasters(models(actors.FriendCasters(), false));
    manager.LoadAssistants(actors.AssistantSkills());
}

void BattleManagerView::SetStonePanel(BattleTurn side, std::shared_ptr<StonePanel> board) {
    Model().SetStonePanel(side, board);
    Ui().Board().SetPanel(std::move(board));
}

// ---- The phase -----------------------------------------------------------------------------------------------------

bool BattleManagerView::IsCharacterNeedReset() const {
    const auto isOut = [](IBattleCharacterView* view) { return !view->IsEmpty() && IsOutOfPose(*view); };
    BattleActors& actors = Level().Actors();
    return std::ranges::any_of(actors.Friends(), isOut) || std::ranges::any_of(actors.Enemies(), isOut);
}

IBattleIndicator* BattleManagerView::Indicator() {
    if (!_indicator) _indicator = Part<Scenes>().Find<IBattleIndicator>();
    return _indicator.Get();
}

void BattleManagerView::Enter() {
    BattleActors& actors = Level().Actors();
    BattleScenery& scenery = Level().Scenery();
    Ui().SwitchUI(this);
    ShowTurn();
    SetClickable(false);
    if (scenery.Ruler) {
        scenery.Ruler->IntoBattle();
        scenery.Ruler->UpdateCamera();
    }
    SetCurrent(this);
    // Behind the curtain nobody sees how they take their places.
    if (IsCharacterNeedReset() && !Ui().HasCurtainFallen()) scenery.ShowFlashLight();
    actors.ArrangeAssistantView();
    for (const Views& views : {actors.Enemies(), actors.Assistants(), Team()}) {
        for (IBattleCharacterView* view : views) view->IntoBattle();
    }
    for (IBattleCharacterView* view : actors.Enemies()) {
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
        indicator->SetFriendCasters(actors.FriendCasters());
        indicator->SetEnemies(actors.Enemies());
        indicator->SetAssistants(actors.Assistants());
    }
    if (_tutorials) _tutorials->OnBattleStart();
}

Routine BattleManagerView::BeforeProcessCoroutine() {
    if (Level().HasCutscene()) {
        Log::Debug("Battle Start with cutscene");
        Ui().LiftCurtain();
        const Ref<CameraRuler> ruler = Level().Scenery().Ruler;
        if (ruler) ruler->SetCameraSmooth(false);
        co_yield Coroutine::Sleep(IBattleUI::kCurtainLifts);
        if (IsDying()) co_return;
        if (ruler) ruler->SetCameraSmooth(true);
    }
    BattleActors& actors = Level().Actors();
    const auto all = [&] {
        Views views = actors.Enemies();
        views.insert(views.end(), actors.Friends().begin(), actors.Friends().end());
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

    Ui().StartUIFunction();
    if (IBattleIndicator* indicator = Indicator()) {
        if (!actors.Friends().empty()) indicator->SetFriendAssignedTarget(*actors.Friends()[0]);
        if (!actors.Enemies().empty()) indicator->SetEnemyAssignedTarget(*actors.Enemies()[0]);
        indicator->ShowAssignedIndicator();
    }
    if (!_tutorials || !_tutorials->SetupBeforeBattle()) {
        if (Ui().Board().IsPanelExists()) {
            Model().SetStonePanel(BattleTurn::FriendTurn, Ui().Board().Panel());
        } else {
            auto stones = std::make_unique<StoneGenerator>(Level().PlayerBattleData()->BattleRandom);
            SetStonePanel(BattleTurn::FriendTurn, std::make_shared<StonePanel>(std::move(stones)));
        }
    }
    for (IBattleCharacterView* view : actors.Friends()) view->UpdateStonePanelDeadOrAlive();
}

Routine BattleManagerView::ProcessCoroutine() {
    _isOver = false;
    // Whoever was pressed in the talk before may have gone before the finger did.
    if (IBattlerInfo* info = Ui().Information()) info->ReleaseTargetInfo();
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
    if (IBattlerInfo* info = Ui().Information()) info->ReleaseTargetInfo();
    LetBattlersGo();
    if (Level().HasCutscene()) {
        Log::Debug("Battle End with cutscene");
        Ui().DropCurtain();
        co_yield Coroutine::Sleep(IBattleUI::kCurtainFalls);
        if (IsDying()) co_return;
    }
    Log::Debug("battle leave");
    if (battle->Error()) Log::Error("a battle ended with an error: " + battle->Error()->Text());
    const BattleResult result = battle->Error() ? BattleResult::Error : battle->Result();
    if (result == BattleResult::Success) {
        // A rule of its own may end a battle while some of them stand: nobody walks through them afterwards.
        for (IBattleCharacterView* view : Level().Actors().Enemies()) {
            if (!view->IsDead()) view->SetVisible(false);
        }
        OnPhaseLeaved(*this);
        OnPhaseLeaved.DisconnectAll();
    } else {
        Level().LevelEnd(result == BattleResult::Fail ? LeaveQuestResult::QuestFail : LeaveQuestResult::QuestError);
    }
}

// Whoever performs a great skill stands out from the dark in which the level ends.
void BattleManagerView::Skip() {
    LetBattlersGo();
    if (const auto& ui = Level().Scenery().Ui) ui->DropCurtain();
}

void BattleManagerView::LetBattlersGo() {
    BattleActors& actors = Level().Actors();
    for (const Views& views : {Team(), actors.Enemies(), actors.Assistants()}) {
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
        _player.IssueErase();
        model.NextStep();
        const bool isFinished = model.IsBattleFinished(), isEveryFriendDown = model.IsPlayerAllDead();
        const bool isLost = isEveryFriendDown && !model.TestEndCondition();
        if (isFinished || isEveryFriendDown) SetClickable(false);
        // What ends the enemies' turn may still fell the team.
        const bool isEnemyActing =
            model.State() == BattleManager::BattleState::TurnExecuting && model.CurrentTurn() == BattleTurn::EnemyTurn;
        if (isFinished && !isLost && !isEnemyActing) Win();
        PushResultToScheduler();
        const bool isCleared = _scheduler.IsCleared();
        if (!isCleared) {
            _scheduler.Update(Part<DeltaTimer>().DeltaTime());
            _actingTime = 0;
        } else if (!isFinished && !isEveryFriendDown && quiet <= 0) {
            SetClickable(true);
        }
        const bool isResting = isCleared && HasComeToRest();
        if (isResting) {
            if (isLost) {
                BattleData& run = *Level().PlayerBattleData();
                Window window(Ui());
                const Window::Result answer = co_yield Tavrin::Tessel::Monad::Do<Window::Result>(
                    [&](IReturn<Window::Result>& answered) { return window.Enter(run, answered); });
                if (answer != Window::Result::Restart) {
                    result.Accept(answer == Window::Result::Error ? BattleResult::Error : BattleResult::Fail);
                    break;
                }
                run.PlayerRevive();
                Restart();
            }
            if (isFinished) {  // also after a restart, as it stood before
                Win();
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

void BattleManagerView::Win() {
    if (!std::exchange(_isWon, true)) OnWon();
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
    if (_isClickable == clickable) return;
    _isClickable = clickable;
    Ui().SetClickable(clickable);
}

void BattleManagerView::ShowTurn() {
    Ui().SetBattleTurnText(std::to_string(Level().PlayerBattleData()->BattleRecord.TurnCount()));
}

IBattleCharacterView* BattleManagerView::FindActing() const {
    BattleActors& actors = Level().Actors();
    for (const Views& views : {actors.Friends(), actors.Enemies()}) {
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

void BattleManagerView::InactiveEnemyBattleCharacter() {
    for (IBattleCharacterView* view : Level().Actors().Enemies()) {
        if (view->DisappearAfterDead()) view->BodyObject().SetActive(false);
    }
}

void BattleManagerView::OnUpdate() {
    if (Part<Input>().PointerWentDown()) _player.OnTouchedAnywhere();
}

// ---- Results on bodies ---------------------------------------------------------------------------------------------

IBattleCharacterView* BattleManagerView::ViewFromModel(const IBattleCharacter& model) const {
    IBattleCharacterView* const view = Level().Actors().TargetableFromModel(&model);
    return view && !view->IsEmpty() ? view : nullptr;
}

std::shared_ptr<const Kyrra::SkillControlTime> BattleManagerView::GetSkillControlTime(
    const SkillBattleCommandResult& skill) {
    static const auto none = TimeWithoutSequence();
    IBattleCharacterView* const view = Level().Actors().TargetableFromModel(skill.Caster.get());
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
    IBattleCharacterView* const caster = Level().Actors().TargetableFromModel(skill->Caster.get());
    if (caster) _executer.Run(caster->PerformSkillCoroutine(skill));
}

void BattleManagerView::Display(const TransitionResult& result) {
    ResultDisplay display(*this);
    result.Accept(display);
}

void BattleManagerView::ChangeAssignedTarget(IBattleCharacterView* friendTarget, IBattleCharacterView* enemyTarget) {
    IBattleIndicator* const indicator = Indicator();
    if (!indicator) return;
    if (friendTarget) indicator->SetFriendAssignedTarget(*friendTarget);
    if (enemyTarget) indicator->SetEnemyAssignedTarget(*enemyTarget);
}

// ---- Summons -------------------------------------------------------------------------------------------------------

std::shared_ptr<BattleCharacter> BattleManagerView::Spawn(std::string_view assetName) {
    IBattleCharacterView* const view = Level().Actors().Summon(assetName);
    Log::Debug("summon: " + (view ? view->BodyObject().Name() : std::string("NULL")));
    if (!view) {
        Log::Error("Summon CANNOT find asset in ANYWHERE. load asset failed.");
        return nullptr;
    }
    view->IntoQuest(false);
    view->IntoBattle();
    view->Body().SetPosition(kNowhere);
    return view->getModel();
}

// The rules know who stands there by now: only the bodies change.
void BattleManagerView::TakePlace(std::size_t index, IBattleCharacterView& view, bool isOldOneKept) {
    Level().Actors().ReplaceEnemy(index, view, isOldOneKept);
    if (IBattleIndicator* indicator = Indicator()) indicator->SetEnemies(Level().Actors().Enemies());
}

void BattleManagerView::SummonEnemy(const IBattleCharacter& battler, const IBattleCharacter& slot) {
    IBattleCharacterView* const summoned = ViewFromModel(battler);
    const Views& enemies = Level().Actors().Enemies();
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
    const Views& enemies = Level().Actors().Enemies();
    const auto place = std::ranges::find_if(enemies, [&](auto* view) { return view->getModel().get() == &deadEnemy; });
    if (place == enemies.end()) return;
    IBattleCharacterView& slot = Level().Actors().CreateSummonSlot();
    // Only this place: others may hold somebody who is summoned, but not shown yet.
    std::vector<BattlerPtr> battlers = _rules->data.Enemies;
    std::ranges::replace_if(
        battlers, [&](const BattlerPtr& each) { return each.get() == &deadEnemy; }, BattlerPtr(slot.getModel()));
    Model().LoadEnemies(std::move(battlers));
    TakePlace(static_cast<std::size_t>(place - enemies.begin()), slot, true);
}

}  // namespace GamePlay
