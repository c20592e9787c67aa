#pragma once

#include <string_view>

// What is fixed when the program is built.
namespace Brenvale {

inline constexpr std::string_view PLATFORM = "android";

// The data-table service. A program argument may name another one.
inline constexpr std::string_view VEXIL_STORAGE_URI = "http://127.0.0.1:8750";
// The tag under which the configuration is published, and the one to fall back on.
inline constexpr std::string_view VEXIL_CONFIG_TAG_UUID = "5f0c1d52-8f3e-4c7a-9a41-2d6be08e73b5";
inline constexpr std::string_view VEXIL_CONFIG_DEFAULT_TAG_UUID = VEXIL_CONFIG_TAG_UUID;

inline constexpr std::string_view NIMBRA_VERSION = "1.0.0";
inline constexpr std::string_view WENDLE_SERVICE_NAME = "brenvale-game";
inline constexpr std::string_view MARKET_DEFAULT_URL = "market://details?id=com.tavrin.omber";
inline constexpr int ServerBuildStage = 3;

// Names of stored preferences.
inline constexpr std::string_view PKEY_SHOW_NEW_REGION = "metagame.showNewRegion";
inline constexpr std::string_view PKEY_SIMULATED_ASSET_BUNDLES = "SimulateAssetBundles";

}  // namespace Brenvale
