#include "client/scene/paths/AvoidObstacleHelper.h"

#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

TEST(AvoidObstacleHelperTest, HeroSlidesAlongWalls) {
    TestWorld world;
    Navigation::Install(world);
    Navigation::Add(NavMeshData::Build({{{0, 0, 0}, {20, 0, 0}, {20, 0, 20}, {0, 0, 20}}, {0, 2, 1, 0, 3, 2}}));
    NavHit rim;  // The navigation mesh ends an agent's radius before the floor's edge.
    Navigation::Raycast({10, 0, 10}, {30, 0, 10}, rim);
    SceneObject& hero = SceneObject::Create("hero");
    AvoidObstacleHelper helper(hero.transform());
    Vec3 goal;
    float distance;
    auto go = [&](Vec3 from, Vec3 direction) {
        hero.transform().SetPosition(from);
        return helper.AvoidObstacleOnDirection(direction.normalized(), goal, distance);
    };
    EXPECT_EQ(go({5, 0, 10}, Vec3::right), AvoidResult::eOK);
    EXPECT_NEAR(goal.x, rim.position.x - 0.05f, 0.01f);
    EXPECT_NEAR(distance, goal.x - 5, 0.01f);
    const Vec3 atWall{rim.position.x - 0.2f, 0, 10};
    EXPECT_EQ(go(atWall, {1, 0, 1}), AvoidResult::eRedirect);
    EXPECT_GT(goal.z, 15);
    EXPECT_EQ(go(atWall, {1, 0, -0.2f}), AvoidResult::eRedirect);
    EXPECT_LT(goal.z, 5);
    EXPECT_EQ(go(atWall, Vec3::right), AvoidResult::eStop) << "straight into the wall";
    EXPECT_EQ(distance, 0);
    EXPECT_EQ(go({50, 0, 50}, Vec3::right), AvoidResult::eStop) << "off the mesh";
    Navigation::Clear();
}

}  // namespace
}  // namespace client
