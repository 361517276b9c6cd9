// Tasks that turn a creature or play animations.
#pragma once

#include "client/actor/animation/AnimationWait.h"
#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

// Turns the tree's creature to its target direction while it plays a turning animation, which is played twice for a
// large angle.
class LockToTargetDir : public Task {
public:
    int TurnLeftAnim = 0, TurnRightAnim = 0, IdleAnim = 0;
    // angles in degrees above which the animation is played once and twice
    int TurnOnceAnimAngle = 30, TurnTwiceAnimAngle = 120;

    void SetUp() override { _mCreature = sceneObject().GetComponent<Creature>(); }
    void Begin() override;
    TaskStatus Tick() override;

    BOOST_DESCRIBE_CLASS(LockToTargetDir, (Task),
                         (TurnLeftAnim, TurnRightAnim, IdleAnim, TurnOnceAnimAngle, TurnTwiceAnimAngle), (), ())

private:
    bool Run(int animation);  // plays the animation; returns false if it is already playing

    Ref<Creature> _mCreature;
    int mSecondTurnID = 0;
    double mSecondTurnTime = 0;  // time() of the tree at which the animation starts for the second time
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
    Ref<Actor> _mActor;  // the actor that plays the animation; null if there is no animation to play
    AnimationWait wait_;
};

// Plays the animation only during a cut-scene.
class RunStoryAnimator : public RunAnimator {
    void Run(Actor& actor, int animationID, float speed) override {
        actor.RunStoryAnimator(animationID, LeaveToIdle, speed);
    }
    BOOST_DESCRIBE_CLASS(RunStoryAnimator, (RunAnimator), (), (), ())
};

}  // namespace client
