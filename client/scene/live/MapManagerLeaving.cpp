// What is removed when the map is left, or when only its data is read again.
#include "client/effects/sound/SoundManager.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/scene/live/MapManager.h"
#include "engine/core/Scene.h"

namespace client {

void MapManager::PrepareForLoading(bool loadNewMap) {
    IGameStateHub::Instance().LeaveSceneMap(loadNewMap);
    ClearObstacleEffect(loadNewMap);
    ClearNavMeshObstacle();
    if (loadNewMap) DOLeaveSceneMap();
}

void MapManager::DOLeaveSceneMap() {
    KillSceneObjectLayers();
    if (MapLoader* loader = MapLoader::Instance()) loader->RemoveObjects();
    spheres().Clear();
    triggerredObjDic.clear();
    if (AreaTriggerManager* triggers = GetAreaTriggerManager()) {
        triggers->OnLeaveScene();
        triggers->ClearTrigger();
    }
    ClearSelectiveObstacle();
    if (SoundManager* sounds = SoundManager::Instance()) sounds->ClearSceneSound();
}

}  // namespace client
