// Ends all that moves an object that is switched off, or something below it, inside sequences, too: for pools, whose
// objects live on.
#pragma once

namespace engine {

class Transform;

void KillTweensBelow(const Transform& root);

}  // namespace engine
