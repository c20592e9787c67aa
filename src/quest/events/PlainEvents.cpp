#include "quest/events/PlainEvents.h"

#include <algorithm>

#include "assets/loading/IBundleLoader.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/EnumNames.h"
#include "engine/text/Format.h"
#include "net/http/RequestError.h"
#include "quest/level/ActorManager.h"
#include "quest/level/ILevelManager.h"
#include "quest/level/LevelInfo.h"
#include "quest/preload/QuestBundleOperation.h"
#include "quest/road/QuestWalkingPresenter.h"
#include "ui/shell/SendWithRetry.h"

using namespace Engine;
using namespace Tavrin::Omber::Common::Audio;
using AssetBundles::TaskPriority;
using BattleModel::StoneType;
using GamePlay::ILevelManager;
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

void LevelBeginEventPoint::OnTrigger() {
    Log::Information("Level begin event point");
    ILevelManager& level = ILevelManager::Playing();
    if (!level.Level().EventData) {
        throw Exception("[LevelBeginEventPoint] Cannot retrieve mainAudio from LevelEventModel.");
    }
    auto* const audio = level.MainAudioPresenter();
    if (!audio) return;
    audio->SwitchSnapshot(MusicSnapshot::Main);
    audio->PlayMusic(level.Level().EventData->MainAudio(), MusicType::Main, true, _mainAudioVolume);
}

void LevelEndEventPoint::OnTrigger() {
    Log::Information("Level end point");
    ILevelManager& level = ILevelManager::Playing();
    level.StopWalking(true);
    level.LevelEnd(LeaveQuestResult::QuestSuccess);
}

void SceneSwitchEventPoint::Fields(FieldVisitor& v) {
    LevelEvent::Fields(v);
    v("SceneName", SceneName);
    v("LevelName", LevelName);
}

void SceneSwitchEventPoint::OnTrigger() {
    Log::Information("Scene switch point");
    ILevelManager& level = ILevelManager::Playing();
    level.StopWalking(true);
    level.RunBeside(Switch());
}

void SceneSwitchEventPoint::PrepareRefAssets(const LevelAssets& assets) {
    std::ranges::replace(LevelName, '/', '_');
    _requestLevel = assets.RequestLevel;
    _request = _requestLevel(LevelName);
}

// Asks anew as often as the player wants, and as long as that may help.
Routine SceneSwitchEventPoint::Switch() {
    ILevelManager& level = ILevelManager::Playing();
    for (;; _request = _requestLevel(LevelName)) {
        if (!_request->isDone) {
            const Tavrin::Omber::GUI::OverlayGuard waiting(level.LoadingOverlay());
            while (!_request->isDone) co_yield NextFrame;
        }
        const ErrorPtr error = _request->error;
        if (!error) break;
        co_yield level.ShowError(error);
        if (!Tavrin::Net::IsNetworkError(error) && !Tavrin::Omber::GUI::IsUnreadableAnswer(error)) {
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

void TransportEvent::OnTrigger() {
    Log::Information(Format("Transport team to distance {0}", Destination()));
    ILevelManager::Playing().WalkingPresenter().TransportTo(Destination());
}

// ---- The team ------------------------------------------------------------------------------------------------------

void CharacterRecoverEventPoint::Fields(FieldVisitor& v) {
    LevelEvent::Fields(v);
    v("recoverBloodRatio", recoverBloodRatio);
    v("recoverArmorRatio", recoverArmorRatio);
}

void CharacterRecoverEventPoint::OnTrigger() {
    Log::Information("Revive point");
    ActorManager::Recover(ILevelManager::Playing().Friends(), recoverBloodRatio, recoverArmorRatio);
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

void CharacterReplaceEvent::OnTrigger() {
    ActorManager& actors = ILevelManager::Playing().Actors();
    const auto apply = [&](const BattleHeroMask& mask, StoneType colour) {
        if (mask.MaskType == BattleHeroMask::Type::Replace) actors.ApplyFriendMask(colour, mask.HeroData);
        if (mask.MaskType == BattleHeroMask::Type::Undo) actors.UndoFriendMask(colour);
    };
    apply(GoldMask, StoneType::Gold);
    apply(BlackMask, StoneType::Black);
    apply(WhiteMask, StoneType::White);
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
