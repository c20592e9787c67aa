/*
 * Declares a session that ties the lifetime of bundles to one owner, who loads through it and
 * calls Release when done. Child sessions count for themselves but share the loader, and they are
 * released along with their parent. There is no destructor that releases, so Release has to be
 * called.
 */
#pragma once

#include "assets/bundles/BundleAssetLoader.h"

namespace Tavrin::Dunmore {

// Counts each bundle that it has loaded, and gives all of them back at once.
class BundleAssetSession final : public IAssetSession {
public:
    BundleAssetSession(Engine::App& app, std::shared_ptr<IBundleLoader> bundleLoader)
        : _app(app), _bundleLoader(std::move(bundleLoader)) {}

    Tessel::MonadPtr<std::shared_ptr<Engine::AssetSlot>> LoadAsset(const AssetId& id,
                                                                   const std::type_info& type) override;
    Tessel::MonadPtr<bool> HasTemplate(const AssetId& id) override;
    Tessel::MonadPtr<std::shared_ptr<Engine::SceneLoad>> LoadSceneAsync(const AssetId& id,
                                                                        Engine::SceneMode mode) override;
    Tessel::MonadPtr<Tessel::None> LoadScene(const AssetId& id, Engine::SceneMode mode) override;
    std::shared_ptr<IAssetSession> CreateChild() override;
    void Release() override;

private:
    Tessel::MonadPtr<std::shared_ptr<Engine::Bundle>> LoadBundle(const std::string& name);

    Engine::App& _app;
    std::shared_ptr<IBundleLoader> _bundleLoader;
    // The names are kept as the caller gave them, before the loader chooses a variant.
    std::map<std::string, int> _bundles;  // loads by name
    // Children stay here even after Release, until the session itself goes.
    std::vector<std::shared_ptr<IAssetSession>> _children;
};

}  // namespace Tavrin::Dunmore
