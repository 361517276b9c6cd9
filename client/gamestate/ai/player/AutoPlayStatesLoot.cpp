// How auto-play walks to a drop, and how long the player waits beside it.
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/gamestate/ai/player/AutoPlayLoot.h"
#include "client/gamestate/ai/player/AutoPlayStates.h"
#include "engine/core/Time.h"

namespace client {

void AIStateHookSeekAndCollect::Enter(AIState*, const AIArgs& args) {
    Creature* drop = args.empty() ? nullptr : args[0].As<Creature*>();
    m_TargetPtr = drop ? drop->creaturePtr() : CreaturePtr::emptyptr();
    m_ArriveTimeStamp = -1;
    ResetTick();
    if (drop) m_Player->CommandWalk(drop->GetPosition3D(), 1);
}

void AIStateHookSeekAndCollect::SelfUpdate() {
    if (m_TargetPtr->IsVaild() && m_ArriveTimeStamp < 0 && !m_Player->IsMoving()) {
        const auto& drop = static_cast<const Creature&>(*m_TargetPtr->Object());
        const eWalkCommandResult walk = m_Player->CommandWalk(drop.GetPosition3D(), 1);
        if (walk == eWalkCommandResult::eArrived) m_ArriveTimeStamp = Time::exactUnscaledTime();
        if (walk != eWalkCommandResult::eError) return;
    } else if (m_TargetPtr->IsVaild() &&
               Time::exactUnscaledTime() - m_ArriveTimeStamp <= AutoPlayLoot::aiPickupTimeout()) {
        return;
    }
    ChangeState(AIDefines::state_idle);
}

}  // namespace client
