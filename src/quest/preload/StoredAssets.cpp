#include "quest/preload/StoredAssets.h"

#include "engine/assets/AssetLinks.h"
#include "engine/core/Error.h"
#include "quest/preload/DialogAsset.h"
#include "sequencer/players/KyrraExtensionMethod.h"

using namespace Engine;

namespace {

template <class T>
std::unique_ptr<T> Read(Assets& assets, std::string_view name, const std::string& path) {
    const auto text = assets.Read(path);
    if (!text) throw Exception("there is no file " + path);
    AssetLinks links(assets, name);
    auto asset = std::make_unique<T>();
    ReadJson(*text, *asset, {.file = path, .strict = true, .links = &links});
    return asset;
}

std::unique_ptr<Asset> ReadSequence(Assets& assets, std::string_view name) {
    using namespace Kyrra::KyrraExtensionMethod;
    auto asset = Read<Kyrra::KSequenceAsset>(assets, name, "sequences/" + std::string(name) + ".sequence.json");
    asset->name = name;
    // Authors needn't list what the timelines name anyway.
    RefKeys keys = GetSequenceRefKey(*asset);
    asset->RefernceMusicKeys = std::move(keys[MUSIC_KEY]);
    asset->RefernceSFXKeys = std::move(keys[SFX_KEY]);
    asset->RefernceEffectKeys = std::move(keys[EFFECT_KEY]);
    asset->RefernceEmoIconKeys = std::move(keys[EMOICON_KEY]);
    return asset;
}

}  // namespace

void AddQuestLoaders(Assets& assets) {
    assets.AddLoader<Kyrra::KSequenceAsset>(ReadSequence);
    assets.AddLoader<DialogAsset>([](Assets& assets, std::string_view name) {
        return Read<DialogAsset>(assets, name, "dialogs/" + std::string(name) + ".json");
    });
}
