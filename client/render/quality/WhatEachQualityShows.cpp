#include "client/render/quality/WhatEachQualityShows.h"

namespace client {

Strong<R4OQualitySettingsAsset> QualityTiers() {
    Strong<R4OQualitySettingsAsset> asset = MakeAsset<R4OQualitySettingsAsset>();
    asset->SetName("global");
    const char* names[] = {"Lowest", "Middle", "High", "Highest"};
    for (int i = 0; i < 4; ++i) {
        const float share = float(i) / 3;
        R4OQualitySettings tier;
        tier.name = names[i];
        const bool isLowest = i == 0;
        tier.cameraLayerDistanceScale = isLowest ? 0.15f : Lerp(0.25f, 1, share);
        tier.defaultCullDistance = 60;
        tier.closeCullestDistance = 10;
        tier.closeCullDistance = isLowest ? 70 : 100;  // trees: the ground shows their shade, up to the fog
        tier.middleCullDistance = 20;
        tier.farCullDistance = tier.farestCullDistance = 30;
        tier.reflectiveDistance = tier.reflectiveFarDistance_0 = tier.reflectiveFarDistance_1 = 20;
        tier.m_FarClipPlanePercent = Lerp(0.5f, 1, share);
        tier.m_FarClipPlaneMin = 80;
        tier.fogDistanceRate = Lerp(0.75f, 1, share);  // hides what is left out
        tier.cullGroupDistanceScale = Lerp(0.4f, 1, share);
        tier.vegetationCullGroupDistanceScale = isLowest ? 0.25f : tier.cullGroupDistanceScale;
        tier.vegetationLodSparse1 = isLowest ? 2 : i < 2 ? 3 : 0;
        tier.vegetationLodSparse2 = tier.vegetationLodSparse3 = i < 3 ? 2 : 0;
        tier.m_EnablePostEffect = tier.m_EnableColorGrading = i >= 2;
        tier.m_EnableWiggle = tier.enableGloss = tier.enableWeather = tier.enableWeatherScreen = i >= 1;
        tier.m_EnableProjectiveShadowMap = i >= 1;
        tier.glassPlaneReflectionMode = i >= 2 ? PlaneReflectionMode::Texture : PlaneReflectionMode::Off;
        tier.m_PostEffectIndex = tier.m_EffectLOD = i;
        asset->settings.push_back(std::move(tier));
    }
    asset->temperatureSettings = {{.name = "Cool"},
                                  {.name = "Hot",
                                   .enablePostEffect = false,
                                   .enableWiggle = false,
                                   .farClipPlanePercent = 0.6f,
                                   .enableProjectiveShadowMap = false}};
    return asset;
}

std::string_view SkinBonesOfEachLevel() {
    return R"({"qualitySettingsDefaultData": [{"skinWeights": 1}, {"skinWeights": 2}, {"skinWeights": 4}, {"skinWeights": 4}]})";
}

}  // namespace client
