#include "client/app/GameRendering.h"

#include "client/entity/settings/EntityQuality.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/render/shader/ShaderManager.h"
#include "client/render/shader/ShaderUpdater.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/render/shadow/ShadowNodeManager.h"
#include "client/render/terrain/R4OCameraEffectZone.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"
#include "client/render/weather/RainDropRTSpace.h"
#include "client/scene/camera/CameraPictureEffects.h"
#include "client/scene/camera/CineMapCamera.h"
#include "engine/render/Quality.h"

namespace client {
namespace {

// From a weak phone to a good desktop.
Strong<R4OQualitySettingsAsset> QualityTiers() {
    Strong<R4OQualitySettingsAsset> asset = MakeAsset<R4OQualitySettingsAsset>();
    asset->SetName("global");
    const char* names[] = {"Lowest", "Middle", "High", "Highest"};
    for (int i = 0; i < 4; ++i) {
        const float share = float(i) / 3;
        R4OQualitySettings tier;
        tier.name = names[i];
        tier.cameraLayerDistanceScale = Lerp(0.25f, 1, share);
        tier.defaultCullDistance = 60;
        tier.closeCullestDistance = tier.closeCullDistance = 10;
        tier.middleCullDistance = 20;
        tier.farCullDistance = tier.farestCullDistance = 30;
        tier.reflectiveDistance = tier.reflectiveFarDistance_0 = tier.reflectiveFarDistance_1 = 20;
        tier.m_FarClipPlanePercent = Lerp(0.5f, 1, share);
        tier.m_FarClipPlaneMin = 80;
        tier.fogDistanceRate = Lerp(0.75f, 1, share);  // hides what is left out
        tier.cullGroupDistanceScale = tier.vegetationCullGroupDistanceScale = Lerp(0.4f, 1, share);
        tier.vegetationLodSparse1 = i < 2 ? 3 : 0;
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

void OnQualityChange(const R4OQualitySettings& tier, R4OQualityGlobalSettings::Mode mode) {
    CineMapCamera::OnQualityChange(tier.enablePostEffect());
    CineMapCameraColorfulEffect::OnQualitySettingsChange(tier.enablePostEffect() && tier.enableWiggle());
    if (mode != R4OQualityGlobalSettings::Mode::TemperatureSettings) return;
    const R4OTemperatureSettings& temperature = R4OQualityGlobalSettings::temperatureSettings();
    EffectQuality::enableEffectQualityOverride = temperature.enableEffectQualityOverride;
    EffectQuality::effectQualityOverride = temperature.effectQualityOverride;
}

void AddQuality(SceneObject& rendering) {
    static const decltype(R4OQualityGlobalSettings::onQualitySettingsChange)::Listener listener(OnQualityChange);
    R4OQualityGlobalSettings::onQualitySettingsChange.AddUnique(listener);
    rendering.AddComponent<R4OMapCameraDistanceLayerGlobalSettings>();
    rendering
        .AddComponent<R4OQualitySettingsBriskBehaviour>(
            [](R4OQualitySettingsBriskBehaviour& quality) { quality.m_GlobalQualityAsset = QualityTiers(); })
        .SetQualitySetting(Quality::level());
    EntityEffectQualityData::currentQualityIndex = [] {
        const auto* quality = R4OQualitySettingsBriskBehaviour::instance();
        return quality ? quality->currentQualityIndex() : 0;
    };
}

// Lies on the ground, two metres wide for a creature of scale 1.
Strong<Mesh> Spot() {
    Strong<Mesh> spot = MakeAsset<Mesh>();
    spot->SetPositions({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}});
    spot->SetUvs(0, {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
    spot->SetTriangles({0, 1, 2, 0, 2, 3});
    return spot;
}

void AddShadows(SceneObject& rendering) {
    SceneObject& shadows = SceneObject::Create("Shadows", &rendering.transform());
    shadows.AddComponent<ShadowNodeManager>([](ShadowNodeManager& nodes) {
        nodes.ProjectorSize = 25;
        nodes.m_HideShadowWhenEntityInVisible = true;
        nodes.m_ShadowNodeMesh = Spot();
        nodes.m_ShadowNodeMaterial = MakeAsset<Material>(ShaderManager::Find("Shadow/Blob"));
    });
    shadows.AddComponent<ShadowMgr>([](ShadowMgr& manager) {
        manager.m_ProjectiveMaterial = MakeAsset<Material>(ShaderManager::Find("Shadow/Receiver"));
        manager.m_CastShadowShader = ShaderManager::Find("Shadow/Caster");
        manager.m_BlurShader = ShaderManager::Find("Shadow/Blur");
        manager.m_EnableShadowBlur = true;
        manager.m_TargetOffset = {};
        manager.farClipPlane = 40;
    });
}

}  // namespace

void PrepareGameRendering() {
    R4OMapSettings::isGameApplicationRunning = true;
    R4OCameraEffectZoneManager::detectCenterFunc = [](Vec3& center) {
        Transform* hero = LocalPlayer::transform();
        if (hero) center = hero->position();
        return hero != nullptr;
    };
}

void CreateGameRendering() {
    SceneObject& rendering = SceneObject::Create("[Runtime]Rendering");
    rendering.KeepAcrossScenes();
    AddQuality(rendering);
    rendering.AddComponent<ShaderUpdater>();
    AddShadows(rendering);
    rendering.AddComponent<RainDropRTSpace>();
}

}  // namespace client
