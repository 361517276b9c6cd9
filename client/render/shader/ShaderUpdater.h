// The time by which water, wind and clouds move: "_MobileTime" is a twentieth of it, itself, twice and three times it.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/Scene.h"

namespace client {

class ShaderUpdater : public SharedSingletonBehaviour<ShaderUpdater> {
public:
    float m_MaxTime = 3600;  // begins anew before its steps grow coarse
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
