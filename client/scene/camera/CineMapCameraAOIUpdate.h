// Reports to the Lua scripts which area the player is looking at: a point on the ground ahead of the camera. Sits on
// the map camera's root, and only reports when the camera has turned far enough.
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
    // Receives the point that the player looks at, relative to the player's position. The last three arguments are
    // always -1.
    using OnAOIChange = Delegate<void(float x, float y, float z, float, float, float)>;

    Ref<Transform> m_ForwardSource;
    float m_OffsetDistance = 30;
    float m_Interval = 0.1f;   // seconds between two checks; negative: disabled
    float m_DotValue = 0.95f;  // cosine of the smallest turn that is reported
    float m_AOIRadius = 66;
    FloatToIntMode m_FloatToIntMode = FloatToIntMode::None;
    OnAOIChange onAOIChangeFunc;

    void Setup(float interval, float offsetDistance, float aoiRadius, float dotValue, bool restart);
    // Makes the next check report the point to the scripts, even if the camera hasn't turned.
    void Restart();
    void Update() override;

    BOOST_DESCRIBE_CLASS(CineMapCameraAOIUpdate, (Component),
                         (m_ForwardSource, m_OffsetDistance, m_Interval, m_DotValue, m_AOIRadius, m_FloatToIntMode,
                          Restart),
                         (), ())

private:
    bool m_FirstTime = true;
    float m_TimePassed = 0;
    Vec3 m_Forward = Vec3::forward;  // the last reported direction
};

}  // namespace client
