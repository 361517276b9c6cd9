#include "client/gamestate/modes/GameMode.h"

#include "client/frame/contracts/IGameStateHub.h"
#include "client/scene/SceneModel.h"

namespace client {

void ARPGMode::LeaveMode(IGameMode* newMode) {
    IGameStateHub::Instance().DisableRealTimeShadow();
    SceneModel::Instance().Cleannup();
    CleanupScheduler();
    StopAllSequences();
    GameMode::LeaveMode(newMode);
}

}  // namespace client
