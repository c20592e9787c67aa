#include "quest/events/PlainEvents.h"

#include <algorithm>

#include "assets/loading/IBundleLoader.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/EnumNames.h"
#include "engine/text/Format.h"
#include "quest/level/ActorManager.h"
#include "quest/level/LevelInfo.h"
#include "quest/level/LevelManagerView.h"
#include "quest/preload/QuestBundleOperation.h"
#include "quest/road/LevelRoadView.h"
#include "quest/road/QuestWalkingPresenter.h"
#include "ui/shell/SendWithRetry.h"

using namespace Engine;
using namespace Tavrin::Omber::Common::Audio;
using AssetBundles::TaskPriority;
using BattleModel::StoneType;
using GamePlay::LevelManagerView;
using Tavrin::Omber::LeaveQuestResult;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

using HeroMaskType = BattleHeroMask::Type;
ENUM_NAMES(HeroMaskType, Name, None, Hide, Undo, Replace)

// ---- Begin and end -------------------------------------------------------------------------------------------------

void LevelBeginEventPoint::Fields(FieldVisitor& v) {
    LevelEvent::Fields(v);
    v("_mainAudioVolume", _mainAudioVolume);
}

void LevelBeginEventPoint::OnTrigger(LevelManagerView& level) {
    Log::Information("Level begin event point");
    if (!level.Level().EventData) {
        throw Exception("[LevelBeginEventPoint] Cannot retrieve mainAudio from LevelEventModel.");
    }
    auto& audio = *level.Scenery().MainAudioPresenter();
    audio.SwitchSnapshot(MusicSnapshot::Main);
    audio.PlayMusic(level.Level().EventData->MainAudio(), MusicType::Main, true, _mainAudioVolume);
}

void LevelEndEventPoint::OnTrigger(LevelManagerView& level) {
    Log::Information("Level end point");
    level.StopWalking(true);
    level.LevelEnd(LeaveQuestResult::QuestSuccess);
}

void SceneSwitchEventPoint::Fields(FieldVisitor& v) {
    LevelEvent::Fields(v);
    v("SceneName", SceneName);
    v("LevelName", LevelName);
}

void SceneSwitchEventPoint::OnTrigger(LevelManagerView& level) {
    Log::Information("Scene switch point");
    level.StopWalking(true);
    level.RunBeside(Switch(level));
}

void SceneSwitchEventPoint::PrepareRefAssets(const LevelAssets& assets) {
    std::ranges::replace(LevelName, '/', '_');
    _requestLevel = assets.RequestLevel;
    _request = _requestLevel(LevelName);
}

// Asks anew as often as the player wants, and as long as that may help.
Routine SceneSwitchEventPoint::Switch(LevelManagerView& level) {
    for (Tavrin::Omber::GUI::AskingAgain asking;; _request = _requestLevel(LevelName)) {
        if (!_request->isDone) {
            const Tavrin::Omber::GUI::OverlayGuard waiting(level.LoadingOverlay());
            while (!_request->isDone) co_yield NextFrame;
        }
        const ErrorPtr error = _request->error;
        if (!error) break;
        co_yield level.ShowError(error);
        if (!asking.MayHelp(error)) {
            level.LevelEnd(LeaveQuestResult::QuestQuit);
            co_return;
        }
    }
    level.SwitchLevel(SceneName, _request->level);
}

void TransportEvent::Fields(FieldVisitor& v) {
    LevelEvent::Fields(v);
    v("destination", destination);
}

void TransportEvent::OnTrigger(LevelManagerView& level) {
    Log::Information(Format("Transport team to distance {0}", Destination()));
    level.WalkingPresenter().TransportTo(Destination());
}

// ---- The team ------------------------------------------------------------------------------------------------------

void CharacterRecoverEventPoint::Fields(FieldVisitor& v) {
    LevelEvent::Fields(v);
    v("recoverBloodRatio", recoverBloodRatio);
    v("recoverArmorRatio", recoverArmorRatio);
}

void CharacterRecoverEventPoint::OnTrigger(LevelManagerView& level) {
    Log::Information("Revive point");
    ActorManager::Recover(level.Actors().Friends(), recoverBloodRatio, recoverArmorRatio);
}

void BattleHeroMask::Fields(FieldVisitor& v) {
    v("MaskType", MaskType);
    v("HeroData", HeroData);
}

void CharacterReplaceEvent::Fields(FieldVisitor& v) {
    LevelEvent::Fields(v);
    v("GoldMask", GoldMask);
    v("BlackMask", BlackMask);
    v("WhiteMask", WhiteMask);
}

void CharacterReplaceEvent::OnTrigger(LevelManagerView& level) {
    ActorManager& actors = level.Actors();
    const auto apply = [&](const BattleHeroMask& mask, StoneType colour) {
        if (mask.MaskType == BattleHeroMask::Type::Replace) actors.ApplyFriendMask(colour, mask.HeroData);
        if (mask.MaskType == BattleHeroMask::Type::Undo) actors.UndoFriendMask(colour);
    };
    apply(GoldMask, StoneType::Gold);
    apply(BlackMask, StoneType::Black);
    apply(WhiteMask, StoneType::White);
    // They were arranged by a view that may still be moving, and go on from elsewhere.
    level.Scenery().Road->UpdateWalkers(level.WalkingPresenter().CurrentDistance());
}

bool CharacterReplaceEvent::IsEventReady() const {
    return std::ranges::all_of(_characterOps, [](const auto& operation) { return operation->IsDone(); });
}

void CharacterReplaceEvent::PrepareRefAssets(const LevelAssets& assets) {
    for (const BattleHeroMask* mask : {&GoldMask, &BlackMask, &WhiteMask}) {
        if (mask->MaskType != BattleHeroMask::Type::Replace) continue;
        _characterOps.push_back(std::make_shared<BattleCharacterBundleOperation>(assets.Factory, assets.Preload,
                                                                                 mask->HeroData.AssetId, false, true));
        assets.Loader.AddTask(_characterOps.back(), {}, TaskPriority::High);
    }
}

void CharacterReplaceEvent::ReleaseRefAssets() {
    for (const auto& operation : _characterOps) operation->Release();
    _characterOps.clear();
}
