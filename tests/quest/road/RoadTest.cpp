#include <gtest/gtest.h>

#include "battle/view/camera/CameraRuler.h"
#include "engine/anim/Spline.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Collider.h"
#include "engine/testing/TestApp.h"
#include "quest/road/CharacterArrangeCaculator.h"
#include "quest/road/SceneSky.h"
#include "quest/road/ShadowOnSpline.h"

namespace Tavrin::Omber::QuestRoad {
namespace {

using namespace Engine;

constexpr float kHeight = 10 * 29.0f / 80;

Box3 Between(const Vector3& min, const Vector3& max) {
    Box3 box;
    box.SetMinMax(min, max);
    return box;
}

TEST(ViewBound, StandsAroundTheWalkers) {
    const CameraViewBoundProperty prop;
    const Box3 walkers = Between({3, 1, 100}, {5, 2, 102});
    const Box3 forward = ForwardViewBoundResolver(prop).CalculateViewBounds(walkers);
    EXPECT_NEAR(forward.Min().x, 4 - 2.3875f, 0.0001f);
    EXPECT_NEAR(forward.Max().x, 4 + 7.6125f, 0.0001f);
    EXPECT_NEAR(forward.Min().y, 1 - 0.1f * kHeight, 0.0001f);
    EXPECT_NEAR(forward.Max().z, 102, 0.0001f);
    const Box3 backward = BackwardViewBoundResolver(prop).CalculateViewBounds(walkers);
    EXPECT_NEAR(backward.Min().x, 4 - 7.6125f, 0.0001f);
    EXPECT_NEAR(backward.Max().x, 4 + 2.3875f, 0.0001f);
    // Giants keep their heads in the view, not their feet.
    const Box3 giants = ForwardViewBoundResolver(prop).CalculateViewBounds(Between({3, 1, 100}, {5, 5, 102}));
    EXPECT_NEAR(giants.Max().y, 5 + 0.05f * kHeight, 0.0001f);
    EXPECT_NEAR(giants.Size().y, kHeight, 0.0001f);
}

struct RoadTest : testing::Test {
    TestApp app;
    CameraViewBound* bound = nullptr;
    CameraRuler* ruler = nullptr;
    Spline* road = nullptr;

    RoadTest() {
        app.SetScreen(1600, 900);
        auto* object = app.Create("Bound");
        app.Create("Box", object)->AddComponent<BoxCollider>();
        bound = object->AddComponent<CameraViewBound>();
        bound->UpdateBounds(Between({0, 0, 100}, {10, kHeight, 104}));
        auto* camera = app.Create("Camera");
        camera->AddComponent<Camera>()->orthographic = false;
        camera->SetTag("MainCamera");
        ruler = camera->AddComponent<CameraRuler>();
        ruler->UpdateCamera();
        road = app.Create("Road")->AddComponent<Spline>();
        road->points = {{-20, 0, 101}, {0, 0, 101}, {20, 0, 101}, {40, 0, 101}};
        road->Refresh();
    }
    Engine::Transform* AddBody(float width) {
        auto* object = app.Create("Body");
        auto* box = object->AddComponent<BoxCollider>();
        box->SetCentre({0, 0.75f, 0});
        box->SetSize({width, 1.5f, 0.1f});
        return &object->Transform();
    }
};

TEST_F(RoadTest, GroupsShareTheView) {
    const Box3 team = bound->GetTeamBounds(), enemies = bound->GetEnemyBounds();
    EXPECT_NEAR(team.Size().x, 4.225f, 0.001f);
    EXPECT_NEAR(enemies.Size().x, 4.225f, 0.001f);
    EXPECT_NEAR(team.centre.y, enemies.centre.y, 0.001f);
    EXPECT_LT(team.Max().x, enemies.Min().x);
    EXPECT_NEAR(bound->CenterToTeamBackLength(), 4.725f, 0.001f);
    EXPECT_NEAR(bound->CenterToEnemyBackLength(), 4.725f, 0.001f);
    // A bound that is moved covers exactly what it was given; one without a box is nowhere.
    const Box3 there = Between({20, 1, 100}, {34, 6, 103});
    bound->UpdateBounds(there);
    EXPECT_NEAR(bound->Bounds().Min().x, 20, 0.001f);
    EXPECT_NEAR(bound->Bounds().Max().y, 6, 0.001f);
    EXPECT_EQ(app.Create("Empty")->AddComponent<CameraViewBound>()->Bounds(), Box3());
}

TEST_F(RoadTest, TeamAndEnemiesFaceEachOther) {
    const CharacterArrangeCaculator arrange(*bound, *road, *ruler);
    std::vector<Engine::Transform*> three{AddBody(1), AddBody(1), AddBody(1)};
    three[1]->Object().SetActive(false);
    const auto friends = arrange.GetFriendSlots(three, {5, 0, 101});
    const auto enemies = arrange.GetEnemySlots(three, {5, 0, 101}, std::array{0.5f}, std::array{0.0f, 1.0f});
    ASSERT_EQ(friends.size(), 3u);
    EXPECT_GT(friends[0].x, friends[1].x);
    EXPECT_GT(friends[1].x, friends[2].x);
    EXPECT_GT(friends[2].x, 0.5f);
    EXPECT_LT(friends[0].x, 5);
    EXPECT_NEAR(friends[0].x - friends[1].x, 1, 0.1f);  // side by side
    EXPECT_NEAR(friends[1].z, 101 - 1.5f, 0.001f);
    EXPECT_LT(enemies[0].x, enemies[1].x);
    EXPECT_LT(enemies[2].x, 9.5f);
    EXPECT_NEAR(enemies[1].z, 101 - 1.5f + 1, 0.001f);
    EXPECT_NEAR(10 - enemies[1].x, friends[1].x, 0.2f);
    EXPECT_NEAR(10 - enemies[0].x, friends[0].x - 0.5f, 0.2f);
    EXPECT_FALSE(three[1]->Object().IsActiveSelf());
    EXPECT_TRUE(arrange.GetFriendSlots({}, {5, 0, 101}).empty());
}

TEST_F(RoadTest, AShadowLiesOnItsWay) {
    road->points = {{0, 0, 0}, {10, 5, 0}, {20, 10, 0}, {30, 15, 0}};
    road->Refresh();
    auto* walker = app.Create("Walker");
    walker->AddComponent<SplineWalker>()->spline = road;
    const auto& shadow = *app.Create("Shadow", walker)->AddComponent<ShadowOnSpline>();
    app.Frames(1);
    const Vector3 ground = shadow.Transform().Forward();
    EXPECT_NEAR(ground.x, 0.447f, 0.001f);
    EXPECT_NEAR(ground.y, -0.894f, 0.001f) << "it faces the ground, and leans with it";
}

TEST_F(RoadTest, TheSkyReachesToTheTopOfEveryScreen) {
    auto* sky = app.Create("Sky");
    sky->Transform().SetLocalEulerAngles({12.924f, 0, 0});
    const AssetRef<Texture> texture(std::make_unique<Texture>(Pixels(192, 108)));
    sky->AddComponent<SpriteRenderer>()->sprite = AssetRef<Sprite>(std::make_unique<Sprite>(texture));
    sky->AddComponent<SceneSky>();
    ruler->IntoBattle();
    for (const auto& [width, height] : {std::pair{2100, 900}, {1600, 900}, {600, 900}, {420, 900}, {360, 800}}) {
        SCOPED_TRACE(width);
        app.SetScreen(width, height);
        app.Frames(60);
        const Vector2 half = sky->Get<SpriteRenderer>()->sprite->Size() / 200;
        const auto corner = [&](float side) {
            return ruler->Get<Camera>()->WorldToViewportPoint(
                sky->Transform().PointToWorld({side * half.x, half.y, 0}));
        };
        EXPECT_GE(corner(1).y, 1);
        EXPECT_LE(corner(-1).x, 0);
        EXPECT_GE(corner(1).x, 1);
    }
}

TEST_F(RoadTest, CrowdsMoveTogether) {
    const CharacterArrangeCaculator arrange(*bound, *road, *ruler);
    const std::vector<Engine::Transform*> wide{AddBody(2), AddBody(3), AddBody(2)};
    const auto offsets = arrange.GetTeamOffsetInBounds(wide);
    // Their feet and heads together take the team's box and no more.
    EXPECT_NEAR(offsets[0] + offsets[1], 4.225f - 2, 0.3f);
    EXPECT_NEAR(offsets[0], offsets[1], 0.6f);
    EXPECT_NEAR(offsets[2], 1, 0.001f);
    const std::vector<Engine::Transform*> five{AddBody(1), AddBody(1), AddBody(1), AddBody(1), AddBody(1)};
    const auto slots = arrange.GetEnemySlots(five, {5, 0, 101});
    EXPECT_TRUE(std::ranges::is_sorted(slots, {}, &Vector3::x));
}

}  // namespace
}  // namespace Tavrin::Omber::QuestRoad
