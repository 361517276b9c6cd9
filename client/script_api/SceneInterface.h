// Loads maps and controls their scenes, for scripts.
//
//     Lua.SceneInterface.LoadSceneMap(0, 12, 60, 54, 0, "Village", "village", 0)
//     -- ARPG_MAPLOAD_FINISH(12, true, "") is sent when the map is loaded. When the scripts are ready for triggers:
//     Lua.SceneInterface.SetSceneAllReady(true)
//
// While the game is running (`ApplicationStateController.ChangeState(5)`), loading waits for the local player's record,
// which the server sends or a script sets by `Lua.EntityInterface.SetPlayerAvatarAttr`. Before that state it doesn't
// wait.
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

    // Loads a map. The parameters are the members of SceneEnterParam, in the same order.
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
    // Loads an object into the map's scene. The callback gets the bundle's name and the new object, or nil for both if
    // the map, the parent or the object is missing.
    static void LoadGameObjectToScene(const std::string& abName, const std::string& parentPath,
                                      const Delegate<void(const std::optional<std::string>&, SceneObject*)>& callback);
    static void SetLOD(int LOD);
    static void SetHighestLOD();
    static void SetLowestLOD();
    // These load assets ahead of use. A later list replaces the previous one.
    static void PreloadModelAssetList(const std::vector<int>& ids);
    static void PreloadEffectAssetList(const std::vector<int>& ids);
    // Repeats the sound with `interval` milliseconds in between. A second call doesn't stop the first sound.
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
