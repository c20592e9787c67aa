/*
 * Turns ids of characters and quests into names of assets and back by working on the text alone;
 * nothing here looks up whether an asset exists. The checks compare an id with a fixed shape
 * through Matches, and those for main quests first strip the leading words with BehindMain. Names
 * of pictures go through Picture, which raises low ranks, and names made by adding a suffix are
 * undone by WithoutEnd. There is no shared state. Need and ToRank throw on ids that are too short
 * or have no rank, but several functions return such ids unchanged or an empty text instead.
 */
#include "data/design/AssetNameRule.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Error.h"

namespace Tavrin::Omber::AssetNameRule {
namespace {

// In "h0123s3" the model fills places 0 to 4, the letter of the template stands at 5 and the rank
// at 6.
constexpr std::size_t kModelLength = 5, kAssetLength = 7, kRankAt = 6;
constexpr int kLowestPaintedRank = 3;

bool IsLetter(char c) { return c >= 'a' && c <= 'z'; }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Compares the whole value, so the lengths must agree: "h0123" fits "@####", but "h01234" and
// "h012" do not.
bool Matches(std::string_view value, std::string_view shape) {
    return std::ranges::equal(value, shape, [](char c, char wanted) {
        return wanted == '@' ? IsLetter(c) : wanted == '#' ? IsDigit(c) : c == wanted;
    });
}

// What follows "main" or "tutorial", once or more; none for other texts.
std::string_view BehindMain(std::string_view value) {
    const std::size_t whole = value.size();
    // Each pass tries both words in turn, and another follows as long as one was taken off.
    // "tutorialmain_001" loses "tutorial" in the first pass and "main" in the second; the third
    // finds nothing and ends the loop.
    for (bool more = true; more;) {
        more = false;
        for (const std::string_view word : {"main", "tutorial"}) {
            if (!value.starts_with(word)) continue;
            value.remove_prefix(word.size());
            more = true;
        }
    }
    // An unchanged size means that neither word stood in front. The empty view returned then fits
    // none of the callers' shapes, so they need no check of their own.
    return value.size() < whole ? value : std::string_view();
}

// Takes whatever std::string::append accepts as a single argument; an int has to go through
// std::to_string first.
std::string Join(auto... parts) {
    std::string text;
    (text.append(parts), ...);
    return text;
}

void Need(std::string_view id, std::size_t length) {
    if (id.size() < length) throw Engine::Exception("\"" + std::string(id) + "\" is too short for an asset's id");
}

// Reads the rank from text; id is the whole id and serves only the message.
int ToRank(std::string_view text, std::string_view id) {
    int rank = 0;
    const char* const end = text.data() + text.size();
    // Compares both where the parsing stopped and the error code. "3" passes; "3a" stops early and
    // a number too big for an int reports an error, so both throw.
    if (text.empty() || std::from_chars(text.data(), end, rank) != std::from_chars_result{end, {}}) {
        throw Engine::Exception("\"" + std::string(id) + "\" has no rank");
    }
    return rank;
}

// Rank 1 of "h0123" with "_SD" gives "h0123s3_SD", rank 5 gives "h0123s5_SD".
std::string Picture(std::string_view modelId, int rank, std::string_view suffix) {
    return Join(modelId, "s", std::to_string(std::max(rank, kLowestPaintedRank)), suffix);
}

// Splits the id at its first 's' and builds the name from the parts. "h0123s1_a1" is cut to
// "h0123s1", then split into "h0123" and "1", and with "_figure" becomes "h0123s3_figure".
std::string Picture(std::string_view assetId, std::string_view suffix) {
    // Owns the text that the views below point into, so it must live until the return.
    const std::string plain = FullAssetId2ToAssetId(assetId);
    const std::string_view id = plain;
    // Without an 's', as in "h0123c3", first is the id's size. The text behind it is then empty,
    // and ToRank throws.
    const std::size_t first = std::min(id.find('s'), id.size());
    const std::string_view behind = id.substr(std::min(first + 1, id.size()));
    return Picture(id.substr(0, first), ToRank(behind.substr(0, behind.find('s')), assetId), suffix);
}

// Cuts by length alone and does not look at what it cuts, so the caller has to know that the
// suffix is there.
std::string WithoutEnd(std::string_view text, std::size_t length) {
    Need(text, length);
    return std::string(text.substr(0, text.size() - length));
}

}  // namespace

bool IsAssetNameSymbolValid(std::string_view assetName) {
    return std::ranges::any_of(
        assetName, [](char c) { return IsLetter(c) || IsDigit(c) || (c >= 'A' && c <= 'Z') || c == '_' || c == '-'; });
}
bool IsMatchCharacterExtensionAssetIdRegex(std::string_view value) {
    return Matches(value, CHARACTER_EXTENSION_ASSET_ID);
}
// Accepts both templates of a character, but nothing behind the rank.
bool IsMatchCharacterAssetIdRegex(std::string_view value) {
    return Matches(value, "@####s#") || Matches(value, "@####c#");
}
bool IsMatchCharacterModelIdRegex(std::string_view value) { return Matches(value, CHARACTER_MODEL_ID); }
bool IsMatchCharacterQuestIdRegex(std::string_view value) { return Matches(value, "char_@####_###"); }
bool IsMatchSubCharacterQuestIdRegex(std::string_view value) { return Matches(value, "char_@####_###@"); }
bool IsMatchMainQuestIdRegex(std::string_view value) {
    const std::string_view number = BehindMain(value);
    // The second shape allows a letter after the chapter's number, as in "main_001a_002".
    return Matches(number, "_###_###") || Matches(number, "_###@_###");
}
bool IsMatchSubQuestIdRegex(std::string_view value) {
    // The test for empty has to come first, since back() on an empty view is undefined. One small
    // letter is then taken off, and the rest must be a main quest's id: "main_001_002a" passes
    // through "main_001_002".
    return !value.empty() && IsLetter(value.back()) && IsMatchMainQuestIdRegex(value.substr(0, value.size() - 1));
}

std::string ModelIdToAssetId(std::string_view modelId, int rank) { return Join(modelId, "s", std::to_string(rank)); }
std::string AssetIdToModelId(std::string_view assetId) {
    Need(assetId, kModelLength);
    return std::string(assetId.substr(0, kModelLength));
}
int GetRankFromAssetId(std::string_view assetId) {
    Need(assetId, kAssetLength);
    // Reads a single character, so this holds for ranks up to 9. The letter before it is not
    // looked at, so "h0123c3" gives 3 as well.
    return ToRank(assetId.substr(kRankAt, 1), assetId);
}
std::string AssetIdToFullAssetId(std::string_view assetId) { return Join(assetId, "_skin"); }
std::string AssetIdToFullAssetId(std::string_view modelId, int rank) {
    return AssetIdToFullAssetId(ModelIdToAssetId(modelId, rank));
}
std::string FullAssetIdToAssetId(std::string_view fullAssetId) {
    // The 5 is the length of "_skin", so the two have to change together.
    return fullAssetId.contains("_skin") ? WithoutEnd(fullAssetId, 5) : std::string(fullAssetId);
}
std::string FullAssetId2ToAssetId(std::string_view fullAssetId) {
    // Only an id with a "_" is cut, to its first 7 characters; others come back whole, whatever
    // their length.
    return std::string(fullAssetId.contains('_') ? fullAssetId.substr(0, kAssetLength) : fullAssetId);
}

std::string AssetIdToPrefabName(std::string_view assetId) {
    std::string id(assetId.substr(0, kAssetLength));
    // Extensions are tested on the whole id, because "h0123s3_a1" cut to 7 characters would pass
    // as a plain asset and lose its ending. Ids of no known shape come back unchanged.
    if (IsMatchCharacterExtensionAssetIdRegex(assetId) || !IsMatchCharacterAssetIdRegex(id)) {
        return std::string(assetId);
    }
    // Digits compare as characters in the order of their values, so '1' becomes '3' and '5' stays.
    // The second template keeps its rank: "h0123c1" is not raised.
    if (id[kModelLength] == 's') id[kRankAt] = std::max(id[kRankAt], static_cast<char>('0' + kLowestPaintedRank));
    return id;
}
std::string AssetIdToSecondPrefabName(std::string_view assetId) {
    Need(assetId, kAssetLength);
    std::string id(assetId.substr(0, kAssetLength));
    // Swaps the template and keeps the rank as it is, so "h0123s1" gives "h0123c1". Anything
    // behind the first 7 characters is dropped.
    id[kModelLength] = id[kModelLength] == 's' ? 'c' : 's';
    return id;
}

std::string AssetIdToAvatarImageName(std::string_view modelId, int rank) { return Picture(modelId, rank, "_normal"); }
std::string AssetIdToAvatarImageName(std::string_view assetId) { return Picture(assetId, "_normal"); }
std::string AssetIdToFigureSpriteName(std::string_view modelId, int rank) { return Picture(modelId, rank, "_figure"); }
std::string AssetIdToFigureSpriteName(std::string_view assetId) { return Picture(assetId, "_figure"); }
std::string AssetIdToFigureMidName(std::string_view modelId, int rank) { return Picture(modelId, rank, ""); }
std::string AssetIdToFigureMidName(std::string_view assetId) { return Picture(assetId, ""); }
std::string AssetIdToSDImageName(std::string_view modelId, int rank) { return Picture(modelId, rank, "_SD"); }
std::string AssetIdToSDImageName(std::string_view assetId) { return Picture(assetId, "_SD"); }
std::string AssetIdToUIOffsetName(std::string_view modelId, int rank) { return Picture(modelId, rank, "_UIOffset"); }
std::string AssetIdToUIOffsetName(std::string_view assetId) { return Picture(assetId, "_UIOffset"); }

// Does not go through Picture, so the rank isn't raised: "h0123s1" gives "h0123s1_SD".
std::string EnemyAssetIdToSDImageName(std::string_view assetId) { return FullAssetId2ToAssetId(assetId) + "_SD"; }
std::string PortraitIdToPortraitImageName(std::string_view id) { return Join(id, "_icon"); }
std::string PortraitIdToPortraitImageLargeName(std::string_view id) { return Join(id, "_iconL"); }
std::string AssetIdToCharacterNameTermKey(std::string_view assetId) {
    return assetId.size() < kModelLength ? "" : Join("CharacterName/", assetId.substr(0, kModelLength));
}
std::string AssetIdToCharacterNameIncludesRankTermKey(std::string_view assetId) {
    // A short id is returned as it is, where the function above gives an empty text.
    return assetId.size() < kAssetLength ? std::string(assetId) : FullAssetId2ToAssetId(assetId);
}
std::string ItemIconKeyToSmallIconKey(std::string_view key) { return std::string(key); }
std::string ItemIconKeyToMidIconKey(std::string_view key) { return Join(key, "_M"); }

std::string QuestIdToMainQuestId(std::string_view questId) {
    if (IsMatchMainQuestIdRegex(questId) || IsMatchCharacterQuestIdRegex(questId)) return std::string(questId);
    // The letter of a part is all that sets it apart, so "char_h0123_001a" gives "char_h0123_001".
    if (IsMatchSubQuestIdRegex(questId) || IsMatchSubCharacterQuestIdRegex(questId)) return WithoutEnd(questId, 1);
    return {};
}
// The next function undoes this one, and the pairs for events and waves work alike; both sides use
// the same constant, so a changed suffix stays in step.
std::string QuestIdToActorAssetName(std::string_view levelId) { return Join(levelId, SUFFIX_LEVEL_ACTOR); }
std::string ActorAssetNameToQuestId(std::string_view assetName) {
    return WithoutEnd(assetName, SUFFIX_LEVEL_ACTOR.size());
}
std::string QuestIdToEventAssetName(std::string_view levelId) { return Join(levelId, SUFFIX_LEVEL_EVENT); }
std::string EventAssetNameToQuestId(std::string_view assetName) {
    return WithoutEnd(assetName, SUFFIX_LEVEL_EVENT.size());
}
std::string QuestIdToWaveAssetName(std::string_view levelId) { return Join(levelId, SUFFIX_WAVE_SET); }
std::string WaveAssetNameToQuestId(std::string_view assetName) { return WithoutEnd(assetName, SUFFIX_WAVE_SET.size()); }

std::string FindFirstMatchCharacterQuestChapter(std::string_view value) {
    constexpr std::string_view shape = "char_@####";
    // substr stops at the end of a shorter value, which then fails the match. "char_h0123_001"
    // gives "char_h0123".
    const std::string_view chapter = value.substr(0, shape.size());
    return Matches(chapter, shape) ? std::string(chapter) : "";
}
std::string FindFirstMatchMainQuestChapter(std::string_view value) {
    const std::string_view number = BehindMain(value);
    if (!Matches(number.substr(0, 4), "_###")) return {};
    // The size is tested before number[4] is read, since "_001" alone has no such place. A letter
    // there belongs to the chapter and adds 1.
    const std::size_t length = 4 + (number.size() > 4 && IsLetter(number[4]));
    // Keeps the leading words and the chapter. For "main_001a_002", number has 9 of the 13
    // characters and length is 5, so the first 13 - 9 + 5 = 9 remain: "main_001a".
    return std::string(value.substr(0, value.size() - number.size() + length));
}

}  // namespace Tavrin::Omber::AssetNameRule
