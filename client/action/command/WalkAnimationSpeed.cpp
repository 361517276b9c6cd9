// Legs keep pace with the ground: who is faster than usual also plays his walk faster, within bounds.
#include "client/action/command/MoveCommands.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/CommandDefaults.h"

namespace client {

// With a usual speed of 4 and a present one of 6 the factor is 1.5, or 1.2 if that is the upper
// bound. A usual speed of 0 gives 1, which avoids the division.
float Command::WalkFactor(const Creature& creature, float slowest, float fastest) {
    const float usual = creature.DefaultMoveSpeed();
    return usual > 0 ? std::clamp(creature.MoveSpeed() / usual, slowest, fastest) : 1;
}

void SteppingCommand::RunWalkAnimation() {
    m_AnimtorSpeed = WalkFactor(*m_Creature, m_MinAnimtorSpeed, m_MaxAnimtorSpeed);
    // A walk already playing only changes its speed instead of being run again.
    if (m_Creature->CurrentAnimationID() == CommandDefines::cWalkAnimationID)
        m_Creature->SetAnimatorSpeed(m_AnimtorSpeed);
    else if (CommandDefines::cWalkAnimationID >= 0)
        m_Creature->RunAnimator(CommandDefines::cWalkAnimationID, false, m_AnimtorSpeed);
}

void SteppingCommand::FollowMoveSpeed() {
    const float factor = WalkFactor(*m_Creature, m_MinAnimtorSpeed, m_MaxAnimtorSpeed);
    // The exchange stores the new factor and yields the old one, so the animator is touched only
    // on a change.
    if (factor != std::exchange(m_AnimtorSpeed, factor)) m_Creature->SetAnimatorSpeed(factor);
}

}  // namespace client
