#include "client/gamestate/modes/GameMode.h"

#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityManager.h"
#include "client/entity/world/SceneHistory.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/scene/SceneModel.h"
#include "client/scene/live/MapManager.h"

namespace client {

void ARPGMode::Init() {
    AddGameModeListener(MapManager::Instance());
}

void ARPGMode::EnterMode(IGameMode* oldMode) {
    GameMode::EnterMode(oldMode);
    PlayerAvatarControl::EnterMode();
}

void ARPGMode::LeaveMode(IGameMode* newMode) {
    if (SceneHistory* history = SceneHistory::Instance()) history->CleanupHistory();
    PlayerAvatarControl::LeaveMode();
    if (EntityManager* entities = EntityManager::Instance()) entities->LeaveMode();
    IGameStateHub::Instance().DisableRealTimeShadow();
    SceneModel::Instance().Cleannup();
    if (CSGUIHUDTextCanvas* texts = CSGUIHUDTextCanvas::Instance()) texts->ClearBuffer();
    CleanupScheduler();
    StopAllSequences();
    GameMode::LeaveMode(newMode);
}

}  // namespace client
