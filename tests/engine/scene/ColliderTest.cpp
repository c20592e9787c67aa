/*
 * Checks the bounds of colliders, which rays and points they hit, and how a new box takes its size
 * from what is drawn on its object and below. Transforms are changed between the checks, with no
 * frame in between, so the results have to follow at once.
 */
#include <gtest/gtest.h>

#include "engine/scene/Collider.h"
#include "engine/scene/IBounded.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

struct Picture : Component, IBounded {
    Vector3 size{2, 4, 0};
    Box3 Bounds() const override { return Mapped(Transform().LocalToWorld(), Box3::FromSize({}, size)); }
};

struct Colliders : testing::Test {
    TestApp app;
    SceneObject* object = app.Create("object");
};

TEST_F(Colliders, BoundsFollowEveryChangeAtOnceAndHitsNeedAnActiveCollider) {
    auto* box = object->AddComponent<BoxCollider>();
    box->SetCentre({1, 0, 0});
    box->SetSize({2, 4, 6});
    object->Transform().SetLocalPosition({10, 0, 0});
    object->Transform().SetLocalScale({2, 1, 1});
    // The scale of 2 takes the centre to 10 + 1 * 2 = 12 and the width to 4. Turned by 90 degrees,
    // the centre lies at (10, 2) and the width stands upright.
    EXPECT_EQ(box->Bounds(), Box3::FromSize({12, 0, 0}, {4, 4, 6}));
    object->Transform().SetLocalEulerAngles({0, 0, 90});
    EXPECT_NEAR(box->Bounds().centre.y, 2, 1e-5f);
    EXPECT_NEAR(box->Bounds().extents.y, 2, 1e-5f);

    // The box begins at z -3, 7 from the start of the ray. The result counts in lengths of the
    // direction, so a direction of length 2 gives 3.5.
    EXPECT_NEAR(box->Hit({10, 2, -10}, {0, 0, 1}).value_or(-1), 7, 1e-4f);
    EXPECT_NEAR(box->Hit({10, 2, -10}, {0, 0, 2}).value_or(-1), 3.5f, 1e-4f);
    EXPECT_FALSE(box->Hit({10, 5, -10}, {0, 0, 1}));
    EXPECT_FALSE(box->Hit({10, 2, 10}, {0, 0, 1}));  // it lies behind

    const Box3 bounds = box->Bounds();
    box->SetEnabled(false);
    EXPECT_FALSE(box->Hit({10, 2, -10}, {0, 0, 1}));
    box->SetEnabled(true);
    object->SetActive(false);
    EXPECT_FALSE(box->Hit({10, 2, -10}, {0, 0, 1}));
    // Bounds are kept while the collider can't be hit.
    EXPECT_EQ(box->Bounds(), bounds);
    object->SetActive(true);
    object->Transform().SetLocalScale({0, 0, 0});
    EXPECT_FALSE(box->Hit({10, 2, -10}, {0, 0, 1}));
}

TEST_F(Colliders, BoxWithoutSizeFitsTheRenderers) {
    object->Transform().SetLocalScale({2, 2, 1});
    object->AddComponent<Picture>();
    auto* child = app.Create("child", object);
    child->Transform().SetLocalPosition({3, 0, 0});
    child->AddComponent<Picture>();
    auto* empty = app.Create("empty", object);
    empty->Transform().SetLocalPosition({50, 0, 0});
    empty->AddComponent<Picture>()->size = {};

    auto* box = static_cast<BoxCollider*>(object->AddComponent("BoxCollider"));
    // In the object's own space the pictures span -1 to 1 and 2 to 4 in x, together -1 to 4. The
    // empty one at 50 is left out.
    EXPECT_EQ(box->Centre(), Vector3(1.5f, 0, 0));
    EXPECT_EQ(box->Size(), Vector3(5, 4, 0));
    EXPECT_TRUE(box->Hit({7, 3, -1}, {0, 0, 1}));
    EXPECT_EQ(app.Create("alone")->AddComponent<BoxCollider>()->Size(), Vector3(1, 1, 1));
    EXPECT_EQ(Instantiate(object)->Get<BoxCollider>()->Size(), Vector3(5, 4, 0));
}

TEST_F(Colliders, AreasOfThePlaneContainPoints) {
    object->Transform().SetLocalPosition({10, 10, 5});
    object->Transform().SetLocalEulerAngles({0, 0, 45});
    auto* box = object->AddComponent<BoxCollider2D>();
    box->SetSize({2, 2});
    // Turned by 45 degrees, the square reaches sqrt(2), about 1.41, along x, so 1.3 is inside.
    // Towards its side it reaches 1, and (0.9, 0.9) is about 1.27 away.
    EXPECT_TRUE(box->Contains({11.3f, 10}));
    EXPECT_FALSE(box->Contains({10.9f, 10.9f}));
    EXPECT_NEAR(box->Bounds().extents.x, std::sqrt(2.0f), 1e-5f);
    EXPECT_FLOAT_EQ(box->Hit({10, 10, 0}, {0, 0, 1}).value_or(-1), 5);

    auto* polygon = app.Create("hook")->AddComponent<PolygonCollider2D>();
    EXPECT_FALSE(polygon->Contains({}));
    polygon->SetPoints({{0, 0}, {3, 0}, {3, 3}, {2, 3}, {2, 1}, {0, 1}});
    EXPECT_TRUE(polygon->Contains({2.5f, 2}));
    // This point lies in the notch of the hook: inside the bounds but outside the outline.
    EXPECT_FALSE(polygon->Contains({1, 2}));
    EXPECT_EQ(polygon->Bounds(), Box3::FromSize({1.5f, 1.5f, 0}, {3, 3, 0}));
    polygon->SetEnabled(false);
    EXPECT_FALSE(polygon->Contains({2.5f, 2}));
    EXPECT_EQ(polygon->Bounds().Size(), Vector3(3, 3, 0));
}

}  // namespace
