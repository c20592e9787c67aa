#include <gtest/gtest.h>

#include "async/util/GameObjectPool.h"
#include "battle/view/BattleStage.h"
#include "battle/view/bodies/CharacterHighlight.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/display/BuffListView.h"
#include "battle/view/display/CharacterInfoSetting.h"
#include "battle/view/display/PlayerHealth.h"
#include "engine/anim/Graph.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/scene/Collider.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "sequencer/players/KSequenceCollector.h"

namespace GamePlay {
namespace {

struct BodyTest : testing::Test, BattleStage {};

TEST_F(BodyTest, IsReadyForThePhaseThatItIsIn) {
    BattleCharacterView& hero = Add("h0001");
    Frames(2);
    EXPECT_EQ(hero.ReadyForPhase(), CharacterPhase::BATTLE);
    EXPECT_EQ(Pose(hero), "Idle1");
    hero.IntoWalk();
    hero.SetIsRunning(true);
    Frames(2);
    EXPECT_EQ(hero.ReadyForPhase(), CharacterPhase::WALK);
    EXPECT_EQ(Pose(hero), "Walk");
}

TEST_F(BodyTest, PerformsSkillsOneAfterTheOther) {
    BattleCharacterView &hero = Add("h0001"), &enemy = Add("e0001");
    Frames(2);
    Perform(hero, "spark", enemy);
    Frames(3);
    EXPECT_TRUE(hero.IsActing());
    EXPECT_EQ(Pose(hero), "Attack");
    EXPECT_LT(hero.currentSkeleton()->SortOffset(), 0);
    EXPECT_EQ(enemy.currentSkeleton()->SortOffset(), 0);
    const int whole = FramesUntil([&] { return !hero.IsActing(); });
    EXPECT_NEAR(whole, 37, 5);
    Frames(2);
    EXPECT_EQ(hero.currentSkeleton()->SortOffset(), 0);
    EXPECT_EQ(Pose(hero), "Idle1");

    // The second one stops the first.
    Perform(hero, "lamplight", enemy);
    Frames(5);
    Perform(hero, "spark", enemy);
    EXPECT_LT(FramesUntil([&] { return !hero.IsActing(); }, 100), 60);
    FramesUntil([&] { return executer.Finished(); });
    EXPECT_TRUE(executer.Finished());
    // One that it doesn't know is over at once.
    Perform(hero, "nothing", enemy);
    Frames(1);
    EXPECT_TRUE(executer.Finished());
    EXPECT_FALSE(hero.IsActing());
}

TEST_F(BodyTest, IsHit) {
    BattleCharacterView& enemy = Add("e0001");
    Frames(2);
    enemy.OnDamageUpdateView(10, 0, false);
    EXPECT_EQ(trace, "e0001 -10 ");
    Frames(6);
    EXPECT_EQ(Pose(enemy), "Hit");
    EXPECT_LT(enemy.GetActingTransform()->LocalPosition().x, -0.2f);
    EXPECT_GT(enemy.currentSkeleton()->CurrentSurface().added.a, 0.9f);
    Frames(40);
    EXPECT_EQ(Pose(enemy), "Idle1");
    EXPECT_EQ(enemy.GetActingTransform()->LocalPosition().x, 0);
    EXPECT_EQ(enemy.currentSkeleton()->CurrentSurface().added.a, 0);

    BattleModel::BuffForView hidden{
        .ID = "fog", .Tag = BattleModel::BuffTag::DoNotDisplayHit, .Type = BattleModel::BuffTransitionType::Add};
    enemy.OnBuffUpdateView({hidden});
    enemy.OnDamageUpdateView(10, 0, false);
    Frames(6);
    EXPECT_EQ(enemy.currentSkeleton()->CurrentSurface().added.a, 0);
}

TEST_F(BodyTest, FriendsFallAndGetUp) {
    BattleCharacterView &hero = Add("h0001"), &enemy = Add("e0001");
    Frames(2);
    Perform(hero, "lamplight", enemy);
    Frames(5);
    hero.OnDieUpdateView();
    hero.OnDieUpdateView();
    Frames(3);
    EXPECT_EQ(Pose(hero), "Die");
    EXPECT_TRUE(hero.IsActing());
    EXPECT_NEAR(FramesUntil([&] { return !hero.IsActing(); }), 60, 5);
    EXPECT_TRUE(executer.Finished());
    EXPECT_EQ(trace, "tombs Gold ");
    // Nobody who has fallen performs, or makes the fight wait.
    Perform(hero, "spark", enemy);
    Frames(60);
    EXPECT_TRUE(executer.Finished());
    EXPECT_EQ(Pose(hero), "Die");
    EXPECT_TRUE(hero.IsVisible());

    hero.OnReviveUpdateView(500);
    Frames(5);
    EXPECT_EQ(Pose(hero), "Die");  // backwards
    EXPECT_FALSE(hero.IsActing());
    Frames(40);
    EXPECT_EQ(Pose(hero), "Idle1");
    EXPECT_EQ(trace, "tombs Gold stones Gold ");
}

TEST_F(BodyTest, GoesSoftlyAfterATalkUnlessTheNextOneNeedsIt) {
    BattleCharacterView& guest = Add("h0001");
    const auto opacity = [&] { return guest.currentSkeleton()->CurrentSurface().tint.a; };
    Frames(2);
    guest.LeaveCutscene();
    Frames(9);
    EXPECT_TRUE(guest.IsVisible());
    EXPECT_LT(opacity(), 0.9f);
    guest.SetVisible(true);
    EXPECT_EQ(opacity(), 1);
    Frames(30);
    EXPECT_TRUE(guest.IsVisible());

    guest.LeaveCutscene();
    Frames(30);
    EXPECT_FALSE(guest.IsVisible());
    guest.LeaveCutscene();  // from one in which nobody saw it
    guest.BodyObject().SetActive(true);
    Frames(30);
    EXPECT_TRUE(guest.IsVisible());
    EXPECT_EQ(opacity(), 1);
}

TEST_F(BodyTest, EnemiesFadeAndLeaveTheirPlace) {
    BattleCharacterView &enemy = Add("e0001"), &boss = Add("e0002");
    boss.SetDisappearAfterDead(false);
    Frames(2);
    enemy.OnDieUpdateView();
    boss.OnDieUpdateView();
    Frames(70);
    EXPECT_TRUE(enemy.IsActing());
    EXPECT_FALSE(boss.IsActing());
    Frames(45);
    EXPECT_NEAR(enemy.currentSkeleton()->CurrentSurface().tint.a, 0.5f, 0.1f);
    EXPECT_NEAR(FramesUntil([&] { return !enemy.IsActing(); }), 45, 10);
    EXPECT_EQ(trace, "free e0001 ");
    // From the pool it comes as new.
    enemy.Reset();
    EXPECT_FALSE(enemy.IsDead());
    EXPECT_EQ(enemy.currentSkeleton()->CurrentSurface().tint.a, 1);
    Frames(2);
    EXPECT_EQ(Pose(enemy), "Idle1");
}

// Whatever the last quest broke off.
TEST_F(BodyTest, ComesFromThePoolWithoutATraceOfItsLastFight) {
    app.Load(R"({"name": "Setting", "components": [{"type": "CharacterInfoSetting",
        "_friendCharacterInfo": "scenes/parts/friend_info", "_enemyCharacterInfo": "scenes/parts/enemy_info"}]})");
    BattleCharacterView &hero = Add("h0001"), &enemy = Add("e0001");
    const auto& snoring = *hero.Object().FindChild("FriendInfo/DieParticle/Common_Die02")->Get<ParticleSystem>();
    Frames(2);
    Perform(hero, "lamplight", enemy);
    Frames(5);
    executer.Clear();
    hero.OnDieUpdateView();
    ASSERT_LT(FramesUntil([&] { return snoring.ParticleCount() > 0; }), 600);
    GameObjectPool::Instance().DepositObject("h0001", &hero.Object(), true);
    Frames(200);
    EXPECT_TRUE(snoring.IsStopped());
    EXPECT_NE(hero.currentSkeleton()->Object().Layer(), Layers::NumberOf("Highlighted"));
    EXPECT_EQ(hero.currentSkeleton()->SortOffset(), 0);
}

TEST_F(BodyTest, ABodyWithoutMovesHoldsNobodyUp) {
    BattleCharacterView& hero = Add("h0001", "parts/rig");
    Frames(2);
    EXPECT_EQ(hero.ReadyForPhase(), CharacterPhase::BATTLE);
    hero.OnDieUpdateView();
    EXPECT_LT(FramesUntil([&] { return hero.IsDead() && !hero.IsActing(); }), 5);
}

TEST_F(BodyTest, TreesAskAboutTheBody) {
    BattleCharacterView& enemy = Add("e0001");
    enemy.OnBuffUpdateView({{.ID = "blot",
                             .Duration = 2,
                             .Level = 3,
                             .CountDown = 1,
                             .Tag = BattleModel::BuffTag::Taunt,
                             .Type = BattleModel::BuffTransitionType::Add}});
    GraphOwner& tree = enemy.TreeOwner();
    struct Case {
        const char* condition;
        bool holds;
    };
    for (
        const Case& c : {
            Case{R"({"if": "SequenceExistCondition", "sequenceName": "Hit"})", true},
            {R"({"if": "SequenceExistCondition", "sequenceName": "Swim"})", false},
            {R"({"if": "CheckCharacterPhaseTask", "checkPhase": "Battle"})", true},
            {R"({"if": "CheckCharacterPhaseTask", "checkPhase": "Walking"})", false},
            {R"({"if": "CheckCharacterPhaseTask", "checkPhase": 7})", false},
            {R"({"if": "CheckCharacterStateTask", "checkType": "IsIdle"})", true},
            {R"({"if": "CheckCharacterStateTask", "checkType": "IsDead"})", false},
            {R"({"if": "CharacterBuffIdCondition", "buffID": "blot"})", true},
            {R"({"if": "CharacterBuffIdCondition", "buffID": ""})", false},
            {R"({"if": "CharacterBuffTagCondition", "buffTag": "Taunt"})", true},
            {R"({"if": "CharacterBuffTagCondition", "buffTag": "Undead"})", false},
            {R"({"if": "CharacterBuffCondition", "buffID": "blot", "op": "EqualTo", "compareNum": 3})", true},
            {R"({"if": "CharacterBuffCondition", "buffID": "blot", "checkState": "CD", "op": "LessThan", "compareNum": 1})",
             false},
            {R"({"if": "CharacterBuffCondition", "buffID": "blot", "checkState": "Duration", "op": "GreaterOrEqualTo",
                  "compareNum": 2})",
             true},
            {R"({"if": "CharacterBuffCondition", "buffID": "glow", "op": "EqualTo", "compareNum": 0})", false},
            {R"({"do": "PostfixSequenceTask", "targetToModify": "$Name"})", true},
            {R"({"do": "PostfixSequenceTask", "postFixString": "_no", "targetToModify": "$Name"})", false},
        }) {
        SCOPED_TRACE(c.condition);
        SceneObject::Create("Hit_sp", &enemy.Object())->AddComponent<Kyrra::KSequence>();
        enemy.SequenceCollector()->OnInit();
        tree.SetGraph(AssetRef<Graph>(std::make_unique<Graph>(Json::Parse(Format(
            R"({{"variables": {{"Name": "Hit"}}, "select": [{{"sequence": [{0}, {{"set": "Held", "to": true}}]}}]}})",
            c.condition)))));
        tree.Tick();
        EXPECT_EQ(tree.Variables().Get<bool>("Held"), c.holds);
    }
}

TEST_F(BodyTest, IsLiftedAsLongAsSomebodyWantsIt) {
    BattleCharacterView& hero = Add("h0001");
    const int up = Layers::NumberOf("Highlighted"), usual = Layers::NumberOf("GamePlayCharacter");
    const auto layer = [&] { return hero.currentSkeleton()->Object().Layer(); };
    hero.FocusTo(up);
    hero.FocusTo(up);
    hero.UnfocusFrom(up);
    EXPECT_EQ(layer(), up);
    EXPECT_NE(hero.Object().Layer(), up);
    hero.UnfocusFrom(up);
    EXPECT_EQ(layer(), usual);
    hero.UnfocusFrom(up);
    hero.FocusTo(up);
    hero.CleanFocus();
    EXPECT_EQ(layer(), usual);
}

TEST_F(BodyTest, ATapChoosesATarget) {
    BattleCharacterView& enemy = Add("e0001");
    auto* camera = app.Create("Camera");
    camera->AddComponent<Camera>();
    camera->SetTag("MainCamera");
    camera->Transform().SetPosition({0, 0, -10});
    Frames(2);
    app.Tap(enemy.Object());
    EXPECT_EQ(trace, "target e0001 ");
    enemy.IntoWalk();
    EXPECT_FALSE(enemy.Get<Collider>()->IsEnabled());
}

TEST_F(BodyTest, IdlePoseIsThereAtOnce) {
    BattleCharacterView& hero = Add("h0001");
    hero.ResetToIdlePose();
    EXPECT_EQ(Pose(hero), "Idle1");
    Destroy(hero.Object().FindChild("Animation"));
    hero.ResetToIdlePose();
    EXPECT_EQ(app.Logged(LogLevel::Error), std::vector<std::string>{"Default idle sequence not found under h0001"});
}

// A random start would ease to the usual speed. Without time for that, there is none.
TEST_F(BodyTest, PlaysAtOnceAtItsSpeedIfThatMayNotVary) {
    GraphOwner& tree = Add("e0001").TreeOwner();
    const auto frames = [&](const char* speed) {
        tree.SetGraph(AssetRef<Graph>(std::make_unique<Graph>(Json::Parse(Format(
            R"({{"variables": {{"FirstTimeToCurrentPhase": true}}, "sequence": [
                {{"do": "PlaySequenceTask", "sequenceName": "Hit", "minRandomSpeed": {0}, "maxRandomSpeed": {0}}},
                {{"set": "Over", "to": true}}]}})",
            speed)))));
        return FramesUntil([&] { return tree.Variables().Get<bool>("Over"); });
    };
    EXPECT_EQ(frames("3"), frames("0"));
}

TEST_F(BodyTest, BarsRunToWhatIsLeft) {
    app.Load(R"({"name": "Setting", "components": [{"type": "CharacterInfoSetting",
        "_friendCharacterInfo": "scenes/parts/friend_info", "_enemyCharacterInfo": "scenes/parts/enemy_info"}]})");
    BattleCharacterView& hero = Add("h0001");
    auto& health = *hero.GetInChildren<PlayerHealth>(true);
    const SceneObject& display = health.Object();
    const auto share = [&](const char* path) {
        const SceneObject* const bar = display.FindChild(path);
        return bar->IsActiveSelf() ? bar->Rect()->Width() / (bar->Parent()->Rect()->Width() - 6) : 0;
    };
    const auto number = [&] { return display.FindChild("Circle/Label")->Get<Label>()->Text(); };
    health.Init(hero, 100, 100, 100, 50);
    health.InitDeathState(false, 3, 0);

    // Armour goes first; and what two blows take at once goes in one.
    hero.OnDamageUpdateView(30, -10, false);
    hero.OnDamageUpdateView(20, -20, false);
    Frames(15);
    EXPECT_NEAR(share("Armour/Bar"), 0.2f, 0.01f);
    EXPECT_EQ(share("Life/Bar"), 1);
    Frames(19);
    EXPECT_NEAR(share("Life/Bar"), 0.5625f, 0.01f) << "half a second for half of it";
    Frames(16);
    EXPECT_EQ(share("Life/Bar"), 0.5f);
    health.UpdateMaxHP(200);
    EXPECT_EQ(share("Life/Bar"), 0.25f);

    hero.OnDieUpdateView();
    Frames(70);
    EXPECT_EQ(number(), "3");
    EXPECT_EQ(share("Life/Revive"), 1);
    hero.OnReviveCountUpdateView(1);
    Frames(30);
    EXPECT_EQ(number(), "2");
    EXPECT_NEAR(share("Life/Revive"), 2 / 3.0f, 0.001f);
}

// It lies on the ground, where it would follow a sleeper who walks on after the fight.
TEST_F(BodyTest, TheRingUnderASleeperGoesWithTheBars) {
    BattleCharacterView& hero = Add("h0001");
    SceneObject* const bars = Instantiate(app.Part<Assets>().Load<Template>("scenes/parts/friend_info"), {});
    const SceneObject* const ring = bars->FindChild("DeathRing");
    auto* const health = bars->Get<PlayerHealth>();
    health->Init(hero, 500, 0, 500, 0);
    health->SetVisible(true);
    health->SetDeathState(true);
    EXPECT_TRUE(ring->IsActive());
    health->SetVisible(false);
    EXPECT_FALSE(ring->IsActive());
    health->InitDeathState(true, 3, 1);
    EXPECT_FALSE(ring->IsActive());
    health->SetVisible(true);
    EXPECT_TRUE(ring->IsActive());
}

TEST_F(BodyTest, AllThatItWearsIsHiddenAtOnce) {
    BattleCharacterView& hero = Add("h0001");
    SceneObject* const worn = app.Load(R"({"name": "Worn", "rect": {}, "components": [{"type": "PlayerHUD"}],
        "children": [{"name": "Sign", "rect": {}, "components": [{"type": "CanvasGroup"}]},
                     {"name": "Fallen", "active": false, "components": [{"type": "CanvasGroup"}]}]})");
    worn->SetParent(&hero.Object());
    Frames(1);
    auto& all = *worn->Get<PlayerHUD>();
    EXPECT_EQ(all.character.Get(), &hero);
    EXPECT_EQ(all.target.Get(), &hero.currentSkeleton()->Transform());
    all.SetAllActive(false);
    EXPECT_FALSE(worn->FindChild("Sign")->IsActiveSelf());
    EXPECT_TRUE(worn->IsActiveSelf());
    all.SetAllActive(true);
    EXPECT_TRUE(worn->FindChild("Sign")->IsActiveSelf());
    EXPECT_FALSE(worn->FindChild("Fallen")->IsActiveSelf()) << "who stands wears no sign of having fallen";
}

TEST_F(BodyTest, GlowsOnceWhenLiftedOutOfTheScene) {
    app.Load(R"({"name": "Setting", "components": [{"type": "CharacterInfoSetting",
        "_friendCharacterInfo": "scenes/parts/friend_info", "_enemyCharacterInfo": "scenes/parts/enemy_info"}]})");
    for (const char* id : {"h0001", "e0001"}) {
        BattleCharacterView& battler = Add(id);
        battler.Transform().SetPosition({3, 0, 1});
        const auto* const glow = battler.GetInChildren<CharacterHighlightController>(true);
        ASSERT_TRUE(glow) << id;
        const auto alpha = [&] { return glow->Get<Renderer>()->GetPropertyBlock().Float("_Alpha", 1); };
        EXPECT_EQ(alpha(), 0);
        battler.FocusTo(SceneCameraRenderPath::HL_LAYER());
        Frames(6);
        EXPECT_GT(alpha(), 0.9f);
        const Vector3 place = glow->Transform().Position(), body = battler.GetBounds().centre;
        EXPECT_NEAR(place.x, body.x, 0.001f);
        EXPECT_GT(place.z, body.z);
        Frames(10);
        EXPECT_LT(alpha(), 0.01f);
        battler.CleanFocus();
        battler.FocusTo(SceneCameraRenderPath::HL_LAYER());
        Frames(3);
        battler.CleanFocus();
        Frames(3);
        EXPECT_EQ(alpha(), 0) << "what was let go no longer glows";
    }
}

TEST_F(BodyTest, ShowsThreeBuffsAndThatThereAreMore) {
    auto& assets = app.Part<Assets>();
    SceneObject* const bars = Instantiate(assets.Load<Template>("scenes/parts/friend_info"), {});
    auto* const buffs = bars->Get<BuffListView>();
    const auto* const third = bars->FindChild("Buff3/Icon")->Get<Image>();
    const auto* const last = bars->FindChild("Buff4/Icon")->Get<Image>();
    for (const char* buff : {"glow", "blot", "singe"}) buffs->OnAddBuffView({.ID = buff});
    EXPECT_EQ(third->Sprite(), assets.Load<Sprite>("candle"));
    EXPECT_FALSE(last->Object().Parent()->IsActiveSelf());
    buffs->OnAddBuffView({.ID = "sun"});
    EXPECT_EQ(third->Sprite(), assets.Load<Sprite>("inkpot"));
    EXPECT_TRUE(last->Object().Parent()->IsActiveSelf());
    EXPECT_EQ(last->Sprite(), assets.Load<Sprite>("plus"));
    buffs->OnRemoveBuffView("sun", {.ID = "sun"});
    EXPECT_EQ(third->Sprite(), assets.Load<Sprite>("candle"));
    EXPECT_FALSE(last->Object().Parent()->IsActiveSelf());
}

}  // namespace
}  // namespace GamePlay
