#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Clock.h"
#include "engine/core/FunctionRef.h"
#include "net/nimbra/Records.h"
#include "server/Database.h"
#include "server/Keys.h"
#include "server/Orders.h"
#include "server/Routes.h"

namespace StandIn {

// The account service: who somebody is, whatever he plays. An account may be reached in several ways, and each login
// gives a token of its own; all of them stay valid until the password changes.
class Accounts {
public:
    // Somebody who logs in with the name of a file in the folder of prepared players gets an account of that name.
    Accounts(Database& database, const Keys& keys, const Engine::WallClock& clock, Orders& orders,
             std::string preparedPlayers)
        : _database(database),
          _keys(keys),
          _clock(clock),
          _orders(orders),
          _preparedPlayers(std::move(preparedPlayers)) {}

    void AddTo(Routes& routes);

    // Another service's token for whoever has logged in here; the first one stays valid.
    std::string TokenFor(const std::string& accessToken);
    // Whom a token belongs to; refuses others.
    std::int64_t AccountOf(const std::string& accessToken) const;
    // By which the game server knows that something was paid for here.
    std::string Sign(const Tavrin::Nimbra::PurchaseTransaction& transaction) const;

    // Under which codes, tokens and keys are kept: they are long and random.
    static std::string HashOf(std::string_view secret);
    // As which an address is known, however somebody writes it.
    static std::string Spelled(std::string address);
    // Within a transaction, and with the password's hash. Whoever is in by the old one is out.
    void SetPassword(const std::string& address, const std::string& hash);

private:
    using Kind = std::string;  // "guest", "email", "facebook", "twitter" or "prepared"
    // A way into an account. It may have no account yet: its first login makes one.
    struct Credential {
        std::int64_t id;
        std::int64_t account;  // 0: none
    };

    std::int64_t Seconds() const;
    Credential CredentialOf(const Kind& kind, const std::string& serviceToken);
    Credential Named(const Kind& kind, const std::string& name);
    void Bind(const Kind& kind, const Credential& credential, std::int64_t account);
    // All codes that open the same account, and who is in by them, but for one code.
    void EndLogins(std::int64_t credential, const std::string& kept);
    std::string NewCode(std::int64_t credential);
    // The code's hash, by which he is in.
    Tavrin::Nimbra::LoginResult LogIn(std::int64_t account, const std::string& nonce, const std::string& code);
    // One more token for the client that has this one.
    Tavrin::Nimbra::LoginResult LogInAgain(const std::string& accessToken);
    Tavrin::Nimbra::LoginResult LogInBy(const Kind& kind, const std::string& serviceToken, const std::string& nonce);

    void AddLoginsTo(Routes& routes);
    void AddPeopleTo(Routes& routes);
    void AddPurchasesTo(Routes& routes);
    Answer SignedFor(const std::string& token, Answer answer) const;

    Database& _database;
    const Keys& _keys;
    const Engine::WallClock& _clock;
    Orders& _orders;
    std::string _preparedPlayers;
};

}  // namespace StandIn
