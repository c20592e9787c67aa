/*
 * Numbers the kinds of assets that the naming rules tell apart, and declares the lookup of their
 * names.
 */
#pragma once

#include <cstdint>

namespace Engine {
// Declared only, which is enough for the reference that NamesOf returns.
struct EnumTable;
}

namespace Tavrin::Omber {

// The kinds of assets that are asked for by a short key.
enum class BrenvaleAssetType : std::int32_t {
    // Has no naming rule, so GetBundleName returns an empty string and GetAssetId throws.
    None = 0,

    // The numbers are written out and leave gaps, such as 34 and 35, so a new kind can be added
    // without shifting the others.
    BuffAsset = 10,
    VFXPrefab = 11,
    CharacterAsset = 12,
    CharacterImage_SD = 14,
    CharacterImage_AVATAR = 15,
    CharacterImage_MID = 16,
    CharacterImage_LARGE = 17,
    CharacterPortrait = 18,
    CharacterTotem_MID = 19,
    CharacterTotem = 20,
    CharacterAutograph = 21,
    UIOffset_Character = 22,
    CharacterPortrait_LARGE = 23,

    ItemIconSmall = 30,
    ItemIconMid = 31,
    UIOffset_Item = 32,
    ItemAnimationPrefab = 33,
    GashaponBannerImage = 36,
    GashaponBackgroundImage = 37,
    MainPageImage = 38,

    CutsceneSequence = 40,
    CutsceneActor = 41,
    CutsceneDialogAsset = 42,
    EmotIcon = 43,
    LevelData_LevelScenePrefab = 44,

    Audio_SFX = 50,
    Audio_Music = 51,

    LevelData_Actor = 100,
    LevelData_Event = 101,
    LevelData_WaveSet = 102,
    LevelData_EnemySet = 103,
};
const Engine::EnumTable& NamesOf(BrenvaleAssetType);

}  // namespace Tavrin::Omber
