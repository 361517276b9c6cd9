/*
 * Lets animation events show or hide a creature's model, shadow and HUD separately, and switches
 * all three on again when an event is restored. A group hands the same creature and transform on
 * to its entries in their listed order, skipping empty ones.
 */
#include "client/actor/animation/ActorAnimEvents.h"

#include "client/entity/creature/Creature.h"

namespace client {

static constexpr int hideReason = 4096;  // HideEntityReasonFlag::ActorAnimEvent

static void Show(Creature& creature, bool visible, bool shadow, bool sign) {
    creature.SetModelVisible(visible, hideReason, false);
    creature.SetShadowEnable(shadow, hideReason);
    creature.SetHUDEnable(sign, hideReason);
}

void ActorAnimEventCreatureVisibleScriptableObject::Apply(Creature* creature, Transform&) {
    if (creature) Show(*creature, m_IsVisible, m_IsShadowVisible, m_IsHUDVisible);
}
void ActorAnimEventCreatureVisibleScriptableObject::Restore(Creature& creature) {
    Show(creature, true, true, true);
}

void ActorAnimEventGroupScriptableObject::Apply(Creature* creature, Transform& transform) {
    // The entry is held by its own strong reference while it runs, and the size is read anew in
    // each round, so an entry may change the list.
    for (size_t i = 0; i < m_ActorAnimEventScriptableObjectBase.size(); ++i)
        if (const Strong<ActorAnimEventScriptableObjectBase> each = m_ActorAnimEventScriptableObjectBase[i])
            each->Apply(creature, transform);
}

}  // namespace client
