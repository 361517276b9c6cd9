// When the camera turns behind the hero by itself: while he walks on his own, unless something locks it.
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/camera/CineMapCamera.h"

namespace client {

void CineMapCamera::AutoWalkCamera(bool enable, int model) {
    if (m_lockRecentering || !m_Pov) return;
    if (model != 2) m_Pov->horizontal.recentring.enabled = m_HorizontalRecentering = enable;
    if (model != 1) m_Pov->vertical.recentring.enabled = m_VerticalRecentering = enable;
}

void CineMapCamera::SetPov(OrbitAim* pov) {
    m_Pov = pov;
    if (!pov) return;
    pov->horizontal.recentring.enabled = m_HorizontalRecentering;
    pov->vertical.recentring.enabled = m_VerticalRecentering;
}

void CinemachineSetLockRecenteringState::OnEnable() {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->SetLockRecenteringState(m_lockRecentering);
}
void CinemachineSetLockRecenteringState::OnDisable() {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->SetLockRecenteringState(!m_lockRecentering);
}

}  // namespace client
