#include "server/Keys.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

#include "engine/core/Error.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"

namespace StandIn {
namespace {

namespace Files = Engine::Files;

// What the client reads at its start.
struct ClientKeys {
    std::string configuration, battleRecord;  // Base64
    void Fields(Engine::FieldVisitor& v) {
        v(Engine::Key("configuration").Required(), configuration);
        v(Engine::Key("battleRecord").Required(), battleRecord);
    }
};

template <auto Function>
struct Freeing {
    void operator()(auto* object) const { Function(object); }
};

void Check(bool worked, const char* what) {
    if (!worked) throw Engine::Exception(std::string("can't ") + what);
}

}  // namespace

void Keys::Free::operator()(evp_pkey_st* key) const { EVP_PKEY_free(key); }

Keys::Keys(const std::string& folder) {
    const std::string shared = folder + "/keys.json", own = folder + "/account.pem";
    if (!Files::Exists(shared)) {
        const auto make = [] { return Engine::ToBase64(Engine::RandomBytes(32)); };
        Files::WriteAtomically(shared, Engine::WriteJson(ClientKeys{make(), make()}, {.indent = 2}) + "\n");
    }
    _battleRecord =
        Engine::FromBase64(Engine::ReadJson<ClientKeys>(Files::Read(shared), {.file = shared}).battleRecord);

    using Memory = std::unique_ptr<BIO, Freeing<BIO_free>>;
    if (!Files::Exists(own)) {
        _account.reset(EVP_RSA_gen(2048));
        const Memory memory(BIO_new(BIO_s_mem()));
        Check(_account && PEM_write_bio_PrivateKey(memory.get(), _account.get(), nullptr, nullptr, 0, nullptr, nullptr),
              "make a key");
        char* text = nullptr;
        const long size = BIO_get_mem_data(memory.get(), &text);
        Files::WriteAtomically(own, {text, static_cast<std::size_t>(size)});
    }
    const std::string text = Files::Read(own);
    const Memory memory(BIO_new_mem_buf(text.data(), static_cast<int>(text.size())));
    _account.reset(PEM_read_bio_PrivateKey(memory.get(), nullptr, nullptr, nullptr));
    Check(_account != nullptr, ("read the key in " + own).c_str());
    _own = Engine::HmacSha256(text, "signatures");
}

std::string Keys::PublicKey() const {
    unsigned char* der = nullptr;
    const int size = i2d_PUBKEY(_account.get(), &der);
    Check(size > 0, "write the public key");
    const std::string bytes(reinterpret_cast<const char*>(der), static_cast<std::size_t>(size));
    OPENSSL_free(der);
    return Engine::ToBase64(bytes);
}

std::string Keys::Decrypt(std::string_view base64) const {
    const std::string secret = Engine::FromBase64(base64);
    const auto* from = reinterpret_cast<const unsigned char*>(secret.data());
    const std::unique_ptr<EVP_PKEY_CTX, Freeing<EVP_PKEY_CTX_free>> context(EVP_PKEY_CTX_new(_account.get(), nullptr));
    std::size_t size = 0;
    Check(context && EVP_PKEY_decrypt_init(context.get()) > 0 &&
              EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_OAEP_PADDING) > 0 &&
              EVP_PKEY_decrypt(context.get(), nullptr, &size, from, secret.size()) > 0,
          "decrypt");
    std::string text(size, '\0');
    Check(
        EVP_PKEY_decrypt(context.get(), reinterpret_cast<unsigned char*>(text.data()), &size, from, secret.size()) > 0,
        "decrypt");
    text.resize(size);
    return text;
}

}  // namespace StandIn
