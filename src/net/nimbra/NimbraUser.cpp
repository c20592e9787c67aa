#include "net/nimbra/NimbraUser.h"

namespace Tavrin::Nimbra {
namespace {

constexpr const char *kHeader = "Access-Token", *kField = "access_token";
// What the query for the inventory calls the token. The service knows no other spelling.
constexpr std::string_view kInventoryKey = "assess_token";

struct FollowParams {
    std::string Action, SocialId;

    void Fields(Engine::FieldVisitor& v) {
        v("Action", Action);
        v("SocialId", SocialId);
    }
};

struct ModifySocialIdParams {
    std::string SocialId;
    bool Result;  // whether the caller only tries

    void Fields(Engine::FieldVisitor& v) {
        v("SocialId", SocialId);
        v("Result", Result);
    }
};

}  // namespace

using Tessel::MonadPtr;
using Tessel::None;

NimbraUser::NimbraUser(LoginResult loginResult, std::shared_ptr<const NimbraContext> context)
    : _loginResult(std::move(loginResult)),
      _context(std::move(context)),
      _verifier(std::make_shared<Net::HMACResponseVerifier>(_context->Nonce())) {}

std::string NimbraUser::WithToken(std::string path, std::string_view key) const {
    return path.append("?").append(key).append("=") + Net::Uri::Encode(AccessToken());
}

template <class T>
typename Net::Request<T>::Ptr NimbraUser::Form(std::string_view path) const {
    return _context->Post<T>(path)->AddField(kField, AccessToken());
}

template <class T>
typename Net::Request<T>::Ptr NimbraUser::SignedForm(std::string_view path) const {
    return Form<T>(path)->WithResponseVerifier(_verifier);
}

// ---- The account ---------------------------------------------------------------------------------------------------

MonadPtr<SessionResult> NimbraUser::Session() {
    return _context->Get<SessionResult>(WithToken("/service/session", kField));
}

MonadPtr<GetInfoResult> NimbraUser::GetPlayerInfo() {
    return _context->Get<GetInfoResult>(WithToken("/player/info", kField))->Map(NotWithout<&GetInfoResult::Sid>);
}

MonadPtr<ModifySidResult> NimbraUser::ModifySocialId(std::string socialId, bool debug) {
    return _context->PostJSON<ModifySidResult>("/player/sid", ModifySocialIdParams{std::move(socialId), debug})
        ->AddHeader(kHeader, AccessToken())
        ->Map(NotWithout<&ModifySidResult::Sid>);
}

MonadPtr<None> NimbraUser::ChangePassword(std::string authCode, std::string oldPassword, std::string newPassword) {
    return _context->Post<None>("/service/email/secret")
        ->AddField("auth_code", std::move(authCode))
        ->AddField("old_password", std::move(oldPassword))
        ->AddField("new_password", std::move(newPassword));
}

MonadPtr<LoginResult> NimbraUser::Transfer(std::string_view path, std::string serviceToken) {
    return Form<LoginResult>(path)
        ->AddField("service_token", std::move(serviceToken))
        ->Map(NotWithout<&LoginResult::AccessToken>)
        ->Map([self = shared_from_this()](const LoginResult& result) { return self->_loginResult = result; });
}

MonadPtr<LoginResult> NimbraUser::GuestEmailTransfer(std::string serviceToken) {
    return Transfer("/service/email/transfer", std::move(serviceToken));
}
MonadPtr<LoginResult> NimbraUser::GuestFacebookTransfer(std::string serviceToken) {
    return Transfer("/service/facebook/transfer", std::move(serviceToken));
}
MonadPtr<LoginResult> NimbraUser::GuestTwitterTransfer(std::string serviceToken) {
    return Transfer("/service/twitter/transfer", std::move(serviceToken));
}

MonadPtr<None> NimbraUser::Bind(std::string_view path, std::string serviceToken) const {
    return _context->Post<None>(path)
        ->AddHeader(kHeader, AccessToken())
        ->AddField("service_token", std::move(serviceToken));
}

MonadPtr<None> NimbraUser::BindFacebookAccount(std::string serviceToken) {
    return Bind("/service/facebook/bind", std::move(serviceToken));
}
MonadPtr<None> NimbraUser::BindTwitterAccount(std::string serviceToken) {
    return Bind("/service/twitter/bind", std::move(serviceToken));
}

// ---- Other players -------------------------------------------------------------------------------------------------

MonadPtr<SearchResult> NimbraUser::Search(std::string_view key, std::string_view value) const {
    return _context->Get<SearchResult>("/search/players?" + std::string(key) + "=" + Net::Uri::Encode(value))
        ->AddHeader(kHeader, AccessToken());
}

MonadPtr<SearchResult> NimbraUser::SearchPlayers(std::string_view socialId) { return Search("sid", socialId); }

MonadPtr<std::optional<std::string>> NimbraUser::QuerySocialId(std::string_view inGameId) {
    return Search("in_game_id", inGameId)->Map([](const SearchResult& found) {
        return found.Results.empty() ? std::nullopt : std::optional(found.Results.front().SocialId);
    });
}

MonadPtr<GetFollowersResult> NimbraUser::GetFollowers() {
    return _context->Get<GetFollowersResult>("/player/followers")->AddHeader(kHeader, AccessToken());
}
MonadPtr<GetFollowingResult> NimbraUser::GetFollowing() {
    return _context->Get<GetFollowingResult>("/player/following")->AddHeader(kHeader, AccessToken());
}

MonadPtr<FollowResult> NimbraUser::SetFollowing(std::string action, std::string socialId) const {
    return _context->PostJSON<FollowResult>("/player/following", FollowParams{std::move(action), std::move(socialId)})
        ->AddHeader(kHeader, AccessToken());
}
MonadPtr<FollowResult> NimbraUser::Follow(std::string socialId) { return SetFollowing("follow", std::move(socialId)); }
MonadPtr<FollowResult> NimbraUser::Unfollow(std::string socialId) {
    return SetFollowing("unfollow", std::move(socialId));
}

// ---- Purchases -----------------------------------------------------------------------------------------------------

MonadPtr<Balances> NimbraUser::Inventory() {
    return _context->Get<Balances>(WithToken("/inventory", kInventoryKey))->WithResponseVerifier(_verifier);
}

MonadPtr<PurchaseResult> NimbraUser::Purchase(std::string product, std::string /*transactionId*/, std::string receipt,
                                              std::string signature) {
    return SignedForm<PurchaseResult>("/purchase")
        ->AddField("store", "google")
        ->AddField("product", std::move(product))
        ->AddField("receipt", std::move(receipt))
        ->AddField("signature", std::move(signature));
}

MonadPtr<PurchaseResult> NimbraUser::ApplePurchase(std::string product, std::string transactionId,
                                                   std::string receipt) {
    return SignedForm<PurchaseResult>("/purchase")
        ->AddField("store", "apple")
        ->AddField("transaction_id", std::move(transactionId))
        ->AddField("product", std::move(product))
        ->AddField("receipt", std::move(receipt));
}

MonadPtr<std::optional<SubscribeResult>> NimbraUser::Subscription() {
    return _context->Get<std::optional<SubscribeResult>>("/subscription", SubscribeResult::Parse)
        ->AddField(kField, AccessToken());
}

MonadPtr<Balances> NimbraUser::Subscribe(std::string currency, int quantity) {
    return SignedForm<Balances>("/subscribe")
        ->AddField("currency", std::move(currency))
        ->AddField("quantity", std::to_string(quantity));
}
MonadPtr<Balances> NimbraUser::Acquire(std::string product, int quantity) {
    return SignedForm<Balances>("/acquire")
        ->AddField("product", std::move(product))
        ->AddField("quantity", std::to_string(quantity));
}
MonadPtr<Balances> NimbraUser::Consume(std::string currency, int quantity) {
    return SignedForm<Balances>("/consume")
        ->AddField("currency", std::move(currency))
        ->AddField("quantity", std::to_string(quantity));
}
MonadPtr<Balances> NimbraUser::Exchange(std::string currency, std::string product, int quantity) {
    return SignedForm<Balances>("/exchange")
        ->AddField("currency", std::move(currency))
        ->AddField("product", std::move(product))
        ->AddField("quantity", std::to_string(quantity));
}
MonadPtr<Balances> NimbraUser::Unlock(std::string currency, std::string product) {
    return SignedForm<Balances>("/unlock")
        ->AddField("currency", std::move(currency))
        ->AddField("product", std::move(product));
}
MonadPtr<Balances> NimbraUser::BatchUnlock(std::string currency, const std::vector<std::string>& products) {
    return SignedForm<Balances>("/batch_unlock")
        ->AddField("currency", std::move(currency))
        ->AddField("product_list", Net::Parser::WriteJSON(products));
}

}  // namespace Tavrin::Nimbra
