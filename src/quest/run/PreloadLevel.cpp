#include "quest/run/PreloadLevel.h"

#include "assets/SingletonIsBad.h"
#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "engine/core/Error.h"
#include "engine/text/Localization.h"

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
    static constexpr std::pair<std::string_view, const char*> kSuffixes[] = {
        {"Chinese", "_chinesetraditional"},
        {"Chinese (Simplified)", "_chinesesimplified"},
        {"Japanese", "_japanese"},
        {"Korean", "_korean"},
    };
    const std::string& language = _app.Part<Localization>().Language();
    const auto known = std::ranges::find(kSuffixes, language, &std::pair<std::string_view, const char*>::first);
    return assetKey + "_dialog" + (known == std::end(kSuffixes) ? "_english" : known->second);
}

}  // namespace Tavrin::Omber::Quest
