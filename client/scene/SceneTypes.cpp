/*
 * Ties the C++ types of the scene system to text names and adds details for some of them: names to
 * ignore, methods that can be called as operations, and fields that lead to effects or sounds.
 * Everything happens in a single pass through one function, which keeps no state of its own and
 * ends by handing over to the registration of the camera types. The compiler checks the types and
 * method pointers, but not the texts, so a misspelt text doesn't stop the build.
 */
#include "client/scene/SceneTypes.h"

#include "client/scene/MapHelper.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/gridtriggers/GrassMotion.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "client/scene/loading/LoadScene.h"
#include "client/scene/loading/MapResInfo.h"
#include "client/scene/objects/SEFader.h"
#include "client/scene/objects/SEPrefab.h"
#include "client/scene/objects/SERuntimeLoadObject.h"
#include "client/scene/objects/SESceneCullGroupManager.h"
#include "client/scene/objects/SceneFollowers.h"
#include "client/scene/objects/SceneSoundObj.h"
#include "engine/core/Leads.h"
#include "engine/core/NamedOperation.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

// The names are written out because they can't be derived from the C++ types: some have no prefix,
// others begin with "SceneSystem.", "SceneSystem.SceneEditor." or "Lua.". Renaming a C++ class
// therefore leaves its registered name as it was, and a new component needs its own line here.
void RegisterSceneTypes() {
    Register<AreaTrigger>("SceneSystem.SceneEditor.AreaTrigger");
    // The method pointer selects the class and the function, the text is the operation's name.
    // Both have to be changed together if the operation is renamed.
    AddOperation<&AreaTrigger::EnableBehavior>("EnableBehavior");
    AddOperation<&AreaTrigger::DisableBehavior>("DisableBehavior");
    Register<AreaTriggerManager>("SceneSystem.SceneEditor.AreaTriggerManager").Ignored("_showTriggers");
    // The same operation names as for AreaTrigger; the class in the method pointer tells them
    // apart.
    AddOperation<&AreaTriggerManager::EnableBehavior>("EnableBehavior");
    AddOperation<&AreaTriggerManager::DisableBehavior>("DisableBehavior");
    Register<DynamicObjBase>("SceneSystem.DynamicObjBase");
    Register<GrassMotion>("GrassMotion");
    Register<GrassPusher>("GrassPusher");
    Register<GridEventSystem>("GridEventSystem");
    Register<GridWorld>("GridWorld");
    Register<GroundEffectAsset>("SceneSystem.GroundEffectAsset");
    // The first text is the kind of thing the listed fields lead to. This asset has fields of both
    // kinds, hence one call for each.
    Leads<GroundEffectAsset>("effect", {"runEffects"});
    Leads<GroundEffectAsset>("sound", {"runSounds"});
    Register<GroundEffectGroupAsset>("SceneSystem.GroundEffectGroupAsset").Ignored("groundFootMarkEffects");
    Register<GroundEffectTranslatorAsset>("SceneSystem.GroundEffectTranslatorAsset").Ignored("m_Desc");
    // The fallback ids are listed too, since they also lead to an effect and a sound.
    Leads<GroundEffectTranslatorAsset>("effect", {"m_FallbackEffectID"});
    Leads<GroundEffectTranslatorAsset>("sound", {"m_FallbackSoundID"});
    Register<GroundDetection>("SceneSystem.GroundDetection");
    Register<GroundTypeFeatureAsset>("SceneSystem.GroundTypeFeatureAsset");
    Register<KilnSceneLoader>("SceneSystem.KilnSceneLoader");
    Register<LoadScene>("SceneSystem.LoadScene");
    Register<LocalTrigger>("LocalTrigger");
    Register<LocalTriggerGroup>("LocalTriggerGroup");
    // Scripts write this name in front of the functions, as in Lua.MapHelper.FindPathCorners, so
    // changing it breaks their calls. The functions are those in the class description in
    // MapHelper.h, which has HasPath2D and FindPathCorners but not HasPath or FindPath.
    Register<MapHelper>("Lua.MapHelper");
    Register<MapLoadProgress>("SceneSystem.MapLoadProgress");
    Register<MapLoader>("SceneSystem.MapLoader");
    Register<MapManager>("SceneSystem.MapManager").Ignored("m_ShowGrid");
    Register<MapResInfo>("SceneSystem.MapResInfo").Ignored("GridMapSize", "_movieCamRoot", "gridSampleRange");
    // This type and the next get only their effect fields here, without a registered name of their
    // own.
    Leads<Ground_CameraEffectConfig>("effect", {"effectID"});
    Leads<Ground_RunEffectConfig>("effect", {"effectIds"});
    Register<PlayerPositionSync>("SceneSystem.PlayerPositionSync");
    Register<SEFader>("SceneSystem.SceneEditor.SEFader");
    Register<SEPrefab>("SceneSystem.SceneEditor.SEPrefab");
    Register<SEPrefabLoader>("SceneSystem.SceneEditor.SEPrefabLoader");
    Register<SERendererEnableSphere>("SceneSystem.SceneEditor.SERendererEnableSphere").Ignored("IsRuntimeObject");
    Register<SERuntimeLoadObject>("SceneSystem.SERuntimeLoadObject");
    Register<SERuntimeMapObject>("SceneSystem.SERuntimeMapObject");
    Register<SERuntimeParticleSystem>("SceneSystem.SERuntimeParticleSystem");
    Register<SESceneAreaTrigger>("SceneSystem.SceneEditor.SESceneAreaTrigger")
        .Ignored("eventID", "radiu", "useCount", "showTrigger");
    Register<SESceneClientTriggerBase>("SceneSystem.SceneEditor.SESceneClientTriggerBase").Ignored("_eventID");
    Register<SESceneCullGroup>("SceneSystem.SceneEditor.SESceneCullGroup")
        .Ignored("bounds_editor", "renderers_editor", "particleSystem_editor", "animator_editor", "gizmosColor");
    Register<SESceneCullGroupManager>("SceneSystem.SceneEditor.SESceneCullGroupManager")
        .Ignored("m_UnManagedGameObjects", "m_FindInput", "m_FindResult", "drawGizmos", "cellSizePass1",
                 "maxRadiusPass1", "cellSizePass2", "maxRadiusPass2");
    Register<SESceneEditorPrefabBaker>("SceneSystem.SceneEditor.SESceneEditorPrefabBaker")
        .Ignored("m_SESceneEditorPrefab");
    Register<SEVisibleSphere>("SceneSystem.SceneEditor.SEVisibleSphere").Ignored("radiusExtend", "LODLevel");
    Register<SceneAnimationObj>("SceneSystem.SceneAnimationObj");
    Register<SceneGroundEffectAsset>("SceneSystem.SceneGroundEffectAsset");
    Register<SceneLoadAction>("SceneSystem.SceneLoadAction");
    Register<SceneSoundObj>("SceneSystem.SceneSoundObj");
    Register<SelectiveObstacle>("SceneSystem.SelectiveObstacle");
    Register<TriggerContact>("TriggerContact");
    // MapHelper is the only type offered to scripts here.
    OfferToScripts<MapHelper>();
    // Called from here so that start-up needs only the one call to RegisterSceneTypes.
    RegisterSceneCameraTypes();
}

}  // namespace client
