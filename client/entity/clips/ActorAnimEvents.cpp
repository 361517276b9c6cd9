#include "client/entity/clips/ActorAnimEvents.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

// Only what is drawn: the animator goes on, and reaches the event that shows the creature again.
static void Show(Creature& creature, bool visible, bool shadow, bool sign) {
    EntityDefines::SetCreatureRendererVisible(creature, visible, shadow, sign, false,
                                              HideEntityReasonFlag::ActorAnimEvent);
}

void ActorAnimEventCreatureVisibleScriptableObject::Apply(Creature* creature, Transform&) {
    if (creature) Show(*creature, m_IsVisible, m_IsShadowVisible, m_IsHUDVisible);
}
void ActorAnimEventCreatureVisibleScriptableObject::Restore(Creature& creature) {
    Show(creature, true, true, true);
}

void ActorAnimEventGroupScriptableObject::Apply(Creature* creature, Transform& transform) {
    for (size_t i = 0; i < m_ActorAnimEventScriptableObjectBase.size(); ++i)
        if (const Strong<ActorAnimEventScriptableObjectBase> each = m_ActorAnimEventScriptableObjectBase[i])
            each->Apply(creature, transform);
}

}  // namespace client
