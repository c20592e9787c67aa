#pragma once

#include "net/nimbra/NimbraContext.h"

namespace Tavrin::Nimbra {

class NimbraUser final : public INimbraUser, public INimbraPurchaser, public std::enable_shared_from_this<NimbraUser> {
public:
    NimbraUser(LoginResult loginResult, std::shared_ptr<const NimbraContext> context);

    const std::string& AccessToken() const override { return _loginResult.AccessToken; }
    const std::string& TavrinPassJWT() const override { return _loginResult.TavrinPassJWT; }
    const std::string& InGameJWT() const override { return _loginResult.InGameJWT; }
    NimbraParams GetParams() const override { return _context->GetParams(); }

    Tessel::MonadPtr<SessionResult> Session() override;
    Tessel::MonadPtr<GetFollowersResult> GetFollowers() override;
    Tessel::MonadPtr<GetFollowingResult> GetFollowing() override;
    Tessel::MonadPtr<FollowResult> Follow(std::string socialId) override;
    Tessel::MonadPtr<FollowResult> Unfollow(std::string socialId) override;
    Tessel::MonadPtr<GetInfoResult> GetPlayerInfo() override;
    Tessel::MonadPtr<ModifySidResult> ModifySocialId(std::string socialId, bool debug) override;
    Tessel::MonadPtr<Tessel::None> ChangePassword(std::string authCode, std::string oldPassword,
                                                  std::string newPassword) override;
    Tessel::MonadPtr<LoginResult> GuestEmailTransfer(std::string serviceToken) override;
    Tessel::MonadPtr<LoginResult> GuestFacebookTransfer(std::string serviceToken) override;
    Tessel::MonadPtr<LoginResult> GuestTwitterTransfer(std::string serviceToken) override;
    Tessel::MonadPtr<Tessel::None> BindFacebookAccount(std::string serviceToken) override;
    Tessel::MonadPtr<Tessel::None> BindTwitterAccount(std::string serviceToken) override;
    Tessel::MonadPtr<SearchResult> SearchPlayers(std::string_view socialId) override;
    Tessel::MonadPtr<std::optional<std::string>> QuerySocialId(std::string_view inGameId) override;
    INimbraPurchaser& Purchaser() override { return *this; }

    Tessel::MonadPtr<Balances> Inventory() override;
    Tessel::MonadPtr<PurchaseResult> Purchase(std::string product, std::string transactionId, std::string receipt,
                                              std::string signature) override;
    // The same for a phone of the other kind, whose store tells transactions by their ids and signs nothing.
    Tessel::MonadPtr<PurchaseResult> ApplePurchase(std::string product, std::string transactionId, std::string receipt);
    Tessel::MonadPtr<Balances> Subscribe(std::string currency, int quantity) override;
    Tessel::MonadPtr<std::optional<SubscribeResult>> Subscription() override;
    Tessel::MonadPtr<Balances> Acquire(std::string product, int quantity) override;
    Tessel::MonadPtr<Balances> Consume(std::string currency, int quantity) override;
    Tessel::MonadPtr<Balances> Exchange(std::string currency, std::string product, int quantity) override;
    Tessel::MonadPtr<Balances> Unlock(std::string currency, std::string product) override;
    Tessel::MonadPtr<Balances> BatchUnlock(std::string currency, const std::vector<std::string>& products) override;

private:
    // The token travels in the query, in a field or in a header, as each call wants it.
    std::string WithToken(std::string path, std::string_view key) const;
    template <class T>
    typename Net::Request<T>::Ptr Form(std::string_view path) const;
    template <class T>
    typename Net::Request<T>::Ptr SignedForm(std::string_view path) const;
    Tessel::MonadPtr<LoginResult> Transfer(std::string_view path, std::string serviceToken);
    Tessel::MonadPtr<Tessel::None> Bind(std::string_view path, std::string serviceToken) const;
    Tessel::MonadPtr<FollowResult> SetFollowing(std::string action, std::string socialId) const;
    Tessel::MonadPtr<SearchResult> Search(std::string_view key, std::string_view value) const;

    LoginResult _loginResult;
    std::shared_ptr<const NimbraContext> _context;
    std::shared_ptr<const Net::IResponseVerifier> _verifier;
};

}  // namespace Tavrin::Nimbra
