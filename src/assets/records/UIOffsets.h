#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "assets/records/WrapperAsset.h"
#include "engine/math/Vector.h"

namespace Engine {
class Assets;
class Sprite;
}  // namespace Engine

namespace Tavrin::Omber {

class AssetFactory;

// How a figure is drawn in one place of the interface.
struct UIOffset {
    float FinalWidth = 600;
    Engine::Vector2 Shift;
    float RotateDegree = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("FinalWidth", FinalWidth);
        v("Shift", Shift);
        v("RotateDegree", RotateDegree);
    }
    friend bool operator==(const UIOffset&, const UIOffset&) = default;
};

// A character's figure in all places.
class CharacterUIOffset {
public:
    enum class Type : std::int32_t {
        AssistSD,
        Summary,
        FigureMidHead,
        FigureUI,
        FigureFull,
        FightArrangementRig,
        HeroInformationRig,
        EditTeamAssistSD,
        RankUpFigure,
        PortraitFigure,
    };
    static constexpr std::size_t OFFSET_COUNT = 10;

    // What the factory has loaded under this key, "h0001s3_UIOffset"; none when it has nothing.
    static std::optional<CharacterUIOffset> LoadByKey(AssetFactory& factory, const std::string& key);

    // A place that was stored empty, or is newer than what was stored, is as in a new table.
    UIOffset GetOffsetByType(Type type) const;
    float GetScaleByType(Type type) const;
    // The part of a picture that is seen through a window of this size, in the place's own units.
    Engine::AssetRef<Engine::Sprite> GetCropSpriteByType(Type type, float cropWidth, float cropHeight,
                                                         Engine::Vector2 extraShift,
                                                         const Engine::AssetRef<Engine::Sprite>& oldSprite) const;
    // The same, in shares of the picture.
    static Engine::AssetRef<Engine::Sprite> GetCropSprite(Engine::Vector2 shift, float cropWidth, float cropHeight,
                                                          const Engine::AssetRef<Engine::Sprite>& oldSprite);

    void Fields(Engine::FieldVisitor& v) { v("offsetTable", offsetTable); }

    std::vector<std::optional<UIOffset>> offsetTable;  // by Type
};
class CharacterUIOffsetAsset final : public WrapperAsset<CharacterUIOffset> {};

// An item's picture.
class ItemUIOffset {
public:
    enum class Type : std::int32_t { Large };
    static constexpr std::size_t OFFSET_COUNT = 1;

    static std::optional<ItemUIOffset> LoadByKey(AssetFactory& factory, const std::string& key);

    const UIOffset& GetOffsetByType(Type type) const { return offsetTable.at(static_cast<std::size_t>(type)); }
    float GetScaleByType(Type type) const;

    void Fields(Engine::FieldVisitor& v) { v("offsetTable", offsetTable); }

    std::vector<UIOffset> offsetTable{{.FinalWidth = 293, .Shift = {}}};
};
class ItemUIOffsetAsset final : public WrapperAsset<ItemUIOffset> {};

// The files offsets/<key>.json and offsets/items/<key>.json; offsets/h0001.json serves all looks of a
// character, and offsets/all.json all characters without such a file.
void AddOffsetLoaders(Engine::Assets& assets);

}  // namespace Tavrin::Omber
