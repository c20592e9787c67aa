/*
 * Opens bundle files and keeps hold of openings whose requester has gone. A request destroyed too
 * early puts its opening into a pool, where Load looks first when a path is asked for. The
 * housekeeping loop drops the pooled openings that have finished and unloads their bundles.
 * Requests and loop share ownership of the pool, so it may outlive the vault.
 */
#include "assets/bundles/BundleFileVault.h"

#include "engine/assets/Bundles.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"

namespace Tavrin::Dunmore {

using Opening = std::shared_ptr<Engine::BundleOpening>;

// The openings that nobody waits for, the oldest first.
struct BundleFileVault::Pool {
    Engine::Bundles& bundles;
    std::vector<std::pair<std::string, Opening>> openings = {};

    // Removes the opening from the pool, so that housekeeping can't unload a bundle that has a
    // requester again. Null if the path isn't there.
    Opening Take(const std::string& path) {
        const auto known = std::ranges::find(openings, path, &std::pair<std::string, Opening>::first);
        if (known == openings.end()) return nullptr;
        Opening opening = std::move(known->second);
        openings.erase(known);
        return opening;
    }
};

class BundleFileVault::Request final : public IBundleRequest {
public:
    Request(std::shared_ptr<Pool> pool, std::string path, Opening opening)
        : _pool(std::move(pool)), _path(std::move(path)), _opening(std::move(opening)) {}
    ~Request() override {
        // A finished opening stays out of the pool: housekeeping would unload its bundle, which
        // may be in use by then.
        if (!_opening->IsDone()) _pool->openings.emplace_back(std::move(_path), std::move(_opening));
    }

    bool IsDone() const override { return _opening->IsDone(); }
    std::string Error() const override { return IsDone() && !Bundle() ? "LOAD_ASSETBUNDLE_FAILED" : ""; }
    std::shared_ptr<Engine::Bundle> Bundle() const override { return _opening->Bundle(); }

private:
    std::shared_ptr<Pool> _pool;
    std::string _path;
    Opening _opening;
};

BundleFileVault::BundleFileVault(Engine::Bundles& bundles) : _pool(std::make_shared<Pool>(bundles)) {}

std::unique_ptr<IBundleRequest> BundleFileVault::Load(const std::string& path) {
    Opening opening = _pool->Take(path);
    if (!opening) opening = _pool->bundles.Open(path);
    return std::make_unique<Request>(_pool, path, std::move(opening));
}

Tessel::Routine BundleFileVault::HouseKeeping(std::shared_ptr<Pool> pool) {
    for (;;) {
        co_yield Tessel::NextFrame;
        std::erase_if(pool->openings, [&](const auto& entry) {
            if (!entry.second->IsDone()) return false;
            // A failed opening has no bundle and is merely dropped.
            if (const auto& bundle = entry.second->Bundle()) {
                Engine::Log::Information(Engine::Format(
                    "[Dunmore] Delayed unload asset [{0}] during housekeeping. (Unharmful)", bundle->Name()));
                pool->bundles.Unload(bundle, false);
            }
            return true;
        });
    }
}

}  // namespace Tavrin::Dunmore
