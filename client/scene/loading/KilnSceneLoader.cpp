#include "client/scene/loading/KilnSceneLoader.h"

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/scene/loading/MapLoadProgress.h"
#include "client/scene/loading/MapLoader.h"
#include "engine/core/Log.h"

namespace client {
namespace {

void Announce(GlobalEventType event, MsgDispatcher::Parms parms) {
    MsgDispatcher::SendMessageDelay(event, std::move(parms));
}

// Keeps a name in a set during its own lifetime.
struct Mark {
    Mark(std::set<std::string>& names, std::string name) : names(names), name(std::move(name)) {
        names.insert(this->name);
    }
    ~Mark() { names.erase(name); }
    std::set<std::string>& names;
    const std::string name;
};

}  // namespace

void KilnSceneLoader::Awake() {
    SharedSingletonBehaviour::Awake();
    Scenes::loaded.Add({this, &KilnSceneLoader::OnSceneLoaded});
    Scenes::unloaded.Add({this, &KilnSceneLoader::OnSceneUnloaded});
    Scenes::activeChanged.Add({this, &KilnSceneLoader::OnActiveSceneChanged});
}

void KilnSceneLoader::OnDestroy() {
    Scenes::loaded.Remove({this, &KilnSceneLoader::OnSceneLoaded});
    Scenes::unloaded.Remove({this, &KilnSceneLoader::OnSceneUnloaded});
    Scenes::activeChanged.Remove({this, &KilnSceneLoader::OnActiveSceneChanged});
    bundles_.clear();
    arriving_.clear();
    SharedSingletonBehaviour::OnDestroy();
}

void KilnSceneLoader::OnSceneLoaded(Scene& scene, LoadMode mode) {
    auto arrived = std::find_if(arriving_.begin(), arriving_.end(),
                                [&](const auto& each) { return each.first->sceneName() == scene.name(); });
    if (arrived != arriving_.end()) {
        bundles_[scene.name()] = arrived->second;
        arriving_.erase(arrived);
    }
    Announce(GlobalEventType::EVT_ACTIVE_SCENE_LOADED, {scene.name(), int(mode)});
    // The scene's components start in this frame, and set the fog and the light of the active scene.
    if (becomesActive_.contains(scene.name())) Scenes::SetActive(scene);
}
void KilnSceneLoader::OnSceneUnloaded(const std::string& name) {
    bundles_.erase(name);
    Announce(GlobalEventType::EVT_ACTIVE_SCENE_UNLOADED, {name});
}
void KilnSceneLoader::OnActiveSceneChanged(Scene* old, Scene* now) {
    Announce(GlobalEventType::EVT_ACTIVE_SCENE_CHANGE, {old ? old->name() : "", now ? now->name() : ""});
}

// ---- loading

void KilnSceneLoader::LoadScene(std::string assetBundleName, std::string scenename, bool markActive, LoadMode mode,
                                std::string customID) {
    StartSequence(DOLoadScene(std::move(assetBundleName), std::move(scenename), markActive, mode, std::move(customID)));
}

Sequence KilnSceneLoader::DOLoadScene(std::string assetBundleName, std::string scenename, bool markActive,
                                      LoadMode mode, std::string customID) {
    try {
        co_await LoadSceneFromAssetBundle(assetBundleName, scenename, markActive, mode, customID);
    } catch (const Failure& e) {  // an event has already reported the failure
        LogInfo("{}", e.what());
    }
    co_await NextFrame();
    MapLoadProgress::Instance().FinishSceneLoad();
}

Sequence KilnSceneLoader::LoadSceneFromAssetBundle(std::string assetBundleName, std::string scenename, bool markActive,
                                                   LoadMode mode, std::string customID) {
    co_await Until([this, scenename] { return !m_LoadingScenename.contains(scenename); });
    const Mark loading(m_LoadingScenename, scenename);
    auto fail = [&](const std::string& error) {
        Announce(GlobalEventType::EVT_ACTIVE_SCENE_UNLOADED_ERROR, {scenename, int(mode), customID, error});
        throw FileError(fmt::format("{}:{} can't be loaded: {}", assetBundleName, scenename, error));
    };
    // Loading begins in the next frame: if another map is requested in this frame, it replaces every scene that has
    // been loaded until then.
    co_await NextFrame();
    co_await Until([] { return !Scenes::arriving(); });
    Scene* scene = Scenes::Find(scenename);
    if (scene && scene->isLoaded()) {
        OnSceneLoaded(*scene, mode);
    } else {
        MapLoadProgress::Instance().SetStage(LoadProgressStage::LoadSceneAssetBundle);
        AssetBundleLoadRequestPtr request;
        if (AssetBundleCacheManager::hasInstance())
            request =
                AssetBundleCacheManager::Instance().LoadAssetBundleAsync(assetBundleName, eABLoadPriority::eImportant);
        if (!request) fail("there is no AssetBundleCacheManager");
        co_await request;
        if (!request->error().empty()) fail(request->error());

        MapLoadProgress::Instance().SetStage(LoadProgressStage::LoadScene);
        std::optional<Mark> active;
        if (markActive) active.emplace(becomesActive_, scenename);
        // Another load may replace m_LoadSceneAsyncOperation meanwhile.
        const std::shared_ptr<SceneOperation> load = m_LoadSceneAsyncOperation = Scenes::Load(scenename, mode);
        arriving_.emplace_back(load, request->MainAssetBundle());
        co_await load;
        if (m_LoadSceneAsyncOperation == load) m_LoadSceneAsyncOperation = nullptr;
        scene = Scenes::Find(scenename);
        std::erase_if(arriving_, [](const auto& each) { return each.first->isDone(); });
        if (load->failed() || !scene) fail("there is no such scene in it");
    }
    Announce(GlobalEventType::EVT_ACTIVE_SCENE_LOADED_DONE, {scenename, int(mode), customID});
}

// ---- unloading

void KilnSceneLoader::UnLoadScene(std::string scenename) {
    const MapLoader* maps = MapLoader::Instance();
    StartSequence(DOUnloadScene(std::move(scenename), true, maps ? maps->SceneName() : ""));
}

Sequence KilnSceneLoader::DOUnloadScene(std::string scenename, bool reactive, std::string activename) {
    co_await Until([this, scenename] { return !m_LoadingScenename.contains(scenename); });
    const Mark leaving(m_LoadingScenename, scenename);
    if (Scenes::Find(scenename)) {
        std::shared_ptr<SceneOperation> unload = Scenes::Unload(scenename);
        co_await unload;
    }
    if (reactive) {
        Scene* only = Scenes::all().size() == 1 ? Scenes::all()[0].get() : nullptr;
        Scene* next = activename.empty() ? only : Scenes::Find(activename);
        if (next) Scenes::SetActive(*next);
    }
    Announce(GlobalEventType::EVT_ACTIVE_SCENE_UNLOADED_DONE, {scenename});
}

}  // namespace client
