#include "quest/phases/CutsceneManagerView.h"

#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/core/Log.h"
#include "engine/render/IAnimated.h"
#include "quest/level/LevelActorData.h"
#include "quest/level/LevelManagerView.h"
#include "quest/road/SceneryActor.h"
#include "sequencer/players/PlaySequenceHelpers.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"
#include "ui/common/TransformControl.h"

namespace GamePlay {

using namespace Engine;
using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

constexpr float kCameraSettles = 0.4f;
constexpr float kFarthest = 2;  // whoever comes from farther away is simply there

// Tells a body's control where the body was put without it, as timelines do, and answers whether it was. The body had
// been drawn that far aside.
bool LearnPlace(const Engine::Transform& body, const Vector3& aside) {
    const Vector3 here = body.LocalPosition();
    ITransformControl& control = TransformControlExtension::GetTransformControl(body);
    control.SetControlOffset(PositionControlType::Glide, aside);
    if (body.LocalPosition() == here) return false;
    control.SetOriginPosition(here);
    return true;
}

// Draws a body aside of its place, and lets it glide there. It moves with the animations, when all have turned to where
// they walk: else somebody would be seen on his other side for a moment.
class Glide final : public Component, public IAnimated {
public:
    Ref<Engine::Transform> body;
    Vector3 place, way;  // where it belongs, and from how far aside it comes
    Vector3 aside;       // how far it is drawn aside by now, as its parent sees it
    float left = kCameraSettles;

    void Animate(float seconds) override {
        if (!body || LearnPlace(*body, aside)) return Destroy(this);
        const Engine::Transform& origin = body->Object().Parent()->Transform();
        const Vector3 step = origin.Position() - std::exchange(place, origin.Position());
        left = step.Length() > kFarthest ? 0 : std::max(left - seconds, 0.0f);  // whoever is set back is simply there
        if (left == 0) Destroy(this);
        const float share = left / kCameraSettles;
        aside = origin.VectorToLocal(way * (share * share * (3 - 2 * share)));
        TransformControlExtension::GetTransformControl(*body).SetControlOffset(PositionControlType::Glide, aside);
    }
};

}  // namespace

CutsceneManagerView::CutsceneManagerView() = default;
CutsceneManagerView::~CutsceneManagerView() = default;

void CutsceneManagerView::Enter() {
    Log::Debug("enter cutscene");
    LevelScenery& scenery = _level->Scenery();
    scenery.Ui->SwitchUI(this);
    scenery.Ruler->IntoCutscene();
    _executer.Run(SettleCamera(scenery.Ruler));
    if (IsStageSeen()) _executer.Run(RelieveTeam());
    scenery.UpdateViewBoundSizeRate(1);
    _sequence = &Kyrra::KSequence::CreateSequence(&Object());
    _sequence->SequenceKey = _sequenceKey;
    if (!_sequence->LoadFromKey()) Log::Error("there is no cutscene " + _sequenceKey);
    BringActors();
    _player = std::make_unique<Kyrra::DirectPlaySequenceHelper>(*_sequence, false);
    _player->Play(0);
}

// It glides to where the cutscene begins, and from then on shows what happens at once.
Routine CutsceneManagerView::SettleCamera(Ref<CameraRuler> ruler) {
    co_yield Coroutine::Sleep(kCameraSettles);
    if (ruler) ruler->SetCameraSmooth(false);
}

// It runs once the timelines have begun: somebody may not stand where he was put.
Routine CutsceneManagerView::RelieveTeam() {
    for (const auto& actor : _actors) {
        if (actor) Relieve(*actor, true);
    }
    co_return;
}

bool CutsceneManagerView::IsStageSeen() const {
    const LevelScenery& scenery = _level->Scenery();
    return !scenery.Ui->HasCurtainFallen() && (!scenery.RenderPath || scenery.RenderPath->MaskColor().a < 1);
}

void CutsceneManagerView::Relieve(const SceneObject& actor, bool isActorNext) {
    const auto* const view = actor.Get<IBattleCharacterView>();
    const auto* const hero = view ? _level->Actors().FindInTeam(actor.Name()) : nullptr;
    if (!hero || !view->IsVisible()) return;
    Engine::Transform* const from = (isActorNext ? hero : view)->GetActingTransform();
    Engine::Transform* const to = (isActorNext ? view : hero)->GetActingTransform();
    if (!from || !to) return;
    Vector3 aside;
    for (Glide* former : _level->Object().GetAll<Glide>()) {
        if (former->body != to) continue;
        aside = former->aside;  // of a talk that was skipped
        former->body = nullptr;
    }
    LearnPlace(*to, aside);
    TransformControlExtension::GetTransformControl(*to).SetControlOffset(PositionControlType::Glide, {});
    const Vector3 way = from->Position() - to->Position();
    if (way.Length() > kFarthest) return;
    auto& glide = *_level->Object().AddComponent<Glide>();
    glide.body = to;
    glide.place = to->Object().Parent()->Transform().Position();
    glide.way = way;
}

void CutsceneManagerView::BringActors() {
    for (const auto& timeline : _sequence->Childs()) {
        auto* const owned = timeline->AsOwnerTimeline();
        auto* const slot = owned ? owned->Slot(Kyrra::KAbstractOwnerTimeline::OWNER) : nullptr;
        if (!slot || slot->Type() != Kyrra::AbstractOwnerType::CutsceneActor) continue;
        const std::string& tag = slot->Field().TagName();
        if (LevelActorData::IsDefaultActorTag(tag)) continue;
        Engine::Transform* const actor = _level->Actors().GetTransformByTag(tag);
        if (!actor || actor->Get<SceneryActor>()) continue;  // scenery stays where it is
        _actors.emplace_back(&actor->Object());
        if (auto* view = actor->Object().Get<IBattleCharacterView>()) view->IntoCutscene();
    }
}

void CutsceneManagerView::SendActorsAway() {
    for (const auto& actor : _actors) {
        if (!actor) continue;
        auto* const view = actor->Get<IBattleCharacterView>();
        if (view && !_level->Actors().IsInTeam(*view)) {  // nobody is seen twice
            view->LeaveCutscene();
        } else {
            if (IsStageSeen()) Relieve(*actor, false);
            actor->SetActive(false);
        }
    }
    _actors.clear();
    for (IBattleCharacterView* view : _level->Actors().Friends()) view->SetVisible(true);
}

Routine CutsceneManagerView::BeforeProcessCoroutine() {
    _level->Scenery().Ui->StartUIFunction();
    co_yield NextFrame;
}

Routine CutsceneManagerView::ProcessCoroutine() {
    LevelScenery& scenery = _level->Scenery();
    scenery.Ui->LiftCurtain();
    if (scenery.RenderPath) scenery.RenderPath->SkillMask().Reset();
    _setScene();
    while (_player->Update(1)) {
        _executer.Update();
        co_yield NextFrame;
        if (IsDying()) co_return;
    }
    if (_level->IsNextActingBattle()) {
        scenery.Ui->DropCurtain();
        scenery.MainAudioPresenter()->PlayGameAudio("battle_start");
        co_yield Coroutine::Sleep(IBattleUI::kCurtainFalls);
        if (IsDying()) co_return;
    }
    scenery.Ruler->SetCameraSmooth(true);
    SendActorsAway();
    _player->Stop();
    OnPhaseLeaved(*this);
    OnPhaseLeaved.DisconnectAll();
}

void CutsceneManagerView::Skip() {
    if (_player) _player->Stop();
    _level->Scenery().MainAudioPresenter()->StopAllSFX();
    _level->Scenery().Ruler->UpdateCamera();
}

}  // namespace GamePlay
