#include "client/scene/loading/MapLoader.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/assets/pools/PoolManager.h"
#include "client/frame/config/CSTRING.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/scene/SceneModel.h"
#include "client/scene/SceneModel_M3.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "client/scene/loading/LoadScene.h"
#include "client/scene/loading/MapMacro.h"
#include "client/scene/loading/MapResInfo.h"
#include "engine/content/TextAsset.h"

namespace client {
namespace {

// Returns the text asset of a loaded bundle.
const TextAsset& TextIn(const AssetBundleLoadRequest& request, const std::string& bundle, const char* asset) {
    if (!request.error().empty()) throw FileError(fmt::format("{}: {}", bundle, request.error()));
    const auto* text = request.MainAssetBundle()->assetBundle()->Load<TextAsset>(asset);
    if (!text) throw FormatError(fmt::format("Failed load asset {} from the {} ", asset, bundle));
    return *text;
}

AssetBundleLoadRequestPtr Request(const std::string& bundle) {
    return AssetBundleCacheManager::Instance().LoadAssetBundleAsync(bundle, eABLoadPriority::eImportant);
}

}  // namespace

// Marks a load as running during its own lifetime, so that the mark is removed even if the load fails or is stopped.
class MapLoader::LoadingMark {
public:
    explicit LoadingMark(MapLoader& loader) : loader_(&loader) {
        if (loader.loadsUnderWay_++ == 0) MapLoadProgress::Instance().StartLoad();
    }
    ~LoadingMark() { End(); }
    void End() {
        MapLoader* loader = std::exchange(loader_, nullptr).get();
        if (loader && --loader->loadsUnderWay_ == 0 && MapLoadProgress::hasInstance())
            MapLoadProgress::Instance().FinishLoad();
    }

private:
    Ref<MapLoader> loader_;
};

Sequence MapLoader::DoLoadScene(std::string configFile, ILoadSceneCallback loadScene) {
    LoadingMark mark(*this);
    _loadScene = loadScene;
    std::string trouble;
    try {
        co_await LoadMap(configFile);
    } catch (const std::exception& e) {
        trouble = e.what();
        LogError("{}", trouble);
    }
    mark.End();
    loadScene(trouble.empty(), trouble);
    InitSceneCamera();
    m_LocalLog.LogInfo("[MapLoader] LoadFinish");
}

void MapLoader::RemoveObjects() {
    reload_.Stop();
    if (_sceneRoot) Destroy(_sceneRoot->sceneObject());
    awaited_.clear();
}

// Activates the map's own virtual camera, if it has one.
void MapLoader::InitSceneCamera() {
    MapResInfo* info;
    const CineMapCamera* camera = CineMapCamera::Instance();
    if (camera && MapManager::TryGetMapResInfo(info)) info->ActiveSceneDefaultVirtualCamera(*camera->defaultVcam);
}

Sequence MapLoader::LoadMap(std::string configFile) {
    RemoveObjects();
    _sceneRoot = &SceneObject::Create("SceneRoot").transform();
    _mapConfig.reset();
    MapLoadProgress::Instance().SetStage(LoadProgressStage::LoadConfig);
    const AssetBundleLoadRequestPtr request = Request(configFile);
    co_await request;
    try {
        _mapConfig = MapConfig::Read(TextIn(*request, configFile, "config").bytes(), configFile);
    } catch (const Failure& e) {
        LogError("{}", e.what());
        throw FileError(CSTRING::GET_CN(BuiltInText::MapUnreadable) + configFile);
    }

    LogInfo("MapLoader.DoLoadScene -> {}", _mapConfig->assetBundleName);
    if (R4OMapSettings* old = R4OMapSettings::Instance()) Destroy(old->sceneObject());
    co_await KilnSceneLoader::Instance()->LoadSceneFromAssetBundle(_mapConfig->assetBundleName, _mapConfig->name, true,
                                                                   LoadMode::Added, "");
    FindMapResInfo();
    co_await DOActiveSceneLoaded();
}

void MapLoader::FindMapResInfo() {
    const SceneObject* node = SceneObject::FindWithTag(MapMacro::MapResInfoNode);
    if (!node) throw MissingObject("Not exit MapResInfoNode!");
    auto* info = node->GetComponent<MapResInfo>();
    if (!info) throw MissingObject("Not exit MapResInfo Component!!");
    MapManager::Instance().SetMapResInfo(info);
}

// ---- the scene's data

// Loads the scene's data, which is optional. It is cleared first, so that the previous map's data isn't used.
Sequence MapLoader::InitSceneData() {
    ++dataNumber_;
    SceneModel& scenes = SceneModel::Instance();
    scenes.OnSceneDataLoad(std::make_shared<SESceneData>());
    if (!scenes.GetSceneConfig(LoadScene::sceneID)) co_return;
    const std::string bundle = scenes.GetSceneDataName(LoadScene::sceneID);
    if (!AssetBundleCacheManager::Instance().HasAssetBundle(bundle)) co_return;
    const AssetBundleLoadRequestPtr request = Request(bundle);
    co_await request;
    try {
        scenes.OnSceneDataLoad(
            std::make_shared<SESceneData>(SESceneData::LoadFromBytes(TextIn(*request, bundle, "scene_data"))));
    } catch (const Failure& e) {
        LogError("{}", e.what());
        throw FormatError(CSTRING::GET_CN(BuiltInText::MapUnreadable) + bundle);
    }
}

// ---- triggers and gates

void MapLoader::InitSETriggerRect() {
    MapManager& map = MapManager::Instance();
    const std::shared_ptr<const SESceneData> data = SceneModel::Instance().SceneData();
    map.SetTriggerRects(data, map.GetSceneObjectLayer(eSceneLayer::eEffect).get());
    AttributeArea areas;
    using enum SETriggerRectData::Tag;
    for (const auto& [key, rect] : data->triggetRects)
        if (rect.tag == AttributeArea || rect.tag == EventAndAttributeArea) areas.push_back(&rect);
    SceneModel_M3::Instance().InitAreaRegion(GridMap::Instance().GridMapWidth(), GridMap::Instance().GridMapHeight(),
                                             SceneModel::Instance().GetSceneConfig(LoadScene::sceneID), areas);
}

void MapLoader::InitClientTrigger() {
    const Ref<AreaTriggerManager> triggers = MapManager::Instance().mapResInfo()._areaTriggerMgr;
    if (!triggers) return;
    triggers->ClearTrigger();
    triggers->Init();
    AddLater(SceneModel::Instance().SceneData()->clientTriggerAssetbundleName, "SEAreaTriggerRoot",
             [triggers](SceneObject& root) {
                 if (triggers) triggers->AddTrigger(root);
             });
}

void MapLoader::InitSelectiveObstacle() {
    MapManager::Instance().InitSelectiveObstacle();
    AddLater(SceneModel::Instance().SceneData()->selectiveObstacleAssetbundleName, "",
             [](SceneObject& root) { MapManager::Instance().AddSelectiveObstacle(root); });
}

void MapLoader::AddLater(const std::string& bundle, const std::string& asset, std::function<void(SceneObject&)> add) {
    if (bundle.empty()) return;
    AssetLoader::LoadAssetAsGameObject(
        bundle, asset,
        [self = Ref<MapLoader>(this), map = Ref<MapResInfo>(&MapManager::Instance().mapResInfo()), number = dataNumber_,
         add = std::move(add)](Template* loaded, const AssetRefPtr& ref) {
            if (loaded && map && self && self->dataNumber_ == number)
                add(CloneUtility::CloneGameObject(loaded->root(), ref));
        },
        {eABLoadPriority::eBelowNormal, true});
}

// ---- reloading only the data

void MapLoader::LoadSceneData(int id) {
    LoadScene::sceneID = id;
    reload_.Stop();
    reload_ = StartSequence(ReloadSceneData());
}

// Reads the scene's data again. Waits for a running load of the map first, so that its callback is called first.
Sequence MapLoader::ReloadSceneData() {
    std::string trouble;
    try {
        co_await Until([this] { return !IsLoadingMap(); });
        MapManager::Instance().PrepareForLoading(false);
        PoolManager::ClearDespawned();
        if (!SceneModel::Instance().SceneData()->selectiveObstacleAssetbundleName.empty())
            MapManager::Instance().ClearSelectiveObstacle();  // these gates came with the old data
        co_await InitSceneData();
        MapResInfo* info;
        if (!MapManager::TryGetMapResInfo(info)) co_return;  // the map has been left meanwhile
        InitSETriggerRect();
        InitClientTrigger();
        InitSelectiveObstacle();
    } catch (const std::exception& e) {
        trouble = e.what();
        LogError("{}", trouble);
    }
    _loadScene(trouble.empty(), trouble.empty() ? "scene_data" : trouble);
}

}  // namespace client
