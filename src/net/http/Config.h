#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "net/http/KeyHolder.h"

namespace Tavrin::Omber {

// The addresses and names under which the program finds its services. They are published as a data set, with an entry
// for each member.
struct Config {
    using Entries = std::map<std::string, std::string, std::less<>>;

    // Throws when an entry is missing.
    Config(const Entries& entries, std::uint64_t revision);

    std::string CONFIG_NAME;
    std::uint64_t Revision;  // of the data set

    std::string SERVER_HOST;  // the game server
    std::string NIMBRA_HOST;  // the account service
    std::string NIMBRA_APP_KEY;
    Crypto::KeyHolderPtr NIMBRA_PUBLIC_KEY;
    std::string WENDLE_HOST;  // the news
    std::string TAVRIN_PASS_OPTIN_URL;

    // Which revisions of the other data sets are for this program.
    std::string VEXIL_GAMEDATA_TAG_UUID;
    std::string VEXIL_DOWNLOAD_DATA_ANDROID_TAG_UUID;
    std::string VEXIL_DOWNLOAD_DATA_IOS_TAG_UUID;
    const std::string& VEXIL_DOWNLOAD_DATA_TAG_UUID() const { return VEXIL_DOWNLOAD_DATA_ANDROID_TAG_UUID; }

    std::string FIREBASE_PROJECT_ID;
    std::string FIREBASE_IOS_API_KEY;
    std::string FIREBASE_ANDROID_API_KEY;
    std::string FIREBASE_ANDROID_APP_ID;
    std::string FIREBASE_IOS_APP_ID;
    std::string FIREBASE_DATABASE_URL;
    std::string FIREBASE_STORAGE_BUCKET;
};

}  // namespace Tavrin::Omber
