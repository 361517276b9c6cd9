// Finds the events of a clip that are due, and calls the functions that they name.
//
//     for (const AnimationEvent& event : EventsBetween(walk, last, now)) SendEvent(*this, event);
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/core/SceneObject.h"

namespace engine {

// For components that apply something on a clip's event and undo it when the clip is no longer played. OnClipEnd is
// only called for clips that a cut-scene or `Animator::Mix` plays; for clips of animator states, the component asks the
// animator whether the state is still playing.
class ClipEndListener {
public:
    // Called when a clip is no longer played. `player` is what ClipPlayer returned while the clip's events were sent.
    virtual void OnClipEnd(const void* player) = 0;

protected:
    ~ClipEndListener() = default;
};

// Returns the events between two times, which are in lengths of the clip and go on past 1. Each event is returned once,
// even if a long frame jumps over several loops; an event at the very start is returned if `from` is 0. These are
// copies, since a receiver may change the clip.
std::vector<AnimationEvent> EventsBetween(const AnimationClip& clip, double from, double to);

// Calls the event's function on every component of the object that has it, and stops as soon as `goesOn` returns false.
// `player` identifies who plays the clip. An animator passes itself for the clips of its states; all other callers must
// later call SendClipEnd with their `player`.
void SendEvent(
    SceneObject& object, const AnimationEvent& event, const std::function<bool()>& goesOn = [] { return true; },
    const void* player = nullptr);

// Returns the `player` of the event that is being sent. Two cut-scenes may play clips with the same event on one
// object, and this tells them apart.
const void* ClipPlayer();

// Calls OnClipEnd on every ClipEndListener of the object.
void SendClipEnd(SceneObject& object, const void* player);

}  // namespace engine
