#include "client/scene/loading/MapLoader.h"

#include "client/files/BriskJsonConfig.h"
#include "engine/math/Random.h"
#include "engine/render/Lightmaps.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/Renderer.h"
#include "tests/scene/MapWorld.h"

namespace client {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct MapLoaderTest : testing::Test {
    MapWorld world;
    MapLoaderTest() { AddRenderKinds(); }
};

TEST_F(MapLoaderTest, MapLoadsWithItsObjectsGridAndTriggers) {
    world.Add("lamp.ab", {{"Lamp", "template", R"({"children": [{"name": "Bulb"}]})"}});
    MapWorld::Map map;
    map.objects = R"({"name": "Mist", "components": {"RuntimeRenderSettings": {"enableFog": true}}})";
    map.grid = {.numCol = 9, .numRow = 9, .nodeArray = {{3, 2, 4, 7}}};
    map.data.SceneChunkList.push_back(
        {.name = "Corner lamp", .assetBundleName = "lamp.ab", .position = {3, 2, 4}, .scale = {2, 2, 2}});
    map.data.SceneEffectList.push_back({.name = "Ghost", .assetBundleName = "lamp.ab", .isTriggerReferenced = true});
    map.data.triggetRects.TryAdd(5, {.id = 5, .tag = 1, .right = 4, .top = 4, .args = {"Ghost", "Nobody"}});
    map.data.triggetRects.TryAdd(6, {.id = 6, .tag = 5, .right = 2, .top = 2});
    world.AddMap("yard", 1, std::move(map));
    SceneModel::GetSceneConfig(1)->area = {6};
    world.StartBundles();

    ASSERT_EQ(world.Load("yard", 1), "ok");
    EXPECT_EQ(Scenes::active().name(), "yard");
    EXPECT_TRUE(RenderSettings::active().fog);
    EXPECT_EQ(MapManager::Instance().GetFloorY(3, 4), 2);
    EXPECT_EQ(SceneModel_M3::Instance().GetRegionIdx(1, 1), 6);
    const SceneObject* lamp = SceneObject::Find("SceneRoot/[AssetBundle]MapRoot/Corner lamp");
    ASSERT_TRUE(lamp);
    EXPECT_EQ(lamp->transform().Find("Bulb")->position(), Vec3(3, 2, 4));
    EXPECT_EQ(lamp->transform().localScale().x, 2);

    EXPECT_FALSE(SceneObject::Find("Ghost"));
    EXPECT_TRUE(MapManager::Instance().SetObstacleActive({5}));
    ASSERT_TRUE(world.RunUntil([] { return SceneObject::Find("Ghost"); }));
    EXPECT_EQ(SceneObject::Find("Obstacle")->transform().position().x, 2);
}

TEST_F(MapLoaderTest, ListenersToAMapsEventFindItsHeights) {
    for (int id : {1, 2}) {
        MapWorld::Map map;
        map.grid = {.numCol = 9, .numRow = 9, .nodeArray = {{3, float(id), 4, 7}}};
        world.AddMap(fmt::format("hill{}", id), id, std::move(map));
    }
    world.StartBundles();
    // Other work keeps the threads busy, so that reading the heights takes several frames, as on a large map.
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_KILN_OnSceneLoaded, [](const MsgDispatcher::Parms&) {
        for (size_t i = 0; i < ThreadPool::Shared().size(); ++i)
            ThreadPool::Shared().Start([](const Job&) { std::this_thread::sleep_for(std::chrono::milliseconds(100)); });
    });
    std::vector<float> heights;
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_MAP_RES_INFO_FINISH, [&](const MsgDispatcher::Parms&) {
        heights.push_back(MapManager::Instance().GetFloorY(3, 4));
    });
    for (int id : {1, 2}) {
        MapManager::Instance().PrepareForLoading(true);
        MapManager::Instance().RealLoadLevel(SceneModel::GetSceneFileName(fmt::format("hill{}", id)), {});
        EXPECT_TRUE(world.RunUntil([&] {
            MsgDispatcher::Instance().CheckDelay();
            return heights.size() == size_t(id) && !MapLoader::Instance()->IsLoadingMap();
        }));
    }
    EXPECT_THAT(heights, ElementsAre(1, 2));
}

TEST_F(MapLoaderTest, EachFailedLoadIsReportedOnce) {
    world.AddMap("yard", 1, {});
    world.AddMap("damaged", 2, {.bytes = std::string("\0\0\0\0\1", 5)});
    world.Add("scenemap/future/config.ab", {{"config", "text", std::string("\1\0\0\0", 4)}});
    world.Add("scenemap/empty/config.ab", {{"other", "text", "?"}});
    world.Add("map/plain.ab", {{"plain", "scene", "{}"}});
    world.Add("scenemap/plain/config.ab",
              {{"config", "text",
                std::string(AsText(MapConfig{.name = "plain", .assetBundleName = "map/plain.ab"}.Write()))}});
    world.Add(
        "scenemap/lost/config.ab",
        {{"config", "text", std::string(AsText(MapConfig{.name = "lost", .assetBundleName = "map/lost.ab"}.Write()))}});
    world.StartBundles();
    struct {
        const char* map;
        int scene;
        const char *told, *logged;
    } troubles[] = {{"nowhere", 1, "scenemap/nowhere/config.ab", "no such bundle"},
                    {"future", 1, "scenemap/future/config.ab", "File version not match 1 0"},
                    {"empty", 1, "scenemap/empty/config.ab", "Failed load asset config"},
                    {"lost", 1, "map/lost.ab", "map/lost.ab"},
                    {"plain", 1, "Not exit MapResInfoNode!", "Not exit MapResInfoNode!"},
                    {"damaged", 2, "scenemap/2/scene_data.ab", "read excess"}};
    for (const auto& [map, scene, told, logged] : troubles) {
        EXPECT_THAT(world.Load(map, scene), HasSubstr(told)) << map;
        EXPECT_FALSE(MapLoader::Instance()->IsLoadingMap());
        EXPECT_THAT(world.TakeComplaints(), Contains(HasSubstr(logged)));
    }
    EXPECT_EQ(world.Load("yard", 1), "ok") << "afterwards all is well";
    EXPECT_EQ(world.Load("yard", 77), "ok") << "a scene without data";
    world.TakeComplaints();
}

TEST_F(MapLoaderTest, LoadingProgressOnlyIncreases) {
    Register<BriskJsonConfig>("BriskJsonConfig");
    SceneObject::Create("configuration").AddComponent<BriskJsonConfig>([](BriskJsonConfig& config) {
        for (int i = 0; i < 9; ++i)
            config.m_LoadingStages.push_back(
                {.stage = LoadProgressStage(i), .end = float(i + 1) * 10, .guessLoadTime = 0.02f});
    });
    world.Add("map/cellar.ab", {{"cellar", "scene", R"({"objects": [{"name": "Barrel"}]})"}});
    world.AddMap("yard", 1, {.info = R"("m_ChildScenes": [{"abname": "map/loft.ab", "scenename": "loft"},
                                                          {"abname": "map/cellar.ab", "scenename": "cellar"}])"});
    world.StartBundles();
    std::vector<float> shares;
    std::vector<std::string> stages;
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_MAP_LOADING, [&](const MsgDispatcher::Parms& parms) {
        shares.push_back(parms[0].As<float>());
        stages.push_back(parms[1].As<std::string>());
    });
    ASSERT_EQ(world.Load("yard", 1), "ok");
    EXPECT_TRUE(SceneObject::Find("Barrel"));
    EXPECT_THAT(world.TakeComplaints(), Contains(HasSubstr("map/loft.ab")))
        << "the yard loads without its missing loft";
    EXPECT_EQ(Scenes::active().name(), "yard");
    ASSERT_GT(shares.size(), 5u);
    EXPECT_TRUE(std::is_sorted(shares.begin(), shares.end())) << testing::PrintToString(shares);
    EXPECT_EQ(stages.back(), "AfterLoadGC");
    EXPECT_GE(shares.back(), 0.8f);
    const size_t told = shares.size();
    world.Frames(5);
    EXPECT_EQ(shares.size(), told) << "no progress is reported after the load";
}

TEST_F(MapLoaderTest, ChildSceneOwnsItsContentAndUnloadsWithIt) {
    world.Add("lamp.ab", {{"Lamp", "template", R"({"name": "Lamp"})"}});
    world.Add("map/cellar.ab", {{"cellar", "scene", R"({"lightmaps": {"maps": [{}]}, "objects": [
        {"name": "ThisMapOnly"}, {"name": "Maker", "components": {"SEPrefabLoader": {"m_AssetBundleNames": ["lamp.ab"]}}},
        {"name": "House", "components": {"MeshRenderer": {}, "SEPrefab": {
            "m_PrefabConfig": [{"meshRenderer": ".", "lightmapIndex": 0}]}}}]})"}});
    world.AddMap("yard", 1,
                 {.objects = R"({"name": "ThisMapOnly"})",
                  .info = R"("m_ChildScenes": [{"abname": "map/cellar.ab", "scenename": "cellar",
                                                           "PostLoadOperation": ["eSetThisMapOnly"]}])"});
    world.StartBundles();
    Lightmaps::Append({{}, {}});  // The yard has two lightmaps.
    ASSERT_EQ(world.Load("yard", 1), "ok");
    const Scene* cellar = Scenes::Find("cellar");
    EXPECT_EQ(MapManager::Instance().mapResInfo()._thisMapOnly->scene(), cellar);
    EXPECT_EQ(SceneObject::Find("House")->GetComponent<MeshRenderer>()->lightmapIndex(), 2);
    const auto lamp = [] { return SceneObject::Find("/Lamp(Clone)"); };
    ASSERT_TRUE(world.RunUntil([&] { return lamp() != nullptr; }));
    KilnSceneLoader::Instance()->UnLoadScene("cellar");
    ASSERT_TRUE(world.RunUntil([] { return !Scenes::Find("cellar"); }));
    EXPECT_FALSE(lamp());
    Lightmaps::Clear();
}

TEST_F(MapLoaderTest, SceneDataCanBeReplacedWithoutReloadingTheScene) {
    world.Add("gates.ab",
              {{"Gate", "template", R"({"name": "Gate", "components": {"SceneSystem.SelectiveObstacle": {}}})"}});
    MapWorld::Map map{.objects = R"({"name": "Gates"})", .info = R"("_selectiveObstacleRoot": "/Gates")"};
    map.data.triggetRects.TryAdd(5, {.id = 5, .tag = 1, .right = 4, .top = 4});
    map.data.selectiveObstacleAssetbundleName = "gates.ab";
    world.AddMap("yard", 1, std::move(map));
    map.data = {};
    map.data.triggetRects.TryAdd(8, {.id = 8, .tag = 1, .right = 4, .top = 4});
    world.AddMap("night", 2, std::move(map));
    world.StartBundles();
    std::string heard;
    MapManager& manager = MapManager::Instance();
    LoadScene::sceneID = 1;
    manager.RealLoadLevel(SceneModel::GetSceneFileName("yard"),
                          [&](bool ret, const std::string& info) { heard += fmt::format("{} {};", ret, info); });
    ASSERT_TRUE(world.RunUntil([&] { return !heard.empty(); }));
    manager.SetObstacleActive({5});
    const auto gate = [] { return SceneObject::FindComponent<SelectiveObstacle>(); };
    ASSERT_TRUE(world.RunUntil([&] { return gate() != nullptr; }));
    MapLoader::Instance()->LoadSceneData(2);
    ASSERT_TRUE(world.RunUntil([&] { return heard == "true ;true scene_data;"; })) << heard;
    EXPECT_FALSE(SceneObject::Find("Obstacle"));
    EXPECT_FALSE(gate());
    manager.SetObstacleActive(8, 1);
    EXPECT_TRUE(SceneObject::Find("Obstacle"));
    EXPECT_EQ(Scenes::active().name(), "yard") << "the scene stays";
    for (const int id : {1, 2}) {
        heard.clear();
        MapLoader::Instance()->LoadSceneData(id);
        ASSERT_TRUE(world.RunUntil([&] { return !heard.empty(); }));
    }
    world.Frames(10);
    EXPECT_FALSE(gate()) << "it came only after its data had been replaced";
}

// Maps are loaded, stopped, reloaded and left in random order, also from inside the load's callback.
TEST_F(MapLoaderTest, RandomLoadsAndStopsLeaveNothingBehind) {
    world.Add("lamp.ab", {{"Lamp", "template", R"({"components": {"SERuntimeMapObject": {"m_useSetActive": true}}})"}});
    world.Add("empty.ab", {{"between", "scene", "{}"}});
    for (int id : {1, 2, 3}) {
        MapWorld::Map map{.objects = R"({"name": "Tree"})"};
        for (int i = 0; i < 20; ++i)
            map.data.SceneAudioList.push_back({.name = "Lamp",
                                               .assetBundleName = i % 5 ? "lamp.ab" : "missing.ab",
                                               .position = {float(i), 0, 0},
                                               .activeBoundRadius = i % 2 ? 30.0f : 0.0f});
        map.data.triggetRects.TryAdd(1, {.id = 1, .tag = 1, .right = 4, .top = 4, .args = {"Lamp"}});
        world.AddMap(fmt::format("map{}", id), id, std::move(map));
    }
    world.StartBundles();
    world.Load("map1", 1);
    Random chance(5);
    MapManager& manager = MapManager::Instance();
    std::vector<int> told;  // the result of each load; -1 if the load was stopped before
    auto stop = [&] {
        if (!told.empty() && told.back() == 0) told.back() = -1;
    };
    auto begin = [&] {
        stop();
        LoadScene::sceneID = chance.Range(1, 4);
        manager.PrepareForLoading(true);
        for (const auto& scene : Scenes::all())
            if (scene->name().starts_with("map")) Scenes::Unload(scene->name());
        const size_t load = told.size();
        told.push_back(0);
        manager.RealLoadLevel(SceneModel::GetSceneFileName(fmt::format("map{}", LoadScene::sceneID)),
                              [&, load](bool ret, const std::string& info) {
                                  if (info != "scene_data") ++told[load];
                                  if (ret) manager.SetObstacleActive({1});
                              });
    };
    for (int step = 0; step < 120; ++step) {
        switch (chance.Range(0, 6)) {
            case 0:
                begin();
                break;
            case 1:
                stop();
                manager.StopLoad();
                break;
            case 2:
                manager.PrepareForLoading(true);
                break;
            case 3:
                if (!MapLoader::Instance()->IsLoadingMap()) MapLoader::Instance()->LoadSceneData(chance.Range(1, 4));
                break;
            default:
                world.Frames(chance.Range(1, 12), 0.05f);
        }
    }
    begin();
    EXPECT_TRUE(world.RunUntil([] { return !MapLoader::Instance()->IsLoadingMap(); }));
    EXPECT_EQ(told.back(), 1);
    EXPECT_THAT(told, testing::Each(testing::AnyOf(1, -1)));
    manager.PrepareForLoading(true);
    while (Scenes::all().size() > 1) {
        Scenes::Unload(Scenes::all().back()->name());
        world.Frames(2);
    }
    world.Frames(60, 0.2f);
    EXPECT_FALSE(SceneObject::Find("Obstacle") || SceneObject::Find("Tree"));
    std::vector<std::string> open;
    for (const auto& [name, record] : AssetBundleCacheManager::Instance().loadedAssetBundles())
        if (name.starts_with("map/") || name == "lamp.ab") open.push_back(name);
    EXPECT_THAT(open, IsEmpty());
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
