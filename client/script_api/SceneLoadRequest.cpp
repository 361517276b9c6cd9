#include "client/script_api/SceneLoadRequest.h"

#include "client/assets/bundles/AssetCacheManager.h"
#include "client/assets/pools/PoolManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/LoadScene.h"
#include "client/script_api/SceneInterface.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"

namespace client {

void SceneLoadRequest::StartLoad(const SceneEnterParam& param) {
    MapManager::Instance().StartLoad(SceneLoadCoroutine(param));
}

void SceneLoadRequest::CancelAndUnload() {
    MapManager::Instance().StopLoad();
    SceneInterface::LoadEmptySceneInSingleMode();
}

Sequence SceneLoadRequest::SceneLoadCoroutine(SceneEnterParam param) {
    // Before anything is torn down for a place that doesn't exist.
    if (!SceneModel::Instance().GetSceneConfig(param.Scene_id)) {
        LoadScene::sceneID = param.Scene_id;
        LoadFinish(false, fmt::format("unable to find scene_data of {}", param.Scene_id));
        co_return;
    }
    if (AssetCacheManager* cache = AssetCacheManager::Instance()) cache->Clear(false);
    MapManager::Instance().PrepareForLoading(true);
    SceneModel::Instance().SetSceneEnterParams(param);
    OptionInterface::m_SupportProjectShadow = SceneModel::Instance().GetCurrentSceneConfig()->supportShadowMap;
    IGameStateHub& hub = IGameStateHub::Instance();
    hub.ChangeMode("arpg");
    while (!hub.HasPlayerRecord()) co_await Seconds(0.1f);
    co_await RequestSceneLoad(SceneModel::GetSceneFileName(param.MapName), param.Scene_id);
}

Sequence SceneLoadRequest::RequestSceneLoad(std::string sceneFile, int sceneID) {
    LoadScene::nextSceneName = sceneFile;
    LoadScene::nextSceneDataName = SceneModel::Instance().GetSceneDataName(sceneID);
    LoadScene::sceneID = sceneID;
    IGameStateHub::Instance().OnSceneLoadStart();
    SceneInterface::LoadEmptySceneInSingleMode();
    co_await NextFrame();
    LogInfo("{}", FormatText(CSTRING::GET_CN(76), sceneFile, LoadScene::nextSceneDataName, sceneID));
    MapManager::Instance().InitTeleports(sceneID);
    PoolManager::ClearDespawned();
    co_await MapLoader::Instance()->DoLoadScene(sceneFile, &SceneLoadRequest::LoadFinish);
}

void SceneLoadRequest::LoadFinish(bool ret, const std::string& info) {
    if (ret) IGameStateHub::Instance().EnterSceneMap(true);
    MsgDispatcher::SendMessage(GlobalEventType::UILOADING_PROGRESS, {-1.0f, info});
    MsgDispatcher::SendMessage(GlobalEventType::ARPG_MAPLOAD_FINISH, {LoadScene::sceneID, ret, info});
}

}  // namespace client
