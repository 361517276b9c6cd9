#include "client/script_api/GameInterface.h"

#include "client/entity/control/Barriers.h"
#include "client/entity/control/EntityMessages.h"
#include "client/entity/control/PetInterface.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/net/ConnectionState.h"
#include "client/script_api/Facade.h"

namespace client {

void GameInterface::Bind() {
    BindFacade<GameInterface, AttributeListeners, ConnectionState, GameCameras, GameDevices, GameNotices, GameSounds,
               GameTargets>([](script::ClassBinding& binding) {
        script::AddMember<GameInterface>(binding, "CantWalkNotifyCD", &PlayerAvatarControl::CantWalkNotifyCD);
    });
}

void GameInterface::StartupApplication() {
    EntityMessages::Register();
    Barriers::StartupApplication();
    PetInterface::StartupApplication();
}
void GameInterface::EnterGameState() {
    ConnectionState::WaitingForResponse = false;
}
void GameInterface::LeaveGameState() {
    AttributeListeners::Clear();
    ConnectionState::WaitingForResponse = false;
}
void GameInterface::QuitApplication() {
    Barriers::QuitApplication();
}

}  // namespace client
