/*
 * Checks stored display offsets and their defaults, the cropping of sprites, and the scene
 * components that hand out sounds and judges. The offset test writes JSON into a folder, registers
 * it as a source and reads it back in two ways: through AssetFactory, whose queue is updated
 * first, and straight from Assets. The other tests build what they need in memory.
 */
#include "assets/AssetFactory.h"
#include "assets/Classes.h"
#include "assets/LooseAssetLoader.h"
#include "assets/loading/BundleLoaderModel.h"
#include "assets/records/AudioCollector.h"
#include "assets/records/EnemyActionJudge.h"
#include "assets/records/UIOffsets.h"
#include "engine/assets/Assets.h"
#include "engine/io/Files.h"
#include "engine/render/Texture.h"

using namespace Engine;
using namespace Tavrin::Omber;
using Place = CharacterUIOffset::Type;

namespace {

AssetRef<Sprite> Picture(int width, int height) {
    return AssetRef<Sprite>(
        std::make_unique<Sprite>(AssetRef<Texture>(std::make_unique<Texture>(Pixels(width, height)))));
}

}  // namespace

TEST(RecordsTest, OffsetsThatWereStoredEarlierKnowNewerPlaces) {
    TestApp app;
    const PassingFolder folder;
    Files::CreateFolder(folder.Path() + "/offsets");
    // Entries belong to places by index: the first is AssistSD, the third FigureMidHead. The null
    // holds the second slot open, and places without a stored entry get defaults, such as the 2048
    // and 260 expected below.
    Files::Write(folder.Path() + "/offsets/h0001s3_UIOffset.json",
                 R"({"Model": {"offsetTable": [{"FinalWidth": 1}, null, {"FinalWidth": 3, "Shift": [5, 6]}]}})");
    app.Part<Assets>().AddSource(std::make_shared<FolderSource>(folder.Path()));
    AddOffsetLoaders(app.Part<Assets>());
    AssetBundles::BundleLoaderModel queue;
    auto& factory = app.Part<AssetFactory>();
    factory.Initialize(queue);
    app.Part<SingletonIsBad>().AssetSessionForAssetFactory = LooseAssetLoader(app).CreateSession();
    factory.AsyncLoadAssetFromBundle<CharacterUIOffsetAsset>(BrenvaleAssetType::UIOffset_Character, "h0001s3_UIOffset",
                                                             true, AssetBundles::TaskPriority::High);
    // The request above waits in the queue, so it has to be worked off before LoadByKey() asks for
    // the result.
    queue.Update();

    const auto offset = CharacterUIOffset::LoadByKey(factory, "h0001s3_UIOffset");
    ASSERT_TRUE(offset);
    const auto width = [&](Place place) { return offset->GetOffsetByType(place).FinalWidth; };
    EXPECT_EQ(width(Place::AssistSD), 1);
    EXPECT_EQ(width(Place::Summary), 2048);
    EXPECT_EQ(offset->GetOffsetByType(Place::FigureMidHead), (UIOffset{3, {5, 6}, 0}));
    EXPECT_EQ(width(Place::RankUpFigure), 260);
    EXPECT_FLOAT_EQ(offset->GetScaleByType(Place::FigureUI), 2288.0f / 2280);
    EXPECT_EQ(offset->GetScaleByType(Place::Summary), 1);
    EXPECT_FLOAT_EQ(ItemUIOffset().GetScaleByType(ItemUIOffset::Type::Large), 293.0f / 1100);
    EXPECT_FALSE(CharacterUIOffset::LoadByKey(factory, "h0002s3_UIOffset"));

    // No file bears the full name of either look, so the one named by the part before "s3" or "s5"
    // serves both. Further down, h0003 has not even that and falls back to all.json.
    Files::Write(folder.Path() + "/offsets/h0002.json", R"({"Model": {"offsetTable": [{"FinalWidth": 7}]}})");
    for (const char* look : {"h0002s3_UIOffset", "h0002s5_UIOffset"}) {
        const auto shared = app.Part<Assets>().Load<CharacterUIOffsetAsset>(look);
        ASSERT_TRUE(shared) << look;
        EXPECT_EQ(shared->Model.GetOffsetByType(Place::AssistSD).FinalWidth, 7);
    }
    Files::Write(folder.Path() + "/offsets/all.json", R"({"Model": {"offsetTable": [{"FinalWidth": 8}]}})");
    const auto all = app.Part<Assets>().Load<CharacterUIOffsetAsset>("h0003s3_UIOffset");
    ASSERT_TRUE(all);
    EXPECT_EQ(all->Model.GetOffsetByType(Place::AssistSD).FinalWidth, 8);
}

TEST(RecordsTest, CropsStayInsideThePicture) {
    const auto picture = Picture(100, 200);
    const auto crop = [&](Vector2 shift, float width, float height) {
        return CharacterUIOffset::GetCropSprite(shift, width, height, picture)->rect;
    };
    EXPECT_EQ(crop({0, 0}, 0.5f, 0.5f), Rect(25, 50, 50, 100));
    // Positive shifts move the crop left and towards higher y, as fractions of the picture: x = 25
    // - 0.25 * 100 = 0 and y = 50 + 0.25 * 200 = 100.
    EXPECT_EQ(crop({0.25f, 0.25f}, 0.5f, 0.5f), Rect(0, 100, 50, 100));
    // Unclipped, this would span x from 75 to 125 and be 400 high; what lies outside the picture
    // is cut off. In the next case nothing is left, and the width stops at 0.
    EXPECT_EQ(crop({-0.5f, 0}, 0.5f, 2), Rect(75, 0, 25, 200));
    EXPECT_EQ(crop({-2, 0}, 0.5f, 2), Rect(100, 0, 0, 200));

    // 120 units wide and 240 high, seen through 60 by 60.
    const auto window = CharacterUIOffset().GetCropSpriteByType(Place::HeroInformationRig, 60, 60, {0, 60}, picture);
    // 60 of 120 units is half of 100 pixels, and 60 of 240 a quarter of 200, so the window is 50
    // by 50. The shift is a quarter too: y = 75 + 50 = 125.
    EXPECT_EQ(window->rect, Rect(25, 125, 50, 50));
    EXPECT_EQ(window->texture, picture->texture);
}

TEST(RecordsTest, ASceneBringsItsSoundsAndEnemiesTheirOwnJudges) {
    TestApp app(RegisterAssets);
    auto* object = app.Create("Boss");
    auto* sounds = object->AddComponent<AudioCollector>();
    const AssetRef<AudioClip> click(std::make_unique<AudioClip>("click", 1.0f));
    sounds->audios = {{"silent", nullptr}, {"click", click}};
    EXPECT_EQ(sounds->GetClip("click"), click);
    EXPECT_FALSE(sounds->GetClip("silent"));
    EXPECT_FALSE(sounds->GetClip("Click"));
    EXPECT_THAT(app.Logged(LogLevel::Warning),
                testing::ElementsAre("Cannot find audio silent", "Cannot find audio Click"));

    auto* first = object->AddComponent<EnemyActionJudgeContainer>();
    auto* second = object->AddComponent<EnemyActionJudgeContainer>();
    EXPECT_EQ(first->GetJudge(), nullptr);
    EXPECT_THAT(app.Logged(LogLevel::Error), testing::ElementsAre("No AI model in Boss."));
    // Both containers share one asset, yet each has a judge of its own and returns that same one
    // on later calls.
    first->Asset = second->Asset = AssetRef<EnemyActionJudgeAsset>(std::make_unique<EnemyActionJudgeAsset>());
    EXPECT_EQ(first->GetJudge(), first->GetJudge());
    EXPECT_NE(first->GetJudge(), second->GetJudge());
}
