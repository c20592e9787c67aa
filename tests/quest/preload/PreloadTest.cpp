#include "assets/LooseAssetLoader.h"
#include "assets/loading/BundleLoaderModel.h"
#include "assets/records/UIOffsets.h"
#include "battle/view/effects/BuffAsset.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "quest/preload/EnemySet.h"
#include "quest/preload/QuestBundleOperation.h"
#include "quest/preload/StoredAssets.h"

using namespace Engine;
using namespace Tavrin::Omber;
using AssetBundles::TaskPriority;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;
using testing::ElementsAre;
using enum BrenvaleAssetType;

namespace {

// A project whose files are all there: what it is asked for is noted.
struct Project : IAssetSource {
    std::set<std::string> read;
    std::map<std::string, std::string, std::less<>> files;

    std::optional<std::string> Read(std::string_view path) override {
        read.emplace(path);
        if (const auto file = files.find(path); file != files.end()) return file->second;
        if (path.ends_with(".template.json")) return R"({"name": "x"})";
        if (path.starts_with("buffs/")) return "{}";
        return std::nullopt;
    }
};

struct Level : IPreloadLevel {
    std::map<std::string, EnemySetModel> sets;
    std::vector<std::string> loaded;
    std::string talk;
    int steps = 1;  // that a battler takes

    std::string MainAudio() const override { return "music_main"; }
    std::string BattleAudio() const override { return "music_common_battle"; }
    const EnemySetModel* FindEnemySet(const std::string& name) const override {
        const auto found = sets.find(name);
        return found == sets.end() ? nullptr : &found->second;
    }
    std::string GetActorKey(const std::string&) const override { return "e0007s1"; }
    std::string ConcateWithLocale(const std::string& key) const override { return key + "_dialog_english"; }
    void LoadDialogListFromBundle(const std::string& name) override { talk = name; }
    Tavrin::Tessel::MonadPtr<AssetRef<BattleCharacterAsset>> LoadCharacterAssetFromBundle(
        const std::string& name) override {
        return Tavrin::Tessel::Monad::Do<AssetRef<BattleCharacterAsset>>([this, name](auto& job) -> Routine {
            loaded.push_back(name);
            for (int i = 0; i < steps; ++i) co_yield NextFrame;
            if (name == "nobody") co_return job.Fail(MakeError("ASSET_NOT_EXISTS"));
            auto asset = std::make_unique<BattleCharacterAsset>();
            asset->ReferenceBuffKeysForBattle = {"sun"};
            asset->ReferenceEffectKeysForBattle = {"bun"};
            asset->ReferenceEffectKeysForAssist = {"kite"};
            job.Accept(AssetRef<BattleCharacterAsset>(std::move(asset)));
        });
    }
};

struct PreloadTest : testing::Test {
    TestApp app;
    std::shared_ptr<Project> project = std::make_shared<Project>();
    AssetBundles::BundleLoaderModel queue;
    AssetFactory& factory = app.Part<AssetFactory>();
    Level level;

    PreloadTest() {
        OpenProject(app, [](Registry&) {});
        app.Part<BuffAssets>();
        AddOffsetLoaders(app.Part<Assets>());
        AddQuestLoaders(app.Part<Assets>());
        app.Part<Assets>().AddSource(project);
        factory.Initialize(queue);
        app.Part<SingletonIsBad>().AssetSessionForAssetFactory = LooseAssetLoader(app).CreateSession();
    }
    template <class T, class... Arguments>
    std::shared_ptr<T> Make(const Arguments&... arguments) {
        return std::make_shared<T>(factory, level, arguments...);
    }
    // The error, if any.
    std::string Finish(const std::shared_ptr<QuestBundleOperation>& operation) {
        queue.AddTask(operation, {}, TaskPriority::Seq);
        for (int i = 0; i < 100 && queue.TaskCount() > 0; ++i) queue.Update();
        EXPECT_EQ(queue.TaskCount(), 0);
        EXPECT_TRUE(operation->IsDone());
        return operation->Error() ? operation->Error()->Text() : "";
    }
    bool Has(BrenvaleAssetType type, const std::string& key) { return factory.GetLoadedAsset(type, key) != nullptr; }
};

using Keys = std::vector<std::string>;

}  // namespace

TEST_F(PreloadTest, AQuestLoadsItsTeamPictureByPictureAndGivesItBack) {
    const auto quest = Make<QuestDataBundleOperation>("main_001_002a", "forest_01", Keys{"bread"},
                                                      Keys{"h0001s1_skin", "h0000s0"}, Keys{"h0002s4_skin"});
    EXPECT_EQ(Finish(quest), "");
    EXPECT_FLOAT_EQ(quest->CurrentProgress(), 1);
    EXPECT_THAT(level.loaded, testing::UnorderedElementsAre("h0001s1_skin", "h0002s4_skin", "SummonSlot"));
    EXPECT_EQ(level.talk, "main_001_002_dialog_english");
    const std::pair<BrenvaleAssetType, const char*> all[] = {{LevelData_LevelScenePrefab, "forest_01"},
                                                             {CharacterImage_SD, "h0002s4_SD"},
                                                             {CharacterImage_MID, "h0001s3"},
                                                             {CharacterImage_MID, "h0002s4"},
                                                             {Audio_Music, "music_main"},
                                                             {VFXPrefab, "bun"},
                                                             {VFXPrefab, "kite"},
                                                             {VFXPrefab, "Common_Die01"},
                                                             {BuffAsset, "sun"},
                                                             {ItemIconSmall, "bread"},
                                                             {CharacterAsset, "SummonSlot"}};
    for (const auto& [type, key] : all) EXPECT_TRUE(Has(type, key)) << key;
    quest->Release();
    for (const auto& [type, key] : {all[0], all[1], all[4], all[5], all[6], all[7], all[8]})
        EXPECT_FALSE(Has(type, key)) << key;
    EXPECT_TRUE(Has(ItemIconSmall, "bread"));

    EXPECT_THROW(Make<QuestDataBundleOperation>("event_01", "a", Keys(), Keys(), Keys()), Exception);
}

TEST_F(PreloadTest, ABattlerBeginsOnceTheOneBeforeIsHalfDone) {
    level.steps = 3;
    QuestBundleOperations team;
    for (const char* id : {"h0001s3", "h0002s3"}) {
        team.push_back(std::make_unique<BattleCharacterBundleOperation>(factory, level, id, false, false));
    }
    for (int i = 0; i < 3; ++i) StepInOrder(team);
    EXPECT_THAT(level.loaded, ElementsAre("h0001s3"));
    StepInOrder(team);
    EXPECT_THAT(level.loaded, ElementsAre("h0001s3", "h0002s3"));
    EXPECT_FLOAT_EQ(ProgressOf(team), 0.5f);
}

TEST_F(PreloadTest, EnemiesAreFoundByNameOrByTheActorWhomTheyPlay) {
    EnemyCharacterData actor("Boss", 0, 1, 1, 1);
    actor.character.type = BattleCharacterName::Type::Actor;
    level.sets["first"].enemyList = {{"e0001s1", 0, 1, 1, 1}, actor};
    level.sets["empty"];
    level.sets["broken"].enemyList = {{"nobody", 0, 1, 1, 1}};
    EXPECT_EQ(Finish(Make<EnemySetBundleOperation>("first")), "");
    EXPECT_THAT(level.loaded, ElementsAre("e0001s1", "e0007s1"));
    EXPECT_EQ(Finish(Make<EnemySetBundleOperation>("other")), "EnemySet [other] cannot be found in LevelInfo.");
    EXPECT_EQ(Finish(Make<EnemySetBundleOperation>("empty")), "Get no enemy from EnemySet [empty]");
    EXPECT_EQ(Finish(Make<EnemySetBundleOperation>("broken")), "Fail to load character asset [nobody]");
}

TEST_F(PreloadTest, ACutsceneBringsWhatItsTimelinesName) {
    project->files["sequences/hour.sequence.json"] = R"({"timelines": [{"$type": "KAbstractOwnerTimeline",
        "targetList": ["SkillPerformer", "SkillPerformer"], "tracks": [{"$type": "KTrack", "childs": [
            {"$type": "KPlayMusicEvent", "FrameRange": [0, 0.017], "AudioKey": "music_gold_meadow"}]}]}]})";
    const auto scene = Make<CutsceneReferenceBundleOperation>("hour", Keys{"h0001s3"}, Keys{"chest"});
    EXPECT_EQ(Finish(scene), "");
    EXPECT_TRUE(Has(Audio_Music, "music_gold_meadow"));
    EXPECT_TRUE(Has(CutsceneActor, "chest"));
    scene->Release();
    EXPECT_FALSE(Has(Audio_Music, "music_gold_meadow") || Has(CutsceneActor, "chest") || Has(CutsceneSequence, "hour"));

    EXPECT_EQ(Finish(Make<CutsceneReferenceBundleOperation>("none", Keys(), Keys())),
              "KSequence [none] cannot be found in assetbundle.");
}
