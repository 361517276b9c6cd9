// The calls that a clip makes on its way.
//
//     for (const AnimationEvent& event : EventsBetween(walk, last, now)) SendEvent(*this, event);
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/core/SceneObject.h"

namespace engine {

// A component that does something for a clip's events and undoes it when nobody plays the clip any more. It is told where
// a cut-scene or `Animator::Mix` has played the clip; of an animator's states it can ask the animator.
class ClipEndListener {
public:
    virtual void OnClipEnd(const AnimationClip& clip) = 0;

protected:
    ~ClipEndListener() = default;
};

// Times are in lengths of the clip and run on past 1. Each event comes once, also when a long frame jumps over several
// rounds; one at the very start comes when `from` is 0. Copies: who is called may change the clip.
std::vector<AnimationEvent> EventsBetween(const AnimationClip& clip, double from, double to);

// To every component of the object that has the function; `goesOn` is asked before each.
void SendEvent(
    SceneObject& object, const AnimationEvent& event, const std::function<bool()>& goesOn = [] { return true; });

// To every `ClipEndListener` of the object.
void SendClipEnd(SceneObject& object, const AnimationClip& clip);

}  // namespace engine
