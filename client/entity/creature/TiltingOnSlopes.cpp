// Who tilts with the ground on a slope: mounts with their riders do, though not with a steep one; people stand upright.
#include "client/entity/creature/Creature.h"
#include "client/scene/ground/GridMap.h"
#include "engine/core/Time.h"

namespace client::EntitySystem {
namespace {

// A steep slope's direction is drawn back toward the sky.
Vec3 WithinSteepLimit(const Vec3& normal) {
    const float dot = Dot(Vec3::up, normal);
    if (dot >= PlacedEntity::STEEP_DOT) return normal;
    const float slope = std::acos(Clamp(dot, -1.0f, 1.0f)) * kRadToDeg;
    return Lerp(Vec3::up, normal, PlacedEntity::STEEP_DEGREE / slope).normalized();
}

}  // namespace

bool PlacedEntity::SampleHeightFromRaycast() {
    Vec3 normal;
    if (!GridMap::Instance().DetectGroundNormal(GetPosition3D(), normal)) return false;
    const Quat now = transform().rotation();
    if (supportDetectGroundXZRotation()) {
        const Quat wanted = Quat::FromTo(now.up(), WithinSteepLimit(normal)) * now;
        transform().SetRotation(RotateTowards(now, wanted, detectGroundXZRotationSpeed * Time::delta()));
    } else {
        transform().SetRotation(Quat::Euler(0, now.euler().y, 0));
    }
    return true;
}

}  // namespace client::EntitySystem

namespace client {

bool CreatureMounting::supportDetectGroundXZRotation() const {
    return CreatureHUD::supportDetectGroundXZRotation() && IsMounting();
}

}  // namespace client
