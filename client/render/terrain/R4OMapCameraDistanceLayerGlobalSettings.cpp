// The camera's cull distance for each render layer, scaled by the quality tier.
#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"

#include "client/frame/GameFrame.h"
#include "client/render/R4OSystem.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerSettings.h"
#include "engine/core/Lists.h"
#include "engine/render/rig/CameraRig.h"

namespace client {
namespace {

using Profile = R4OMapCameraDistanceLayerProfile;
constexpr struct {
    int layer;
    float R4OQualitySettings::* atLeast;
    float Profile::* distance;
} layers[] = {
    {R4OGlobals::distanceDefaultLayer, &R4OQualitySettings::defaultCullDistance, &Profile::m_DefaultCullDistance},
    {R4OGlobals::distanceCullClosestLayer, &R4OQualitySettings::closeCullestDistance, &Profile::m_ClosestCullDistance},
    {R4OGlobals::distanceCullCloseLayer, &R4OQualitySettings::closeCullDistance, &Profile::m_CloseCullDistance},
    {R4OGlobals::distanceCullMiddleLayer, &R4OQualitySettings::middleCullDistance, &Profile::m_MiddleCullDistance},
    {R4OGlobals::distanceCullFarLayer, &R4OQualitySettings::farCullDistance, &Profile::m_FarCullDistance},
    {R4OGlobals::distanceCullFarestLayer, &R4OQualitySettings::farestCullDistance, &Profile::m_FarestCullDistance},
    {R4OGlobals::distanceReflectiveLayer_0, &R4OQualitySettings::reflectiveFarDistance_0,
     &Profile::m_ReflectiveFarDistance_0},
    {R4OGlobals::distanceReflectiveLayer_1, &R4OQualitySettings::reflectiveFarDistance_1,
     &Profile::m_ReflectiveFarDistance_1},
    {R4OGlobals::reflectiveLayer, &R4OQualitySettings::reflectiveDistance, &Profile::m_ReflectiveDistance},
};

}  // namespace

void R4OMapCameraDistanceLayerGlobalSettings::Awake() {
    SharedSingletonBehaviour::Awake();
    R4OQualityGlobalSettings::onQualitySettingsChange.Add(
        {this, &R4OMapCameraDistanceLayerGlobalSettings::OnQualitySettingsChange});
    GameFrame::mapCameraChanged.Add({this, &R4OMapCameraDistanceLayerGlobalSettings::OnMapCameraChanged});
}
void R4OMapCameraDistanceLayerGlobalSettings::OnDestroy() {
    GameFrame::mapCameraChanged.Remove({this, &R4OMapCameraDistanceLayerGlobalSettings::OnMapCameraChanged});
    R4OQualityGlobalSettings::onQualitySettingsChange.Remove(
        {this, &R4OMapCameraDistanceLayerGlobalSettings::OnQualitySettingsChange});
    SharedSingletonBehaviour::OnDestroy();
}

// Called when a cut-scene ends, among others: the quality may have changed while it used a camera of its own. Cameras of
// cut-scenes, which have no brain, and of maps without settings keep their far plane.
void R4OMapCameraDistanceLayerGlobalSettings::OnMapCameraChanged(Camera* camera) {
    if (!m_Settings.empty() && camera && camera->sceneObject().GetComponentInParent<CameraBrain>())
        Apply(R4OQualityGlobalSettings::currentSetting());
}

void R4OMapCameraDistanceLayerGlobalSettings::Add(R4OMapCameraDistanceLayerSettings& settings) {
    m_Settings.emplace_back(&settings);
    Apply(R4OQualityGlobalSettings::currentSetting());
}
void R4OMapCameraDistanceLayerGlobalSettings::Remove(R4OMapCameraDistanceLayerSettings& settings) {
    RemoveFirst(m_Settings, Ref(&settings));
    Apply(R4OQualityGlobalSettings::currentSetting());
}

void R4OMapCameraDistanceLayerGlobalSettings::Apply(const R4OQualitySettings& qualitySettings) {
    Camera* camera = R4OSystemLocator::R4OSystemInstance().mainCamera();
    if (!camera) return;
    if (!m_Settings.empty() && !m_Settings.back()) {
        LogError("R4OMapCameraDistanceLayerSettings is missing");
        RemoveDead(m_Settings);
    }
    if (m_Settings.empty()) return ApplyDefaultSettings(*camera, qualitySettings);
    const Profile& profile = m_Settings.back()->cameraDistanceLayerProfile();
    activeSettingName = m_Settings.back()->settingName;
    camera->layerCullDistances = {};
    for (const auto& each : layers)
        camera->layerCullDistances[size_t(each.layer)] =
            std::max(qualitySettings.*each.atLeast, profile.*each.distance * qualitySettings.cameraLayerDistanceScale);
    camera->layerCullSpherical = true;
    ApplyFarClipPlane(*camera, GetFarClipPlane(profile.farClipPlane, qualitySettings));
}

void R4OMapCameraDistanceLayerGlobalSettings::ApplyDefaultSettings(Camera& camera,
                                                                   const R4OQualitySettings& qualitySettings) {
    camera.layerCullSpherical = false;
    camera.layerCullDistances = defaultLayerDistance;
    activeSettingName = "Global";
    ApplyFarClipPlane(camera, GetFarClipPlane(globalFarClipPlane, qualitySettings));
}

float R4OMapCameraDistanceLayerGlobalSettings::GetFarClipPlane(float farClipPlane,
                                                               const R4OQualitySettings& qualitySettings) {
    return std::max(qualitySettings.farClipPlanePercent() * farClipPlane, qualitySettings.farClipPlaneMin());
}

void R4OMapCameraDistanceLayerGlobalSettings::ApplyFarClipPlane(Camera& camera, float farClipPlane) {
    const CameraBrain* brain = camera.sceneObject().GetComponentInParent<CameraBrain>();
    if (!brain || CameraRig::cameras().empty()) {
        camera.farPlane = farClipPlane;
        return;
    }
    // Also changes virtual cameras that are inactive now, for example while a cut-scene uses its own.
    for (VirtualCamera* each : CameraRig::cameras()) each->lens.farPlane = farClipPlane;
    for (VirtualCamera* each : brain->sceneObject().GetComponentsInChildren<VirtualCamera>(true))
        each->lens.farPlane = farClipPlane;
}

}  // namespace client
