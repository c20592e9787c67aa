#pragma once

#include <memory>
#include <string>

#include "net/http/KeyHolder.h"
#include "net/nimbra/INimbraUser.h"
#include "net/nimbra/Records.h"

namespace Tavrin::Nimbra {

// What this program is to the account service.
struct NimbraParams {
    std::string HostURL;
    std::string AppKey;
    std::string Version;
    std::string Platform;
    Crypto::KeyHolderPtr PublicKey;
};

// Logs players in. A guest is registered first, an e-mail player authenticated; the code that this gives is the token
// of the login, and a social network's own token is that of its login. Of the result a user is made.
class INimbraClient {
public:
    virtual ~INimbraClient() = default;

    // 8 bytes that only this client and the service know, once a login has told them. The service signs with them.
    virtual const std::string& Nonce() const = 0;
    virtual NimbraParams GetParams() const = 0;

    virtual Tessel::MonadPtr<AuthResult> EmailAuth(std::string account, std::string secret) = 0;
    virtual Tessel::MonadPtr<LoginResult> EmailLogin(std::string serviceToken) = 0;
    virtual Tessel::MonadPtr<LoginResult> FacebookLogin(std::string serviceToken) = 0;
    virtual Tessel::MonadPtr<LoginResult> TwitterLogin(std::string serviceToken) = 0;
    virtual Tessel::MonadPtr<LoginResult> GuestLogin(std::string serviceToken) = 0;
    virtual Tessel::MonadPtr<GuestRegisterResult> GuestRegister() = 0;
    virtual Tessel::MonadPtr<PackageResult> Packages() = 0;

    virtual std::shared_ptr<INimbraUser> WithUser(LoginResult loginResult) = 0;
};

}  // namespace Tavrin::Nimbra
