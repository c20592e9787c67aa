#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "assets/bundles/IBundleSource.h"
#include "async/monads/Monad.h"

namespace Tavrin::Dunmore {

// A bundle that can be downloaded.
struct BundleMeta {
    std::string Name;
    std::string Url;
    std::string Hash;  // the file's MD5, in lower-case digits
    std::string Tag;   // the group that is downloaded together
    std::uint32_t Size = 0;
};

// Fetches the bundles of one group that aren't on this machine.
class IDownloader {
public:
    virtual ~IDownloader() = default;
    // Of all bundles there are, of any group, and those of them that need no download, or none any more.
    virtual int Total() const = 0;
    virtual int Progress() const = 0;
    // Bytes to fetch, and fetched so far.
    virtual std::int64_t Size() const = 0;
    virtual std::int64_t BytesDownloaded() const = 0;
    // Ends with the first failure. Run again, it goes on with what is missing.
    virtual Tessel::MonadPtr<Tessel::None> Download() = 0;
};

class IBundleCache {
public:
    virtual ~IBundleCache() = default;
    // With `forceLocal`, only what came with the program is used. Throws, and changes nothing, for a list that is no
    // good.
    virtual void UpdateAssetMap(const std::vector<BundleMeta>& assetMap, bool forceLocal) = 0;
    // Whether a file is known for it. One of the list may still have to be downloaded.
    virtual bool Has(const std::string& bundleName) const = 0;
    virtual Tessel::MonadPtr<std::shared_ptr<IDownloader>> CreateDownloader(const std::string& tag) = 0;
    // Deletes what was downloaded.
    virtual void Clear() = 0;
};

class ICachedBundleSource : public IBundleCache, public IBundleSource {};

}  // namespace Tavrin::Dunmore
