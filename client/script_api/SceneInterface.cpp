#include "client/script_api/SceneInterface.h"

#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/live/MapManager.h"
#include "client/script_api/SceneLoadRequest.h"
#include "engine/core/Scene.h"

namespace client {

void SceneInterface::LoadSceneMap(int param_1, int param_2, int param_3, int param_4, int param_5,
                                  const std::string& param_6, const std::string& param_7, int camera_id) {
    SceneLoadRequest::StartLoad({param_1, param_2, param_3, param_4, param_5, param_6, param_7, camera_id});
}
void SceneInterface::Load_SceneData(int sceneID) {
    if (MapLoader* loader = MapLoader::Instance()) loader->LoadSceneData(sceneID);
}
void SceneInterface::ClearSceneMap() {
    MapManager::Instance().PrepareForLoading(true);
}
void SceneInterface::SetSceneAllReady(bool value) {
    MapManager::Instance().SetSceneReadyInGameLogic(value);
}
void SceneInterface::LoadEmptySceneInSingleMode() {
    Scenes::Load(EmptyScene_LoadSceneMode_Single);
}

void SceneInterface::SetSceneCamera(int cameraID) {
    SceneModel::Instance().SetSceneEnterParamCameraParamID(cameraID);
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->RestoreDefaultCameraParams();
}
void SceneInterface::ResetCameraPositionNow() {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->ResetCameraPositionNow();
}
void SceneInterface::EnableSwitchSceneEffect() {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->EnableSwitchSceneEffect();
}
void SceneInterface::HideSceneTriggerEffects() {
    if (MapCameraLocator::hasMapCamera()) MapManager::Instance().HideAllTriggeredEffects();
}

void SceneInterface::LoadGameObjectToScene(const std::string& abName, const std::string& parentPath,
                                           const Delegate<void(SceneObject*)>& callback) {
    MapResInfo* map;
    if (MapManager::TryGetMapResInfo(map))
        map->LoadAsset(abName, parentPath, callback);
    else
        callback(nullptr);
}
void SceneInterface::SetLOD(int LOD) {
    MapManager::Instance().SetLOD(LOD);
}
void SceneInterface::SetHighestLOD() {
    MapManager::Instance().SetHighestLOD();
}
void SceneInterface::SetLowestLOD() {
    MapManager::Instance().SetLowestLOD();
}

}  // namespace client
