// Sets how far the main camera draws each render layer: by the settings of the latest map, within the limits of the
// quality tier. If no map has settings, the defaults here apply.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/render/Camera.h"

namespace client {

class R4OMapCameraDistanceLayerSettings;

class R4OMapCameraDistanceLayerGlobalSettings
    : public SharedSingletonBehaviour<R4OMapCameraDistanceLayerGlobalSettings> {
public:
    std::array<float, 32> defaultLayerDistance{};  // metres, by layer; 0: up to the far plane
    float globalFarClipPlane = 300;
    static inline std::string activeSettingName;

    static R4OMapCameraDistanceLayerGlobalSettings* singleton() { return Instance(); }
    void Add(R4OMapCameraDistanceLayerSettings& settings);
    void Remove(R4OMapCameraDistanceLayerSettings& settings);
    void Apply(const R4OQualitySettings& qualitySettings);
    static float GetFarClipPlane(float farClipPlane, const R4OQualitySettings& qualitySettings);

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(R4OMapCameraDistanceLayerGlobalSettings, (Component),
                         (defaultLayerDistance, globalFarClipPlane), (), ())

private:
    void OnQualitySettingsChange(const R4OQualitySettings& settings, R4OQualityGlobalSettings::Mode) {
        Apply(settings);
    }
    void OnMapCameraChanged(Camera* camera);
    void ApplyDefaultSettings(Camera& camera, const R4OQualitySettings& qualitySettings);
    // Sets the far plane of the camera or, if virtual cameras control it, that of all virtual cameras.
    static void ApplyFarClipPlane(Camera& camera, float farClipPlane);

    std::vector<Ref<R4OMapCameraDistanceLayerSettings>> m_Settings;  // the last one applies
};

}  // namespace client
