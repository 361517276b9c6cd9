// What adjusts a map's lights: an object that goes with the sun, lamps that reach further, volumes for the picture by
// the quality tier.
#pragma once

#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/core/Transform.h"

namespace client {

// Marks the sun.
MARKER(R4OLight)

// Stands where the sun stands.
class R4OSunLightDirection : public Component {
public:
    Ref<Transform> m_TargetLight;
    void FindLight();
    void Awake() override { FindLight(); }
    void OnEnable() override { FindLight(); }
    void Update() override;
    BOOST_DESCRIBE_CLASS(R4OSunLightDirection, (Component), (m_TargetLight), (), ())
};

// What a light was before it was scaled: scaling again begins from there.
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

// One volume for each level of picture effects; the tier chooses.
class R4OPostProcessVolume : public Component {
public:
    std::vector<Ref<SceneObject>> m_PostProcessVolume;
    void SetQuality(int index);  // one that isn't there: none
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
