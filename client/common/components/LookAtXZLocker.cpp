#include "client/common/components/LookAtXZLocker.h"

#include "client/frame/GameFrame.h"
#include "client/frame/contracts/MapCameraLocator.h"

namespace client {
namespace {

Quat HeadingOf(const Camera& camera, float offset) {
    return Quat::Euler(0, camera.transform().eulerAngles().y + offset, 0);
}

}  // namespace

void CameraLookAtXZLocker::LateUpdate() {
    if (!MapCameraLocator::hasMapCamera() || (m_LockOnceOnEnable && m_HasLockOnce)) return;
    m_HasLockOnce = true;
    Camera* camera = nullptr;
    if (!MapCameraLocator::TryGetLookAtXZCamera(camera)) return;
    Quat heading = HeadingOf(*camera, AngleOffset);
    Transform* parent = transform().parent();
    if (m_RotationReferenceMode == RotationReferenceMode::Parent && parent) heading = heading * parent->rotation();
    transform().SetRotation(heading);
}

void UIActorCameraLookAtXZLocker::OnEnable() {
    mCamera = nullptr;
    m_HasCameraSet = false;
    m_EnableLookAtLocker = true;
}

Camera* UIActorCameraLookAtXZLocker::FindCamera() const {
    if (CameraRef* reference = m_preferCameraRef ? sceneObject().GetComponentInParent<CameraRef>() : nullptr)
        return reference->m_refCamera.get();
    return GameFrame::UISceneCamera();
}

void UIActorCameraLookAtXZLocker::LateUpdate() {
    if (!std::exchange(m_HasCameraSet, true)) {
        mCamera = FindCamera();
        if (!mCamera || (mCamera->GetComponent<DisableLookAtXZLocker>() && !m_ForceLookAtLocher))
            m_EnableLookAtLocker = false;
    }
    if (m_EnableLookAtLocker && mCamera) transform().SetRotation(HeadingOf(*mCamera, AngleOffset));
}

}  // namespace client
