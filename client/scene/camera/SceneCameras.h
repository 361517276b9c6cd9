// Small components around the cameras of a scene: who takes over from whom, what lies behind, whose fog holds.
#pragma once

#include "client/Common.h"
#include "engine/core/Claimed.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderSettings.h"

namespace client {

// Takes over from the main camera while asked to.
class CameraSwitcher : public Component {
public:
    Ref<Camera> LastMainCamera;
    void DisableMainCamera();
    void EnableMainCamera();
    void Awake() override;
    BOOST_DESCRIBE_CLASS(CameraSwitcher, (Component), (LastMainCamera, DisableMainCamera, EnableMainCamera), (), ())

private:
    // Of several the latest shows; the main camera itself once they are all done.
    static void Show(const Ref<Camera>& camera);
    static inline Ref<Camera> shown_;
    static inline Claimed<Ref<Camera>> leading_{{}, &CameraSwitcher::Show};
    Claim<Ref<Camera>> lead_;
};

// Draws what lies farther than the main camera sees.
class SceneBackgroundCamera : public Component {
public:
    Ref<Camera> target, source;
    float nearClipPlane = 50;
    void Awake() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(SceneBackgroundCamera, (Component), (target, source, nearClipPlane), (), ())

private:
    bool sourceCameraEnabled = false;
};

// The fog while this is on.
class RuntimeRenderSettings : public Component {
public:
    bool enableFog = false;
    float fogDensity = 0;
    Color fogColor = Color::white;
    float fogStartDistance = 30, fogEndDistance = 60;
    FogMode fogMode = FogMode::Linear;

    void SaveCurrentScene();
    void ApplyFogSettings();
    void OnEnable() override { ApplyFogSettings(); }
    void Start() override { ApplyFogSettings(); }
    void OnDisable() override { fog_.End(); }
    BOOST_DESCRIBE_CLASS(RuntimeRenderSettings, (Component),
                         (enableFog, fogDensity, fogColor, fogStartDistance, fogEndDistance, fogMode, SaveCurrentScene,
                          ApplyFogSettings),
                         (), ())

private:
    FogClaim fog_;
};

// A scene's own camera (m_IsCreateSceneCamera off) rests while a second one is on. Of several the first one counts.
class CreateOrSelectSceneCamera : public Component {
public:
    bool m_IsCreateSceneCamera = true;
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { rests_.End(); }
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(CreateOrSelectSceneCamera, (Component), (m_IsCreateSceneCamera), (), ())

private:
    static Camera* SelectSceneCamera();
    Claim<bool> rests_;
    static inline std::vector<Ref<Camera>> s_SelectSceneCameras;  // that of the next map comes before the last one goes
};

class SESceneCameraRecorder : public Component {
public:
    void Awake() override;
    BOOST_DESCRIBE_CLASS(SESceneCameraRecorder, (Component), (), (), ())
};

}  // namespace client
