/*
 * Shares loaded assets through one table, keyed by kind and key, with a reference count on each
 * entry. A load goes through MakeOperation, which puts the entry into the table before its
 * operation has run and leaves the running to the bundle queue. Later requests for the same asset
 * find that entry, raise its count and wait for it. Releasing lowers the count and drops the entry
 * at zero. Initialize has to come before AsyncLoad, which throws without a queue.
 */
#include "assets/AssetFactory.h"

#include "assets/loading/LoadedAssets.h"
#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"

namespace Tavrin::Omber {

using namespace AssetBundles;
using Engine::Format;
namespace Log = Engine::Log;

namespace {

std::string_view NameOf(BrenvaleAssetType type) { return NamesOf(type).NameOf(static_cast<std::int64_t>(type)); }

}  // namespace

AssetFactory::AssetFactory(Engine::App& app) : _sessions(app.Part<SingletonIsBad>()) {}

std::string AssetFactory::RuntimeRefKey(BrenvaleAssetType type, std::string_view key) {
    return Format("{0}#{1}", NameOf(type), key);
}

// Splits what RuntimeRefKey has joined. "CharacterAsset#h0001s3" gives CharacterAsset and
// "h0001s3"; a further "#" and what follows it are cut off. When it throws, realKey is left as it
// was.
BrenvaleAssetType AssetFactory::RuntimRefKeyToType(std::string_view refKey, std::string& realKey) {
    const std::size_t middle = refKey.find('#');
    const auto type = NamesOf(BrenvaleAssetType()).ValueOf(refKey.substr(0, middle));
    // Without a "#" the whole text is looked up as a kind, so a bare kind name would pass the
    // first test; the second one refuses it.
    if (!type || middle == std::string_view::npos) {
        throw Engine::Exception("\"" + std::string(refKey) + "\" names no asset");
    }
    const std::string_view key = refKey.substr(middle + 1);
    realKey = key.substr(0, key.find('#'));
    return static_cast<BrenvaleAssetType>(*type);
}

IBundleLoader& AssetFactory::BundleLoader() const {
    if (!_bundleLoader) throw Engine::Exception("BundleLoader cannot be null while using asyncLoading.");
    return *_bundleLoader;
}

// Level 0 is debug and 1 a warning; other levels write nothing. IsLogEnable silences only what
// goes through here, not the direct Log calls.
void AssetFactory::Tell(const std::string& text, int level) const {
    if (!IsLogEnable) return;
    if (level == 0) Log::Debug("[AssetFactory] " + text);
    if (level == 1) Log::Warning("[AssetFactory] " + text);
}

// Takes one reference on the asset and answers the operation to run for it, or null for an empty
// key or a kind without a bundle name.
AssetFactory::Operation AssetFactory::MakeOperation(const std::type_info& as, BrenvaleAssetType type,
                                                    const std::string& key) {
    if (key.empty()) return nullptr;
    const std::string refKey = RuntimeRefKey(type, key);
    int referenceCount = 1;
    if (const LoadedAsset known = GetLoadedAsset(type, key)) {
        // An entry that is still loading has no asset yet, so only a finished one without an asset
        // counts as missing.
        if (!known->IsFinished() || known->GetAsset<Engine::Asset>()) {
            ++known->ReferenceCount;
            return std::make_shared<WaitAssetLoadOperation>(known);
        }
        // The new entry takes over the references of the old one, so that earlier users can still
        // release theirs: with two users before, it starts at 3.
        referenceCount = known->ReferenceCount + 1;
        _loadedAssetTable.erase(refKey);
        Log::Warning(Format("Loaded asset {0}.{1} is missing. Try reload it.",
                            AssetTypeToBundleNameConverter::GetBundleName(type, key), key));
    }
    if (AssetTypeToBundleNameConverter::GetBundleName(type, key).empty()) return nullptr;
    const auto operation =
        std::make_shared<AssetAsyncOperation>(_sessions, AssetTypeToBundleNameConverter::GetAssetId(type, key), as);
    if (AssetTypeToBundleNameConverter::IsImageAssetType(type)) {
        // The entry is stored while its load is still to come, so a second request meanwhile waits
        // for this one and doesn't load again.
        _loadedAssetTable[refKey] = std::make_shared<BaseLoadedTexture>(operation, referenceCount);
    } else {
        _loadedAssetTable[refKey] = std::make_shared<AsyncLoadedAsset>(operation, referenceCount);
    }
    return operation;
}

// With autoPrepare it takes a reference and queues the load. Without it, it takes no reference, so
// there is nothing to release for that call. When it answers null, onFinished is dropped uncalled.
AssetFactory::LoadedAsset AssetFactory::AsyncLoad(const std::type_info& as, BrenvaleAssetType type,
                                                  const std::string& key, std::function<void()> onFinished,
                                                  bool autoPrepare, TaskPriority priority) {
    IBundleLoader& queue = BundleLoader();
    if (autoPrepare) {
        Operation operation = MakeOperation(as, type, key);
        if (!operation) return nullptr;
        queue.AddTask(std::move(operation), std::move(onFinished), priority);
        return GetLoadedAsset(type, key);
    }
    LoadedAsset loaded = GetLoadedAsset(type, key);
    if (loaded && onFinished) {
        queue.AddTask(std::make_shared<WaitAssetLoadOperation>(loaded), std::move(onFinished), priority);
    }
    return loaded;
}

std::vector<AssetFactory::LoadedAsset> AssetFactory::AsyncLoad(const std::type_info& as, BrenvaleAssetType type,
                                                               const Keys& keys, bool autoPrepare,
                                                               TaskPriority priority) {
    // Called only for its exception, so that a missing queue shows even when there are no keys.
    BundleLoader();
    std::vector<LoadedAsset> all;
    for (const std::string& key : keys) {
        // Null entries are left out, so the result can be shorter than the keys and must not be
        // matched to them by index. A key given twice is counted twice when autoPrepare is set.
        if (LoadedAsset loaded = AsyncLoad(as, type, key, {}, autoPrepare, priority)) {
            all.push_back(std::move(loaded));
        } else {
            Tell(Format("Null loadedAsset [{0}.{1}] is skip by AsyncLoadAssetFromBundle in returned list.",
                        NameOf(type), key),
                 1);
        }
    }
    return all;
}

// Only looks: the count stays as it is.
AssetFactory::LoadedAsset AssetFactory::GetLoadedAsset(BrenvaleAssetType type, const std::string& key) const {
    const auto found = _loadedAssetTable.find(RuntimeRefKey(type, key));
    return found == _loadedAssetTable.end() ? nullptr : found->second;
}

std::vector<AssetFactory::LoadedAsset> AssetFactory::GetLoadedAsset(BrenvaleAssetType type, const Keys& keys) const {
    std::vector<LoadedAsset> all;
    // Keeps a null for each key without an entry, so here the indexes do match the keys.
    for (const std::string& key : keys) all.push_back(GetLoadedAsset(type, key));
    return all;
}

AssetFactory::LoadedAsset AssetFactory::FindPrepared(BrenvaleAssetType type, const std::string& key) const {
    LoadedAsset loaded = GetLoadedAsset(type, key);
    if (!loaded) {
        Log::Error(Format("[Assetfactory] Asset [{0}.{1}] is not prepared. Cannot be found in loaded table.",
                          NameOf(type), key));
    }
    return loaded;
}

void AssetFactory::RegisterCharacterLoadedAsset(const std::string& key, LoadedAsset loadedAsset) {
    // Starts a fresh count and replaces an entry of the same key, whatever its count was. The
    // asset must not be null.
    loadedAsset->ReferenceCount = 1;
    _loadedAssetTable[RuntimeRefKey(BrenvaleAssetType::CharacterAsset, key)] = std::move(loadedAsset);
}

void AssetFactory::ReleaseAssetByKey(BrenvaleAssetType type, const std::string& key) {
    const auto found = _loadedAssetTable.find(RuntimeRefKey(type, key));
    // From a count of 2, the first release leaves 1 and the second erases the entry. An unknown
    // key is ignored. Whoever still holds the shared pointer keeps the entry itself alive.
    if (found != _loadedAssetTable.end() && --found->second->ReferenceCount <= 0) _loadedAssetTable.erase(found);
}

void AssetFactory::ReleaseAssetByKey(BrenvaleAssetType type, const Keys& keys) {
    for (const std::string& key : keys) ReleaseAssetByKey(type, key);
}

// Drops the entries whatever their counts are; a release that comes afterwards for one of them
// finds nothing and does nothing.
void AssetFactory::ReleaseAll() { _loadedAssetTable.clear(); }

}  // namespace Tavrin::Omber
