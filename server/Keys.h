#pragma once

#include <memory>
#include <string>
#include <string_view>

struct evp_pkey_st;

namespace StandIn {

// The keys of this machine's servers. They are made on the first run, and lie in files that only their owner can read:
// keys.json holds what a client has to know as well, account.pem what it mustn't.
class Keys {
public:
    explicit Keys(const std::string& folder);

    // Proves that the client which ends a quest is the one that was let in.
    const std::string& BattleRecord() const { return _battleRecord; }

    // By which the servers know what they have signed themselves. No client has it.
    const std::string& Own() const { return _own; }

    // The account service's: what a client needs to write to it, as the Base64 of its DER form ...
    std::string PublicKey() const;
    // ... and what the client has written. Throws when it was written for others.
    std::string Decrypt(std::string_view base64) const;

private:
    struct Free {
        void operator()(evp_pkey_st* key) const;
    };
    std::string _battleRecord, _own;
    std::unique_ptr<evp_pkey_st, Free> _account;
};

}  // namespace StandIn
