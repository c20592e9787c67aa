/*
 * Encrypts text under an RSA public key or a shared AES key, with the ciphers themselves left to
 * Engine. For RSA the held key is brought to DER, DecodeX509PublicKey() reads modulus and exponent
 * from it through a DerReader, and the result leaves as Base64. The reader remembers the first
 * mismatch, so its steps run without checks in between and are judged once at the end.
 */
#include "net/http/CryptoHelper.h"

#include "engine/core/Error.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"

namespace Tavrin::Crypto {
namespace {

constexpr char kInteger = 0x02, kBits = 0x03, kSequence = 0x30;
// The length is given because the text ends in a zero byte, which a plain C string would lose.
constexpr std::string_view kRsa("\x30\x0D\x06\x09\x2A\x86\x48\x86\xF7\x0D\x01\x01\x01\x05\x00", 15);

// Takes the parts of a DER document from its front. Once one doesn't fit, nothing does.
class DerReader {
public:
    explicit DerReader(std::string_view der) : _rest(der) {}

    bool Skip(std::string_view bytes) {
        _good = _good && _rest.starts_with(bytes);
        if (_good) _rest.remove_prefix(bytes.size());
        return _good;
    }
    // A tag with a length in one or two bytes of its own.
    std::size_t Long(char tag) {
        const char one[] = {tag, '\x81'}, two[] = {tag, '\x82'};
        if (_rest.starts_with(std::string_view(two, 2))) return Length(2, 2);
        _good = _good && _rest.starts_with(std::string_view(one, 2));
        return Length(2, 1);
    }
    std::size_t Short(char tag) {
        _good = _good && _rest.starts_with(tag);
        return Length(1, 1);
    }
    std::string Take(std::size_t count) {
        _good = _good && count <= _rest.size();
        if (!_good) return {};
        const std::string taken(_rest.substr(0, count));
        _rest.remove_prefix(count);
        return taken;
    }
    bool IsGood() const { return _good; }

private:
    std::size_t Length(std::size_t before, std::size_t digits) {
        Take(before);
        std::size_t length = 0;
        // The bytes 0x01 0x0A give 266. Without the cast a byte from 0x80 on would be negative
        // where char is signed and spoil the upper bits. After a mismatch Take() returns nothing
        // and the length is 0.
        for (const char digit : Take(digits)) length = length << 8 | static_cast<unsigned char>(digit);
        return length;
    }

    std::string_view _rest;
    bool _good = true;
};

void Require(std::string_view argument, const char* name) {
    if (argument.empty()) throw Engine::Exception(std::string(name) + " is empty");
}

}  // namespace

std::string CryptoHelper::EncryptByPublicKey(std::string_view plainText, const KeyHolder& keyHolder) {
    // Clears the decoded key on every way out, exceptions included.
    struct Wiped {
        std::string bytes;
        ~Wiped() { Engine::Wipe(bytes); }
    } decoded;
    const Key key = keyHolder.Fetch();
    // The first byte tells the two forms apart: DER starts with 0x30, and its Base64 with the
    // letter M, as the top six bits of 0x30 are 12.
    const bool isDer = key.Bytes().front() == kSequence;
    if (!isDer) decoded.bytes = Engine::FromBase64(key.Bytes());
    const auto rsa = DecodeX509PublicKey(isDer ? key.Bytes() : decoded.bytes);
    if (!rsa) throw Engine::Exception("the key is no RSA public key");
    return Engine::ToBase64(Engine::EncryptRsa(rsa->Modulus, rsa->Exponent, plainText));
}

std::optional<CryptoHelper::RsaPublicKey> CryptoHelper::DecodeX509PublicKey(std::string_view der) {
    DerReader reader(der);
    reader.Long(kSequence);
    reader.Skip(kRsa);
    reader.Long(kBits);
    reader.Skip(std::string_view("\0", 1));  // all bits of the last byte are used
    reader.Long(kSequence);
    RsaPublicKey key;
    key.Modulus = reader.Take(reader.Long(kInteger));
    // A 2048-bit modulus takes 257 bytes with this zero and 256 without.
    if (key.Modulus.starts_with('\0')) key.Modulus.erase(0, 1);  // it keeps the number positive
    key.Exponent = reader.Take(reader.Short(kInteger));
    if (!reader.IsGood() || key.Modulus.empty() || key.Exponent.empty()) return std::nullopt;
    return key;
}

// 32 bytes make an AES-256 key; the 16 bytes of the IV below are one AES block.
std::string AesHelpers::GenerateKey() { return Engine::RandomBytes(32); }
std::string AesHelpers::GenerateIV() { return Engine::RandomBytes(16); }

std::string AesHelpers::Encrypt(std::string_view data, std::string_view key, std::string_view iv) {
    Require(data, "data");
    Require(key, "Key");
    Require(iv, "IV");
    return Engine::EncryptAes(key, iv, data);
}

std::string AesHelpers::Decrypt(std::string_view encryptedData, std::string_view key, std::string_view iv) {
    Require(encryptedData, "cipherText");
    Require(key, "Key");
    Require(iv, "IV");
    return Engine::DecryptAes(key, iv, encryptedData);
}

}  // namespace Tavrin::Crypto
