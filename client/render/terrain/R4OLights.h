// Components that adjust a map's lights: an object that follows the sun, scaled lamps, and post-process volumes chosen
// by the quality tier.
#pragma once

#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/core/Transform.h"

namespace client {

// Marks the sunlight.
MARKER(R4OLight)

// Copies the position and rotation of the sunlight.
class R4OSunLightDirection : public Component {
public:
    Ref<Transform> m_TargetLight;
    void FindLight();
    void Awake() override { FindLight(); }
    void OnEnable() override { FindLight(); }
    void Update() override;
    BOOST_DESCRIBE_CLASS(R4OSunLightDirection, (Component), (m_TargetLight), (), ())
};

// The original values of a light that has been scaled, so that it can be scaled again.
class R4OScaleInfo : public Component {
public:
    float lightRange = 0, intensity = -1;
    BOOST_DESCRIBE_CLASS(R4OScaleInfo, (Component), (lightRange, intensity), (), ())
};
class R4OLightScaler : public Component {
public:
    float scaleFactor = 1, intensityScaleFactor = 1;
    void Scale();
    BOOST_DESCRIBE_CLASS(R4OLightScaler, (Component), (scaleFactor, intensityScaleFactor, Scale), (), ())
};

// One post-process volume for each level; the quality tier selects the level.
class R4OPostProcessVolume : public Component {
public:
    std::vector<Ref<SceneObject>> m_PostProcessVolume;
    void SetQuality(int index);  // activates the volume with this index and deactivates all others
    void Start() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(R4OPostProcessVolume, (Component), (m_PostProcessVolume, SetQuality), (), ())

private:
    void OnQualitySettingsChange(const R4OQualitySettings& settings, R4OQualityGlobalSettings::Mode) {
        SetQuality(settings.postEffectIndex());
    }
    std::optional<int> m_CurrentIndex;
};
MARKER(R4OPostProcessVolumeManager)

}  // namespace client
