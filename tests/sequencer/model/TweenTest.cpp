/*
 * Checks the easing curves at both ends and at chosen points between, then a tween whose end is
 * drawn at random around a set value. RealEnd is that drawn end, and ResetRandom draws it anew.
 */
#include <gtest/gtest.h>

#include "engine/testing/TestApp.h"
#include "sequencer/model/KTween.h"

namespace Kyrra {
namespace {

TEST(Easing, WaysLeadFromOneEndToTheOther) {
    for (int type = 0; type <= 32; ++type) {
        EXPECT_NEAR(KEasing::Tween(2, 6, 0, static_cast<KEasingType>(type)), 2, 0.01f) << type;
        EXPECT_NEAR(KEasing::Tween(2, 6, 1, static_cast<KEasingType>(type)), 6, 0.01f) << type;
    }
    // Types run from 0 to 32, and a number beyond them throws instead of falling back to some
    // curve.
    EXPECT_THROW(KEasing::Tween(0, 1, 0, static_cast<KEasingType>(33)), Exception);
}

TEST(Easing, GoesItsOwnWayBetween) {
    using enum KEasingType;
    const struct {
        KEasingType type;
        float t, value;  // from 0 to 1
    } rows[] = {{Linear, 0.25f, 0.25f},         {EaseInQuad, 0.5f, 0.25f},         {EaseOutQuad, 0.5f, 0.75f},
                {EaseInOutQuad, 0.25f, 0.125f}, {EaseOutCubic, 0.5f, 0.875f},      {EaseInOutQuint, 0.25f, 0.015625f},
                {EaseInExpo, 0.5f, 0.03125f},   {EaseInOutExpo, 0.75f, 0.984375f}, {EaseInCirc, 0.6f, 0.2f},
                {EaseOutBounce, 1 / 2.75f, 1},  {EaseInBack, 0.5f, -0.0876975f},   {EaseInOutBack, 0.25f, -0.0996818f},
                {EaseOutElastic, 0.075f, 1},    {EaseInOutElastic, 0.5f, 0.5f},    {Spring, 1.5f, 1}};
    for (const auto& row : rows) {
        EXPECT_NEAR(KEasing::Tween(0, 1, row.t, row.type), row.value, 1e-5f) << NameOf(row.type);
    }
    // From 350 to 10 the short way is 20 degrees upwards, so the middle is 360, which isn't
    // wrapped to 0.
    EXPECT_FLOAT_EQ(KEasing::Tween(350, 10, 0.5f, Clerp), 360) << "the shorter way round";
    EXPECT_EQ(KEasing::Punch(3, 1), 0);
}

TEST(Tween, DrawsItsEndWithinTheRange) {
    TestApp app;
    KTweenVector3 tween({0, 0, 0}, {10, 10, 10});
    tween.EasingType = KEasingType::Linear;
    EXPECT_EQ(tween.GetValue(0.25f), Vector3(2.5f, 2.5f, 2.5f));
    tween.SetRandomRange({2, 0, 2});
    app.Random().Script({0, 0.5, 1});
    tween.ResetRandom();
    // A range of 0 leaves y exactly as set.
    EXPECT_EQ(tween.RealEnd().y, 10);
    // Without symmetry the draw only adds, so x stays between 10 and 12.
    tween.SetRandomSymmetrical(false);
    for (int i = 0; i < 20; ++i) {
        tween.ResetRandom();
        EXPECT_GE(tween.RealEnd().x, 10);
        EXPECT_LE(tween.RealEnd().x, 12);
    }
    tween.SetTo({20, 20, 20});
    // The drawn end follows the new one without another ResetRandom.
    EXPECT_GE(tween.RealEnd().x, 20);
    EXPECT_EQ(KTweenColor().GetValue(0), Color(0, 0, 0, 1));
}

}  // namespace
}  // namespace Kyrra
