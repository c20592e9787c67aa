/*
 * Finds the file for a bundle name and has the vault open it. The list from UpdateAssetMap is
 * asked first, then the hashes of the files that came with the program. A listed bundle whose hash
 * equals the built-in one uses the built-in file, any other a cached file. CreateDownloader looks
 * on a worker for the cached files of one tag that are absent or damaged, and gives them to a
 * BundleDownloader.
 */
#include "assets/bundles/NetworkBundleSource.h"

#include "assets/bundles/BundleDownloader.h"
#include "async/monads/ThreadedMonad.h"
#include "engine/core/Error.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "engine/text/Format.h"

namespace Tavrin::Dunmore {

using namespace Engine;
using Tessel::ThreadedMonad;

namespace {

constexpr std::string_view kFolder = "/AssetBundles";

// Stands for an unknown bundle as a request that has already failed, so callers handle it like any
// failed opening and needn't test for null.
class NotFoundBundleRequest final : public IBundleRequest {
public:
    explicit NotFoundBundleRequest(std::string_view name) : _error(Format("Bundle [{0}] not found", name)) {}
    bool IsDone() const override { return true; }
    std::string Error() const override { return _error; }
    std::shared_ptr<Engine::Bundle> Bundle() const override { return nullptr; }

private:
    std::string _error;
};

// The hash becomes a file name in GetCachedBundlePath, so empty text and anything with a slash or
// a dot is refused.
bool IsHash(std::string_view text) {
    return !text.empty() && text.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
}

// What was damaged since it was downloaded is deleted, and so is missing.
bool IsOnDisk(const NetworkBundleSource::InternalBundleMeta& meta) {
    if (!Files::Exists(meta.Path)) return false;
    // A file that is marked as checked isn't read and hashed again.
    if (Files::IsChecked(meta.Path)) return true;
    std::ifstream file(meta.Path, std::ios::binary);
    Md5 md5;
    std::string piece(1 << 18, '\0');
    // The last read falls short and sets the fail state, but its bytes still count, so they are
    // added before the test. A file of 600,000 bytes comes as 262,144, 262,144 and 75,712.
    do {
        file.read(piece.data(), static_cast<std::streamsize>(piece.size()));
        md5.Add({piece.data(), static_cast<std::size_t>(file.gcount())});
    } while (file);
    const bool isWhole = ToHex(md5.Finish()) == meta.Hash;
    isWhole ? Files::MarkAsChecked(meta.Path) : Files::Delete(meta.Path);
    return isWhole;
}

}  // namespace

std::string BundleNameToFileName(std::string_view name) {
    std::string file(name);
    std::ranges::replace(file, '/', '_');
    return file + ".ab";
}

Tessel::MonadPtr<std::shared_ptr<ICachedBundleSource>> NetworkBundleSource::Create(BundleFileVault vault, Http& http,
                                                                                   const Paths& paths) {
    const auto index = std::make_shared<ThreadedMonad<Hashes>>(std::function<Hashes()>(
        [path = paths.StreamingPath() + "/assetbundles.json"] { return ReadJson<Hashes>(Files::Read(path)); }));
    // Catch stands before Map: if reading or parsing fails, the source is still made, with no
    // built-in bundles.
    return index->Catch([](const ErrorPtr&) { return Tessel::Monad::Of(Hashes()); })
        ->Map([vault = std::move(vault), &http, &paths](const Hashes& hashes) -> std::shared_ptr<ICachedBundleSource> {
            return std::make_shared<NetworkBundleSource>(vault, http, paths, hashes);
        });
}

std::string NetworkBundleSource::GetStreamingAssetsBundlePath(const std::string& fileName) const {
    return Files::JoinSafe(_paths.StreamingPath() + std::string(kFolder), fileName);
}

std::string NetworkBundleSource::GetCachedBundlePath(const std::string& fileName, const std::string& hash) const {
    if (!IsHash(hash)) throw Exception("Invalid hash");
    return Files::JoinSafe(_paths.DataPath() + std::string(kFolder), fileName + "/" + hash);
}

void NetworkBundleSource::UpdateAssetMap(const std::vector<BundleMeta>& assetMap, bool forceLocal) {
    // Built aside and put in place at the end. If a hash is refused on the way, the old map stays,
    // and a worker that holds the old one can go on reading it.
    auto map = std::make_shared<AssetMap>();
    for (const BundleMeta& meta : forceLocal ? std::vector<BundleMeta>() : assetMap) {
        const std::string fileName = BundleNameToFileName(meta.Name);
        const auto builtin = _builtinBundleHash.find(fileName);
        // If the built-in ui_common.ab has hash ab12 and the list says ab12, the built-in file is
        // used. If the list says cd34, the path is ui_common.ab/cd34 in the cache, so versions
        // never share a file name.
        const bool isCurrent = builtin != _builtinBundleHash.end() && builtin->second == meta.Hash;
        map->Add(meta.Name,
                 {.Url = meta.Url,
                  .Path = isCurrent ? GetStreamingAssetsBundlePath(fileName) : GetCachedBundlePath(fileName, meta.Hash),
                  .Hash = meta.Hash,
                  .Tag = meta.Tag,
                  .Size = meta.Size,
                  .Location = isCurrent ? SourceLocation::StreamingAsset : SourceLocation::Remote});
    }
    _assetMap = std::move(map);
}

bool NetworkBundleSource::Has(const std::string& bundleName) const {
    return _assetMap->Find(bundleName) || _builtinBundleHash.contains(BundleNameToFileName(bundleName));
}

std::unique_ptr<IBundleRequest> NetworkBundleSource::LoadBundle(const std::string& bundleName) {
    // A listed bundle is opened from its own path even if a built-in file with another hash
    // exists, so it has to be downloaded first.
    if (const InternalBundleMeta* const meta = _assetMap->Find(bundleName)) return _vault.Load(meta->Path);
    const std::string fileName = BundleNameToFileName(bundleName);
    if (_builtinBundleHash.contains(fileName)) return _vault.Load(GetStreamingAssetsBundlePath(fileName));
    return std::make_unique<NotFoundBundleRequest>(bundleName);
}

Tessel::MonadPtr<std::shared_ptr<IDownloader>> NetworkBundleSource::CreateDownloader(const std::string& tag) {
    using Missing = std::vector<InternalBundleMeta>;
    // The worker gets its own hold on the map and a copy of the tag, and so doesn't depend on this
    // object.
    const auto missing = std::make_shared<ThreadedMonad<Missing>>(std::function<Missing()>([map = _assetMap, tag] {
        Missing found;
        for (const auto& [name, meta] : *map) {
            // IsOnDisk comes last because it may read a whole file and delete it; built-in files
            // and other tags never get that far.
            if (meta.Tag == tag && meta.Location == SourceLocation::Remote && !IsOnDisk(meta)) found.push_back(meta);
        }
        return found;
    }));
    // The total is taken now, from the same map that the worker was given, and covers all tags.
    return missing->Map([&http = _http, total = static_cast<int>(_assetMap->size())](
                            const Missing& downloads) -> std::shared_ptr<IDownloader> {
        return std::make_shared<BundleDownloader>(http, downloads, total);
    });
}

// The map stays as it is: the bundles are still known, and the next downloader finds them missing.
void NetworkBundleSource::Clear() { Files::Delete(_paths.DataPath() + std::string(kFolder)); }

}  // namespace Tavrin::Dunmore
