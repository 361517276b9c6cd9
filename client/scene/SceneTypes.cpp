#include "client/scene/SceneTypes.h"

#include "client/scene/MapHelper.h"
#include "client/scene/SceneDefault.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "client/scene/loading/LoadScene.h"
#include "client/scene/loading/MapResInfo.h"
#include "client/scene/objects/SERuntimeLoadObject.h"
#include "client/scene/objects/SceneSoundObj.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterSceneTypes() {
    Register<SceneDefault>("SceneDefault");
    Register<AreaTrigger>("SceneSystem.SceneEditor.AreaTrigger");
    Register<AreaTriggerManager>("SceneSystem.SceneEditor.AreaTriggerManager");
    Register<DynamicObjBase>("SceneSystem.DynamicObjBase");
    Register<KilnSceneLoader>("SceneSystem.KilnSceneLoader");
    Register<LoadScene>("SceneSystem.LoadScene");
    Register<MapHelper>("Lua.MapHelper");
    Register<MapLoadProgress>("SceneSystem.MapLoadProgress");
    Register<MapLoader>("SceneSystem.MapLoader");
    Register<MapManager>("SceneSystem.MapManager");
    Register<MapResInfo>("SceneSystem.MapResInfo");
    Register<SERuntimeLoadObject>("SceneSystem.SERuntimeLoadObject");
    Register<SERuntimeMapObject>("SceneSystem.SERuntimeMapObject");
    Register<SERuntimeParticleSystem>("SceneSystem.SERuntimeParticleSystem");
    Register<SceneAnimationObj>("SceneSystem.SceneAnimationObj");
    Register<SceneSoundObj>("SceneSystem.SceneSoundObj");
    Register<SelectiveObstacle>("SceneSystem.SelectiveObstacle");
    OfferToScripts<MapHelper>();
    OfferToScripts<SceneDefault>();
    SceneDefault::DeclareNames();
    RegisterSceneCameraTypes();
}

}  // namespace client
