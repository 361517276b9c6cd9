#include "client/gamestate/ai/pet/PetCombatStates.h"

#include "client/entity/ai/AITeam.h"
#include "client/tables/EntityTables.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

// ---- idle

void AIStatePetIdle::Enter(AIState* oldstate, const AIArgs& args) {
    mIdleToLosttargetStart = Time::exactTime();
    ForgetTarget();
    AIStatePetBase::Enter(oldstate, args);
    m_FSM->AIMode = eAIMode::eIdle;
}

void AIStatePetIdle::SelfUpdate() {
    if (AwareEnemyInRange() && ChangeState(AIDefines::state_chase)) return;
    if (NeedFollowPlayer(nearRadius) && ChangeState(AIDefines::state_follow)) return;
    const pet_common_config* common = Common();
    if (common && Time::exactTime() - mIdleToLosttargetStart > common->idle_to_losttarget)
        ChangeState(AIDefines::state_lost_target);
}

// ---- looking around

void AIStatePetLostTarget::SelfUpdate() {
    if (AwareEnemyInRange() && ChangeState(AIDefines::state_chase)) return;
    const PlayerAvatar* owner = Owner();
    const Creature* selected = owner ? owner->CurrentTarget() : nullptr;
    const pet_common_config* common = Common();
    if (common && selected && owner->Distance2D(*selected) < m_FSM->AverageAwareRange &&
        AwareEnemyAroundRadius(*selected->creaturePtr(), common->RetargetPlayerRadius) &&
        ChangeState(AIDefines::state_chase))
        return;
    const AITeam* team = AITeam::GetTeam(m_Creature->m_AIGroupID);
    if (team && !(team->FindEnemyOfTeamMember(*m_Creature, owner) && ChangeState(AIDefines::state_chase)))
        ChangeState(AIDefines::state_idle);
}

// ---- the others

void AIStatePetDummy::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePetBase::Enter(oldstate, args);
    LogWarning(">> not implemented");
}

void AIStatePetMove::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePetBase::Enter(oldstate, args);
    m_Creature->CommandWalk(args[0].As<Vec3>(), 1);
}
void AIStatePetMove::SelfUpdate() {
    if (!m_Creature->IsMoving()) ChangeState(AIDefines::state_idle);
}

}  // namespace client
