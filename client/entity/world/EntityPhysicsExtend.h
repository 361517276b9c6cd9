// How a creature gets through others: the way ahead, who stands in a place, and which way leads out of a crowd. Nobody
// is in his own way. Metres; directions are unit vectors on the ground.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

class EntityPhysicsExtend {
public:
    // False when the way is blocked: x and z are then where to stop, or zero when there is no room at all.
    static bool CanPassThroughForward(Creature& self, const Vec3& forward, float maxDistance, float& x, float& z);
    // The same with one creature, or those that the callback names, alone in the way.
    static bool CanPassThroughForwardButTarget(Creature& self, int64_t targetHandle, const Vec3& forward,
                                               float maxDistance, float& x, float& z);
    static bool CanPassThroughForwardWithCallback(Creature& self, const Vec3& forward, float maxDistance, float& x,
                                                  float& z, const std::function<bool(Creature&)>& stopCallback);
    // Who stands there.
    static Creature* RayCastPosition(Creature& self, const Vec3& target);
    // An offset of length `dest` away from all whom it touches; false when it touches nobody.
    static bool GetEscapePos(Creature& self, Vec3& escapePos, float dest);

private:
    static bool CaculateMovePos(const Creature& self, const Vec3& hit, float& x, float& z);
};

}  // namespace client
