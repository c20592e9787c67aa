/*
 * Works out where an asset lies from its kind and short key, and turns such a place back into the
 * name that the project's files use. The answers come from one constant table, kRules, whose rows
 * give the beginning of a bundle's name, an optional function that adds a group, the folder and
 * the ending. GetAssetId joins the bundle's name from BundleNameOf with the path from
 * GetLoadingAssetPathOrName, while GetSourceName reads the same table the other way. Nothing is
 * kept between calls, and an odd key is logged but still gets its name.
 */
#include "assets/naming/AssetTypeToBundleNameConverter.h"

#include "data/design/AssetNameRule.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Trimmed.h"
#include "engine/data/Fields.h"
#include "engine/text/Format.h"

namespace Tavrin::Omber::AssetTypeToBundleNameConverter {
namespace {

// Serves as the index into kExtensions, so both lists need the same order. Name is for assets that
// are asked for by their bare key, without folder or ending.
enum class LoadingType { Name, PngImage, JpgImage, WavAudio, Mp3Audio, Asset, Prefab };

// The endings are part of the names: what a file holds is told by its bytes.
constexpr std::string_view kExtensions[] = {"", "png", "jpg", "wav", "mp3", "asset", "prefab"};

// ---- What follows the beginning of a bundle's name, from the name of the asset's file ------------------------------

std::string CharacterGroup(std::string_view name) { return GetCharacterModelGroup(name, 5); }
// Larger groups make fewer bundles: h0123s3 falls into group_3 here, as 123 / 40 is 3, but into
// group_24 with the groups of five above.
std::string AvatarGroup(std::string_view name) { return GetCharacterModelGroup(name, 40); }

// Case matters, since the name is lowered only after this: "main_01" gives "main", but "Main_01"
// gives "others".
std::string QuestPrefix(std::string_view name) {
    return name.starts_with("main") ? "main" : name.starts_with("char") ? "char" : "others";
}

std::string SceneChapter(std::string_view name) {
    const std::size_t first = name.find('_');
    // A name without an underscore is taken whole and gets no "scene_" before it.
    if (first == std::string_view::npos) return std::string(name);
    // Keeps what stands before the second underscore: "ch_01_02" gives "scene_ch_01". With just
    // one underscore, find returns npos and the whole name stays.
    return "scene_" + std::string(name.substr(0, name.find('_', first + 1)));
}

// "hit_heavy_2" goes to "hit"; without an underscore the whole name is the group.
std::string SFXPrefix(std::string_view name) { return std::string(name.substr(0, name.find('_'))); }
std::string AssetName(std::string_view name) { return std::string(name); }

// ---- The rules -----------------------------------------------------------------------------------------------------

struct Rule {
    BrenvaleAssetType type;
    // May hold capitals, as in "character/sdImage"; BundleNameOf lowers them.
    std::string_view bundleNameStarting;
    std::string (*concatRule)(std::string_view name);  // may be none
    // Ends in a slash, because the key is put right behind it.
    std::string_view relativePath;
    LoadingType loadingType;
    std::string_view source;  // what the project's files put before the key when they refer to it
};

using enum BrenvaleAssetType;
using enum LoadingType;

// Each kind but None has exactly one row. Kinds may share a bundle: the item icons and their
// offsets all lie in "item_icon". For CharacterAsset and h0123s3 the row gives the bundle
// "character/group_24" and a path that ends in "CharacterModel/h0123s3.asset".
constexpr Rule kRules[] = {
    {BuffAsset, "character/", CharacterGroup, "Assets/Game/Buff/asset/", Asset, ""},
    {VFXPrefab, "character/", CharacterGroup, "Assets/Game/FX/Prefab/", Prefab, "effects/"},
    {CharacterAsset, "character/", CharacterGroup, "Assets/Game/Character/BattleCharacter/CharacterModel/", Asset, ""},
    {CharacterImage_SD, "character/sdImage", nullptr, "Assets/Game/Character/Character_Image/Sd/", PngImage,
     "characters/"},
    {CharacterImage_AVATAR, "character/avatar/", AvatarGroup, "Assets/Game/Character/Character_Image/Avatar/", PngImage,
     "characters/"},
    {CharacterImage_MID, "character/midimage", nullptr, "Assets/Game/Character/Character_Image/Figure_m/", PngImage,
     "characters/"},
    {CharacterImage_LARGE, "character/largeimage/", CharacterGroup, "Assets/Game/Character/Character_Image/Figure/",
     JpgImage, "characters/"},
    {CharacterPortrait, "character/portrait", nullptr, "Assets/Game/Character/Character_Image/Icon/", PngImage,
     "characters/"},
    {CharacterTotem_MID, "character/symbol", nullptr, "Assets/Game/Character/Character_Image/Totem_m/", PngImage,
     "characters/"},
    {CharacterTotem, "character/symbol", nullptr, "Assets/Game/Character/Character_Image/Totem/", PngImage,
     "characters/"},
    {CharacterAutograph, "character/symbol", nullptr, "Assets/Game/Character/Character_Image/Autograph/", PngImage,
     "autographs/"},
    {UIOffset_Character, "character/", CharacterGroup, "Assets/Game/UI/Offset/Character/", Asset, ""},
    {CharacterPortrait_LARGE, "character/portrait", nullptr, "Assets/Game/Character/Character_Image/IconL/", PngImage,
     "characters/"},
    {ItemIconSmall, "item_icon", nullptr, "Assets/Game/UI/item/Journey_small/", PngImage, ""},
    {ItemIconMid, "item_icon", nullptr, "Assets/Game/UI/item/Mid/", PngImage, ""},
    {UIOffset_Item, "item_icon", nullptr, "Assets/Game/UI/Offset/Item/", Asset, ""},
    {ItemAnimationPrefab, "item_prefab", nullptr, "Assets/Game/UI/item/Animation/Prefab/", Prefab, "items/"},
    {GashaponBannerImage, "summon_image", nullptr, "Assets/Game/UI/Metagame/SummonPagePanel/Textures/Banners/", Prefab,
     "summon/banners/"},
    {GashaponBackgroundImage, "summon_image", nullptr, "Assets/Game/UI/Metagame/SummonPagePanel/Textures/Covers/",
     Prefab, "summon/covers/"},
    {MainPageImage, "main_page_image", nullptr, "Assets/Game/UI/Metagame/MainPagePanel/Prefabs/MainImages/", Prefab,
     "main_images/"},
    {CutsceneSequence, "cutscene/", QuestPrefix, "Assets/Game/Cutscene/Sequence/", Asset, ""},
    {CutsceneActor, "cutscene/actor", nullptr, "Assets/Game/Cutscene/ActorObject/", Prefab, "actors/"},
    {CutsceneDialogAsset, "cutscene/", QuestPrefix, "Assets/Game/Cutscene/DialogAsset/", Asset, ""},
    {EmotIcon, "cutscene/emoticon", nullptr, "Assets/Game/UI/emo/", Name, "emoticons/"},
    {LevelData_LevelScenePrefab, "leveldata/sceneprefab/", SceneChapter, "Assets/Game/LevelData/LevelScenePrefab/",
     Prefab, "levels/"},
    {Audio_SFX, "audioclip/sfx/", SFXPrefix, "Assets/Game/Audio/SFX/", WavAudio, ""},
    {Audio_Music, "audioclip/music/", AssetName, "Assets/Game/Audio/Music/", Mp3Audio, ""},
    {LevelData_Actor, "leveldata/maindata", nullptr, "Assets/Game/LevelData/LevelActorData/", Asset, ""},
    {LevelData_Event, "leveldata/maindata", nullptr, "Assets/Game/LevelData/LevelEventData/", Asset, ""},
    {LevelData_WaveSet, "leveldata/maindata", nullptr, "Assets/Game/LevelData/WaveSetData/", Asset, ""},
    {LevelData_EnemySet, "leveldata/enemyset", nullptr, "Assets/Game/LevelData/EnemySetData/", Asset, ""},
};

constexpr std::string_view kFigure = "_figure";

const Rule* FindRule(BrenvaleAssetType type) {
    const auto found = std::ranges::find(kRules, type, &Rule::type);
    return found == std::end(kRules) ? nullptr : found;
}

std::string_view FileName(std::string_view path) {
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so nothing is cut off. In the
    // same way a name without a dot is kept whole below.
    path.remove_prefix(path.rfind('/') + 1);
    return path.substr(0, path.rfind('.'));
}

std::string_view ExtensionOf(const Rule& rule) { return kExtensions[static_cast<std::size_t>(rule.loadingType)]; }

// The order of the steps counts: blanks at the ends are trimmed before the check for spaces, so
// only those inside the name are reported and replaced.
std::string BundleNameOf(const Rule& rule, std::string_view path) {
    std::string name(rule.bundleNameStarting);
    if (rule.concatRule) name += rule.concatRule(FileName(path));
    for (char& c : name) {
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    }
    name = std::string(Engine::Trimmed(name));

    const std::string_view type = NamesOf(rule.type).NameOf(static_cast<std::int64_t>(rule.type));
    if (name.contains(' ')) {
        // Logged before the replacement, so that the message shows the name with its spaces.
        Engine::Log::Warning(
            Engine::Format("BundleName of asset {0}.{1} is {2} which contain space. Space is replaced with underline.",
                           type, path, name));
        std::ranges::replace(name, ' ', '_');
    }
    // Looks at the key as it was passed in, not at the finished name, and only warns: the name is
    // returned all the same.
    if (!AssetNameRule::IsAssetNameSymbolValid(path)) {
        Engine::Log::Warning(Engine::Format("Asset {0}.{1} contains invalid symbol.", type, path));
    }
    return name;
}

}  // namespace

std::string GetBundleName(BrenvaleAssetType assetType, std::string_view assetPath) {
    const Rule* const rule = FindRule(assetType);
    return rule ? BundleNameOf(*rule, assetPath) : std::string();
}

std::string GetLoadingAssetPathOrName(BrenvaleAssetType assetType, std::string_view assetName) {
    const Rule* const rule = FindRule(assetType);
    if (!rule) return {};
    if (rule->loadingType == Name) return std::string(assetName);
    return Engine::Format("{0}{1}.{2}", rule->relativePath, assetName, ExtensionOf(*rule));
}

Dunmore::AssetId GetAssetId(BrenvaleAssetType assetType, std::string_view assetName) {
    // Checked first, since both calls below answer a missing rule with an empty string and not
    // with an error.
    if (!FindRule(assetType)) {
        throw Engine::Exception(
            Engine::Format("Rule not round: {0}", NamesOf(assetType).NameOf(static_cast<std::int64_t>(assetType))));
    }
    return {GetBundleName(assetType, assetName), GetLoadingAssetPathOrName(assetType, assetName)};
}

bool IsImageAssetType(BrenvaleAssetType assetType) {
    // A list of its own, not derived from loadingType: CharacterPortrait has PngImage in its rule
    // but isn't listed. A new kind of picture has to be entered here by hand.
    constexpr BrenvaleAssetType kImages[] = {CharacterImage_SD,    CharacterImage_AVATAR, CharacterImage_MID,
                                             CharacterImage_LARGE, CharacterTotem_MID,    CharacterTotem,
                                             CharacterAutograph,   ItemIconSmall,         ItemIconMid};
    return std::ranges::find(kImages, assetType) != std::end(kImages);
}

std::string GetCharacterModelGroup(std::string_view assetPath, int memberCount) {
    // Seven characters hold an id like h0123s3; what follows, as in "h0123s3_figure", has no
    // effect on the group.
    const std::string_view name = FileName(assetPath).substr(0, 7);
    // Has to come before the loop, which takes the characters 1 to 4 for digits without looking.
    if (!AssetNameRule::IsMatchCharacterAssetIdRegex(name)) return "others";
    int number = 0;
    for (const char digit : name.substr(1, 4)) number = number * 10 + (digit - '0');
    // Whole-number division: 120 to 124 share group_24 when memberCount is 5. memberCount must not
    // be 0.
    return "group_" + std::to_string(number / memberCount);
}

std::optional<std::string> GetSourceName(const Dunmore::AssetId& id) {
    for (const Rule& rule : kRules) {
        std::string_view name = id.AssetName;
        if (rule.loadingType == Name) {
            // The name carries no folder for this kind, so the bundle is what tells it apart.
            if (id.BundleName != rule.bundleNameStarting) continue;
        } else {
            if (!name.starts_with(rule.relativePath)) continue;
            name.remove_prefix(rule.relativePath.size());
            // Cuts off the ending that GetLoadingAssetPathOrName added. The last dot is looked
            // for, so one inside the key survives.
            name = name.substr(0, name.rfind('.'));
        }
        std::string source = std::string(rule.source) + std::string(name);
        // Pages call a figure by its size.
        if (rule.type == CharacterImage_LARGE && source.ends_with(kFigure)) {
            // "h0123s3_figure" comes out as "characters/h0123s3_large".
            source.replace(source.size() - kFigure.size(), kFigure.size(), "_large");
        }
        return source;
    }
    return std::nullopt;
}

}  // namespace Tavrin::Omber::AssetTypeToBundleNameConverter
