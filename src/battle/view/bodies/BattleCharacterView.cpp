#include "battle/view/bodies/BattleCharacterView.h"

#include "async/composable/ExecuterTable.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/SkillBattleCommandResult.h"
#include "battle/view/bodies/BehaviourTasks.h"
#include "battle/view/bodies/ShadowController.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "battle/view/stage/BattleScenery.h"
#include "battle/view/stage/IBattle.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/anim/Graph.h"
#include "engine/assets/Assets.h"
#include "engine/render/Particles.h"
#include "engine/render/Rig.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Format.h"
#include "sequencer/events/CharacterEvents.h"
#include "sequencer/players/KSequenceCollector.h"
#include "sequencer/targets/TargetableParts.h"
#include "ui/common/TransformControl.h"

namespace GamePlay {

using namespace Engine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

constexpr char kBehaviour[] = "battler";  // the tree of all bodies
constexpr float kSkillDepth = -5;         // performers stand before all others
constexpr float kLeastWidth = 1.25f;      // neighbours leave room for the bars below it

IBattlerInfo* Information() {
    IBattleUI* const ui = BattleScenery::Current().Ui.Get();
    return ui ? ui->Information() : nullptr;
}

}  // namespace

// ---- Parts of the body ---------------------------------------------------------------------------------------------

void BattleCharacterView::Fields(FieldVisitor& v) {
    v("disappearAfterDead", _disappearAfterDead);
    v("selectColor", _selectColor);
    v("defaultIdleName", _defaultIdleName);
}

void BattleCharacterView::OnCreate() { Part<BehaviourTasks>(); }
void BattleCharacterView::OnEnable() { ExecuterTable::RegisterExecuter(_worker, true); }
void BattleCharacterView::OnDisable() { ExecuterTable::UnregisterExecuter(_worker); }

KSequenceCollector* BattleCharacterView::SequenceCollector() {
    auto* collector = Get<KSequenceCollector>();
    return collector ? collector : Object().AddComponent<KSequenceCollector>();
}

GraphOwner& BattleCharacterView::TreeOwner() {
    auto* owner = Get<GraphOwner>();
    if (!owner) {
        owner = Object().AddComponent<GraphOwner>();
        owner->SetGraph(Part<Assets>().Load<Graph>(kBehaviour));
    }
    return *owner;
}

Engine::Transform* BattleCharacterView::GetActingTransform(std::string_view name) const {
    const SceneObject* child = Object().FindChild("Rig/" + std::string(name));
    return child ? &child->Transform() : nullptr;
}

SkeletonRenderer* BattleCharacterView::currentSkeleton() const {
    const Engine::Transform* acting = GetActingTransform();
    return acting ? acting->Get<SkeletonRenderer>() : nullptr;
}

Kyrra::TargetablePartCollector* BattleCharacterView::Targetable() const {
    return GetInChildren<Kyrra::TargetablePartCollector>(true);
}

Box3 BattleCharacterView::GetBounds() const {
    const auto* collider = Get<Collider>();
    return collider ? collider->Bounds() : Box3{Transform().Position(), {}};
}

Engine::Transform* BattleCharacterView::GroundMark() {
    if (auto* controller = Get<ShadowController>(); controller && controller->Shadow()) return controller->Shadow();
    auto* parts = Targetable();
    return parts ? parts->GetTargetedPart("Ground") : nullptr;
}

// ---- The battler ---------------------------------------------------------------------------------------------------

void BattleCharacterView::RebuildModel() {
    _characterModel = _characterAsset->character->Clone();
    _characterModel->SetAssetId(_characterAsset->name);
    if (!IsEmpty()) _characterModel->InitCharacter();
}

void BattleCharacterView::InitializeModel(std::shared_ptr<const BattleCharacterAsset> asset) {
    _characterAsset = std::move(asset);
    RebuildModel();
}

const IBattleCharacterView::BattlerModel& BattleCharacterView::getModel() {
    if (!_characterModel) {
        Log::Warning(Format("Try to get character {0}'s model before it is constructed.", Name()));
        if (_characterAsset) RebuildModel();
    }
    return _characterModel;
}

const IBattleCharacterView::BattlerModel& BattleCharacterView::GetNewModel() {
    RebuildModel();
    return _characterModel;
}

BattleModel::StoneType BattleCharacterView::Type() { return getModel()->StoneType(); }
BattleModel::StoneType BattleCharacterView::OwnType() { return _characterAsset->character->StoneType(); }
bool BattleCharacterView::IsEmpty() { return !_characterModel || _characterModel->IsViewlessPlaceholder(); }
bool BattleCharacterView::IsEnemy() const {
    return _characterModel && _characterModel->Team() == BattleModel::BattleTeam::ENEMY;
}

void BattleCharacterView::Initialize(std::shared_ptr<const BattleCharacterAsset> asset) {
    _worker.Clear();
    InitializeModel(std::move(asset));
    if (IsEmpty()) return;
    _deathCount = 0;
    InitializeBehaviourTree();
    InitializeGameObjectView();
}

void BattleCharacterView::Reset() {
    _isAssistant = _isFadeOutEnd = false;
    _disappearAfterDead = true;
    _worker.Clear();
    if (IsEmpty()) return;
    SetVisible(true);
    _deathCount = 0;
    CleanFocus();
    for (const Ref<ParticleSystem>& particles : {_dieParticle, _deadParticle}) {
        if (!particles) continue;
        particles->Stop();
        particles->Clear();
    }
    SetDepth(0);
    InitializeBehaviourTree();
    InitializeGameObjectView();
    InitializeBattleComponent();
    InitializeCharacterInfo();
    SetCharacterInfoVisible(false);
    SetColor("_Color", Color());
    SetColor("_AddColor", Color(0, 0, 0, 0));
}

void BattleCharacterView::InitializeBehaviourTree() {
    _stateStopCounter = 0;
    _currentPhase = _readyForPhase = CharacterPhase::NONE;
    _isDead = _isSick = _isRunning = _isAnimated = _isDeadAnimEnd = false;
    SequenceCollector();
    GraphOwner& tree = TreeOwner();
    tree.SetGraph(tree.graph);  // from its beginning, wherever it was
    Blackboard& variables = tree.Variables();
    variables.Set("START_FRAME", 0);
    variables.Set("SkillName", std::string());
    variables.Set("PreviousState", std::string());
}

void BattleCharacterView::InitializeGameObjectView() {
    _layerCounter.clear();
    if (SkeletonRenderer* skeleton = currentSkeleton()) skeleton->SetPropertyBlock({});
    if (!Get<Collider>()) {
        auto& box = *Object().AddComponent<BoxCollider>();
        box.SetSize({std::max(box.Size().x, kLeastWidth), box.Size().y, box.Size().z});
    }
    Get<Collider>()->SetEnabled(true);
    Transform().SetLocalEulerAngles({});
    if (Engine::Transform* acting = GetActingTransform()) {
        acting->SetLocalPosition({});
        acting->SetLocalRotation({});
        acting->SetLocalScale({1, 1, 1});
    }
    auto* shadow = Get<ShadowController>();
    const Spline* const road = BattleScenery::Current().RoadSpline();
    if (shadow && road) shadow->Init(*road);
    DisableGUIMode();
}

void BattleCharacterView::InitializeBattleComponent() {
    _skillStage = SkillStage::NOT_PERFORMING;
    _buffListForView.clear();
    if (_playerBuffView) _playerBuffView->Clear();
}

// ---- The display ---------------------------------------------------------------------------------------------------

void BattleCharacterView::GenerateCharacterInfo() {
    if (_characterInfo) return;
    auto* setting = Part<Scenes>().Find<ICharacterInfoSetting>();
    if (!setting) return;
    _characterInfo = IsEnemy() ? setting->SetEnemyInfo(*this) : setting->SetFriendInfo(*this);
    if (!_characterInfo) return;
    const SceneObject& display = _characterInfo->Object();
    _playerHealth = display.GetInChildren<IPlayerHealth>();
    _playerBuffView = display.GetInChildren<IBuffListView>(true);
    _typeIdentifier = display.GetInChildren<ITypeIdentifier>();
    _highlightController = display.GetInChildren<IHighlight>();
    const auto particles = [&](const char* path) {
        const SceneObject* object = display.FindChild(path);
        return object ? object->Get<ParticleSystem>() : nullptr;
    };
    _dieParticle = particles("DieParticle/Common_Die01");
    _deadParticle = particles("DieParticle/Common_Die02");
    SetCharacterInfoVisible(false);
}

void BattleCharacterView::InitializeCharacterInfo() {
    if (!_characterInfo || IsEmpty()) return;
    const BattleModel::BattleCharacter& model = *getModel();
    if (_playerHealth) _playerHealth->Init(*this, model.MaxHp(), model.MaxArmor(), model.Hp(), model.Armor());
    if (_playerBuffView) _playerBuffView->OnInit();
    if (IsEnemy()) {
        if (!_typeIdentifier) return;
        _typeIdentifier->SetEnemy();
        _typeIdentifier->SetMaster(model.EnemyRank());
        return;
    }
    if (_typeIdentifier) {
        _typeIdentifier->SetType(Type());
        _typeIdentifier->SetDeathState(_isDead, Type());
    }
    if (_playerHealth) {
        _playerHealth->SetStoneType(Type());
        const int need = model.TotalReviveCount();
        _playerHealth->InitDeathState(_isDead, need, need - model.RemainReviveCount());
    }
}

void BattleCharacterView::SetCharacterInfoVisible(bool visible) {
    if (_playerHealth) _playerHealth->SetVisible(visible);
    for (const Ref<ParticleSystem>& particles : {_dieParticle, _deadParticle}) {
        if (particles) particles->Object().SetActive(visible);
    }
}

// ---- Phases --------------------------------------------------------------------------------------------------------

void BattleCharacterView::IntoQuest(bool isAssist) {
    _isFadeOutEnd = false;
    _isAssistant = isAssist;
    _currentPhase = CharacterPhase::WALK;
    if (IsEmpty()) return;
    SetVisible(!isAssist);
    InitializeBattleComponent();
    if (const SceneObject* rig = Object().FindChild("Rig")) {
        for (ITransformControl* control : rig->GetAllInChildren<ITransformControl>(true)) {
            control->SetOriginPosition({}, true);
        }
    }
    if (isAssist) return;
    GenerateCharacterInfo();
    InitializeCharacterInfo();
    SetCharacterInfoVisible(false);
}

void BattleCharacterView::IntoBattle() {
    if (IsEmpty()) return;
    _currentPhase = CharacterPhase::BATTLE;
    if (auto* collider = Get<Collider>()) collider->SetEnabled(true);
    SetVisible(true);
    InitializeCharacterInfo();
    SetCharacterInfoVisible(true);
}

void BattleCharacterView::LeaveBattle() {
    if (IsEmpty()) return;
    if (_isAssistant) return SetVisible(false);
    if (IBattlerInfo* info = Information()) info->ReleaseTargetInfo(*this);
    SetCharacterInfoVisible(false);
}

void BattleCharacterView::IntoCutscene() {
    if (IsEmpty()) return;
    if (_isGoing) SetVisible(false);  // the cutscene itself shows whom it needs
    _currentPhase = CharacterPhase::CUTSCENE;
}
void BattleCharacterView::LeaveCutscene() {
    if (IsEmpty() || !IsVisible()) return;  // a hidden one would go when it is shown again
    _isGoing = true;
    _worker.Run(GoSoftly());
}

void BattleCharacterView::SetVisible(bool visible) {
    if (std::exchange(_isGoing, false)) SetColor("_Color", Color());
    Object().SetActive(visible);
}

void BattleCharacterView::IntoWalk() {
    if (IsEmpty()) return;
    _currentPhase = CharacterPhase::WALK;
    if (auto* collider = Get<Collider>()) collider->SetEnabled(false);
}
void BattleCharacterView::LeaveWalk() {
    if (IsEmpty()) return;
    if (auto* collider = Get<Collider>()) collider->SetEnabled(true);
}

void BattleCharacterView::FaceRight() { Transform().SetLocalEulerAngles({}); }
void BattleCharacterView::FaceLeft() { Transform().SetLocalEulerAngles({0, 180, 0}); }

void BattleCharacterView::SetGUIMode(bool guiMode) {
    const float test = guiMode ? 0 : 2;
    if (auto* shadow = Get<ShadowController>(); shadow && shadow->ShadowSprite()) {
        shadow->ShadowSprite()->Material().parameters.Set("_ZTest", test);
    }
    if (SkeletonRenderer* skeleton = currentSkeleton()) skeleton->Material().parameters.Set("_ZTest", test);
}

// ---- Poses ---------------------------------------------------------------------------------------------------------

std::string BattleCharacterView::FindIdleAnimation() const {
    if (!_defaultIdleName.empty()) return _defaultIdleName;
    const Kyrra::KSequence* sequence = nullptr;
    for (const char* path : {"Animation/Other_Idle1", "Animation/Idle1"}) {
        const SceneObject* child = Object().FindChild(path);
        if (child && !sequence) sequence = child->Get<Kyrra::KSequence>();
    }
    if (!sequence) return Log::Error(Format("Default idle sequence not found under {0}", Name())), "";
    const Kyrra::KPlayRigAnimationEvent* event = nullptr;
    if (!sequence->Childs().empty() && !sequence->Childs().front()->GetTracks().empty()) {
        event = dynamic_cast<const Kyrra::KPlayRigAnimationEvent*>(
            sequence->Childs().front()->GetTracks().front()->GetEvent(0));
    }
    if (!event) {
        return Log::Error(Format("First event of {0}.{1} is not KPlayRigAnimationEvent", Name(), sequence->Name())), "";
    }
    const SkeletonRenderer* skeleton = currentSkeleton();
    if (skeleton && skeleton->FindAnimation(event->animationName)) return event->animationName;
    return Log::Error(Format("AnimationName {0} is not found in skeleton {1}", event->animationName, Name())), "";
}

void BattleCharacterView::ResetToIdlePose() {
    if (IsEmpty()) return;
    const std::string idle = FindIdleAnimation();
    const SceneObject* rig = Object().FindChild("Rig");
    auto* target = rig ? rig->Get<AnimationTarget>() : nullptr;
    SkeletonRenderer* skeleton = currentSkeleton();
    if (idle.empty() || !target || !skeleton) return;
    target->Pose(idle, -1, 0, true, 1);
    skeleton->Redraw();
}

void BattleCharacterView::SetRigStateByString(std::string_view state) {
    TreeOwner().SendEvent("RIG_EVENT", std::string(state));
}

// ---- Skills --------------------------------------------------------------------------------------------------------

Routine BattleCharacterView::PerformSkillCoroutine(std::shared_ptr<BattleModel::SkillBattleCommandResult> result) {
    const Ref<Kyrra::KSequence> sequence = SequenceCollector()->GetSequence(result->SkillID);
    if (!sequence) co_return;
    if (IsPerformingSkill()) {
        TreeOwner().Tick();
        TreeOwner().SendEvent("SKILL_STOP");
        while (IsPerformingSkill()) co_yield NextFrame;
    }
    // Whoever has fallen or left meanwhile has no part in it any more: the tree would never come to an end.
    if (_isDead || !Object().IsActive() || !sequence) co_return;

    SetTargets(*sequence, *result);
    SetDepth(kSkillDepth);
    TreeOwner().Variables().Set("START_FRAME", result->SequenceStartFrame);
    TreeOwner().SendEvent("SKILL_EVENT", result->SkillID);
    _skillStage = SkillStage::PERFORMING;
    while (_skillStage == SkillStage::PERFORMING) co_yield NextFrame;
    if (IsDying()) co_return;
    if (sequence) sequence->SetTargetViews({});
    SetDepth(0);
}

void BattleCharacterView::SetDepth(float depth) {
    if (SkeletonRenderer* skeleton = currentSkeleton()) skeleton->Material().parameters.Set("_Offset", depth);
}

// ---- Focus ---------------------------------------------------------------------------------------------------------

// The display stays where it is, and so does the body itself, which the pointer meets.
void BattleCharacterView::SetLayerForHighlightObjects(int layer, bool highlighted) {
    for (SceneObject* child : Object().Children()) {
        if (!_characterInfo || child != &_characterInfo->Object()) child->SetLayerInChildren(layer);
    }
    if (!_highlightController) return;
    if (highlighted) {
        _highlightController->Highlight();
    } else {
        _highlightController->CleanHighlight();
    }
}

void BattleCharacterView::FocusTo(int layer) {
    if (IsEmpty()) return;
    ++_layerCounter[layer];
    SetLayerForHighlightObjects(layer, true);
}

void BattleCharacterView::UnfocusFrom(int layer) {
    const auto counter = _layerCounter.find(layer);
    if (IsEmpty() || counter == _layerCounter.end() || counter->second == 0) return;
    if (--counter->second == 0) SetLayerForHighlightObjects(SceneCameraRenderPath::GP_LAYER(), false);
}

void BattleCharacterView::CleanFocus() {
    if (IsEmpty()) return;
    _layerCounter.clear();
    SetLayerForHighlightObjects(SceneCameraRenderPath::GP_LAYER(), false);
}

// ---- Touch ---------------------------------------------------------------------------------------------------------

void BattleCharacterView::OnPointerDown(PointerEvent& event) {
    if (IsEmpty()) return;
    if (IBattlerInfo* info = Information()) {
        info->CheckTargetInfo(*this);
        info->GiveCursorLocation(event.position.x, event.position.y, true);
    }
    if (IBattle* battle = IBattle::Current()) battle->Player().ClickingOnTarget();
}

void BattleCharacterView::OnPointerEnter(PointerEvent& event) {
    IBattlerInfo* info = Information();
    if (!info || !event.isPressed) return;
    const bool isAsked = !IsEmpty() && info->IsPressed() && !info->IsScrolling();
    if (isAsked) info->CheckTargetInfo(*this);
    info->GiveCursorLocation(event.position.x, event.position.y, isAsked);
}

void BattleCharacterView::OnPointerExit(PointerEvent& event) {
    IBattlerInfo* info = Information();
    if (info && event.isPressed && !IsEmpty() && !info->IsScrolling()) info->ResetTargetToShow();
}

void BattleCharacterView::OnDrag(PointerEvent& event) {
    IBattlerInfo* info = Information();
    if (!info) return;
    if (!event.hovered && !info->IsScrolling()) return info->ResetTargetToShow();
    if (event.hovered && info->PressedTime() > IBattlerInfo::kHoldTime && !IsEmpty() && !info->IsActive())
        info->ShowInfo();
    info->GiveCursorLocation(event.position.x, event.position.y, false);
}

void BattleCharacterView::OnPointerUp(PointerEvent& event) {
    IBattlerInfo* info = Information();
    const bool isTap = !info || info->PressedTime() < IBattlerInfo::kHoldTime;
    IBattle* battle = IBattle::Current();
    if (event.hovered && !IsEmpty() && isTap && battle) battle->Player().SetAssignedTarget(*this);
    if (info) info->ReleaseTargetInfo();
}

}  // namespace GamePlay
