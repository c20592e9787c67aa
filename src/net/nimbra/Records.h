#pragma once

// What the account service answers. Names fit in any letter case.

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/data/Fields.h"

namespace Tavrin::Nimbra {

// ---- Logging in ----------------------------------------------------------------------------------------------------

// What a login may be asked for with.
struct AuthResult {
    std::string AuthCode;

    void Fields(Engine::FieldVisitor& v) { v("AuthCode", AuthCode); }
};
using GuestRegisterResult = AuthResult;

struct LoginResult {
    std::string AccessToken;
    std::string TavrinPassJWT;
    std::string InGameJWT;

    void Fields(Engine::FieldVisitor& v) {
        v("AccessToken", AccessToken);
        v("TavrinPassJWT", TavrinPassJWT);
        v("InGameJWT", InGameJWT);
    }
};

struct SessionResult {
    std::string ID;
    std::string SocialID;
    double Expires = 0;
    bool Sandbox = false;

    void Fields(Engine::FieldVisitor& v) {
        v("ID", ID);
        v("SocialID", SocialID);
        v("Expires", Expires);
        v("Sandbox", Sandbox);
    }
};

// ---- The account ---------------------------------------------------------------------------------------------------

struct EmailCredential {
    std::string Email;
    std::string Gravatar;
    std::string PasswordLastChangeTime;

    void Fields(Engine::FieldVisitor& v) {
        v("Email", Email);
        v("Gravatar", Gravatar);
        v("PasswordLastChangeTime", PasswordLastChangeTime);
    }
};

struct TwitterCredential {
    std::string Twitter_id;
    std::string Twitter_screen_name;
    std::string Twitter_name;

    void Fields(Engine::FieldVisitor& v) {
        v("Twitter_id", Twitter_id);
        v("Twitter_screen_name", Twitter_screen_name);
        v("Twitter_name", Twitter_name);
    }
};

struct FacebookCredential {
    std::string Facebook_id;
    std::string Faccebook_name;  // spelled as the service does

    void Fields(Engine::FieldVisitor& v) {
        v("Facebook_id", Facebook_id);
        v("Faccebook_name", Faccebook_name);
    }
};

// The ways in which an account may be logged in to; a guest's has none.
struct Credentials {
    std::optional<EmailCredential> Email;
    std::optional<TwitterCredential> Twitter;
    std::optional<FacebookCredential> Facebook;

    void Fields(Engine::FieldVisitor& v) {
        v("Email", Email);
        v("Twitter", Twitter);
        v("Facebook", Facebook);
    }
};

struct Game {
    std::string Login_time;
    std::string Game_type;

    void Fields(Engine::FieldVisitor& v) {
        v("Login_time", Login_time);
        v("Game_type", Game_type);
    }
};

struct GetInfoResult {
    Nimbra::Credentials Credentials;
    std::vector<Game> Games;
    std::string Oid;
    std::string Sid;
    bool SidEnable = false;

    void Fields(Engine::FieldVisitor& v) {
        v("Credentials", Credentials);
        v("Games", Games);
        v("Oid", Oid);
        v("Sid", Sid);
        v("SidEnable", SidEnable);
    }
};

struct ModifySidResult {
    std::string Sid;

    void Fields(Engine::FieldVisitor& v) { v("Sid", Sid); }
};

// ---- Other players -------------------------------------------------------------------------------------------------

struct Contact {
    std::string Id;
    std::string InGameId;
    std::string SocialId;
    std::string FacebookId;
    std::string TwitterId;
    std::string TwitterScreenName;
    std::string Gravatar;

    void Fields(Engine::FieldVisitor& v) {
        v("Id", Id);
        v("InGameId", InGameId);
        v("SocialId", SocialId);
        v("FacebookId", FacebookId);
        v("TwitterId", TwitterId);
        v("TwitterScreenName", TwitterScreenName);
        v("Gravatar", Gravatar);
    }
};

struct SearchResult {
    std::vector<Contact> Results;

    void Fields(Engine::FieldVisitor& v) { v("Results", Results); }
};

struct GetFollowingResult {
    std::vector<Contact> Following;

    void Fields(Engine::FieldVisitor& v) { v("Following", Following); }
};

struct GetFollowersResult {
    std::vector<Contact> Followers;

    void Fields(Engine::FieldVisitor& v) { v("Followers", Followers); }
};

struct FollowResult {
    std::string Status;

    void Fields(Engine::FieldVisitor& v) { v("Status", Status); }
};

// ---- Products ------------------------------------------------------------------------------------------------------

struct Package {
    std::string Id;
    std::int64_t StartTime = 0;
    std::int64_t EndTime = 0;
    int Quantity = 0;
    int Limit = 0;
    std::string Metadata;

    void Fields(Engine::FieldVisitor& v) {
        v("Id", Id);
        v("StartTime", StartTime);
        v("EndTime", EndTime);
        v("Quantity", Quantity);
        v("Limit", Limit);
        v("Metadata", Metadata);
    }
};

struct PackageResult {
    std::string Title;
    std::vector<Package> Packages;

    void Fields(Engine::FieldVisitor& v) {
        v("Title", Title);
        v("Packages", Packages);
    }
};

// How much the player has of each currency.
using Balances = std::map<std::string, int, std::less<>>;

struct PurchaseTransaction {
    std::string id;
    std::string in_game_id;
    std::string product;
    std::string package;
    int quantity = 0;
    std::int64_t timestamp = 0;
    std::string player;

    void Fields(Engine::FieldVisitor& v) {
        v("id", id);
        v("in_game_id", in_game_id);
        v("product", product);
        v("package", package);
        v("quantity", quantity);
        v("timestamp", timestamp);
        v("player", player);
    }
};

struct PurchaseResult {
    Balances Inventory;
    PurchaseTransaction Transaction;
    std::string TransactionSignature;  // by which the game server knows a real purchase

    void Fields(Engine::FieldVisitor& v) {
        v("Inventory", Inventory);
        v("Transaction", Transaction);
        v("TransactionSignature", TransactionSignature);
    }
};

struct SubscribeResult {
    bool expired = false;
    Engine::Ticks dateTime = 0;
    float remainingDays = 0;
    float remainingSeconds = 0;

    // None without a subscription. Throws when the answer can't be read.
    static std::optional<SubscribeResult> Parse(std::string_view body);
};

}  // namespace Tavrin::Nimbra
