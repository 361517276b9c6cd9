// Maps, for scripts.
//
//     Lua.SceneInterface.LoadSceneMap(0, 12, 60, 54, 0, "Village", "village", 0)
//     -- ARPG_MAPLOAD_FINISH(12, true, "") when it is there; then, once the scripts are ready for its triggers:
//     Lua.SceneInterface.SetSceneAllReady(true)
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"

namespace engine {
class SceneObject;
}

namespace client {

class SceneInterface {
public:
    static constexpr const char* EmptyScene_LoadSceneMode_Single = "EmptyScene-LoadSceneMode_Single";

    // The members of SceneEnterParam, in their order.
    static void LoadSceneMap(int param_1, int param_2, int param_3, int param_4, int param_5,
                             const std::string& param_6, const std::string& param_7, int camera_id);
    static void Load_SceneData(int sceneID);
    static void ClearSceneMap();
    static void SetSceneAllReady(bool value);
    static void LoadEmptySceneInSingleMode();

    static void SetSceneCamera(int cameraID);
    static void ResetCameraPositionNow();
    static void EnableSwitchSceneEffect();
    static void HideSceneTriggerEffects();
    // The callback gets none when there is no map, parent or object.
    static void LoadGameObjectToScene(const std::string& abName, const std::string& parentPath,
                                      const Delegate<void(SceneObject*)>& callback);
    static void SetLOD(int LOD);
    static void SetHighestLOD();
    static void SetLowestLOD();
    // LATER: preloads of models and effects, and the weather's sound, come with these.

    BOOST_DESCRIBE_CLASS(SceneInterface, (),
                         (LoadSceneMap, Load_SceneData, SetSceneAllReady, LoadEmptySceneInSingleMode, SetSceneCamera,
                          ResetCameraPositionNow, EnableSwitchSceneEffect, HideSceneTriggerEffects,
                          LoadGameObjectToScene, SetLOD, SetHighestLOD, SetLowestLOD),
                         (), ())
};

}  // namespace client
