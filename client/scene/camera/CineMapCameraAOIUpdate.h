// Tells the scripts which part of the world the player is looking at: a point ahead of the camera, on the ground. Sits
// on the map camera's root; reports only when the camera has turned far enough.
//
//     Lua.MapHelper.MapCamera_SetDirectionalAOIFunc(function(x, y, z) AskServerAround(x, z) end)
//     Lua.MapHelper.MapCamera_SetDirectionalAOI(0.1, 30, 66, 0.95, true)
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/core/SceneObject.h"

namespace client {

class CineMapCameraAOIUpdate : public Component {
public:
    enum class FloatToIntMode { None = 0, RoundToInt = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(FloatToIntMode, None, RoundToInt)
    // The offset from the player; the other three are always -1.
    using OnAOIChange = Delegate<void(float x, float y, float z, float, float, float)>;

    Ref<Transform> m_ForwardSource;
    float m_OffsetDistance = 30;
    float m_Interval = 0.1f;   // seconds; below 0 it rests
    float m_DotValue = 0.95f;  // cosine of the smallest turn that counts
    float m_AOIRadius = 66;
    FloatToIntMode m_FloatToIntMode = FloatToIntMode::None;
    OnAOIChange onAOIChangeFunc;

    void Setup(float interval, float offsetDistance, float aoiRadius, float dotValue, bool restart);
    // The next report comes whatever the direction.
    void Restart();
    void Update() override;

    BOOST_DESCRIBE_CLASS(CineMapCameraAOIUpdate, (Component),
                         (m_ForwardSource, m_OffsetDistance, m_Interval, m_DotValue, m_AOIRadius, m_FloatToIntMode,
                          Restart),
                         (), ())

private:
    bool m_FirstTime = true;
    float m_TimePassed = 0;
    Vec3 m_Forward = Vec3::forward;  // as last reported
};

}  // namespace client
