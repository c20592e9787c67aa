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

// What somebody waits for who looks at the screen, in seconds from the start.
inline constexpr float kTimeout = 10, kConnectTimeout = 8;

// What a request is, whatever it asks for.
class AnyRequest {
protected:
    AnyRequest(Engine::Http& http, Engine::HttpRequest request) : _http(http), _req(std::move(request)) {}
    ~AnyRequest() = default;

    // Sends it and waits for the answer. All that goes wrong ends as the job's error.
    Tessel::Routine Send(Tessel::IFailable& job);
    // What is done once the answer is there, or is known not to come.
    void Finish(const Engine::HttpResponse* answer, Tessel::IFailable& job);
    // Takes a good answer. What it throws says that the answer can't be understood.
    virtual void Read(std::string_view body) = 0;
    // Uses what was understood. What it throws is an error of its own.
    virtual void Use() {}

    Engine::Http& _http;
    Engine::HttpRequest _req;
    std::shared_ptr<const IResponseVerifier> _verifier;
    bool _logsFailure = true;

private:
    Engine::ErrorPtr Handle(const Engine::HttpResponse* answer);
};

// One call to a server: made, configured in a chain, and run by whoever wants its result. Its error is always a
// RequestException. For one that asks for None, the body isn't read.
//
//     Request<Stock>::PostJSON(http, uri, order)->WithTimeout()->AddHeader("Access-Token", token)
template <class T>
class Request final : public Tessel::RunningMonad<T>, private AnyRequest {
public:
    using Ptr = std::shared_ptr<Request>;

    Request(Engine::Http& http, Engine::HttpRequest request, ParseFunc<T> parseFunc = Parser::ParseJSON<T>)
        : AnyRequest(http, std::move(request)), _parseFunc(std::move(parseFunc)) {}

    static Ptr Make(Engine::Http& http, Uri uri, HttpMethod method, ParseFunc<T> parseFunc = Parser::ParseJSON<T>) {
        return std::make_shared<Request>(http, Engine::HttpRequest{std::move(uri), method}, std::move(parseFunc));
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
    // Without this, a request may take as long as the client lets it. One time alone is taken for the usual two.
    Ptr WithTimeout(float /*timeout*/ = kTimeout) { return WithTimeout(kTimeout, kConnectTimeout); }
    Ptr WithTimeout(float timeout, float connectTimeout) {
        _req.timeout = timeout;
        _req.connectTimeout = connectTimeout;
        return Self();
    }
    // For what is paid: it takes no answer that was meant for another request.
    Ptr Alone() {
        _req.isAlone = true;
        return Self();
    }
    // For one that is sent again and again: its sender tells of failures.
    Ptr WithoutLog() {
        _logsFailure = false;
        return Self();
    }

    // Sends it without an executor, and calls back in the frame in which the outcome is known. Letting go of what this
    // returns aborts it.
    [[nodiscard]] std::shared_ptr<Engine::HttpTransfer> DoCallback(std::function<void(const Request&)> onFinished) {
        const auto transfer = _http.Send(_req);
        transfer->Done.Connect([self = Self(), sent = transfer.get(), onFinished = std::move(onFinished)] {
            self->Finish(sent->Response(), *self);
            if (onFinished) onFinished(*self);
        });
        return transfer;
    }

protected:
    Tessel::Routine Run() override { return Send(*this); }
    void Read(std::string_view body) override { this->Accept(_parseFunc(body)); }

private:
    Ptr Self() { return std::static_pointer_cast<Request>(this->shared_from_this()); }

    ParseFunc<T> _parseFunc;
};

}  // namespace Tavrin::Net
