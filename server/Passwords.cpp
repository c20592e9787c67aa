#include "server/Passwords.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "engine/core/Error.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "net/nimbra/Rules.h"

namespace StandIn::Passwords {

namespace {

constexpr std::size_t kMostBytes = 1000;

std::string HashWith(std::string_view password, std::string_view salt) {
    std::string hash(32, '\0');
    if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                       salt.size(), 1 << 14, 8, 1, 64 << 20, reinterpret_cast<unsigned char*>(hash.data()),
                       hash.size()) != 1) {
        throw Engine::Exception("a password can't be hashed");
    }
    return std::string(salt) + "$" + Engine::ToHex(hash);
}

}  // namespace

bool IsAllowed(std::string_view password) {
    return password.size() <= kMostBytes && Tavrin::Nimbra::IsNewPassword(password);
}

std::string Hash(std::string_view password) { return HashWith(password, Engine::ToHex(Engine::RandomBytes(16))); }

bool Fits(std::string_view password, std::string_view hash) {
    if (password.size() > kMostBytes) return false;
    const std::string tried = HashWith(password, hash.substr(0, hash.find('$')));
    return tried.size() == hash.size() && CRYPTO_memcmp(tried.data(), hash.data(), hash.size()) == 0;
}

}  // namespace StandIn::Passwords
