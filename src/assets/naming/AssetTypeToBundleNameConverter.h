#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "assets/bundles/IAssetSession.h"
#include "assets/naming/BrenvaleAssetType.h"

namespace Tavrin::Omber {

// Where an asset lies, by its kind and key. Whoever packs the content follows the same rules.
namespace AssetTypeToBundleNameConverter {

// The bundle; empty for a kind without a rule. Keys with spaces or odd symbols are logged.
std::string GetBundleName(BrenvaleAssetType assetType, std::string_view assetPath);
// What it is called in its bundle; empty for a kind without a rule.
std::string GetLoadingAssetPathOrName(BrenvaleAssetType assetType, std::string_view assetName);
// Both; throws for a kind without a rule.
Dunmore::AssetId GetAssetId(BrenvaleAssetType assetType, std::string_view assetName);

// Whether it is a picture that may be asked for as a sprite or as its texture.
bool IsImageAssetType(BrenvaleAssetType assetType);
// "group_24" for h0123s3 among groups of five; "others" for what isn't called like a character.
std::string GetCharacterModelGroup(std::string_view assetPath, int memberCount);

// How the project's own files refer to the asset: "effects/bun". None when no kind has such names.
std::optional<std::string> GetSourceName(const Dunmore::AssetId& id);

template <class T>
Tessel::MonadPtr<Engine::AssetRef<T>> LoadAsset(Dunmore::IAssetSession& session, BrenvaleAssetType assetType,
                                                std::string_view assetName) {
    return session.LoadAsset<T>(GetAssetId(assetType, assetName));
}

}  // namespace AssetTypeToBundleNameConverter
}  // namespace Tavrin::Omber
