#include "client/gamestate/modes/GameMode.h"

#include "client/app/GameModeManager.h"
#include "client/app/StartSteps.h"

namespace client {

void ARPGMode::EnterMode(IGameMode* oldMode) {
    GameMode::EnterMode(oldMode);
    StartSteps::Run("PlayerAvatarControl::EnterMode");
}

void ARPGMode::LeaveMode(IGameMode* newMode) {
    StartSteps::Run("SceneHistory::CleanupHistory");
    StartSteps::Run("PlayerAvatarControl::LeaveMode");
    StartSteps::Run("EntityManager::LeaveMode");
    if (GameModeManager::Instance()) GameModeManager::Instance()->DisableRealTimeShadow();
    StartSteps::Run("SceneModel::ClearSceneEnterParam");
    StartSteps::Run("CSGUIHUDTextCanvas::ClearBuffer");
    CleanupScheduler();
    StopAllSequences();
    GameMode::LeaveMode(newMode);
}

}  // namespace client
