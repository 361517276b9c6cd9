/*
 * Moves a fighting pet between waiting, searching, healing, walking and stepping back. Enter
 * prepares a state, often with a walk command or a timer, and SelfUpdate then decides when to
 * leave it. The states share the creature's current target and its usable skill: one state sets
 * them, and the PreCondition of the next relies on them. Many changes are tried in order of
 * importance, and a refused one lets the next be tried.
 */
#include "client/gamestate/ai/pet/PetCombatStates.h"

#include "client/entity/ai/AITeam.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/gamestate/ai/pet/AIStatePetBase.h"
#include "client/tables/EntityTables.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

// ---- idle

void AIStatePetIdle::Enter(AIState* oldstate, const AIArgs& args) {
    // The wait for the search begins anew at each entry, so time spent in other states doesn't
    // count.
    mIdleToLosttargetStart = Time::exactTime();
    ForgetTarget();
    AIStatePetBase::Enter(oldstate, args);
    // Counterpart of AIStatePetChase::Enter, which sets eBattle.
    m_FSM->AIMode = eAIMode::eIdle;
}

void AIStatePetIdle::SelfUpdate() {
    // AwareEnemyInRange can return true without having set a target, for instance if the pet may
    // not attack the owner's enemy. The chase then refuses in its PreCondition, and the pet must
    // still be able to follow its owner, hence the test of both results.
    if (AwareEnemyInRange() && ChangeState(AIDefines::state_chase)) return;
    if (NeedFollowPlayer(nearRadius) && ChangeState(AIDefines::state_follow)) return;
    // Restarts the wait, so the limit below runs from the last update in which GoAlong returned
    // true, not from the entry.
    if (GoAlong()) mIdleToLosttargetStart = Time::exactTime();
    const pet_common_config* common = Common();
    // The limit itself is not enough: with idle_to_losttarget at 5 and a start at 100, the pet
    // stays idle at 105 and searches at 105.1.
    if (common && Time::exactTime() - mIdleToLosttargetStart > common->idle_to_losttarget)
        ChangeState(AIDefines::state_lost_target);
}

// ---- looking around for enemies

void AIStatePetLostTarget::SelfUpdate() {
    if (AwareEnemyInRange() && ChangeState(AIDefines::state_chase)) return;
    const PlayerAvatar* owner = Owner();
    const Creature* selected = owner ? owner->CurrentTarget() : nullptr;
    const pet_common_config* common = Common();
    // The selected creature must be near the owner, not near the pet, and the search is centred on
    // that creature. A selection exists only if there is an owner, so the owner needs no check of
    // his own here.
    if (common && selected && owner->Distance2D(*selected) < m_FSM->AverageAwareRange &&
        AwareEnemyAroundRadius(*selected->creaturePtr(), common->RetargetPlayerRadius) &&
        ChangeState(AIDefines::state_chase))
        return;
    const AITeam* team = AITeam::GetTeam(m_Creature->m_AIGroupID);
    // The team comes last. The pet goes back to idle both when no member has an enemy and when the
    // chase refuses the one found.
    if (team && !(team->FindEnemyOfTeamMember(*m_Creature, owner) && ChangeState(AIDefines::state_chase)))
        ChangeState(AIDefines::state_idle);
}

// ---- panicking, and walking to a given position

void AIStatePetDummy::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePetBase::Enter(oldstate, args);
    LogWarning(">> not implemented");
}

void AIStatePetMove::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePetBase::Enter(oldstate, args);
    // Reading args[0] relies on PreCondition, which refuses an empty list. The command is given
    // once, and SelfUpdate takes the end of the movement, whatever its cause, as the end of the
    // state.
    m_Creature->CommandWalk(args[0].As<Vec3>(), 1);
}
void AIStatePetMove::SelfUpdate() {
    if (!m_Creature->IsMoving()) ChangeState(AIDefines::state_idle);
}

// ---- healing

bool AIStatePetHealFollow::PreCondition(AIState*, const AIArgs&) {
    // An enemy as target is refused, since the target is to be healed.
    const Creature* target = m_Creature->CurrentTarget();
    if (!CanCast() || !target || m_Creature->IsEnemy(*target)) return false;
    if (auto skill = m_Creature->skills().GetUsableSkillByTags(SkillModel::s_AIHealTags, false, true))
        m_Creature->skills().SetUsableSkill(skill);
    return true;
}
void AIStatePetHealFollow::SelfUpdate() {
    const Creature* target = m_Creature->CurrentTarget();
    if (!target || !m_Creature->skills().UsableSkill())
        ChangeState(AIDefines::state_idle);
    else if (IsInCastRange(*target))
        ChangeState(AIDefines::state_heal, {GetName()});
    else
        m_Creature->CommandWalk(target->GetPosition3D(), 1);
}

// ---- stepping back from an enemy that came too close

void AIStatePetAway::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePetBase::Enter(oldstate, args);
    const Creature* target = m_Creature->CurrentTarget();
    if (!target) return;
    const Vec3 place = m_Creature->GetPosition3D();
    const Quat aside = Quat::AngleAxis(float(Random::Shared().Range(-8, 8)), Vec3::up);
    // The step is measured from the pet, not from the enemy. With the enemy at x = 0, the pet at x
    // = 2, a battle range of 4 and no turn, the direction is 1 and the pet walks to x = 6.
    m_Creature->CommandWalk(place + aside * (place - target->GetPosition3D()).normalized() * Params().Get_battleRange(),
                            1);
}
void AIStatePetAway::SelfUpdate() {
    if (!m_Creature->IsMoving())
        ChangeState(m_Creature->CurrentTarget() ? AIDefines::state_chase : AIDefines::state_idle);
}

}  // namespace client
