#include "client/scene/paths/TeleportModel.h"

#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/scene/SceneModel.h"
#include "client/scene/ground/GridMap.h"
#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

teleportconfig Teleport(int id, int from, int to, SharedList<int> areas, int x = 0, int y = 0) {
    teleportconfig teleport;
    teleport.id = id;
    teleport.fromSceneid = from;
    teleport.toSceneid = to;
    teleport.toPosx = x;
    teleport.toPosy = y;
    teleport.areaid = areas;
    return teleport;
}

// A town whose areas 1 and 2 are separated by a wall, a wood that also has two areas, and a cave.
struct TeleportModelTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;
    enum { town = 1, wood = 2, cave = 3 };

    TeleportModelTest() {
        DataLoader::loadFromBundle = false;
        GamePath::writablePath = folder.path().string();
        SceneModel::Release();
        TeleportModel::Release();
        auto& table = TableOf<teleportconfig>();
        table.CreateData(0);
        table.Add(Teleport(11, town, town, {1, 2}));
        table.Add(Teleport(12, town, wood, {2, 1}, 5, 5));
        table.Add(Teleport(21, wood, wood, {1, 2}, 50, 50));
        table.Add(Teleport(22, wood, cave, {2}, 3, 3));
        ASNodeInfoList list;
        list.numCol = list.numRow = 9;
        list.nodeArray = {{1, 0, 1, 1}, {7, 0, 7, 2}};
        GridMap::Instance().initASNodeInfoList(list);
        LocalPlayer::SetTransform(&SceneObject::Create("hero").transform());
        Stand({1.5f, 0, 1.5f});
    }
    ~TeleportModelTest() {
        SceneModel::Release();
        TeleportModel::Release();
        GridMap::Release();
        DataLoader::loadFromBundle = true;
    }
    void Stand(const Vec3& place) { LocalPlayer::transform()->SetPosition(place); }
    TeleportModel& Start() {
        WriteAtomically(folder / TeleportModel::cData, TeleportModel::WriteAllPath({{town, town, 1, 2, {11}},
                                                                                    {town, wood, 0, 0, {12}},
                                                                                    {town, cave, 0, 0, {12, 22}},
                                                                                    {cave, town, 0, 0, {99}},
                                                                                    {wood, wood, 1, 2, {21}}}));
        TeleportModel::Instance().InitData();
        return TeleportModel::Instance();
    }
};

TEST_F(TeleportModelTest, RouteChainsTeleportsFromTheHeroToTheGoal) {
    TeleportModel& routes = Start();
    EXPECT_THAT(routes.FindTeleport(town, cave, 3, 3), ElementsAre(11, 12, 21, 22));
    EXPECT_THAT(routes.FindTeleport(town, wood, 6, 6), ElementsAre(11, 12));
    EXPECT_THAT(routes.FindTeleport(town, wood, 49, 49), ElementsAre(11, 12, 21)) << "the other end of the wood";
    EXPECT_THAT(routes.FindTeleport(town, town, 7, 7), ElementsAre(11));
    Stand({7.9f, 0, 7.9f});
    EXPECT_THAT(routes.FindTeleport(town, wood, 6, 6), ElementsAre(12));
    EXPECT_THAT(routes.FindTeleport(town, town, 7, 7), IsEmpty()) << "the goal is within walking distance";
    EXPECT_THAT(routes.FindTeleport(wood, town, 1, 1), IsEmpty()) << "no way back";
    EXPECT_TRUE(routes.IsEnd());
    EXPECT_THAT(routes.FindTeleport(cave, town, 1, 1), IsEmpty()) << "a teleport that the table lacks";
}

TEST_F(TeleportModelTest, SeparateAreasHaveTheirOwnExitsAndEntrances) {
    TableOf<teleportconfig>().Add(Teleport(13, town, cave, {1, 1}, 3, 3));
    TableOf<teleportconfig>().Add(Teleport(14, town, cave, {1, 2}, 80, 80));
    WriteAtomically(folder / TeleportModel::cData,
                    TeleportModel::WriteAllPath(
                        {{town, cave, 0, 0, {12, 22}}, {town, cave, 1, 0, {13}}, {town, cave, 1, 2, {14}}}));
    TeleportModel::Instance().InitData();
    EXPECT_THAT(TeleportModel::Instance().FindTeleport(town, cave, 3, 3), ElementsAre(13));
    EXPECT_THAT(TeleportModel::Instance().FindTeleport(town, cave, 79, 79), ElementsAre(14));
    Stand({7.9f, 0, 7.9f});
    EXPECT_THAT(TeleportModel::Instance().FindTeleport(town, cave, 3, 3), ElementsAre(12, 22));
}

TEST_F(TeleportModelTest, UsedTeleportsAreRemovedFromTheRoute) {
    TeleportModel& routes = Start();
    routes.FindTeleport(town, cave, 3, 3);
    routes.RemoveCurrent();
    EXPECT_FALSE(routes.IsEnd());
    routes.RemoveCurrent();
    EXPECT_TRUE(routes.IsEnd() && routes.IsAutoSearchPath);
    routes.RemoveCurrent();
    EXPECT_FALSE(routes.IsAutoSearchPath);
}

TEST_F(TeleportModelTest, DamagedRouteFileIsLoggedAndIgnored) {
    WriteAtomically(folder / TeleportModel::cData, std::string_view("\xff\xff\xff\x7f..."));
    TeleportModel::Instance().InitData();
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::StartsWith("No routes between scenes: ")));
    EXPECT_THAT(TeleportModel::Instance().FindTeleport(town, wood, 1, 1), IsEmpty());
}

}  // namespace
}  // namespace client
