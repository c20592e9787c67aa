#include "app/Classes.h"
#include "assets/AssetFactory.h"
#include "assets/LooseAssetLoader.h"
#include "assets/loading/BundleLoaderModel.h"
#include "assets/loading/LoadedAssets.h"
#include "battle/model/headless/BattleContent.h"
#include "battle/view/bodies/DummyBattleCharacterView.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/effects/BuffAsset.h"
#include "battle/view/phase/AutoPlayer.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "battle/view/stage/BattleData.h"
#include "engine/Project.h"
#include "engine/anim/Spline.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"
#include "quest/level/LevelInfo.h"
#include "quest/level/LevelManagerView.h"
#include "quest/phases/CutsceneManagerView.h"
#include "quest/phases/WalkingManagerView.h"
#include "quest/preload/IPreloadLevel.h"
#include "quest/preload/StoredAssets.h"

namespace GamePlay {
namespace {

using namespace Engine;
using namespace Tavrin::Omber;
using AssetBundles::TaskPriority;
using BattleModel::BattleHeroData;
using BattleModel::StoneType;

// A body without a picture.
class Body : public DummyBattleCharacterView {
public:
    bool isRunning = false;

    const BattlerModel& GetNewModel() override {
        const BattlerModel& model = DummyBattleCharacterView::GetNewModel();
        if (!model->IsViewlessPlaceholder()) model->InitCharacter();
        return model;
    }
    bool IsEmpty() override { return getModel()->IsViewlessPlaceholder(); }
    bool IsEnemy() const override { return !const_cast<Body*>(this)->getModel()->IsPVEFriend(); }
    bool IsVisible() const override { return Object().IsActiveSelf(); }
    bool IsRunning() const override { return isRunning; }
    void SetIsRunning(bool running) override { isRunning = running; }
};

constexpr const char* kRoad = R"({"name": "Level", "children": [{"name": "Level Road", "components": [
    {"type": "Spline", "points": [[-10, 0, 0], [10, 0, 0], [30, 0, 0], [50, 0, 0]]},
    {"type": "LevelRoadView", "RoadPoints": [{"roadDistance": {"Value": 15}}, {"roadDistance": {"Value": 18}},
                                             {"roadDistance": {"Value": 22}}, {"roadDistance": {"Value": 25}}]}]}]})";

struct Project : IAssetSource {
    std::optional<std::string> Read(std::string_view path) override {
        if (path == "levels/meadow_01.template.json") return kRoad;
        if (path == "sequences/cut_hello.sequence.json") return R"({"timelines": []})";
        if (path.ends_with(".template.json")) return R"({"name": "x"})";
        return std::nullopt;
    }
};

struct LevelTest : testing::Test, IPreloadLevel {
    TestApp app{[](Registry& registry) {
        RegisterGame(registry);
        registry.Add<Body>();
    }};
    BattleModel::BattleContent content{"tests/battle/model/headless/content"};
    AssetBundles::BundleLoaderModel queue;
    AssetFactory& factory = app.Part<AssetFactory>();
    Random random{1};
    std::shared_ptr<Quest::LevelInfo> info;
    std::shared_ptr<BattleData> data = std::make_shared<BattleData>();
    LevelManagerView* level = nullptr;
    std::vector<std::string> phases, switches;

    LevelTest() {
        app.SetScreen(1600, 900);
        app.Part<BuffAssets>();
        AddTemplateFiles(app);
        AddQuestLoaders(app.Part<Assets>());
        app.Part<Assets>().AddSource(std::make_shared<Project>());
        factory.Initialize(queue);
        app.Part<SingletonIsBad>().AssetSessionForAssetFactory = LooseAssetLoader(app).CreateSession();
        app.Create("Bar")->AddComponent<AutoPlayer>();

        auto* const stage = app.Create("Stage");
        auto* const bound = app.Create("ViewBound", stage);
        app.Create("Box", bound)->AddComponent<BoxCollider>();
        bound->AddComponent<QuestRoad::CameraViewBound>()->UpdateBounds(Box3::FromSize({0, 1, 102}, {10, 3.625f, 4}));
        auto* const camera = app.Create("Camera", stage);
        camera->SetTag("MainCamera");
        camera->AddComponent<Camera>()->orthographic = false;
        camera->AddComponent<SceneCameraRenderPath>();
        camera->AddComponent<CameraRuler>();
        level = stage->AddComponent<LevelManagerView>();
        for (const char* id : {"lamp", "thief"}) Register(id);
        data->BattleTeam.Battlers = {HeroOf("lamp"), HeroOf("thief")};
    }

    std::string MainAudio() const override { return info->EventData->MainAudio(); }
    std::string BattleAudio() const override { return info->EventData->BattleAudio(); }
    const EnemySetModel* FindEnemySet(const std::string& name) const override { return info->EnemySetData.Find(name); }
    std::string GetActorKey(const std::string& tag) const override {
        return info->ActorData->GetActorCharacterKey(tag);
    }
    std::string ConcateWithLocale(const std::string& key) const override { return key; }
    void LoadDialogListFromBundle(const std::string&) override {}
    Tavrin::Tessel::MonadPtr<AssetRef<BattleCharacterAsset>> LoadCharacterAssetFromBundle(
        const std::string& name) override {
        return Tavrin::Tessel::Monad::Of(AssetOf(name));
    }

    AssetRef<BattleCharacterAsset> AssetOf(const std::string& id) {
        auto asset = std::make_unique<BattleCharacterAsset>();
        asset->name = id;
        asset->character = content.NewBattler(id);
        asset->prefab = AssetRef<Template>(ReadTemplate(R"({"name": "body", "components": [{"type": "Body"}]})", id));
        return AssetRef<BattleCharacterAsset>(std::move(asset));
    }
    void Register(const std::string& id) {
        factory.RegisterCharacterLoadedAsset(id,
                                             std::make_shared<AssetBundles::LoadedCharacterAsset>(AssetOf(id).Slot()));
    }
    BattleHeroData HeroOf(const std::string& id) {
        BattleHeroData hero;
        hero.AssetId = id;
        hero.Type = content.Authored(id).StoneType();
        return hero;
    }

    void Enter(const std::string& points) {
        info = Quest::ReadLevelInfo(R"({"name": "lv1", "event": {"mainAudio": {"Value": "tune"}, "eventPoints": [)" +
                                    points + R"(]}, "waves": {"w": {"EnemySetName": "foxes"}},
            "enemySet": {"foxes": {"enemyList": [{"character": {"name": "fox"}, "level": 1, "initHpRatio": 1}]}}})");
        info->EventData->PrepareAllEventRefAssets({queue, factory, *this, *info, random, [](const std::string& name) {
                                                       auto answer = std::make_shared<LevelRequest>();
                                                       answer->isDone = true;
                                                       answer->level = std::make_shared<Quest::LevelInfo>();
                                                       answer->level->Name = name;
                                                       return answer;
                                                   }});
        factory.AsyncLoadAssetFromBundle<Template>(BrenvaleAssetType::LevelData_LevelScenePrefab, "meadow_01", true,
                                                   TaskPriority::High);
        for (int i = 0; i < 100 && queue.TaskCount() > 0; ++i) queue.Update();
        level->EnterLevel(
            {.SceneName = "meadow_01",
             .Level = info,
             .Data = data,
             .DropItems = {{.Id = 0}, {.Id = 1}},
             .SwitchSubQuest = [this](auto& scene, auto next) { switches.push_back(scene + " " + next->Name); }});
    }
    bool Until(const std::function<bool()>& holds, float seconds = 60) {
        for (int i = 0; i < seconds * 60 && !holds(); ++i) {
            app.Frames(1);
            auto* const phase = dynamic_cast<Component*>(level->CurrentPhase());
            const std::string name = phase ? std::string(phase->ClassName()) : "";
            if (!name.empty() && (phases.empty() || phases.back() != name)) phases.push_back(name);
        }
        return holds();
    }
    bool IsWalking() { return dynamic_cast<WalkingManagerView*>(level->CurrentPhase()) != nullptr; }
    bool WalkOn() {
        return Until([&] { return IsWalking(); }) && (level->WalkingPresenter().StartWalkingForward(), true);
    }
};

constexpr const char* kBegin = R"({"RoadPointIndex": 0, "events": [{"$type": "LevelBeginEventPoint"}]})";
constexpr const char* kEnd = R"({"RoadPointIndex": 3, "events": [{"$type": "LevelEndEventPoint"}]})";

TEST_F(LevelTest, IsWalkedThroughTalkAndBattleToItsEnd) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [
        {"$type": "CutsceneEventPoint", "SequenceKey": {"Name": "cut_hello"}},
        {"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}}, {"$type": "CharacterRecoverEventPoint"}]},)" +
          kEnd);
    ASSERT_TRUE(WalkOn());
    EXPECT_NEAR(level->WalkingPresenter().CurrentDistance(), 15, 0.01f);
    ASSERT_EQ(level->Friends().size(), 2u);
    EXPECT_EQ(level->FriendCasters().size(), 3u);
    const float begin = level->Friends()[0]->Body().Position().x;
    EXPECT_GT(begin, level->Friends()[1]->Body().Position().x);
    ASSERT_TRUE(Until([&] { return level->Friends()[0]->IsRunning(); }));
    ASSERT_TRUE(Until([&] { return IBattle::Current() != nullptr; }));
    EXPECT_NEAR(level->WalkingPresenter().CurrentDistance(), 18, 0.1f);
    EXPECT_FALSE(level->WalkingPresenter().IsMoving());
    ASSERT_EQ(level->Enemies().size(), 1u);
    EXPECT_GT(level->Enemies()[0]->Body().Position().x, level->Friends()[0]->Body().Position().x);
    ASSERT_TRUE(WalkOn());
    EXPECT_TRUE(Until([&] { return data->BattleEnd; }));
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestSuccess);
    EXPECT_THAT(phases, testing::ElementsAre("WalkingManagerView", "CutsceneManagerView", "BattleManagerView",
                                             "WalkingManagerView"));
    EXPECT_TRUE(level->Friends().empty());
}

TEST_F(LevelTest, GoesOnInAnotherOne) {
    Enter(std::string(kBegin) +
          R"(,{"RoadPointIndex": 1, "events": [{"$type": "TransportEvent", "destination": {"Value": 22}}]},
        {"RoadPointIndex": 2, "events": [{"$type": "SceneSwitchEventPoint", "SceneName": "s", "LevelName": "main/2"}]})");
    ASSERT_TRUE(WalkOn());
    EXPECT_TRUE(Until([&] { return !switches.empty(); }));
    EXPECT_THAT(switches, testing::ElementsAre("s main_2"));
    EXPECT_FALSE(data->BattleEnd);
    level->LevelEnd(LeaveQuestResult::QuestQuit);
    app.Run(3);
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::None) << "the first end counts";
}

TEST_F(LevelTest, WithoutPlacesForChestsAllAreFound) {
    Enter(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    EXPECT_THAT(data->PickedDropItemIds, testing::ElementsAre(0, 1));
}

TEST_F(LevelTest, SomethingLiesOnTheWayToTheFight) {
    app.Load(R"({"name": "Items", "components": [{"type": "WayItems", "_item": "soul", "_pickedItem": "light"}]})");
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 3, "events": [
        {"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}}, {"$type": "LevelEndEventPoint"}]})");
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    app.Frames(10);
    const Ref<SceneObject> item = &FindObject("x");
    const Spline& road = level->Road().RoadSpline();
    const float at = item->Transform().Position().x;
    EXPECT_GT(at, road.PositionByDistance(18.3f).x);
    EXPECT_LT(at, road.PositionByDistance(21.7f).x);
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return !item; }, 5));
    EXPECT_NEAR(road.PositionByDistance(level->WalkingPresenter().CurrentDistance()).x, at, 0.2f);
}

TEST_F(LevelTest, EndsWhereItCantGoOn) {
    Enter(R"({"RoadPointIndex": 7, "events": [{"$type": "LevelBeginEventPoint"}]})");
    EXPECT_TRUE(Until([&] { return data->BattleEnd; }, 5));
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestError);
    EXPECT_THAT(app.Logged(LogLevel::Error),
                testing::Contains(testing::HasSubstr("Road point index [7] out of range")));
}

}  // namespace
}  // namespace GamePlay
