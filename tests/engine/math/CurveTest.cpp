#include <gtest/gtest.h>

#include <limits>

#include "engine/data/Json.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Noise.h"

using namespace Engine;

namespace {

constexpr float kEndless = std::numeric_limits<float>::infinity();

TEST(Curve, EndsInAllWrapModes) {
    struct Case {
        WrapMode mode;
        float before, after;  // at -0.5 and 3.5 of a straight line from (0, 0) to (2, 2)
    };
    for (const Case& c :
         {Case{WrapMode::Default, 0, 2}, Case{WrapMode::Clamp, 0, 2}, Case{WrapMode::ClampForever, 0, 2},
          Case{WrapMode{77}, 0, 2}, Case{WrapMode::Loop, 1.5f, 1.5f}, Case{WrapMode::PingPong, 0.5f, 0.5f}}) {
        Curve curve{{0, 0, 1, 1}, {2, 2, 1, 1}};
        EXPECT_EQ(curve.PreWrapMode(), WrapMode::ClampForever);
        curve.SetPreWrapMode(c.mode);
        curve.SetPostWrapMode(c.mode);
        EXPECT_FLOAT_EQ(curve.Evaluate(-0.5f), c.before) << static_cast<int>(c.mode);
        EXPECT_FLOAT_EQ(curve.Evaluate(3.5f), c.after) << static_cast<int>(c.mode);
        EXPECT_FLOAT_EQ(curve.Evaluate(0), 0);
        EXPECT_FLOAT_EQ(curve.Evaluate(2), 2);
    }
}

TEST(Curve, IsCubicBetweenKeys) {
    const Curve eased{{0, 0}, {1, 1}};
    EXPECT_FLOAT_EQ(eased.Evaluate(0.25f), 0.15625f);
    EXPECT_FLOAT_EQ(eased.Evaluate(0.5f), 0.5f);
    const Curve bowed{{0, 0, 0, 4}, {1, 0, -4, 0}};
    EXPECT_FLOAT_EQ(bowed.Evaluate(0.5f), 1);
    const Curve stepped{{0, 3, 0, kEndless}, {1, 5}};
    EXPECT_EQ(stepped.Evaluate(0.99f), 3);
    EXPECT_EQ(stepped.Evaluate(1), 5);
}

TEST(Curve, HandlesFewKeysAndKeepsTheirOrder) {
    Curve curve;
    EXPECT_EQ(curve.Evaluate(3), 0);
    EXPECT_EQ(curve.LastKey(), CurveKey());
    curve.AddKey({1, 7});
    curve.SetPostWrapMode(WrapMode::Loop);
    EXPECT_EQ(curve.Evaluate(5), 7);
    EXPECT_EQ(curve.Evaluate(std::numeric_limits<float>::quiet_NaN()), 7);
    curve.AddKey({0, 2});
    EXPECT_EQ(curve.FirstKey().value, 2);
    curve.RemoveKey(0);
    curve.RemoveKey(9);
    EXPECT_EQ(curve.Keys().size(), 1u);
    // Two keys at one time are a jump.
    const Curve jump{{0, 0}, {1, 0}, {1, 4}, {2, 4}};
    EXPECT_FLOAT_EQ(jump.Evaluate(0.999f), 0);
    EXPECT_FLOAT_EQ(jump.Evaluate(1), 4);
}

TEST(Curve, IsAuthoredAsAListOfKeys) {
    EXPECT_EQ(ReadJson<Curve>("[[1, 5], [0, 2, 0, 3]]"), (Curve{{0, 2, 0, 3}, {1, 5}}));
    Curve swinging{{0, 1}};
    swinging.SetPostWrapMode(WrapMode::PingPong);
    EXPECT_EQ(ReadJson<Curve>(WriteJson(swinging)), swinging);
    const auto gradient = ReadJson<Gradient>(R"({"colorKeys": [["#00FF00", 1], ["#FF0000"]]})");
    EXPECT_EQ(gradient.Evaluate(0), (Color{1, 0, 0, 1}));
}

TEST(Gradient, MixesColourAndAlphaApart) {
    const Gradient plain;
    EXPECT_EQ(plain.ColorKeys().size(), 1u);
    EXPECT_EQ(plain.AlphaKeys().size(), 1u);
    EXPECT_EQ(plain.Evaluate(0.3f), Color());

    const Gradient gradient({{{0, 0, 0}, 1}, {{1, 0, 0}, 0}}, {{0, 0.5f}, {1, 1}});
    EXPECT_EQ(gradient.Evaluate(0), (Color{1, 0, 0, 0}));
    EXPECT_EQ(gradient.Evaluate(0.75f), (Color{0.25f, 0, 0, 0.5f}));
    EXPECT_EQ(gradient.Evaluate(2), (Color{0, 0, 0, 1}));
    EXPECT_EQ(Gradient({}, {}).Evaluate(0.5f), Color());
}

TEST(Noise, RestsAtWholeNumbersAndStaysInRange) {
    float lowest = 1, highest = 0;
    for (int i = -40; i <= 40; ++i) {
        EXPECT_EQ(PerlinNoise(static_cast<float>(i), static_cast<float>(3 * i)), 0.5f);
        for (int j = -40; j <= 40; ++j) {
            const float x = static_cast<float>(i) * 0.37f, y = static_cast<float>(j) * 0.53f, value = PerlinNoise(x, y);
            EXPECT_NEAR(PerlinNoise(x + 0.001f, y), value, 0.01f);
            lowest = std::min(lowest, value);
            highest = std::max(highest, value);
        }
    }
    EXPECT_GE(lowest, 0);
    EXPECT_LE(highest, 1);
    EXPECT_LT(lowest, 0.2f);
    EXPECT_GT(highest, 0.8f);
    EXPECT_EQ(PerlinNoise(1e20f, -1e20f), 0.5f);
}

}  // namespace
