// Where creatures can stand on their map, and which region they are in.
#include "client/entity/modules/NavModule.h"
#include "client/entity/modules/RegionAttributeModule.h"
#include "client/scene/SceneModel_M3.h"
#include "client/tables/SharedTable.h"
#include "engine/navigation/Navigation.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct MapModulesTest : testing::Test {
    EntityTestWorld world;
    Creature& wolf = world.Create();

    MapModulesTest() {
        Navigation::Install(world);
        Navigation::Add(NavMeshData::Build({{{0, 0, 0}, {20, 0, 0}, {20, 0, 20}, {0, 0, 20}}, {0, 2, 1, 0, 3, 2}}));
    }
};

TEST_F(MapModulesTest, CreatureOffTheNavMeshIsMovedBackOntoIt) {
    wolf.SetLocationXZ(20, 10);
    EXPECT_TRUE(wolf.FindPath({5, 0, 10})) << "the creature is close enough to the mesh to start a path";
    EXPECT_EQ(wolf.GetPosition2D(), Vec2(20, 10));
    wolf.SetLocationXZ(22.2f, 10);
    EXPECT_FALSE(wolf.FindPath({5, 0, 10}));
    EXPECT_LT(wolf.GetPosition2D().x, 20);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("set to nearby tile")));
    EXPECT_TRUE(wolf.FindPath({5, 0, 10}));
    Vec3 place;
    EXPECT_FALSE(NavModule::FindNearbyTile(30, 10, place));
    wolf.transform().SetPosition({10, 1.2f, 10});
    EXPECT_FALSE(wolf.FindPath({40, 0, 40}));
    EXPECT_EQ(wolf.GetPosition2D(), Vec2(10, 10)) << "a creature above the mesh must not be moved";
}

TEST_F(MapModulesTest, ScriptsAreNotifiedWhenARegionIsEntered) {
    SEAreaRegionData regions(1, "village", 20, 20);
    regions.Fill({{10, 0}, {19, 0}, {19, 19}, {10, 19}}, 3);
    SceneModel_M3::Instance().InitAreaRegion(regions);
    TableOf<sceneareaconfig>().CreateData(0);
    sceneareaconfig arena;
    arena.id = 3;
    arena.attributes = {7};
    TableOf<sceneareaconfig>().Add(std::move(arena));
    wolf.SetLuaTable(world.Script(R"(
        heard = ""
        return {OnEntityEvent = function(self, ...) heard = heard .. table.concat({...}, " ") .. "; " end}
    )"));
    wolf.IntiailzedRegionAttributeModule();
    const RegionAttributeModule& region = *wolf.regionAttributeModule();
    for (float x : {2.0f, 4.0f, 12.0f, 13.0f, 5.0f}) {
        wolf.SetLocationXZ(x, 5);
        world.Frame(0.1f);
        EXPECT_EQ(region.IsAreaType(7), x > 10);
        EXPECT_EQ(region.IsAreaType(0), x < 10);
    }
    world.scripts.Run("function Heard() return heard end");
    EXPECT_EQ(world.scripts.Function("Heard").Call<std::string>(), "3 -1 0; 3 0 3; 3 3 0; ");
    SceneModel_M3::Release();
}

}  // namespace
}  // namespace client
