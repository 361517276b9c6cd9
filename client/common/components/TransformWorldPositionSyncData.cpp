#include "client/common/components/TransformWorldPositionSyncData.h"

#include "engine/core/Time.h"

namespace client {

void TransformWorldPositionSyncData::SetSource(Transform& sourceNode) {
    m_Source = &sourceNode;
    m_Target->SetPosition(sourceNode.position());
    enabled = true;
    m_CurrentVelocity = {};
    addedHeight_ = 0;
}

void TransformWorldPositionSyncData::ClearSource() {
    m_Source = nullptr;
    enabled = false;
}

void TransformWorldPositionSyncData::SetPoseFootHeight(float offset) {
    if (!m_SyncPoseFootHeight) return;
    if (m_UpdateFunc == PositionUpdateFunc::None)
        m_Target->SetLocalPosition(m_WorldOffset + Vec3{0, offset, 0});
    else
        m_WorldOffset.y = offset;
}

void TransformWorldPositionSyncData::OnLateUpdate() {
    if (!enabled || m_Target->childCount() == 0) return;
    if (m_UpdateFunc != PositionUpdateFunc::None)
        m_Target->SetPosition(Follow(m_Source->position(), m_Target->position()));
    if (m_LockRotation) m_Target->SetRotation(Quat::identity);
}

Vec3 TransformWorldPositionSyncData::Follow(const Vec3& source, const Vec3& target) {
    const float dt = Time::delta(), infinite = std::numeric_limits<float>::infinity();
    const Vec3 goal = source + m_WorldOffset;
    // the target's height without the offset that the last update has added
    const float y = target.y - std::exchange(addedHeight_, m_WorldOffset.y);
    const float height = std::abs(y - source.y);
    switch (m_UpdateFunc) {
        case PositionUpdateFunc::SetPosition:
            return source;
        case PositionUpdateFunc::SetPositionWithThursholdY:
            return {goal.x, m_WorldOffset.y + (height < m_Thurshold ? y : source.y), goal.z};
        case PositionUpdateFunc::TweenPositionWithThursholdY: {
            float speed = height / std::max(m_Thurshold, 1e-6f);  // avoids a division by 0
            // Beyond 1, some curves fall again, even below 0. The target would then move away from its source.
            if (m_SpeedEase != Ease::Linear) speed = std::max(Evaluate(m_SpeedEase, speed), speed > 1 ? 1 : -infinite);
            // Other curves rise to infinity. While the game is paused, the step would then not be a number.
            speed = std::min(speed, 1e9f);
            return {goal.x, m_WorldOffset.y + MoveTowards(y, source.y, speed * m_SpeedScale * dt), goal.z};
        }
        case PositionUpdateFunc::SmoothDamp:
            return SmoothDamp(target, goal, m_CurrentVelocity, m_SpeedScale, infinite, dt);
        case PositionUpdateFunc::SmoothDampDistance:
            return SmoothDamp(target, goal, m_CurrentVelocity, Distance(target, source) / m_Thurshold * m_SpeedScale,
                              infinite, dt);
        default:
            return target;
    }
}

}  // namespace client
