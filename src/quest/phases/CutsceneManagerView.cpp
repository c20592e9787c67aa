#include "quest/phases/CutsceneManagerView.h"

#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/core/Log.h"
#include "quest/level/LevelActorData.h"
#include "quest/level/LevelManagerView.h"
#include "quest/road/SceneryActor.h"
#include "sequencer/players/PlaySequenceHelpers.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

namespace GamePlay {

using namespace Engine;
using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

constexpr float kCameraSettles = 0.4f;

}  // namespace

CutsceneManagerView::CutsceneManagerView() = default;
CutsceneManagerView::~CutsceneManagerView() = default;

void CutsceneManagerView::Enter() {
    Log::Debug("enter cutscene");
    LevelScenery& scenery = _level->Scenery();
    scenery.Ui->SwitchUI(this);
    scenery.Ruler->IntoCutscene();
    _executer.Run(SettleCamera(scenery.Ruler));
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
