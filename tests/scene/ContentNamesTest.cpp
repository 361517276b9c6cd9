// Components and operations that maps and effects may name in their templates and events. Each name must be known, and
// operations that have an effect must work.
#include "client/effects/EffectTypes.h"
#include "client/files/BriskJsonConfig.h"
#include "client/render/quality/QualityTypes.h"
#include "client/scene/SceneTypes.h"
#include "client/scene/loading/MapResInfo.h"
#include "engine/content/AssetKinds.h"
#include "engine/content/Bundle.h"
#include "engine/content/Template.h"
#include "engine/core/SavedEvent.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/RenderTypes.h"
#include "tests/engine/content/PackBundle.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

struct ContentNamesTest : testing::Test {
    TestWorld world;
    ContentNamesTest() {
        RegisterRenderTypes();
        AddContentKinds();
        AddRenderKinds();
        RegisterSceneTypes();
        RegisterRenderingTypes();
        RegisterEffectTypes();
        Register<BriskJsonConfig>("BriskJsonConfig");
    }
};

TEST_F(ContentNamesTest, MapTemplatesCanSetAllNamedFields) {
    constexpr std::pair<const char*, const char*> settings[] = {
        {"BriskJsonConfig", R"("m_LoadingStages": [{"stage": "LoadConfig"}, {"stage": "LoadScene", "end": 50}])"},
        {"CineMapCamera", R"("m_Pov": null, "m_FramingTransposer": null)"},
        {"DepthRenderer", R"("m_RenderTextureDepth": 24)"},
        {"EM_ParticleMoveToward", R"("m_System": null, "m_OnArriveEvent": {"calls": []})"},
        {"EffectModifierFade", R"("m_IsFadeOut": true)"},
        {"EnableMobileShadowMapBehaviour", R"("m_ShadowAnchor": null)"},
        {"MapResInfo", R"("_Ground_FogEffectConfig": [{"ID": 4}], "_Ground_CameraEffectConfig": [],
                          "_Ground_RunEffectConfig": [{"effectIds": [7]}], "_Ground_EnvirBGMEffectConfig": [],
                          "_Ground_EnvirSoundEffectConfig": [], "_Ground_EnvirVoiceEffectConfig": [])"},
        {"MaterialGroup", R"("MaterialArray": [])"},
        {"R4OGenerateGrassInstancingSystem", R"("m_GenerateGrassInstancingSystemSettings": null)"},
        {"R4ORainV2", R"("m_RawImage": null)"},
        {"R4ORuntimeStaticBatchingBehavior", R"("m_StaticBatchingGroup": [{"gameObjects": []}])"},
        {"R4ORuntimeStaticBatchingConfigGroup", R"("m_R4ORuntimeStaticBatchingConfig": [])"},
        {"SERendererEnableSphere", R"("boundCenter": [1, 2, 3], "IsRuntimeObject": true, "LODLevel": 1)"},
        {"SESceneAreaTrigger", R"("eventID": 3, "radiu": 2, "useCount": 1, "showTrigger": true)"},
        {"AlarmRegionController", ""},
        {"EffectBallisticsDrawPoint", ""},
    };
    std::string children;
    for (const auto& [component, fields] : settings)
        children += fmt::format(R"({}{{"name": "{}", "components": {{"{}": {{{}}}}}}})", children.empty() ? "" : ", ",
                                component, component, fields);
    Bundle* bundle = Bundle::Open(
        PackBundle(
            "names.ab",
            {{"All", "template", fmt::format(R"({{"children": [{}]}})", children)},
             {"Grass", "data", R"({"R4OGenerateGrassInstancingSystemSettings": {"grassShaders": []}})",
              "R4OGenerateGrassInstancingSystemSettings"},
             {"Feet", "data", R"({"GroundEffectGroupAsset": {"groundFootMarkEffects": []}})", "GroundEffectGroupAsset"},
             {"Ground", "data", R"({"GroundTypeFeatureAsset": {}})", "GroundTypeFeatureAsset"}}),
        "names.ab");
    const SceneObject& all = bundle->Load<Template>("All")->root();
    for (const char* asset : {"Grass", "Feet", "Ground"}) EXPECT_TRUE(bundle->Load<Asset>(asset)) << asset;
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
    const auto* map = all.GetComponentInChildren<MapResInfo>(true);
    EXPECT_EQ(map->_Ground_FogEffectConfig[0].ID, 4);
    EXPECT_EQ(map->_Ground_RunEffectConfig[0].effectIds, std::vector{7});
    EXPECT_EQ(all.GetComponentInChildren<BriskJsonConfig>(true)->m_LoadingStages[1].stage,
              LoadProgressStage::LoadScene);
    bundle->Unload(UnloadAssets::Yes);
}

TEST_F(ContentNamesTest, SavedEventsCanCallAllNamedOperations) {
    const struct {
        const char *component, *operation;
        Variant::List arguments = {};
    } calls[] = {{"AreaTrigger", "MaxTotalUseCount"},
                 {"AreaTrigger", "ResetTrigger", {2}},
                 {"CineMapCamera", "EnableRecentering", {true, 1}},
                 {"CineMapCameraAOIUpdate", "Restart"},
                 {"CinemachineEnableCineCameraWithDistance", "SerachCloseCineCamera"},
                 {"CinemachineSerachClosePosition", "SerachCloseCineCamera"},
                 {"CinemachineSetFollowLookAt", "SetFollowLook"},
                 {"CinemachineSetFollowLookAtWithMapCamera", "SetFollowLookAt"},
                 {"DynamicObjBase", "SetObjActive", {false}},
                 {"EM_ParticleMoveToward", "LogOnArriveEventHitCount", {3}},
                 {"MapResInfo", "SetHighestLOD"},
                 {"MapResInfo", "SetLOD", {1}},
                 {"MapResInfo", "SetLowestLOD"},
                 {"R4OMapLightmapSettings", "ApplyLightmapData", {1}},
                 {"R4OMapSettings", "ApplyLightmapData", {1}},
                 {"R4OMapSettings", "ApplyRenderSettings"},
                 {"R4OMapSettings", "EnableKeyLight", {true}},
                 {"R4OMapSettings", "ResetFogSettings"},
                 {"R4ORainV2", "EnableRainDropScreenEffect", {true}},
                 {"RefHolderParticle", "DelayGotoSleep", {0.5f}},
                 {"RefHolderParticle", "Sleep"},
                 {"RefHolderParticle", "Wakeup", {1.0f}},
                 {"SEFader", "SetFade", {0.5f}},
                 {"SERendererEnableSphere", "SetVisible", {true}},
                 {"SERuntimeMapObject", "SetObjActive", {false}},
                 {"SceneAnimationObj", "Test"}};
    for (const auto& [component, operation, arguments] : calls) {
        SceneObject& object = SceneObject::Create(component);
        object.SetActive(false);  // An inactive object needs no map.
        SavedEvent event;
        event.calls = {{&object.AddComponent(*Type::Find(component)), operation, {}}};
        event.Invoke(arguments);
        EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty()) << component << "." << operation;
    }
}

}  // namespace
}  // namespace client
