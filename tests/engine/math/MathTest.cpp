#include <gtest/gtest.h>

#include "engine/math/Color.h"
#include "engine/math/Shapes.h"

namespace engine {

static void ExpectNear(const Vec3& a, const Vec3& b, float error = 1e-4f) {
    EXPECT_NEAR(a.x, b.x, error);
    EXPECT_NEAR(a.y, b.y, error);
    EXPECT_NEAR(a.z, b.z, error);
}

TEST(QuatTest, EulerTurnsAboutZThenXThenY) {
    // A quarter turn about z turns right to up, one about x turns up to forward, one about y turns forward to right.
    ExpectNear(Quat::Euler(0, 0, 90) * Vec3::right, Vec3::up);
    ExpectNear(Quat::Euler(90, 0, 90) * Vec3::right, Vec3::forward);
    ExpectNear(Quat::Euler(90, 90, 90) * Vec3::right, Vec3::right);
    ExpectNear(Quat::Euler(0, 90, 0) * Vec3::forward, Vec3::right);
}

TEST(QuatTest, EulerAnglesReadBackBetween0And360) {
    for (Vec3 angles : {Vec3{10, 20, 30}, Vec3{350, 200, 5}, Vec3{0, 359, 300}, Vec3{90, 40, 0}, Vec3{270, 40, 0}})
        ExpectNear(Quat::Euler(angles).euler(), angles, 0.02f);
    ExpectNear(Quat::Euler(-10, -20, -30).euler(), {350, 340, 330}, 1e-3f);
    for (int yaw = 0; yaw < 360; ++yaw) EXPECT_EQ(int(Quat::Euler(0, float(yaw), 0).euler().y), yaw);
}

TEST(QuatTest, ShortestArcReachesAnyDirection) {
    for (Vec3 to : {Vec3::up, Vec3::back, Vec3{1, -2, 0.5f}, Vec3::forward, Vec3{0.00001f, 0, -1}})
        ExpectNear(Quat::FromTo(Vec3::forward * 3, to) * Vec3::forward, to.normalized(), 2e-4f);
    ExpectNear(Quat::FromTo(Vec3::right, Vec3::left) * Vec3::right, Vec3::left);
}

TEST(QuatTest, LookRotationPointsForwardAndStaysUpright) {
    Quat q = Quat::LookRotation({1, 0.5f, -2});
    ExpectNear(q.forward(), Vec3{1, 0.5f, -2}.normalized());
    EXPECT_GT(q.up().y, 0.8f);
    EXPECT_NEAR(q.right().y, 0, 1e-5f);
    ExpectNear(Quat::LookRotation(Vec3::up).forward(), Vec3::up);
    EXPECT_EQ(Quat::LookRotation({}), Quat::identity);
}

TEST(QuatTest, RotationTurnsTowardsItsTargetByTheGivenAngle) {
    Quat a = Quat::Euler(0, 350, 0), b = Quat::Euler(0, 80, 0);
    EXPECT_NEAR(RotateTowards(a, b, 30).euler().y, 20, 1e-2f);
    EXPECT_EQ(RotateTowards(a, b, 1000), b);
    EXPECT_NEAR(Slerp(a, b, 0.5f).euler().y, 35, 1e-2f);
    EXPECT_NEAR(Angle(a, b), 90, 1e-2f);
}

TEST(VecTest, VectorMovesTowardsItsTargetWithoutPassingIt) {
    EXPECT_EQ(MoveTowards(Vec3{0, 0, 0}, Vec3{0, 3, 4}, 2.5f), (Vec3{0, 1.5f, 2}));
    EXPECT_EQ(MoveTowards(Vec3{0, 0, 0}, Vec3{0, 3, 4}, 9), (Vec3{0, 3, 4}));
    EXPECT_EQ(MoveTowards(Vec3{1, 0, 0}, Vec3{0, 0, 0}, -1), (Vec3{2, 0, 0}));
}

TEST(ScalarTest, RepeatNeverReturnsItsLength) {
    for (float value : {-1e-8f, 0.0f, 360.0f, 720.0f, -360.0f}) EXPECT_EQ(Repeat(value, 360), 0) << value;
    EXPECT_EQ(Repeat(-90, 360), 270);
}

TEST(VecTest, SmoothDampSettlesWithoutOvershoot) {
    float value = 0, velocity = 0, last = 0;
    for (int i = 0; i < 200; ++i) {
        value = SmoothDamp(value, 10, velocity, 0.3f, kInfinity, 0.02f);
        ASSERT_GE(value, last);
        ASSERT_LE(value, 10);
        last = value;
    }
    EXPECT_NEAR(value, 10, 1e-3f);
    Vec3 place, speed;
    EXPECT_LE(SmoothDamp(place, {100, 0, 0}, speed, 1, 2, 0.1f).x, 0.2f) << "at most 2 m/s";
}

TEST(VecTest, TinyVectorsNormalizeToZero) {
    EXPECT_EQ((Vec3{1e-5f, 0, 0}).normalized().x, 0);
    EXPECT_EQ((Vec3{2e-5f, 0, 0}).normalized().x, 1);
    EXPECT_NEAR(Heading(Vec3::right), 90, 1e-4f);
    EXPECT_NEAR(SignedAngle(Vec3::forward, Vec3::right, Vec3::up), 90, 1e-3f);
}

TEST(Matrix4Test, InverseAndDecompositionMatchTheTransform) {
    Quat turn = Quat::Euler(20, 130, -40);
    Matrix4 m = Matrix4::TRS({1, 2, 3}, turn, {2, 3, 0.5f});
    ExpectNear(m.inverse().Point(m.Point({7, -8, 9})), {7, -8, 9}, 1e-4f);
    EXPECT_EQ(m.rotation(), turn);
    ExpectNear(m.scale(), {2, 3, 0.5f});
    ExpectNear((m * m.inverse()).Point({4, 5, 6}), {4, 5, 6}, 1e-4f);
}

TEST(Matrix4Test, SingularMatrixInvertsToZerosUnlessOnlyItsZScaleIsZero) {
    Matrix4 nowhere;
    nowhere.m[15] = 0;
    for (const Matrix4& matrix : {nowhere, Matrix4::Perspective(60, 1, 0, 100), Matrix4::Scaling({0, 1, 1})})
        EXPECT_EQ(matrix.inverse(), Matrix4{{}});
    const Matrix4 flat = Matrix4::TRS({1, 2, 3}, Quat::Euler(20, 130, -40), {1, 1, 0});
    ExpectNear(flat.inverse().Point(flat.Point({4, 5, 0})), {4, 5, 0});
}

TEST(FrustumTest, FrustumContainsOnlyWhatTheCameraSees) {
    Vec3 eye{10, 2, 10};
    Quat facing = Quat::Euler(0, 90, 0);  // looks along +x
    Matrix4 clip = Matrix4::Perspective(60, 1, 0.5f, 100) * Matrix4::View(eye, facing);
    Vec3 right = clip.Project(eye + Vec3{10, 0, -1}), up = clip.Project(eye + Vec3{10, 1, 0});
    EXPECT_GT(right.x, 0) << "right of a viewer facing +x is -z";
    EXPECT_GT(up.y, 0);
    EXPECT_NEAR(clip.Project(eye + Vec3{0.5f, 0, 0}).z, -1, 1e-4f);
    EXPECT_NEAR(clip.Project(eye + Vec3{100, 0, 0}).z, 1, 1e-4f);

    Frustum view(clip);
    EXPECT_TRUE(view.Contains(eye + Vec3{50, 0, 0}));
    EXPECT_FALSE(view.Contains(eye - Vec3{50, 0, 0}));
    EXPECT_FALSE(view.Contains(eye + Vec3{10, 6, 0})) << "above the camera's half angle of 30 degrees";
    EXPECT_TRUE(view.Intersects({eye + Vec3{10, 6, 0}, Vec3::one}));
    EXPECT_NEAR(view.planes[Frustum::Near].Distance(eye), -0.5f, 1e-3f);
}

TEST(ShapesTest, RaysHitBoxesAndPlanes) {
    Bounds box = Bounds::FromSize({0, 0, 10}, {2, 2, 2});
    float distance = 0;
    EXPECT_TRUE(box.IntersectRay({{0, 0, 0}, Vec3::forward}, &distance));
    EXPECT_FLOAT_EQ(distance, 9);
    EXPECT_FALSE(box.IntersectRay({{0, 0, 0}, Vec3::back}));
    EXPECT_FALSE(box.IntersectRay({{1.5f, 0, 0}, Vec3::forward}));
    EXPECT_TRUE(box.IntersectRay({{0, 0, 10}, Vec3::up}));
    EXPECT_TRUE(Plane::Through({0, -2, 0}, Vec3::up).Raycast({{}, Vec3::down}, distance));
    EXPECT_FLOAT_EQ(distance, 2);
    EXPECT_TRUE((Rect{0, 0, 2, 2}).Contains({0, 1}));
    EXPECT_FALSE((Rect{0, 0, 2, 2}).Contains({2, 1}));
}

TEST(ColorTest, ColourIsMadeOfHueSaturationAndValue) {
    EXPECT_EQ(Color::FromHsv(5 / 6.0f, 1, 1), Color::magenta);
    EXPECT_EQ(Color::FromHsv(0.5f, 0.5f, 0.8f), (Color{0.4f, 0.8f, 0.8f, 1}));
}

}  // namespace engine
