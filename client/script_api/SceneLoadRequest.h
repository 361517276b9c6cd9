// Changes the map at the request of a script: unloads the old map, notifies the game and loads the new map. A new
// request cancels the previous one at any stage.
#pragma once

#include "client/scene/SceneModel.h"
#include "client/scene/loading/MapLoader.h"

namespace client {

class SceneLoadRequest {
public:
    static void StartLoad(const SceneEnterParam& param);
    // Stops loading and leaves only an empty scene.
    static void CancelAndUnload();

private:
    // changes the map, and notifies the listeners exactly once, even if loading fails
    static Sequence Load(SceneEnterParam param);
    static Sequence SceneLoadCoroutine(SceneEnterParam param, ILoadSceneCallback finish);
    static Sequence RequestSceneLoad(std::string sceneFile, int sceneID, ILoadSceneCallback finish);
    static void PrepareLoadingSceneData(const SceneEnterParam& param, const sceneconfig& scene);
};

}  // namespace client
