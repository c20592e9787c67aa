#include "quest/run/PreloadLevel.h"

#include "assets/SingletonIsBad.h"
#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "engine/core/Error.h"
#include "engine/text/Localization.h"
#include "quest/talk/DialogNameManager.h"
#include "quest/talk/DialogPool.h"

namespace Tavrin::Omber::Quest {

using namespace Engine;

PreloadLevel::PreloadLevel(App& app, const LevelInfo& level)
    : _app(app), _enemySets(level.EnemySetData), _actors(level.ActorData.value_or(LevelActorData())) {
    if (!level.EventData) throw Exception("nothing happens in the level " + level.Name);
    _mainAudio = level.EventData->MainAudio();
    _battleAudio = level.EventData->BattleAudio();
}

Tessel::MonadPtr<AssetRef<BattleCharacterAsset>> PreloadLevel::LoadCharacterAssetFromBundle(
    const std::string& assetName) {
    const auto session = _app.Part<SingletonIsBad>().AssetSessionForAssetFactory;
    if (!session) throw Exception("there is no session that battlers could be loaded in");
    return session->LoadAsset<BattleCharacterAsset>(
        AssetTypeToBundleNameConverter::GetAssetId(BrenvaleAssetType::CharacterAsset, assetName));
}

std::string PreloadLevel::ConcateWithLocale(const std::string& assetKey) const {
    return DialogNameManager::ConcateWithLocale(assetKey, _app.Part<Localization>().Language());
}

void PreloadLevel::LoadDialogListFromBundle(const std::string& assetName) {
    _app.Part<DialogPool>().LoadDialogListFromBundle(assetName);
}

}  // namespace Tavrin::Omber::Quest
