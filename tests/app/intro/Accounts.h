#pragma once

#include "net/nimbra/INimbraClient.h"

namespace Tavrin {

// An account service that knows nobody.
struct Accounts : Nimbra::INimbraClient {
    std::string nonce;
    const std::string& Nonce() const override { return nonce; }
    Nimbra::NimbraParams GetParams() const override { return {}; }
    Tessel::MonadPtr<Nimbra::AuthResult> EmailAuth(std::string, std::string) override { return {}; }
    Tessel::MonadPtr<Nimbra::LoginResult> EmailLogin(std::string) override { return {}; }
    Tessel::MonadPtr<Nimbra::LoginResult> FacebookLogin(std::string) override { return {}; }
    Tessel::MonadPtr<Nimbra::LoginResult> TwitterLogin(std::string) override { return {}; }
    Tessel::MonadPtr<Nimbra::LoginResult> GuestLogin(std::string) override { return {}; }
    Tessel::MonadPtr<Nimbra::GuestRegisterResult> GuestRegister() override { return {}; }
    Tessel::MonadPtr<Nimbra::PackageResult> Packages() override { return {}; }
    std::shared_ptr<Nimbra::INimbraUser> WithUser(Nimbra::LoginResult) override { return {}; }
};

}  // namespace Tavrin
