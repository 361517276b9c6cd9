/*
 * Advances a scaled clock every frame and publishes it to all shaders as a global vector.
 */
#include "client/render/shader/ShaderUpdater.h"

#include "engine/core/Time.h"
#include "engine/render/Shader.h"

namespace client {

void ShaderUpdater::Awake() {
    SharedSingletonBehaviour::Awake();
    Scenes::loaded.Add({this, &ShaderUpdater::OnSceneLoaded});
}
void ShaderUpdater::OnDestroy() {
    Scenes::loaded.Remove({this, &ShaderUpdater::OnSceneLoaded});
    SharedSingletonBehaviour::OnDestroy();
}

void ShaderUpdater::OnSceneLoaded(Scene&, LoadMode mode) {
    // Scenes loaded in addition leave the clock running, so that animations already on screen
    // don't jump.
    if (mode == LoadMode::Replacing) Reset();
}

void ShaderUpdater::Update() {
    static const int mobileTime = PropertyId("_MobileTime");
    m_MobileTime += Time::delta() * m_LocalTimeScale;
    // Restarts at exactly 0 and drops the excess: with a maximum of 3600, 3600.02 becomes 0, not
    // 0.02.
    if (m_MobileTime > m_MaxTime) m_MobileTime = 0;
    const float t = m_MobileTime;
    Shader::globals().SetVector(mobileTime, {t * 0.05f, t, t * 2, t * 3});
}

}  // namespace client
