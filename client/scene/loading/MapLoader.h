// Turns the path of a map's configuration into a map that one can walk on, in a fixed order of stages: the record, the
// scene, the ground, the scene's data, its objects, triggers and gates, sounds, and the scenery's own set-up.
//
//     co_await MapLoader::Instance()->DoLoadScene("scenemap/village/config.ab", {this, &Screen::OnMap});
//     void Screen::OnMap(bool ret, const std::string& info) { if (!ret) Show(info); }
//
// A load that isn't stopped calls back exactly once. Whoever begins another stops his first.
#pragma once

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/frame/base/Singleton.h"
#include "client/frame/log/LocalLog.h"
#include "client/scene/live/SceneObjectLayer.h"
#include "client/scene/loading/MapConfig.h"
#include "client/scene/loading/MapLoadProgress.h"

namespace client {

class MapResInfo;

// Whether the map is there, and else why not.
using ILoadSceneCallback = Delegate<void(bool ret, const std::string& info)>;

class MapLoader : public SharedSingletonBehaviour<MapLoader> {
public:
    static inline bool EnableLog = false;

    Sequence DoLoadScene(std::string configFile, ILoadSceneCallback loadScene);
    // What it added to the map's scene goes, wherever that lies, and nothing more comes.
    void RemoveObjects();
    // Only the scene's data anew: rectangles, triggers and gates. The last load's callback hears of it.
    void LoadSceneData(int id);

    bool IsLoadingMap() const { return loadsUnderWay_ > 0; }
    // Empty without a map.
    std::string SceneName() const { return _mapConfig ? _mapConfig->name : ""; }

    BOOST_DESCRIBE_CLASS(MapLoader, (Component), (), (), ())

private:
    class LoadingMark;
    void InitSceneCamera();
    Sequence LoadMap(std::string configFile);
    void FindMapResInfo();
    // What follows once the scene is there.
    Sequence DOActiveSceneLoaded();
    void InitNavData();
    Sequence InitSceneData();
    void InstanceObjects(eSceneLayer layer, const char* rootName);
    void InitSETriggerRect();
    void InitClientTrigger();
    void InitSelectiveObstacle();
    Sequence WaitForSceneObjectLoadFinish();
    Sequence AfterSceneLoaded();
    Sequence WaitForGC();
    Sequence ReloadSceneData();

    // Adds the main object of a bundle, unless the map has been left or its data were read anew meanwhile.
    void AddLater(const std::string& bundle, const std::string& asset, std::function<void(SceneObject&)> add);
    void Stage(LoadProgressStage stage, const char* name);

    ILoadSceneCallback _loadScene;
    std::optional<MapConfig> _mapConfig;
    Ref<Transform> _sceneRoot;
    SequenceHandle reload_;              // of the data alone
    SceneObjectLayer::Objects awaited_;  // objects that are there from the start
    double mSceneLoadTimestamp = 0;
    int loadsUnderWay_ = 0, dataNumber_ = 0;
    LocalLog m_LocalLog{"MapLoader", LocalLog::PrefixMode::SQBracketSpace};
};

}  // namespace client
