// Which loot auto-play walks for, and how long the player waits beside it.
#include "client/gamestate/ai/player/AutoPlayLoot.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/world/EntityManager.h"
#include "client/gamestate/ai/player/AutoPlayStates.h"
#include "engine/core/Time.h"

namespace client {

// Free ones go before those that somebody else may take first, and these before what has no room in its bag.
Creature* AutoPlayLoot::LookForClosestDropObject(const Creature& collector) {
    using Drops = DropObjectInterface;
    std::array<float, 3> nearest{Drops::minSqrDistEnterPickupAI, Drops::minSqrDistInTimeOfOwnershipEnterPickupAI,
                                 Drops::minSqrDistBagIsFullEnterPickupAI};
    std::array<DropObject*, 3> best{};
    const EntityManager* world = EntityManager::Instance();
    if (!world) return nullptr;
    for (const auto& [handle, creature] : world->entities()) {
        auto* drop = dynamic_cast<DropObject*>(creature.get());
        if (!drop || !Drops::CheckAutoPickupSetting(drop->dropType, drop->dropColor)) continue;
        const DropObject::PickupResult result = drop->CheckPickup();
        const float away = SqrDistance(collector.GetPosition3D(), drop->GetPosition3D());
        if (result == DropObject::SendingPickupRequest || away >= nearest[size_t(result)]) continue;
        nearest[size_t(result)] = away;
        best[size_t(result)] = drop;
    }
    for (DropObject* drop : best)
        if (drop) return drop;
    return nullptr;
}

float AutoPlayLoot::aiPickupTimeout() {
    return DropObjectInterface::aiPickupTimeout;
}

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
