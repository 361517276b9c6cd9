// Ends and holds tweens by the objects that they change, also inside sequences.
#pragma once

namespace engine {

class Transform;

// Ends all tweens that change a deactivated object or an object below it. For pools, whose objects aren't destroyed.
void KillTweensBelow(const Transform& root);

// Finishes the tweens that move, turn or scale an object; those that play backward end at their start. Until they are
// released, these tweens wait, and so do sequences that have yet to change the object. If others rewind or complete a held
// tween, the object only follows when it is released.
void HoldTweens(const Transform& transform);
void ReleaseTweens(const Transform& transform);

}  // namespace engine
