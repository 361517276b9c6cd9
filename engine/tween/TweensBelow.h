// Finds and ends tweens by the objects that they change, also inside sequences.
#pragma once

#include "engine/tween/Tween.h"

namespace engine {

// Ends all tweens that change a deactivated object or an object below it. For pools, whose objects aren't destroyed.
void KillTweensBelow(const Transform& root);

// Returns the tweens that move, turn or scale an object, and the sequences that will still do so.
std::vector<Tween> TweensThatMove(const Transform& transform);

}  // namespace engine
