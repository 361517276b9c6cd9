#include "client/scene/ground/GridMap.h"

#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "client/scene/ground/SceneGridConfig.h"
#include "engine/files/BinaryWriter.h"
#include "engine/files/Files.h"
#include "engine/physics/Collider.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

Bytes Numbers(std::initializer_list<std::variant<int, float>> values) {
    BinaryWriter out;
    for (auto value : values) std::visit([&](auto number) { out.Write<decltype(number)>(number); }, value);
    return out.Take();
}

struct GridMapTest : testing::Test {
    TestWorld world;
    GridMap grid;

    void Lay(std::vector<ASNodeInfo> nodes, float side = 1) {
        ASNodeInfoList list;
        list.unitLength = side;
        list.numCol = list.numRow = 20;
        list.nodeArray = std::move(nodes);
        grid.initASNodeInfoList(list);
    }
    float Height(float x, float z) {
        float y = -99;
        return grid.DetectGround(x, z, y) ? y : -1;
    }
};

TEST_F(GridMapTest, HeightsAreInterpolatedBetweenFourCorners) {
    Lay({{5, 0, 5, 1}, {6, 1, 5, 1}, {5, 0, 6, 1}, {6, 1, 6, 1}});
    EXPECT_FLOAT_EQ(Height(5.25f, 5.5f), 0.25f);
    EXPECT_EQ(Height(12, 12), -1);
    EXPECT_EQ(Height(std::nanf(""), 5), -1);
    EXPECT_EQ(Height(1e30f, -1e30f), -1);
    Lay({{5, 1, 5, 1}, {7, 5, 5, 1}});
    EXPECT_FLOAT_EQ(Height(5.5f, 5), 3) << "a corner without a node asks its neighbours, the right one first";
    Lay({{7, 5, 5, 1}});
    EXPECT_FLOAT_EQ(Height(5.1f, 5.9f), 5) << "one node lends its height to all corners";
    Lay({{0, 2, 0, 1}});
    EXPECT_FLOAT_EQ(Height(-1.5f, -1.5f), 2) << "just outside the grid";
}

TEST_F(GridMapTest, GroundHeightsMayComeFromColliders) {
    Physics::Install(world);
    grid.SetNavLayerMask(1 << 9);
    Lay({{5, 3, 5, 1}});
    grid.detectGroundWithRaycast = true;
    EXPECT_EQ(Height(5.5f, 5.5f), 3) << "no collider, but a node";
    EXPECT_EQ(Height(15, 15), -1);
    SceneObject& hill = SceneObject::Create("hill");
    hill.SetLayer(9);
    hill.transform().SetPosition({10, 3.5f, 10});
    hill.transform().SetRotation(Quat::Euler({0, 0, 45}));
    hill.transform().SetLocalScale({40, 1, 40});
    hill.AddComponent<BoxCollider>();
    EXPECT_NEAR(Height(15, 15), 15 - 10 + 3.5f + std::sqrt(0.5f), 0.01f);
    Vec3 normal;
    EXPECT_TRUE(grid.DetectGroundNormal({15, 8, 15}, normal));
    EXPECT_NEAR(Dot(normal, Vec3(-1, 1, 0).normalized()), 1, 1e-3f);
    EXPECT_EQ(grid.GetGroundPosition({5.5f, 9, 5.5f}).y, 3);
}

TEST_F(GridMapTest, WorldPositionsGiveTheAreaOfTheirCell) {
    Lay({{0, 1, 0, 7}, {2, 1, 1, 8}}, 2);
    EXPECT_EQ(grid.GetAstarGridArea({-0.5f, 0, 1.9f}), 7) << "coordinates are rounded towards zero";
    EXPECT_EQ(grid.GetAstarGridArea({5, 0, 3}), 8);
    EXPECT_EQ(grid.GetAstarGridArea({3, 0, 3}), -1);
    EXPECT_EQ(grid.GetAstarGridArea({1e30f, 0, -1e30f}), -1);
    grid.SetAstarGridArea(2, 1, 9);
    grid.SetAstarGridArea(3, 1, 9);
    EXPECT_EQ(grid.GetAstarGridArea({5, 0, 3}), 9);
    EXPECT_FALSE(grid.CanMove(3, 1));
    grid.initAStar({}, "a map without a grid");
    EXPECT_EQ(grid.GetAstarGridArea({5, 0, 3}), -1);
    EXPECT_EQ(Height(1, 1), -1);
    EXPECT_EQ(grid.gridUnit(), 1);
}

TEST_F(GridMapTest, EveryVersionOfTheMapFileIsRead) {
    auto read = [&](std::initializer_list<std::variant<int, float>> values) {
        grid.initAStar(Numbers(values), "test");
        std::vector<std::string> cells;
        for (int x = 0; x < grid.GridMapWidth(); ++x)
            for (int z = 0; z < grid.GridMapHeight(); ++z)
                if (float y; grid.CanMove(x, z) && grid.GetNodeHeight(x, z, y))
                    cells.push_back(fmt::format("{},{}: {} in {}", x, z, y, grid.GetAStarGridArea(x, z)));
        return cells;
    };
    EXPECT_THAT(read({0, 1.0f, 9, 9, 1, 1, 3, 2.5f, 4, 99, 7}), ElementsAre("3,4: 2.5 in 7"));
    EXPECT_THAT(read({1, 1.0f, 9, 9, 1, 1, 3, 2.5f, 4, 99, 7}), ElementsAre("3,4: 2.5 in 99"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("RawFile error test"));
    EXPECT_THAT(read({1, 1.0f, 9, 9, 1, 2, 30, 2.5f, 4, 7, 8, 1.0f, 8, 7}), ElementsAre("8,8: 1 in 7"))
        << "a cell outside of the grid is skipped";
    EXPECT_THAT(read({2001, 1.0f, 9, 9, 5, 2, 3, 4, 7, 2, 1, 1.5f, 4, 7, 8, 3, 3, 1.0f, 2.0f, 3.0f}),
                ElementsAre("3,4: 1.5 in 7", "3,5: 1.5 in 7", "4,7: 1 in 8", "4,8: 2 in 8"));
    EXPECT_THAT(read({2, 1.0f, 9, 9, 1, 1, 3, 2.5f, 4, 7}), ElementsAre());
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("File version not match 2 1 test"));

    read({1, 1.0f, 9, 9, 1, 1, 3, 2.5f, 4, 7});
    EXPECT_THROW(read({1, 1.0f, 9, 9, 1, 2, 3, 2.5f, 4, 7}), FormatError) << "cut short";
    EXPECT_THROW(read({1, 0.0f, 9, 9, 1, 0}), FormatError) << "a side of 0";
    EXPECT_THROW(read({1, 1.0f, 1 << 20, 1 << 20, 1, 0}), FormatError) << "too large";
    EXPECT_THROW(read({2001, 1.0f, 9, 9, 1, 1, 3, 4, 7, 3, 2, 1.5f, 2.5f}), FormatError) << "3 cells, 2 heights";
    EXPECT_THROW(read({2001, 1.0f, 9, 9, 1, 1, 3, 4, 7, 1 << 30, 1, 1.5f}), FormatError) << "more than the grid has";
    EXPECT_EQ(Height(3, 4), 2.5f) << "a damaged file leaves the grid alone";
}

TEST_F(GridMapTest, WalkableCellsOfOtherScenesAreReadFromTheirFileOnce) {
    ScratchFolder folder;
    DataLoader::loadFromBundle = false;
    GamePath::writablePath = folder.path().string();
    SceneGridConfig& scenes = SceneGridConfig::Instance();
    EXPECT_FALSE(scenes.CanMove("town", Vec3{3.5f, 0, 4.5f}));
    const fs::path file = folder / "config/scenegrids/town_tile.bytes";
    WriteAtomically(file, Numbers({1, 1.0f, 9, 9, 1, 1, 3, 2.5f, 4, 7}));
    EXPECT_TRUE(scenes.CanMove("town", Vec3{3.5f, 0, 4.5f}));
    fs::remove(file);
    EXPECT_TRUE(scenes.CanMove("town", 3, 4));
    EXPECT_FALSE(scenes.CanMove("town", 4, 4) || scenes.CanMove("town", 3, 40));
    scenes.Clear();
    EXPECT_FALSE(scenes.CanMove("town", 3, 4));
    DataLoader::loadFromBundle = true;
}

}  // namespace
}  // namespace client
