// Sits beside the animator of a model and carries out the events of its clips that are meant for its creature.
#pragma once

#include "client/actor/animation/IClipEvents.h"
#include "client/entity/clips/ActorAnimEvents.h"
#include "client/entity/creature/CreaturePtr.h"
#include "engine/animation/AnimatorController.h"
#include "engine/animation/ClipEvents.h"

namespace client {

class ActorAnimEventHandler : public Component, public IClipEvents, public ClipEndListener {
public:
    int entityType() const { return m_EntityType; }
    void SetEntityType(int entityType) override { m_EntityType = entityType; }

    void OnActorAnimEvent(ActorAnimEventScriptableObjectBase* event);
    // What a clip did ends with its state, or with the cut-scene that played it, also when that is broken off.
    void LateUpdate() override;
    void OnClipEnd(const AnimationClip& clip) override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(ActorAnimEventHandler, (Component), (OnActorAnimEvent), (), ())

private:
    Creature* FindCreature();
    // What a clip did, and the state that played it then; none: the clip is played by somebody else.
    struct Done {
        Strong<ActorAnimEventScriptableObjectBase> event;
        std::optional<int> layer;
        AnimatorStateInfo state;
    };
    Done Now(ActorAnimEventScriptableObjectBase& event) const;
    bool Lasts(const Done& done) const;
    void UndoWhatIsOver(const std::function<bool(const Done&)>& lasts);

    int m_EntityType = -1;  // not known yet
    std::shared_ptr<CreaturePtr> m_Creature = CreaturePtr::emptyptr();
    std::vector<Done> done_;
};

}  // namespace client
