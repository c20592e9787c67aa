#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/App.h"
#include "engine/core/Signal.h"
#include "engine/net/Uri.h"

namespace Engine {

enum class HttpMethod { Get, Head, Post, Put, Delete, Patch };

// What is asked of a server.
struct HttpRequest {
    Uri uri;
    HttpMethod method = HttpMethod::Get;
    std::vector<std::pair<std::string, std::string>> headers = {};
    // Form fields, which make up the body unless there is one.
    std::vector<std::pair<std::string, std::string>> fields = {};
    std::optional<std::string> body = {};
    float connectTimeout = 20, timeout = 60;  // seconds; the second for all of it, 0: as long as it takes
    int longestSilence = 0;                   // seconds in which nothing comes; 0: as long as it takes
    bool inflate = true;                      // asks for a packed body and unpacks it
    int redirects = 10;                       // so many are followed; the next one is the answer
    std::size_t bodyLimit = 256 << 20;        // a longer body counts as no answer; a streamed one only if it is packed
    bool mayCache = false;                    // an earlier answer of this run may serve again
    bool isAlone = false;                     // on its connection: what a server says twice is heard by nobody else
};

struct AnyCaseLess {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
};

// What a server has answered, whatever the status.
struct HttpResponse {
    int status = 200;
    std::string body = {};
    // By name in any case; each value that was sent under it.
    std::map<std::string, std::vector<std::string>, AnyCaseLess> headers = {};
    std::string address = {};  // where it came from, after all redirects
    bool fromCache = false;

    // The first value of a header, or an empty text.
    std::string Header(std::string_view name) const;
};

// One request on its way. Letting go of it aborts it.
class HttpTransfer {
public:
    // A piece of a streamed body, with what is known of the answer so far.
    using PieceHandler = std::function<void(const HttpResponse& head, std::string piece)>;

    HttpTransfer(HttpRequest request, PieceHandler onPiece)
        : _request(std::move(request)), _onPiece(std::move(onPiece)) {}

    const HttpRequest& Request() const { return _request; }
    bool IsDone() const { return _done; }
    // None before it is done, and when no answer came.
    const HttpResponse* Response() const { return _response ? &*_response : nullptr; }
    Signal<> Done;

    // For those who bring the answer, on the main thread.
    bool IsStreamed() const { return _onPiece != nullptr; }
    void Take(const HttpResponse& head, std::string piece) { _onPiece(head, std::move(piece)); }
    void Finish(std::optional<HttpResponse> response);

private:
    HttpRequest _request;
    PieceHandler _onPiece;
    std::optional<HttpResponse> _response;
    bool _done = false;
};

// Asks servers over http and https. Answers, and pieces of them, appear at the start of a frame.
class Http : public AppPart {
public:
    explicit Http(App& app);
    ~Http() override;

    // With a handler for pieces, the body of a status below 400 goes there alone, in pieces of 512 KiB.
    std::shared_ptr<HttpTransfer> Send(HttpRequest request, HttpTransfer::PieceHandler onPiece = {});

    // Whether the answer to a request of Send() is still awaited.
    bool IsWaiting();

protected:
    virtual void Start(const std::shared_ptr<HttpTransfer>& transfer);

    App& _app;

private:
    class Runner;

    void Remember(const HttpTransfer& transfer);

    std::unique_ptr<Runner> _runner;
    std::vector<std::weak_ptr<HttpTransfer>> _sent;
    std::map<std::string, HttpResponse> _cache;  // by address
    std::size_t _cached = 0;                     // bytes
};

}  // namespace Engine
