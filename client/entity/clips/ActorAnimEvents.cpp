#include "client/entity/clips/ActorAnimEvents.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

// Shows or hides the creature's renderers. The animator keeps running, to reach the event that shows the creature
// again.
static void Show(Creature& creature, bool visible, bool shadow, bool sign) {
    EntityDefines::SetCreatureRendererVisible(creature, visible, shadow, sign, false,
                                              HideEntityReasonFlag::ActorAnimEvent);
}

void ActorAnimEventCreatureVisibleScriptableObject::Renew(Creature& creature) {
    Show(creature, m_IsVisible, m_IsShadowVisible, m_IsHUDVisible);
}
void ActorAnimEventCreatureVisibleScriptableObject::Undo(Creature& creature) {
    Show(creature, true, true, true);
}

void ActorAnimEventGroupScriptableObject::ForEach(
    const std::function<void(ActorAnimEventScriptableObjectBase&)>& call) {
    for (size_t i = 0; i < m_ActorAnimEventScriptableObjectBase.size(); ++i)
        if (const Strong<ActorAnimEventScriptableObjectBase> each = m_ActorAnimEventScriptableObjectBase[i])
            call(*each);
}
void ActorAnimEventGroupScriptableObject::Apply(Creature* creature, Transform& transform) {
    ForEach([&](auto& each) { each.Apply(creature, transform); });
}
void ActorAnimEventGroupScriptableObject::Undo(Creature& creature) {
    ForEach([&](auto& each) { each.Undo(creature); });
}
void ActorAnimEventGroupScriptableObject::Renew(Creature& creature) {
    ForEach([&](auto& each) { each.Renew(creature); });
}

}  // namespace client
