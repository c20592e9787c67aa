#include <gtest/gtest.h>

#include "engine/math/Quaternion.h"

using namespace Engine;

namespace {

TEST(Rotation, AnglesReadBackAndSnapOnlyToRightAngles) {
    struct Case {
        Vector3 set, read;
    };
    for (const auto& [set, read] : {
             Case{{89.9f, 30, 0}, {89.9f, 30, 0}},
             Case{{270.05f, 30, 20}, {270.05f, 30, 20}},
             Case{{0, 179.9f, 0}, {0, 179.9f, 0}},
             Case{{0, 90.0005f, 0}, {0, 90, 0}},
             Case{{90, 30, 20}, {90, 10, 0}},  // straight down, only the difference counts
             Case{{-90, 30, 20}, {270, 50, 0}},
             Case{{180, 0, 0}, {0, 180, 180}},
         }) {
        const Vector3 angles = Quaternion::Euler(set).EulerAngles();
        EXPECT_NEAR(angles.x, read.x, 0.01f) << set.x;
        EXPECT_NEAR(angles.y, read.y, 0.01f) << set.x;
        EXPECT_NEAR(angles.z, read.z, 0.01f) << set.x;
    }
    EXPECT_EQ(Quaternion::Euler({90, 90, 0}).EulerAngles(), Vector3(90, 90, 0));
    EXPECT_FALSE(std::signbit(Quaternion::AngleAxis(180, {0, 1, 0}).EulerAngles().x));
}

}  // namespace
