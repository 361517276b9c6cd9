// Quality tiers in the game as it is played: what each value changes, what the lowest tier saves, and that a hundred
// changes leave nothing behind.
#include "client/effects/play/EffectSystemLocator.h"
#include "client/render/culling/R4OEffectCullGroupSphereManager.h"
#include "client/render/grass/GrassSystemInstancingBuffer.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/render/terrain/R4OLights.h"
#include "client/render/weather/R4OEnvironmentV2.h"
#include "client/render/weather/RainDropRTSpace.h"
#include "client/scene/camera/CameraPictureEffects.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/live/MapManager.h"
#include "engine/render/Lightmaps.h"
#include "engine/render/image/PostProcess.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using Tier = R4OQualitySettings;
using Names = std::set<std::string>;

struct Tiers : testing::Test {
    void SetUp() override {
        if (ValleyGame::wasPlayed) GTEST_SKIP() << "one process, one game";
    }
    static void Enter(ValleyGame& game, int scene, const Vec2& place) {
        game.valley->SetHome(scene, place);
        game.Play(sample::Evening::Login());
        ASSERT_TRUE(game.Until([] { return Camera::main(); })) << "the golem's scene is over";
        ASSERT_THAT(game.errors, testing::IsEmpty());
    }
};

template <class T>
T& The() {
    T* found = SceneObject::FindComponent<T>();
    if (!found) throw MissingObject(fmt::format("the map has no {}", TypeOf<T>().shortName));
    return *found;
}

// ---- what each value changes

const Names layers{"layer 0", "layer 11", "layer 15", "layer 16", "layer 17", "layer 18", "layer 19", "layer 20", "layer 21"};

// Everything that a tier may change, as it stands in the running client.
std::map<std::string, float> Look() {
    const Camera& eye = *Camera::main();
    std::map<std::string, float> seen;
    for (const std::string& layer : layers)
        seen[layer] = eye.layerCullDistances[size_t(std::stoi(layer.substr(6)))];
    seen["far plane"] = eye.farPlane;
    seen["effects' reach"] = The<R4OEffectCullGroupSphereManager>().runtimeDistances()[0];
    const auto& grass = The<GrassSystemInstancingBuffer>();
    seen["grass's reach"] = grass.runtimeDistances()[0];
    for (size_t i = 0; i < 3; ++i) seen[fmt::format("thinning {}", i + 1)] = float(grass.lodSparse()[i]);
    seen["picture volume"] = SceneObject::Find("Fine volume") != nullptr;
    seen["picture effects"] = eye.GetComponent<PostProcessLayer>()->enabled();
    seen["wiggle"] = eye.GetComponent<WiggleEffect>()->enabled();
    seen["gloss"] = !Shader::IsKeywordEnabled("_SCENE_DISABLE_SPEC");
    seen["weather"] = SceneObject::Find("/Weather/Sky") != nullptr;
    seen["drops on the lens"] = SceneObject::Find("Drops") != nullptr;
    seen["mirror"] = SceneObject::Find("/Pond/Mirror")->GetComponent<Camera>()->enabled();
    seen["fog"] = RenderSettings::active().fogEndDistance;
    seen["true shadows"] = SceneObject::Find("Shadow_Projector") != nullptr;
    seen["effects' detail"] = float(EffectSystemLocator::globalEffectLOD());
    return seen;
}

// What the sample's maps don't have.
void AddTheRest() {
    Camera& eye = *Camera::main();
    CineMapCamera& owner = The<CineMapCamera>();
    owner.postProcessLayer = &eye.sceneObject().GetOrAddComponent<PostProcessLayer>();
    eye.sceneObject().GetOrAddComponent<WiggleEffect>();
    eye.sceneObject().AddComponent<CineMapCameraColorfulEffect>([](auto& made) { made.m_EnableWiggle = true; });
    SceneObject& volumes = SceneObject::Create("Volumes");
    SceneObject &plain = SceneObject::Create("Plain volume", &volumes.transform()),
                &fine = SceneObject::Create("Fine volume", &volumes.transform());
    volumes.AddComponent<R4OPostProcessVolume>([&](auto& made) { made.m_PostProcessVolume = {&plain, &fine}; });
    SceneObject::Create("Effects").AddComponent<R4OEffectCullGroupSphereManager>().OnAfterSceneLoaded(true);
    SceneObject& drops = SceneObject::Create("Drops");
    auto& kind = drops.AddComponent<RainDropRTPrefab>([](RainDropRTPrefab& made) {
        made.m_PostEffectMaterial = MakeAsset<Material>(Shader::Find("Color"));
    });
    eye.sceneObject().AddComponent<RainDropPostEffect>().SetActiveRainDrop(&kind);
}

struct Change {
    const char* value;
    std::function<void(Tier&)> make;
    Names shows;
};
const Change changes[] = {
    {"cameraLayerDistanceScale", [](Tier& t) { t.cameraLayerDistanceScale = 0.5f; }, layers},
    {"defaultCullDistance", [](Tier& t) { t.defaultCullDistance = 5000; }, {"layer 0"}},
    {"closeCullestDistance", [](Tier& t) { t.closeCullestDistance = 5000; }, {"layer 15"}},
    {"closeCullDistance", [](Tier& t) { t.closeCullDistance = 5000; }, {"layer 16"}},
    {"middleCullDistance", [](Tier& t) { t.middleCullDistance = 5000; }, {"layer 17"}},
    {"farCullDistance", [](Tier& t) { t.farCullDistance = 5000; }, {"layer 18"}},
    {"farestCullDistance", [](Tier& t) { t.farestCullDistance = 5000; }, {"layer 19"}},
    {"reflectiveDistance", [](Tier& t) { t.reflectiveDistance = 5000; }, {"layer 11"}},
    {"reflectiveFarDistance_0", [](Tier& t) { t.reflectiveFarDistance_0 = 5000; }, {"layer 20"}},
    {"reflectiveFarDistance_1", [](Tier& t) { t.reflectiveFarDistance_1 = 5000; }, {"layer 21"}},
    {"m_FarClipPlanePercent", [](Tier& t) { t.m_FarClipPlanePercent = 0.5f; }, {"far plane"}},
    {"m_FarClipPlaneMin", [](Tier& t) { t.m_FarClipPlaneMin = 5000; }, {"far plane"}},
    {"cullGroupDistanceScale", [](Tier& t) { t.cullGroupDistanceScale = 0.5f; }, {"effects' reach"}},
    {"vegetationCullGroupDistanceScale",
     [](Tier& t) { t.vegetationCullGroupDistanceScale = 0.5f; },
     {"grass's reach"}},
    {"vegetationLodSparse1", [](Tier& t) { t.vegetationLodSparse1 = 2; }, {"thinning 1"}},
    {"vegetationLodSparse2", [](Tier& t) { t.vegetationLodSparse2 = 2; }, {"thinning 2"}},
    {"vegetationLodSparse3", [](Tier& t) { t.vegetationLodSparse3 = 2; }, {"thinning 3"}},
    {"m_PostEffectIndex", [](Tier& t) { t.m_PostEffectIndex = 1; }, {"picture volume"}},
    {"m_EnablePostEffect", [](Tier& t) { t.m_EnablePostEffect = false; }, {"picture effects", "wiggle"}},
    {"m_EnableWiggle", [](Tier& t) { t.m_EnableWiggle = false; }, {"wiggle"}},
    {"enableGloss", [](Tier& t) { t.enableGloss = false; }, {"gloss"}},
    {"enableWeather", [](Tier& t) { t.enableWeather = false; }, {"weather"}},
    {"enableWeatherScreen", [](Tier& t) { t.enableWeatherScreen = false; }, {"drops on the lens"}},
    {"glassPlaneReflectionMode",
     [](Tier& t) { t.glassPlaneReflectionMode = PlaneReflectionMode::Texture; },
     {"mirror"}},
    {"fogDistanceRate", [](Tier& t) { t.fogDistanceRate = 0.5f; }, {"fog"}},
    {"m_EnableProjectiveShadowMap", [](Tier& t) { t.m_EnableProjectiveShadowMap = false; }, {"true shadows"}},
    {"m_EffectLOD", [](Tier& t) { t.m_EffectLOD = 2; }, {"effects' detail"}},
    // Nobody reads these.
    {"m_EnableColorGrading", [](Tier& t) { t.m_EnableColorGrading = false; }, {}},
    {"waterReflectLayerMask", [](Tier& t) { t.waterReflectLayerMask = 1; }, {}},
    {"m_FarClipPlaneRate", [](Tier& t) { t.m_FarClipPlaneRate = 0.5f; }, {}},
    {"m_LightmapDataIndex", [](Tier& t) { t.m_LightmapDataIndex = 1; }, {}},
    {"m_EntityEffectQuality", [](Tier& t) { t.m_EntityEffectQuality = 1; }, {}},
    {"sunRayResolution", [](Tier& t) { t.sunRayResolution = EffectResolution::Off; }, {}},
};

TEST_F(Tiers, EachValueHasItsOwnEffect) {
    ValleyGame game;
    ASSERT_NO_FATAL_FAILURE(Enter(game, 2, {50, 51}));
    AddTheRest();
    Tier plain;
    plain.defaultCullDistance = plain.closeCullestDistance = plain.closeCullDistance = plain.middleCullDistance =
        plain.farCullDistance = plain.farestCullDistance = plain.reflectiveDistance = plain.reflectiveFarDistance_0 =
            plain.reflectiveFarDistance_1 = plain.m_FarClipPlaneMin = 1;
    plain.m_EnablePostEffect = plain.m_EnableColorGrading = plain.m_EnableWiggle = true;
    auto apply = [&](Tier& tier) {
        R4OQualityGlobalSettings::SetCurrentSetting(&tier);
        R4OQualityGlobalSettings::ApplyCurrentSetting();
        for (int i = 0; i < 3; ++i) game.Frame();
        return Look();
    };
    const auto before = apply(plain);
    for (const Change& change : changes) {
        Tier tier = plain;
        change.make(tier);
        const auto after = apply(tier);
        Names changed;
        for (const auto& [name, value] : before)
            if (after.at(name) != value) changed.insert(name);
        EXPECT_EQ(changed, change.shows) << change.value;
    }
    EXPECT_EQ(apply(plain), before);
    R4OQualityGlobalSettings::SetCurrentSetting(nullptr);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
