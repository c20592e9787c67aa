#pragma once

#include <string>
#include <vector>

#include "async/monads/Chains.h"
#include "net/nimbra/Records.h"

namespace Tavrin::Nimbra {

struct NimbraParams;

// What a player has bought and may spend at the account service. Its answers are signed, all but Subscription's.
class INimbraPurchaser {
public:
    virtual ~INimbraPurchaser() = default;

    virtual Tessel::MonadPtr<Balances> Inventory() = 0;
    // Has the service check what the phone's store has sold.
    virtual Tessel::MonadPtr<PurchaseResult> Purchase(std::string product, std::string transactionId,
                                                      std::string receipt, std::string signature) = 0;
    virtual Tessel::MonadPtr<Balances> Subscribe(std::string currency, int quantity) = 0;
    virtual Tessel::MonadPtr<std::optional<SubscribeResult>> Subscription() = 0;
    virtual Tessel::MonadPtr<Balances> Acquire(std::string product, int quantity) = 0;
    virtual Tessel::MonadPtr<Balances> Consume(std::string currency, int quantity) = 0;
    virtual Tessel::MonadPtr<Balances> Exchange(std::string currency, std::string product, int quantity) = 0;
    virtual Tessel::MonadPtr<Balances> Unlock(std::string currency, std::string product) = 0;
    virtual Tessel::MonadPtr<Balances> BatchUnlock(std::string currency, const std::vector<std::string>& products) = 0;
};

// A player who is logged in to the account service.
class INimbraUser {
public:
    virtual ~INimbraUser() = default;

    // Every call to the game server carries this one. A transfer replaces all three.
    virtual const std::string& AccessToken() const = 0;
    virtual const std::string& TavrinPassJWT() const = 0;
    virtual const std::string& InGameJWT() const = 0;
    virtual NimbraParams GetParams() const = 0;

    // Fails when the token is no longer accepted.
    virtual Tessel::MonadPtr<SessionResult> Session() = 0;
    virtual Tessel::MonadPtr<GetFollowersResult> GetFollowers() = 0;
    virtual Tessel::MonadPtr<GetFollowingResult> GetFollowing() = 0;
    virtual Tessel::MonadPtr<FollowResult> Follow(std::string socialId) = 0;
    virtual Tessel::MonadPtr<FollowResult> Unfollow(std::string socialId) = 0;
    virtual Tessel::MonadPtr<GetInfoResult> GetPlayerInfo() = 0;
    virtual Tessel::MonadPtr<ModifySidResult> ModifySocialId(std::string socialId, bool debug) = 0;
    virtual Tessel::MonadPtr<Tessel::None> ChangePassword(std::string authCode, std::string oldPassword,
                                                          std::string newPassword) = 0;

    // A guest's account gets a login that isn't bound to this device.
    virtual Tessel::MonadPtr<LoginResult> GuestEmailTransfer(std::string serviceToken) = 0;
    virtual Tessel::MonadPtr<LoginResult> GuestFacebookTransfer(std::string serviceToken) = 0;
    virtual Tessel::MonadPtr<LoginResult> GuestTwitterTransfer(std::string serviceToken) = 0;
    // An account gets one more way to log in.
    virtual Tessel::MonadPtr<Tessel::None> BindFacebookAccount(std::string serviceToken) = 0;
    virtual Tessel::MonadPtr<Tessel::None> BindTwitterAccount(std::string serviceToken) = 0;

    virtual Tessel::MonadPtr<SearchResult> SearchPlayers(std::string_view socialId) = 0;
    // None when nobody has this id.
    virtual Tessel::MonadPtr<std::optional<std::string>> QuerySocialId(std::string_view inGameId) = 0;

    virtual INimbraPurchaser& Purchaser() = 0;
};

}  // namespace Tavrin::Nimbra
