// Waits until a model has played an animation.
//
//     wait_.Begin(actor.CurrentAnimationID());          // call it right after requesting the animation
//     if (wait_.GoesOn(actor.CurrentAnimationID(), actor.actorAnimator())) return ActionStatus::Running;
//
// The wait also ends if another animation plays, for example because the creature has walked on. The animator of a
// hidden model doesn't run, so waiting for it is limited to a few seconds.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/core/Time.h"

namespace client {

class AnimationWait {
public:
    void Begin(int playing) {
        played_ = playing;
        begun_ = Time::exactTime();
    }
    bool GoesOn(int playing, const Animator* body) const {
        if (playing <= 0 || playing != played_) return false;
        constexpr double longestUnseen = 3;
        return (body && body->activeAndEnabled()) || Time::exactTime() - begun_ < longestUnseen;
    }

private:
    int played_ = 0;
    double begun_ = 0;
};

}  // namespace client
