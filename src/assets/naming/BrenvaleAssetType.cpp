/*
 * Gives the kinds of assets their names as text, which the converter puts into its warnings and
 * errors.
 */
#include "assets/naming/BrenvaleAssetType.h"

#include "engine/data/EnumNames.h"

namespace Tavrin::Omber {

// Has to be kept in step with the enum: it lists all its members, None included, in the same
// order.
ENUM_NAMES(BrenvaleAssetType, Name, None, BuffAsset, VFXPrefab, CharacterAsset, CharacterImage_SD,
           CharacterImage_AVATAR, CharacterImage_MID, CharacterImage_LARGE, CharacterPortrait, CharacterTotem_MID,
           CharacterTotem, CharacterAutograph, UIOffset_Character, CharacterPortrait_LARGE, ItemIconSmall, ItemIconMid,
           UIOffset_Item, ItemAnimationPrefab, GashaponBannerImage, GashaponBackgroundImage, MainPageImage,
           CutsceneSequence, CutsceneActor, CutsceneDialogAsset, EmotIcon, LevelData_LevelScenePrefab, Audio_SFX,
           Audio_Music, LevelData_Actor, LevelData_Event, LevelData_WaveSet, LevelData_EnemySet)

}  // namespace Tavrin::Omber
