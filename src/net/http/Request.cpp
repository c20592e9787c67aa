#include "net/http/Request.h"

#include "engine/core/Log.h"
#include "engine/data/Json.h"

namespace Tavrin::Net {
namespace {

using Engine::ErrorPtr;
using Engine::HttpResponse;
using Engine::Json;

ErrorPtr Failure(std::shared_ptr<const RequestError> raw) { return std::make_shared<RequestException>(std::move(raw)); }
ErrorPtr Failure(std::string code, std::string description) {
    return Failure(std::make_shared<const RequestError>(std::move(code), std::move(description)));
}

template <class Record>
ErrorPtr Read(const Json& body) {
    return Failure(std::make_shared<const Record>(Engine::FromJson<Record>(body)));
}

// What a page says, as far as a log may hold it: it may quote the address, in whose query tokens travel.
std::string Excerpt(std::string_view page) {
    constexpr std::size_t kLongest = 300;
    std::string text;
    for (bool isQuery = false; const char c : page) {
        isQuery = isQuery && !std::string_view(" \t\r\n\"'<>").contains(c);
        if (!isQuery) text += c;
        isQuery = isQuery || c == '?';
    }
    std::size_t end = std::min(text.size(), kLongest);
    while (end < text.size() && (text[end] & 0xC0) == 0x80) --end;  // within a character
    return text.substr(0, end);
}

// The failure that a server explains in the body of its answer.
ErrorPtr GetError(const HttpResponse& answer) {
    try {
        const Json body = Json::Parse(answer.body);
        if (body.IsNull()) throw Engine::Exception("says nothing");
        switch (answer.status) {
            case 410: return Read<ClientUpgradeError>(body);
            case 503: return Read<MaintenanceError>(body);
            default: break;
        }
        // What has no code comes from somebody else on the way.
        if (ErrorPtr error = Read<RequestError>(body); !error->Code().empty()) return error;
        throw Engine::Exception("names no failure");
    } catch (const std::exception&) {
        // Spelled as the texts for these codes are.
        return Failure(answer.status > 499 ? "UNKOWN_SERVER_ERROR" : "UNKOWN_CLIENT_ERROR", Excerpt(answer.body));
    }
}

}  // namespace

Tessel::Routine NetTools::WaitRequest(std::shared_ptr<const Engine::HttpTransfer> request) {
    while (!request->IsDone()) co_yield Tessel::NextFrame;
}

ErrorPtr NetTools::ErrorOf(const HttpResponse* answer) {
    if (!answer) return Failure(RequestError::NetworkError());
    return answer->status >= 400 ? GetError(*answer) : nullptr;
}

Tessel::Routine AnyRequest::Send(Tessel::IFailable& job) {
    const auto transfer = _http.Send(_req);
    co_yield NetTools::WaitRequest(transfer);
    Finish(transfer->Response(), job);
}

void AnyRequest::Finish(const HttpResponse* answer, Tessel::IFailable& job) {
    if (const ErrorPtr error = Handle(answer)) {
        // Tokens travel in queries, which no log may hold.
        if (_logsFailure) {
            Engine::Log::Error("[TavrinNet] error occurred when send request to " + _req.uri.TextWithoutQuery() + ": " +
                               error->Text());
        }
        job.Fail(error);
        return;
    }
    try {
        Use();
    } catch (...) {
        job.Fail(Engine::CurrentError());
    }
}

ErrorPtr AnyRequest::Handle(const HttpResponse* answer) {
    if (ErrorPtr error = NetTools::ErrorOf(answer)) return error;
    if (_verifier && !_verifier->Verify(*answer)) return Failure("VERIFICATION_ERROR", "Verification failed");
    try {
        Read(answer->body);
        return nullptr;
    } catch (...) {
        ErrorPtr error = Engine::CurrentError();
        if (dynamic_cast<const RequestException*>(error.get())) return error;
        return Failure("PARSE_ERROR", error->Text());
    }
}

}  // namespace Tavrin::Net
