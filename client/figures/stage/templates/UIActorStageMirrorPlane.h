// Mirrors on the stages of character previews. UIActorStageMirrorPlane finds the camera whose view a mirror reflects.
//
//     "UIActorStageMirrorPlane": {"m_TargetMirror": "Pond",
//                                 "m_NameTag": "^night",
//                                 "m_CameraDetectMode": "UIActorSceneRuntimeBackgroundCamera"}
#pragma once

#include "client/render/water/R4OGlassPlane.h"
#include "engine/text/Regex.h"

namespace client {

class UIActorScene;

class MirrorReflection : public R4OGlassPlane {
public:
    Ref<Camera> m_TargetCamera;  // the camera whose view the mirror reflects; null: no reflection
    float m_ClipPlaneOffset = 0.07f;

    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(MirrorReflection, (R4OGlassPlane), (m_TargetCamera, m_ClipPlaneOffset), (), ())

private:
    const Camera* Eye() const override;
};

// Gives a camera a name, by which mirrors can find it.
class UIActorSceneRuntimeBackgroundSetting : public Component {
public:
    Camera* targetCamera() const { return m_TargetCamera.get(); }
    const std::string& nameTag() const { return m_NameTag; }

    Ref<Camera> m_TargetCamera;
    std::string m_NameTag;

    BOOST_DESCRIBE_CLASS(UIActorSceneRuntimeBackgroundSetting, (Component), (m_TargetCamera, m_NameTag), (), ())
};

class UIActorStageMirrorPlane : public Component {
public:
    enum class CameraDetectMode {
        UIActorSceneCamera = 0,
        // the camera of the first UIActorSceneRuntimeBackgroundSetting whose name matches m_NameTag
        UIActorSceneRuntimeBackgroundCamera = 1,
        MirrorScriptTargetCamera = 2  // the camera that is already set in m_TargetMirror
    };
    BOOST_DESCRIBE_NESTED_ENUM(CameraDetectMode, UIActorSceneCamera, UIActorSceneRuntimeBackgroundCamera,
                               MirrorScriptTargetCamera)

    Ref<MirrorReflection> m_TargetMirror;
    CameraDetectMode m_CameraDetectMode = CameraDetectMode::UIActorSceneCamera;
    std::string m_NameTag;  // regular expression for the name tag of the background camera; empty: any camera

    void DetectCamera(const UIActorScene& actorScene);
    void BindToUIActorSceneCamera();
    bool IsShowNameTag() const { return m_CameraDetectMode == CameraDetectMode::UIActorSceneRuntimeBackgroundCamera; }

    void Start() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(UIActorStageMirrorPlane, (Component),
                         (m_TargetMirror, m_CameraDetectMode, m_NameTag, BindToUIActorSceneCamera), (), ())

private:
    std::optional<Regex> m_NameTagRegex;
};

}  // namespace client
