// Tasks that move a body: turning with the right steps, and animations.
#pragma once

#include "client/actor/animation/AnimationWait.h"
#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

// The tree's creature turns to where it shall face, and steps while it does; on a long way it steps twice.
class LockToTargetDir : public Task {
public:
    int TurnLeftAnim = 0, TurnRightAnim = 0, IdleAnim = 0;
    int TurnOnceAnimAngle = 30, TurnTwiceAnimAngle = 120;  // degrees

    void SetUp() override { _mCreature = sceneObject().GetComponent<Creature>(); }
    void Begin() override;
    TaskStatus Tick() override;

    BOOST_DESCRIBE_CLASS(LockToTargetDir, (Task),
                         (TurnLeftAnim, TurnRightAnim, IdleAnim, TurnOnceAnimAngle, TurnTwiceAnimAngle), (), ())

private:
    bool Run(int animation);  // unless it runs

    Ref<Creature> _mCreature;
    int mSecondTurnID = 0;
    double mSecondTurnTime = 0;  // of the tree
};

class RunAnimator : public Task {
public:
    TreeValue AnimationID, AnimationSpeed = 1.0f, InputGameObject;
    bool WaitAnimationUtilEnd = false, LeaveToIdle = false, isForceUpdateAnimator = false;

    void Begin() override;
    TaskStatus Tick() override;

    BOOST_DESCRIBE_CLASS(RunAnimator, (Task),
                         (AnimationID, AnimationSpeed, InputGameObject, WaitAnimationUtilEnd, LeaveToIdle,
                          isForceUpdateAnimator),
                         (), ())

protected:
    virtual void Run(Actor& actor, int animationID, float speed) { actor.RunAnimator(animationID, LeaveToIdle, speed); }

private:
    Ref<Actor> _mActor;  // none: there is nothing to run
    AnimationWait wait_;
};

// Only while a story plays.
class RunStoryAnimator : public RunAnimator {
    void Run(Actor& actor, int animationID, float speed) override {
        actor.RunStoryAnimator(animationID, LeaveToIdle, speed);
    }
    BOOST_DESCRIBE_CLASS(RunStoryAnimator, (RunAnimator), (), (), ())
};

}  // namespace client
