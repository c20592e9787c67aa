/*
 * Builds the configuration from a map of named entries. A table pairs the names with the text
 * members, and the constructor copies them in one loop before it makes the holder of the public
 * key. The first missing entry throws, so no half-filled object is left.
 */
#include "net/http/Config.h"

#include "engine/core/Error.h"
#include "engine/crypto/Encoding.h"

namespace Tavrin::Omber {
namespace {

struct TextEntry {
    std::string_view name;
    std::string Config::* member;
};

// A new text member needs its row here; without one it stays empty and nothing reports it.
constexpr TextEntry kTexts[] = {
    {"CONFIG_NAME", &Config::CONFIG_NAME},
    {"SERVER_HOST", &Config::SERVER_HOST},
    {"NIMBRA_HOST", &Config::NIMBRA_HOST},
    {"NIMBRA_APP_KEY", &Config::NIMBRA_APP_KEY},
    {"WENDLE_HOST", &Config::WENDLE_HOST},
    {"TAVRIN_PASS_OPTIN_URL", &Config::TAVRIN_PASS_OPTIN_URL},
    {"VEXIL_GAMEDATA_TAG_UUID", &Config::VEXIL_GAMEDATA_TAG_UUID},
    {"VEXIL_DOWNLOAD_DATA_ANDROID_TAG_UUID", &Config::VEXIL_DOWNLOAD_DATA_ANDROID_TAG_UUID},
    {"VEXIL_DOWNLOAD_DATA_IOS_TAG_UUID", &Config::VEXIL_DOWNLOAD_DATA_IOS_TAG_UUID},
    {"FIREBASE_PROJECT_ID", &Config::FIREBASE_PROJECT_ID},
    {"FIREBASE_IOS_API_KEY", &Config::FIREBASE_IOS_API_KEY},
    {"FIREBASE_ANDROID_API_KEY", &Config::FIREBASE_ANDROID_API_KEY},
    {"FIREBASE_ANDROID_APP_ID", &Config::FIREBASE_ANDROID_APP_ID},
    {"FIREBASE_IOS_APP_ID", &Config::FIREBASE_IOS_APP_ID},
    {"FIREBASE_DATABASE_URL", &Config::FIREBASE_DATABASE_URL},
    {"FIREBASE_STORAGE_BUCKET", &Config::FIREBASE_STORAGE_BUCKET},
};

// The reference points into the map and holds no longer than the entry does, so the constructor
// copies the text.
const std::string& Entry(const Config::Entries& entries, std::string_view name) {
    const auto found = entries.find(name);
    if (found == entries.end()) throw Engine::Exception("the configuration has no " + std::string(name));
    return found->second;
}

}  // namespace

Config::Config(const Entries& entries, std::uint64_t revision) : Revision(revision) {
    // Nothing reads it, but whoever publishes a configuration without it has left something out.
    Engine::FromBase64(Entry(entries, "BONJOUR"));
    for (const auto& [name, member] : kTexts) this->*member = Entry(entries, name);
    // It has no row in the table because it is a shared key holder and not a string.
    NIMBRA_PUBLIC_KEY = std::make_shared<const Crypto::KeyHolder>(Entry(entries, "NIMBRA_PUBLIC_KEY"));
}

}  // namespace Tavrin::Omber
