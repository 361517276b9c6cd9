// Where the hero stops when he goes to somebody.
#include "client/entity/world/EntityWorld.h"
#include "client/scene/MapHelper.h"
#include "client/script_api/entity/EntityQueries.h"

namespace client {

// On its side that the player can reach: beside it toward him, a step before it, or its own place.
void EntityQueries::Creaute_NearbyPosition(int id, float& x, float& z) {
    constexpr float gap = 0.5f;
    Creature *player = EntityManager::MainPlayer(), *creature = nullptr;
    if (!player) throw MissingObject("Creaute_NearbyPosition player = null");
    if (!Creature::GetObject(id, creature)) throw MissingObject("Creaute_NearbyPosition o = null");
    const Vec3 there = creature->GetPosition3D(), here = player->GetPosition3D();
    const float reach = creature->collisionRadius() + player->collisionRadius() + gap, way = Distance(there, here);
    const auto take = [&](const Vec3& place) {
        x = place.x;
        z = place.z;
        return MapHelper::CanMove(x, z);
    };
    if (way < reach)
        take(here);
    else
        take(there + (here - there) * (reach / way)) || take(there + creature->GetForward()) || take(there);
}

}  // namespace client
