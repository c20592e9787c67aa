#include "engine/crypto/Crypto.h"

#include <openssl/core_names.h>
#include <openssl/crypto.h>
#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/param_build.h>
#include <openssl/rand.h>
#include <openssl/rsa.h>

#include "engine/core/Error.h"

namespace Engine {
namespace {

constexpr std::size_t kKeySize = 32, kNonceSize = 12, kTagSize = 16;

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

// Throws unless a call of the library has succeeded.
void Check(bool succeeded, const char* what) {
    if (succeeded) return;
    char reason[256] = "";
    ERR_error_string_n(ERR_get_error(), reason, sizeof reason);
    ERR_clear_error();
    throw Exception(std::string(what) + " failed: " + reason);
}

template <auto Function>
struct Freeing {
    void operator()(auto* object) const { Function(object); }
};
template <class T, auto Function>
using Owned = std::unique_ptr<T, Freeing<Function>>;

std::string Hmac(const EVP_MD* hash, std::string_view key, std::string_view message) {
    std::string code(EVP_MAX_MD_SIZE, '\0');
    unsigned size = 0;
    Check(HMAC(hash, key.data(), static_cast<int>(key.size()), Bytes(message), message.size(), Bytes(code), &size),
          "a signature");
    code.resize(size);
    return code;
}

// One run of a cipher. GCM has a tag, which is appended, or expected at the end.
std::string Run(const EVP_CIPHER* cipher, bool encrypt, std::string_view key, std::string_view start,
                std::string_view input) {
    const char* what = encrypt ? "encryption" : "decryption";
    const bool tagged = EVP_CIPHER_get_mode(cipher) == EVP_CIPH_GCM_MODE;
    if (key.size() != kKeySize || start.size() != static_cast<std::size_t>(EVP_CIPHER_get_iv_length(cipher))) {
        throw Exception(std::string(what) + " failed: the key or the start has a wrong length");
    }
    Owned<EVP_CIPHER_CTX, EVP_CIPHER_CTX_free> context(EVP_CIPHER_CTX_new());
    Check(EVP_CipherInit_ex(context.get(), cipher, nullptr, Bytes(key), Bytes(start), encrypt), what);
    if (tagged && !encrypt) {
        if (input.size() < kTagSize) throw Exception("decryption failed: the message was cut off");
        std::string tag(input.substr(input.size() - kTagSize));
        input.remove_suffix(kTagSize);
        Check(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, tag.data()), what);
    }
    std::string output(input.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    int size = 0, rest = 0;
    Check(EVP_CipherUpdate(context.get(), Bytes(output), &size, Bytes(input), static_cast<int>(input.size())), what);
    Check(EVP_CipherFinal_ex(context.get(), Bytes(output) + size, &rest), what);
    output.resize(static_cast<std::size_t>(size + rest));
    if (tagged && encrypt) {
        std::string tag(kTagSize, '\0');
        Check(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, kTagSize, tag.data()), what);
        output += tag;
    }
    return output;
}

}  // namespace

void Md5::Free::operator()(evp_md_ctx_st* context) const { EVP_MD_CTX_free(context); }

Md5::Md5() : _context(EVP_MD_CTX_new()) { Check(EVP_DigestInit_ex(_context.get(), EVP_md5(), nullptr), "a hash"); }

void Md5::Add(std::string_view bytes) { Check(EVP_DigestUpdate(_context.get(), bytes.data(), bytes.size()), "a hash"); }

std::string Md5::Finish() {
    std::string hash(16, '\0');
    Check(EVP_DigestFinal_ex(_context.get(), Bytes(hash), nullptr) &&
              EVP_DigestInit_ex(_context.get(), EVP_md5(), nullptr),
          "a hash");
    return hash;
}

std::string HmacSha1(std::string_view key, std::string_view message) { return Hmac(EVP_sha1(), key, message); }
std::string HmacSha256(std::string_view key, std::string_view message) { return Hmac(EVP_sha256(), key, message); }

std::string EncryptRsa(std::string_view modulus, std::string_view exponent, std::string_view message) {
    constexpr const char* kWhat = "encryption with a public key";
    const auto number = [](std::string_view bytes) {
        return Owned<BIGNUM, BN_free>(BN_bin2bn(Bytes(bytes), static_cast<int>(bytes.size()), nullptr));
    };
    const auto n = number(modulus), e = number(exponent);
    Owned<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
    Check(OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_N, n.get()) &&
              OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_E, e.get()),
          kWhat);
    Owned<OSSL_PARAM, OSSL_PARAM_free> parameters(OSSL_PARAM_BLD_to_param(builder.get()));
    Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free> maker(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    EVP_PKEY* made = nullptr;
    Check(EVP_PKEY_fromdata_init(maker.get()) > 0 &&
              EVP_PKEY_fromdata(maker.get(), &made, EVP_PKEY_PUBLIC_KEY, parameters.get()) > 0,
          kWhat);
    Owned<EVP_PKEY, EVP_PKEY_free> key(made);

    Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free> context(EVP_PKEY_CTX_new(key.get(), nullptr));
    std::size_t size = 0;
    Check(EVP_PKEY_encrypt_init(context.get()) > 0 &&
              EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_OAEP_PADDING) > 0 &&
              EVP_PKEY_CTX_set_rsa_oaep_md(context.get(), EVP_sha1()) > 0 &&
              EVP_PKEY_encrypt(context.get(), nullptr, &size, Bytes(message), message.size()) > 0,
          kWhat);
    std::string encrypted(size, '\0');
    Check(EVP_PKEY_encrypt(context.get(), Bytes(encrypted), &size, Bytes(message), message.size()) > 0, kWhat);
    encrypted.resize(size);
    return encrypted;
}

std::string EncryptAes(std::string_view key, std::string_view start, std::string_view message) {
    return Run(EVP_aes_256_cbc(), true, key, start, message);
}
std::string DecryptAes(std::string_view key, std::string_view start, std::string_view encrypted) {
    return Run(EVP_aes_256_cbc(), false, key, start, encrypted);
}

std::string Seal(std::string_view key, std::string_view message) {
    const std::string nonce = RandomBytes(kNonceSize);
    return nonce + Run(EVP_aes_256_gcm(), true, key, nonce, message);
}
std::string Open(std::string_view key, std::string_view sealed) {
    const std::string_view nonce = sealed.substr(0, kNonceSize);
    return Run(EVP_aes_256_gcm(), false, key, nonce, sealed.substr(nonce.size()));
}

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    Check(RAND_bytes(Bytes(bytes), static_cast<int>(count)) == 1, "drawing random bytes");
    return bytes;
}

void Wipe(std::string& secret) {
    OPENSSL_cleanse(secret.data(), secret.size());
    secret.clear();
}

}  // namespace Engine
