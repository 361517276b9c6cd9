// Loads a map from the path of its configuration, in fixed stages: configuration, scene, tile grid, the scene's data,
// scenery, effects, triggers and gates, sounds, and the set-up of the scenery.
//
//     co_await MapLoader::Instance()->DoLoadScene("scenemap/village/config.ab", {this, &Screen::OnMap});
//     void Screen::OnMap(bool ret, const std::string& info) { if (!ret) Show(info); }
//
// Calls back exactly once, unless the load is stopped. The caller must stop a running load before starting another.
#pragma once

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/frame/base/Singleton.h"
#include "client/frame/log/LocalLog.h"
#include "client/scene/live/SceneObjectLayer.h"
#include "client/scene/loading/MapConfig.h"
#include "client/scene/loading/MapLoadProgress.h"

namespace client {

class MapResInfo;

// `ret` is true if the map has been loaded; otherwise `info` contains the error.
using ILoadSceneCallback = Delegate<void(bool ret, const std::string& info)>;

class MapLoader : public SharedSingletonBehaviour<MapLoader> {
public:
    static inline bool EnableLog = false;

    Sequence DoLoadScene(std::string configFile, ILoadSceneCallback loadScene);
    // Destroys all objects that were added to the map's scene and stops reloading the data.
    void RemoveObjects();
    // Reloads only the scene's data: rectangles, triggers and gates. Calls the callback of the last map load at the
    // end.
    void LoadSceneData(int id);

    bool IsLoadingMap() const { return loadsUnderWay_ > 0; }
    // Returns the name of the current map's scene, or an empty text if there is no map.
    std::string SceneName() const { return _mapConfig ? _mapConfig->name : ""; }

    BOOST_DESCRIBE_CLASS(MapLoader, (Component), (), (), ())

private:
    class LoadingMark;
    void InitSceneCamera();
    Sequence LoadMap(std::string configFile);
    void FindMapResInfo();
    // Runs the stages that follow once the scene itself has been loaded.
    Sequence DOActiveSceneLoaded();
    Sequence InitNavData();
    Sequence InitSceneData();
    void InstanceObjects(eSceneLayer layer, const char* rootName);
    void InitSETriggerRect();
    void InitClientTrigger();
    void InitSelectiveObstacle();
    Sequence WaitForSceneObjectLoadFinish();
    Sequence AfterSceneLoaded();
    Sequence WaitForGC();
    Sequence ReloadSceneData();

    // Loads a bundle and passes a clone of its main object to `add`, unless the map has been left or its data reloaded
    // meanwhile.
    void AddLater(const std::string& bundle, const std::string& asset, std::function<void(SceneObject&)> add);
    void Stage(LoadProgressStage stage, const char* name);

    ILoadSceneCallback _loadScene;
    std::optional<MapConfig> _mapConfig;
    Ref<Transform> _sceneRoot;
    SequenceHandle reload_;              // a running LoadSceneData()
    SceneObjectLayer::Objects awaited_;  // objects that are present from the start; the loading screen waits for them
    double mSceneLoadTimestamp = 0;
    int loadsUnderWay_ = 0, dataNumber_ = 0;
    LocalLog m_LocalLog{"MapLoader", LocalLog::PrefixMode::SQBracketSpace};
};

}  // namespace client
