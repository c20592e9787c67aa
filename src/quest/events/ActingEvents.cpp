#include "quest/events/ActingEvents.h"

#include "assets/AssetFactory.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/phase/BattleManagerView.h"
#include "engine/anim/Spline.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/EnumNames.h"
#include "engine/text/Format.h"
#include "quest/level/ActorManager.h"
#include "quest/level/LevelInfo.h"
#include "quest/level/LevelManagerView.h"
#include "quest/phases/CutsceneManagerView.h"
#include "quest/preload/QuestBundleOperation.h"
#include "quest/road/LevelRoadView.h"
#include "quest/road/QuestWalkingPresenter.h"
#include "ui/common/PresetMusicPlayingArgs.h"

using namespace Engine;
using namespace Tavrin::Omber::Common::Audio;
using AssetBundles::TaskPriority;
using GamePlay::LevelManagerView;
using Tavrin::Omber::BrenvaleAssetType;

using ActorRotate = ActorState::Rotate;
ENUM_NAMES(ActorRotate, Name, Right, Left)

// ---- Battles -------------------------------------------------------------------------------------------------------

void BattleEventPoint::Fields(FieldVisitor& v) {
    LevelEvent::Fields(v);
    v("useBattleAudio", useBattleAudio);
    v("_GroupName", _GroupName);
    v("endCondition", endCondition);
}

void BattleEventPoint::OnTrigger(LevelManagerView& level) {
    level.StopWalking(true);
    auto& battle = level.CreateNextPhase<GamePlay::BattleManagerView>();
    battle.SetBattleEndCondition(endCondition);
    battle.SetBattleName(Name);
    if (!useBattleAudio) return;
    // Goes on where the level's tune is: both have the same beat.
    auto& audio = *level.Scenery().MainAudioPresenter();
    audio.SwitchSnapshot(MusicSnapshot::Battle, 0.5f);
    const float time = audio.GetCurrentAudioTime(PresetMusicPlayingArgs::GetMusicTag(MusicType::Main));
    audio.PlayMusic(_battleAudio, MusicType::Battle, true, 1, 0, 1, time);
}

bool BattleEventPoint::IsEventReady() const { return _enemySetOp && _enemySetOp->IsDone(); }

void BattleEventPoint::PrepareRefAssets(const LevelAssets& assets) {
    if (!assets.Level.EventData) {
        throw Exception("[BattleEventPoint] Cannot retrieve battleAudio from LevelEventModel.");
    }
    _factory = &assets.Factory;
    _battleAudio = assets.Level.EventData->BattleAudio();
    assets.Factory.AsyncLoadAssetFromBundle<AudioClip>(BrenvaleAssetType::Audio_Music, _battleAudio, true,
                                                       TaskPriority::Mid);
    if (_selected.EnemySetName.empty()) {
        const auto* const wave = assets.Level.WaveSet.GetEnemyGroup(_GroupName.Name);
        if (!wave) throw Exception("the level has no wave \"" + _GroupName.Name + "\"");
        _selected = wave->GetRandomEnemySetName(assets.Random);
    }
    _enemySetOp = std::make_shared<EnemySetBundleOperation>(assets.Factory, assets.Preload, _selected.EnemySetName);
    assets.Loader.AddTask(_enemySetOp, {}, TaskPriority::Seq);
}

void BattleEventPoint::ReleaseRefAssets() {
    if (!_enemySetOp) return;
    std::exchange(_enemySetOp, nullptr)->Release();
    _factory->ReleaseAssetByKey(BrenvaleAssetType::Audio_Music, _battleAudio);
}

void BattleEventPoint::PreSetEventActor(ActorManager& actorManager, const Vector3& eventPos) {
    actorManager.SetupEnemies(_selected.EnemySetName, eventPos, _selected.Level);
}

void BattleEventPoint::OnActingEventEnd(LevelManagerView& level) {
    if (useBattleAudio) level.Scenery().MainAudioPresenter()->StopMusic(MusicType::Battle, 0.5f);
}

void EditSceneBattleEvent::OnTrigger(LevelManagerView& level) {
    Log::Information(Format("Transport team to distance {0}", _distance));
    const auto& road = *level.Scenery().Road;
    const float distance = std::max(_distance, road.GetRoadPointDistance(0));
    level.WalkingPresenter().TransportTo(distance);
    PreSetEventActor(level.Actors(), road.RoadSpline().PositionByDistance(distance));
    level.Scenery().Ruler->UpdateCameraAtOnce();
    BattleEventPoint::OnTrigger(level);
}

void EditSceneBattleEvent::OnActingEventEnd(LevelManagerView& level) {
    BattleEventPoint::OnActingEventEnd(level);
    level.LevelEnd(Tavrin::Omber::LeaveQuestResult::QuestSuccess);
}

// ---- Cutscenes -----------------------------------------------------------------------------------------------------

void ActorState::Fields(FieldVisitor& v) {
    v("actorName", actorName);
    v("setPosition", setPosition);
    v("pos", pos);
    v("scale", scale);
    v("isVisible", isVisible);
    v("rotate", rotate);
}

void CutsceneEventPoint::Fields(FieldVisitor& v) {
    LevelEvent::Fields(v);
    v("SequenceKey", SequenceKey);
    v("actorState", actorState);
}

void CutsceneEventPoint::OnTrigger(LevelManagerView& level) {
    Log::Information("Cutscene event point");
    if (SequenceKey.Name.empty()) return;
    level.StopWalking(true);
    // The team is to be seen until those who play it are; only then it takes its places, or leaves the stage.
    level.CreateNextPhase<GamePlay::CutsceneManagerView>().SetSequenceKey(SequenceKey.Name, [this, &level] {
        for (auto* const view : level.Actors().Friends()) view->SetVisible(false);
        Place(level.Actors(), true);
    });
}

bool CutsceneEventPoint::IsEventReady() const { return !_cutsceneOp || _cutsceneOp->IsDone(); }

void CutsceneEventPoint::PrepareRefAssets(const LevelAssets& assets) {
    if (SequenceKey.Name.empty()) return;
    std::vector<std::string> characters, objects;
    for (const ActorState& state : actorState) {
        if (LevelActorData::IsDefaultActorTag(state.actorName.Name) || !assets.Level.ActorData) continue;
        const auto [name, isCharacter] = assets.Level.ActorData->GetActorKey(state.actorName.Name);
        if (!name.empty()) (isCharacter ? characters : objects).push_back(name);
    }
    _cutsceneOp = std::make_shared<CutsceneReferenceBundleOperation>(assets.Factory, assets.Preload, SequenceKey.Name,
                                                                     characters, objects);
    assets.Loader.AddTask(_cutsceneOp, {}, TaskPriority::Seq);
}

void CutsceneEventPoint::ReleaseRefAssets() {
    if (_cutsceneOp) std::exchange(_cutsceneOp, nullptr)->Release();
}

void CutsceneEventPoint::PreSetEventActor(ActorManager& actorManager, const Vector3& eventPos) {
    _eventPos = eventPos;
    Place(actorManager, false);
}

void CutsceneEventPoint::Place(ActorManager& actorManager, bool hasTeamLeft) const {
    for (const ActorState& state : actorState) {
        const bool isTeams = state.actorName.Name.starts_with("Friend-");
        if (isTeams && !hasTeamLeft) continue;
        Engine::Transform* const actor = actorManager.GetTransformByTag(state.actorName.Name);
        if (!actor) continue;
        auto* const view = actor->Object().Get<GamePlay::IBattleCharacterView>();
        if (!isTeams && hasTeamLeft) {
            if (view && state.isVisible) view->SetVisible(true);
            continue;
        }
        const auto* const anchored = actor->Object().Get<IAnchoredTransform>();
        Engine::Transform* const acting = anchored ? anchored->GetActingTransform() : nullptr;
        if (state.setPosition) {
            actor->SetPosition(_eventPos + state.pos);
            if (acting && acting != actor) acting->SetLocalPosition({});
        }
        actor->SetLocalScale(state.scale);
        actor->SetLocalEulerAngles({});
        (acting ? acting : actor)->SetLocalEulerAngles({0, state.rotate == ActorState::Rotate::Left ? 180.0f : 0, 0});
        if (view) {
            // Also if he was about to go. Who walks in the team isn't seen twice.
            view->SetVisible(state.isVisible && (hasTeamLeft || !actorManager.IsInTeam(*view)));
        } else {
            actor->Object().SetActive(state.isVisible);
        }
    }
}
