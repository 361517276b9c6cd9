#include "client/actor/bones/DynamicBoneCollider.h"

namespace client {

SpringObstacle DynamicBoneCollider::Obstacle() const {
    const Vec3 half = Axis() * std::max(m_Height * 0.5f - m_Radius, 0.0f);
    return {.from = transform().TransformPoint(m_Center - half),
            .to = transform().TransformPoint(m_Center + half),
            .radius = m_Radius * std::abs(transform().lossyScale().x),
            .inside = m_Bound == Bound::Inside};
}

SpringObstacle DynamicBonePlaneCollider::Obstacle() const {
    return {.from = transform().TransformPoint(m_Center),
            .inside = m_Bound == Bound::Inside,
            .normal = transform().TransformDirection(Axis())};
}

}  // namespace client
