// Who waits until a body has played an animation.
//
//     wait_.Begin(actor.CurrentAnimationID());          // right after asking for it
//     if (wait_.GoesOn(actor.CurrentAnimationID(), actor.actorAnimator())) return ActionStatus::Running;
//
// It is over, too, when something else plays: he may have walked on. A hidden body rests; so that nobody waits until the
// player turns round, an animation that he can't see ends after a while.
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
