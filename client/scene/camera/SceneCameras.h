// Small components for the cameras of a scene: replacing the main camera, drawing a distant background, setting the
// fog.
#pragma once

#include "client/Common.h"
#include "engine/core/Claimed.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderSettings.h"

namespace client {

// Replaces the main camera with the one on its object, between DisableMainCamera() and EnableMainCamera().
class CameraSwitcher : public Component {
public:
    Ref<Camera> LastMainCamera;
    void DisableMainCamera();
    void EnableMainCamera();
    void Awake() override;
    BOOST_DESCRIBE_CLASS(CameraSwitcher, (Component), (LastMainCamera, DisableMainCamera, EnableMainCamera), (), ())

private:
    // Shows the latest camera that replaces the main camera; after the last replacement has ended, the main camera
    // itself.
    static void Show(const Ref<Camera>& camera);
    static inline Ref<Camera> shown_;
    static inline Claimed<Ref<Camera>> leading_{{}, &CameraSwitcher::Show};
    Claim<Ref<Camera>> lead_;
};

// Draws the scenery beyond the main camera's far plane.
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

// Sets the fog while it is enabled.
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

// With m_IsCreateSceneCamera off, marks the camera on its object as the scene's camera. With it on, disables the first
// marked camera while this component is enabled.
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
    // The cameras that components with m_IsCreateSceneCamera off have marked. There may be two during a map change, as
    // the next map loads before the previous one is unloaded.
    static inline std::vector<Ref<Camera>> s_SelectSceneCameras;
};

class SESceneCameraRecorder : public Component {
public:
    void Awake() override;
    BOOST_DESCRIBE_CLASS(SESceneCameraRecorder, (Component), (), (), ())
};

}  // namespace client
