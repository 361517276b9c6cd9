// What is cleared, and in which order, when the player goes back from the game to the login.
#include "client/app/GameModeManager.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/script_api/SceneInterface.h"

namespace client {

void GameModeManager::LeaveGameState() {
    m_HasEnterGameState = false;
    LeaveCurrentMode(nullptr);
    SetEnabled(false);
    GameStateListeners.ForEach([](IGameStateListener& each) { each.LeaveGameState(); });
    PlayerAvatarModel::Instance().LeaveState();
    SceneInterface::ClearSceneMap();
    AssetPoolLoader::ClearAllCache();
    GC_Collect();
}

}  // namespace client
