// How a creature's attachment node follows a bone: exactly; with a height that changes only if the bone has moved far
// enough up or down; with a height that catches up gradually; or with a smoothed position. This isn't a component: its
// owner calls `OnLateUpdate`.
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"
#include "engine/tween/Ease.h"

namespace client {

class TransformWorldPositionSyncData {
public:
    enum class PositionUpdateFunc {
        None = 0,
        SetPosition = 1,
        SetPositionWithThursholdY = 2,
        TweenPositionWithThursholdY = 3,
        SmoothDamp = 4,
        SmoothDampDistance = 5
    };
    BOOST_DESCRIBE_NESTED_ENUM(PositionUpdateFunc, None, SetPosition, SetPositionWithThursholdY,
                               TweenPositionWithThursholdY, SmoothDamp, SmoothDampDistance)

    PositionUpdateFunc m_UpdateFunc = PositionUpdateFunc::None;
    Ref<Transform> m_Source;
    Vec3 m_WorldOffset;           // offset from the bone, along the world's axes; the mode SetPosition ignores it
    bool m_LockRotation = false;  // keep the world rotation at identity
    std::string m_SourceName;
    // In metres. SetPositionWithThursholdY changes the height only if it differs by at least this much;
    // TweenPositionWithThursholdY and SmoothDampDistance divide the distance by it to get their speed or smoothing
    // time.
    float m_Thurshold = 0.5f;
    Ref<Transform> m_Target;
    Ease m_SpeedEase = Ease::Linear;
    // SmoothDamp: the smoothing time in seconds; TweenPositionWithThursholdY and SmoothDampDistance: a factor for their
    // speed or smoothing time
    float m_SpeedScale = 1;
    bool enabled = false;
    bool m_SyncPoseFootHeight = false;

    bool SupportSource() const { return m_SourceName.empty(); }
    bool SupportThurshold() const { return m_UpdateFunc != PositionUpdateFunc::SetPosition; }
    bool SupportEase() const { return m_UpdateFunc == PositionUpdateFunc::TweenPositionWithThursholdY; }

    void SetSource(Transform& sourceNode);
    void ClearSource();
    void OnDestroy() { ClearSource(); }
    void SetPoseFootHeight(float offset);
    void OnLateUpdate();

    BOOST_DESCRIBE_CLASS(TransformWorldPositionSyncData, (),
                         (m_UpdateFunc, m_Source, m_WorldOffset, m_LockRotation, m_SourceName, m_Thurshold, m_Target,
                          m_SpeedEase, m_SpeedScale, m_SyncPoseFootHeight),
                         (), ())

private:
    Vec3 Follow(const Vec3& source, const Vec3& target);
    Vec3 m_CurrentVelocity;
    float addedHeight_ = 0;  // the part of the target's height that is m_WorldOffset
};

}  // namespace client
