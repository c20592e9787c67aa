#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "net/http/KeyHolder.h"

namespace Tavrin::Crypto {

namespace CryptoHelper {

// Big-endian numbers.
struct RsaPublicKey {
    std::string Modulus, Exponent;
};

// The text under the service's public key, which is held as DER or as the Base64 of it. In Base64; throws when the key
// is none.
std::string EncryptByPublicKey(std::string_view plainText, const KeyHolder& keyHolder);

// An RSA key as certificates hold it; none for anything else.
std::optional<RsaPublicKey> DecodeX509PublicKey(std::string_view der);

}  // namespace CryptoHelper

// Encryption under a shared key. An empty argument throws with its name.
namespace AesHelpers {

std::string GenerateKey();
std::string GenerateIV();
std::string Encrypt(std::string_view data, std::string_view key, std::string_view iv);
std::string Decrypt(std::string_view encryptedData, std::string_view key, std::string_view iv);

}  // namespace AesHelpers
}  // namespace Tavrin::Crypto
