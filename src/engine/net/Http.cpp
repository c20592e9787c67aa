#include "engine/net/Http.h"

#include <algorithm>
#include <mutex>

#include "engine/core/Worker.h"
#include "engine/net/Exchange.h"

namespace Engine {
namespace {

constexpr std::size_t kCacheLimit = 32 << 20;

char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }

}  // namespace

bool AnyCaseLess::operator()(std::string_view a, std::string_view b) const {
    return std::ranges::lexicographical_compare(a, b, {}, Lower, Lower);
}

std::string HttpResponse::Header(std::string_view name) const {
    const auto found = headers.find(name);
    return found == headers.end() ? std::string() : found->second.front();
}

void HttpTransfer::Finish(std::optional<HttpResponse> response) {
    _response = std::move(response);
    _done = true;
    Done();
}

// ---- The thread that runs all transfers ----------------------------------------------------------------------------

class Http::Runner {
public:
    explicit Runner(Engine::Inbox& inbox) : _shared(std::make_shared<Shared>()) {
        _worker = Worker([shared = _shared, &inbox](std::stop_token stop) { shared->Run(inbox, stop); });
    }

    void Add(const std::shared_ptr<HttpTransfer>& transfer) {
        {
            std::scoped_lock lock(_shared->mutex);
            _shared->added.push_back({transfer, transfer->Request(), transfer->IsStreamed()});
        }
        curl_multi_wakeup(_shared->multi);
    }

private:
    // The handler of pieces stays on the main thread, with all that it has captured.
    struct Added {
        std::weak_ptr<HttpTransfer> transfer;
        HttpRequest request;
        bool isStreamed;
    };
    struct Running {
        std::weak_ptr<HttpTransfer> transfer;
        std::unique_ptr<Exchange> exchange;
    };

    struct Shared {
        CURLM* const multi = curl_multi_init();
        std::mutex mutex;
        std::vector<Added> added;
        std::vector<Running> running;  // of the worker alone

        ~Shared() { curl_multi_cleanup(multi); }

        void Run(Engine::Inbox& inbox, std::stop_token stop) {
            const std::stop_callback wake(stop, [this] { curl_multi_wakeup(multi); });
            while (!stop.stop_requested()) {
                Begin(inbox);
                int count = 0;
                curl_multi_perform(multi, &count);
                while (const CURLMsg* message = curl_multi_info_read(multi, &count)) End(*message, inbox);
                Drop([](const Running& entry) { return entry.transfer.expired(); });
                // Looks now and then whether somebody has let go of a transfer.
                curl_multi_poll(multi, nullptr, 0, running.empty() ? 60'000 : 50, nullptr);
            }
            Drop([](const Running&) { return true; });
        }

        void Begin(Engine::Inbox& inbox) {
            std::vector<Added> begun;
            {
                std::scoped_lock lock(mutex);
                begun.swap(added);
            }
            for (Added& entry : begun) {
                HttpTransfer::PieceHandler handOn;
                if (entry.isStreamed) {
                    handOn = [transfer = entry.transfer, &inbox](const HttpResponse& head, std::string piece) {
                        inbox.Post([transfer, head, piece = std::move(piece)]() mutable {
                            if (const auto kept = transfer.lock()) kept->Take(head, std::move(piece));
                        });
                    };
                }
                running.push_back({entry.transfer, std::make_unique<Exchange>(std::move(entry.request), handOn)});
                curl_multi_add_handle(multi, running.back().exchange->Handle());
            }
        }

        void End(const CURLMsg& message, Engine::Inbox& inbox) {
            CURL* const handle = message.easy_handle;
            const auto entry =
                std::ranges::find(running, handle, [](const Running& r) { return r.exchange->Handle(); });
            const CURLcode result = message.data.result;  // gone with the handle's removal
            curl_multi_remove_handle(multi, handle);
            if (entry->exchange->Follow(result)) {
                curl_multi_add_handle(multi, handle);
                return;
            }
            inbox.Post([transfer = entry->transfer, answer = entry->exchange->End(result)]() mutable {
                if (const auto kept = transfer.lock()) kept->Finish(std::move(answer));
            });
            running.erase(entry);
        }

        template <class Test>
        void Drop(Test test) {
            std::erase_if(running, [&](const Running& entry) {
                if (!test(entry)) return false;
                curl_multi_remove_handle(multi, entry.exchange->Handle());
                return true;
            });
        }
    };

    std::shared_ptr<Shared> _shared;
    Worker _worker;
};

// ---- Http ----------------------------------------------------------------------------------------------------------

Http::Http(App& app) : _app(app) {}
Http::~Http() = default;

std::shared_ptr<HttpTransfer> Http::Send(HttpRequest request, HttpTransfer::PieceHandler onPiece) {
    auto transfer = std::make_shared<HttpTransfer>(std::move(request), std::move(onPiece));
    if (transfer->Request().mayCache) {
        const auto known = _cache.find(transfer->Request().uri.Text());
        if (known != _cache.end()) {
            _app.Inbox().Post([weak = std::weak_ptr(transfer), answer = known->second] {
                if (const auto kept = weak.lock()) kept->Finish(answer);
            });
            return transfer;
        }
        transfer->Done.Connect([this, sent = transfer.get()] { Remember(*sent); });
    }
    IsWaiting();  // forgets the earlier ones
    _sent.push_back(transfer);
    Start(transfer);
    return transfer;
}

bool Http::IsWaiting() {
    std::erase_if(_sent, [](const auto& sent) {
        const auto transfer = sent.lock();
        return !transfer || transfer->IsDone();
    });
    return !_sent.empty();
}

void Http::Remember(const HttpTransfer& transfer) {
    const HttpResponse* answer = transfer.Response();
    if (!answer || answer->status != 200 || _cached + answer->body.size() > kCacheLimit) return;
    _cached += answer->body.size();
    HttpResponse& kept = _cache[transfer.Request().uri.Text()] = *answer;
    kept.fromCache = true;
}

void Http::Start(const std::shared_ptr<HttpTransfer>& transfer) {
    if (!_runner) _runner = std::make_unique<Runner>(_app.Inbox());
    _runner->Add(transfer);
}

}  // namespace Engine
