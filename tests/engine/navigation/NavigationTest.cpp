#include "engine/navigation/Navigation.h"

#include "../core/TestWorld.h"
#include "engine/core/Errors.h"
#include "engine/math/Random.h"
#include "engine/navigation/WalkMesh.h"

namespace engine {
namespace {

struct Map {
    std::vector<Vec3> positions;
    std::vector<int> triangles;
    void Box(const Vec3& low, const Vec3& high) {
        int first = int(positions.size());
        for (int i = 0; i < 8; ++i)
            positions.push_back({i & 1 ? high.x : low.x, i & 2 ? high.y : low.y, i & 4 ? high.z : low.z});
        for (int corner : {2, 6, 7, 2, 7, 3, 0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5})
            triangles.push_back(first + corner);
    }
};

// A floor of 40 by 20 m with a wall at x 0, open between z 4 and 8; an island apart from it.
struct NavigationTest : testing::Test {
    TestWorld world;
    NavMeshData data;
    NavigationTest() {
        Navigation::Install(world);
        Map map;
        map.Box({-20, -1, -10}, {20, 0, 10});
        map.Box({-0.5f, 0, -10}, {0.5f, 3, 4});
        map.Box({-0.5f, 0, 8}, {0.5f, 3, 10});
        map.Box({30, -1, -5}, {40, 0, 5});
        data = NavMeshData::Build({map.positions, map.triangles});
        Navigation::Add(NavMeshData::Read(data.Write()));
    }
    ~NavigationTest() { Navigation::Clear(); }
};

TEST_F(NavigationTest, PathsGoThroughTheGapInTheWall) {
    NavPath path;
    ASSERT_TRUE(Navigation::CalculatePath({-10, 0, -5}, {10, 0, -5}, path));
    EXPECT_EQ(path.status, NavPathStatus::Complete);
    ASSERT_GE(path.corners.size(), 3u);
    EXPECT_NEAR(path.corners.back().x, 10, 0.1f);
    for (const Vec3& corner : path.corners) {
        if (std::fabs(corner.x) < 1) {
            EXPECT_GT(corner.z, 4);
        }
    }

    ASSERT_TRUE(Navigation::CalculatePath({-10, 0, 0}, {35, 0, 0}, path));
    EXPECT_EQ(path.status, NavPathStatus::Partial);
    EXPECT_FALSE(Navigation::CalculatePath({-10, 0, 0}, {100, 0, 0}, path));
    EXPECT_TRUE(path.corners.empty());
}

TEST_F(NavigationTest, PathUsesTheSceneThatHoldsBothEnds) {
    Map rug;  // This mesh belongs to another scene and lies slightly nearer to the start.
    rug.Box({-15, -1, -9}, {-5, 0.1f, 1});
    const int id = Navigation::Add(NavMeshData::Build({rug.positions, rug.triangles}));
    NavPath path;
    ASSERT_TRUE(Navigation::CalculatePath({-10, 0.1f, -5}, {10, 0, -5}, path));
    EXPECT_EQ(path.status, NavPathStatus::Complete);
    EXPECT_NEAR(path.corners.back().x, 10, 0.1f);
    Navigation::Remove(id);
}

TEST_F(NavigationTest, RaysStopAtTheWallWithItsNormal) {
    NavHit hit;
    ASSERT_TRUE(Navigation::Raycast({-10, 0, 0}, {10, 0, 0}, hit));
    EXPECT_NEAR(hit.position.x, -1, 0.3f);
    EXPECT_NEAR(hit.normal.x, -1, 0.01f);
    EXPECT_EQ(hit.mask, 1);
    EXPECT_FALSE(Navigation::Raycast({-10, 0, 6}, {10, 0, 6}, hit));
    EXPECT_NEAR(hit.position.x, 10, 0.01f);
    EXPECT_TRUE(Navigation::Raycast({25, 0, 0}, {26, 0, 0}, hit));
    EXPECT_EQ(hit.mask, 0);
    ASSERT_TRUE(Navigation::FindClosestEdge({-18, 0, 0}, hit));
    // The expected distance is that to the edge, less the agent's radius, rounded to whole cells.
    EXPECT_NEAR(hit.distance, 1.4f, 0.25f);
    EXPECT_NEAR(hit.normal.x, 1, 0.01f);
    EXPECT_TRUE(Navigation::SamplePosition({-10, 1, 0}, hit, 2));
    EXPECT_NEAR(hit.position.y, 0, 0.2f);
    EXPECT_FALSE(Navigation::SamplePosition({-10, 5, 0}, hit, 2));
}

TEST_F(NavigationTest, ObstaclesBlockAndFreeTheGap) {
    SceneObject& door = SceneObject::Create("door");
    door.transform().SetPosition({0, 1, 6});
    auto& obstacle = door.AddComponent<NavMeshObstacle>([](NavMeshObstacle& each) { each.size = {2, 4, 5}; });
    NavHit hit;
    EXPECT_TRUE(Navigation::Raycast({-10, 0, 6}, {10, 0, 6}, hit));
    NavPath path;
    EXPECT_TRUE(Navigation::CalculatePath({-10, 0, 6}, {10, 0, 6}, path));
    EXPECT_EQ(path.status, NavPathStatus::Partial);
    door.transform().SetPosition({0, 1, -100});
    EXPECT_FALSE(Navigation::Raycast({-10, 0, 6}, {10, 0, 6}, hit));
    door.transform().SetPosition({0, 1, 6});
    EXPECT_TRUE(Navigation::Raycast({-10, 0, 6}, {10, 0, 6}, hit));
    obstacle.SetEnabled(false);
    EXPECT_FALSE(Navigation::Raycast({-10, 0, 6}, {10, 0, 6}, hit));
}

// Scenes that are loaded from the same bundle, at once or one after the other, share its navigation mesh.
TEST_F(NavigationTest, MeshOfSeveralScenesHasOnlyPresentObstacles) {
    Navigation::Clear();
    const auto mesh = std::make_shared<WalkMesh>(data);
    const int first = Navigation::Add(mesh), second = Navigation::Add(mesh);
    SceneObject& door = SceneObject::Create("door");
    door.transform().SetPosition({0, 1, 6});
    door.AddComponent<NavMeshObstacle>([](NavMeshObstacle& each) { each.size = {2, 4, 5}; });
    const auto isBlocked = [] {
        NavHit hit;
        return Navigation::Raycast({-10, 0, 6}, {10, 0, 6}, hit);
    };
    EXPECT_TRUE(isBlocked());
    Navigation::Remove(first);
    EXPECT_TRUE(isBlocked());
    Navigation::Remove(second);
    DestroyImmediate(door);
    EXPECT_TRUE(isBlocked()) << "there is no ground now";
    Navigation::Add(mesh);
    EXPECT_FALSE(isBlocked());
}

// The mesh consists of flat polygons, which lie up to 3 m above or below the ground of these hills.
TEST_F(NavigationTest, SmallHillsAreWalkableEverywhere) {
    constexpr int side = 80;
    const auto ground = [](float x, float z) { return Vec3{x, 2.5f * std::sin(x / 4) * std::cos(z / 4), z}; };
    Map hills;
    for (int i = 0; i < side * side; ++i) {
        hills.positions.push_back(ground(float(i % side), float(i / side)));
        if (i % side + 1 == side || i / side + 1 == side) continue;
        for (int corner : {i, i + side, i + 1, i + 1, i + side, i + side + 1}) hills.triangles.push_back(corner);
    }
    hills.Box({20, 9, 35}, {60, 10, 45});  // a bridge
    Navigation::Clear();
    Navigation::Add(NavMeshData::Build({hills.positions, hills.triangles}));
    Random random{5};
    NavHit hit;
    for (int i = 0; i < 5000; ++i) {
        const Vec3 here = ground(random.Range(0.7f, side - 1.7f), random.Range(0.7f, side - 1.7f));
        ASSERT_TRUE(Navigation::SamplePosition(here, hit, 0.5f)) << here.x << " " << here.z;
        NavPath path;
        ASSERT_TRUE(Navigation::CalculatePath(here, ground(40, 40), path)) << here.x << " " << here.z;
        EXPECT_EQ(path.status, NavPathStatus::Complete);
    }
    for (float x = 21; x < 59; ++x) {
        EXPECT_TRUE(Navigation::SamplePosition({x, 10, 40}, hit, 0.5f)) << "on the bridge";
        EXPECT_FALSE(Navigation::SamplePosition({x, 7, 40}, hit, 0.5f)) << "below the bridge";
        EXPECT_FALSE(Navigation::SamplePosition(ground(x, -0.5f), hit, 0.5f)) << "beside the mesh";
    }
}

TEST_F(NavigationTest, LargeObstaclesBlockAllOfTheirGround) {
    auto& flood = SceneObject::Create("flood").AddComponent<NavMeshObstacle>();
    flood.carving = false;  // The field is stored, but has no effect.
    NavHit hit;
    EXPECT_TRUE(Navigation::SamplePosition({-10, 0, 0}, hit, 0.5f));
    flood.size = {60, 4, 60};
    for (Vec3 place : {Vec3{-18, 0, -8}, {-10, 0, 0}, {-3, 0, 8}, {5, 0, 0}, {18, 0, 8}})
        EXPECT_FALSE(Navigation::SamplePosition(place, hit, 0.5f));
    flood.transform().SetEulerAngles({0, 45, 0});
    flood.size = {60, 4, 2};  // The obstacle is now a ditch from the north-west to the south-east.
    EXPECT_FALSE(Navigation::SamplePosition({-5, 0, 5}, hit, 0.5f));
    EXPECT_TRUE(Navigation::SamplePosition({-5, 0, -5}, hit, 0.5f));
    Destroy(flood);
    world.Frame(0.02f);
    EXPECT_TRUE(Navigation::SamplePosition({-5, 0, 5}, hit, 0.5f));
}

TEST_F(NavigationTest, ObstacleCutsThroughAllFloors) {
    Navigation::Clear();
    Map house;
    for (const float floor : {0.0f, 3.0f, 6.0f}) house.Box({-15, floor - 0.2f, -15}, {15, floor, 15});
    Navigation::Add(NavMeshData::Build({house.positions, house.triangles}));
    SceneObject& shaft = SceneObject::Create("shaft");
    shaft.transform().SetPosition({-2.5f, 0, -2.5f});  // Four tiles meet here.
    shaft.transform().SetEulerAngles({0, 45, 0});
    auto& obstacle = shaft.AddComponent<NavMeshObstacle>([](NavMeshObstacle& each) { each.size = {4, 20, 4}; });
    for (const bool cuts : {true, false}) {
        obstacle.SetEnabled(cuts);
        for (const float floor : {0.0f, 3.0f, 6.0f})
            for (const Vec3& way : {Vec3::right, Vec3::left, Vec3::forward, Vec3::back}) {
                NavHit hit;
                EXPECT_EQ(Navigation::SamplePosition(Vec3{-2.5f, floor, -2.5f} + way * 1.5f, hit, 0.3f), !cuts)
                    << floor;
            }
    }
}

TEST_F(NavigationTest, SlopesAreWalkableUpToTheAgentsLimit) {
    for (const auto& [cellSize, degrees] : {std::pair(0.25f, 30.0f),
                                            {0.25f, 42.0f},
                                            {0.25f, 45.0f},
                                            {0.25f, 48.0f},
                                            {0.5f, 30.0f},
                                            {0.5f, 42.0f},
                                            {0.5f, 45.0f},
                                            {0.5f, 48.0f}}) {
        const float height = 20 * std::tan(degrees * kDegToRad);
        const NavMeshSource hill{{{0, 0, 0}, {0, 0, 20}, {20, height, 20}, {20, height, 0}}, {0, 1, 2, 0, 2, 3}};
        Navigation::Clear();
        Navigation::Add(NavMeshData::Build(hill, {.cellSize = cellSize}));
        NavPath path;
        const Vec3 from{2, height / 10, 10}, to{18, height * 0.9f, 10};
        Navigation::CalculatePath(from, to, path);
        EXPECT_EQ(path.status == NavPathStatus::Complete, degrees <= 45) << degrees << ", cells of " << cellSize;
    }
}

TEST_F(NavigationTest, SamplePositionFindsTheMeshFromFarAway) {
    NavHit hit;
    for (const float distance : {6000.0f, 1e9f, kInfinity}) {
        ASSERT_TRUE(Navigation::SamplePosition({5000, 0, 0}, hit, distance));
        EXPECT_NEAR(hit.position.x, 40, 1);
    }
    EXPECT_FALSE(Navigation::SamplePosition({5000, 0, 0}, hit, 4000));
    // The navigation library would look at every tile on the way, practically for ever.
    ASSERT_TRUE(Navigation::SamplePosition({1e8f, 0, 0}, hit, kInfinity));
    EXPECT_NEAR(hit.position.x, 40, 1);
    for (const float nowhere : {NAN, kInfinity})
        EXPECT_FALSE(Navigation::SamplePosition({nowhere, 0, 0}, hit, kInfinity));
    EXPECT_FALSE(Navigation::SamplePosition({0, 0, 0}, hit, NAN));
}

TEST_F(NavigationTest, FarSamplesSucceedInEveryDirection) {
    const Vec3 middle{5000, 0, 3000};  // Floats are coarse this far from the origin.
    Map map;
    map.Box(middle - Vec3{10, 1, 10}, middle + Vec3{10, 0, 10});
    Navigation::Clear();
    Navigation::Add(NavMeshData::Build({map.positions, map.triangles}));
    for (int i = 0; i < 1000; ++i) {
        const float angle = float(i) * 0.01f;
        NavHit hit;
        ASSERT_TRUE(
            Navigation::SamplePosition(middle + Vec3{std::cos(angle), 0, std::sin(angle)} * 1e5f, hit, kInfinity));
        ASSERT_LT(Distance(hit.position, middle), 20);
    }
}

TEST_F(NavigationTest, ClosestEdgeNormalFacesTheMeshEvenOnTheEdge) {
    NavHit hit;
    ASSERT_TRUE(Navigation::FindClosestEdge({-18, 0, 0}, hit));
    ASSERT_TRUE(Navigation::FindClosestEdge(hit.position, hit));
    EXPECT_NEAR(hit.distance, 0, 0.01f);
    EXPECT_NEAR(hit.normal.x, 1, 0.01f);
}

// The map is 1.6 km wide, with a pillar every 12 m. It consists of copies of one tile of a small map.
TEST_F(NavigationTest, PathsCrossLargeMaps) {
    constexpr int side = 134;
    Map small;
    small.Box({0, -1, 0}, {36, 0, 36});
    small.Box({17, 0, 17}, {19, 3, 19});
    NavMeshData map = NavMeshData::Build({small.positions, small.triangles});
    const auto middle = std::find_if(map.layers.begin(), map.layers.end(),
                                     [](const NavMeshData::Layer& layer) { return layer.x == 1 && layer.y == 1; });
    const NavMeshData::Layer tile = *middle;
    map.tilesWide = map.tilesHigh = side;
    map.layers.clear();
    for (int i = 0; i < side * side; ++i) {
        NavMeshData::Layer& copy = map.layers.emplace_back(tile);
        copy.x = i % side;
        copy.y = i / side;
        const Vec3 way{float(copy.x - 1) * 12, 0, float(copy.y - 1) * 12};
        copy.min += way;
        copy.max += way;
    }
    Navigation::Clear();
    Navigation::Add(map);
    NavPath path;
    const Vec3 from{2, 0, 2}, to{side * 12 - 2, 0, side * 12 - 2};
    ASSERT_TRUE(Navigation::CalculatePath(from, to, path));
    EXPECT_EQ(path.status, NavPathStatus::Complete);
    EXPECT_LT(Distance(path.corners.back(), to), 1);
}

TEST_F(NavigationTest, ClearRaysMeanStraightPaths) {
    Random random(3);
    for (int i = 0; i < 300; ++i) {
        Vec3 from{random.Range(-19.0f, 19.0f), 0, random.Range(-9.0f, 9.0f)},
            to{random.Range(-19.0f, 19.0f), 0, random.Range(-9.0f, 9.0f)};
        NavHit hit;
        NavPath path;
        if (!Navigation::SamplePosition(from, hit, 0.1f) || !Navigation::SamplePosition(to, hit, 0.1f)) continue;
        ASSERT_TRUE(Navigation::CalculatePath(from, to, path));
        if (!Navigation::Raycast(from, to, hit)) {
            EXPECT_EQ(path.corners.size(), 2u);
        }
    }
}

TEST_F(NavigationTest, DamagedFilesAreRefused) {
    Bytes file = data.Write();
    EXPECT_THROW(NavMeshData::Read(ByteView(file).first(file.size() / 2)), Failure);
    file[0] = 0;
    EXPECT_THROW(NavMeshData::Read(file), FormatError);
}

}  // namespace
}  // namespace engine
