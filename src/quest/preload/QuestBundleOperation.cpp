/*
 * Turns the parts of a quest into chains of asset loads, advanced step by step by coroutines that
 * yield until the next frame while something still loads. Larger operations own smaller ones and
 * weigh their progress into their own: the quest its friends and talk, a cutscene its sequence and
 * actors, an enemy set its battlers. Progress also steers the order, since StepInOrder lets an
 * operation start only when the one before it has reached half. Release stands outside those
 * coroutines and looks up loaded assets in the shared factory to learn which referenced keys to
 * give back.
 */
#include "quest/preload/QuestBundleOperation.h"

#include "assets/loading/LoadedAssets.h"
#include "assets/records/UIOffsets.h"
#include "battle/model/core/BattleHeroData.h"
#include "battle/view/effects/BuffAsset.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "data/design/AssetNameRule.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Log.h"
#include "engine/scene/Templates.h"
#include "quest/preload/DialogAsset.h"
#include "quest/preload/EnemySet.h"
#include "sequencer/model/KSequence.h"

using namespace Engine;
using namespace Tavrin::Omber;
using AssetBundles::LoadedCharacterAsset;
using AssetBundles::TaskPriority;
using BattleModel::BattleHeroData;
using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;
using enum BrenvaleAssetType;

namespace {

// A battler passes this mark with 0.51 as soon as its own asset is there, so the next one can
// begin while its buffs still load. A mark above 0.51 would make the next one wait for buffs as
// well.
constexpr float ASSET_READY_PROG = 0.5f;
// Somebody's place who is called in during a battle.
constexpr const char* kSummonSlot = "SummonSlot";

using LoadedAssets = std::vector<AssetFactory::LoadedAsset>;

void Append(LoadedAssets& all, const LoadedAssets& more) { all.insert(all.end(), more.begin(), more.end()); }

// References into a battler's asset, not copies, so the asset must outlive them.
struct ReferenceKeys {
    const std::vector<std::string>&effects, &buffs, &sounds;
};
// Prepare and Release both choose through here, so that the lists released are the ones that were
// loaded.
ReferenceKeys KeysOf(const BattleCharacterAsset& asset, bool isAssist) {
    if (isAssist) {
        return {asset.ReferenceEffectKeysForAssist, asset.ReferenceBuffKeysForAssist, asset.ReferenceSFXKeysForAssist};
    }
    return {asset.ReferenceEffectKeysForBattle, asset.ReferenceBuffKeysForBattle, asset.ReferenceSFXKeysForBattle};
}

// A battler's Release asks the factory for the asset by name, so it has to be registered under the
// name that the operation holds.
void Register(AssetFactory& factory, const std::string& name, const AssetRef<BattleCharacterAsset>& asset) {
    factory.RegisterCharacterLoadedAsset(name, std::make_shared<LoadedCharacterAsset>(asset.Slot()));
}

}  // namespace

// The update comes before the test, so a slow operation holds back only those behind it. If the
// first two stand at 0.51 and 0.2 after their updates, the third isn't touched. Finished
// operations are updated again on later calls, so Update has to bear that.
bool StepInOrder(const QuestBundleOperations& operations) {
    for (const auto& operation : operations) {
        operation->Update();
        if (operation->CurrentProgress() < ASSET_READY_PROG) break;
    }
    // Asks also those that weren't reached above. Without any operation the answer is false: no
    // work is left.
    return !std::ranges::all_of(operations, [](const auto& operation) { return operation->IsDone(); });
}

float ProgressOf(const QuestBundleOperations& operations) {
    // Nothing to load counts as loaded, which also keeps the division below from a size of zero.
    if (operations.empty()) return 1;
    float sum = 0;
    for (const auto& operation : operations) sum += operation->CurrentProgress();
    return sum / static_cast<float>(operations.size());
}

int CountFinished(const std::vector<AssetFactory::LoadedAsset>& assets) {
    return static_cast<int>(std::ranges::count_if(assets, [](const auto& asset) { return asset->IsFinished(); }));
}

// ---- A battler -----------------------------------------------------------------------------------------------------

Routine BattleCharacterBundleOperation::Prepare() {
    // An empty place in the team ends here without a load or a registration; Release skips it by
    // the same test.
    if (_name == BattleHeroData::NOBODY) co_return;
    const auto character = _level.LoadCharacterAssetFromBundle(_name);
    co_yield character->Do();
    SetCurrentProgress(0.51f);
    const AssetRef<BattleCharacterAsset> asset = character->Error() ? nullptr : character->Result();
    if (!asset) throw Exception("Fail to load character asset [" + _name + "]");
    Register(_factory, _name, asset);
    // Whoever only stands around, such as an actor of a cutscene, is complete with the asset
    // alone.
    if (!_loadSeq) co_return;

    const ReferenceKeys keys = KeysOf(*asset, _isAssist);
    if (!keys.buffs.empty()) {
        const auto buffs = _factory.AsyncLoadAssetFromBundle<class BuffAsset>(BrenvaleAssetType::BuffAsset, keys.buffs,
                                                                              true, TaskPriority::Mid);
        // The buffs fill what is left above 0.51: with one of four finished the progress is 0.51 +
        // 0.49 * 0.25, about 0.63. The test for the end stands before the division, so an empty
        // list can't lead to a division by zero.
        const float base = CurrentProgress();
        for (;;) {
            const int finished = CountFinished(buffs);
            if (finished == std::ssize(buffs)) break;
            SetCurrentProgress(base + (1 - base) * static_cast<float>(finished) / static_cast<float>(buffs.size()));
            co_yield NextFrame;
        }
    }
    // Effects and sounds are asked for but not awaited, so the operation can be done while they
    // are still on their way.
    _factory.AsyncLoadAssetFromBundle<Template>(VFXPrefab, keys.effects, true, TaskPriority::Low);
    _factory.AsyncLoadAssetFromBundle<AudioClip>(Audio_SFX, keys.sounds, true, TaskPriority::Low);
}

// The lists of keys are in the battler's asset, so that is fetched first; if it isn't there,
// nothing is released. An operation made without loadSequence never asked for these keys and
// returns at once.
void BattleCharacterBundleOperation::Release() {
    if (_name == BattleHeroData::NOBODY || !_loadSeq) return;
    const auto loaded = _factory.GetLoadedAsset(CharacterAsset, _name);
    const auto asset = loaded ? loaded->GetAsset<BattleCharacterAsset>() : nullptr;
    if (!asset) return;
    const ReferenceKeys keys = KeysOf(*asset, _isAssist);
    _factory.ReleaseAssetByKey(BrenvaleAssetType::BuffAsset, keys.buffs);
    _factory.ReleaseAssetByKey(VFXPrefab, keys.effects);
    _factory.ReleaseAssetByKey(Audio_SFX, keys.sounds);
}

// ---- Enemies -------------------------------------------------------------------------------------------------------

QuestBundleOperations EnemySetBundleOperation::CharactersOf(const EnemySetModel& set) const {
    // One operation for each entry, also when an enemy occurs twice. Their Release needs only the
    // name and flags given here, so the set's Release can build them anew instead of keeping those
    // of Prepare.
    QuestBundleOperations operations;
    for (const EnemyCharacterData& enemy : set.enemyList) {
        const auto& [type, name] = enemy.character;
        const bool isActor = type == BattleCharacterName::Type::Actor;
        // An actor's tag must first be turned into the battler who plays it; names of the other
        // kinds are used as they stand.
        operations.push_back(std::make_unique<BattleCharacterBundleOperation>(
            _factory, _level, isActor ? _level.GetActorKey(name) : name, false, true));
    }
    return operations;
}

// Finding the set is worth half of the progress and the enemies the rest: at a mean of 0.2 it is
// 0.5 + 0.2 * 0.5 = 0.6. An unknown set and one without enemies both throw.
Routine EnemySetBundleOperation::Prepare() {
    const EnemySetModel* const set = _level.FindEnemySet(_name);
    if (!set) throw Exception("EnemySet [" + _name + "] cannot be found in LevelInfo.");
    constexpr float kBase = 0.5f;
    SetCurrentProgress(kBase);
    const QuestBundleOperations characters = CharactersOf(*set);
    if (characters.empty()) throw Exception("Get no enemy from EnemySet [" + _name + "]");
    while (StepInOrder(characters)) {
        SetCurrentProgress(kBase + ProgressOf(characters) * (1 - kBase));
        co_yield NextFrame;
    }
}

void EnemySetBundleOperation::Release() {
    const EnemySetModel* const set = _level.FindEnemySet(_name);
    if (!set) return;
    for (const auto& character : CharactersOf(*set)) character->Release();
}

// ---- Talk ----------------------------------------------------------------------------------------------------------

QuestDialogBundleOperation::QuestDialogBundleOperation(Factory& factory, IPreloadLevel& level,
                                                       const std::string& questName)
    : QuestBundleOperation(factory, level) {
    // Without a main quest id the asset's name stays empty, and Prepare ends at once.
    const std::string key = AssetNameRule::QuestIdToMainQuestId(questName);
    if (key.empty()) return;
    // Settled once here, so loading and releasing use the same name even if the language changes
    // in between.
    _assetName = level.ConcateWithLocale(key);
    Log::Debug("Dialog AssetName: " + _assetName);
}

Routine QuestDialogBundleOperation::Prepare() {
    if (_assetName.empty()) co_return;
    const auto loaded =
        _factory.AsyncLoadAssetFromBundle<DialogAsset>(CutsceneDialogAsset, _assetName, true, TaskPriority::High);
    // Talk may be absent: the operation then ends quietly, where a missing cutscene sequence
    // throws.
    if (!loaded) co_return;
    while (!loaded->IsFinished()) co_yield NextFrame;
    // Comes after the wait, so that the load is over when the level takes up the lines.
    _level.LoadDialogListFromBundle(_assetName);
    if (const auto asset = loaded->GetAsset<DialogAsset>()) {
        _factory.AsyncLoadAssetFromBundle<Sprite>(CharacterImage_AVATAR, asset->ReferenceAavatarImage, true,
                                                  TaskPriority::Low);
    }
}

// The list of faces is in the dialogue's asset, so the asset is fetched before its key is given
// back.
void QuestDialogBundleOperation::Release() {
    const auto loaded = _factory.GetLoadedAsset(CutsceneDialogAsset, _assetName);
    const auto asset = loaded ? loaded->GetAsset<DialogAsset>() : nullptr;
    if (!asset) return;
    _factory.ReleaseAssetByKey(CutsceneDialogAsset, _assetName);
    _factory.ReleaseAssetByKey(CharacterImage_AVATAR, asset->ReferenceAavatarImage);
}

// ---- Cutscenes -----------------------------------------------------------------------------------------------------

Routine SequenceReferenceBundleOperation::Prepare() {
    const auto loaded =
        _factory.AsyncLoadAssetFromBundle<Kyrra::KSequenceAsset>(CutsceneSequence, _seqName, true, TaskPriority::High);
    // No handle and a finished load without an asset are both errors, since only the sequence
    // tells what else the cutscene needs.
    if (!loaded) throw Exception("KSequence [" + _seqName + "] cannot be found in assetbundle.");
    while (!loaded->IsFinished()) co_yield NextFrame;
    const auto asset = loaded->GetAsset<Kyrra::KSequenceAsset>();
    if (!asset) throw Exception("KSequence [" + _seqName + "] cannot be found in assetbundle.");

    // All four groups are gathered to be awaited, those of low priority too, unlike the effects
    // and sounds of a battler.
    LoadedAssets all;
    Append(all, _factory.AsyncLoadAssetFromBundle<AudioClip>(Audio_Music, asset->RefernceMusicKeys, true,
                                                             TaskPriority::Mid));
    Append(all,
           _factory.AsyncLoadAssetFromBundle<AudioClip>(Audio_SFX, asset->RefernceSFXKeys, true, TaskPriority::Low));
    Append(all,
           _factory.AsyncLoadAssetFromBundle<Template>(VFXPrefab, asset->RefernceEffectKeys, true, TaskPriority::Mid));
    Append(all,
           _factory.AsyncLoadAssetFromBundle<Sprite>(EmotIcon, asset->RefernceEmoIconKeys, true, TaskPriority::Low));
    while (CountFinished(all) < std::ssize(all)) co_yield NextFrame;
}

// The sequence's own key is given back in any case; the keys that it refers to can be released
// only when its asset is found.
void SequenceReferenceBundleOperation::Release() {
    const auto loaded = _factory.GetLoadedAsset(CutsceneSequence, _seqName);
    const auto asset = loaded ? loaded->GetAsset<Kyrra::KSequenceAsset>() : nullptr;
    _factory.ReleaseAssetByKey(CutsceneSequence, _seqName);
    if (!asset) return;
    _factory.ReleaseAssetByKey(Audio_Music, asset->RefernceMusicKeys);
    _factory.ReleaseAssetByKey(Audio_SFX, asset->RefernceSFXKeys);
    _factory.ReleaseAssetByKey(VFXPrefab, asset->RefernceEffectKeys);
    _factory.ReleaseAssetByKey(EmotIcon, asset->RefernceEmoIconKeys);
}

CutsceneReferenceBundleOperation::CutsceneReferenceBundleOperation(Factory& factory, IPreloadLevel& level,
                                                                   std::string seqName, const Keys& actorKeys,
                                                                   Keys objKeys)
    : QuestBundleOperation(factory, level),
      _seqOp(factory, level, std::move(seqName)),
      _actorObjKeys(std::move(objKeys)) {
    // Made without loadSequence, so each actor waits for its own asset alone and its Release
    // returns at once.
    for (const std::string& key : actorKeys) {
        _actorOps.push_back(std::make_unique<BattleCharacterBundleOperation>(factory, level, key, false, false));
    }
}

Routine CutsceneReferenceBundleOperation::Prepare() {
    const LoadedAssets objects =
        _factory.AsyncLoadAssetFromBundle<Template>(CutsceneActor, _actorObjKeys, true, TaskPriority::High);
    for (bool isDone = false; !isDone;) {
        const int finished = CountFinished(objects);
        // Both steps are taken before their results are joined. Called inside the && below, the
        // actors wouldn't be stepped while the sequence is still loading.
        const bool isPlayable = !_seqOp.Update();
        const bool areActorsThere = !StepInOrder(_actorOps);
        isDone = isPlayable && areActorsThere && finished == std::ssize(objects);
        const float ofObjects = objects.empty() ? 1 : static_cast<float>(finished) / static_cast<float>(objects.size());
        // With the actors at 0.5, the sequence at 1 and one of two objects there, this gives 0.2 +
        // 0.3 + 0.15 = 0.65.
        SetCurrentProgress(ProgressOf(_actorOps) * 0.4f + _seqOp.CurrentProgress() * 0.3f + ofObjects * 0.3f);
        co_yield NextFrame;
    }
}

void CutsceneReferenceBundleOperation::Release() {
    for (const auto& actor : _actorOps) actor->Release();
    _factory.ReleaseAssetByKey(CutsceneActor, _actorObjKeys);
    _seqOp.Release();
}

// ---- The quest -----------------------------------------------------------------------------------------------------

QuestDataBundleOperation::QuestDataBundleOperation(Factory& factory, IPreloadLevel& level, const std::string& questName,
                                                   std::string sceneName, Keys dropItemImageKeys,
                                                   const Keys& friendBattlerList, const Keys& friendAssistantList)
    : QuestBundleOperation(factory, level),
      _sceneName(std::move(sceneName)),
      _refMusicData{level.MainAudio(), level.BattleAudio()},
      _refEffectData{"Common_Die01", "Common_Die02"},
      _refDropItemImageData(std::move(dropItemImageKeys)),
      _dialogOp(factory, level, questName) {
    using namespace AssetNameRule;
    // Empty places get an operation as well, so the check at the end throws only when both lists
    // are empty.
    const auto add = [&](const std::string& id, bool isAssistant) {
        _friendOps.push_back(std::make_unique<BattleCharacterBundleOperation>(factory, level, id, isAssistant, true));
    };
    for (const std::string& id : friendBattlerList) {
        add(id, false);
        if (id != BattleHeroData::NOBODY)
            _refSummaryFigureM.push_back(AssetIdToFigureMidName(FullAssetIdToAssetId(id)));
    }
    for (const std::string& id : friendAssistantList) {
        add(id, true);
        if (FullAssetIdToAssetId(id) == BattleHeroData::NOBODY) continue;
        _refAssistSDData.push_back(AssetIdToSDImageName(id));
        _refOffsetData.push_back(AssetIdToUIOffsetName(id));
        // Compares addresses, not ids: only the first place counts, even if its id comes again
        // further down. If that place is empty, the loop has already gone on and no assistant's
        // figure is added.
        if (&id == &friendAssistantList.front()) _refSummaryFigureM.push_back(AssetIdToFigureMidName(id));
    }
    if (_friendOps.empty()) throw Exception("No friend to be loaded at the begining of level");
}

Routine QuestDataBundleOperation::Prepare() {
    LoadedAssets data;
    // The first parameter only carries the asset's type into the template. Each handle lands in
    // data, which is awaited as a whole.
    const auto load = [&]<class T>(std::type_identity<T>, BrenvaleAssetType type, const Keys& keys,
                                   TaskPriority priority) {
        Append(data, _factory.AsyncLoadAssetFromBundle<T>(type, keys, true, priority));
    };
    constexpr std::type_identity<Sprite> picture;
    constexpr std::type_identity<Template> tree;
    load(tree, LevelData_LevelScenePrefab, {_sceneName}, TaskPriority::Mid);
    load(picture, CharacterImage_SD, _refAssistSDData, TaskPriority::Mid);
    load(std::type_identity<CharacterUIOffsetAsset>(), UIOffset_Character, _refOffsetData, TaskPriority::Mid);
    load(tree, VFXPrefab, _refEffectData, TaskPriority::Low);
    load(picture, CharacterImage_MID, _refSummaryFigureM, TaskPriority::Low);
    load(std::type_identity<AudioClip>(), Audio_Music, _refMusicData, TaskPriority::Mid);
    load(picture, ItemIconSmall, _refDropItemImageData, TaskPriority::Mid);

    const auto summonSlot = _level.LoadCharacterAssetFromBundle(kSummonSlot);
    // Resumed by hand in the loop below instead of being yielded, so that it runs beside the other
    // loads and doesn't hold them up.
    Coroutine summoning(summonSlot->Do());
    // The one more is the summon slot, which isn't in data.
    const auto dataCount = std::ssize(data) + 1;
    for (;;) {
        // Counted before the slot is resumed, so a slot that finishes in this round is seen in the
        // next.
        const auto doneCount = CountFinished(data) + (summoning.Finished() ? 1 : 0);
        const bool areFriendsComing = StepInOrder(_friendOps);
        const bool isTalkComing = _dialogOp.Update();
        summoning.Resume(Coroutine::Delta());
        // With 5 of 10 loads done, the friends at 0.5 and the talk at 1, this gives 0.2 + 0.25 +
        // 0.1 = 0.55.
        SetCurrentProgress(static_cast<float>(doneCount) * 0.4f / static_cast<float>(dataCount) +
                           ProgressOf(_friendOps) * 0.5f + _dialogOp.CurrentProgress() * 0.1f);
        if (!areFriendsComing && !isTalkComing && doneCount == dataCount) break;
        co_yield NextFrame;
    }
    // A slot that failed is tolerated and just stays unregistered, while a friend without an asset
    // throws in the operation of its own.
    if (!summonSlot->Error()) Register(_factory, kSummonSlot, summonSlot->Result());
    Log::Debug("QuestDataBundleOperation finished");
}

void QuestDataBundleOperation::Release() {
    _dialogOp.Release();
    for (const auto& operation : _friendOps) operation->Release();
    _factory.ReleaseAssetByKey(Audio_Music, _level.MainAudio());
    _factory.ReleaseAssetByKey(LevelData_LevelScenePrefab, _sceneName);
    _factory.ReleaseAssetByKey(CharacterImage_SD, _refAssistSDData);
    _factory.ReleaseAssetByKey(UIOffset_Character, _refOffsetData);
    _factory.ReleaseAssetByKey(VFXPrefab, _refEffectData);
}
