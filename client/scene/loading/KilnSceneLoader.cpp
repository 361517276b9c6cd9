#include "client/scene/loading/KilnSceneLoader.h"

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/frame/MsgDispatcher.h"
#include "engine/core/Log.h"

namespace client {
namespace {

void Announce(GlobalEventType event, MsgDispatcher::Parms parms) {
    MsgDispatcher::SendMessageDelay(event, std::move(parms));
}
void Progress(KilnSceneLoader::Stage stage) {
    if (KilnSceneLoader::onProgress) KilnSceneLoader::onProgress(stage);
}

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
    SharedSingletonBehaviour::OnDestroy();
}

void KilnSceneLoader::OnSceneLoaded(Scene& scene, LoadMode mode) {
    Announce(GlobalEventType::EVT_ACTIVE_SCENE_LOADED, {scene.name(), int(mode)});
}
void KilnSceneLoader::OnSceneUnloaded(const std::string& name) {
    Announce(GlobalEventType::EVT_ACTIVE_SCENE_UNLOADED, {name});
}
void KilnSceneLoader::OnActiveSceneChanged(Scene* old, Scene* now) {
    Announce(GlobalEventType::EVT_ACTIVE_SCENE_CHANGE, {old ? old->name() : "", now ? now->name() : ""});
}

// ---- loading

void KilnSceneLoader::LoadScene(std::string assetBundleName, std::string scenename, bool markActive, LoadMode mode,
                                std::string customID) {
    Scene* scene = Scenes::Find(scenename);
    if (!scene || !scene->isLoaded()) {
        StartSequence(
            DOLoadScene(std::move(assetBundleName), std::move(scenename), markActive, mode, std::move(customID)));
        return;
    }
    OnSceneLoaded(*scene, mode);
    Announce(GlobalEventType::EVT_ACTIVE_SCENE_LOADED_DONE, {scenename, int(mode), customID});
}

Sequence KilnSceneLoader::DOLoadScene(std::string assetBundleName, std::string scenename, bool markActive,
                                      LoadMode mode, std::string customID) {
    co_await LoadSceneFromAssetBundle(assetBundleName, scenename, markActive, mode, customID);
    co_await NextFrame();
    Progress(Stage::Finished);
}

Sequence KilnSceneLoader::LoadSceneFromAssetBundle(std::string assetBundleName, std::string scenename, bool markActive,
                                                   LoadMode mode, std::string customID) {
    Progress(Stage::LoadSceneAssetBundle);
    if (destroyMapSettings) destroyMapSettings();
    co_await NextFrame();

    ReleaseLastSceneResources();
    AssetBundleLoadRequestPtr request;
    if (AssetBundleCacheManager::hasInstance())
        request =
            AssetBundleCacheManager::Instance().LoadAssetBundleAsync(assetBundleName, eABLoadPriority::eImportant);
    if (!request) {
        LogError("Failed AssetBundleLoadAssetOperation from the AssetBundle {}.", assetBundleName);
        co_return;
    }
    co_await request;
    auto fail = [&](const std::string& error) {
        Announce(GlobalEventType::EVT_ACTIVE_SCENE_UNLOADED_ERROR, {scenename, int(mode), customID, error});
    };
    if (!request->error().empty()) {
        fail(request->error());
        co_return;
    }

    Progress(Stage::LoadScene);
    m_LoadingScenename = scenename;
    // Another load may begin meanwhile.
    const std::shared_ptr<SceneOperation> load = m_LoadSceneAsyncOperation = Scenes::Load(scenename, mode);
    SetEnabled(true);
    co_await load;
    if (m_LoadSceneAsyncOperation == load) m_LoadSceneAsyncOperation = nullptr;
    if (load->failed()) {
        fail(fmt::format("{} has no scene {} that could be loaded", assetBundleName, scenename));
        co_return;
    }
    Scene* scene = Scenes::Find(scenename);
    if (markActive && scene) Scenes::SetActive(*scene);
    m_SceneAssetRefHolder.SetAssetRef(request->MainAssetBundle());
    Announce(GlobalEventType::EVT_ACTIVE_SCENE_LOADED_DONE, {scenename, int(mode), customID});
}

// ---- unloading

void KilnSceneLoader::UnLoadScene(std::string scenename) {
    StartSequence(DOUnloadScene(std::move(scenename), true, currentMapScene ? currentMapScene() : ""));
}

Sequence KilnSceneLoader::DOUnloadScene(std::string scenename, bool reactive, std::string activename) {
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
