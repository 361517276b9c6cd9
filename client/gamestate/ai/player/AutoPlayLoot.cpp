#include "client/gamestate/ai/player/AutoPlayLoot.h"

#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/world/EntityManager.h"

namespace client {

// Drops that can be picked up at once come first, then drops that are still reserved for another player, then drops for
// which the bag has no room.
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

}  // namespace client
