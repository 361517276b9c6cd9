// How a pet chases its target. A skill that is being cast is always finished first. Then the owner counts: the pet
// gives up if the owner ends the fight, goes away or selects another target. Only after that does the pet look at its
// own target.
#include "client/entity/skills/CreatureSkills.h"
#include "client/gamestate/ai/pet/PetCombatStates.h"

namespace client {

bool AIStatePetChase::PreCondition(AIState*, const AIArgs&) {
    const Creature* target = m_Creature->CurrentTarget();
    return CanCast() && target && m_Creature->IsEnemy(*target) && ChooseAttackSkill();
}

void AIStatePetChase::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePetBase::Enter(oldstate, args);
    m_FSM->AIMode = eAIMode::eBattle;
}

bool AIStatePetChase::IsOver(const PlayerAvatar& owner) const {
    const bool isOnlyBesideHim = m_FSM->GetAIOption(AIDefines::option_aggressive) == 2;
    return !m_Creature->skills().UsableSkill() || (isOnlyBesideHim && !owner.RunningSkillCommand());
}

void AIStatePetChase::SelfUpdate() {
    const PlayerAvatar* owner = Owner();
    if (!owner) return;
    if (!owner->IsNetworkStateBattle() || owner->lastAttackedTargetHandle == 0) {
        ForgetTarget();
        ChangeState(AIDefines::state_idle);
        return;
    }
    if (NeedFollowPlayer(Params().Get_ch2followRange()) && ChangeState(AIDefines::state_escape_follow)) return;
    if (ChangeTargetToPlayer()) return;

    const Creature* target = m_Creature->CurrentTarget();
    if (target && !m_Creature->IsAttackable(*target)) {
        ForgetTarget();
        target = nullptr;
    }
    if (!target || IsOver(*owner)) {
        ChangeState(AIDefines::state_idle);
    } else if (IsInCastRange(*target)) {
        m_Creature->StopMove(true, true);
        ChangeState(AIDefines::state_harm, {GetName()});
    } else {
        WalkToTarget(*target);
    }
}

}  // namespace client
