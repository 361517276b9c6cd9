// Turning of entities, gradual or at once.
#include "client/common/TransformUtil.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/world/IEntityWorld.h"
#include "engine/math/Numbers.h"

namespace client {

Quat MovableSceneObject::Upright(float heading) const {
    if (sampleHeightFromTile) return Quat::Euler(0, heading, 0);
    const Vec3 now = transform().eulerAngles();
    return Quat::Euler(now.x, heading, now.z);
}

void MovableSceneObject::SetTargetDir_Impl(float angle) {
    SetTargetDir(angle);
    transform().SetRotation(Upright(m_Dir));
}

float MovableSceneObject::TurnTo(float targetAngle) {
    if (!SupportChangeDir) return 0;
    if (m_TurnSpeed <= 0) return SetTargetDir_Impl(targetAngle), 0;
    SetTargetDir(targetAngle);
    return std::abs(targetAngle - transform().eulerAngles().y) / m_TurnSpeed;
}

float MovableSceneObject::TurnTo(float targetAngle, float turnSpeed) {
    if (turnSpeed != TurnSpeed())
        // Don't write an unchanged speed: if a claim has set it for a while, writing it would make it permanent.
        m_TurnSpeed = turnSpeed;
    return TurnTo(targetAngle);
}

void MovableSceneObject::ChangeDir(int dir, bool now) {
    if (!now)
        TurnTo(float(dir));
    else if (SupportChangeDir && SupportChangeDirAnimation)
        SetTargetDir_Impl(float(dir));
}

float MovableSceneObject::HeadingTo(float x, float z, float offset, bool reverse) const {
    Vec3 way = Vec3{x, 0, z} - GetPosition3D();
    if (reverse) way = -way;
    way.y = 0;
    return TransformUtil::Axis2Angle(way.normalized()) + offset;
}

bool MovableSceneObject::FaceToXZNowWithOffset(float x, float z, float offset, bool reverse) {
    if (SupportChangeDir) SetTargetDir_Impl(HeadingTo(x, z, offset, reverse));
    return true;
}

bool MovableSceneObject::FaceToXZWithOffset(float x, float z, float turnSpeed, float offset, bool reverse) {
    if (turnSpeed <= 0) return FaceToXZNowWithOffset(x, z, offset, reverse);
    TurnTo(HeadingTo(x, z, offset, reverse), turnSpeed);
    return true;
}

bool MovableSceneObject::FaceToEntity(int64_t handle, float turnSpeed) {
    Creature* other = nullptr;
    if (!self().entityWorld() || !self().entityWorld()->FindEntity(handle, other)) return false;
    const Vec3 there = other->GetPosition3D();
    return FaceToXZ(there.x, there.z, turnSpeed);
}

void MovableSceneObject::RotateTowardsTargetDir() {
    transform().SetRotation(RotateTowards(transform().rotation(), Upright(m_Dir), m_TurnSpeed * localDeltaTime()));
}

void MovableSceneObject::TurnAndStand() {
    // Ignore differences of less than a degree.
    if (SupportChangeDirAnimation && ToInt(m_Dir) != ToInt(Dir())) RotateTowardsTargetDir();
    if (isOnGround()) DetectGround();
}

}  // namespace client
