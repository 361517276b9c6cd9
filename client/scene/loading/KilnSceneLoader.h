// Loads and unloads scenes from asset bundles. Each step sends an event, which is delivered later:
//
//     KilnSceneLoader::Instance()->LoadScene("map/12.ab", "map_12", true, LoadMode::Added, "arena");
//     // EVT_ACTIVE_SCENE_LOADED_DONE(scene, mode, "arena"), or EVT_ACTIVE_SCENE_UNLOADED_ERROR(..., text)
//
// The bundle of a scene stays loaded as long as the scene.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/frame/base/Singleton.h"
#include "engine/core/Scene.h"

namespace client {

class KilnSceneLoader : public SharedSingletonBehaviour<KilnSceneLoader> {
public:
    // Starts to load a scene. If it is already loaded, only the events are sent.
    void LoadScene(std::string assetBundleName, std::string scenename, bool markActive, LoadMode loadSceneMode,
                   std::string customID);
    // Loads a scene from a bundle. Throws if the bundle or the scene doesn't exist. If the scene is already being
    // loaded or unloaded, waits for that first.
    Sequence LoadSceneFromAssetBundle(std::string assetBundleName, std::string scenename, bool markActive,
                                      LoadMode loadSceneMode, std::string customID);
    void UnLoadScene(std::string scenename);
    // Unloads a scene. With `reactive`, afterwards activates the scene `activename`, or, if that is empty, the only
    // remaining scene.
    Sequence DOUnloadScene(std::string scenename, bool reactive, std::string activename);
    // Returns the progress of the current load, 0 to 1; 1 if no scene is being loaded.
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
    // names of scenes that are being loaded or unloaded; later requests for the same scene wait
    std::set<std::string> m_LoadingScenename;
    // names of scenes that are being loaded and will be the active scene, unless the caller is stopped before
    std::set<std::string> becomesActive_;
    std::map<std::string, AssetRefPtr> bundles_;  // bundles of the loaded scenes, by scene name
    // Scenes that are being loaded, with their bundles. They finish loading even if the caller has been stopped.
    std::vector<std::pair<std::shared_ptr<SceneOperation>, AssetRefPtr>> arriving_;
};

}  // namespace client
