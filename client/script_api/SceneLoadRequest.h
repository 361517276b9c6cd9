// One change of the map, as scripts ask for it: leaves the old one, tells the game, brings the new one. A new request
// ends the one before it, wherever that stands.
#pragma once

#include "client/scene/SceneModel.h"
#include "client/scene/loading/MapLoader.h"

namespace client {

class SceneLoadRequest {
public:
    static void StartLoad(const SceneEnterParam& param);
    // And nothing is left but an empty scene.
    static void CancelAndUnload();

private:
    static Sequence Load(SceneEnterParam param);  // tells of its end once, however it comes
    static Sequence SceneLoadCoroutine(SceneEnterParam param, ILoadSceneCallback finish);
    static Sequence RequestSceneLoad(std::string sceneFile, int sceneID, ILoadSceneCallback finish);
    static void PrepareLoadingSceneData(const SceneEnterParam& param, const sceneconfig& scene);
};

}  // namespace client
