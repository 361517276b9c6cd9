#include "client/script_api/SceneLoadRequest.h"

#include "client/assets/bundles/AssetCacheManager.h"
#include "client/assets/pools/PoolManager.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/LoadScene.h"
#include "client/script_api/SceneInterface.h"
#include "engine/core/Log.h"
#include "engine/core/Scene.h"
#include "engine/render/Render.h"
#include "engine/text/Format.h"

namespace client {

void SceneLoadRequest::StartLoad(const SceneEnterParam& param) {
    MapManager::Instance().StartLoad(Load(param));
}

void SceneLoadRequest::CancelAndUnload() {
    MapManager::Instance().StopLoad();
    SceneInterface::LoadEmptySceneInSingleMode();
}

// Waits for the local player's record, without which no map can be loaded while the game is running. If no server sends
// it, the scripts have to set it.
static Sequence WaitForHero() {
    constexpr int patience = 50;
    for (int waits = 0; !IGameStateHub::Instance().HasPlayerRecord(); ++waits) {
        if (waits == patience)
            LogWarning(
                "the map can't be loaded without the local player's record: send it from the server, or call "
                "Lua.EntityInterface.SetPlayerAvatarAttr");
        co_await Seconds(0.1f);
    }
}

// Changes the map. If loading fails half-way, the loading screen is closed and the listeners are notified, as after a
// successful load.
Sequence SceneLoadRequest::Load(SceneEnterParam param) {
    const auto isTold = std::make_shared<bool>(false);
    const auto finish = [isTold, id = param.Scene_id](bool ret, const std::string& info) {
        if (ret) IGameStateHub::Instance().EnterSceneMap(true);
        *isTold = true;
        MsgDispatcher::SendMessage(GlobalEventType::UILOADING_PROGRESS, {-1.0f, info});
        MsgDispatcher::SendMessage(GlobalEventType::ARPG_MAPLOAD_FINISH, {id, ret, info});
    };
    std::string trouble;
    try {
        co_await SceneLoadCoroutine(param, finish);
    } catch (const std::exception& e) {
        trouble = e.what();
        LogException(e, "changing the map");
    }
    if (*isTold) co_return;
    // Waits for a frame, because a listener of the events below may have requested this map and must not be called
    // recursively.
    co_await NextFrame();
    finish(false, trouble);
}

Sequence SceneLoadRequest::SceneLoadCoroutine(SceneEnterParam param, ILoadSceneCallback finish) {
    // Checked first, so that nothing is unloaded for a map that doesn't exist.
    const sceneconfig* scene = SceneModel::Instance().GetSceneConfig(param.Scene_id);
    if (!scene) throw BadArgument(fmt::format("unable to find scene_data of {}", param.Scene_id));
    if (Creature* player = EntityManager::MainPlayer()) player->StopAllCommands();
    if (AssetCacheManager* cache = AssetCacheManager::Instance()) cache->Clear(false);
    MapManager::Instance().PrepareForLoading(true);
    PrepareLoadingSceneData(param, *scene);
    co_await WaitForHero();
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
    // Loads the empty scene first. That waits for any scene that is still being created and then unloads everything,
    // even the current map if it is the one requested.
    Render::keepsPicture = true;
    co_await Scenes::Load(SceneInterface::EmptyScene_LoadSceneMode_Single);
    LogInfo("{}", FormatText(CSTRING::GET_CN(BuiltInText::LoadsMap), sceneFile, LoadScene::nextSceneDataName, sceneID));
    MapManager::Instance().InitTeleports(sceneID);
    PoolManager::ClearDespawned();
    co_await MapLoader::Instance()->DoLoadScene(sceneFile, finish);
}

}  // namespace client
