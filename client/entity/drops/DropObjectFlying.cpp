// The effect that flies from a drop to the player who gets it. Drops created by the client (ClientDropObject) fly to
// the player by themselves after a delay.
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/world/EntityManager.h"

namespace client {

static int First(const SharedList<int>& effects) {
    return effects.empty() ? 0 : effects[0];
}

void DropObjectBase::Project(const std::string& effectMovement, float speed) {
    const Creature* player = EntityManager::MainPlayer();
    const int trace = m_OutfitConfig ? First(m_OutfitConfig->trace_effect) : 0;
    if (trace > 0 && player)
        DropObjectInterface::ProjectTracer(*player, transform(), effectMovement, speed, trace,
                                           First(m_OutfitConfig->hit_effect));
    CommandDead(false, 0, 0);
}

// ---- ClientDropObject

void ClientDropObject::OnInitVisible() {
    DoVisible(false);
    Later(m_Delay, [this] {
        Project(DropObjectInterface::dropObjectBallisticMovement,
                DropObjectInterface::dropObjectBallisticMovementSpeed);
    });
}

bool ClientDropObject::CommandDead(bool kick, int dispear, int64_t killer) {
    DropObjectBase::CommandDead(kick, dispear, killer);
    if (EntityManager* world = EntityManager::Instance()) world->RemoveEntity(handle(), 0, false);
    return true;
}

}  // namespace client
