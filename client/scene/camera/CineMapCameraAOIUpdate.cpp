#include "client/scene/camera/CineMapCameraAOIUpdate.h"

#include "client/frame/contracts/LocalPlayer.h"
#include "engine/core/Time.h"

namespace client {

void CineMapCameraAOIUpdate::Setup(float interval, float offsetDistance, float aoiRadius, float dotValue,
                                   bool restart) {
    m_Interval = interval;
    m_OffsetDistance = offsetDistance;
    m_AOIRadius = aoiRadius;
    m_DotValue = dotValue;
    if (interval < 0 || restart) Restart();
}

void CineMapCameraAOIUpdate::Restart() {
    m_FirstTime = true;
    m_TimePassed = 0;
}

void CineMapCameraAOIUpdate::Update() {
    if (m_Interval < 0) return;
    if (!LocalPlayer::transform()) return Restart();
    if (!Time::IsDue(m_TimePassed, m_Interval)) return;

    Vec3 ahead = m_ForwardSource->forward();
    ahead.y = 0;
    ahead = ahead.normalized();
    if (!m_FirstTime && Dot(ahead, m_Forward) > m_DotValue) return;
    m_Forward = ahead;
    m_FirstTime = false;
    Vec3 offset = ahead * m_OffsetDistance;
    if (m_FloatToIntMode == FloatToIntMode::RoundToInt)
        offset = {std::nearbyint(offset.x), std::nearbyint(offset.y), std::nearbyint(offset.z)};
    if (onAOIChangeFunc) onAOIChangeFunc(offset.x, offset.y, offset.z, -1, -1, -1);
}

}  // namespace client
