#pragma once

#include <string>
#include <string_view>

namespace Tavrin::Omber {

// How characters, quests and what belongs to them are called. A model is "h0123"; with its rank it is an asset,
// "h0123s3", or "h0123c3" for its second template; behind "_" stands a skin or an extension, "h0123s3_a1". Quests are
// "main_001_002" or "char_h0123_001", their parts "main_001_002a".
//
// An id too short for what is asked of it throws.
namespace AssetNameRule {

// '@' is a small letter, '#' a digit, and all else itself.
inline constexpr std::string_view CHARACTER_EXTENSION_ASSET_ID = "@####s#_@#";
inline constexpr std::string_view CHARACTER_MODEL_ID = "@####";
inline constexpr std::string_view SUFFIX_LEVEL_ACTOR = "_levelactor";
inline constexpr std::string_view SUFFIX_LEVEL_EVENT = "_levelevent";
inline constexpr std::string_view SUFFIX_WAVE_SET = "_waveset";

// One valid character is enough.
bool IsAssetNameSymbolValid(std::string_view assetName);
bool IsMatchCharacterExtensionAssetIdRegex(std::string_view value);
bool IsMatchCharacterAssetIdRegex(std::string_view value);
bool IsMatchCharacterModelIdRegex(std::string_view value);
bool IsMatchCharacterQuestIdRegex(std::string_view value);
bool IsMatchSubCharacterQuestIdRegex(std::string_view value);
bool IsMatchMainQuestIdRegex(std::string_view value);
bool IsMatchSubQuestIdRegex(std::string_view value);

std::string ModelIdToAssetId(std::string_view modelId, int rank);
std::string AssetIdToModelId(std::string_view assetId);
int GetRankFromAssetId(std::string_view assetId);
std::string AssetIdToFullAssetId(std::string_view assetId);
std::string AssetIdToFullAssetId(std::string_view modelId, int rank);
std::string FullAssetIdToAssetId(std::string_view fullAssetId);
std::string FullAssetId2ToAssetId(std::string_view fullAssetId);
// Ranks 1 and 2 share the template of rank 3.
std::string AssetIdToPrefabName(std::string_view assetId);
std::string AssetIdToSecondPrefabName(std::string_view assetId);

// Pictures of a character. Ranks 1 and 2 share those of rank 3.
std::string AssetIdToAvatarImageName(std::string_view modelId, int rank);
std::string AssetIdToAvatarImageName(std::string_view assetId);
std::string AssetIdToFigureSpriteName(std::string_view modelId, int rank);
std::string AssetIdToFigureSpriteName(std::string_view assetId);
std::string AssetIdToFigureMidName(std::string_view modelId, int rank);
std::string AssetIdToFigureMidName(std::string_view assetId);
std::string AssetIdToSDImageName(std::string_view modelId, int rank);
std::string AssetIdToSDImageName(std::string_view assetId);
std::string AssetIdToUIOffsetName(std::string_view modelId, int rank);
std::string AssetIdToUIOffsetName(std::string_view assetId);

std::string EnemyAssetIdToSDImageName(std::string_view assetId);
std::string PortraitIdToPortraitImageName(std::string_view id);
std::string PortraitIdToPortraitImageLargeName(std::string_view id);
// Empty for an id that is too short.
std::string AssetIdToCharacterNameTermKey(std::string_view assetId);
std::string AssetIdToCharacterNameIncludesRankTermKey(std::string_view assetId);
std::string ItemIconKeyToSmallIconKey(std::string_view key);
std::string ItemIconKeyToMidIconKey(std::string_view key);

// The quest whose dialogue a quest uses; empty for other ids.
std::string QuestIdToMainQuestId(std::string_view questId);
std::string QuestIdToActorAssetName(std::string_view levelId);
std::string ActorAssetNameToQuestId(std::string_view assetName);
std::string QuestIdToEventAssetName(std::string_view levelId);
std::string EventAssetNameToQuestId(std::string_view assetName);
std::string QuestIdToWaveAssetName(std::string_view levelId);
std::string WaveAssetNameToQuestId(std::string_view assetName);
std::string FindFirstMatchCharacterQuestChapter(std::string_view value);
std::string FindFirstMatchMainQuestChapter(std::string_view value);

}  // namespace AssetNameRule
}  // namespace Tavrin::Omber
