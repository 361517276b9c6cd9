/*
 * Starts and follows the graphs for a creature's death and its revival. A death needs a loaded
 * body: OnAwake tries at once, and OnUpdate tries again in each tick until StartDying has run,
 * after which it reports the state of the behaviour. A revival does not wait for the body. Init
 * must come first, as it supplies the creature and the behaviour ID.
 */
#include "client/action/command/LifeCommands.h"

#include "client/action/graph/ActionDefine.h"
#include "client/entity/creature/Creature.h"
#include "client/frame/contracts/MapCameraLocator.h"

namespace client {

// ---- DeadCommand

void DeadCommand::Init(Creature& cc, int id, int p, const DeathParams& death) {
    Begin(cc, p);
    m_BehaviorID = id;
    death_ = death;
    m_IsDying = false;
}

void DeadCommand::OnAwake() {
    if (m_Creature->IsBodyLoaded()) StartDying();
}

eCommandState DeadCommand::OnUpdate() {
    if (m_IsDying) return OnBehaviorUpdate();
    if (m_Creature->IsBodyLoaded()) StartDying();
    return eCommandState::eNone;
}

void DeadCommand::StartDying() {
    // From here on OnUpdate follows the behaviour, so the death is not started a second time
    // before the next Init.
    m_IsDying = true;
    Creature& creature = *m_Creature;
    creature.SetShowShadow(false);
    HideNameOfDead();
    creature.SetSelectableWithLogic(false);
    ActionRunner* runner = creature.mainActionRunner();
    const bool isLoaded = LoadDeath(runner);
    if (isLoaded) runner->SetSharedVariable(N_SOUNDID, death_.soundID);
    // Called after a failed load too, so that the failure reaches the command through isLoaded.
    StartBehavior(runner, isLoaded);
}

// Gives back the shadow that StartDying took away; the hidden name and the selectable state are
// not restored here.
void DeadCommand::OnComplete() {
    m_Creature->OnCommandDeadComplete();
    m_Creature->SetShowShadow(true);
}

// ---- ReliveCommand

void ReliveCommand::Init(Creature& cc, int id, int p) {
    Begin(cc, p);
    m_BehaviorID = id;
}

void ReliveCommand::OnAwake() {
    ActionRunner* runner = m_Creature->mainActionRunner();
    StartBehavior(runner, LoadBehavior(runner, m_BehaviorID));
    // He may stand up far from where he fell.
    IMapCamera* camera = m_Creature->IsEntityOf(TYPE_MAIN_PLAYER) ? MapCameraLocator::mapCamera() : nullptr;
    if (camera && m_CommandState != eCommandState::eFail) camera->ResetCameraPositionNow();
}

}  // namespace client
