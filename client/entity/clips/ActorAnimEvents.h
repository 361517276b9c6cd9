// What a frame of a clip can set going, as data assets that the clip refers to:
//
//     {"time": 0.4, "function": "OnActorAnimEvent", "asset": "StampShake"}
//
// Each is meant for some kinds of entities only; a new one for the local player.
#pragma once

#include "client/Common.h"
#include "client/net/eEntityType.h"
#include "engine/core/Asset.h"
#include "engine/core/Transform.h"

namespace client {

class Creature;

class ActorAnimEventScriptableObjectBase : public Asset {
public:
    std::vector<int> m_EntityTypeFilter = {TYPE_MAIN_PLAYER};  // none: nobody

    // `creature` may be none; `transform` is the animated model's.
    virtual void Apply(Creature* creature, Transform& transform) {}
    // What it does lasts as long as the state or the cut-scene that plays the clip. Then it is undone, and those of states
    // that still play are renewed.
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

// Several at once; only the group's own filter counts.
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
