#include "client/entity/clips/ActorAnimEventHandler.h"

#include "client/entity/creature/Creature.h"
#include "engine/core/Lists.h"

namespace client {

static Creature& CreatureOf(const CreaturePtr& pointer) {
    return dynamic_cast<Creature&>(*pointer.rawObject());
}

void ActorAnimEventHandler::OnDestroy() {
    if (m_Creature->IsVaild()) ActorAnimEventCreatureVisibleScriptableObject::Restore(CreatureOf(*m_Creature));
}

Creature* ActorAnimEventHandler::FindCreature() {
    if (m_Creature->IsVaild()) return &CreatureOf(*m_Creature);
    auto* found = sceneObject().GetComponentInParent<Creature>(true);
    if (found) m_Creature = found->creaturePtr();
    return found;
}

void ActorAnimEventHandler::OnActorAnimEvent(ActorAnimEventScriptableObjectBase* event) {
    if (!event) return;
    Creature* creature = FindCreature();
    if (m_EntityType == -1 && !creature) return;
    if (m_EntityType == -1) m_EntityType = creature->entityType();
    const Strong<ActorAnimEventScriptableObjectBase> held = event;
    if (Contains(event->m_EntityTypeFilter, m_EntityType)) event->Apply(creature, transform());
}

}  // namespace client
