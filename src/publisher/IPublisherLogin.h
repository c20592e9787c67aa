#pragma once

#include <functional>
#include <memory>
#include <string>

namespace Tavrin::Nimbra {
class INimbraClient;
}

namespace Tavrin::Omber {

// The window in which the publisher finds out who plays.
class IPublisherLogin {
public:
    virtual ~IPublisherLogin() = default;

    // Whom it asks from now on, and the address of the pages where people get their passwords.
    virtual void SetAccounts(std::shared_ptr<Nimbra::INimbraClient> accounts, std::string webSite) = 0;
    // Calls back once the player is known. It tells him itself what goes wrong, and never calls back then.
    virtual void doLogin(std::function<void()> callback) = 0;
    // By which the other services know the player. Empty before a login.
    virtual const std::string& mToken() const = 0;
};

}  // namespace Tavrin::Omber
