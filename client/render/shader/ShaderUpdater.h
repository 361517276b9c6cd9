// Gives shaders the time t by which they animate water, wind and clouds: the global "_MobileTime" is (t / 20, t, 2t,
// 3t).
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/Scene.h"

namespace client {

class ShaderUpdater : public SharedSingletonBehaviour<ShaderUpdater> {
public:
    float m_MaxTime = 3600;  // seconds after which the shaders' time restarts at 0, before it loses precision
    float m_LocalTimeScale = 1;

    void Reset() { m_MobileTime = 0; }
    void Awake() override;
    void OnDestroy() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(ShaderUpdater, (Component), (m_MaxTime, m_LocalTimeScale, Reset), (), ())

private:
    void OnSceneLoaded(Scene& scene, LoadMode mode);
    float m_MobileTime = 0;
};

}  // namespace client
