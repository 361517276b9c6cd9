// Keeps the heading of nodes aligned with a camera.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"

namespace client {

// Sets the camera for the UIActorCameraLookAtXZLocker components on and below its object.
class CameraRef : public Component {
public:
    Ref<Camera> m_refCamera;
    BOOST_DESCRIBE_CLASS(CameraRef, (Component), (m_refCamera), (), ())
};

// Aligns a node with the map camera.
class CameraLookAtXZLocker : public Component {
public:
    enum class RotationReferenceMode { Self = 0, Parent = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(RotationReferenceMode, Self, Parent)

    float AngleOffset = 0;
    bool m_LockOnceOnEnable = true;  // align only once, when enabled; otherwise in every frame
    RotationReferenceMode m_RotationReferenceMode = RotationReferenceMode::Self;

    void OnEnable() override { m_HasLockOnce = false; }
    void OnDisable() override { m_HasLockOnce = true; }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(CameraLookAtXZLocker, (Component), (AngleOffset, m_LockOnceOnEnable, m_RotationReferenceMode),
                         (), ())

private:
    bool m_HasLockOnce = false;
};

// UIActorCameraLookAtXZLocker ignores cameras with this component, unless its m_ForceLookAtLocher is set.
MARKER(DisableLookAtXZLocker)

// Aligns a node with the camera that shows a character preview in a UI window.
class UIActorCameraLookAtXZLocker : public Component {
public:
    float AngleOffset = 0;
    bool m_ForceLookAtLocher = false;
    bool m_preferCameraRef = true;  // use the camera of a CameraRef above this node, if there is one

    void OnEnable() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(UIActorCameraLookAtXZLocker, (Component),
                         (AngleOffset, m_ForceLookAtLocher, m_preferCameraRef), (), ())

private:
    Camera* FindCamera() const;
    Ref<Camera> mCamera;
    bool m_EnableLookAtLocker = true, m_HasCameraSet = false;
};

}  // namespace client
