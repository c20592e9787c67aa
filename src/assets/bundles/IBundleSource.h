#pragma once

#include <memory>
#include <string>

namespace Engine {
class Bundle;
}

namespace Tavrin::Dunmore {

// A bundle file that is being opened. Letting go of it gives up the opening, not the bundle.
class IBundleRequest {
public:
    virtual ~IBundleRequest() = default;
    virtual bool IsDone() const = 0;
    // Empty while it is open or still opening.
    virtual std::string Error() const = 0;
    // None unless it was opened. Unloading it is its owner's task.
    virtual std::shared_ptr<Engine::Bundle> Bundle() const = 0;
};

// Knows which file holds a bundle.
class IBundleSource {
public:
    virtual ~IBundleSource() = default;
    virtual std::unique_ptr<IBundleRequest> LoadBundle(const std::string& bundleName) = 0;
};

}  // namespace Tavrin::Dunmore
