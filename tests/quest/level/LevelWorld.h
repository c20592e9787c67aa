#pragma once

#include <map>
#include <memory>
#include <string>

#include "app/Classes.h"
#include "assets/AssetFactory.h"
#include "assets/LooseAssetLoader.h"
#include "assets/loading/BundleLoaderModel.h"
#include "battle/model/headless/BattleContent.h"
#include "battle/view/bodies/DummyBattleCharacterView.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/effects/BuffAsset.h"
#include "battle/view/phase/AutoPlayer.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "battle/view/stage/BattleData.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"
#include "quest/level/LevelInfo.h"
#include "quest/level/LevelManagerView.h"
#include "quest/preload/StoredAssets.h"

namespace GamePlay {

// A body without a picture.
class Body : public DummyBattleCharacterView {
public:
    bool isRunning = false;

    Engine::Transform* GetActingTransform() const override { return &Object().FindChild("Rig")->Transform(); }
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

inline constexpr const char* kRoad = R"({"name": "Level", "children": [{"name": "Level Road", "components": [
    {"type": "Spline", "points": [[-10, 0, 0], [10, 0, 0], [30, 0, 0], [50, 0, 0]]},
    {"type": "LevelRoadView", "RoadPoints": [{"roadDistance": {"Value": 15}}, {"roadDistance": {"Value": 18}},
                                             {"roadDistance": {"Value": 22}}, {"roadDistance": {"Value": 25}}]}]}]})";

inline constexpr const char* kFoxes =
    R"({"foxes": {"enemyList": [{"character": {"name": "fox"}, "level": 1, "initHpRatio": 1}]}})";

// A level for that road, with these points. Foxes are met in its wave "w", and four may take part in talks.
inline std::shared_ptr<Tavrin::Omber::Quest::LevelInfo> MakeLevel(const std::string& points,
                                                                  const std::string& sets = kFoxes) {
    return Tavrin::Omber::Quest::ReadLevelInfo(
        R"({"name": "lv1", "event": {"mainAudio": {"Value": "tune"}, "eventPoints": [)" + points +
        R"(]}, "actor": {"ActorCharacterTable": {"Lamp": {"Name": "lamp"}, "Fox": {"Name": "fox"}, "Thief": {"Name": "thief"},
                "Busy": {"Name": "h0001s3_a1"}}},
            "waves": {"w": {"EnemySetName": "foxes"}}, "enemySet": )" +
        sets + "}");
}

struct Project : Engine::IAssetSource {
    std::optional<std::string> Read(std::string_view path) override {
        if (path == "levels/meadow_01.template.json") return kRoad;
        if (path == "sequences/cut_hello.sequence.json") return Talk("");
        if (path == "sequences/cut_steps.sequence.json") {
            return Talk(R"(, {"$type": "KTrack", "childs": [
                {"$type": "KSetPositionEvent", "FrameRange": [0, 0.1], "targetIndex": 1, "position": [0.5, 0, 0]},
                {"$type": "KSetPositionEvent", "FrameRange": [0.2, 0.3], "targetIndex": 1, "position": [0.7, 0, 0]}]})");
        }
        if (path.ends_with(".template.json")) return R"({"name": "x"})";
        return std::nullopt;
    }
    // The lamp is there for a second, and does what other tracks say.
    static std::string Talk(const std::string& tracks) {
        return R"({"timelines": [{"$type": "KAbstractOwnerTimeline",
            "targetList": ["SkillPerformer", "CutsceneActor Lamp"], "tracks": [{"$type": "KTrack",
                "childs": [{"$type": "KObjectVisibleEvent", "FrameRange": [0, 1], "visibility": true}]})" +
               tracks + "]}]}";
    }
};

// What levels are played with: battlers of the model's tests, one road, and fights that play themselves.
struct LevelWorld {
    Engine::TestApp app{[](Engine::Registry& registry) {
        Tavrin::Omber::RegisterGame(registry);
        registry.Add<Body>();
    }};
    BattleModel::BattleContent content{"tests/battle/model/headless/content"};
    AssetBundles::BundleLoaderModel queue;
    Tavrin::Omber::AssetFactory& factory = app.Part<Tavrin::Omber::AssetFactory>();

    LevelWorld() {
        app.SetScreen(1600, 900);
        app.Part<BuffAssets>();
        AddTemplateFiles(app);
        auto& assets = app.Part<Engine::Assets>();
        AddQuestLoaders(assets);
        assets.AddSource(std::make_shared<Project>());
        assets.AddLoader<BattleCharacterAsset>(
            [this](Engine::Assets&, std::string_view name) { return MakeBattler(std::string(name)); });
        factory.Initialize(queue);
        app.Part<Tavrin::Omber::SingletonIsBad>().AssetSessionForAssetFactory =
            Tavrin::Omber::LooseAssetLoader(app).CreateSession();
        app.Create("Bar")->AddComponent<AutoPlayer>();
    }

    // A stage that no level is played on yet.
    LevelManagerView& BuildStage() {
        auto* const stage = app.Create("Stage");
        auto* const bound = app.Create("ViewBound", stage);
        app.Create("Box", bound)->AddComponent<Engine::BoxCollider>();
        bound->AddComponent<Tavrin::Omber::QuestRoad::CameraViewBound>()->UpdateBounds(
            Engine::Box3::FromSize({0, 1, 102}, {10, 3.625f, 4}));
        auto* const camera = app.Create("Camera", stage);
        camera->SetTag("MainCamera");
        camera->AddComponent<Engine::Camera>()->orthographic = false;
        camera->AddComponent<SceneCameraRenderPath>();
        camera->AddComponent<CameraRuler>();
        return *stage->AddComponent<LevelManagerView>();
    }

    // Heroes of a team go by the ids of heroes.
    std::map<std::string, std::string> heroes;

    std::unique_ptr<BattleCharacterAsset> MakeBattler(const std::string& id) {
        auto asset = std::make_unique<BattleCharacterAsset>();
        asset->name = id;
        asset->character = content.NewBattler(heroes.contains(id) ? heroes[id] : id);
        asset->prefab = Engine::AssetRef<Engine::Template>(Engine::ReadTemplate(
            R"({"name": "body", "components": [{"type": "Body"}, {"type": "SkeletonRenderer"}],
                "children": [{"name": "Rig"}]})",
            id));
        return asset;
    }
    BattleModel::BattleHeroData HeroOf(const std::string& battler, const std::string& id = {}) {
        BattleModel::BattleHeroData hero;
        hero.AssetId = id.empty() ? battler : id;
        hero.Type = content.Authored(battler).StoneType();
        heroes[hero.AssetId] = battler;
        return hero;
    }
};

}  // namespace GamePlay
