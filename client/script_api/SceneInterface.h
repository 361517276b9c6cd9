// Maps, for scripts.
//
//     Lua.SceneInterface.LoadSceneMap(0, 12, 60, 54, 0, "Village", "village", 0)
//     -- ARPG_MAPLOAD_FINISH(12, true, "") when it is there; then, once the scripts are ready for its triggers:
//     Lua.SceneInterface.SetSceneAllReady(true)
//
// In the game (`ApplicationStateController.ChangeState(5)`) a map waits until there is a hero, whom the server sends or a
// script tells by `Lua.EntityInterface.SetPlayerAvatarAttr`; before that it comes at once.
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
    static void LoadSceneMap(int Fb_id, int Scene_id, int Player_x, int Player_y, int IsTeleported,
                             const std::string& SceneName, const std::string& MapName, int camera_id);
    static void Load_SceneData(int sceneID);
    static void ClearSceneMap();
    static void SetSceneAllReady(bool value);
    static void LoadEmptySceneInSingleMode();

    static void SetSceneCamera(int cameraID);
    static void ResetCameraPositionNow();
    static void EnableSwitchSceneEffect();
    static void HideSceneTriggerEffects();
    // The callback gets the bundle's name and its object; neither when there is no map, parent or object.
    static void LoadGameObjectToScene(const std::string& abName, const std::string& parentPath,
                                      const Delegate<void(const std::optional<std::string>&, SceneObject*)>& callback);
    static void SetLOD(int LOD);
    static void SetHighestLOD();
    static void SetLowestLOD();
    // Ahead of use; a later list takes the place of the former.
    static void PreloadModelAssetList(const std::vector<int>& ids);
    static void PreloadEffectAssetList(const std::vector<int>& ids);
    // Loops, with so many milliseconds in between. A second one leaves the first playing.
    static void PlayWeatherSoundEffect(int soundId, int interval, int priority);
    static void StopWeatherSoundEffect();

    BOOST_DESCRIBE_CLASS(SceneInterface, (),
                         (LoadSceneMap, Load_SceneData, SetSceneAllReady, LoadEmptySceneInSingleMode, SetSceneCamera,
                          ResetCameraPositionNow, EnableSwitchSceneEffect, HideSceneTriggerEffects,
                          LoadGameObjectToScene, SetLOD, SetHighestLOD, SetLowestLOD, PreloadModelAssetList,
                          PreloadEffectAssetList, PlayWeatherSoundEffect, StopWeatherSoundEffect),
                         (), ())

private:
    static inline int s_SceneWeatherSoundHandle = 0;
};

}  // namespace client
