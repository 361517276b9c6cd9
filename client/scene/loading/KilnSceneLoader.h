// Scenes that lie in asset bundles, one load at a time. Every step is an event, delayed like all of them:
//
//     KilnSceneLoader::Instance()->LoadScene("map/12.ab", "map_12", true, LoadMode::Added, "arena");
//     // EVT_ACTIVE_SCENE_LOADED_DONE(scene, mode, "arena"), or EVT_ACTIVE_SCENE_UNLOADED_ERROR(..., text)
//
// A scene's bundle stays loaded as long as the scene.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/frame/base/Singleton.h"
#include "engine/core/Scene.h"

namespace client {

class KilnSceneLoader : public SharedSingletonBehaviour<KilnSceneLoader> {
public:
    // A scene that is there already, and stays, is only reported.
    void LoadScene(std::string assetBundleName, std::string scenename, bool markActive, LoadMode loadSceneMode,
                   std::string customID);
    // Throws when there is no such bundle or scene. A scene that is on its way already is waited for.
    Sequence LoadSceneFromAssetBundle(std::string assetBundleName, std::string scenename, bool markActive,
                                      LoadMode loadSceneMode, std::string customID);
    void UnLoadScene(std::string scenename);
    // Then, if asked, makes the named scene the active one; without a name the only one left.
    Sequence DOUnloadScene(std::string scenename, bool reactive, std::string activename);
    // 1 when none is loading.
    float loadProgress() const { return m_LoadSceneAsyncOperation ? m_LoadSceneAsyncOperation->progress() : 1; }

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(KilnSceneLoader, (Component), (), (), ())

private:
    Sequence DOLoadScene(std::string assetBundleName, std::string scenename, bool markActive, LoadMode loadSceneMode,
                         std::string customID);
    void OnSceneLoaded(Scene& scene, LoadMode mode);
    void OnSceneUnloaded(const std::string& name);
    void OnActiveSceneChanged(Scene* old, Scene* now);

    std::shared_ptr<SceneOperation> m_LoadSceneAsyncOperation;
    std::set<std::string> m_LoadingScenename;     // on their way in or out; who comes later waits for them
    std::map<std::string, AssetRefPtr> bundles_;  // by scene
    // Of scenes on their way: they come even if nobody waits for them any more.
    std::vector<std::pair<std::shared_ptr<SceneOperation>, AssetRefPtr>> arriving_;
};

}  // namespace client
