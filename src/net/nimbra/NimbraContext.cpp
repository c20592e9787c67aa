#include "net/nimbra/NimbraContext.h"

#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "net/http/CryptoHelper.h"
#include "net/nimbra/NimbraUser.h"

namespace Tavrin::Nimbra {
namespace {

// What the service is told in secret.
struct PlainLoginParams {
    std::string Platform, Version, Nonce;

    void Fields(Engine::FieldVisitor& v) {
        v("Platform", Platform);
        v("Version", Version);
        v("Nonce", Nonce);
    }
};
struct PlainRegisterParams {
    double Timestamp;  // seconds since 1970

    void Fields(Engine::FieldVisitor& v) { v("Timestamp", Timestamp); }
};

template <class Params>
std::string Encrypted(const Params& params, const Crypto::KeyHolder& key) {
    return Crypto::CryptoHelper::EncryptByPublicKey(Net::Parser::WriteJSON(params), key);
}

}  // namespace

NimbraContext::NimbraContext(Engine::Http& http, const Engine::Clock& clock, NimbraParams params)
    : _http(http), _clock(clock), _baseURI(params.HostURL), _params(std::move(params)), _nonce(Engine::RandomBytes(8)) {
    _params.HostURL = _baseURI.Text();
}

Tessel::MonadPtr<AuthResult> NimbraContext::EmailAuth(std::string account, std::string secret) {
    return Post<AuthResult>("/service/email/authenticate")
        ->WithTimeout()
        ->AddField("account", std::move(account))
        ->AddField("secret", std::move(secret))
        ->Map(NotWithout<&AuthResult::AuthCode>);
}

Tessel::MonadPtr<LoginResult> NimbraContext::EmailLogin(std::string serviceToken) {
    return Login("/service/email/login", std::move(serviceToken));
}
Tessel::MonadPtr<LoginResult> NimbraContext::FacebookLogin(std::string serviceToken) {
    return Login("/service/facebook/login", std::move(serviceToken));
}
Tessel::MonadPtr<LoginResult> NimbraContext::TwitterLogin(std::string serviceToken) {
    return Login("/service/twitter/login", std::move(serviceToken));
}
Tessel::MonadPtr<LoginResult> NimbraContext::GuestLogin(std::string serviceToken) {
    return Login("/service/oid/login", std::move(serviceToken));
}

Tessel::MonadPtr<GuestRegisterResult> NimbraContext::GuestRegister() {
    const double now = static_cast<double>(_clock.UtcNow() - Engine::kUnixEpoch) / Engine::kTicksPerSecond;
    return Post<GuestRegisterResult>("/service/oid/register")
        ->WithTimeout()
        ->AddField("app_key", _params.AppKey)
        ->AddField("params", Encrypted(PlainRegisterParams{now}, *_params.PublicKey))
        ->Map(NotWithout<&GuestRegisterResult::AuthCode>);
}

Tessel::MonadPtr<PackageResult> NimbraContext::Packages() {
    return Get<PackageResult>("/product/packages?app_key=" + Net::Uri::Encode(_params.AppKey))->WithTimeout();
}

std::shared_ptr<INimbraUser> NimbraContext::WithUser(LoginResult loginResult) {
    return std::make_shared<NimbraUser>(std::move(loginResult), shared_from_this());
}

Tessel::MonadPtr<LoginResult> NimbraContext::Login(std::string_view path, std::string serviceToken) const {
    const PlainLoginParams params{_params.Platform, _params.Version, Engine::ToHex(_nonce)};
    return Post<LoginResult>(path)
        ->WithTimeout()
        ->AddField("service_token", std::move(serviceToken))
        ->AddField("app_key", _params.AppKey)
        ->AddField("params", Encrypted(params, *_params.PublicKey))
        ->Map(NotWithout<&LoginResult::AccessToken>);
}

std::shared_ptr<INimbraClient> NimbraTools::CreateClient(Engine::Http& http, const Engine::Clock& clock,
                                                         NimbraParams params) {
    return std::make_shared<NimbraContext>(http, clock, std::move(params));
}

}  // namespace Tavrin::Nimbra
