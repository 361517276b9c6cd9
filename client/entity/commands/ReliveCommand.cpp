// The revival of a dead creature.
#include "client/entity/commands/LifeCommands.h"
#include "client/entity/creature/Creature.h"
#include "client/frame/contracts/MapCameraLocator.h"

namespace client {

void ReliveCommand::Init(Creature& cc, int id, int p) {
    Begin(cc, p);
    m_BehaviorID = id;
    lying_ = cc.CurrentAnimationID();
}
void ReliveCommand::OnComplete() {
    m_Creature->StandUp(lying_);
}

void ReliveCommand::OnAwake() {
    ActionRunner* runner = m_Creature->mainActionRunner();
    StartBehavior(runner, LoadBehavior(runner, m_BehaviorID));
    // Move the camera at once, since the player may be revived far from the place of death.
    IMapCamera* camera = m_Creature->IsEntityOf(TYPE_MAIN_PLAYER) ? MapCameraLocator::mapCamera() : nullptr;
    if (camera && m_CommandState != eCommandState::eFail) camera->ResetCameraPositionNow();
}

}  // namespace client
