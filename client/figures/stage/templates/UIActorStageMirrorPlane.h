// Mirrors on the stages of figures in windows: each shows what its camera sees of the stage, and a plane beside it
// finds out which camera that is.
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
    Ref<Camera> m_TargetCamera;  // none: nothing is mirrored
    float m_ClipPlaneOffset = 0.07f;

    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(MirrorReflection, (R4OGlassPlane), (m_TargetCamera, m_ClipPlaneOffset), (), ())
};

// Names a camera that mirrors may follow.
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
        UIActorSceneRuntimeBackgroundCamera = 1,  // the first whose name fits the tag
        MirrorScriptTargetCamera = 2              // its own
    };
    BOOST_DESCRIBE_NESTED_ENUM(CameraDetectMode, UIActorSceneCamera, UIActorSceneRuntimeBackgroundCamera,
                               MirrorScriptTargetCamera)

    Ref<MirrorReflection> m_TargetMirror;
    CameraDetectMode m_CameraDetectMode = CameraDetectMode::UIActorSceneCamera;
    std::string m_NameTag;  // a pattern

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
