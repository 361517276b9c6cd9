// Steers somebody who is led by a stick: how far straight on, and along the wall where it is blocked.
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

    // `direction` lies on the ground. Zero and no distance where nothing leads on.
    AvoidResult AvoidObstacleOnDirection(const Vec3& direction, Vec3& point, float& distance) const;

private:
    static constexpr float sValidDistance2Edge = 0.5f;     // who gets no farther stands before a wall
    static constexpr float sMinDistance2Edge = 0.05f;      // to keep from it
    static constexpr float redirectNormalDistance = 1.5f;  // and when going along it
    static constexpr float probeLength = 65535;

    // False when blocked at once.
    static bool Walk(const Vec3& from, const Vec3& to, NavHit& hit);

    Ref<Transform> transform;
};

}  // namespace client
