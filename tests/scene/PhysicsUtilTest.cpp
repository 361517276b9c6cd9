#include "client/scene/ground/PhysicsUtil.h"

#include "engine/navigation/NavMeshData.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

TEST(PhysicsUtil, StraightWalksStopShortOfObstacles) {
    TestWorld world;
    Navigation::Install(world);
    const std::vector<Vec3> floor{{0, 0, 0}, {0, 0, 10}, {10, 0, 10}, {10, 0, 0}};
    int mesh = Navigation::Add(NavMeshData::Build({floor, {0, 1, 2, 0, 2, 3}}));
    NavHit edge;
    ASSERT_TRUE(Navigation::Raycast({2, 0, 5}, {20, 0, 5}, edge));
    auto walk = [](float from, float to, Vec3& end) {
        return PhysicsUtil::IsTwoPointConnected({from, 0, 5}, {to, 0, 5}, end, 0.02f, 0.05f);
    };
    Vec3 end;
    EXPECT_TRUE(walk(2, 5, end));
    EXPECT_TRUE(walk(2, 20, end));
    EXPECT_NEAR(end.x, edge.position.x - 0.05f, 1e-3);
    EXPECT_TRUE(walk(edge.position.x - 0.04f, 20, end));
    EXPECT_NEAR(end.x, edge.position.x, 1e-3);
    EXPECT_FALSE(walk(edge.position.x - 0.01f, 20, end));
    Navigation::Remove(mesh);
    EXPECT_FLOAT_EQ(PhysicsUtil::GetTerrainHeight({1, 7, 1}), 7) << "no ground is known";
}

}  // namespace client
