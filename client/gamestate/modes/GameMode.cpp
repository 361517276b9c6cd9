#include "client/gamestate/modes/GameMode.h"

#include "client/app/GameModeManager.h"
#include "client/app/StartSteps.h"
#include "client/scene/SceneModel.h"
#include "client/scene/live/MapManager.h"

namespace client {

void ARPGMode::Init() {
    AddGameModeListener(MapManager::Instance());
}

void ARPGMode::EnterMode(IGameMode* oldMode) {
    GameMode::EnterMode(oldMode);
    StartSteps::Run("PlayerAvatarControl::EnterMode");
}

void ARPGMode::LeaveMode(IGameMode* newMode) {
    StartSteps::Run("SceneHistory::CleanupHistory");
    StartSteps::Run("PlayerAvatarControl::LeaveMode");
    StartSteps::Run("EntityManager::LeaveMode");
    if (GameModeManager::Instance()) GameModeManager::Instance()->DisableRealTimeShadow();
    SceneModel::Instance().Cleannup();
    StartSteps::Run("CSGUIHUDTextCanvas::ClearBuffer");
    CleanupScheduler();
    StopAllSequences();
    GameMode::LeaveMode(newMode);
}

}  // namespace client
