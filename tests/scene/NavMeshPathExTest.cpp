#include "client/scene/paths/NavMeshPathEx.h"

#include "client/scene/MapHelper.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

// Two corridors, each 6 m wide, that meet at a right angle: from the west to the corner, then north.
struct NavMeshPathExTest : testing::Test {
    TestWorld world;
    NavMeshPathEx path;
    NavMeshPathExTest() {
        Navigation::Install(world);
        std::vector<Vec3> corners{{-30, 0, 0}, {6, 0, 0}, {6, 0, 6}, {-30, 0, 6}, {0, 0, 6}, {6, 0, 36}, {0, 0, 36}};
        std::vector<int> triangles{0, 2, 1, 0, 3, 2, 4, 5, 2, 4, 6, 5};
        Navigation::Add(NavMeshData::Build({corners, triangles}));
    }
    ~NavMeshPathExTest() { Navigation::Clear(); }
};

TEST_F(NavMeshPathExTest, SmoothedPathKeepsItsDistanceFromWalls) {
    ASSERT_TRUE(MapHelper::FindPath({-25, 0, 3}, {3, 0, 30}, path));
    auto nearestWall = [&] {
        float nearest = 1000;
        for (int i = 1; i + 1 < path.PathLength(); ++i) {
            NavHit edge;
            Navigation::FindClosestEdge(path.corners()[size_t(i)], edge);
            nearest = std::min(nearest, Distance(edge.position, path.corners()[size_t(i)]));
        }
        return nearest;
    };
    const std::vector<Vec3> sharp = path.corners();
    EXPECT_LT(nearestWall(), 0.1f) << "the shortest path touches the corner";
    path.SmoothPath();
    EXPECT_GT(nearestWall(), 1);
    const std::vector<Vec3> round = path.corners();
    path.SmoothPath();
    EXPECT_EQ(path.corners(), round);

    std::vector<Vec3> walked{round[0]};
    while (path.HasNextNode())
        if (Vec3 next; !path.MoveToNextNode(next)) walked.push_back(next);
    EXPECT_EQ(walked, round);
    path.ResetPath();
    EXPECT_EQ(path.corners(), sharp);
}

TEST_F(NavMeshPathExTest, ImpossiblePathFailsAndADirectOneIsStraight) {
    EXPECT_FALSE(MapHelper::FindPath({-25, 0, 3}, {300, 0, 30}, path));
    EXPECT_FALSE(path.HasPath() || path.HasNextNode());
    path.SetDirectPath({0, 0, 0}, {3, 0, 4});
    path.SmoothPath();
    EXPECT_EQ(path.CaculateAllCornersDistance(), 5);
    Vec3 point;
    EXPECT_TRUE(path.GetNode(1, point) && !path.GetNode(2, point));
}

}  // namespace client
