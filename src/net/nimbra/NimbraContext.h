#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "net/http/Request.h"
#include "net/nimbra/INimbraClient.h"

namespace Tavrin::Nimbra {

// For answers: one that leaves out what was asked for isn't taken for a success. Whoever stands between may say "{}".
template <auto Member>
inline constexpr auto NotWithout = [](const auto& result) {
    if ((result.*Member).empty()) throw Engine::Exception("the account service leaves out what it was asked for");
    return result;
};

// The account service's client. One serves the whole run; its users keep it.
class NimbraContext final : public INimbraClient, public std::enable_shared_from_this<NimbraContext> {
public:
    // Throws when the settings name no host.
    NimbraContext(Engine::Http& http, const Engine::Clock& clock, NimbraParams params);

    const std::string& Nonce() const override { return _nonce; }
    NimbraParams GetParams() const override { return _params; }

    Tessel::MonadPtr<AuthResult> EmailAuth(std::string account, std::string secret) override;
    Tessel::MonadPtr<LoginResult> EmailLogin(std::string serviceToken) override;
    Tessel::MonadPtr<LoginResult> FacebookLogin(std::string serviceToken) override;
    Tessel::MonadPtr<LoginResult> TwitterLogin(std::string serviceToken) override;
    Tessel::MonadPtr<LoginResult> GuestLogin(std::string serviceToken) override;
    Tessel::MonadPtr<GuestRegisterResult> GuestRegister() override;
    Tessel::MonadPtr<PackageResult> Packages() override;
    std::shared_ptr<INimbraUser> WithUser(LoginResult loginResult) override;

    // Requests to the service; the path starts at its host.
    template <class T>
    typename Net::Request<T>::Ptr Get(std::string_view path,
                                      Net::ParseFunc<T> parse = Net::Parser::ParseJSON<T>) const {
        return Net::Request<T>::Make(_http, _baseURI.Resolve(path), Net::HttpMethod::Get, std::move(parse));
    }
    template <class T>
    typename Net::Request<T>::Ptr Post(std::string_view path) const {
        return Net::Request<T>::Make(_http, _baseURI.Resolve(path), Net::HttpMethod::Post);
    }
    template <class T, class Body>
    typename Net::Request<T>::Ptr PostJSON(std::string_view path, const Body& body) const {
        return Net::Request<T>::PostJSON(_http, _baseURI.Resolve(path), body);
    }

private:
    Tessel::MonadPtr<LoginResult> Login(std::string_view path, std::string serviceToken) const;

    Engine::Http& _http;
    const Engine::Clock& _clock;
    Net::Uri _baseURI;
    NimbraParams _params;
    std::string _nonce;
};

namespace NimbraTools {

std::shared_ptr<INimbraClient> CreateClient(Engine::Http& http, const Engine::Clock& clock, NimbraParams params);

}  // namespace NimbraTools
}  // namespace Tavrin::Nimbra
