// When a pet steps back from an enemy that came too close, and where to.
#include "client/gamestate/ai/pet/AIPetStateManager.h"
#include "client/gamestate/ai/pet/PetCombatStates.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

// The time keeps adding up while the enemy is far away, so once the delay is over the pet reacts
// at the first update with the enemy inside the range. At a range of 3, the squared distance must
// be below 9.
bool AIPetStateManager::AwayOfEnemyThinking() {
    _mbattleRangePassed += Time::delta();
    const PetAIParams& params = PetAIParams::Of(*m_Creature);
    if (_mbattleRangePassed <= params.Get_battleRangeDelay()) return false;
    const Creature* target = m_Creature->CurrentTarget();
    const float range = params.Get_battleRange();
    if (!target || m_Creature->Distance2DSqr(*target) >= range * range) return false;
    // Reset only when a step back is tried, which puts a full delay between two tries.
    _mbattleRangePassed = 0;
    ChangeState(AIDefines::state_away);
    return true;
}

void AIStatePetAway::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePetBase::Enter(oldstate, args);
    const Creature* target = m_Creature->CurrentTarget();
    if (!target) return;
    const Vec3 place = m_Creature->GetPosition3D();
    // Turns the direction a little to either side, so the pet doesn't retreat along the same line
    // each time.
    const Quat aside = Quat::AngleAxis(float(Random::Shared().Range(-8, 8)), Vec3::up);
    m_Creature->CommandWalk(place + aside * (place - target->GetPosition3D()).normalized() * Params().Get_battleRange(),
                            1);
}
// Without a target Enter gave no walk command, so a pet at rest goes straight to idle.
void AIStatePetAway::SelfUpdate() {
    if (!m_Creature->IsMoving())
        ChangeState(m_Creature->CurrentTarget() ? AIDefines::state_chase : AIDefines::state_idle);
}

}  // namespace client
