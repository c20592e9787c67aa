#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <openssl/rsa.h>
#include <zlib.h>

#include "engine/core/Error.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/GzipInflater.h"
#include "engine/crypto/SecretStore.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

std::string Gzip(std::string_view content) {
    z_stream stream{};
    deflateInit2(&stream, 9, Z_DEFLATED, MAX_WBITS + 16, 8, Z_DEFAULT_STRATEGY);
    std::string packed(deflateBound(&stream, content.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(content.data()));
    stream.avail_in = static_cast<uInt>(content.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::string Inflate(std::string_view packed, std::size_t piece) {
    GzipInflater inflater;
    std::string content;
    for (; !packed.empty(); packed.remove_prefix(std::min(piece, packed.size()))) {
        inflater.Add(packed.substr(0, piece), [&](std::string_view bytes) { content += bytes; });
    }
    inflater.Finish();
    return content;
}

TEST(Encoding, Base64AndHex) {
    // RFC 4648
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}, {"\xfb\xff\xfe", "+//+"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
        EXPECT_EQ(FromBase64Url(ToBase64Url(bytes)), bytes);
    }
    EXPECT_EQ(ToBase64Url("\xfb\xff\xfe\xff"), "-__-_w");
    EXPECT_EQ(FromBase64Url("-__-_w=="), "\xfb\xff\xfe\xff");
    for (const char* text : {"Zg", "Zg=", "Z", "Zm9v\n", "Zm 9", "Z===", "====", "Zg==Zg==", "-__-"}) {
        EXPECT_THROW(FromBase64(text), Exception) << text;
    }
    EXPECT_EQ(ToHex(std::string_view("\0\x1f\xff", 3)), "001fff");
}

TEST(Crypto, HashesAndSignatures) {
    Md5 md5;
    md5.Add("message ");
    md5.Add("digest");
    EXPECT_EQ(ToHex(md5.Finish()), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(ToHex(md5.Finish()), "d41d8cd98f00b204e9800998ecf8427e");
    // RFC 2202 and RFC 4231
    EXPECT_EQ(ToHex(HmacSha1("Jefe", "what do ya want for nothing?")), "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
    EXPECT_EQ(ToHex(HmacSha256("Jefe", "what do ya want for nothing?")),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
}

TEST(Crypto, AesBothWays) {
    // NIST SP 800-38A, F.2.5, whose first block no padding changes.
    std::string key;
    for (const int byte :
         {0x60, 0x3d, 0xeb, 0x10, 0x15, 0xca, 0x71, 0xbe, 0x2b, 0x73, 0xae, 0xf0, 0x85, 0x7d, 0x77, 0x81,
          0x1f, 0x35, 0x2c, 0x07, 0x3b, 0x61, 0x08, 0xd7, 0x2d, 0x98, 0x10, 0xa3, 0x09, 0x14, 0xdf, 0xf4}) {
        key += static_cast<char>(byte);
    }
    std::string start;
    for (char i = 0; i < 16; ++i) start += i;
    const std::string message = "\x6b\xc1\xbe\xe2\x2e\x40\x9f\x96\xe9\x3d\x7e\x11\x73\x93\x17\x2a";
    const std::string encrypted = EncryptAes(key, start, message);
    EXPECT_EQ(encrypted.size(), 32u);
    EXPECT_EQ(ToHex(encrypted.substr(0, 16)), "f58c4c04d6e5f1ba779eabfb5f7bfbd6");
    EXPECT_EQ(DecryptAes(key, start, encrypted), message);
    EXPECT_THROW(DecryptAes(key, start, encrypted.substr(0, 20)), Exception);
    EXPECT_THROW(EncryptAes("short", start, message), Exception);
}

TEST(Crypto, RsaIsReadByTheOwnerOfTheKey) {
    EVP_PKEY* key = EVP_RSA_gen(1024);
    const auto number = [&](const char* name) {
        BIGNUM* value = nullptr;
        EVP_PKEY_get_bn_param(key, name, &value);
        std::string bytes(static_cast<std::size_t>(BN_num_bytes(value)), '\0');
        BN_bn2bin(value, reinterpret_cast<unsigned char*>(bytes.data()));
        BN_free(value);
        return bytes;
    };
    const std::string modulus = number("n"), exponent = number("e");
    const std::string encrypted = EncryptRsa(modulus, exponent, "good morning");
    EXPECT_NE(EncryptRsa(modulus, exponent, "good morning"), encrypted);

    EVP_PKEY_CTX* context = EVP_PKEY_CTX_new(key, nullptr);
    EVP_PKEY_decrypt_init(context);
    EVP_PKEY_CTX_set_rsa_padding(context, RSA_PKCS1_OAEP_PADDING);
    std::string plain(128, '\0');
    std::size_t size = plain.size();
    EXPECT_GT(EVP_PKEY_decrypt(context, reinterpret_cast<unsigned char*>(plain.data()), &size,
                               reinterpret_cast<const unsigned char*>(encrypted.data()), encrypted.size()),
              0);
    EXPECT_EQ(plain.substr(0, size), "good morning");
    EVP_PKEY_CTX_free(context);
    EVP_PKEY_free(key);

    EXPECT_THROW(EncryptRsa(modulus, exponent, std::string(200, 'x')), Exception);
    EXPECT_THROW(EncryptRsa("", "", "x"), Exception);
}

TEST(GzipInflater, ReadsToTheEndOfTheStream) {
    std::string content;
    for (int i = 0; i < 20'000; ++i) content += std::to_string(i * 7919 % 1000);
    const std::string packed = Gzip(content);
    for (const std::size_t piece : {std::size_t{1}, std::size_t{1000}, packed.size()}) {
        EXPECT_EQ(Inflate(packed, piece), content);
    }
    EXPECT_EQ(Inflate(packed + Gzip("more"), 777), content + "more");
    EXPECT_EQ(Inflate(Gzip(std::string(16 * 1024, 'x')), 1 << 20), std::string(16 * 1024, 'x'));

    std::string damaged = packed;
    damaged[damaged.size() - 8] ^= 1;  // in the checksum
    EXPECT_THROW(Inflate(damaged, 1000), Exception);
    EXPECT_THROW(Inflate(packed.substr(0, packed.size() - 1), 1000), Exception);
    EXPECT_THROW(Inflate("plain text", 1000), Exception);
    EXPECT_THROW(Inflate("", 1000), Exception);
}

TEST(SecretStore, KeepsSecretsUnderAKeyOfItsOwn) {
    TestApp app;
    auto& store = app.Part<SecretStore>();
    EXPECT_THROW(store.Unprotect("anything"), Exception);
    const std::string bytes = store.Protect("password");
    EXPECT_THAT(bytes, testing::Not(testing::HasSubstr("password")));
    EXPECT_NE(store.Protect("password"), bytes);
    EXPECT_EQ(store.Unprotect(bytes), "password");
    EXPECT_EQ(store.Unprotect(store.Protect("")), "");
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        std::string changed = bytes;
        changed[i] ^= 1;
        EXPECT_THROW(store.Unprotect(changed), Exception) << i;
        EXPECT_THROW(store.Unprotect(bytes.substr(0, i)), Exception) << i;
    }
    // A damaged key protects again, under a new one.
    Files::Write(app.DataPath() + "/secret.key", "x");
    EXPECT_THROW(store.Unprotect(bytes), Exception);
    EXPECT_EQ(store.Unprotect(store.Protect("again")), "again");
    EXPECT_THROW(store.Unprotect(bytes), Exception);
}

}  // namespace
