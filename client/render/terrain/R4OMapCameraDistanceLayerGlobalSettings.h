// Tells the main camera how far it sees each layer: as the map that came last wants it, within the limits of the
// quality tier. Without a map its own defaults apply.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/render/Camera.h"

namespace client {

class R4OMapCameraDistanceLayerSettings;

class R4OMapCameraDistanceLayerGlobalSettings
    : public SharedSingletonBehaviour<R4OMapCameraDistanceLayerGlobalSettings> {
public:
    std::array<float, 32> defaultLayerDistance{};  // 0: as far as the camera sees at all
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
    void ApplyDefaultSettings(Camera& camera, const R4OQualitySettings& qualitySettings);
    // On the virtual cameras, if there are any: they decide what the real one does.
    static void ApplyFarClipPlane(Camera& camera, float farClipPlane);

    std::vector<Ref<R4OMapCameraDistanceLayerSettings>> m_Settings;  // the last one applies
};

}  // namespace client
