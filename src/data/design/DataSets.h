#pragma once

// The records of the smaller data sets.

#include <cstdint>
#include <string>
#include <vector>

#include "data/vexil/Asset.h"

namespace Tavrin::Omber {

// One entry of the configuration, and the data set "settings", which is all of them.
struct ConfigEntry {
    std::string Key;
    std::string Value;

    void Fields(Engine::FieldVisitor& v) {
        v("Key", Key);
        v("Value", Value);
    }
};
struct ConfigData {
    std::vector<ConfigEntry> Config;

    void Fields(Engine::FieldVisitor& v) { v("Config", Config); }
};

// A bundle that can be downloaded, and the data set "android", which lists them.
struct AssetData {
    std::string BundleName;
    Vexil::Asset Ref;
    std::string Tag;
    std::uint32_t Size = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("BundleName", BundleName);
        v("Ref", Ref);
        v("Tag", Tag);
        v("Size", Size);
    }
};
struct DownloadData {
    std::vector<AssetData> Assets;

    void Fields(Engine::FieldVisitor& v) { v("Assets", Assets); }
};

}  // namespace Tavrin::Omber
