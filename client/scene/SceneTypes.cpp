#include "client/scene/SceneTypes.h"

#include "client/app/StartSteps.h"
#include "client/frame/config/AppDataModel.h"
#include "client/scene/SceneDefault.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "client/scene/loading/LoadScene.h"
#include "client/scene/loading/MapResInfo.h"
#include "client/scene/objects/SERuntimeLoadObject.h"
#include "client/scene/objects/SceneSoundObj.h"
#include "client/scene/paths/TeleportModel.h"

namespace client {

void RegisterSceneTypes() {
    Register<SceneDefault>("SceneDefault");
    Register<AreaTrigger>("SceneSystem.SceneEditor.AreaTrigger");
    Register<AreaTriggerManager>("SceneSystem.SceneEditor.AreaTriggerManager");
    Register<DynamicObjBase>("SceneSystem.DynamicObjBase");
    Register<KilnSceneLoader>("SceneSystem.KilnSceneLoader");
    Register<LoadScene>("SceneSystem.LoadScene");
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
    SceneDefault::DeclareNames();
    RegisterSceneCameraTypes();
    StartSteps::Provide("SceneDefault::Initialize", SceneDefault::Initialize);
    StartSteps::Provide("TeleportModel::InitData", [] { TeleportModel::Instance().InitData(); });
    StartSteps::Provide("MapCameraLocator::PushLoading",
                        [] { MapManager::Instance().PushMapCamera(CameraStateType::Loading, false); });
    StartSteps::Provide("MapCameraLocator::PopLoading",
                        [] { MapManager::Instance().PopMapCamera(CameraStateType::Loading); });
    StartSteps::Provide("MapLoader::ReadConfig",
                        [] { MapLoader::EnableLog = AppDataModel::AppConfig_GetBool("MapLoader.enableLog"); });
}

}  // namespace client
