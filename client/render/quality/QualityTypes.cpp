#include "client/render/quality/QualityTypes.h"

#include "client/render/quality/DynamicResolutionManager.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/render/quality/QualityPanel.h"
#include "client/render/quality/QualityUIControl.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/render/quality/R4OQualitySettingsUIBehaviour.h"
#include "client/render/quality/SavePowerModeSet.h"
#include "client/render/shader/ShaderTypes.h"
#include "client/render/shadow/ShadowTypes.h"
#include "client/render/terrain/TerrainTypes.h"
#include "engine/core/NamedOperation.h"

namespace client {

void RegisterQualityTypes() {
    Register<DynamicResolutionCameraSetting>("DynamicResolutionCameraSetting");
    Register<DynamicResolutionManager>("DynamicResolutionManager");
    Register<GameConfigAsset>("GameConfigAsset").Ignored("VuvivoVuvivoTextPreprocessorJson", "colorGradientDictionary");
    Register<QualityPanel>("Quality");
    Register<QualityUIControl>("QualityUIControl");
    Register<R4OMapSettings>("R4OMapSettings").Ignored("fogSettings");
    AddOperation<&R4OMapSettings::ApplyLightmapData>("ApplyLightmapData");
    AddOperation<&R4OMapSettings::ApplyRenderSettings>("ApplyRenderSettings");
    AddOperation<&R4OMapSettings::EnableKeyLight>("EnableKeyLight");
    AddOperation<&R4OMapSettings::ResetFogSettings>("ResetFogSettings");
    Register<R4OQualitySettingsAsset>("R4OSupport.R4OQualitySettingsAsset");
    Register<R4OQualitySettingsBriskBehaviour>("R4OSupport.R4OQualitySettingsBriskBehaviour");
    Register<R4OQualitySettingsUIBehaviour>("R4OSupport.R4OQualitySettingsUIBehaviour");
    Register<SavePowerModeSet>("SavePowerModeSet");
    Register<ScreenSaverModeSet>("ScreenSaverModeSet");
}

void RegisterRenderingTypes() {
    RegisterQualityTypes();
    RegisterShaderTypes();
    RegisterTerrainTypes();
    RegisterShadowTypes();
}

}  // namespace client
