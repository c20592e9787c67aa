/*
 * Loads assets and scenes out of bundles and remembers how often it has asked for each bundle.
 * Every request goes through the private LoadBundle, which counts it here and passes it to the
 * shared loader. Nothing is given back one by one: the bundles stay referenced until Release,
 * which first releases the child sessions and then returns its own loads.
 */
#include "assets/bundles/BundleAssetSession.h"

#include "engine/assets/Bundles.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Format.h"

namespace Tavrin::Dunmore {

using namespace Engine;
using namespace Tessel;
using BundlePtr = std::shared_ptr<Bundle>;
using Slot = std::shared_ptr<AssetSlot>;

MonadPtr<BundlePtr> BundleAssetSession::LoadBundle(const std::string& name) {
    // Counted before the outcome is known, since the loader counts a failed load as well unless it
    // is disposed.
    ++_bundles[name];
    return _bundleLoader->LoadBundle(name);
}

MonadPtr<Slot> BundleAssetSession::LoadAsset(const AssetId& id, const std::type_info& type) {
    // The bundle is asked for right here, while the captures are made. The type can be held by
    // reference because type_info objects live until the program ends.
    return Monad::Do<Slot>(
        [&app = _app, &type, opening = LoadBundle(id.BundleName), name = id.AssetName](IReturn<Slot>& job) -> Routine {
            const BundlePtr bundle = co_yield opening;
            const auto loading = app.Part<Bundles>().Load(bundle, name, type);
            while (!loading->IsDone()) co_yield NextFrame;
            const Slot& asset = loading->Asset();
            if (asset && asset->asset) {
                job.Accept(asset);
            } else {
                Log::Error(Format("[Dunmore] Asset [{0}] doesn't exists in bundle [{1}]", name, bundle->Name()));
                job.Fail(MakeError("ASSET_NOT_EXISTS"));
            }
        });
}

MonadPtr<bool> BundleAssetSession::HasTemplate(const AssetId& id) {
    // Looking for a template opens the bundle too, and keeps it referenced until Release.
    return LoadBundle(id.BundleName)->Map([name = id.AssetName](const BundlePtr& bundle) {
        return bundle->FindAsset(name) != nullptr;
    });
}

MonadPtr<std::shared_ptr<SceneLoad>> BundleAssetSession::LoadSceneAsync(const AssetId& id, SceneMode mode) {
    return LoadBundle(id.BundleName)->Map([&app = _app, mode, name = id.AssetName](const BundlePtr& bundle) {
        const std::string* const scene = bundle->FindScene(name);
        // The bundle may be open and still lack the scene, which is a failure of its own.
        if (!scene) throw Exception("SCENE_NOT_FOUND");
        return app.Part<Scenes>().LoadScene(*scene, mode);
    });
}

MonadPtr<None> BundleAssetSession::LoadScene(const AssetId& id, SceneMode mode) {
    return LoadSceneAsync(id, mode)->Then([](const std::shared_ptr<SceneLoad>&) {});
}

std::shared_ptr<IAssetSession> BundleAssetSession::CreateChild() {
    // The child is kept in the list so that releasing this session reaches it.
    return _children.emplace_back(std::make_shared<BundleAssetSession>(_app, _bundleLoader));
}

void BundleAssetSession::Release() {
    for (const auto& child : _children) child->Release();
    for (const auto& [name, count] : _bundles) {
        // One unload for each load: a bundle that was asked for three times is given back three
        // times.
        for (int i = 0; i < count; ++i) _bundleLoader->UnloadBundle(name);
    }
    // With the counts gone, a second Release gives nothing back twice.
    _bundles.clear();
}

}  // namespace Tavrin::Dunmore
