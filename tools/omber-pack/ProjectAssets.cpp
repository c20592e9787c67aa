#include "omber-pack/ProjectAssets.h"

#include <algorithm>

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "assets/records/UIOffsets.h"
#include "battle/view/effects/BuffAsset.h"
#include "data/design/AssetNameRule.h"
#include "engine/anim/AnimatorController.h"
#include "engine/anim/Clip.h"
#include "engine/anim/Graph.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/VideoPlayer.h"
#include "engine/render/Parameters.h"
#include "engine/render/Rig.h"
#include "engine/render/Texture.h"
#include "engine/scene/Templates.h"
#include "engine/text/Localization.h"
#include "omber-pack/Art.h"
#include "quest/preload/DialogAsset.h"
#include "sequencer/model/KSequence.h"

namespace Pack {
namespace {

namespace fs = std::filesystem;
using namespace Engine;
using Tavrin::Omber::BrenvaleAssetType;
using enum BrenvaleAssetType;
namespace Names = Tavrin::Omber::AssetTypeToBundleNameConverter;
namespace Rule = Tavrin::Omber::AssetNameRule;

// ---- What a file is ------------------------------------------------------------------------------------------------

// How assets of a kind are stored. A reference leaves out the folder, except for templates.
struct Form {
    std::string_view folder, ending;
    const std::type_info* type;
    bool isNamedWithFolder = false;
};

const Form kForms[] = {
    {"art/rigs/", ".json", &typeid(Rig)},
    {"art/", ".material.json", &typeid(Material)},
    {"art/", ".pixels", &typeid(Sprite)},
    {"art/", ".json", &typeid(Sprite)},  // beside its pixels
    {"sounds/", ".ogg", &typeid(AudioClip)},
    {"videos/", ".json", &typeid(Video)},
    {"animations/", ".clip.json", &typeid(Clip)},
    {"animations/", ".animator.json", &typeid(AnimatorController)},
    {"animations/", ".graph.json", &typeid(Graph)},
    {"texts/", ".json", &typeid(LocalizationSource)},
    {"buffs/", ".json", &typeid(class BuffAsset)},
    {"battlers/", ".json", nullptr},
    {"sequences/", ".sequence.json", &typeid(Kyrra::KSequenceAsset)},
    {"dialogs/", ".json", &typeid(DialogAsset)},
    {"offsets/items/", ".json", &typeid(Tavrin::Omber::ItemUIOffsetAsset)},
    {"offsets/", ".json", &typeid(Tavrin::Omber::CharacterUIOffsetAsset)},
    {"scenes/", ".scene.json", nullptr, true},
    {"", ".template.json", &typeid(Template), true},
};

const Form* FormOf(std::string_view path) {
    const auto form = std::ranges::find_if(
        kForms, [&](const Form& form) { return path.starts_with(form.folder) && path.ends_with(form.ending); });
    return form == std::end(kForms) ? nullptr : form;
}

// ---- Where it is packed --------------------------------------------------------------------------------------------

// The rest, which nobody asks for by kind and key.
constexpr std::pair<std::string_view, std::string_view> kFolders[] = {
    {"art/effects/", "character/others"},
    {"art/pictures/", "ui/pictures"},
    {"art/grounds/", "ui/kit"},
    {"art/", "ui/kit"},
    {"animations/", "ui/pages"},
    {"bodies/", "character/others"},
    {"effects/", "character/others"},
    {"pages/", "ui/pages"},
    {"scenes/", "scene"},
    {"texts/", "localization"},
    {"videos/", "videos"},
    {"", "others"},
};

struct Place {
    BrenvaleAssetType type;
    std::vector<std::string> keys;
};

// What belongs to a character: a body, a movement. It lies beside its battler.
std::string BundleOfModel(std::string_view name) {
    const std::string model(name.substr(0, 5));
    return Names::GetBundleName(CharacterAsset, Rule::IsMatchCharacterModelIdRegex(model) ? model + "s3" : "none");
}

Place PictureOfCharacter(const std::string& name) {
    if (name.ends_with("_SD")) return {CharacterImage_SD, {name}};
    const std::string face = name.substr(name.rfind('_') + 1);
    if (face == "normal" || std::ranges::count(kMoods, face) > 0) return {CharacterImage_AVATAR, {name}};
    if (name.ends_with("_iconL")) return {CharacterPortrait_LARGE, {name}};
    if (name.ends_with("_icon")) return {CharacterPortrait, {name}};
    if (name.ends_with("_large")) return {CharacterImage_LARGE, {name.substr(0, name.rfind('_')) + "_figure"}};
    if (name.ends_with("_M")) return {CharacterTotem_MID, {name}};
    return {Rule::IsMatchCharacterAssetIdRegex(name) ? CharacterImage_MID : CharacterTotem, {name}};
}

// Kind and keys of what is asked for by them.
Place PlaceOf(std::string_view folder, const std::string& name, const ProjectFiles& files) {
    if (folder == "art/characters/") return PictureOfCharacter(name);
    if (folder == "art/emoticons/") return {EmotIcon, {name}};
    if (folder == "art/autographs/") return {CharacterAutograph, {name}};
    if (folder == "art/" && files.contains("art/" + name + "_M.pixels")) return {ItemIconSmall, {name}};
    if (folder == "art/" && name.ends_with("_M")) return {ItemIconMid, {name}};
    if (folder == "sounds/") return {name.starts_with("music_") ? Audio_Music : Audio_SFX, {name}};
    if (folder == "effects/") return {VFXPrefab, {name}};
    if (folder == "main_images/") return {MainPageImage, {name}};
    if (folder == "summon/banners/") return {GashaponBannerImage, {name}};
    if (folder == "summon/covers/") return {GashaponBackgroundImage, {name}};
    if (folder == "levels/") return {LevelData_LevelScenePrefab, {name}};
    if (folder == "actors/") return {CutsceneActor, {name}};
    if (folder == "buffs/") return {BuffAsset, {name}};
    if (folder == "sequences/") return {CutsceneSequence, {name}};
    if (folder == "dialogs/") return {CutsceneDialogAsset, {name}};
    if (folder == "offsets/") {
        if (!Rule::IsMatchCharacterModelIdRegex(name)) return {UIOffset_Character, {name}};
        Place place{UIOffset_Character, {}};
        for (int look = kFirstLook; look <= kLastLook; ++look) {
            place.keys.push_back(Rule::AssetIdToUIOffsetName(name, look));
        }
        return place;
    }
    if (folder == "offsets/items/") return {UIOffset_Item, {name}};
    if (folder == "battlers/") {
        Place place{CharacterAsset, {}};
        // One file serves all ranks, in their plain look and in others.
        for (int rank = 1; Rule::IsMatchCharacterModelIdRegex(name) && rank <= kLastRank; ++rank) {
            place.keys.push_back(Rule::ModelIdToAssetId(name, rank));
            place.keys.push_back(Rule::AssetIdToFullAssetId(name, rank));
        }
        if (place.keys.empty()) place.keys = {name};
        // A coat has a file of its own.
        if (Rule::IsMatchCharacterAssetIdRegex(name)) place.keys.push_back(Rule::AssetIdToFullAssetId(name));
        return place;
    }
    return {None, {}};
}

void Put(ProjectAsset& asset, std::string_view path, std::string_view ending, const ProjectFiles& files) {
    const std::string folder(path.substr(0, path.rfind('/') + 1));
    std::string file(path.substr(folder.size()));
    file.resize(file.size() - ending.size());
    const Place place = PlaceOf(folder, file, files);
    for (const std::string& key : place.keys) {
        const auto id = Names::GetAssetId(place.type, key);
        asset.bundle = id.BundleName;
        asset.names.emplace(id.AssetName, Names::GetSourceName(id).value());
    }
    if (!place.keys.empty()) return;
    asset.names.emplace(asset.name, asset.name);
    if (folder == "art/rigs/" || folder == "bodies/") {
        asset.bundle = BundleOfModel(file);
    } else {
        asset.bundle =
            std::ranges::find_if(kFolders, [&](const auto& entry) { return path.starts_with(entry.first); })->second;
    }
}

// Each character's bundle holds his offsets: those of all, unless he has a file of his own.
void ShareOffsets(ProjectFiles& files) {
    const auto all = files.extract("offsets/all.json");
    if (!all) return;
    constexpr std::string_view kBattlers = "battlers/";
    for (auto file = files.lower_bound(std::string(kBattlers));
         file != files.end() && file->first.starts_with(kBattlers); ++file) {
        const std::string name = file->first.substr(kBattlers.size());
        if (Rule::IsMatchCharacterModelIdRegex(fs::path(name).stem().string()))
            files.emplace("offsets/" + name, all.mapped());
    }
}

}  // namespace

ProjectFiles FindProjectFiles(const fs::path& content, const fs::path& output) {
    ProjectFiles files;
    // What people write holds over what was baked. What was drawn or composed is there only as it was baked.
    for (const fs::path& root : {content, output}) {
        for (const auto& entry : fs::recursive_directory_iterator(root)) {
            if (!entry.is_regular_file()) continue;
            const std::string path = entry.path().lexically_relative(root).generic_string();
            const bool isDrawn = root == content && (path.starts_with("art/") || path.starts_with("sounds/")) &&
                                 !path.ends_with(".material.json");
            if (!isDrawn && FormOf(path)) files.emplace(path, entry.path());
        }
    }
    ShareOffsets(files);
    return files;
}

std::vector<ProjectAsset> FindAssets(const ProjectFiles& files) {
    std::map<std::pair<std::string, const std::type_info*>, ProjectAsset> assets;
    for (const auto& [path, file] : files) {
        const Form& form = *FormOf(path);
        const std::string_view stem = std::string_view(path).substr(0, path.size() - form.ending.size());
        const std::string name(stem.substr(form.isNamedWithFolder ? 0 : form.folder.size()));
        ProjectAsset& asset = assets[{std::string(stem), form.type}];
        asset.files.push_back(path);
        if (!asset.bundle.empty()) continue;
        asset.name = name;
        asset.type = form.type;
        asset.isScene = path.ends_with(".scene.json");
        Put(asset, path, form.ending, files);
    }
    std::vector<ProjectAsset> all;
    for (auto& [key, asset] : assets) all.push_back(std::move(asset));
    return all;
}

}  // namespace Pack
