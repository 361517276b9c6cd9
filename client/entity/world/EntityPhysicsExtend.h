// Physics queries for moving through a crowd: whether the way ahead is free, which creature stands at a position, and
// how to step out of an overlap. A creature never blocks itself. Distances in metres; directions are unit vectors on
// the ground.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

class EntityPhysicsExtend {
public:
    // Returns whether the creature can move in this direction. If it meets an obstacle within `maxDistance`, still
    // returns true, and sets x and z to the position where the creature has to stop. If it can't move at all, returns
    // false and sets x and z to zero.
    static bool CanPassThroughForward(Creature& self, const Vec3& forward, float maxDistance, float& x, float& z);
    // Like CanPassThroughForward, but only the given target, or the creatures for which the callback returns true, can
    // block the way.
    static bool CanPassThroughForwardButTarget(Creature& self, int64_t targetHandle, const Vec3& forward,
                                               float maxDistance, float& x, float& z);
    static bool CanPassThroughForwardWithCallback(Creature& self, const Vec3& forward, float maxDistance, float& x,
                                                  float& z, const std::function<bool(Creature&)>& stopCallback);
    // Returns the creature at that position, or null.
    static Creature* RayCastPosition(Creature& self, const Vec3& target);
    // Computes an offset of length `dest` away from all creatures that this one touches. Returns false if it touches
    // none.
    static bool GetEscapePos(Creature& self, Vec3& escapePos, float dest);

private:
    static bool CaculateMovePos(const Creature& self, const Vec3& hit, float& x, float& z);
};

}  // namespace client
