#include "client/common/components/MoveToward.h"

#include "engine/core/Time.h"

namespace client {

void MoveTransformToward::LateUpdate() {
    if (Time::time() > timeout) return;
    transform().SetPosition(MoveTowards(transform().position(), targetPosition, Time::delta() * positionSpeed));
    transform().SetRotation(RotateTowards(transform().rotation(), targetRotation, Time::delta() * rotationSpeed));
}

void MoveLocalTransformToward::LateUpdate() {
    if (Time::time() > timeout) return;
    transform().SetLocalPosition(
        MoveTowards(transform().localPosition(), targetLocalPosition, Time::delta() * localPositionSpeed));
    transform().SetLocalRotation(
        RotateTowards(transform().localRotation(), targetLocalRotation, Time::delta() * localRotationSpeed));
}

void MoveTransformTowardTransform::SetSourceBone(Transform* bone) {
    m_SourceBone = bone;
    m_HasSourceBone = bone != nullptr;
}

void MoveTransformTowardTransform::LateUpdate() {
    // the bone may have been assigned in the scene instead of by SetSourceBone
    if (!m_HasSourceBone && m_SourceBone) m_HasSourceBone = true;
    if (!m_HasSourceBone) return;
    if (safeMode && !m_SourceBone) {
        m_HasSourceBone = false;
        if (!resetLocalPositionAndRotationWhenSourceLost) return;
        transform().SetLocalPosition(localPositionWhenSourceLost);
        transform().SetLocalRotation(localRotationWhenSourceLost);
        return;
    }
    const Vec3 position = m_SourceBone->position();
    const Quat rotation = m_SourceBone->rotation();
    const float dt = Time::delta();
    transform().SetPosition(positionSpeed < 0
                                ? position
                                : MoveTowards(transform().position(), position + positionOffset, dt * positionSpeed));
    transform().SetRotation(rotationSpeed < 0 ? rotation
                                              : RotateTowards(transform().rotation(), rotation, dt * rotationSpeed));
}

void PositionRotateAboutAxis::Update() {
    if (!lateUpdate) Step();
}

void PositionRotateAboutAxis::LateUpdate() {
    if (lateUpdate) Step();
}

void PositionRotateAboutAxis::Step() {
    const float dt = Time::delta();
    angle = std::exchange(m_isStartAngleSet, false) ? startAngle : angle + dt * speedAround;
    const Vec3 offset = Quat::AngleAxis(angle, axisVector) * radiusVect;
    const float step = dt * speedAround;
    if (useWorldPosition)
        transform().SetPosition(MoveTowards(transform().position(), transform().position() + offset, step));
    else
        transform().SetLocalPosition(MoveTowards(transform().localPosition(), offset, step));
    if (mode == RotateMode::eRotateSelfAndAround) transform().Rotate({0, speedSelf * dt, 0});
}

}  // namespace client
