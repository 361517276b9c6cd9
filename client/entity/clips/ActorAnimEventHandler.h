// Sits beside the animator of a model and carries out the events of its clips that are meant for its creature.
#pragma once

#include "client/actor/animation/IClipEvents.h"
#include "client/entity/clips/ActorAnimEvents.h"
#include "client/entity/creature/CreaturePtr.h"

namespace client {

class ActorAnimEventHandler : public Component, public IClipEvents {
public:
    int entityType() const { return m_EntityType; }
    // -1: another creature's from now on, whoever that is. What the last one's clips have hidden is shown again.
    void SetEntityType(int entityType) override;

    void OnActorAnimEvent(ActorAnimEventScriptableObjectBase* event);

    BOOST_DESCRIBE_CLASS(ActorAnimEventHandler, (Component), (OnActorAnimEvent), (), ())

private:
    Creature* FindCreature();

    int m_EntityType = -1;
    std::shared_ptr<CreaturePtr> m_Creature = CreaturePtr::emptyptr();
};

}  // namespace client
