/*
 * Gives scripts static calls that control the map, its camera, level of detail, preloading and
 * weather sound. The methods hold almost no logic: they pass the work to the map manager, the
 * loaders, the map camera or the sound manager. Where one of these can be missing, the call is
 * skipped without an error, so scripts may call at any stage of a load. The only state kept here
 * is the handle of the weather sound, which links starting it to stopping it.
 */
#include "client/script_api/SceneInterface.h"

#include "client/assets/loaders/PreloadAssetLoader.h"
#include "client/effects/sound/SoundManager.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/live/MapManager.h"
#include "client/script_api/SceneLoadRequest.h"
#include "engine/core/Scene.h"

namespace client {

void SceneInterface::LoadSceneMap(int Fb_id, int Scene_id, int Player_x, int Player_y, int IsTeleported,
                                  const std::string& SceneName, const std::string& MapName, int camera_id) {
    SceneLoadRequest::StartLoad({Fb_id, Scene_id, Player_x, Player_y, IsTeleported, SceneName, MapName, camera_id});
}
void SceneInterface::Load_SceneData(int sceneID) {
    if (MapLoader* loader = MapLoader::Instance()) loader->LoadSceneData(sceneID);
}
void SceneInterface::ClearSceneMap() {
    // Stops the running load first, so that it can't go on filling the map that the next line
    // clears.
    MapManager::Instance().StopLoad();
    MapManager::Instance().PrepareForLoading(true);
}
void SceneInterface::SetSceneAllReady(bool value) {
    MapManager::Instance().SetSceneReadyInGameLogic(value);
}
void SceneInterface::LoadEmptySceneInSingleMode() {
    // The result isn't awaited, unlike in SceneLoadRequest, so the empty scene may not be there
    // yet on return. A running map load isn't stopped either; SceneLoadRequest::CancelAndUnload
    // does both.
    Scenes::Load(EmptyScene_LoadSceneMode_Single);
}

void SceneInterface::SetSceneCamera(int cameraID) {
    // Stored even when there is no map camera, and before the camera goes back to its defaults.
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

void SceneInterface::LoadGameObjectToScene(
    const std::string& abName, const std::string& parentPath,
    const Delegate<void(const std::optional<std::string>&, SceneObject*)>& callback) {
    // Captures copies, because the asset may arrive after this method has returned and the
    // caller's strings are gone.
    const auto answer = [=](SceneObject* object) {
        if (callback) callback(object ? std::optional(abName) : std::nullopt, object);
    };
    MapResInfo* map;
    // Without a map the callback runs at once, before this method returns, so callers must not
    // rely on it coming later.
    if (MapManager::TryGetMapResInfo(map))
        map->LoadAsset(abName, parentPath, answer);
    else
        answer(nullptr);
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

void SceneInterface::PreloadModelAssetList(const std::vector<int>& ids) {
    PreloadModelAssetLoader::Instance().PreloadModelAssetList(ids);
}
void SceneInterface::PreloadEffectAssetList(const std::vector<int>& ids) {
    PreloadEffectAssetLoader::Instance().PreloadEffectAssetList(ids);
}

void SceneInterface::PlayWeatherSoundEffect(int soundId, int interval, int priority) {
    if (SoundManager* sounds = SoundManager::Instance())
        s_SceneWeatherSoundHandle = sounds->PlayEffect(soundId, true, float(interval) / 1000, priority);
}
void SceneInterface::StopWeatherSoundEffect() {
    const int handle = s_SceneWeatherSoundHandle;
    if (handle <= 0) return;
    // Cleared before stopping, so a second call returns early and can't stop the same handle
    // twice.
    s_SceneWeatherSoundHandle = 0;
    if (SoundManager* sounds = SoundManager::Instance()) sounds->StopEffect(handle);
}

}  // namespace client
