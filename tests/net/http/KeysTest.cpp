/*
 * Tests the handling of keys, from keeping them to encrypting with them, and the configuration
 * that holds one. Public keys are built here byte by byte in DER, so that single parts can be
 * varied, cut off or falsified before the decoder sees them. The encryption tests then use such a
 * key through a KeyHolder, raw and as Base64. The configuration is filled with a made-up value for
 * each name, which makes a missing entry easy to tell.
 */
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "net/http/Config.h"
#include "net/http/CryptoHelper.h"

using namespace Tavrin;
using namespace Tavrin::Crypto;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

TEST(KeyHolder, GivesTheKeyBack) {
    for (const std::size_t size : {8, 9, 16, 20, 600, 5000}) {
        const std::string key = Engine::RandomBytes(size);
        const KeyHolder holder(key);
        // Fetched twice, since the first reading must not use up or change what is held.
        for (int i = 0; i < 2; ++i) EXPECT_EQ(holder.Fetch().Bytes(), key);
    }
    // The text is itself seven characters long, one less than the shortest size tried above.
    EXPECT_THROW(KeyHolder("7 bytes"), Engine::Exception);
}

// A document of one tag, with its length in as few bytes as it takes above the short form.
std::string Der(char tag, const std::string& content) {
    // The length with its high byte first. 257 bytes give 82 01 01, and 128 bytes need only the
    // low one: 81 80. Content of 65536 bytes or more would not fit.
    const std::string two{static_cast<char>(content.size() >> 8), static_cast<char>(content.size())};
    return tag + (content.size() < 256 ? "\x81" + two.substr(1) : "\x82" + two) + content;
}

std::string PublicKey(const std::string& modulus, const std::string& exponent = "\x02\x03\x01\x02\x03") {
    // The size is given because the last byte is zero, which would otherwise end the text one byte
    // early.
    const std::string algorithm("\x30\x0D\x06\x09\x2A\x86\x48\x86\xF7\x0D\x01\x01\x01\x05\x00", 15);
    // The zero byte in front belongs to the bit string and says that no bits of its last byte are
    // unused.
    return Der(0x30, algorithm + Der(0x03, std::string(1, '\0') + Der(0x30, modulus + exponent)));
}

TEST(CryptoHelper, ReadsPublicKeys) {
    for (const std::size_t size : {128, 256}) {
        // The top bit of C5 is set, so DER wants a zero byte in front to keep the number positive.
        // The decoder takes that byte off, and below it also accepts a modulus written without it.
        const std::string number(size, '\xC5');
        const auto key = CryptoHelper::DecodeX509PublicKey(PublicKey(Der(0x02, std::string(1, '\0') + number)));
        ASSERT_TRUE(key);
        EXPECT_EQ(key->Modulus, number);
        EXPECT_EQ(key->Exponent, "\x01\x02\x03");
        EXPECT_EQ(CryptoHelper::DecodeX509PublicKey(PublicKey(Der(0x02, number)))->Modulus, number);

        const std::string whole = PublicKey(Der(0x02, number));
        // Cut at each length from 0 up to one byte short, the document must be refused and not be
        // read past its end.
        for (std::size_t cut = 0; cut < whole.size(); ++cut) {
            EXPECT_FALSE(CryptoHelper::DecodeX509PublicKey(whole.substr(0, cut))) << cut;
        }
    }
    // 7F is a length of 127 in the short form; such a modulus is refused.
    EXPECT_FALSE(CryptoHelper::DecodeX509PublicKey(PublicKey("\x02\x7F" + std::string(127, 'a'))));
    std::string otherAlgorithm = PublicKey(Der(0x02, std::string(128, 'a')));
    // The outer header is 30 81 9E, so the first 2A found is in the algorithm's identifier, and
    // the change names another algorithm.
    otherAlgorithm[otherAlgorithm.find('\x2A')] = '\x2B';
    EXPECT_FALSE(CryptoHelper::DecodeX509PublicKey(otherAlgorithm));
}

TEST(CryptoHelper, EncryptsForKeysInBothForms) {
    const std::string der = PublicKey(Der(0x02, std::string(256, '\xC5')));
    for (const std::string& held : {der, Engine::ToBase64(der)}) {
        const std::string once = CryptoHelper::EncryptByPublicKey("text", KeyHolder(held));
        EXPECT_EQ(Engine::FromBase64(once).size(), 256u);
        // The padding is random, so the same text encrypts differently each time.
        EXPECT_NE(once, CryptoHelper::EncryptByPublicKey("text", KeyHolder(held)));
    }
    // With 13 characters this is long enough for the KeyHolder, so it is the encryption that
    // throws.
    EXPECT_THROW(CryptoHelper::EncryptByPublicKey("text", KeyHolder("no public key")), Engine::Exception);
    EXPECT_THROW(CryptoHelper::EncryptByPublicKey("text", KeyHolder(der.substr(0, 50))), Engine::Exception);
}

TEST(AesHelpers, EncryptsAndBack) {
    const std::string key = AesHelpers::GenerateKey(), iv = AesHelpers::GenerateIV();
    EXPECT_EQ(AesHelpers::Decrypt(AesHelpers::Encrypt("text", key, iv), key, iv), "text");
    // The message has to name the argument that was empty.
    EXPECT_THAT([&] { AesHelpers::Encrypt("", key, iv); }, ThrowsMessage<Engine::Exception>(HasSubstr("data")));
    EXPECT_THAT([&] { AesHelpers::Decrypt("text", key, ""); }, ThrowsMessage<Engine::Exception>(HasSubstr("IV")));
}

TEST(Config, NeedsEveryEntry) {
    Omber::Config::Entries entries;
    for (const char* name :
         {"BONJOUR", "CONFIG_NAME", "SERVER_HOST", "NIMBRA_HOST", "NIMBRA_APP_KEY", "NIMBRA_PUBLIC_KEY", "WENDLE_HOST",
          "TAVRIN_PASS_OPTIN_URL", "VEXIL_GAMEDATA_TAG_UUID", "VEXIL_DOWNLOAD_DATA_ANDROID_TAG_UUID",
          "VEXIL_DOWNLOAD_DATA_IOS_TAG_UUID", "FIREBASE_PROJECT_ID", "FIREBASE_IOS_API_KEY", "FIREBASE_ANDROID_API_KEY",
          "FIREBASE_ANDROID_APP_ID", "FIREBASE_IOS_APP_ID", "FIREBASE_DATABASE_URL", "FIREBASE_STORAGE_BUCKET"}) {
        entries[name] = Engine::ToBase64(name);
    }
    const Omber::Config config(entries, 12);
    EXPECT_EQ(config.Revision, 12u);
    EXPECT_EQ(config.WENDLE_HOST, entries["WENDLE_HOST"]);
    EXPECT_EQ(config.NIMBRA_PUBLIC_KEY->Fetch().Bytes(), entries["NIMBRA_PUBLIC_KEY"]);
    // There are two ids, one for each platform, and here the one for Android is chosen.
    EXPECT_EQ(config.VEXIL_DOWNLOAD_DATA_TAG_UUID(), entries["VEXIL_DOWNLOAD_DATA_ANDROID_TAG_UUID"]);

    for (const auto& [name, value] : entries) {
        // Erased from a copy, so that exactly one entry is missing each time and the message must
        // name that one.
        Omber::Config::Entries without = entries;
        without.erase(name);
        EXPECT_THAT([&] { Omber::Config(without, 1); }, ThrowsMessage<Engine::Exception>(HasSubstr(name)));
    }
    // An entry that is there but is no Base64 is refused as well.
    entries["BONJOUR"] = "?";
    EXPECT_THROW(Omber::Config(entries, 1), Engine::Exception);
}

}  // namespace
