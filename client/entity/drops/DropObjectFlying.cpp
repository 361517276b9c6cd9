// Drops that only show what the player got fly to him after a moment, with a trace behind them.
#include "client/effects/flight/EffectMoves.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/world/EntityManager.h"

namespace client {

void ClientDropObject::OnInitVisible() {
    DoVisible(false);
    Later(m_Delay, [this] {
        Project(DropObjectInterface::dropObjectBallisticMovement,
                DropObjectInterface::dropObjectBallisticMovementSpeed);
    });
}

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

}  // namespace client
