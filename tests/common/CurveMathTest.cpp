#include "client/common/CurveMath.h"

#include <gtest/gtest.h>

namespace client {

TEST(CurveMathTest, CurvesPassThroughTheirEndPoints) {
    Vec3 p{0, 0, 0}, a{1, 2, 0}, b{3, 1, 1}, q{4, 4, 4};
    EXPECT_EQ(CurveMath::CalculateBezier(0, p, a, b, q), p);
    EXPECT_EQ(CurveMath::CalculateBezier(1, p, a, b, q), q);
    EXPECT_FLOAT_EQ(CurveMath::CalculateCubic(0, 1, 2, 3, 1), 2) << "the scalar form must end at b";
    EXPECT_FLOAT_EQ(CurveMath::CalculateCubic(0, 1, 2, 3, 0.5f), 1.75f);
    for (float t = 0; t <= 1; t += 0.125f)
        EXPECT_EQ(CurveMath::CalculateHermite(p, a, b, q, t, 0, 0), CurveMath::CalculateCatmullRom(p, a, b, q, t)) << t;
    EXPECT_EQ(CurveMath::CalculateCatmullRom(p, a, b, q, 0), a);
    EXPECT_EQ(CurveMath::CalculateCatmullRom(p, a, b, q, 1), b);
    EXPECT_FLOAT_EQ(CurveMath::SmoothStep(2), -4);
}

TEST(CurveMathTest, RotationsAreInterpolatedEvenly) {
    Quat keys[] = {Quat::Euler(0, -30, 0), Quat::Euler(0, 0, 0), Quat::Euler(0, 30, 0), Quat::Euler(0, 60, 0)};
    EXPECT_EQ(CurveMath::CalculateCubic(keys[1], keys[0], keys[3], keys[2], 0.5f), Quat::Euler(0, 15, 0));
    EXPECT_EQ(CurveMath::CalculateCubic(keys[1], keys[0], keys[3], keys[2], 1), keys[2]);
    EXPECT_EQ(CurveMath::Slerp(keys[0], keys[3], 0.5f), Quat::Euler(0, 15, 0));
    EXPECT_EQ(CurveMath::Exp(CurveMath::Log(keys[3])), keys[3]);
    Quat q = keys[3], opposite{-q.x, -q.y, -q.z, -q.w};
    EXPECT_NEAR(Dot(CurveMath::Slerp(q, opposite, 0.5f), q), 0.7071f, 1e-3f);
    EXPECT_EQ(CurveMath::Normalize({0, 0, 0, 0}), Quat::identity);
}

TEST(CurveMathTest, AnglesAreClampedAndSigned) {
    EXPECT_FLOAT_EQ(CurveMath::ClampAngle(100, -80, 80), 80);
    EXPECT_FLOAT_EQ(CurveMath::ClampAngle(100, 10, 80), -10);
    EXPECT_FLOAT_EQ(CurveMath::ClampAngle(-400, -80, 80), -40);
    EXPECT_FLOAT_EQ(CurveMath::SignedAngle(Vec3::right, Vec3::forward, Vec3::up), 90);
    EXPECT_FLOAT_EQ(CurveMath::SignedAngle(Vec3::forward, Vec3::right, Vec3::up), -90);
}

TEST(MathematicsUtilsTest, SpheresAreTestedAgainstTheFrustum) {
    Frustum view(Matrix4::Perspective(60, 1, 1, 100) * Matrix4::View({}, Quat::identity));
    const auto& planes = MathematicsUtils::CalculateFrustumPlanesF4(view);
    EXPECT_EQ(MathematicsUtils::SphereInFrustum({0, 0, 50, 1}, planes), 1);
    EXPECT_EQ(MathematicsUtils::SphereInFrustum({0, 0, 0, 2}, planes), 1) << "the sphere crosses the near plane";
    EXPECT_EQ(MathematicsUtils::SphereInFrustum({0, 0, -5, 2}, planes), -1);
}

TEST(NumberConverterTest, OutOfRangeNumbersBecomeZero) {
    EXPECT_EQ(NumberConverter::ToInt32(INT32_MIN), INT32_MIN);
    EXPECT_EQ(NumberConverter::ToInt32(int64_t{INT32_MAX} + 1), 0);
}

}  // namespace client
