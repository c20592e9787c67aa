#pragma once

#include <map>
#include <string>
#include <vector>

#include "assets/bundles/IAssetSession.h"
#include "assets/bundles/IBundleSource.h"

namespace Engine {
class App;
class Bundle;
class BundleManifest;
}  // namespace Engine

namespace Tavrin::Dunmore {

// Gives out open bundles, and counts who has them.
class IBundleLoader {
public:
    virtual ~IBundleLoader() = default;
    // Ends once the bundle and all that it depends on are open. Counted at once, and also when it fails: whoever has
    // called it gives it back by one UnloadBundle.
    virtual Tessel::MonadPtr<std::shared_ptr<Engine::Bundle>> LoadBundle(const std::string& assetBundleName) = 0;
    virtual void UnloadBundle(const std::string& bundleName) = 0;
};

// Opens bundles with all that they depend on, as the manifest tells, and closes them when the last user has gone.
class BundleAssetLoader final : public IAssetLoader,
                                public IBundleLoader,
                                public std::enable_shared_from_this<BundleAssetLoader> {
public:
    // Fails without a manifest. With `forceUnloadAsset`, what was taken from a bundle goes with it. The source outlives
    // the loader.
    static Tessel::MonadPtr<std::shared_ptr<IAssetLoader>> Create(Engine::App& app,
                                                                  std::shared_ptr<IBundleSource> source,
                                                                  const std::string& manifestBundleName,
                                                                  bool forceUnloadAsset);
    ~BundleAssetLoader() override;

    Tessel::MonadPtr<std::shared_ptr<Engine::Bundle>> LoadBundle(const std::string& assetBundleName) override;
    void UnloadBundle(const std::string& bundleName) override;
    std::shared_ptr<IAssetSession> CreateSession() override;
    void Dispose() override;

private:
    class BundleRef;
    using Ref = std::shared_ptr<BundleRef>;

    BundleAssetLoader(Engine::App& app, std::shared_ptr<IBundleSource> source,
                      Engine::AssetRef<Engine::BundleManifest> manifest, Ref manifestRef, bool forceUnloadAsset);

    std::string RemapVariantName(const std::string& name) const;
    Ref Prepare(const std::string& name);
    void PrepareDependencies(BundleRef& bundle);
    Tessel::Routine LoadBundles(std::vector<Ref> all, Tessel::IReturn<std::shared_ptr<Engine::Bundle>>& job);
    void ReleaseBundleRef(BundleRef& bundle);

    Engine::App& _app;
    std::shared_ptr<IBundleSource> _bundleSource;
    Engine::AssetRef<Engine::BundleManifest> _assetBundleManifest;
    std::map<std::string, Ref> _loadRequests;
    std::vector<std::string> _activeVariants;  // the preferred first
    bool _forceUnloadAsset;
    bool _disposed = false;
};

}  // namespace Tavrin::Dunmore
