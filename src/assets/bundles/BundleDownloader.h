#pragma once

#include <atomic>

#include "assets/bundles/NetworkBundleSource.h"

namespace Tavrin::Dunmore {

// Four downloads at a time. A file gets its final name only once it is whole.
class BundleDownloader final : public IDownloader, public std::enable_shared_from_this<BundleDownloader> {
public:
    using Entry = NetworkBundleSource::InternalBundleMeta;

    BundleDownloader(Engine::Http& http, std::vector<Entry> downloads, int total);

    int Total() const override { return _total; }
    int Progress() const override { return _finishCount; }
    std::int64_t Size() const override;
    std::int64_t BytesDownloaded() const override { return _bytesDownloaded; }
    Tessel::MonadPtr<Tessel::None> Download() override;

private:
    using Job = Tessel::IReturn<Tessel::None>;
    static constexpr int MAX_DOWNLOAD_THREAD = 4;

    void Rewind();
    Tessel::Routine DownloadThread(Job& job);
    Tessel::Routine DownloadOne(const Entry& entry, Job& job);
    Tessel::Routine DownloadToFile(const Entry& entry, std::string path, Job& job);

    Engine::Http& _http;
    const std::vector<Entry> _downloads;
    const int _total;
    std::size_t _tail = 0;  // the next one to begin with
    int _finishCount = 0;
    std::atomic<std::int64_t> _bytesDownloaded = 0;  // also added to by those who write the files
};

}  // namespace Tavrin::Dunmore
