#include "client/scene/loading/MapLoader.h"

#include "tests/scene/MapWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct MapLoaderTest : testing::Test {
    MapWorld world;
};

TEST_F(MapLoaderTest, AMapComesWithAllThatItHolds) {
    world.Add("lamp.ab", {{"Lamp", "template", R"({"children": [{"name": "Bulb"}]})"}});
    MapWorld::Map map;
    map.grid = {.numCol = 9, .numRow = 9, .nodeArray = {{3, 2, 4, 7}}};
    map.data.SceneChunkList.push_back(
        {.name = "Corner lamp", .assetBundleName = "lamp.ab", .position = {3, 2, 4}, .scale = {2, 2, 2}});
    map.data.SceneEffectList.push_back({.name = "Ghost", .assetBundleName = "lamp.ab", .isTriggerReferenced = true});
    map.data.triggetRects.TryAdd(5, {.id = 5, .tag = 1, .right = 4, .top = 4, .args = {"Ghost", "Nobody"}});
    world.AddMap("yard", 1, std::move(map));
    world.StartBundles();

    ASSERT_EQ(world.Load("yard", 1), "ok");
    EXPECT_EQ(Scenes::active().name(), "yard");
    EXPECT_EQ(MapManager::Instance().GetFloorY(3, 4), 2);
    const SceneObject* lamp = SceneObject::Find("SceneRoot/[AssetBundle]MapRoot/Corner lamp");
    ASSERT_TRUE(lamp);
    EXPECT_EQ(lamp->transform().Find("Bulb")->position(), Vec3(3, 2, 4));
    EXPECT_EQ(lamp->transform().localScale().x, 2);

    EXPECT_FALSE(SceneObject::Find("Ghost"));
    EXPECT_TRUE(MapManager::Instance().SetObstacleActive({5}));
    ASSERT_TRUE(world.RunUntil([] { return SceneObject::Find("Ghost"); }));
    EXPECT_EQ(SceneObject::Find("Obstacle")->transform().position().x, 2);

    world.Load("nowhere", 1);
    world.TakeComplaints();
    EXPECT_FALSE(SceneObject::Find("Obstacle")) << "barriers go with their map";
}

}  // namespace
}  // namespace client
