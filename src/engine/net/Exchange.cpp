#include "engine/net/Exchange.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Trimmed.h"

namespace Engine {
namespace {

constexpr std::size_t kPiece = 512 * 1024;
constexpr std::size_t kHeaderLimit = 300 * 1024;  // with trailers, which libcurl doesn't count

struct MethodRow {
    const char* name;
    bool hasBody;
};
constexpr MethodRow kMethods[] = {{"GET", false}, {"HEAD", false},   {"POST", true},
                                  {"PUT", true},  {"DELETE", false}, {"PATCH", true}};

std::string Form(const std::vector<std::pair<std::string, std::string>>& fields) {
    std::string form;
    for (const auto& [name, value] : fields) {
        if (!form.empty()) form += '&';
        form += Uri::Encode(name) + "=" + Uri::Encode(value);
    }
    return form;
}

}  // namespace

Exchange::Exchange(HttpRequest request, HttpTransfer::PieceHandler onPiece)
    : _request(std::move(request)), _onPiece(std::move(onPiece)) {
    static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
    static_cast<void>(started);
    _curl.reset(curl_easy_init());
    Prepare();
}

void Exchange::Prepare() {
    CURL* curl = _curl.get();
    curl_easy_setopt(curl, CURLOPT_URL, _request.uri.Text().c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    if (_request.uri.IsOnThisMachine()) curl_easy_setopt(curl, CURLOPT_PROXY, "");  // no stranger could reach it
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(_request.connectTimeout * 1000));
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(_request.timeout * 1000));
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, static_cast<long>(_request.longestSilence));
    curl_easy_setopt(curl, CURLOPT_FRESH_CONNECT, static_cast<long>(_request.isAlone));
    curl_easy_setopt(curl, CURLOPT_FORBID_REUSE, static_cast<long>(_request.isAlone));
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);  // whoever gives up doesn't wait for a silent name server
    if (_request.inflate) curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "gzip");
    curl_easy_setopt(curl, CURLOPT_HTTP_CONTENT_DECODING, 0L);  // it would take a body that was cut off for a whole one
    SetMethodAndBody();
    SetHeaders();

    using Callback = std::size_t (*)(char*, std::size_t, std::size_t, void*);
    curl_easy_setopt(curl, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION,
                     Callback([](char* data, std::size_t size, std::size_t count, void* self) {
                         return static_cast<Exchange*>(self)->TakeHeader({data, size * count});
                     }));
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION,
                     Callback([](char* data, std::size_t size, std::size_t count, void* self) {
                         return static_cast<Exchange*>(self)->TakeBody({data, size * count});
                     }));
}

void Exchange::SetMethodAndBody() {
    const MethodRow& method = kMethods[static_cast<int>(_request.method)];
    if (_request.method == HttpMethod::Head) {
        curl_easy_setopt(Handle(), CURLOPT_NOBODY, 1L);
        return;
    }
    if (_request.body || !_request.fields.empty() || method.hasBody) {
        const std::string body = _request.body ? *_request.body : Form(_request.fields);
        curl_easy_setopt(Handle(), CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
        curl_easy_setopt(Handle(), CURLOPT_COPYPOSTFIELDS, body.data());
    }
    if (_request.method != HttpMethod::Post) curl_easy_setopt(Handle(), CURLOPT_CUSTOMREQUEST, method.name);
}

void Exchange::SetHeaders() {
    _headers.reset();
    AddHeader("Expect:");                           // no waiting for leave to send the body
    if (_request.body) AddHeader("Content-Type:");  // nothing is known of it, unless the request says so
    for (const auto& [name, value] : _request.headers) {
        // An empty value has a form of its own.
        AddHeader(value.empty() ? name + ";" : name + ": " + value);
    }
    curl_easy_setopt(Handle(), CURLOPT_HTTPHEADER, _headers.get());
}

void Exchange::AddHeader(const std::string& line) {
    // Cut at a line break, behind which a value could bring headers of its own.
    _headers.reset(curl_slist_append(_headers.release(), line.substr(0, line.find_first_of("\r\n")).c_str()));
}

bool Exchange::IsRedirected() const {
    return _request.redirects > 0 && _response.status >= 300 && _response.status < 400 &&
           !_response.Header("Location").empty();
}

// What only reads does no harm a second time.
bool Exchange::AsksOnceMore(CURLcode result) {
    return result == CURLE_GOT_NOTHING && _request.method == HttpMethod::Get && !std::exchange(_hasAskedTwice, true);
}

bool Exchange::Follow(CURLcode result) {
    if (AsksOnceMore(result)) return true;
    if (result != CURLE_OK || !_fault.empty() || !IsRedirected()) return false;
    char* address = nullptr;
    double seconds = 0;
    curl_easy_getinfo(Handle(), CURLINFO_REDIRECT_URL, &address);
    curl_easy_getinfo(Handle(), CURLINFO_TOTAL_TIME, &seconds);
    try {
        Uri next(address ? address : "");
        if (_request.uri.Scheme() == "https" && next.Scheme() != "https") {
            throw Exception("leads to an address without encryption");
        }
        if (next.Origin() != _request.uri.Origin()) {
            _request.headers.clear();
            _request.fields.clear();
            if (_request.body) _request.body = "";
        }
        _request.uri = std::move(next);
    } catch (const Exception& fault) {
        _fault = fault.what();
        return false;
    }
    // These say that what was sent has arrived, and that the answer lies there.
    const int status = _response.status;
    if ((status == 303 && _request.method != HttpMethod::Head) ||
        ((status == 301 || status == 302) && _request.method == HttpMethod::Post)) {
        _request.method = HttpMethod::Get;
        _request.fields.clear();
        _request.body.reset();
    }
    --_request.redirects;
    if (_request.timeout > 0) _request.timeout = std::max(_request.timeout - static_cast<float>(seconds), 0.001f);
    _response = {};
    curl_easy_reset(Handle());
    Prepare();
    return true;
}

std::size_t Exchange::TakeHeader(std::string_view line) {
    _headerBytes += line.size();
    if (_headerBytes > kHeaderLimit) {
        _fault = "the headers are too long";
        return 0;  // ends the transfer
    }
    if (line.starts_with("HTTP/")) {
        _response.headers.clear();  // the former ones were of a passing answer
        long status = 0;
        curl_easy_getinfo(Handle(), CURLINFO_RESPONSE_CODE, &status);
        _response.status = static_cast<int>(status);
    } else if (const auto colon = line.find(':'); colon != std::string_view::npos) {
        _response.headers[std::string(line.substr(0, colon))].emplace_back(Trimmed(line.substr(colon + 1)));
    }
    return line.size();
}

std::size_t Exchange::TakeBody(std::string_view bytes) {
    if (IsRedirected()) return bytes.size();
    try {
        if (!_inflater && _request.inflate && _response.Header("Content-Encoding") == "gzip") _inflater.emplace();
        if (_inflater) {
            _inflater->Add(bytes, [this](std::string_view unpacked) { Keep(unpacked); });
        } else {
            Keep(bytes);
        }
        return bytes.size();
    } catch (const Exception& fault) {
        _fault = fault.what();
        return 0;  // ends the transfer
    }
}

void Exchange::Keep(std::string_view bytes) {
    if (_onPiece && _response.status < 400) {
        // A few packed bytes may be endless ones.
        if (_inflater && (_unpacked += bytes.size()) > _request.bodyLimit) throw Exception("the body is too long");
        _piece += bytes;
        if (_piece.size() >= kPiece) HandOn();
    } else if (bytes.size() > _request.bodyLimit - _response.body.size()) {
        throw Exception("the body is too long");
    } else {
        _response.body += bytes;
    }
}

void Exchange::HandOn() {
    std::string rest = _piece.substr(std::min(kPiece, _piece.size()));
    _piece.resize(_piece.size() - rest.size());
    _onPiece(_response, std::exchange(_piece, std::move(rest)));
}

std::optional<HttpResponse> Exchange::End(CURLcode result) {
    try {
        if (!_fault.empty()) throw Exception(_fault);
        if (result != CURLE_OK) throw Exception(curl_easy_strerror(result));
        if (_inflater) _inflater->Finish();
    } catch (const Exception& fault) {
        Log::Warning(std::string(kMethods[static_cast<int>(_request.method)].name) + " " +
                     _request.uri.TextWithoutQuery() + ": " + fault.what());
        return std::nullopt;
    }
    if (!_piece.empty()) HandOn();
    _response.address = _request.uri.Text();
    return std::move(_response);
}

}  // namespace Engine
