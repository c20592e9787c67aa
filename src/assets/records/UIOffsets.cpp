/*
 * Loads the tables that place figures and item pictures in the interface, and turns their entries
 * into scales and cropped sprites. LoadByKey gets a stored asset from the factory and returns a
 * copy of its record. The scales and crops take their widths from GetOffsetByType.
 * AddOffsetLoaders registers the readers that make the two kinds of assets from JSON files.
 */
#include "assets/records/UIOffsets.h"

#include <algorithm>

#include "assets/AssetFactory.h"
#include "data/design/AssetNameRule.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/render/Texture.h"

namespace Tavrin::Omber {

using namespace Engine;

namespace {

// Indexed by Type, so a new place needs its width at the same position, and OFFSET_COUNT has to
// grow with it.
constexpr float kInitialWidths[CharacterUIOffset::OFFSET_COUNT] = {600, 2048, 703, 2288, 2288, 120, 120, 703, 260, 703};
constexpr float kUnscaledFigure = 2280, kUnscaledItem = 1100;

template <class A>
auto LoadModel(AssetFactory& factory, BrenvaleAssetType type, const std::string& key) {
    const auto asset = factory.LoadAssetFromBundle<A>(type, key);
    // The record is copied, so a caller may change its table without touching the loaded asset.
    return asset ? std::optional(asset->Model) : std::nullopt;
}

// One without a file of its own has that of its model, and a model without one that of all.
template <class A>
void AddLoader(Assets& assets, const std::string& folder) {
    assets.AddLoader<A>([folder](Assets& assets, std::string_view name) {
        std::string path = folder + std::string(name) + ".json";
        auto text = assets.Read(path);
        // Only names that begin like a character's model fall back to shared files; others fail
        // right after the first try.
        if (!text && AssetNameRule::IsMatchCharacterModelIdRegex(name.substr(0, 5))) {
            path = folder + AssetNameRule::AssetIdToModelId(name) + ".json";
            text = assets.Read(path);
            // The assignment inside the call keeps path on the file tried last, which the
            // exception and ReadJson name.
            if (!text) text = assets.Read(path = folder + "all.json");
        }
        if (!text) throw Exception("there is no file " + path);
        auto asset = std::make_unique<A>();
        ReadJson(*text, *asset, {.file = path, .strict = true});
        return asset;
    });
}

}  // namespace

std::optional<CharacterUIOffset> CharacterUIOffset::LoadByKey(AssetFactory& factory, const std::string& key) {
    return LoadModel<CharacterUIOffsetAsset>(factory, BrenvaleAssetType::UIOffset_Character, key);
}

UIOffset CharacterUIOffset::GetOffsetByType(Type type) const {
    const auto index = static_cast<std::size_t>(type);
    // Both a table that is too short and an empty entry lead to the line below, where FigureUI,
    // say, gets a width of 2288 and no shift.
    if (index < offsetTable.size() && offsetTable[index]) return *offsetTable[index];
    return {.FinalWidth = kInitialWidths[index], .Shift = {}};
}

float CharacterUIOffset::GetScaleByType(Type type) const {
    if (type != Type::FigureUI && type != Type::FigureFull) return 1;
    // With the initial width this is 2288 / 2280, or just over 1.
    return GetOffsetByType(type).FinalWidth / kUnscaledFigure;
}

AssetRef<Sprite> CharacterUIOffset::GetCropSpriteByType(Type type, float cropWidth, float cropHeight,
                                                        Vector2 extraShift, const AssetRef<Sprite>& oldSprite) const {
    const UIOffset offset = GetOffsetByType(type);
    // The height follows from the picture's proportions: a sprite of 300 by 400 shown 600 wide is
    // 800 high. A window of 300 by 200 is then 0.5 by 0.25 of it, and a shift of (60, 80) becomes
    // (0.1, 0.1).
    const float width = offset.FinalWidth, height = width * oldSprite->rect.height / oldSprite->rect.width;
    const Vector2 shift = offset.Shift + extraShift;
    return GetCropSprite({shift.x / width, shift.y / height}, cropWidth / width, cropHeight / height, oldSprite);
}

AssetRef<Sprite> CharacterUIOffset::GetCropSprite(Vector2 shift, float cropWidth, float cropHeight,
                                                  const AssetRef<Sprite>& oldSprite) {
    const Rect& source = oldSprite->rect;
    // Shifting the picture right moves the window left over it, hence the minus. With shift 0.1
    // and width 0.5, x is 0.5 - 0.1 - 0.25 = 0.15.
    const float x = std::clamp(0.5f - shift.x - cropWidth * 0.5f, 0.0f, 1.0f);
    const float y = std::clamp(shift.y + 0.5f - cropHeight * 0.5f, 0.0f, 1.0f);
    // A window past the right or top edge is cut narrower, while one that would start below 0 is
    // moved to 0 and keeps its size, up to the whole picture.
    const float right = std::min(x + cropWidth, 1.0f), top = std::min(y + cropHeight, 1.0f);
    auto sprite = std::make_unique<Sprite>(oldSprite->texture,
                                           Rect(source.x + x * source.width, source.y + y * source.height,
                                                (right - x) * source.width, (top - y) * source.height),
                                           oldSprite->pivot);
    sprite->pixelsPerUnit = oldSprite->pixelsPerUnit;
    return AssetRef<Sprite>(std::move(sprite));
}

std::optional<ItemUIOffset> ItemUIOffset::LoadByKey(AssetFactory& factory, const std::string& key) {
    return LoadModel<ItemUIOffsetAsset>(factory, BrenvaleAssetType::UIOffset_Item, key);
}

float ItemUIOffset::GetScaleByType(Type type) const {
    // The initial width gives 293 / 1100, about 0.27.
    return type == Type::Large ? GetOffsetByType(type).FinalWidth / kUnscaledItem : 1;
}

void AddOffsetLoaders(Assets& assets) {
    AddLoader<CharacterUIOffsetAsset>(assets, "offsets/");
    AddLoader<ItemUIOffsetAsset>(assets, "offsets/items/");
}

}  // namespace Tavrin::Omber
