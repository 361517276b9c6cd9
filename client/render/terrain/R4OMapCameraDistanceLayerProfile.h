// Up to which distance the objects of a map are drawn, by render layer.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

class R4OMapCameraDistanceLayerProfile : public Asset {
public:
    std::string settingName;
    float m_DefaultCullDistance = 1000, m_ClosestCullDistance = 50, m_CloseCullDistance = 100,
          m_MiddleCullDistance = 200, m_FarCullDistance = 300, m_FarestCullDistance = 400;
    float m_ReflectiveFarDistance_0 = 40, m_ReflectiveFarDistance_1 = 80, m_ReflectiveDistance = 100;
    float farClipPlane = 1000;
    // The distance up to which objects are drawn, by render layer. This and the sizes below are only used by the tools
    // that assign objects to layers.
    std::array<float, 32> defaultLayerDistance{};
    // The maximum size of the objects that go on each layer.
    float m_ClosestSize = 2, m_CloseSize = 4, m_MidSize = 8, m_FarSize = 12, m_FarestSize = 16;

    BOOST_DESCRIBE_CLASS(R4OMapCameraDistanceLayerProfile, (Asset),
                         (settingName, defaultLayerDistance, m_DefaultCullDistance, m_ClosestCullDistance,
                          m_CloseCullDistance, m_MiddleCullDistance, m_FarCullDistance, m_FarestCullDistance,
                          m_ReflectiveFarDistance_0, m_ReflectiveFarDistance_1, m_ReflectiveDistance, farClipPlane,
                          m_ClosestSize, m_CloseSize, m_MidSize, m_FarSize, m_FarestSize),
                         (), ())
};

}  // namespace client
