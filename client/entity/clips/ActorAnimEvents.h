// Events that animation clips trigger at certain frames. Clips refer to them as assets:
//
//     {"time": 0.4, "function": "OnActorAnimEvent", "asset": "StampShake"}
//
// Each event applies only to some kinds of entities; by default, to the local player.
#pragma once

#include "client/Common.h"
#include "client/net/eEntityType.h"
#include "engine/core/Asset.h"
#include "engine/core/Transform.h"

namespace client {

class Creature;

class ActorAnimEventScriptableObjectBase : public Asset {
public:
    // types of entities to which the event applies; empty: to none
    std::vector<eEntityType> m_EntityTypeFilter = {TYPE_MAIN_PLAYER};

    // `creature` may be null; `transform` belongs to the animated model.
    virtual void Apply(Creature* creature, Transform& transform) {}
    // An event lasts as long as the animation state or cut-scene that triggered it. Then Undo is called, followed by
    // Renew for all events whose clips are still playing.
    virtual void Undo(Creature&) {}
    virtual void Renew(Creature&) {}

    BOOST_DESCRIBE_CLASS(ActorAnimEventScriptableObjectBase, (Asset), (m_EntityTypeFilter), (), ())
};

class ActorAnimEventCreatureVisibleScriptableObject : public ActorAnimEventScriptableObjectBase {
public:
    bool m_IsVisible = true, m_IsShadowVisible = true, m_IsHUDVisible = true;
    void Apply(Creature* creature, Transform&) override {
        if (creature) Renew(*creature);
    }
    void Undo(Creature& creature) override;
    void Renew(Creature& creature) override;
    BOOST_DESCRIBE_CLASS(ActorAnimEventCreatureVisibleScriptableObject, (ActorAnimEventScriptableObjectBase),
                         (m_IsVisible, m_IsShadowVisible, m_IsHUDVisible), (), ())
};

// Several events at once. Only the filter of the group is used.
class ActorAnimEventGroupScriptableObject : public ActorAnimEventScriptableObjectBase {
public:
    std::vector<Strong<ActorAnimEventScriptableObjectBase>> m_ActorAnimEventScriptableObjectBase;
    void Apply(Creature* creature, Transform& transform) override;
    void Undo(Creature& creature) override;
    void Renew(Creature& creature) override;
    BOOST_DESCRIBE_CLASS(ActorAnimEventGroupScriptableObject, (ActorAnimEventScriptableObjectBase),
                         (m_ActorAnimEventScriptableObjectBase), (), ())

private:
    void ForEach(const std::function<void(ActorAnimEventScriptableObjectBase&)>& call);
};

}  // namespace client
