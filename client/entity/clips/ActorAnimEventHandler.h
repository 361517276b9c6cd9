// Component beside a model's animator. It applies those events of the animation clips that are meant for this kind of
// creature.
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
    // Undoes events whose animation state has ended or was interrupted.
    void LateUpdate() override;
    void OnClipEnd(const void* player) override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(ActorAnimEventHandler, (Component), (OnActorAnimEvent), (), ())

private:
    Creature* FindCreature();
    // An applied event with its ClipPlayer, and the state that was playing. `layer` is empty if the clip was played
    // without animator states, such as by a cut-scene.
    struct Done {
        Strong<ActorAnimEventScriptableObjectBase> event;
        const void* player;
        std::optional<int> layer;
        AnimatorStateInfo state;
    };
    Done Now(ActorAnimEventScriptableObjectBase& event) const;
    bool Lasts(const Done& done) const;
    void UndoWhatIsOver(const std::function<bool(const Done&)>& lasts);

    int m_EntityType = -1;  // -1: not known yet
    std::shared_ptr<CreaturePtr> m_Creature = CreaturePtr::emptyptr();
    std::vector<Done> done_;
};

}  // namespace client
