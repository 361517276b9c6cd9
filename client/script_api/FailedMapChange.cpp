// A change of maps that fails half-way: the loading screen goes and all are told, as at the end of one that went well.
#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/scene/live/MapManager.h"
#include "client/script_api/SceneInterface.h"
#include "client/script_api/SceneLoadRequest.h"
#include "engine/core/Log.h"

namespace client {

void SceneLoadRequest::StartLoad(const SceneEnterParam& param) {
    MapManager::Instance().StartLoad(Load(param));
}

void SceneLoadRequest::CancelAndUnload() {
    MapManager::Instance().StopLoad();
    SceneInterface::LoadEmptySceneInSingleMode();
}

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
    co_await NextFrame();  // a listener of these very events may have asked
    finish(false, trouble);
}

}  // namespace client
