/*
 * Opens bundles together with their dependencies and counts their users by name. Create reads the
 * manifest first, since it tells the variants and the dependencies. LoadBundle takes its
 * references at once and then polls, frame by frame, until all the bundles are open; UnloadBundle
 * gives the references back and closes what has none left. All of this shares the table of
 * BundleRefs, in which an entry stays while its count is above zero. After Dispose, loads fail and
 * unloads do nothing.
 */
#include "assets/bundles/BundleAssetLoader.h"

#include <climits>

#include "assets/bundles/BundleAssetSession.h"
#include "engine/assets/BundleManifest.h"
#include "engine/assets/Bundles.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"

namespace Tavrin::Dunmore {

using namespace Engine;
using namespace Tessel;
using BundlePtr = std::shared_ptr<Bundle>;

// One bundle that is open or opening, and how many need it.
class BundleAssetLoader::BundleRef {
public:
    // The count starts at 1, so making a ref is already its first Acquire. A request is passed in
    // only for the manifest bundle; others get theirs from Ensure.
    BundleRef(Bundles& bundles, std::string name, std::unique_ptr<IBundleRequest> request = nullptr)
        : Name(std::move(name)), _bundles(bundles), _request(std::move(request)) {}

    const std::string Name;
    // How often it was loaded for itself. While it is, it holds one reference on each of its dependencies, which may
    // need it as well.
    int Loads = 0;
    // Names after the choice of variant, as they stand in the table. Filled by the first direct
    // load and emptied by the last unload.
    std::vector<std::string> Dependencies;

    int Count() const { return _refCount; }
    void Acquire() { ++_refCount; }
    // True when that was the last one.
    bool Release(bool forceUnloadAsset) {
        if (_refCount == 0) throw Exception("OVER_RELEASED");
        if (--_refCount > 0) return false;
        Dispose(forceUnloadAsset);
        return true;
    }

    // Asks the source once only, so loads that overlap share one request.
    void Ensure(IBundleSource& source) {
        if (_request) return;
        _request = source.LoadBundle(Name);
        Log::Information(Format("[Dunmore] Bundle [{0}] is loading", Name));
    }
    bool IsDone() const { return _request && _request->IsDone(); }
    // The count is tested first: a ref that was released reports "UNLOADED", however its request
    // went.
    std::string Error() const { return _refCount < 1 ? "UNLOADED" : _request ? _request->Error() : ""; }
    BundlePtr Bundle() const { return _request ? _request->Bundle() : nullptr; }

    // Leaves the count alone but drops the request, so IsDone is false from then on and a second
    // call does nothing. Without an open bundle there is nothing to unload, only the request to
    // drop.
    void Dispose(bool forceUnloadAsset) {
        if (!_request) return;
        Log::Information(Format("[Dunmore] Bundle [{0}] is unloaded", Name));
        if (const BundlePtr bundle = Bundle()) _bundles.Unload(bundle, forceUnloadAsset);
        _request = nullptr;
    }

private:
    Bundles& _bundles;
    int _refCount = 1;
    std::unique_ptr<IBundleRequest> _request;
};

MonadPtr<std::shared_ptr<IAssetLoader>> BundleAssetLoader::Create(App& app, std::shared_ptr<IBundleSource> source,
                                                                  const std::string& manifestBundleName,
                                                                  bool forceUnloadAsset) {
    using Job = IReturn<std::shared_ptr<IAssetLoader>>;
    // The source is captured by value and so stays alive across the frames; the app is held by
    // reference and has to outlive the job.
    return Monad::Do<std::shared_ptr<IAssetLoader>>([=, &app](Job& job) -> Routine {
        auto& bundles = app.Part<Bundles>();
        const auto ref =
            std::make_shared<BundleRef>(bundles, manifestBundleName, source->LoadBundle(manifestBundleName));
        while (!ref->IsDone()) co_yield NextFrame;
        if (!ref->Error().empty()) {
            job.Fail(MakeError(ref->Error()));
            co_return;
        }
        const auto& assets = ref->Bundle()->Table().assets;
        // The manifest is taken to be the first asset in the bundle's table. With an empty table,
        // an empty name is asked for.
        const auto loading =
            bundles.Load(ref->Bundle(), assets.empty() ? "" : assets.begin()->first, typeid(BundleManifest));
        while (!loading->IsDone()) co_yield NextFrame;
        AssetRef<BundleManifest> manifest(loading->Asset());
        if (!manifest) {
            ref->Dispose(true);
            job.Fail(MakeError("INCORRENT_ASSET_MANIFEST_TYPE"));
            co_return;
        }
        // The constructor is private, which std::make_shared could not reach.
        job.Accept(std::shared_ptr<IAssetLoader>(
            new BundleAssetLoader(app, source, std::move(manifest), ref, forceUnloadAsset)));
    });
}

BundleAssetLoader::BundleAssetLoader(App& app, std::shared_ptr<IBundleSource> source, AssetRef<BundleManifest> manifest,
                                     Ref manifestRef, bool forceUnloadAsset)
    : _app(app),
      _bundleSource(std::move(source)),
      _assetBundleManifest(std::move(manifest)),
      _forceUnloadAsset(forceUnloadAsset) {
    // The manifest's bundle keeps the reference it was made with, so it stays open until Dispose.
    // Its Loads is 0, so UnloadBundle refuses it unless LoadBundle was called for it.
    _loadRequests.emplace(manifestRef->Name, manifestRef);
}

BundleAssetLoader::~BundleAssetLoader() = default;

// "x.sd" is asked for as any "x"; which variant it is, is chosen here.
std::string BundleAssetLoader::RemapVariantName(const std::string& name) const {
    // Only what stands before the first dot is compared. With the active variants "hd", "sd" and
    // the bundles "x.sd", "x.hd", the ranks are 1 and 0, so "x", "x.sd" and "x.hd" all become
    // "x.hd".
    const std::string_view base = std::string_view(name).substr(0, name.find('.'));
    const std::string* best = nullptr;
    std::ptrdiff_t bestRank = PTRDIFF_MAX;
    for (const BundleManifest::Entry& entry : _assetBundleManifest->bundles) {
        const std::size_t dot = entry.name.find('.');
        if (dot == std::string::npos || std::string_view(entry.name).substr(0, dot) != base) continue;
        // A variant that is not active gets the size of the list as its rank, behind all active
        // ones. On equal ranks the earlier manifest entry stays.
        const auto rank = std::ranges::find(_activeVariants, entry.name.substr(dot + 1)) - _activeVariants.begin();
        if (rank >= bestRank) continue;
        best = &entry.name;
        bestRank = rank;
    }
    // A name without variants in the manifest is passed on unchanged.
    if (!best) return name;
    if (bestRank == std::ssize(_activeVariants)) {
        Log::Warning("[Dunmore] Ambigious asset bundle variant chosen because there was no matching active variant: " +
                     *best);
    }
    return *best;
}

// Takes one reference, on a new ref or on the one that is there. It opens nothing; that is left to
// Ensure.
BundleAssetLoader::Ref BundleAssetLoader::Prepare(const std::string& name) {
    Ref& bundle = _loadRequests[name];
    if (bundle) {
        bundle->Acquire();
    } else {
        bundle = std::make_shared<BundleRef>(_app.Part<Bundles>(), name);
    }
    return bundle;
}

void BundleAssetLoader::PrepareDependencies(BundleRef& bundle) {
    const auto& all = _assetBundleManifest->bundles;
    const auto entry = std::ranges::find(all, bundle.Name, &BundleManifest::Entry::name);
    if (entry == all.end()) return;
    // Takes one reference for each name in this entry's own list; the lists of those bundles are
    // not followed from here.
    for (const std::string& name : entry->dependencies) {
        bundle.Dependencies.push_back(Prepare(RemapVariantName(name))->Name);
    }
}

MonadPtr<BundlePtr> BundleAssetLoader::LoadBundle(const std::string& assetBundleName) {
    if (_disposed) return Monad::Failed<BundlePtr>(MakeError("ASSETBUNDLE_MISSING"));
    const Ref bundle = Prepare(RemapVariantName(assetBundleName));
    // Dependencies are referenced by the first direct load only. If A and B both need C, loading A
    // twice and B once gives A 2, B 1 and C 2; unloading A twice then closes A and leaves C at 1.
    if (++bundle->Loads == 1) PrepareDependencies(*bundle);
    std::vector<Ref> all{bundle};
    // The lookup finds each name, because the bundle holds a reference on each of its
    // dependencies.
    for (const std::string& name : bundle->Dependencies) all.push_back(_loadRequests.at(name));
    // The captured self keeps the loader alive while the routine is running.
    return Monad::Do<BundlePtr>(
        [self = shared_from_this(), all](IReturn<BundlePtr>& job) { return self->LoadBundles(all, job); });
}

// The first with all that it depends on.
Routine BundleAssetLoader::LoadBundles(std::vector<Ref> all, IReturn<BundlePtr>& job) {
    const Ref bundle = all.front();
    const auto fail = [&](const std::string& error) {
        Log::Error(Format("[Dunmore] Failed to load bundle [{0}] with error: {1}", bundle->Name, error));
        job.Fail(MakeError(error));
    };
    // The first pass only looks, so bundles that are open already are answered without losing a
    // frame. If one is not, all are requested and looked at again at once; from then on each
    // further pass waits a frame.
    for (bool isBegun = false;; isBegun = true) {
        bool isDone = true;
        for (const Ref& each : all) {
            // Has to come before IsDone: a released bundle has lost its request and would never be
            // done, so the loop would wait for ever.
            if (_disposed || each->Count() < 1) {
                Log::Information(Format(each == bundle ? "[Dunmore] Bundle [{0}] is unloaded during loading"
                                                       : "[Dunmore] Dependent bundle [{0}] is unloaded during loading",
                                        each->Name));
                co_return fail("ASSETBUNDLE_MISSING");
            }
            isDone = each->IsDone();
            if (!isDone) break;
            if (const std::string error = each->Error(); !error.empty()) co_return fail(error);
        }
        if (isDone) break;
        if (isBegun) {
            co_yield NextFrame;
        } else {
            for (const Ref& each : all) each->Ensure(*_bundleSource);
        }
    }
    job.Accept(bundle->Bundle());
}

void BundleAssetLoader::UnloadBundle(const std::string& bundleName) {
    if (_disposed) return;
    // The name is remapped as in LoadBundle, so the caller gives back the same name that it asked
    // for.
    const auto found = _loadRequests.find(RemapVariantName(bundleName));
    if (found == _loadRequests.end()) throw Exception("BUNDLE_REF_NOT_FOUND");
    // A copy of the pointer, because the release below may erase the table's own while the ref is
    // still used.
    const Ref bundle = found->second;
    // A bundle that is open only as a dependency can't be closed by name; its users hold those
    // references.
    if (bundle->Loads == 0) throw Exception("NOT_DIRECTLY_LOADED");
    ReleaseBundleRef(*bundle);
    if (--bundle->Loads > 0) return;
    // The list is emptied because the bundle may stay open as a dependency of another. If it is
    // loaded directly again, the list is filled anew and not doubled.
    for (const std::string& name : std::exchange(bundle->Dependencies, {})) ReleaseBundleRef(*_loadRequests.at(name));
}

void BundleAssetLoader::ReleaseBundleRef(BundleRef& bundle) {
    if (bundle.Release(_forceUnloadAsset)) _loadRequests.erase(bundle.Name);
}

std::shared_ptr<IAssetSession> BundleAssetLoader::CreateSession() {
    return std::make_shared<BundleAssetSession>(_app, shared_from_this());
}

void BundleAssetLoader::Dispose() {
    // Closes everything whatever the counts are. Loads that are still running see the flag on
    // their next pass and fail.
    if (std::exchange(_disposed, true)) return;
    for (const auto& [name, bundle] : _loadRequests) bundle->Dispose(_forceUnloadAsset);
    _loadRequests.clear();
}

}  // namespace Tavrin::Dunmore
