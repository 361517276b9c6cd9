#include "client/gamestate/ai/pet/AIStatePetBase.h"

#include "client/entity/models/PetModel.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/IEntityWorld.h"

namespace client {

PlayerAvatar* AIStatePetBase::Owner() {
    return dynamic_cast<PlayerAvatar*>(PlayerAvatarControl::playerAvatar());
}
const pet_common_config* AIStatePetBase::Common() {
    return PetModel::Instance().petCommonConfig();
}

void AIStatePetBase::Enter(AIState* oldstate, const AIArgs& args) {
    AIState::Enter(oldstate, args);
    m_UseTeleport = false;
}

}  // namespace client
