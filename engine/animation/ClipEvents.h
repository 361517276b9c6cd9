// The calls that a clip makes on its way.
//
//     for (const AnimationEvent& event : EventsBetween(walk, last, now)) SendEvent(*this, event);
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/core/SceneObject.h"

namespace engine {

// Times are in lengths of the clip and run on past 1. Each event comes once, also when a long frame jumps over several
// rounds; one at the very start comes when `from` is 0. Copies: who is called may change the clip.
std::vector<AnimationEvent> EventsBetween(const AnimationClip& clip, double from, double to);

// To every component of the object that has the function; `goesOn` is asked before each.
void SendEvent(
    SceneObject& object, const AnimationEvent& event, const std::function<bool()>& goesOn = [] { return true; });

}  // namespace engine
