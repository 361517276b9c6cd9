// A packed map scene in the running client: its colliders decide where one can walk, for as long as it is loaded.
#include "client/frame/config/SceneDefault.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/ASNodeInfoList.h"
#include "engine/content/Bundle.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Errors.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/physics/Physics.h"
#include "tests/engine/core/TestWorld.h"
#include "tools/packing/BundleArchive.h"
#include "tools/packing/Packer.h"

namespace packing {
namespace {

using namespace engine;
using client::MapHelper;
using testing::Contains;
using testing::HasSubstr;

// A yard of 20 by 20 m with a long hut in its middle, and a hill beside it that rises to the east.
const char* yard = R"({"objects": [
    {"name": "Floor", "layer": "NavMeshLayer", "position": [10, -0.5, 10], "scale": [20, 1, 20], "components": {"BoxCollider": {}}},
    {"template": "@props.ab:Hut", "position": [10, 0, 10], "rotation": [0, 90, 0]},
    {"name": "Zone", "layer": "NavMeshLayer", "position": [3, 1, 3], "components": {"BoxCollider": {"isTrigger": true, "size": [4, 4, 4]}}},
    {"name": "Gone", "active": false, "children": [{"layer": "NavMeshLayer", "position": [17, 1, 17], "components": {"BoxCollider": {}}}]},
    {"name": "Gate", "position": [4, 0, 10], "components": {
        "NavMeshObstacle": {"size": [8, 4, 2]}, "BoxCollider": {"size": [8, 4, 2]}}}]})";
const char* hut = R"({"layer": "WALL", "components": {"BoxCollider": {"center": [0, 1.5, 0], "size": [8, 3, 4]}}})";
const char* hill = R"({"objects": [{"layer": "NavMeshLayer", "rotation": [0, 0, 10],
    "components": {"BoxCollider": {"center": [40, -0.5, 10], "size": [30, 1, 20]}}}]})";
const char* slope = R"({"objects": [{"layer": "NavMeshLayer", "rotation": [0, -45, 38],
    "components": {"BoxCollider": {"center": [40, -0.5, 0], "size": [30, 1, 20]}}}]})";

// A court, a wing beside it in a scene of its own, and a mirrored room that loads when the player is near. The wing and
// the room each have a wall in the middle.
const char* court = R"({"objects": [
    {"template": "Info"},
    {"layer": "NavMeshLayer", "position": [10, -0.5, 10], "scale": [20, 1, 20], "components": {"BoxCollider": {}}}]})";
const char* info =
    R"({"active": false, "components": {"MapResInfo": {"m_ChildScenes": [{"abname": "map/wing.ab", "scenename": "Wing"}]}}})";
const char* wing = R"({"objects": [{"template": "Wall", "position": [30, 0, 10]},
    {"layer": "NavMeshLayer", "position": [30, -0.5, 10], "scale": [20, 1, 20], "components": {"BoxCollider": {}}}]})";
const char* wall = R"({"layer": "WALL", "components": {"BoxCollider": {"center": [0, 1.5, 0], "size": [2, 3, 8]}}})";
const char* room = R"({"components": {"BoxCollider": {"center": [0, 1.5, 0], "size": [2, 3, 8]}}, "children": [
    {"layer": "NavMeshLayer", "position": [0, -0.5, 0], "scale": [20, 1, 20], "components": {"BoxCollider": {}}}]})";
const char* pieces = R"({"sceneName": "Court", "SceneChunkList": [
    {"name": "Room", "assetBundleName": "room.ab", "position": [50, 0, 10], "scale": [-1, 1, 1], "activeBoundRadius": 30}]})";

struct MapGroundTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;

    MapGroundTest() {
        // With a clock that stands still, a scene loads completely in one frame, on a busy machine, too.
        Time::SetRealTime(0);
        AddContentKinds();
        Physics::Install(world);
        Navigation::Install(world);
        client::SceneDefault::DeclareNames();
        const fs::path source = folder / "source";
        WriteAtomically(source / "map/yard.ab/Yard.scene.json", std::string_view(yard));
        WriteAtomically(source / "map/hill.ab/Hill.scene.json", std::string_view(hill));
        WriteAtomically(source / "map/hill.ab/Slope.scene.json", std::string_view(slope));
        WriteAtomically(source / "map/hill.ab/Sky.scene.json", std::string_view(R"({"objects": []})"));
        WriteAtomically(source / "props.ab/Hut.template.json", std::string_view(hut));
        WriteAtomically(source / "map/court.ab/Court.scene.json", std::string_view(court));
        WriteAtomically(source / "map/court.ab/Info.template.json", std::string_view(info));
        WriteAtomically(source / "map/wing.ab/Wing.scene.json", std::string_view(wing));
        WriteAtomically(source / "map/wing.ab/Wall.template.json", std::string_view(wall));
        WriteAtomically(source / "room.ab/Room.template.json", std::string_view(room));
        WriteAtomically(source / "scenemap/7/scene_data.ab/scene_data.scenedata.json", std::string_view(pieces));
        Pack({.source = source, .target = folder / "out", .earlierList = {}});
        for (const char* name : {"props.ab", "map/yard.ab", "map/hill.ab", "map/court.ab", "map/wing.ab", "config.ab"})
            Bundle::Open(folder / "out" / name);
    }
    ~MapGroundTest() {
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
        Navigation::Clear();
        Time::SetRealTime(std::nullopt);
    }
    void Load(const char* scene) {
        Scenes::Load(scene, LoadMode::Added);
        world.Frame(0.02f);
    }
};

TEST_F(MapGroundTest, NavMeshComesAndGoesWithItsScene) {
    EXPECT_FALSE(MapHelper::CanMove(3, 0, 3));
    Load("Yard");
    EXPECT_TRUE(MapHelper::CanMove(3, 0, 3)) << "a trigger blocks nothing";
    EXPECT_TRUE(MapHelper::CanMove(17, 0, 17)) << "an inactive object blocks nothing";
    EXPECT_FALSE(MapHelper::CanMove(10, 0, 10)) << "in the hut";
    EXPECT_FALSE(MapHelper::CanMove(10, 3, 10)) << "on its roof";
    EXPECT_TRUE(MapHelper::HasPath({10, 0, 3}, {10, 0, 17}));
    Vec3 end;
    MapHelper::GridPathOnDirection({5, 0, 13}, Vec3::right, 10, end);
    EXPECT_NEAR(end.x, 7.5f, 0.3f) << "before the hut's wall";

    Load("Hill");
    EXPECT_TRUE(MapHelper::CanMove(40, 40 * std::tan(10 * kDegToRad), 10));
    EXPECT_FALSE(MapHelper::HasPath({10, 0, 3}, {40, 40 * std::tan(10 * kDegToRad), 10}));
    Scenes::Unload("Hill");
    world.Frame(0.02f);
    EXPECT_FALSE(MapHelper::CanMove(40, 40 * std::tan(10 * kDegToRad), 10));
    EXPECT_TRUE(MapHelper::CanMove(3, 0, 3));
}

TEST_F(MapGroundTest, MapWithoutWalkableGroundGivesAWarning) {
    const std::pair<const char*, size_t> cases[] = {
        {R"("scale": [20, 1, 20], "components": {"BoxCollider": {}})", 1},
        {R"("scale": [20, 1, 20], "layer": "NavMeshLayer", "components": {"BoxCollider": {}})", 0},
        {R"("scale": [20, 1, 20], "components": {"BoxCollider": {}, "NavMeshSurface": {}})", 0},
        // A hero on a stage can be clicked, but isn't part of the ground.
        {R"("components": {"CapsuleCollider": {}})", 0},
    };
    for (const auto& [object, complaints] : cases) {
        WriteAtomically(folder / "moor/map/moor.ab/Moor.scene.json",
                        fmt::format(R"({{"objects": [{{"components": {{"MapResInfo": {{}}}}}}, {{{}}}]}})", object));
        Pack({.source = folder / "moor", .target = folder / "packed", .earlierList = {}});
        EXPECT_EQ(world.TakeComplaints().size(), complaints) << object;
    }
}

TEST_F(MapGroundTest, WayBelowABridgeGivesAWarning) {
    const std::string bridge =
        R"({"layer": "NavMeshLayer", "position": [20, 2.9, 20], "components": {"BoxCollider": {"size": [4, 0.2, 8]}}})";
    const std::string ramp =
        R"({"layer": "NavMeshLayer", "position": [20, 1.45, 28], "rotation": [20, 0, 0], "components": {
        "BoxCollider": {"size": [4, 0.2, 9]}}})";
    const std::string fence = R"({"position": [20, 1, 25], "components": {"BoxCollider": {"size": [4, 2, 18]}}})";
    const std::pair<std::string, const char*> cases[] = {
        {bridge + ", " + ramp, "map/moor.ab/Moor.scene.json: whoever walks below the ground at 20, 18 jumps onto it"},
        {bridge + ", " + ramp + ", " + fence, ""},
        {bridge, ""},  // Nobody may ever walk below, as on the ground of a lake below an island.
    };
    for (const auto& [objects, complaint] : cases) {
        WriteAtomically(folder / "moor/map/moor.ab/Moor.scene.json",
                        fmt::format(R"({{"objects": [{{"layer": "NavMeshLayer",
            "position": [20, -0.5, 20], "components": {{"BoxCollider": {{"size": [40, 1, 40]}}}}}}, {}]}})",
                                    objects));
        Pack({.source = folder / "moor", .target = folder / "packed", .earlierList = {}});
        const std::vector<std::string> complaints = world.TakeComplaints();
        ASSERT_EQ(complaints.size(), *complaint ? 1u : 0u) << objects;
        for (const std::string& each : complaints) EXPECT_THAT(each, HasSubstr(complaint));
    }
}

TEST_F(MapGroundTest, MapsThatTheClientCouldNotLoadAreRefused) {
    const auto complaint = [&](const char* file, const char* scene) -> std::string {
        WriteAtomically(folder / "source" / file, std::string_view(scene));
        try {
            Pack({.source = folder / "source", .target = folder / "out", .earlierList = {}});
        } catch (const Failure& error) {
            fs::remove(folder / "source" / file);
            return error.what();
        }
        return "none";
    };
    EXPECT_THAT(complaint("map/old.ab/yard.scene.json", yard),
                HasSubstr("map/old.ab/yard.scene.json and map/yard.ab/Yard.scene.json have the same name"));
    EXPECT_THAT(complaint("map/steppe.ab/Steppe.scene.json", R"({"objects": [
                    {"layer": "NavMeshLayer", "components": {"BoxCollider": {"size": [12000, 1, 12000]}}}]})"),
                HasSubstr("map/steppe.ab/Steppe.scene.json: the map is too large: its colliders reach up to x = 6000, "
                          "z = 6000, but a map can only have 4096 x 4096 m"));
}

TEST_F(MapGroundTest, PathsGoAroundTheHutAndTheClosedGate) {
    Load("Yard");
    SceneObject* gate = SceneObject::Find("Gate");
    gate->SetActive(false);
    std::optional<std::vector<Vec3>> corners;
    ASSERT_EQ(MapHelper::FindPathCorners({9, 0, 4}, {9, 0, 16}, corners), 0);
    ASSERT_GE(corners->size(), 4u);
    EXPECT_LT((*corners)[1].x, 8) << "the shorter way is in the west";
    gate->SetActive(true);
    ASSERT_EQ(MapHelper::FindPathCorners({9, 0, 4}, {9, 0, 16}, corners), 0);
    EXPECT_GT((*corners)[1].x, 12) << "the other way, now that the gate is shut";
}

TEST_F(MapGroundTest, ChildScenesAndPiecesShareOneNavMesh) {
    Load("Court");
    EXPECT_TRUE(MapHelper::HasPath({3, 0, 3}, {57, 0, 10})) << "through the wing into the room";
    EXPECT_FALSE(MapHelper::CanMove(30, 0, 10)) << "in the wing's wall";
    EXPECT_FALSE(MapHelper::CanMove(50, 0, 10)) << "in the room's";
    for (const Bundle::Entry& entry : Bundle::Find("map/wing.ab")->entries())
        EXPECT_NE(entry.kind, "navmesh") << "the wing has no mesh of its own, since it is part of the court's";
}

TEST_F(MapGroundTest, SceneLoadsDespiteADamagedOrMissingNavMesh) {
    const char* scene = R"({"objects": [{"name": "Walkable", "components": {"NavMeshSurface": {"mesh": "Ruin"}}}]})";
    const PackedAsset objects{"Ruin", "scene", "Ruin.scene.json", ToBytes(scene), {}};
    const PackedAsset mesh{"Ruin", "navmesh", "Ruin.navmesh", ToBytes("no mesh at all"), {}};
    for (const std::vector<PackedAsset>& assets : {std::vector{objects, mesh}, {objects}}) {
        const BundleSource source{.name = "ruin.ab", .assets = assets};
        Bundle* bundle = Bundle::Open(BundleArchive(source).Write(), "ruin.ab");
        Load("Ruin");
        EXPECT_TRUE(SceneObject::Find("Walkable"));
        EXPECT_FALSE(MapHelper::CanMove(3, 0, 3));
        EXPECT_THAT(world.TakeComplaints(), Contains(HasSubstr("Ruin")));
        Scenes::Unload("Ruin");
        world.Frame(0.02f);
        bundle->Unload(UnloadAssets::Yes);
    }
}

// A tile grid from the packed content.
struct Grid : client::ASNodeInfoList {
    std::map<std::pair<int, int>, client::ASNodeInfo> nodes;

    explicit Grid(const char* name) {
        Read(Bundle::Find("config.ab")->Load<TextAsset>(name)->bytes(), name);
        for (const client::ASNodeInfo& node : nodeArray) nodes[{node.x, node.z}] = node;
        EXPECT_EQ(int(nodes.size()), walkableNum);
        EXPECT_EQ(nodeArray.size(), nodes.size());
    }
};

TEST_F(MapGroundTest, TileGridHoldsTheHeightsOfTheGround) {
    Grid yard("scenegrids.yard_tile");
    EXPECT_EQ(yard.unitLength, 1);
    EXPECT_EQ(yard.numCol, 20);
    EXPECT_EQ(yard.numRow, 20);
    EXPECT_FLOAT_EQ(yard.nodes.at({3, 16}).y, 0);
    EXPECT_EQ(yard.nodes.at({3, 16}).areaID, 1);
    EXPECT_FALSE(yard.nodes.contains({10, 10})) << "in the hut";
    Grid hill("scenegrids.hill_tile");
    constexpr float rounding = 1 / 64.0f;  // heights are stored in steps of 3 cm
    for (int column : {30, 40, 50})
        EXPECT_NEAR(hill.nodes.at({column, 5}).y, float(column) * std::tan(10 * kDegToRad), rounding);
    EXPECT_FALSE(hill.nodes.contains({10, 5}));
    Grid slope("scenegrids.slope_tile");  // This slope rises to the north-east.
    EXPECT_NEAR(slope.nodes.at({24, 20}).y, 44 / std::sqrt(2.0f) * std::tan(38 * kDegToRad), rounding);
    int grids = 0;
    for (const Bundle::Entry& entry : Bundle::Find("config.ab")->entries())
        grids += entry.name.starts_with("scenegrids.");
    EXPECT_EQ(grids, 4) << "maps without ground have no grid, and the wing is part of the court's";
}

}  // namespace
}  // namespace packing
