#include "client/render/terrain/R4OMapCameraDistanceLayerSettings.h"

#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"
#include "engine/core/Scene.h"

namespace client {

R4OMapCameraDistanceLayerProfile& R4OMapCameraDistanceLayerSettings::cameraDistanceLayerProfile() {
    if (!m_CameraDistanceLayerProfile) {
        LogInfo("Create local R4OMapCameraDistanceLayerProfile in runtime");
        m_CameraDistanceLayerProfile = MakeAsset<R4OMapCameraDistanceLayerProfile>();
    }
    return *m_CameraDistanceLayerProfile;
}

void R4OMapCameraDistanceLayerSettings::Start() {
    if (settingName.empty()) settingName = Scenes::active().name();
    if (auto* global = R4OMapCameraDistanceLayerGlobalSettings::singleton()) global->Add(*this);
}
void R4OMapCameraDistanceLayerSettings::OnDestroy() {
    if (auto* global = R4OMapCameraDistanceLayerGlobalSettings::singleton()) global->Remove(*this);
}

}  // namespace client
