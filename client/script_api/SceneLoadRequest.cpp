#include "client/script_api/SceneLoadRequest.h"

#include "client/assets/bundles/AssetCacheManager.h"
#include "client/assets/pools/PoolManager.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/LoadScene.h"
#include "client/script_api/SceneInterface.h"
#include "engine/core/Log.h"
#include "engine/core/Scene.h"
#include "engine/text/Format.h"

namespace client {

Sequence SceneLoadRequest::SceneLoadCoroutine(SceneEnterParam param, ILoadSceneCallback finish) {
    // Before anything is torn down for a place that doesn't exist.
    const sceneconfig* scene = SceneModel::Instance().GetSceneConfig(param.Scene_id);
    if (!scene) throw BadArgument(fmt::format("unable to find scene_data of {}", param.Scene_id));
    if (Creature* player = EntityManager::MainPlayer()) player->StopAllCommands();
    if (AssetCacheManager* cache = AssetCacheManager::Instance()) cache->Clear(false);
    MapManager::Instance().PrepareForLoading(true);
    PrepareLoadingSceneData(param, *scene);
    while (!IGameStateHub::Instance().HasPlayerRecord()) co_await Seconds(0.1f);
    if (Creature* player = EntityManager::MainPlayer(); player && scene->defaultDirection != 0)
        player->ChangeDir(scene->defaultDirection, true);
    co_await RequestSceneLoad(SceneModel::GetSceneFileName(param.MapName), param.Scene_id, finish);
}

void SceneLoadRequest::PrepareLoadingSceneData(const SceneEnterParam& param, const sceneconfig& scene) {
    SceneModel::Instance().SetSceneEnterParams(param);
    OptionInterface::m_SupportProjectShadow = scene.supportShadowMap;
    OptionInterface::pickupFirstInHook = !scene.field;
    IGameStateHub::Instance().ChangeMode("arpg");
}

Sequence SceneLoadRequest::RequestSceneLoad(std::string sceneFile, int sceneID, ILoadSceneCallback finish) {
    LoadScene::nextSceneName = sceneFile;
    LoadScene::nextSceneDataName = SceneModel::Instance().GetSceneDataName(sceneID);
    LoadScene::sceneID = sceneID;
    IGameStateHub::Instance().OnSceneLoadStart();
    // A scene that is still being made comes before the empty one, and all that is there until then goes with it: the
    // map one is in, too, when it is asked for again.
    co_await Scenes::Load(SceneInterface::EmptyScene_LoadSceneMode_Single);
    LogInfo("{}", FormatText(CSTRING::GET_CN(BuiltInText::LoadsMap), sceneFile, LoadScene::nextSceneDataName, sceneID));
    MapManager::Instance().InitTeleports(sceneID);
    PoolManager::ClearDespawned();
    co_await MapLoader::Instance()->DoLoadScene(sceneFile, finish);
}

}  // namespace client
