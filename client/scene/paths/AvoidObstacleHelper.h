// Finds the target of a creature that is steered by the joystick: straight ahead, or along the wall if the way is
// blocked.
//
//     AvoidObstacleHelper helper(creature.transform());
//     Vec3 goal; float distance;
//     if (helper.AvoidObstacleOnDirection(stick, goal, distance) != AvoidResult::eStop) WalkTo(goal);
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"
#include "engine/navigation/Navigation.h"

namespace client {

enum class AvoidResult { eOK = 0, eRedirect = 1, eStop = 2 };
BOOST_DESCRIBE_ENUM(AvoidResult, eOK, eRedirect, eStop)

class AvoidObstacleHelper {
public:
    explicit AvoidObstacleHelper(Transform& owner) : transform(&owner) {}

    // Finds the point to walk to. `direction` is horizontal. If the result is eStop, `point` and `distance` are 0.
    AvoidResult AvoidObstacleOnDirection(const Vec3& direction, Vec3& point, float& distance) const;

private:
    // a walk counts as blocked if an obstacle is this near to its start
    static constexpr float sValidDistance2Edge = 0.5f;
    static constexpr float sMinDistance2Edge = 0.05f;      // distance kept from a wall
    static constexpr float redirectNormalDistance = 1.5f;  // distance kept while sliding along a wall
    static constexpr float probeLength = 65535;

    // Stores in `hit` the point at which a straight walk ends. Returns false if the way is blocked immediately.
    static bool Walk(const Vec3& from, const Vec3& to, NavHit& hit);

    Ref<Transform> transform;
};

}  // namespace client
