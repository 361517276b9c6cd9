// Tasks that play an effect from the effect table: at a position, on an object, or on one of its hard points. The
// effect's handle is stored in the tree.
#pragma once

#include "client/common/PlayableLOD.h"
#include "client/effects/play/EffectObject.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

// A task that is skipped if the graphics quality is below `lowestLOD`.
class ActionWithLOD : public Task {
public:
    PlayableLOD lowestLOD = PlayableLOD::Lowest;
    BOOST_DESCRIBE_CLASS(ActionWithLOD, (Task), (lowestLOD), (), ())
};

class PlayEffectBase : public ActionWithLOD {
public:
    TreeValue EffectHandle, EffectID = 1, Position, EffectHPName;
    // Seconds until the effect is removed and the task ends; 0: the task ends at once and the effect plays on.
    float DelayRemoveTime = 0;
    bool RemoveWhenComplete = false;  // removes the effect when the tree ends
    int EffectLODLevel = -1;          // quality level from 0 (lowest) to 3 (best); -1: the best one

    void Begin() override;
    TaskStatus Tick() override;
    void TreeEnd() override;

    BOOST_DESCRIBE_CLASS(PlayEffectBase, (ActionWithLOD),
                         (EffectHandle, EffectID, Position, EffectHPName, DelayRemoveTime, RemoveWhenComplete,
                          EffectLODLevel),
                         (), ())

protected:
    EffectObject* Play();  // plays the effect; returns null if that isn't possible
    EffectObjectBase* Running() const;

    float RemoveTimePassed = 0;
};

class PlayEffectOnGameObject : public PlayEffectBase {
public:
    TreeValue InputGameObject;
    void Begin() override;
    BOOST_DESCRIBE_CLASS(PlayEffectOnGameObject, (PlayEffectBase), (InputGameObject), (), ())

protected:
    virtual Transform* FindParent(SceneObject& target) const;  // returns the parent for the effect; null: it gets none
};

class PlayEffectOnHPNode : public PlayEffectOnGameObject {
public:
    BOOST_DESCRIBE_CLASS(PlayEffectOnHPNode, (PlayEffectOnGameObject), (), (), ())

protected:
    Transform* FindParent(SceneObject& target) const override;
};

// Plays nothing itself: removes or detaches the effect whose handle is stored in the tree.
class PlayEffectOnSelfActor : public PlayEffectBase {
public:
    bool FollowParent = false, UnFollowParentWhenComplete = false;
    void Begin() override { RemoveTimePassed = 0; }
    void TreeEnd() override;
    BOOST_DESCRIBE_CLASS(PlayEffectOnSelfActor, (PlayEffectBase), (FollowParent, UnFollowParentWhenComplete), (), ())
};

}  // namespace client
