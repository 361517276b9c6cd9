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

// Whether the camera may turn behind the hero by itself, as long as this component is on.
void CinemachineSetLockRecenteringState::OnEnable() {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->SetLockRecenteringState(m_lockRecentering);
}
void CinemachineSetLockRecenteringState::OnDisable() {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->SetLockRecenteringState(!m_lockRecentering);
}

}  // namespace client
