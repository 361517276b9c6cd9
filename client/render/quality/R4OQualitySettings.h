// One quality tier of the scenery, and the additional limits that apply to every tier while the device is hot.
//
//     R4OQualitySettings& tier = R4OQualityGlobalSettings::currentSetting();
//     if (tier.enablePostEffect()) ...                      // the tier allows it, and so does the temperature
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

enum class PlaneReflectionMode { Off = 0, Texture = 1, Screen = 2 };
BOOST_DESCRIBE_ENUM(PlaneReflectionMode, Off, Texture, Screen)
enum class EffectResolution { High = 1, Medium = 2, Low = 4, Off = 8 };
BOOST_DESCRIBE_ENUM(EffectResolution, High, Medium, Low, Off)

struct R4OTemperatureSettings {
    std::string name;
    bool enablePostEffect = true, enableColorGrading = true, enableWiggle = true;
    float farClipPlanePercent = 1;
    bool enableProjectiveShadowMap = true;
    bool enableEffectQualityOverride = false;
    int effectQualityOverride = 0;
};
BOOST_DESCRIBE_STRUCT(R4OTemperatureSettings, (),
                      (name, enablePostEffect, enableColorGrading, enableWiggle, farClipPlanePercent,
                       enableProjectiveShadowMap, enableEffectQualityOverride, effectQualityOverride))

struct R4OQualitySettings {
    bool active = false;  // whether this tier is the chosen one
    std::string name;
    int waterReflectLayerMask = 0;

    // How far the camera draws each render layer: the map's distance times the scale, but at least these values.
    float cameraLayerDistanceScale = 1;
    float defaultCullDistance = 1000, closeCullestDistance = 40, closeCullDistance = 40, middleCullDistance = 60,
          farCullDistance = 80, farestCullDistance = 80;
    float reflectiveDistance = 80, reflectiveFarDistance_0 = 40, reflectiveFarDistance_1 = 60;
    float m_FarClipPlaneRate = 1, m_FarClipPlanePercent = 1, m_FarClipPlaneMin = 1000;

    float cullGroupDistanceScale = 1, vegetationCullGroupDistanceScale = 1;
    // Thins out the vegetation, by level of detail: every n-th plant is left out; 0: all are drawn.
    int vegetationLodSparse1 = 0, vegetationLodSparse2 = 0, vegetationLodSparse3 = 0;

    EffectResolution sunRayResolution = EffectResolution::Medium;
    int m_PostEffectIndex = -1;
    bool m_EnablePostEffect = false, m_EnableColorGrading = false, m_EnableWiggle = false;
    bool enableGloss = true, enableWeatherScreen = true, enableWeather = true;
    PlaneReflectionMode glassPlaneReflectionMode = PlaneReflectionMode::Off;
    float fogDistanceRate = 1;
    bool m_EnableProjectiveShadowMap = true;
    int m_LightmapDataIndex = -1, m_EffectLOD = 0, m_EntityEffectQuality = 0;

    bool enablePostEffect() const;
    bool enableColorGrading() const;
    bool enableWiggle() const;
    bool enableProjectiveShadowMap() const;
    float farClipPlanePercent() const;
    float farClipPlaneMin() const { return m_FarClipPlaneMin; }
    int postEffectIndex() const { return m_PostEffectIndex; }
    int effectLOD() const { return m_EffectLOD; }
    static constexpr int maxEffectLOD = 3;
    // sets each `vegetationLodSparse` field that is 1 to 0, since 1 would leave out all plants
    void CheckVegetationLodSparse();
};
BOOST_DESCRIBE_STRUCT(R4OQualitySettings, (),
                      (active, name, waterReflectLayerMask, cameraLayerDistanceScale, defaultCullDistance,
                       closeCullestDistance, closeCullDistance, middleCullDistance, farCullDistance, farestCullDistance,
                       reflectiveDistance, reflectiveFarDistance_0, reflectiveFarDistance_1, m_FarClipPlaneRate,
                       m_FarClipPlanePercent, m_FarClipPlaneMin, cullGroupDistanceScale,
                       vegetationCullGroupDistanceScale, vegetationLodSparse1, vegetationLodSparse2,
                       vegetationLodSparse3, sunRayResolution, m_PostEffectIndex, m_EnablePostEffect,
                       m_EnableColorGrading, m_EnableWiggle, enableGloss, enableWeatherScreen, enableWeather,
                       glassPlaneReflectionMode, fogDistanceRate, m_EnableProjectiveShadowMap, m_LightmapDataIndex,
                       m_EffectLOD, m_EntityEffectQuality))

// The quality tiers of all maps or of one map, lowest first.
class R4OQualitySettingsAsset : public Asset {
public:
    float farClipPlane = 1000;
    std::vector<R4OQualitySettings> settings;
    std::vector<R4OTemperatureSettings> temperatureSettings;

    // For each kind of render texture: whether its width is limited, and to how many pixels.
    bool m_WaterRenderTextureLD = false, m_BloomRenderTextureLD = false, m_SunRayRenderTextureLD = false,
         m_BlurRenderTextureLD = false;
    int m_WaterRenderTextureLDSize = 512, m_BloomRenderTextureLDSize = 512, m_SunRayRenderTextureLDSize = 512,
        m_BlurRenderTextureLDSize = 512;
    // Limits the width to `size`; the height keeps the aspect ratio.
    static void GetRendererTextureSize(int& width, int& height, int size);

    BOOST_DESCRIBE_CLASS(R4OQualitySettingsAsset, (Asset),
                         (farClipPlane, settings, temperatureSettings, m_WaterRenderTextureLD,
                          m_WaterRenderTextureLDSize, m_BloomRenderTextureLD, m_BloomRenderTextureLDSize,
                          m_SunRayRenderTextureLD, m_SunRayRenderTextureLDSize, m_BlurRenderTextureLD,
                          m_BlurRenderTextureLDSize),
                         (), ())
};

}  // namespace client
