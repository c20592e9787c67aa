#pragma once

#include <map>
#include <string>
#include <string_view>

#include "assets/bundles/BundleFileVault.h"
#include "assets/bundles/IBundleCache.h"
#include "engine/data/OrderedMap.h"

namespace Engine {
class Http;
class Paths;
}  // namespace Engine

namespace Tavrin::Dunmore {

// "ui_common.ab" for the bundle ui/common.
std::string BundleNameToFileName(std::string_view name);

// Knows each bundle's file: the one that came with the program while that is current, or else the one that was
// downloaded.
class NetworkBundleSource final : public ICachedBundleSource {
public:
    enum class SourceLocation { Remote, StreamingAsset };
    struct InternalBundleMeta {
        std::string Url, Path, Hash, Tag;
        std::uint32_t Size = 0;
        SourceLocation Location = SourceLocation::Remote;
    };
    using AssetMap = Engine::OrderedMap<std::string, InternalBundleMeta>;
    using Hashes = std::map<std::string, std::string, std::less<>>;  // by file name

    // Reads what came with the program; without a readable list, nothing did. The paths and the network outlive the
    // source.
    static Tessel::MonadPtr<std::shared_ptr<ICachedBundleSource>> Create(BundleFileVault vault, Engine::Http& http,
                                                                         const Engine::Paths& paths);

    NetworkBundleSource(BundleFileVault vault, Engine::Http& http, const Engine::Paths& paths, Hashes builtinBundleHash)
        : _vault(std::move(vault)), _http(http), _paths(paths), _builtinBundleHash(std::move(builtinBundleHash)) {}

    void UpdateAssetMap(const std::vector<BundleMeta>& assetMap, bool forceLocal) override;
    bool Has(const std::string& bundleName) const override;
    Tessel::MonadPtr<std::shared_ptr<IDownloader>> CreateDownloader(const std::string& tag) override;
    void Clear() override;
    std::unique_ptr<IBundleRequest> LoadBundle(const std::string& bundleName) override;

private:
    std::string GetStreamingAssetsBundlePath(const std::string& fileName) const;
    std::string GetCachedBundlePath(const std::string& fileName, const std::string& hash) const;

    BundleFileVault _vault;
    Engine::Http& _http;
    const Engine::Paths& _paths;
    const Hashes _builtinBundleHash;
    // Replaced as a whole: workers read the one that they were given.
    std::shared_ptr<const AssetMap> _assetMap = std::make_shared<const AssetMap>();
};

}  // namespace Tavrin::Dunmore
