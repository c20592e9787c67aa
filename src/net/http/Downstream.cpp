/*
 * Writes a file to the caller's stream while it is still being downloaded. The transfer's callback
 * puts the pieces into a queue, and a second thread takes them out, unpacks them if they are gzip,
 * writes them and adds them to an MD5 sum. Download() waits for both sides and passes on an error.
 * They share one Body, whose closed queue ends the writer and whose lock guards the caller's
 * stream and function.
 */
#include "net/http/Downstream.h"

#include <atomic>
#include <mutex>
#include <stdexcept>

#include "async/executors/Defer.h"
#include "async/monads/ConcurrentMonad.h"
#include "async/monads/ThreadedMonad.h"
#include "engine/core/Queues.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/GzipInflater.h"
#include "net/http/Request.h"

namespace Tavrin::Net {
namespace {

constexpr const char* kCorrupted = "DOWNLOAD_DATA_CORRUPTED";
constexpr const char* kNoRoom = "STORAGE_FAILED";
constexpr std::int64_t kLongestUnpacked = 1 << 30;
constexpr int kPatience = 30;  // seconds

}  // namespace

// The pieces of one download, on their way from the main thread to the one that writes them.
struct Downstream::Body {
    std::ostream& output;
    std::string hash;
    std::function<void(std::int64_t)> processCallback = {};

    Engine::BlockingQueue<std::string> pieces = {};
    std::atomic<bool> isPacked = false;
    Engine::Md5 md5 = {};     // of what was written
    std::mutex writing = {};  // held while the caller's stream and function are in use
    bool isDropped = false;

    void Take(const Engine::HttpResponse& head, std::string piece) {
        if (head.status != 200) return;
        // Set before the push, so that the writer, which looks at it after its first Pop(), finds
        // the right value.
        isPacked = head.Header("Content-Encoding") == "gzip";
        pieces.Push(std::move(piece));
    }

    // From now on nothing of the caller's is touched.
    void Drop() {
        // Closing wakes a writer that waits in Pop(); taking the lock then waits for a Write()
        // that is under way.
        pieces.Close();
        const std::scoped_lock lock(writing);
        isDropped = true;
    }

    // What it throws is no Engine::Exception: that is for damaged data.
    void Write(std::string_view bytes) {
        const std::scoped_lock lock(writing);
        if (isDropped) throw std::runtime_error("the download was given up");
        output.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        if (!output) throw std::runtime_error(kNoRoom);
        md5.Add(bytes);
        if (processCallback) processCallback(static_cast<std::int64_t>(bytes.size()));
    }

    Tessel::None Save() {
        std::optional<std::string> first = pieces.Pop();
        if (isPacked) {
            Unpack(std::move(first));
        } else {
            for (; first; first = pieces.Pop()) Write(*first);
        }
        // The sum covers the unpacked bytes, and an empty hash skips the check. Text is compared,
        // so the hash must be spelled the way ToHex() spells it.
        if (!hash.empty() && Engine::ToHex(md5.Finish()) != hash) throw Engine::Exception(kCorrupted);
        return {};
    }

    void Unpack(std::optional<std::string> piece) {
        std::int64_t length = 0;
        try {
            Engine::GzipInflater inflater;
            for (; piece; piece = pieces.Pop()) {
                inflater.Add(*piece, [&](std::string_view unpacked) {
                    length += static_cast<std::int64_t>(unpacked.size());
                    // Checked before writing: exactly 1073741824 bytes still pass, and one more
                    // ends the download as corrupted.
                    if (length > kLongestUnpacked) throw Engine::Exception("unpacks to too much");
                    Write(unpacked);
                });
            }
            inflater.Finish();
        } catch (const Engine::Exception&) {
            // A failed stream or a dropped download throws std::runtime_error, which passes by
            // here and keeps its own message.
            throw Engine::Exception(kCorrupted);
        }
    }
};

Downstream::Downstream(Engine::Http& http, Engine::Uri uri, std::string hash, std::ostream& output)
    : _http(http), _uri(std::move(uri)), _body(std::make_shared<Body>(output, std::move(hash))) {}

Tessel::MonadPtr<Tessel::None> Downstream::Download(std::function<void(std::int64_t)> processCallback) const {
    using Job = Tessel::IReturn<Tessel::None>;
    // A body is good for one download: once it is dropped, Write() throws.
    _body->processCallback = std::move(processCallback);
    return Tessel::Monad::Do<Tessel::None>([self = *this, body = _body](Job& job) -> Tessel::Routine {
        // Runs however the routine ends, so the writer doesn't touch the caller's stream after
        // that, even if it is still busy.
        const Tessel::Defer drop([body] { body->Drop(); });
        // A large file on a slow line takes its time.
        const auto transfer = self._http.Send(
            {.uri = self._uri,
             .headers = {{"Accept-Encoding", "identity"}},
             .connectTimeout = 5,
             .timeout = 0,
             .longestSilence = kPatience,
             .inflate = false},
            [body](const Engine::HttpResponse& head, std::string piece) { body->Take(head, std::move(piece)); });
        // Without this the writer would wait in Pop() for ever after the last piece.
        transfer->Done.Connect([body] { body->pieces.Close(); });

        // In this order: whoever gets no answer has nothing to write either, but that isn't the cause.
        const auto waiting = Tessel::Monad::Do<Tessel::None>([transfer](Job& answer) -> Tessel::Routine {
            co_yield NetTools::WaitRequest(transfer);
            if (const Engine::ErrorPtr error = NetTools::ErrorOf(transfer->Response())) answer.Fail(error);
        });
        // Save() blocks while the queue is empty, so it must not run on the thread that delivers
        // the pieces.
        const auto saving = std::make_shared<Tessel::ThreadedMonad<Tessel::None>>(
            std::function<Tessel::None()>([body] { return body->Save(); }));
        const auto both = Tessel::Monad::WhenAll(std::vector<Tessel::MonadPtr<Tessel::None>>{waiting, saving});
        co_yield both->Do();
        if (both->Error()) job.Fail(both->Error());
    });
}

}  // namespace Tavrin::Net
