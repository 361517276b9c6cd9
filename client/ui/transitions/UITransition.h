// How a window, or a part of it, appears and disappears. A window plays all of its transitions when it opens and when
// it closes.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"

namespace client {

class UITransition : public Component {
public:
    bool CallEntryWhenEnanbled = false;
    virtual float killTime() const { return 0; }  // seconds that the exit takes

    virtual void EntryTransition() {}
    virtual void ExitTransition() {}
    virtual void StopTransition() {}
    // Changes the position and size that the element has at the end of its entry transition: moves it by `by` and
    // enlarges it by `grown`. Called when the element makes room for a phone's cutout.
    virtual void MoveHome(const Vec2& by, const Vec2& grown) {}

    void OnEnable() override {
        if (CallEntryWhenEnanbled) EntryTransition();
    }

    BOOST_DESCRIBE_CLASS(UITransition, (Component),
                         (CallEntryWhenEnanbled, EntryTransition, ExitTransition, StopTransition), (), ())
};

// Plays the entry and the exit with the object's animator, by setting its parameter "nStateID". A negative id plays
// nothing.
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
