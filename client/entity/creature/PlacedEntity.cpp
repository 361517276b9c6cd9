#include "client/entity/creature/PlacedEntity.h"

#include "client/entity/modules/ColliderModule.h"
#include "client/entity/world/EntityDefines.h"
#include "client/frame/config/OptionInterface.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/GridMap.h"
#include "engine/core/Time.h"

namespace client::EntitySystem {

bool PlacedEntity::DetectGround() {
    return isOnGround() && (sampleHeightFromTile ? SampleHeightFromTile() : SampleHeightFromRaycast());
}

void PlacedEntity::SetHeight(float y) {
    const Vec3 here = GetPosition3D();
    if (here.y != y) transform().SetPosition({here.x, y, here.z});
}

bool PlacedEntity::SampleHeightFromTile() {
    const Vec3 here = GetPosition3D();
    float y = here.y;
    const bool found = GridMap::Instance().DetectGround(here.x, here.z, y);
    if (found) m_TargetHeight = y;
    if (m_DetectGroundHeightSpeed)
        SetHeight(MoveTowards(y, m_TargetHeight, detectGroundHeightSpeed));
    else if (found)
        SetHeight(y);
    return found;
}

// Limits a steep normal to the greatest allowed tilt.
static Vec3 WithinSteepLimit(const Vec3& normal) {
    const float dot = Dot(Vec3::up, normal);
    if (dot >= PlacedEntity::STEEP_DOT) return normal;
    const float slope = std::acos(Clamp(dot, -1.0f, 1.0f)) * kRadToDeg;
    return Lerp(Vec3::up, normal, PlacedEntity::STEEP_DEGREE / slope).normalized();
}

bool PlacedEntity::SampleHeightFromRaycast() {
    SampleHeightFromTile();  // sets the height; the code below only sets the rotation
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

bool PlacedEntity::MoveTowardGround() {
    const Vec3 here = GetPosition3D();
    float y = here.y;
    if (!isOnGround() || !GridMap::Instance().DetectGround(here.x, here.z, y)) return false;
    SetHeight(MoveTowards(here.y, y, EntityDefines::SceneObjectMoveTowardMaxDistanceDelta));
    return true;
}

bool PlacedEntity::DetectGround(float x, float z, float& y) {
    y = GetPosition3D().y;
    return !isOnGround() || GridMap::Instance().DetectGround(x, z, y);
}

bool PlacedEntity::CaculateCanMovePositionInRange(float& x, float& z) {
    Vec3 place{x, GetPosition3D().y, z};
    GridMap::Instance().DetectGround(x, z, place.y);
    if (!MapHelper::SampleCanMove(place, OptionInterface::SceneObject_check_canMove_range)) return false;
    x = place.x;
    z = place.z;
    return true;
}

void PlacedEntity::SetPositionInternal(float x, float z) {
    transform().SetPosition({x, 0, z});
    DetectGround();
}

float PlacedEntity::GetNearestPosition(const PlacedEntity& obj, float range, Vec3& pos) const {
    if (range <= 0) range = m_RadiusForSkillCollision + obj.m_RadiusForSkillCollision;
    pos = obj.GetPosition3D();
    const float way = Distance2D(obj) - range;
    if (way <= 0) return -1;
    Vec3 direction = GetPosition3D() - pos;
    direction.y = 0;
    pos += direction.normalized() * way;
    return way;
}

Vec3 PlacedEntity::GetBoundTop() const {
    return GetPosition3D() + Vec3::up * (EntityDefines::characterControllerHeight / 2);
}

float PlacedEntity::collisionRadius() const {
    const ColliderModule* collider = FindModule<ColliderModule>();
    return collider ? collider->collisionRadius() : 1;
}
float PlacedEntity::collisionHeight() const {
    const ColliderModule* collider = FindModule<ColliderModule>();
    return collider ? collider->height() : 1;
}
Vec4 PlacedEntity::boundingSphere() const {
    const Vec3 center = GetPosition3D() + m_HitMassCenter;
    const float radius = FindModule<ColliderModule>() ? std::max(collisionRadius(), collisionHeight()) : 1;
    return {center.x, center.y, center.z, radius};
}

}  // namespace client::EntitySystem
