#pragma once

#include <memory>
#include <string>
#include <utility>

#include "async/monads/Chains.h"
#include "engine/net/Http.h"
#include "net/http/Parser.h"
#include "net/http/RequestError.h"
#include "net/http/ResponseVerifier.h"

namespace Tavrin::Net {

using Engine::HttpMethod;
using Engine::Uri;

template <>
inline Tessel::None Parser::ParseJSON(std::string_view) {
    return {};
}

namespace NetTools {

// Ends in the frame in which the answer is there, or is known not to come.
Tessel::Routine WaitRequest(std::shared_ptr<const Engine::HttpTransfer> request);

// Why this is no good answer; none if it is one. A missing answer is none.
Engine::ErrorPtr ErrorOf(const Engine::HttpResponse* answer);

}  // namespace NetTools

// What a request is, whatever it asks for.
class AnyRequest {
protected:
    AnyRequest(Engine::Http& http, Uri uri, HttpMethod method) : _http(http), _req{std::move(uri), method} {}

    // Sends it and hands a good answer's body on. All that goes wrong, also in there, ends as the job's error.
    Tessel::Routine Run(Tessel::IFailable& job, std::function<void(std::string_view body)> read) const;

    Engine::Http& _http;
    Engine::HttpRequest _req;
    std::shared_ptr<const IResponseVerifier> _verifier;

private:
    Engine::ErrorPtr Handle(const Engine::HttpResponse* answer,
                            const std::function<void(std::string_view body)>& read) const;
};

// One call to a server: made, configured in a chain, and run by whoever wants its result. Its error is always a
// RequestException. For one that asks for None, the body isn't read.
//
//     Request<Stock>::PostJSON(http, uri, order)->WithTimeout()->AddHeader("Access-Token", token)
template <class T>
class Request final : public Tessel::RunningMonad<T>, private AnyRequest {
public:
    using Ptr = std::shared_ptr<Request>;

    Request(Engine::Http& http, Uri uri, HttpMethod method, ParseFunc<T> parseFunc = Parser::ParseJSON<T>)
        : AnyRequest(http, std::move(uri), method), _parseFunc(std::move(parseFunc)) {}

    static Ptr Make(Engine::Http& http, Uri uri, HttpMethod method, ParseFunc<T> parseFunc = Parser::ParseJSON<T>) {
        return std::make_shared<Request>(http, std::move(uri), method, std::move(parseFunc));
    }
    static Ptr PostRaw(Engine::Http& http, Uri uri, std::string data) {
        const Ptr request = Make(http, std::move(uri), HttpMethod::Post);
        request->_req.body = std::move(data);
        return request;
    }
    template <class Body>
    static Ptr PostJSON(Engine::Http& http, Uri uri, const Body& body) {
        return PostRaw(http, std::move(uri), Parser::WriteJSON(body))->AddHeader("Content-Type", "application/json");
    }

    Ptr AddField(std::string key, std::string value) {
        _req.fields.emplace_back(std::move(key), std::move(value));
        return Self();
    }
    Ptr AddHeader(std::string key, std::string value) {
        _req.headers.emplace_back(std::move(key), std::move(value));
        return Self();
    }
    Ptr WithResponseVerifier(std::shared_ptr<const IResponseVerifier> verifier) {
        _verifier = std::move(verifier);
        return Self();
    }
    // In seconds, both from the start. Without this, a request may take as long as the client lets it.
    Ptr WithTimeout(float timeout = 10, float connectTimeout = 8) {
        _req.timeout = timeout;
        _req.connectTimeout = connectTimeout;
        return Self();
    }

protected:
    Tessel::Routine Run() override {
        return AnyRequest::Run(*this, [this](std::string_view body) { this->Accept(_parseFunc(body)); });
    }

private:
    Ptr Self() { return std::static_pointer_cast<Request>(this->shared_from_this()); }

    ParseFunc<T> _parseFunc;
};

}  // namespace Tavrin::Net
