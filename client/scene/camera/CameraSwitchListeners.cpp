#include "client/scene/camera/CameraSwitchListeners.h"

#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/camera/CineMapCamera.h"

namespace client {

void SwitchCinemachinePOVProcessor::OnSwitchVirtualCameraAction(VirtualCamera* activeCamera, VirtualCamera*) {
    OrbitAim* aim = activeCamera ? activeCamera->GetComponent<OrbitAim>() : nullptr;
    if (aim && CineMapCamera::Instance()) CineMapCamera::Instance()->SetPov(aim);
}

void CaculateAwakeEffectNodeDistanceProcessor::OnSwitchVirtualCameraAction(VirtualCamera* activeCamera,
                                                                           VirtualCamera*) {
    if (activeCamera) CaculateDistanceWithFOV(activeCamera->lens.fieldOfView);
}

void CinemachineSetLockRecenteringState::OnEnable() {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->LockRecentering(m_lockRecentering, lock_);
}

}  // namespace client
