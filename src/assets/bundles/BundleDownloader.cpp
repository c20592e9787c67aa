/*
 * Downloads a list of bundle files with several routines that take their entries from one shared
 * index. Each entry is written to a temporary file and moved to its final path after the transfer,
 * so a file under its final name counts as complete and is skipped by the next run. A failed entry
 * ends the routine that took it and is passed up through its job. Progress is counted in files
 * and, apart from that, in bytes, which are taken back when a file fails.
 */
#include "assets/bundles/BundleDownloader.h"

#include "async/executors/Defer.h"
#include "async/monads/ConcurrentMonad.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/OpenFile.h"
#include "engine/text/Format.h"
#include "net/http/Downstream.h"

namespace Tavrin::Dunmore {

using namespace Engine;
using namespace Tessel;

namespace {

// For logs: a signature may stand in the query.
std::string Address(const BundleDownloader::Entry& entry) { return entry.Url.substr(0, entry.Url.find('?')); }

ErrorPtr CantWrite(const std::string& path) { return std::make_shared<FileError>("can't write \"" + path + "\""); }

}  // namespace

BundleDownloader::BundleDownloader(Http& http, std::vector<Entry> downloads, int total)
    : _http(http), _downloads(std::move(downloads)), _total(total) {
    Rewind();
}

void BundleDownloader::Rewind() {
    _tail = 0;
    // Starts with the files that need no download: with a total of 10 and 3 entries to fetch,
    // progress begins at 7. The byte count isn't reset, so files completed in an earlier run still
    // count there.
    _finishCount = _total - static_cast<int>(_downloads.size());
}

std::int64_t BundleDownloader::Size() const {
    std::int64_t size = 0;
    for (const Entry& entry : _downloads) size += entry.Size;
    return size;
}

MonadPtr<None> BundleDownloader::Download() {
    // The captured pointer keeps the downloader alive while its routines run, so it must be owned
    // by a shared_ptr.
    return Monad::Do<None>([self = shared_from_this()](Job&) -> Routine {
        self->Rewind();
        std::vector<MonadPtr<None>> threads;
        for (int i = 0; i < MAX_DOWNLOAD_THREAD; ++i) {
            threads.push_back(Monad::Do<None>([self](Job& job) { return self->DownloadThread(job); }));
        }
        co_yield Monad::WhenAll(std::move(threads));
    });
}

Routine BundleDownloader::DownloadThread(Job& job) {
    while (_tail < _downloads.size()) {
        // The index moves on before the routine first yields, so the next routine takes another
        // entry. The reference stays valid because the list is const.
        const Entry& entry = _downloads[_tail++];
        const auto one = Monad::Do<None>([this, &entry](Job& job) { return DownloadOne(entry, job); });
        co_yield one->Do();
        if (one->Error()) {
            Log::Warning(Format("[Dunmore] Failed to download {0}", Address(entry)));
            job.Fail(one->Error());
            co_return;
        }
        ++_finishCount;
    }
}

Routine BundleDownloader::DownloadOne(const Entry& entry, Job& job) {
    if (Files::Exists(entry.Path)) co_return;
    // GetCachedBundlePath gives each bundle a folder of its own, such as ui_common.ab/, which is
    // why the whole folder can be deleted below.
    const std::string folder = Files::FolderOf(entry.Path), part = folder + "/tmp";
    try {
        Files::Delete(folder);  // with earlier versions, and what an interrupted download has left
        Files::CreateFolder(folder);
    } catch (...) {
        job.Fail(CurrentError());
        co_return;
    }
    co_yield Monad::Do<None>([&](Job& job) { return DownloadToFile(entry, part, job); });
    try {
        Files::Move(part, entry.Path);
    } catch (...) {
        job.Fail(CurrentError());
    }
}

Routine BundleDownloader::DownloadToFile(const Entry& entry, std::string path, Job& job) {
    Log::Debug(Format("[Dunmore] Downloading {0}, {1}", Address(entry), entry.Hash));
    std::ofstream file(path, std::ios::binary | std::ios::trunc);
    if (!file) {
        job.Fail(CantWrite(path));
        co_return;
    }
    std::atomic<std::int64_t> received = 0;
    bool isWhole = false;
    // Runs on every way out, early returns included. If 300 bytes had arrived when a file failed,
    // those 300 are subtracted, and a retry doesn't count them twice.
    const Defer takeBack([&] {
        if (!isWhole) _bytesDownloaded -= received;
    });
    std::optional<Net::Downstream> downstream;
    try {
        downstream.emplace(_http, Uri(entry.Url), entry.Hash, file);
    } catch (...) {
        job.Fail(CurrentError());
        co_return;
    }
    co_yield downstream->Download([&](std::int64_t bytes) {
        _bytesDownloaded += bytes;
        received += bytes;
    });
    // Closing flushes what is still buffered, so a write error may show only now; the stream is
    // tested after it for that reason.
    file.close();
    if (file) {
        isWhole = true;
        Files::MarkAsChecked(path);
    } else {
        job.Fail(CantWrite(path));
    }
}

}  // namespace Tavrin::Dunmore
