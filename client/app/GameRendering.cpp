/*
 * Sets up quality tiers, shader updates, shadows and rain on one object that outlives scene
 * changes. Quality comes first: a listener passes changes of the tier on to the camera effects,
 * then the current quality level is applied, and only afterwards are the shadow components
 * created. The shadows come in two kinds, flat spots below creatures and projected shadows, whose
 * managers share a child object.
 */
#include "client/app/GameRendering.h"

#include "client/render/quality/EntityQuality.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/render/shader/ShaderManager.h"
#include "client/render/shader/ShaderUpdater.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/render/shadow/ShadowNodeManager.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"
#include "client/render/weather/RainDropRTSpace.h"
#include "client/scene/camera/CameraPictureEffects.h"
#include "client/scene/camera/CineMapCamera.h"
#include "engine/core/Log.h"
#include "engine/render/Quality.h"

namespace client {
namespace {

void OnQualityChange(const R4OQualitySettings& tier, R4OQualityGlobalSettings::Mode mode) {
    CineMapCamera::OnQualityChange(tier.enablePostEffect());
    // The wiggle needs post effects: a tier that enables it without them still gets it switched
    // off.
    CineMapCameraColorfulEffect::OnQualitySettingsChange(tier.enablePostEffect() && tier.enableWiggle());
    // In the other modes the override of the effect quality stays as it was last set.
    if (mode != R4OQualityGlobalSettings::Mode::TemperatureSettings) return;
    const R4OTemperatureSettings& temperature = R4OQualityGlobalSettings::temperatureSettings();
    // The flag is copied even when it is false, so temperature settings can also end an override.
    EffectQuality::enableEffectQualityOverride = temperature.enableEffectQualityOverride;
    EffectQuality::effectQualityOverride = temperature.effectQualityOverride;
}

// Returns the component that applies the quality tiers. The content may bring one in its preloaded bundles; otherwise
// creates one with default settings.
R4OQualitySettingsBriskBehaviour& Tiers(SceneObject& rendering) {
    auto* tiers = R4OQualitySettingsBriskBehaviour::instance();
    // A component without tiers counts as missing, so the caller gets a new one with the single
    // default tier.
    if (tiers && tiers->hasTiers()) {
        // Only a root object is kept here; one with a parent is left to whatever keeps the parent.
        if (!tiers->transform().parent()) tiers->sceneObject().KeepAcrossScenes();
        return *tiers;
    }
    LogWarning("the content brings no quality tiers: all devices use the same default settings");
    Strong<R4OQualitySettingsAsset> plain = MakeAsset<R4OQualitySettingsAsset>();
    plain->settings = {{.name = "Plain"}};
    return rendering.AddComponent<R4OQualitySettingsBriskBehaviour>(
        [&](R4OQualitySettingsBriskBehaviour& made) { made.m_GlobalQualityAsset = plain; });
}

void AddQuality(SceneObject& rendering) {
    // The listener is static so that AddUnique is given the same one at a repeated call and
    // doesn't add it twice. It is registered before SetQualitySetting, so that a change raised
    // there already reaches OnQualityChange.
    static const decltype(R4OQualityGlobalSettings::onQualitySettingsChange)::Listener listener(OnQualityChange);
    R4OQualityGlobalSettings::onQualitySettingsChange.AddUnique(listener);
    rendering.AddComponent<R4OMapCameraDistanceLayerGlobalSettings>();
    Tiers(rendering).SetQualitySetting(Quality::level());
}

// Returns the mesh of the round shadows below creatures: a flat square on the ground, two metres wide for a creature of
// scale 1.
Strong<Mesh> Spot() {
    Strong<Mesh> spot = MakeAsset<Mesh>();
    // The corners go round the square from -1 to 1, which makes the two metres. Both triangles
    // share the diagonal from corner 0 to corner 2 and run in the same direction, so they face the
    // same side; swapping two indices would turn one of them over.
    spot->SetPositions({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}});
    // The texture follows the position, u along x and v along z: the corner (1, 0, -1) gets (1,
    // 0).
    spot->SetUvs(0, {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
    spot->SetTriangles({0, 1, 2, 0, 2, 3});
    return spot;
}

void AddShadows(SceneObject& rendering) {
    // As a child of the rendering object, this one survives scene changes with it.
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

void CreateGameRendering() {
    SceneObject& rendering = SceneObject::Create("[Runtime]Rendering");
    rendering.KeepAcrossScenes();
    AddQuality(rendering);
    rendering.AddComponent<ShaderUpdater>();
    AddShadows(rendering);
    rendering.AddComponent<RainDropRTSpace>();
}

}  // namespace client
