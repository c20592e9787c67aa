#include "ui/common/BezierCurve.h"

#include <gtest/gtest.h>

namespace {

using Engine::Vector3;

TEST(BezierCurve, LeadsFromItsFirstPointToItsLast) {
    BezierCurve curve = BezierCurve::UnitCurve();
    EXPECT_EQ(curve.GetPointAtT(-1), Vector3());
    EXPECT_EQ(curve.GetPointAtT(2), Vector3(1, 0, 0));
    EXPECT_NEAR(curve.GetPointAtT(0.5f).x, 0.5f, 1e-6f);
    EXPECT_NEAR(curve.GetTimeCurve().Evaluate(0.25f), 0.15625f, 1e-6f) << "it sets out slowly";

    curve.Pos = {10, 0, 0};
    curve.Rotation = Engine::Quaternion::Euler({0, 0, 90});
    curve.Scale = {4, 4, 4};
    const Vector3 end = curve.GetPointAtT(1);
    EXPECT_NEAR(end.x, 10, 1e-5f);
    EXPECT_NEAR(end.y, 4, 1e-5f);
    EXPECT_NEAR(curve.InverseTransformPoint(end).x, 1, 1e-5f);

    EXPECT_NEAR(BezierCurve::Arc(0.3f).GetPointAtT(0.5f).y, 0.3f, 1e-6f);
}

TEST(BezierCurve, FindsThePieceByTheTimesOfItsPoints) {
    BezierCurve curve;
    curve.AddPointAt({0, 0, 0}, {}, 0, 0);
    curve.AddPointAt({3, 0, 0}, {}, 1, 9);
    curve.AddPointAt({1, 0, 0}, {}, 0.8f, 1);
    curve.RefreshPoints();
    EXPECT_EQ(curve.PointCount(), 3);
    EXPECT_NEAR(curve.GetPointAtT(0.4f).x, 0.5f, 1e-6f);
    EXPECT_NEAR(curve.GetPointAtT(0.9f).x, 2, 1e-6f);
    // Lengths are measured over 29 of 30 chords.
    EXPECT_NEAR(curve.ApproximateLength(1), 2, 0.02f);
    curve.RefreshTOnCurveByAverage();
    EXPECT_EQ(curve[1].tOnCurve, 0.5f);
    curve.RemovePoint(1);
    curve.RefreshPoints();
    EXPECT_NEAR(curve.GetPointAtT(0.5f).x, 1.5f, 1e-6f);
}

TEST(BezierCurve, HandlesMirrorEachOtherWhileTheyAreConnected) {
    BezierCurve curve = BezierCurve::UnitCurve();
    curve.SetHandle2(0, {0, 1, 0});
    EXPECT_EQ(curve[0].Handle1(), Vector3(0, -1, 0));
    EXPECT_GT(curve.GetPointAtT(0.3f).y, 0);
    curve[0].handleStyle = BezierPoint::HandleStyle::None;
    curve.SetHandle1(0, {1, 0, 0});
    EXPECT_EQ(curve[0].handleStyle, BezierPoint::HandleStyle::Broken);
    EXPECT_EQ(curve[0].Handle2(), Vector3(0, 1, 0));

    curve.Pos = {10, 0, 0};
    curve.Scale = {2, 2, 2};
    EXPECT_EQ(curve.GlobalHandle2(1), Vector3(12.2f, 0, 0));
    curve.SetGlobalHandle1(1, {12, 4, 0});
    EXPECT_EQ(curve[1].Handle1(), Vector3(0, 2, 0));
    EXPECT_EQ(curve.GlobalHandle2(1), Vector3(12, -4, 0));
}

}  // namespace
