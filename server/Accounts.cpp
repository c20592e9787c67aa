#include "server/Accounts.h"

#include <algorithm>
#include <charconv>

#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/io/Files.h"
#include "engine/text/Dates.h"
#include "net/nimbra/Rules.h"
#include "server/Passwords.h"

namespace StandIn {
namespace {

using namespace Engine;
using namespace Tavrin::Nimbra;

std::string RandomText() { return ToHex(RandomBytes(16)); }

template <class T>
Answer Ok(const T& record) {
    return {WriteJson(record)};
}
const Answer kDone{"{}"};

// The client's nonce, which comes as hexadecimal digits.
std::string FromHex(const std::string& text) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < text.size(); i += 2) {
        int byte = 0;
        if (std::from_chars(&text[i], &text[i] + 2, byte, 16).ptr != &text[i] + 2) throw Refusal("INVALID_ARGUMENT");
        bytes += static_cast<char>(byte);
    }
    return bytes;
}

// What a client says of itself when it logs in, under the service's key.
struct LoginParameters {
    std::string Platform, Version, Nonce;
    void Fields(FieldVisitor& v) {
        v("Platform", Platform);
        v("Version", Version);
        v("Nonce", Nonce);
    }
};

}  // namespace

std::string Accounts::HashOf(std::string_view secret) { return ToHex(HmacSha256("code", secret)); }

std::string Accounts::Spelled(std::string address) {
    std::ranges::transform(address, address.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    return address;
}

std::int64_t Accounts::Seconds() const { return ToUnixSeconds(_clock.UtcNow()); }

std::int64_t Accounts::AccountOf(const std::string& accessToken) const {
    const auto rows = _database.Transaction(
        [&] { return _database.Run("SELECT account FROM tokens WHERE hash = ?", {HashOf(accessToken)}); });
    if (rows.empty()) throw Refusal("SESSION_EXPIRED", "this token opens nothing", 401);
    return std::stoll(rows[0][0]);
}

std::string Accounts::Sign(const PurchaseTransaction& transaction) const {
    return ToHex(HmacSha256(_keys.Own(), "transaction " + WriteJson(transaction)));
}

// ---- Ways in -------------------------------------------------------------------------------------------------------

Accounts::Credential Accounts::Named(const Kind& kind, const std::string& name) {
    _database.Run("INSERT INTO credentials (kind, name) VALUES (?, ?) ON CONFLICT DO NOTHING", {kind, name});
    const auto row =
        _database.Run("SELECT id, ifnull(account, 0) FROM credentials WHERE kind = ? AND name = ?", {kind, name})[0];
    return {std::stoll(row[0]), std::stoll(row[1])};
}

Accounts::Credential Accounts::CredentialOf(const Kind& kind, const std::string& serviceToken) {
    // Other services' tokens are taken as the names that people have there.
    if (kind == "facebook" || kind == "twitter") {
        if (serviceToken.empty()) throw Refusal("AUTHENTICATION_FAILED");
        return Named(kind, HashOf(serviceToken));
    }
    const auto rows = _database.Run(R"(
        SELECT credentials.id, ifnull(account, 0) FROM credentials JOIN codes ON credential = credentials.id
        WHERE hash = ? AND kind = ?)",
                                    {HashOf(serviceToken), kind});
    if (!rows.empty()) return {std::stoll(rows[0][0]), std::stoll(rows[0][1])};

    const bool isName = !serviceToken.empty() &&
                        serviceToken.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789") == std::string::npos;
    if (kind == "guest" && isName && Files::Exists(_preparedPlayers + "/" + serviceToken + ".json")) {
        return Named("prepared", serviceToken);
    }
    // A guest has no address and no password that he could look at again.
    if (kind == "guest") throw Refusal("AUTHCODE_EXPIRED");
    throw Refusal("AUTHENTICATION_FAILED", "auth_code expired");
}

void Accounts::Bind(const Kind& kind, const Credential& credential, std::int64_t account) {
    if (credential.account == account) return;
    if (credential.account != 0) throw Refusal("RECORD_COLLISION", "it opens another account already");
    if (kind != "guest" &&
        !_database.Run("SELECT id FROM credentials WHERE account = ? AND kind = ?", {account, kind}).empty()) {
        throw Refusal("INVALID_BINDING", "the account has another one already");
    }
    _database.Run("UPDATE credentials SET account = ? WHERE id = ?", {account, credential.id});
}

std::string Accounts::NewCode(std::int64_t credential) {
    std::string code = RandomText();
    _database.Run("INSERT INTO codes VALUES (?, ?)", {HashOf(code), credential});
    return code;
}

LoginResult Accounts::LogIn(std::int64_t account, const std::string& nonce, const std::string& code) {
    const std::string token = RandomText();
    _database.Run("INSERT INTO tokens VALUES (?, ?, ?, ?, ?)", {HashOf(token), account, nonce, Seconds(), code});

    // For services that know nothing but the service's key.
    const std::string claims = ToBase64Url(R"({"alg":"HS256","typ":"JWT"})") + "." +
                               ToBase64Url(Json(Json::Object{{"UID", std::to_string(account)}}).ToText());
    const std::string jwt = claims + "." + ToBase64Url(HmacSha256(_keys.Own(), claims));
    return {token, jwt, jwt};
}

LoginResult Accounts::LogInBy(const Kind& kind, const std::string& serviceToken, const std::string& nonce) {
    Credential credential = CredentialOf(kind, serviceToken);
    if (credential.account == 0) {
        _database.Run("INSERT INTO accounts (sid) VALUES (?)", {"Guest#" + RandomText().substr(0, 8)});
        const std::int64_t account = std::stoll(_database.Run("SELECT last_insert_rowid()")[0][0]);
        Bind(kind, credential, account);
        credential.account = account;
    }
    return LogIn(credential.account, nonce, HashOf(serviceToken));
}

LoginResult Accounts::LogInAgain(const std::string& accessToken) {
    const std::int64_t account = AccountOf(accessToken);
    const auto known = _database.Run("SELECT nonce, code FROM tokens WHERE hash = ?", {HashOf(accessToken)})[0];
    return LogIn(account, known[0], known[1]);
}

std::string Accounts::TokenFor(const std::string& accessToken) {
    return _database.Transaction([&] { return LogInAgain(accessToken).AccessToken; });
}

void Accounts::EndLogins(std::int64_t credential, const std::string& kept) {
    _database.Run("DELETE FROM tokens WHERE code != ?2 AND account = (SELECT account FROM credentials WHERE id = ?1)",
                  {credential, HashOf(kept)});
    _database.Run(R"(
        DELETE FROM codes WHERE hash != ?2 AND (credential = ?1 OR credential IN (
            SELECT id FROM credentials WHERE account = (SELECT account FROM credentials WHERE id = ?1))))",
                  {credential, HashOf(kept)});
}

void Accounts::SetPassword(const std::string& address, const std::string& hash) {
    const std::int64_t id = Named("email", address).id;
    _database.Run("UPDATE credentials SET secret = ? WHERE id = ?", {hash, id});
    EndLogins(id, "");
}

void Accounts::AddLoginsTo(Routes& routes) {
    routes.Post("/service/oid/register", [this](const Call&) {
        return _database.Transaction([&] { return Ok(AuthResult{NewCode(Named("guest", RandomText()).id)}); });
    });
    routes.Post("/service/email/authenticate", [this](const Call& call) {
        const auto rows = _database.Transaction([&] {
            return _database.Run("SELECT id, secret FROM credentials WHERE kind = 'email' AND name = ?",
                                 {Spelled(call.Field("account"))});
        });
        if (!Passwords::Fits(call.Field("secret"), rows.empty() ? "" : rows[0][1])) {
            throw Refusal("AUTHENTICATION_FAILED");
        }
        return _database.Transaction([&] { return Ok(AuthResult{NewCode(std::stoll(rows[0][0]))}); });
    });
    // Only who changes it stays in: whoever had learned the old password is out.
    routes.Post("/service/email/secret", [this](const Call& call) {
        const std::string code = call.Field("auth_code"), secret = call.Field("new_password");
        if (!Passwords::IsAllowed(secret)) throw Refusal("INVALID_PASSWORD");
        const std::string hash = Passwords::Hash(secret);
        return _database.Transaction([&] {
            const std::int64_t id = CredentialOf("email", code).id;
            const std::string known = _database.Run("SELECT secret FROM credentials WHERE id = ?", {id})[0][0];
            if (!Passwords::Fits(call.Field("old_password"), known)) throw Refusal("AUTHENTICATION_FAILED");
            _database.Run("UPDATE credentials SET secret = ? WHERE id = ?", {hash, id});
            EndLogins(id, code);
            return kDone;
        });
    });

    struct Way {
        const char *path, *kind;
    };
    for (const Way way : {Way{"oid", "guest"}, {"email", "email"}, {"facebook", "facebook"}, {"twitter", "twitter"}}) {
        const std::string path = std::string("/service/") + way.path, kind = way.kind;
        routes.Post(path + "/login", [this, kind](const Call& call) {
            const auto said = [&] {
                try {
                    return ReadJson<LoginParameters>(_keys.Decrypt(call.Field("params")));
                } catch (const Exception& fault) {
                    throw Refusal("INVALID_ARGUMENT", fault.what());
                }
            }();
            return _database.Transaction([&] { return Ok(LogInBy(kind, call.Field("service_token"), said.Nonce)); });
        });
        if (kind == "guest") continue;

        // Gives an account another way in, and answers like a new login of the same client.
        routes.Post(path + "/transfer", [this, kind](const Call& call) {
            return _database.Transaction([&] {
                const std::string token = call.Field("access_token"), code = call.Field("service_token");
                Bind(kind, CredentialOf(kind, code), AccountOf(token));
                // The client keeps the new code alone, and may go on using its older tokens.
                _database.Run("UPDATE tokens SET code = ?2 WHERE code = (SELECT code FROM tokens WHERE hash = ?1)",
                              {HashOf(token), HashOf(code)});
                return Ok(LogInAgain(token));
            });
        });
        routes.Post(path + "/bind", [this, kind](const Call& call) {
            return _database.Transaction([&] {
                Bind(kind, CredentialOf(kind, call.Field("service_token")), AccountOf(call.Header("Access-Token")));
                return kDone;
            });
        });
    }
}

// ---- People --------------------------------------------------------------------------------------------------------

void Accounts::AddPeopleTo(Routes& routes) {
    routes.Get("/service/session", [this](const Call& call) {
        return _database.Transaction([&] {
            const std::int64_t account = AccountOf(call.Field("access_token"));
            const std::string sid = _database.Run("SELECT sid FROM accounts WHERE id = ?", {account})[0][0];
            return Ok(SessionResult{std::to_string(account), sid, static_cast<double>(Seconds() + 30 * 86400), true});
        });
    });
    routes.Get("/player/info", [this](const Call& call) {
        return _database.Transaction([&] {
            const std::int64_t account = AccountOf(call.Field("access_token"));
            GetInfoResult info;
            for (const auto& row : _database.Run("SELECT kind, name FROM credentials WHERE account = ?", {account})) {
                if (row[0] == "email") info.Credentials.Email.emplace().Email = row[1];
                if (row[0] == "facebook") info.Credentials.Facebook.emplace().Facebook_id = row[1];
                if (row[0] == "twitter") info.Credentials.Twitter.emplace().Twitter_id = row[1];
            }
            info.Oid = std::to_string(account);
            const auto own = _database.Run("SELECT sid, named FROM accounts WHERE id = ?", {account})[0];
            info.Sid = own[0];
            info.SidEnable = own[1] == "0";
            return Ok(info);
        });
    });
    struct SocialWish {
        std::string Action, SocialId;
        void Fields(FieldVisitor& v) {
            v("Action", Action);
            v("SocialId", SocialId);
        }
    };
    // A name is chosen once. It gets a number, so that everybody may have the one that he wants.
    routes.Post("/player/sid", [this](const Call& call) {
        const std::string name = call.Body<SocialWish>().SocialId;
        if (!IsSocialName(name)) throw Refusal("INVALID_SOCIALID");
        return _database.Transaction([&] {
            const std::int64_t account = AccountOf(call.Header("Access-Token"));
            const auto own = _database.Run("SELECT sid, named FROM accounts WHERE id = ?", {account})[0];
            if (own[1] != "0") {
                if (own[0].starts_with(name + "#")) return Ok(ModifySidResult{own[0]});  // asked once more
                throw Refusal("INVALID_SOCIALID", "it was chosen already");
            }
            const std::string sid = name + "#" + RandomText().substr(0, 6);
            _database.Run("UPDATE accounts SET sid = ?, named = 1 WHERE id = ?", {sid, account});
            return Ok(ModifySidResult{sid});
        });
    });

    const auto contacts = [this](const std::string& condition, const Database::Value& value) {
        const std::string people =
            "SELECT accounts.id, oid, sid FROM accounts LEFT JOIN players ON players.account = accounts.id ";
        std::vector<Contact> found;
        for (const auto& row : _database.Run((people + condition).c_str(), {value})) {
            found.push_back({.Id = row[0], .InGameId = row[1], .SocialId = row[2]});
        }
        return found;
    };
    routes.Get("/search/players", [this, contacts](const Call& call) {
        return _database.Transaction([&] {
            AccountOf(call.Header("Access-Token"));
            const std::string sid = call.Field("sid"), oid = call.Field("in_game_id");
            SearchResult result{sid.empty() ? contacts("WHERE oid = ?", oid) : contacts("WHERE sid = ?", sid)};
            // Written people have no account, but their profile shows an id like everybody's.
            if (sid.empty() && result.Results.empty()) {
                const char* const written =
                    "SELECT 'Guest#' || lower(hex(substr(oid, 1, 4))) FROM players WHERE oid = ? AND account IS NULL";
                for (const auto& row : _database.Run(written, {oid})) {
                    result.Results.push_back({.Id = "", .InGameId = oid, .SocialId = row[0]});
                }
            }
            return Ok(result);
        });
    });
    routes.Get("/player/following", [this, contacts](const Call& call) {
        return _database.Transaction([&] {
            return Ok(GetFollowingResult{contacts("JOIN following ON followed = accounts.id WHERE follower = ?",
                                                  AccountOf(call.Header("Access-Token")))});
        });
    });
    routes.Get("/player/followers", [this, contacts](const Call& call) {
        return _database.Transaction([&] {
            return Ok(GetFollowersResult{contacts("JOIN following ON follower = accounts.id WHERE followed = ?",
                                                  AccountOf(call.Header("Access-Token")))});
        });
    });
    routes.Post("/player/following", [this](const Call& call) {
        const auto wish = call.Body<SocialWish>();
        return _database.Transaction([&] {
            const std::int64_t account = AccountOf(call.Header("Access-Token"));
            const auto rows = _database.Run("SELECT id FROM accounts WHERE sid = ?", {wish.SocialId});
            if (rows.empty()) throw Refusal("INVALID_SOCIALID");
            _database.Run(wish.Action == "follow" ? "INSERT OR IGNORE INTO following VALUES (?, ?)"
                                                  : "DELETE FROM following WHERE follower = ? AND followed = ?",
                          {account, std::stoll(rows[0][0])});
            return Ok(FollowResult{"ok"});
        });
    });
}

// ---- Purchases -----------------------------------------------------------------------------------------------------

Answer Accounts::SignedFor(const std::string& token, Answer answer) const {
    const std::string nonce = _database.Run("SELECT nonce FROM tokens WHERE hash = ?", {HashOf(token)})[0][0];
    answer.headers.emplace_back("TV-Content-HMAC", "sha1=" + ToHex(HmacSha1(FromHex(nonce), answer.body)));
    return answer;
}

void Accounts::AddPurchasesTo(Routes& routes) {
    const auto inventory = [this](std::int64_t account) {
        Balances all;
        for (const auto& row : _database.Run("SELECT currency, amount FROM balances WHERE account = ?", {account})) {
            all[row[0]] = static_cast<int>(std::min(std::stoll(row[1]), 2'000'000'000LL));
        }
        return all;
    };
    const auto change = [this](std::int64_t account, const std::string& currency, std::int64_t by) {
        const auto row = _database.Run(R"(
            INSERT INTO balances VALUES (?1, ?2, ?3)
            ON CONFLICT DO UPDATE SET amount = amount + ?3 RETURNING amount)",
                                       {account, currency, by})[0];
        if (std::stoll(row[0]) < 0) throw Refusal("INSUFFICIENT_CURRENCY");
    };
    // What a trade takes from an account is written as what it gives, below 0.
    using Trade = std::function<void(const Call&, std::function<void(const std::string& currency, std::int64_t by)>)>;
    const auto trade = [=, this, &routes](const char* path, Trade what) {
        routes.Post(path, [=, this](const Call& call) {
            return _database.Transaction([&] {
                const std::string token = call.Field("access_token");
                const std::int64_t account = AccountOf(token);
                what(call, [&](const std::string& currency, std::int64_t by) { change(account, currency, by); });
                return SignedFor(token, Ok(inventory(account)));
            });
        });
    };
    const auto quantity = [](const Call& call) {
        const std::string text = call.Field("quantity");
        if (text.empty() || text.size() > 9 || text.find_first_not_of("0123456789") != std::string::npos) {
            throw Refusal("INVALID_ARGUMENT", "quantity");
        }
        return std::stoll(text);
    };

    routes.Get("/inventory", [=, this](const Call& call) {
        return _database.Transaction([&] {
            const std::string token = call.Field("assess_token");  // so it is sent
            return SignedFor(token, Ok(inventory(AccountOf(token))));
        });
    });
    trade("/acquire", [=](const Call& call, auto give) { give(call.Field("product"), quantity(call)); });
    trade("/consume", [=](const Call& call, auto give) { give(call.Field("currency"), -quantity(call)); });
    trade("/subscribe", [=](const Call& call, auto give) { give(call.Field("currency"), -quantity(call)); });
    trade("/exchange", [=](const Call& call, auto give) {
        give(call.Field("currency"), -quantity(call));
        give(call.Field("product"), quantity(call));
    });
    trade("/unlock", [](const Call& call, auto give) {
        give(call.Field("currency"), -1);
        give(call.Field("product"), 1);
    });
    trade("/batch_unlock", [](const Call& call, auto give) {
        for (const std::string& product : ReadJson<std::vector<std::string>>(call.Field("product_list"))) {
            give(call.Field("currency"), -1);
            give(product, 1);
        }
    });
    // Its token lies in the body of a GET, which nobody reads: the connection can't go on behind it.
    routes.Get("/subscription",
               [](const Call&) { return Answer{"{}", "application/json", {{"Connection", "close"}}}; });

    // Only the publisher sells here. The same order is always the same transaction.
    routes.Post("/purchase", [=, this](const Call& call) {
        return _database.Transaction([&] {
            const std::int64_t account = AccountOf(call.Field("access_token"));
            if (call.Field("store") != "zento") throw Refusal("INVALID_RECEIPT", "from a store that isn't here");
            const PurchaseTransaction bought = _orders.Redeem(account, call.Field("receipt"), call.Field("product"));
            return Ok(PurchaseResult{inventory(account), bought, Sign(bought)});
        });
    });
}

void Accounts::AddTo(Routes& routes) {
    AddLoginsTo(routes);
    AddPeopleTo(routes);
    AddPurchasesTo(routes);
}

}  // namespace StandIn
