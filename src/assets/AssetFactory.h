#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "assets/SingletonIsBad.h"
#include "assets/loading/BaseLoadedAsset.h"
#include "assets/loading/IBundleLoader.h"
#include "assets/naming/BrenvaleAssetType.h"

namespace Tavrin::Omber {

// Loads the game's assets by kind and key, and shares them: `Part<AssetFactory>()`. Who will need one has it loaded
// ahead; who needs it then finds it.
//     factory.AsyncLoadAssetFromBundle<Sprite>(BrenvaleAssetType::ItemIconSmall, "bread", true, TaskPriority::Mid);
//     ...
//     const AssetRef<Sprite> icon = factory.LoadAssetFromBundle<Sprite>(BrenvaleAssetType::ItemIconSmall, "bread");
// Each load is given back once, by ReleaseAssetByKey or, for all of them, by ReleaseAll.
class AssetFactory : public Engine::AppPart {
public:
    using LoadedAsset = std::shared_ptr<AssetBundles::BaseLoadedAsset>;
    using Operation = std::shared_ptr<AssetBundles::IAsyncOperation>;
    using Keys = std::vector<std::string>;
    using TaskPriority = AssetBundles::TaskPriority;

    explicit AssetFactory(Engine::App& app);

    // The queue must outlive the factory's use.
    void Initialize(AssetBundles::IBundleLoader& loader) { _bundleLoader = &loader; }
    bool IsInitialize() const { return _bundleLoader != nullptr; }
    // Throws before it is initialised.
    AssetBundles::IBundleLoader& BundleLoader() const;

    // Answers the entry, finished or not; none for an empty key or a kind without a rule. Without `autoPrepare`,
    // nothing is loaded, and only one that is there already is waited for.
    template <class T>
    LoadedAsset AsyncLoadAssetFromBundle(BrenvaleAssetType type, const std::string& key,
                                         std::function<void()> onFinished, bool autoPrepare, TaskPriority priority) {
        return AsyncLoad(typeid(T), type, key, std::move(onFinished), autoPrepare, priority);
    }
    template <class T>
    LoadedAsset AsyncLoadAssetFromBundle(BrenvaleAssetType type, const std::string& key, bool autoPrepare,
                                         TaskPriority priority) {
        return AsyncLoad(typeid(T), type, key, {}, autoPrepare, priority);
    }
    // Without those that are none.
    template <class T>
    std::vector<LoadedAsset> AsyncLoadAssetFromBundle(BrenvaleAssetType type, const Keys& keys, bool autoPrepare,
                                                      TaskPriority priority) {
        return AsyncLoad(typeid(T), type, keys, autoPrepare, priority);
    }
    // For whoever steps the load himself.
    template <class T>
    Operation GetLoadAssetAsyncOperation(BrenvaleAssetType type, const std::string& key) {
        return MakeOperation(typeid(T), type, key);
    }

    // What was loaded before; none while it is on its way.
    template <class T>
    Engine::AssetRef<T> LoadAssetFromBundle(BrenvaleAssetType type, const std::string& key) {
        const LoadedAsset loaded = FindPrepared(type, key);
        return loaded ? loaded->GetAsset<T>() : nullptr;
    }
    // One for each key.
    template <class T>
    std::vector<Engine::AssetRef<T>> LoadAssetFromBundle(BrenvaleAssetType type, const Keys& keys) {
        std::vector<Engine::AssetRef<T>> assets;
        for (const std::string& key : keys) assets.push_back(LoadAssetFromBundle<T>(type, key));
        return assets;
    }
    LoadedAsset GetLoadedAsset(BrenvaleAssetType type, const std::string& key) const;
    std::vector<LoadedAsset> GetLoadedAsset(BrenvaleAssetType type, const Keys& keys) const;

    // A battler that was loaded by other means.
    void RegisterCharacterLoadedAsset(const std::string& key, LoadedAsset loadedAsset);

    void ReleaseAssetByKey(BrenvaleAssetType type, const std::string& key);
    void ReleaseAssetByKey(BrenvaleAssetType type, const Keys& keys);
    void ReleaseAll();

    bool IsLogEnable = true;

    // "CharacterAsset#h0001s3".
    static std::string RuntimeRefKey(BrenvaleAssetType type, std::string_view key);
    static BrenvaleAssetType RuntimRefKeyToType(std::string_view refKey, std::string& realKey);

private:
    LoadedAsset AsyncLoad(const std::type_info& as, BrenvaleAssetType type, const std::string& key,
                          std::function<void()> onFinished, bool autoPrepare, TaskPriority priority);
    std::vector<LoadedAsset> AsyncLoad(const std::type_info& as, BrenvaleAssetType type, const Keys& keys,
                                       bool autoPrepare, TaskPriority priority);
    Operation MakeOperation(const std::type_info& as, BrenvaleAssetType type, const std::string& key);
    LoadedAsset FindPrepared(BrenvaleAssetType type, const std::string& key) const;
    void Tell(const std::string& text, int level) const;

    const SingletonIsBad& _sessions;
    AssetBundles::IBundleLoader* _bundleLoader = nullptr;
    std::map<std::string, LoadedAsset, std::less<>> _loadedAssetTable;
};

}  // namespace Tavrin::Omber
