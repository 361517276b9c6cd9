// Ends all tweens that change a deactivated object or an object below it, also inside sequences. For pools, whose
// objects aren't destroyed.
#pragma once

namespace engine {

class Transform;

void KillTweensBelow(const Transform& root);

}  // namespace engine
