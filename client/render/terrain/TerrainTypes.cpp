/*
 * Registers the component and profile classes for terrain, plants, weather, light, cameras and
 * water under fixed text names. RegisterTerrainTypes is the entry point and calls one helper for
 * each subject. Most entries only pair a class with its name; some also list names to ignore, set
 * a place in the late order, or offer an operation, an option or a class to scripts. The names are
 * independent of the C++ names and namespaces, so renaming a class doesn't require a new text,
 * whereas editing a text changes what the class is registered as.
 */
#include "client/render/terrain/TerrainTypes.h"

#include "client/frame/config/AppDataModel_Option.h"
#include "client/render/culling/FrustumCullingManager.h"
#include "client/render/culling/R4OEffectCullGroupSphereManager.h"
#include "client/render/grass/DefaultCullingGroupSystem.h"
#include "client/render/grass/ForceMapRenderer.h"
#include "client/render/grass/JobSystemCullingGroupSystem.h"
#include "client/render/grass/R4OGenerateGrassInstancingSystem.h"
#include "client/render/image/Bloom_ImageEffect.h"
#include "client/render/terrain/BillboardConstraintLateUpdate.h"
#include "client/render/terrain/EnvironmentRenderSettings.h"
#include "client/render/terrain/MarkerComponents.h"
#include "client/render/terrain/QuadTreeOnceBuilder.h"
#include "client/render/terrain/R4OCameraEffect.h"
#include "client/render/terrain/R4OCameraEffectZone.h"
#include "client/render/terrain/R4OHeightFogSettings.h"
#include "client/render/terrain/R4OLights.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerSettings.h"
#include "client/render/terrain/R4OMapLightmapSettings.h"
#include "client/render/terrain/R4OMapOptimizationOption.h"
#include "client/render/terrain/R4ONodeSortTree.h"
#include "client/render/terrain/R4ORendererSortingOrderBehavior.h"
#include "client/render/terrain/R4ORuntimeStaticBatching.h"
#include "client/render/terrain/R4OTiledMeshCutter.h"
#include "client/render/terrain/R4OWorldColorMaps.h"
#include "client/render/water/DepthCamera.h"
#include "client/render/water/R4OGlassPlane.h"
#include "client/render/water/R4OWaterDepthRenderer.h"
#include "client/render/weather/R4OEnvironmentV2.h"
#include "client/render/weather/R4ORainV2.h"
#include "client/render/weather/SkyComponents.h"
#include "client/render/weather/Thunderstorm.h"
#include "engine/core/Leads.h"
#include "engine/core/NamedOperation.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/render/rig/CameraRig.h"

namespace client {
namespace {

// The prefix of a name can't be derived from the class: some carry "R4OSupport.VegetationSystem.",
// some only "R4OSupport." and others none. That is why each name is written out in full.
void RegisterPlants() {
    Register<DefaultCullingGroupSystem>("R4OSupport.VegetationSystem.DefaultCullingGroupSystem");
    Register<ForceDataSource>("ForceDataSource");
    Register<ForceMapRenderer>("ForceMapRenderer");
    // Names passed to Ignored are plain text, so the compiler doesn't notice a misspelt one.
    Register<ForcePointBehaviour>("ForcePointBehaviour").Ignored("m_ForceSrcCenter");
    Register<FrustumCullingManager>("FrustumCullingManager");
    Register<GrassSystemInstancingBuffer>("R4OSupport.VegetationSystem.GrassSystemInstancingBuffer");
    Register<JobCullingGroupSystemBriskBehaviour>("JobCullingGroupSystemBriskBehaviour");
    Register<JobSystemCullingGroupSystem>("R4OSupport.VegetationSystem.JobSystemCullingGroupSystem");
    Register<R4OCullGroupSphere>("R4OSupport.R4OCullGroupSphere");
    Register<R4OEffectCullGroupSphereManager>("R4OSupport.R4OEffectCullGroupSphereManager")
        .Ignored("editorMode", "m_R4OCullGroupSphere");
    Register<R4OGenerateGrassInstancingSystem>("R4OSupport.R4OGenerateGrassInstancingSystem")
        .Ignored("m_GenerateGrassInstancingSystemSettings");
    Register<R4OGenerateGrassInstancingSystemSettings>("R4OSupport.R4OGenerateGrassInstancingSystemSettings")
        .Ignored("grassShaders");
    Register<R4OGrassInstancingProfile>("R4OSupport.R4OGrassInstancingProfile");
    // This entry isn't a type. It offers the static member safeMode under the name of an option,
    // so the setting belongs to the class and not to a single buffer.
    AppDataModel_Option::Offer("option.R4O.VegetationSystem.InstancingCommandBuffer.safeMode",
                               InstancingCommandBuffer::safeMode);
}

void RegisterWeather() {
    Register<R4OCausticsTextureUpdate>("R4OSupport.R4OCausticsTextureUpdate");
    Register<R4OCloud>("R4OSupport.R4OCloud");
    Register<R4OEnvironment>("R4OSupport.R4OEnvironment");
    // Registered beside R4OEnvironment under a name of its own; neither entry stands in for the
    // other.
    Register<R4OEnvironmentV2>("R4OSupport.R4OEnvironmentV2");
    Register<R4OLightning>("R4OSupport.R4OLightning");
    Register<R4ORainV2>("R4OSupport.R4ORainV2");
    Register<R4OSnow>("R4OSupport.R4OSnow");
    Register<RainDropPostEffect>("RainDropPostEffect");
    // Refers to m_RainDropRTLayerName as text. If that name changes elsewhere, this line still
    // compiles and has to be changed by hand.
    Leads<RainDropPostEffect>("layer", {"m_RainDropRTLayerName"});
    Register<RainDropPostEffectControl>("RainDropPostEffectControl");
    Register<RainDropRTPrefab>("RainDropRTPrefab");
    Register<RainDropRTSpace>("RainDropRTSpace");
    Register<Thunder>("Thunder");
}

void RegisterLight() {
    // The two EnvironmentRenderSetting types have the prefix "ShaderSupport.", unlike the others
    // in this function.
    Register<EnvironmentRenderSettingBriskBehaviour>("ShaderSupport.EnvironmentRenderSettingBriskBehaviour")
        .Ignored("m_DescText");
    Register<EnvironmentRenderSettingProfile>("ShaderSupport.EnvironmentRenderSettingProfile");
    Register<R4OHeightFogSettings>("R4OSupport.R4OHeightFogSettings");
    Register<R4OLight>("R4OSupport.R4OLight");
    // Publishes the same shader properties as R4OLightMapColorSampler but needs its own entry,
    // because the field is _WorldSpaceTerrainMapST here and _WorldSpaceLightMapST there. With a
    // single class for both, the placement stored under the other name would find no field.
    Register<R4OLightMapColorCapture>("R4OSupport.R4OLightMapColorCapture");
    Register<R4OLightMapColorSampler>("R4OSupport.R4OLightMapColorSampler");
    Register<R4OLightScaler>("R4OSupport.R4OLightScaler");
    Register<R4OLightmapDataScriptableObject>("R4OSupport.R4OLightmapDataScriptableObject");
    Register<R4OMapLightmapSettings>("R4OSupport.R4OMapLightmapSettings");
    // Takes a pointer to the method as well as a text. The compiler checks the pointer, so
    // renaming the method shows up here, while the text can stay as it is.
    AddOperation<&R4OMapLightmapSettings::ApplyLightmapData>("ApplyLightmapData");
    Register<R4OPostProcessVolume>("R4OSupport.R4OPostProcessVolume");
    Register<R4OPostProcessVolumeManager>("R4OSupport.R4OPostProcessVolumeManager");
    Register<R4ORemoveLightmapBehavior>("R4OSupport.R4ORemoveLightmapBehavior");
    Register<R4OScaleInfo>("R4OSupport.R4OScaleInfo");
    Register<R4OSunLightDirection>("R4OSupport.R4OSunLightDirection");
    // The common base class R4OWorldColorMap has no entry here. It only supplies the fields and
    // Publish, and it's the subclasses that publish something in OnEnable.
    Register<R4OTerrainColorSampler>("R4OSupport.R4OTerrainColorSampler");
}

void RegisterCameras() {
    // Gets an explicit place in the late order, the same as DepthCamera and R4OGlassPlane in
    // RegisterWater. A change to that place affects all three; the other types here have no such
    // setting.
    Register<BillboardConstraintLateUpdate>("R4OSupport.BillboardConstraintLateUpdate").Order(LateOrder::CameraReader);
    Register<Bloom_ImageEffect>("GameState.Effect.Bloom_ImageEffect");
    Register<R4OCameraAvoidColliderRoot>("R4OSupport.R4OCameraAvoidColliderRoot");
    Register<R4OCameraEffect>("R4OSupport.R4OCameraEffect");
    Register<R4OCameraEffectRoot>("R4OSupport.R4OCameraEffectRoot");
    Register<R4OCameraEffectZone>("R4OSupport.R4OCameraEffectZone");
    Register<R4OCameraEffectZoneManager>("R4OSupport.R4OCameraEffectZoneManager");
    Register<R4OCameraSettings>("R4OSupport.R4OCameraSettings");
    Register<R4OCustomCameraDistanceCull>("R4OSupport.R4OCustomCameraDistanceCull");
    Register<R4OGameObjectLookAt>("R4OSupport.R4OGameObjectLookAt");
    Register<R4OIgnorePrefabGroup>("R4OSupport.R4OIgnorePrefabGroup");
    Register<R4OMapCameraDistanceLayerGlobalSettings>("R4OSupport.R4OMapCameraDistanceLayerGlobalSettings");
    Register<R4OMapCameraDistanceLayerProfile>("R4OSupport.R4OMapCameraDistanceLayerProfile");
    Register<R4OMapCameraDistanceLayerSettings>("R4OSupport.R4OMapCameraDistanceLayerSettings");
    Register<R4OMapOptimizationOption>("R4OSupport.R4OMapOptimizationOption");
    // Works on renderers, not on cameras. The helpers group types only loosely, so search for the
    // class name to find an entry.
    Register<R4ORendererSortingOrderBehavior>("R4OSupport.R4ORendererSortingOrderBehavior");
}

void RegisterScenery() {
    Register<QuadTreeOnceBuilder>("R4OSupport.Quadtree.QuadTreeOnceBuilder");
    Register<QuadTreeOnceBuilderBehaviour>("R4OSupport.Quadtree.QuadTreeOnceBuilderBehaviour");
    Register<QuadTreeOnceBuilderProfile>("R4OSupport.Quadtree.QuadTreeOnceBuilderProfile");
    // Registration alone isn't the offer to scripts, which is a separate step. Of the three
    // quadtree types only this one gets it.
    OfferToScripts<QuadTreeOnceBuilderBehaviour>();
    // The class describes no field called m_StaticBatchingGroup, so this names data for which it
    // has no counterpart.
    Register<R4ORuntimeStaticBatchingBehavior>("R4OSupport.R4ORuntimeStaticBatchingBehavior")
        .Ignored("m_StaticBatchingGroup");
    Register<R4ORuntimeStaticBatchingBehaviorGroup>("R4OSupport.R4ORuntimeStaticBatchingBehaviorGroup");
    // Adds no fields to its base class but must remain a type of its own:
    // R4ORuntimeStaticBatchingConfigGroup searches for exactly this class and so passes over plain
    // R4ORuntimeStaticBatchingBehavior components.
    Register<R4ORuntimeStaticBatchingConfig>("R4OSupport.R4ORuntimeStaticBatchingConfig");
    // The group has no field for its configs. It looks them up below its object when the scene has
    // loaded, so a list under the ignored name isn't needed.
    Register<R4ORuntimeStaticBatchingConfigGroup>("R4OSupport.R4ORuntimeStaticBatchingConfigGroup")
        .Ignored("m_R4ORuntimeStaticBatchingConfig");
    // Its nested LightmapData has a description but no entry here; it appears only as the element
    // type of one of the fields.
    Register<R4OTiledMeshCutter>("R4OSupport.R4OTiledMeshCutter");
    // Only the class is registered, not the abstract interface IT4MVisibleSphere. The members
    // boundCenter and visible are left out of its description; for a sphere that never moves,
    // Awake computes boundCenter from the position and offset.
    Register<R4OVisibleSphere>("R4OSupport.R4OVisibleSphere");
}

void RegisterWater() {
    // Three of the types here have the longer prefix "R4OSupport.MeshCloud."; the remaining ones
    // have just "R4OSupport.".
    Register<DepthCamera>("R4OSupport.MeshCloud.DepthCamera").Order(LateOrder::CameraReader);
    Register<DepthCameraDrawRenderer>("R4OSupport.MeshCloud.DepthCameraDrawRenderer");
    Register<HeightFogMeshCloudSettings>("R4OSupport.MeshCloud.HeightFogMeshCloudSettings")
        .Ignored("m_FilteredGameObjects");
    Register<R4OGlassPlane>("R4OSupport.R4OGlassPlane").Order(LateOrder::CameraReader);
    Register<R4OGlassPlaneReflectionCamera>("R4OSupport.R4OGlassPlaneReflectionCamera");
    // Ignored accepts several names in one call, so a further one can simply be added to the list.
    Register<R4OWaterDepthRenderer>("R4OSupport.R4OWaterDepthRenderer")
        .Ignored("m_WaterDeepCamera", "m_WaterFoamCamera", "m_TextureSize", "updatePlayMode");
    Register<R4OWaterReflectRoot>("R4OSupport.R4OWaterReflectRoot");
}

// These entries are bare pairs of class and name, without ignored names or a late order. The first
// six names have no prefix, and the rest begin with "R4OSupport.".
void RegisterMarkers() {
    Register<PlayerInputSetting>("PlayerInputSetting");
    Register<R4OBillBObjSC>("R4OBillBObjSC");
    Register<R4OObjSC>("R4OObjSC");
    Register<R4OPartSC>("R4OPartSC");
    Register<R4OPlantObjSC>("R4OPlantObjSC");
    Register<SpriteAtlasReferenceConfig>("SpriteAtlasReferenceConfig");
    Register<R4OBuildTimeStaticBatchingBehavior>("R4OSupport.R4OBuildTimeStaticBatchingBehavior");
    Register<R4OCategoryConfig>("R4OSupport.R4OCategoryConfig");
    Register<R4OCategoryRoot>("R4OSupport.R4OCategoryRoot");
    Register<R4OClearRendererProbAndMotionVector>("R4OSupport.R4OClearRendererProbAndMotionVector");
    Register<R4OEditorNavMeshDistanceObject>("R4OSupport.R4OEditorNavMeshDistanceObject");
    Register<R4OEditorNavMeshDistanceObjectManager>("R4OSupport.R4OEditorNavMeshDistanceObjectManager");
    // The spelling "Negtive" is part of the registered name. Correcting it in the text would
    // register the class under a different name.
    Register<R4OFixNegtiveScaleScenePrefabTool>("R4OSupport.R4OFixNegtiveScaleScenePrefabTool");
    Register<R4OInstancingBehavior>("R4OSupport.R4OInstancingBehavior");
    Register<R4OLightProbeGroupPlacer>("R4OSupport.R4OLightProbeGroupPlacer");
    Register<R4OMapCameraDistanceLayerDebug>("R4OSupport.R4OMapCameraDistanceLayerDebug");
    Register<R4OMapCameraDistanceLayerDebugRenderObject>("R4OSupport.R4OMapCameraDistanceLayerDebugRenderObject");
    Register<R4OMapOptimization>("R4OSupport.R4OMapOptimization");
    Register<R4OMapOptimizationProfile>("R4OSupport.R4OMapOptimizationProfile");
    Register<R4ONodeSortTree>("R4OSupport.R4ONodeSortTree");
    Register<R4ONavMeshHeightFitter>("R4OSupport.R4ONavMeshHeightFitter");
    Register<R4OPrefabGroupNode>("R4OSupport.R4OPrefabGroupNode");
    Register<R4ORendererSortingLayer>("R4OSupport.R4ORendererSortingLayer");
    Register<R4ORevertMaterials>("R4OSupport.R4ORevertMaterials");
    Register<R4OStaticOcclusionCullingFlag>("R4OSupport.R4OStaticOcclusionCullingFlag");
}

}  // namespace

// The helpers are local to this source file, so other code can reach them only through this
// function. A type added to an existing helper needs no change here, but a new helper must be
// called here, or its types stay unregistered.
void RegisterTerrainTypes() {
    RegisterPlants();
    RegisterWeather();
    RegisterLight();
    RegisterCameras();
    RegisterScenery();
    RegisterWater();
    RegisterMarkers();
}

}  // namespace client
