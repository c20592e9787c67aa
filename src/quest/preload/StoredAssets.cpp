/*
 * Reads the stored assets of quests from JSON files and registers a loader for each kind. Both
 * loaders build the path from the asset's name, throw when there is no file, and parse strictly
 * with links made for that name.
 */
#include "quest/preload/StoredAssets.h"

#include "engine/assets/AssetLinks.h"
#include "engine/core/Error.h"
#include "quest/preload/DialogAsset.h"
#include "serialization/StoredSequence.h"

using namespace Engine;

namespace {

// For assets that can be made empty and then filled; a sequence comes from a reader of its own.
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
    const std::string path = "sequences/" + std::string(name) + ".sequence.json";
    const auto text = assets.Read(path);
    if (!text) throw Exception("there is no file " + path);
    AssetLinks links(assets, name);
    auto asset = std::make_unique<Kyrra::KSequenceAsset>(
        StoredSequence::Read(*text, {.file = path, .strict = true, .links = &links}));
    asset->name = name;
    // Works on the sequence just read, so it has to come after the reading.
    StoredSequence::ListReferences(*asset);  // authors needn't
    return asset;
}

}  // namespace

void AddQuestLoaders(Assets& assets) {
    assets.AddLoader<Kyrra::KSequenceAsset>(ReadSequence);
    assets.AddLoader<DialogAsset>([](Assets& assets, std::string_view name) {
        return Read<DialogAsset>(assets, name, "dialogs/" + std::string(name) + ".json");
    });
}
