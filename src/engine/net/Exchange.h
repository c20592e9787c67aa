#pragma once

#include <curl/curl.h>

#include <memory>
#include <optional>

#include "engine/crypto/GzipInflater.h"
#include "engine/net/Http.h"

namespace Engine {

// One request in libcurl's hands, on the thread that runs it.
class Exchange {
public:
    Exchange(HttpRequest request, HttpTransfer::PieceHandler onPiece);
    Exchange(const Exchange&) = delete;
    Exchange& operator=(const Exchange&) = delete;

    CURL* Handle() const { return _curl.get(); }
    // Whether the handle has to ask again: where the answer leads, to which nothing but the address is told if that is
    // another server, or once more where a connection was closed just as it was used.
    bool Follow(CURLcode result);
    // The answer, once libcurl has ended with this result; none when none came.
    std::optional<HttpResponse> End(CURLcode result);

private:
    template <auto Function>
    struct Freeing {
        void operator()(auto* object) const { Function(object); }
    };

    void Prepare();
    void SetMethodAndBody();
    void SetHeaders();
    void AddHeader(const std::string& line);
    bool IsRedirected() const;
    bool AsksOnceMore(CURLcode result);
    std::size_t TakeHeader(std::string_view line);
    std::size_t TakeBody(std::string_view bytes);
    void Keep(std::string_view bytes);
    void HandOn();

    HttpRequest _request;
    HttpTransfer::PieceHandler _onPiece;
    std::unique_ptr<CURL, Freeing<curl_easy_cleanup>> _curl;
    std::unique_ptr<curl_slist, Freeing<curl_slist_free_all>> _headers;
    HttpResponse _response;
    std::size_t _headerBytes = 0;
    std::optional<GzipInflater> _inflater;  // while the body comes packed
    std::size_t _unpacked = 0;              // of a streamed one
    std::string _piece;
    std::string _fault;  // why the transfer was given up
    bool _hasAskedTwice = false;
};

}  // namespace Engine
