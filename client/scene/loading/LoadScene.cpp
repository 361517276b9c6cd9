#include "client/scene/loading/LoadScene.h"

#include "client/assets/pools/PoolManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/scene/live/MapManager.h"

namespace client {

void LoadScene::Start() {
    if (mSingleton) return LogError("duplicated LoadScene");
    mSingleton = this;
    mIsSceneReady = false;
    PoolManager::ClearDespawned();
    MapManager::Instance().RealLoadLevel(nextSceneName, {this, &LoadScene::LoadFinish});
}

void LoadScene::UpdateLoadInfo(int iState, int iMax, const std::string& info) {
    MsgDispatcher::SendMessage(GlobalEventType::UILOADING_PROGRESS, {float(iState) / float(iMax), info});
}

void LoadScene::LoadFinish(bool ret, const std::string& info) {
    if (ret) IGameStateHub::Instance().EnterSceneMap(true);
    mIsSceneReady = true;
    MsgDispatcher::SendMessage(GlobalEventType::UILOADING_PROGRESS, {-1.0f, info});
    MsgDispatcher::SendMessage(GlobalEventType::ARPG_MAPLOAD_FINISH, {sceneID, ret, info});
}

}  // namespace client
