// Tasks that play an effect of the effects' table: somewhere, on an object, or on one of its hard points. The tree gets
// the effect's handle.
#pragma once

#include "client/common/PlayableLOD.h"
#include "client/effects/play/EffectObject.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

// Nothing is shown below that quality.
class ActionWithLOD : public Task {
public:
    PlayableLOD lowestLOD = PlayableLOD::Lowest;
    BOOST_DESCRIBE_CLASS(ActionWithLOD, (Task), (lowestLOD), (), ())
};

class PlayEffectBase : public ActionWithLOD {
public:
    TreeValue EffectHandle, EffectID = 1, Position, EffectHPName;
    float DelayRemoveTime = 0;        // seconds that the task lasts, and the effect with it; 0: the effect plays on
    bool RemoveWhenComplete = false;  // with the tree
    int EffectLODLevel = 0;

    void Begin() override;
    TaskStatus Tick() override;
    void TreeEnd() override;

    BOOST_DESCRIBE_CLASS(PlayEffectBase, (ActionWithLOD),
                         (EffectHandle, EffectID, Position, EffectHPName, DelayRemoveTime, RemoveWhenComplete,
                          EffectLODLevel),
                         (), ())

protected:
    EffectObject* Play();  // none when nothing is played
    EffectObjectBase* Running() const;

    float RemoveTimePassed = 0;
};

class PlayEffectOnGameObject : public PlayEffectBase {
public:
    TreeValue InputGameObject;
    void Begin() override;
    BOOST_DESCRIBE_CLASS(PlayEffectOnGameObject, (PlayEffectBase), (InputGameObject), (), ())

protected:
    virtual Transform* FindParent(SceneObject& target) const;  // none: it hangs nowhere
};

class PlayEffectOnHPNode : public PlayEffectOnGameObject {
public:
    BOOST_DESCRIBE_CLASS(PlayEffectOnHPNode, (PlayEffectOnGameObject), (), (), ())

protected:
    Transform* FindParent(SceneObject& target) const override;
};

// Plays nothing; takes care of an effect that the tree has already.
class PlayEffectOnSelfActor : public PlayEffectBase {
public:
    bool FollowParent = false, UnFollowParentWhenComplete = false;
    void Begin() override { RemoveTimePassed = 0; }
    void TreeEnd() override;
    BOOST_DESCRIBE_CLASS(PlayEffectOnSelfActor, (PlayEffectBase), (FollowParent, UnFollowParentWhenComplete), (), ())
};

}  // namespace client
