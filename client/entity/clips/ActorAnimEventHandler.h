// Sits beside the animator of a model and carries out the events of its clips that are meant for its creature.
#pragma once

#include "client/actor/animation/IClipEvents.h"
#include "client/entity/clips/ActorAnimEvents.h"
#include "client/entity/creature/CreaturePtr.h"

namespace client {

class ActorAnimEventHandler : public Component, public IClipEvents {
public:
    int entityType() const { return m_EntityType; }
    void SetEntityType(int entityType) override { m_EntityType = entityType; }

    void OnActorAnimEvent(ActorAnimEventScriptableObjectBase* event);
    // What its clips have hidden is shown again: the next body knows nothing of it.
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(ActorAnimEventHandler, (Component), (OnActorAnimEvent), (), ())

private:
    Creature* FindCreature();

    int m_EntityType = -1;  // not known yet
    std::shared_ptr<CreaturePtr> m_Creature = CreaturePtr::emptyptr();
};

}  // namespace client
