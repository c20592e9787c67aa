/*
 * Checks how an asset's type and key become a bundle name and a path inside it, and how the name
 * of the authored file follows from these two. It is all work on strings, with no bundle opened.
 * GetSourceName is fed with what GetAssetId returns, so a changed naming rule can show up in both
 * tests.
 */
#include "assets/AssetFactory.h"
#include "assets/naming/AssetTypeToBundleNameConverter.h"

using namespace Tavrin::Omber;
using enum BrenvaleAssetType;
namespace Names = AssetTypeToBundleNameConverter;

// The number 0123 gives group_24 for a CharacterAsset but group_3 for an avatar, so the grouping
// depends on the type. Cutscenes go by their prefix, with others for tutorial; forest_01_b loses
// its last part and goes to scene_forest_01.
TEST(NamingTest, KindsAndKeysGiveBundlesAndPaths) {
    const struct {
        BrenvaleAssetType type;
        const char *key, *bundle, *path;
    } cases[] = {
        {CharacterAsset, "h0123s3_skin", "character/group_24",
         "Assets/Game/Character/BattleCharacter/CharacterModel/h0123s3_skin.asset"},
        {CharacterImage_AVATAR, "h0123s3_normal", "character/avatar/group_3",
         "Assets/Game/Character/Character_Image/Avatar/h0123s3_normal.png"},
        {BuffAsset, "common_buff", "character/others", "Assets/Game/Buff/asset/common_buff.asset"},
        {CharacterImage_SD, "h0001s3_SD", "character/sdimage",
         "Assets/Game/Character/Character_Image/Sd/h0001s3_SD.png"},
        {CutsceneSequence, "char_h0001_002_a", "cutscene/char", "Assets/Game/Cutscene/Sequence/char_h0001_002_a.asset"},
        {CutsceneSequence, "main_001_002", "cutscene/main", "Assets/Game/Cutscene/Sequence/main_001_002.asset"},
        {CutsceneSequence, "tutorial_001_001", "cutscene/others",
         "Assets/Game/Cutscene/Sequence/tutorial_001_001.asset"},
        {LevelData_LevelScenePrefab, "forest", "leveldata/sceneprefab/forest",
         "Assets/Game/LevelData/LevelScenePrefab/forest.prefab"},
        {LevelData_LevelScenePrefab, "forest_01_b", "leveldata/sceneprefab/scene_forest_01",
         "Assets/Game/LevelData/LevelScenePrefab/forest_01_b.prefab"},
        {Audio_SFX, "ui_click", "audioclip/sfx/ui", "Assets/Game/Audio/SFX/ui_click.wav"},
        {Audio_Music, "music_ui_map", "audioclip/music/music_ui_map", "Assets/Game/Audio/Music/music_ui_map.mp3"},
        {EmotIcon, "smile", "cutscene/emoticon", "smile"},
    };
    for (const auto& [type, key, bundle, path] : cases) {
        EXPECT_EQ(Names::GetAssetId(type, key), (Tavrin::Dunmore::AssetId{bundle, path}));
    }
    // A type without a rule gives empty strings when asked for one half, but throws when asked for
    // the whole id. The message is compared in full.
    EXPECT_EQ(Names::GetBundleName(None, "a"), "");
    EXPECT_EQ(Names::GetLoadingAssetPathOrName(None, "a"), "");
    EXPECT_THAT([] { Names::GetAssetId(None, "a"); },
                testing::ThrowsMessage<Engine::Exception>("Rule not round: None"));
}

TEST(NamingTest, SpacesAndOddSymbolsAreLogged) {
    Engine::TestApp app;
    // The space is replaced, while the exclamation mark is only reported and stays in the name.
    // The app must exist first, as it collects the log.
    EXPECT_EQ(Names::GetBundleName(Audio_Music, "a song"), "audioclip/music/a_song");
    EXPECT_EQ(Names::GetBundleName(Audio_Music, "!"), "audioclip/music/!");
    EXPECT_THAT(app.Logged(Engine::LogLevel::Warning),
                testing::ElementsAre("BundleName of asset Audio_Music.a song is audioclip/music/a song which contain "
                                     "space. Space is replaced with underline.",
                                     "Asset Audio_Music.! contains invalid symbol."));
}

TEST(NamingTest, TheAuthoredFileFollowsFromTheName) {
    const auto source = [](BrenvaleAssetType type, const char* key) {
        // Only the bundle and path go in, so the kind must follow from them: h0001s3_figure among
        // the LARGE images leads to h0001s3_large. A missing source shows as "none".
        return Names::GetSourceName(Names::GetAssetId(type, key)).value_or("none");
    };
    EXPECT_EQ(source(VFXPrefab, "bun"), "effects/bun");
    EXPECT_EQ(source(EmotIcon, "Joy"), "emoticons/Joy");
    EXPECT_EQ(source(CharacterImage_LARGE, "h0001s3_figure"), "characters/h0001s3_large");
    EXPECT_EQ(source(Audio_SFX, "ui_click"), "ui_click");
    EXPECT_EQ(Names::GetSourceName({"ui/pages", "pages/home"}), std::nullopt);
}

TEST(NamingTest, ReferenceKeysLeadBack) {
    std::string key;
    EXPECT_EQ(AssetFactory::RuntimeRefKey(CharacterAsset, "h0001s3"), "CharacterAsset#h0001s3");
    // The part before # is the type, and the rest goes out through key. Case counts, so a
    // lower-case type name is refused.
    EXPECT_EQ(AssetFactory::RuntimRefKeyToType("CharacterAsset#h0001s3", key), CharacterAsset);
    EXPECT_EQ(key, "h0001s3");
    EXPECT_THROW(AssetFactory::RuntimRefKeyToType("characterasset#h0001s3", key), Engine::Exception);
}
