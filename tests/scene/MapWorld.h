// A client that can load maps, with maps to load.
//
//     MapWorld world;
//     world.AddMap("yard", 1, {.objects = R"({"name": "Lamp"})"});
//     world.StartBundles();
//     ASSERT_EQ(world.Load("yard", 1), "ok");
#pragma once

#include "client/files/DataLoader.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/quality/QualityTypes.h"
#include "client/scene/SceneModel.h"
#include "client/scene/SceneModel_M3.h"
#include "client/scene/SceneTypes.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/ground/SceneGridConfig.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "client/scene/loading/LoadScene.h"
#include "engine/animation/Animator.h"
#include "engine/content/SceneFile.h"
#include "engine/json/Records.h"
#include "engine/physics/Physics.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/RenderTypes.h"
#include "tests/assets/BundleWorld.h"

namespace client {

class MapWorld : public BundleWorld {
public:
    MapWorld() {
        Physics::Install(*this);
        Navigation::Install(*this);
        Register<Animator>("Animator");
        RegisterRenderTypes();
        SceneDefault::DeclareNames();
        RegisterSceneTypes();
        RegisterRenderingTypes();
        SceneFile::ServeFromBundles();
        DataLoader::loadFromBundle = false;
        SceneModel::Release();
        TableOf<sceneconfig>().CreateData(0);
        TableOf<teleportconfig>().CreateData(0);
        TableOf<camera_config>().CreateData(0);
        SceneObject& loaders = ManagerRoot::GetOrCreate();
        loaders.AddComponent<KilnSceneLoader>();
        loaders.AddComponent<MapLoader>();
        LocalLogGroup::Find("LocalLog> [MapLoader] ")->SetEnabled(false);
    }
    ~MapWorld() {
        MapManager::Instance().PrepareForLoading(true);
        Scenes::Load("nothing");
        Frames(3, 0.2f);
        std::erase(complaints, "scene \"nothing\": no such scene");
        MsgDispatcher::Instance().OnDestroy();
        SceneModel::Release();
        GridMap::Release();
        SceneGridConfig::Release();
        DataLoader::loadFromBundle = true;
    }

    struct Map {
        std::string objects;    // JSON of further scene objects, separated by commas
        std::string info;       // JSON members of the scene's MapResInfo component
        SESceneData data = {};  // becomes the map's scene data file
        ASNodeInfoList grid = {};
        std::string bytes = {};  // if not empty, becomes the map's scene data file instead of `data`
    };
    void AddMap(const std::string& name, int id, Map map) {
        const MapConfig config{.name = name, .assetBundleName = "map/" + name + ".ab"};
        Add("scenemap/" + name + "/config.ab", {{"config", "text", std::string(AsText(config.Write()))}});
        Add(config.assetBundleName,
            {{name, "scene",
              fmt::format(R"({{"objects": [{{"name": "Info", "tag": "MapResInfoNode", "components": {{
                              "MapResInfo": {{{}}}}}}}{}{}]}})",
                          map.info, map.objects.empty() ? "" : ",", map.objects)}});
        Add(fmt::format("scenemap/{}/scene_data.ab", id),
            {{"scene_data", "text", map.bytes.empty() ? std::string(AsText(map.data.Save())) : map.bytes}});
        if (!map.grid.nodeArray.empty())
            WriteAtomically(fs::path(GamePath::writablePath) / fmt::format("config/scenegrids/{}_tile.bytes", name),
                            map.grid.Write());
        sceneconfig row;
        row.id = row.scenedataname = id;
        TableOf<sceneconfig>().Add(row);
    }

    // Returns what the load's callback received: "ok" or the error.
    std::string Load(const std::string& name, int id) {
        std::string heard;
        LoadScene::sceneID = id;
        MapManager::Instance().PrepareForLoading(true);
        MapManager::Instance().RealLoadLevel(
            SceneModel::GetSceneFileName(name),
            [&](bool ret, const std::string& info) { heard += ret ? "ok" + info : info; });
        EXPECT_TRUE(RunUntil([&] { return !heard.empty(); }));
        Frames(2);
        return heard;
    }
};

}  // namespace client
