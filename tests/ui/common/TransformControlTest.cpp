#include "ui/common/TransformControl.h"

#include <gtest/gtest.h>

#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

namespace {

using Engine::Vector3;

TEST(TransformControl, OffsetsAddUp) {
    Engine::TestApp app;
    auto* body = app.Create("body");
    body->Transform().SetLocalPosition({1, 0, 0});
    ITransformControl& control = TransformControlExtension::GetTransformControl(*body);
    EXPECT_EQ(&control, &TransformControlExtension::GetTransformControl(*body)) << "one for each body";

    control.SetControlOffset(PositionControlType::Shake, {0, 1, 0});
    EXPECT_EQ(body->Transform().LocalPosition(), Vector3(1, 1, 0)) << "it begins where it is";
    control.SetControlOffsetByTargetPosition(PositionControlType::Move, {5, 0, 0});
    EXPECT_EQ(body->Transform().LocalPosition(), Vector3(5, 1, 0));
    control.SetOriginPosition({9, 9, 9}, false);
    EXPECT_EQ(body->Transform().LocalPosition(), Vector3(5, 1, 0)) << "only the first origin counts";
    control.SetOriginPosition({2, 0, 0});
    EXPECT_EQ(body->Transform().LocalPosition(), Vector3(2, 0, 0)) << "unless it is forced";
}

TEST(TransformControl, HeavyBodiesHardlyGiveWay) {
    Engine::TestApp app;
    auto* body = app.Create("body");
    auto& control = *body->AddComponent<TransformControlComponent>();
    control.controlImpl.Emplace<MassiveObjTransformControl>().mass = 999;
    control.SetControlOffset(PositionControlType::HitBack, {999, 0, 0});
    EXPECT_EQ(body->Transform().LocalPosition(), Vector3(1, 0, 0));
    control.SetObjectRoll(RollControlType::HitBack, 90);
    EXPECT_EQ(body->Transform().LocalEulerAngles().z, 0);
    control.SetObjectRoll(RollControlType::ObjectRoll, 90);
    EXPECT_EQ(body->Transform().LocalEulerAngles().z, 90);
}

}  // namespace
