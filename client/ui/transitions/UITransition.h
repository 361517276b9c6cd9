// How a window, or a part of it, comes and goes. Windows play all of theirs when they open and close.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"

namespace client {

class UITransition : public Component {
public:
    bool CallEntryWhenEnanbled = false;
    virtual float killTime() const { return 0; }  // seconds that leaving takes

    virtual void EntryTransition() {}
    virtual void ExitTransition() {}
    virtual void StopTransition() {}
    // Its element belongs elsewhere now: a phone's cutout makes it go aside, or narrower.
    virtual void MoveHome(const Vec2& by, const Vec2& grown) {}

    void OnEnable() override {
        if (CallEntryWhenEnanbled) EntryTransition();
    }

    BOOST_DESCRIBE_CLASS(UITransition, (Component),
                         (CallEntryWhenEnanbled, EntryTransition, ExitTransition, StopTransition), (), ())
};

// By states of the object's animator. Below 0: none.
class AnimatorUITransition : public UITransition {
public:
    int EntryAnimationID = 0, ExitAnimationID = 1;

    void EntryTransition() override {
        if (EntryAnimationID >= 0) RunTransition(EntryAnimationID);
    }
    void ExitTransition() override {
        if (ExitAnimationID >= 0) RunTransition(ExitAnimationID);
    }
    void StopTransition() override;
    void RunTransition(int id);

    BOOST_DESCRIBE_CLASS(AnimatorUITransition, (UITransition), (EntryAnimationID, ExitAnimationID, RunTransition), (),
                         ())
};

}  // namespace client
