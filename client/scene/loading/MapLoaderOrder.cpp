// The order in which the parts of a map are loaded, and which of them the loading screen waits for.
#include "client/assets/bundles/ReleaseAssetController.h"
#include "client/frame/MemoryManagerBriskBehaviour.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/scene/SceneModel.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/ground/SceneGridConfig.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/MapLoader.h"
#include "client/scene/loading/MapMacro.h"
#include "client/scene/loading/MapResInfo.h"
#include "engine/core/Scene.h"
#include "engine/core/Time.h"
#include "engine/jobs/ThreadPool.h"
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace client {

void MapLoader::Stage(LoadProgressStage stage, const char* name) {
    MapLoadProgress::Instance().SetStage(stage);
    m_LocalLog.LogInfo("{}", name);
}

Sequence MapLoader::DOActiveSceneLoaded() {
    mSceneLoadTimestamp = Time::realTime();
    co_await InitNavData();
    // Only now, because listeners ask for the heights of the new map's ground.
    MsgDispatcher::SendMessageDelay(GlobalEventType::EVT_MAP_RES_INFO_FINISH, {_mapConfig->name});
    m_LocalLog.LogInfo("mapConfig file {}", _mapConfig->assetBundleName);
    co_await MapManager::Instance().mapResInfo().LoadChildMap();
    m_LocalLog.LogInfo("InitSceneData");
    co_await InitSceneData();

    Stage(LoadProgressStage::LoadMapObject, "InstanceMapObj");
    InstanceObjects(eSceneLayer::eObject, MapMacro::MapRoot);
    co_await NextFrame();
    Stage(LoadProgressStage::LoadEffect, "InstanceEffectObj");
    InstanceObjects(eSceneLayer::eEffect, MapMacro::EffectRoot);
    co_await NextFrame();
    Stage(LoadProgressStage::LoadTriggers, "InitClientTrigger");
    InitSETriggerRect();
    InitClientTrigger();
    m_LocalLog.LogInfo("InitSelectiveObstacle");
    InitSelectiveObstacle();
    m_LocalLog.LogInfo("WaitForSceneObjectLoadFinish");
    co_await WaitForSceneObjectLoadFinish();
    Stage(LoadProgressStage::LoadSounds, "InstanceSoundObj");
    InstanceObjects(eSceneLayer::eAudio3D, MapMacro::Audio3DRoot);
    co_await NextFrame();
    Stage(LoadProgressStage::InitR4OSettings, "InitR4OSettings");
    co_await AfterSceneLoaded();
    Stage(LoadProgressStage::AfterLoadGC, "AfterLoadGC");
    co_await WaitForGC();
}

// Sets up the tile grid. Another thread does the work that takes long for a large map.
Sequence MapLoader::InitNavData() {
    struct Grid {
        ASNodeInfoList list;
        AStar cells;
    };
    const std::string name = _mapConfig->name;
    const auto grid = std::make_shared<Grid>();
    if (Bytes data = SceneGridConfig::ReadGridData(name); !data.empty()) {
        const JobHandle decoding = ThreadPool::Shared().Start([grid, name, data = std::move(data)](const Job&) {
            grid->list.Read(data, name);
            grid->cells.initGrid(grid->list);
        });
        co_await decoding;
        decoding->RethrowError();
        SceneGridConfig::Instance().initGrid(grid->list, name);
    }
    GridMap::Instance().SetCells(std::move(grid->cells), grid->list.unitLength);
    GridMap::Instance().SetNavLayerMask(1 << SceneDefault::LAYER_NAV);
}

Sequence MapLoader::AfterSceneLoaded() {
    const Ref<SceneObject>& root = MapManager::Instance().mapResInfo()._thisMapOnly;
    auto* settings = root ? root->GetComponent<R4OMapSettings>() : nullptr;
    if (!settings) co_return;
    if (EnableLog) LogInfo("[MapLoader] R4OMapSettings:AfterSceneLoaded()");
    co_await settings->AfterSceneLoaded(true);
}

Sequence MapLoader::WaitForGC() {
    if (EnableLog) LogInfo("[MapLoader] GC.Collect Begin");
    MemoryManagerBriskBehaviour::Instance().ReleaseAll();
    co_await NextFrame();
    co_await ReleaseAssetController::UnloadUnusedAssets();
#ifdef __GLIBC__
    // Returns freed memory to the system. Otherwise, each thread that has decoded a part of a map would keep what that
    // took. All threads have to wait meanwhile, so this happens while the loading screen is still open.
    malloc_trim(0);
#endif
    if (EnableLog) LogInfo("[MapLoader] GC.Collect End");
}

// ---- objects that are loaded before the loading screen closes, and the time limit for them

void MapLoader::InstanceObjects(eSceneLayer layer, const char* rootName) {
    Transform& root = SceneObject::Create(rootName, _sceneRoot.get()).transform();
    const std::shared_ptr<const SESceneData> data = SceneModel::Instance().SceneData();
    const std::vector<SceneObjConfig>& list = layer == eSceneLayer::eObject   ? data->SceneChunkList
                                              : layer == eSceneLayer::eEffect ? data->SceneEffectList
                                                                              : data->SceneAudioList;
    SceneObjectLayer::Objects objects;
    for (const SceneObjConfig& config : list) {
        auto object = std::make_shared<LiveSceneObj>(std::shared_ptr<const SceneObjConfig>(data, &config));
        object->SetParent(&root);
        const bool isAlwaysThere = config.activeBoundRadius <= 0 && !SceneObjectLayer::IsLeftToTriggers(layer, config);
        if (isAlwaysThere && !config.assetBundleName.empty()) {
            object->OnEnterBound(eABLoadPriority::eVeryHigh);
            awaited_.push_back(object);
        }
        objects.push_back(std::move(object));
    }
    MapManager::Instance().AddSceneObjectLayer(layer, std::move(objects), layer != eSceneLayer::eAudio3D);
}

Sequence MapLoader::WaitForSceneObjectLoadFinish() {
    constexpr float longest = 1;  // stops waiting for objects this many seconds after the scene was loaded
    for (bool wait = true; wait;) {
        wait = Time::realTime() - mSceneLoadTimestamp < longest &&
               std::any_of(awaited_.begin(), awaited_.end(), [](const auto& object) { return object->isLoading(); });
        co_await EndOfFrame();
    }
    awaited_.clear();
}

}  // namespace client
