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

    void OnEnable() override {
        if (CallEntryWhenEnanbled) EntryTransition();
    }

    BOOST_DESCRIBE_CLASS(UITransition, (Component),
                         (CallEntryWhenEnanbled, EntryTransition, ExitTransition, StopTransition), (), ())
};

// By two states of the object's animator.
class AnimatorUITransition : public UITransition {
public:
    int EntryAnimationID = 0, ExitAnimationID = 1;

    void EntryTransition() override { Play(EntryAnimationID); }
    void ExitTransition() override { Play(ExitAnimationID); }
    void StopTransition() override {
        if (Animator* animator = GetComponent<Animator>()) animator->SetEnabled(false);
    }

    BOOST_DESCRIBE_CLASS(AnimatorUITransition, (UITransition), (EntryAnimationID, ExitAnimationID), (), ())

private:
    void Play(int state) {
        Animator* animator = GetComponent<Animator>();
        if (!animator) return;
        animator->SetEnabled(true);
        animator->SetInteger("nStateID", state);
    }
};

}  // namespace client
