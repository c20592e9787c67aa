#pragma once

#include <memory>
#include <string>

#include "assets/bundles/IBundleSource.h"
#include "async/executors/Routine.h"

namespace Engine {
class Bundles;
}

namespace Tavrin::Dunmore {

// Opens bundle files. An opening that is given up can't be stopped: whoever asks for the same file next gets it, or the
// housekeeping closes the bundle.
class BundleFileVault {
public:
    explicit BundleFileVault(Engine::Bundles& bundles);

    std::unique_ptr<IBundleRequest> Load(const std::string& path);
    // Runs for ever.
    Tessel::Routine HouseKeeping() const { return HouseKeeping(_pool); }

private:
    struct Pool;
    class Request;
    static Tessel::Routine HouseKeeping(std::shared_ptr<Pool> pool);

    std::shared_ptr<Pool> _pool;
};

}  // namespace Tavrin::Dunmore
