#include "engine/net/Uri.h"

#include <curl/curl.h>

#include <memory>

#include "engine/core/Error.h"

namespace Engine {
namespace {

// "%20" for each character that may not stand as it is.
std::string Escaped(std::string_view text, bool (*mayStand)(char)) {
    constexpr std::string_view kDigits = "0123456789ABCDEF";
    std::string escaped;
    for (const char letter : text) {
        if (mayStand(letter)) {
            escaped += letter;
        } else {
            const auto byte = static_cast<unsigned char>(letter);
            escaped += {'%', kDigits[byte >> 4], kDigits[byte & 15]};
        }
    }
    return escaped;
}

// The same parser as of the transfers, so that both mean the same address.
std::string Parsed(std::string_view base, std::string_view text) {
    constexpr unsigned kFlags = CURLU_NON_SUPPORT_SCHEME | CURLU_ALLOW_SPACE;
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    CURLUcode result = CURLUE_OK;
    if (!base.empty()) result = curl_url_set(url.get(), CURLUPART_URL, std::string(base).c_str(), kFlags);
    if (result == CURLUE_OK) result = curl_url_set(url.get(), CURLUPART_URL, std::string(text).c_str(), kFlags);
    char* canonical = nullptr;
    if (result == CURLUE_OK) result = curl_url_get(url.get(), CURLUPART_URL, &canonical, 0);
    if (result != CURLUE_OK || text.find('\0') != std::string_view::npos) {
        curl_free(canonical);
        throw Exception("\"" + std::string(text.substr(0, text.find('?'))) +
                        "\" is no address: " + curl_url_strerror(result));
    }
    const std::string address = canonical;
    curl_free(canonical);
    const std::size_t path = address.find('/', address.find("://") + 3);
    return address.substr(0, path) + Escaped(address.substr(path), [](char c) { return c > ' ' && c < 0x7F; });
}

}  // namespace

// Twice: a host that was written in escapes may turn out to be a number, which has a form of its own.
Uri::Uri(std::string_view text) : _text(Parsed({}, Parsed({}, text))) {}

Uri Uri::Resolve(std::string_view link) const {
    if (link.empty()) return *this;
    // A mark on this page; the parser would leave out the page's name.
    if (link.starts_with('#')) return Uri(_text.substr(0, _text.find('#')) + std::string(link));
    return Uri(Parsed(_text, link));
}

bool Uri::IsOnThisMachine() const {
    std::string_view host = _text;
    host.remove_prefix(host.find("//") + 2);
    host = host.substr(0, host.find_first_of("/?#"));
    if (host.contains('@')) return false;
    if (host.starts_with('[')) return host.starts_with("[::1]");
    host = host.substr(0, host.find(':'));
    return host == "127.0.0.1" || host == "localhost";
}

std::string Uri::Encode(std::string_view text) {
    return Escaped(text, [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
               std::string_view("-._~").contains(c);
    });
}

}  // namespace Engine
