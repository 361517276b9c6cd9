// Nodes that keep their heading in line with a camera's.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"

namespace client {

// A node that names a camera for those below it.
class CameraRef : public Component {
public:
    Ref<Camera> m_refCamera;
    BOOST_DESCRIBE_CLASS(CameraRef, (Component), (m_refCamera), (), ())
};

// With the map's camera.
class CameraLookAtXZLocker : public Component {
public:
    enum class RotationReferenceMode { Self = 0, Parent = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(RotationReferenceMode, Self, Parent)

    float AngleOffset = 0;
    bool m_LockOnceOnEnable = true;  // turns once; else every frame
    RotationReferenceMode m_RotationReferenceMode = RotationReferenceMode::Self;

    void OnEnable() override { m_HasLockOnce = false; }
    void OnDisable() override { m_HasLockOnce = true; }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(CameraLookAtXZLocker, (Component), (AngleOffset, m_LockOnceOnEnable, m_RotationReferenceMode),
                         (), ())

private:
    bool m_HasLockOnce = false;
};

// A camera with this one leaves figures in windows as they are, unless they insist.
MARKER(DisableLookAtXZLocker)

// With the camera that shows a figure in a window.
class UIActorCameraLookAtXZLocker : public Component {
public:
    float AngleOffset = 0;
    bool m_ForceLookAtLocher = false;
    bool m_preferCameraRef = true;  // of a CameraRef above it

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
