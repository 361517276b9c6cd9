// The calls that are stored in a clip.
//
//     for (const AnimationEvent& event : EventsBetween(walk, last, now)) SendEvent(*this, event);
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/core/SceneObject.h"

namespace engine {

// Returns the events between two times, which are in lengths of the clip and go on past 1. Each event is returned once,
// even if a long frame jumps over several loops; an event at the very start is returned if `from` is 0. These are
// copies, since a receiver may change the clip.
std::vector<AnimationEvent> EventsBetween(const AnimationClip& clip, double from, double to);

// Calls the event's function on every component of the object that has it, and stops as soon as `goesOn` returns false.
void SendEvent(
    SceneObject& object, const AnimationEvent& event, const std::function<bool()>& goesOn = [] { return true; });

}  // namespace engine
