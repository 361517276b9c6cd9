// Quality tiers: how they are chosen, applied once, reported and reset.
#include "client/frame/GameFrame.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/render/quality/GlobalGraphicQualitySettings.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/render/shader/ShaderGlobals.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerSettings.h"
#include "client/render/weather/R4OEnvironmentV2.h"
#include "engine/render/rig/CameraRig.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/text/TextMeshRenderer.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

using Global = R4OQualityGlobalSettings;
using testing::ElementsAre;

struct QualityTest : testing::Test {
    RenderingWorld stage;
    std::vector<std::string> told;
    Strong<R4OQualitySettingsAsset> tiers = Tiers("global", {"low", "middle", "high"});
    R4OQualitySettingsBriskBehaviour* quality = nullptr;
    decltype(Global::onQualitySettingsChange)::Listener listener{
        [this](const R4OQualitySettings& tier, Global::Mode) { told.push_back(tier.name); }};

    static Strong<R4OQualitySettingsAsset> Tiers(const char* name, std::initializer_list<const char*> names) {
        Strong<R4OQualitySettingsAsset> asset = MakeAsset<R4OQualitySettingsAsset>();
        asset->SetName(name);
        for (const char* each : names) asset->settings.push_back({.name = each});
        return asset;
    }
    QualityTest() {
        Global::onQualitySettingsChange.Add(listener);
        tiers->temperatureSettings = {{}, {.enablePostEffect = false, .farClipPlanePercent = 0.5f}};
        quality = &stage.Put<R4OQualitySettingsBriskBehaviour>([&](auto& made) {
            made.m_GlobalQualityAsset = tiers;
            made.m_SceneQualityAssets = {Tiers("castle", {"castle low", "castle high"})};
        });
    }
    ~QualityTest() {
        Global::SetTemperatureSettings({}, 0);
        Global::onQualitySettingsChange.Remove(listener);
    }
    std::vector<std::string> Told() {
        stage.world.Frames(2);
        return std::exchange(told, {});
    }
};

TEST_F(QualityTest, QualityTierAppliesOnceInTheNextFrame) {
    quality->SetQualitySetting(0);
    EXPECT_THAT(Told(), ElementsAre("low")) << "the first choice must apply, even if it is tier 0";
    quality->SetQualitySetting(2);
    quality->SetQualitySetting(1);
    EXPECT_THAT(Told(), ElementsAre("middle"));
    quality->SetQualitySetting(1);
    EXPECT_THAT(Told(), ElementsAre());
    quality->SetQualitySetting(9);
    EXPECT_THAT(Told(), ElementsAre("high"));
    quality->SetQualitySetting(-3);
    EXPECT_EQ(stage.world.TakeComplaints().size(), 1u);
    EXPECT_THAT(Told(), ElementsAre("low"));
}

TEST_F(QualityTest, SceneSpecificTiersLastUntilASceneWithoutThem) {
    quality->SetQualitySetting(2);
    quality->SetCurrentSceneQualitySetting("castle");
    EXPECT_THAT(Told(), ElementsAre("castle high"));
    quality->SetCurrentSceneQualitySetting("castle");
    EXPECT_THAT(Told(), ElementsAre());
    quality->SetCurrentSceneQualitySetting("");
    EXPECT_THAT(Told(), ElementsAre("middle")) << "the choice must be limited to the tiers that the castle had";
}

TEST_F(QualityTest, MapsOwnTiersApplyUntilTheMapIsUnloaded) {
    const auto bring = [&](std::initializer_list<const char*> names) -> SceneObject& {
        return stage
            .Put<R4OQualitySettingsBriskBehaviour>([&](auto& made) { made.m_GlobalQualityAsset = Tiers("map", names); })
            .sceneObject();
    };
    const auto now = [] { return R4OQualitySettingsBriskBehaviour::instance(); };
    quality->SetQualitySetting(2);
    SceneObject& tower = bring({"tower"});
    EXPECT_THAT(Told(), ElementsAre("tower"));
    now()->SetTemperatureSetting(1);  // The phone stays hot on every map.
    EXPECT_EQ(Global::currentSetting().farClipPlanePercent(), 0.5f);
    told.clear();
    SceneObject& cave = bring({"cave low", "cave middle", "cave high"});
    DestroyImmediate(tower);  // The next map was loaded before this one was unloaded.
    EXPECT_THAT(Told(), ElementsAre("cave high"))
        << "the tower had fewer tiers, which must not change the player's choice";
    EXPECT_EQ(Global::temperatureSettingIndex(), 1);
    now()->SetQualitySetting(1);
    EXPECT_THAT(Told(), ElementsAre("cave middle"));
    cave.SetActive(false);
    now()->SetQualitySetting(0);
    EXPECT_THAT(Told(), ElementsAre("cave low"))
        << "the player's choice must apply although the map's object is inactive";
    now()->SetQualitySetting(1);
    DestroyImmediate(cave);
    EXPECT_THAT(Told(), ElementsAre("middle"));
    EXPECT_EQ(now(), quality);

    SceneObject& last = bring({"last"});
    now()->SetCurrentSceneQualitySetting("castle");  // The tier was chosen before the last map was unloaded.
    DestroyImmediate(last);
    EXPECT_THAT(Told(), ElementsAre("castle high"));
    SceneObject& forgotten = bring({});
    EXPECT_THAT(stage.world.TakeComplaints(), ElementsAre(testing::HasSubstr("brings no quality tiers")));
    EXPECT_EQ(now(), quality);
    DestroyImmediate(forgotten);
    EXPECT_THAT(Told(), ElementsAre());
}

TEST_F(QualityTest, TierOfAnUnloadedMapIsNoLongerUsed) {
    const auto bring = [&] {
        return &stage.Put<R4OQualitySettingsBriskBehaviour>([&](auto& made) {
            made.m_GlobalQualityAsset = Tiers("map", {"map"});
            made.m_SceneQualityAssets = {Tiers("tower", {"tower"})};
        });
    };
    R4OQualitySettingsBriskBehaviour* before = bring();
    before->SetCurrentSceneQualitySetting("tower");
    bring();
    DestroyImmediate(before->sceneObject());
    EXPECT_EQ(Global::currentSetting().name, "");
}

TEST_F(QualityTest, HighDeviceTemperatureReducesEveryQualityTier) {
    tiers->settings[1].m_EnablePostEffect = true;
    quality->SetQualitySetting(1);
    EXPECT_THAT(Told(), ElementsAre("middle"));
    EXPECT_TRUE(Global::currentSetting().enablePostEffect());
    quality->SetTemperatureSetting(1);
    EXPECT_THAT(told, ElementsAre("middle"));
    EXPECT_FALSE(Global::currentSetting().enablePostEffect());
    EXPECT_EQ(Global::currentSetting().farClipPlanePercent(), 0.5f);
    quality->SetTemperatureSetting(7);
    EXPECT_EQ(stage.world.TakeComplaints().size(), 1u);
}

TEST_F(QualityTest, WeatherAndGlossFollowTheTierOnLaterMapsToo) {
    tiers->settings[0].enableWeather = tiers->settings[0].enableGloss = false;
    SceneObject& first = stage.Put<R4OEnvironmentV2>().sceneObject();
    quality->SetQualitySetting(0);
    stage.Frame();
    EXPECT_FALSE(first.activeSelf());
    EXPECT_FALSE(ShaderGlobalKeywords::enableSceneSpecular());
    DestroyImmediate(first);
    SceneObject& next = stage.Put<R4OEnvironmentV2>().sceneObject();
    EXPECT_FALSE(next.activeSelf());
    quality->SetQualitySetting(1);
    stage.Frame();
    EXPECT_TRUE(next.activeSelf());
    EXPECT_TRUE(ShaderGlobalKeywords::enableSceneSpecular());
    const auto isThereAfter = [&](int tier) {
        quality->SetQualitySetting(tier);
        stage.Frame();
        return next.activeSelf();
    };
    next.SetActive(false);
    EXPECT_FALSE(isThereAfter(2) || isThereAfter(0) || isThereAfter(1)) << "a script has switched the storm off";
    EXPECT_FALSE(isThereAfter(0));
    next.SetActive(true);
    EXPECT_FALSE(next.activeSelf());
    EXPECT_TRUE(isThereAfter(1)) << "a script has switched the storm on while the tier hid it";
}

TEST_F(QualityTest, BlurTexturesAreLimitedInSize) {
    tiers->m_BlurRenderTextureLD = true;
    int width = 1920, height = 1080;
    GlobalGraphicQualitySettings::blur.GaculateRenderTextureSize(width, height);
    EXPECT_EQ(std::pair(width, height), std::pair(512, 288));
    width = 400;
    GlobalGraphicQualitySettings::blur.GaculateRenderTextureSize(width, height);
    EXPECT_EQ(width, 400);
}

TEST_F(QualityTest, LayerDistancesDependOnMapAndTier) {
    auto& global = stage.Put<R4OMapCameraDistanceLayerGlobalSettings>();
    stage.eye->layerCullDistances[9] = 7;
    tiers->farClipPlane = 700;
    tiers->settings[0].cameraLayerDistanceScale = 0.5f;
    tiers->settings[1].cameraLayerDistanceScale = 2;
    tiers->settings[0].m_FarClipPlanePercent = 0.5f;
    tiers->settings[0].m_FarClipPlaneMin = 300;
    SceneObject& map = stage
                           .Put<R4OMapCameraDistanceLayerSettings>([](auto& settings) {
                               settings.m_CameraDistanceLayerProfile = MakeAsset<R4OMapCameraDistanceLayerProfile>();
                           })
                           .sceneObject();
    quality->SetQualitySetting(0);
    stage.world.Frames(2);
    EXPECT_EQ(stage.eye->layerCullDistances[9], 0)
        << "a layer without a setting must be drawn as far as everything else";
    EXPECT_EQ(stage.eye->layerCullDistances[15], 40) << "half of 50, but not less than the tier's 40";
    EXPECT_EQ(stage.eye->farPlane, 500);
    quality->SetQualitySetting(1);
    stage.world.Frames(2);
    EXPECT_EQ(stage.eye->layerCullDistances[15], 100);
    EXPECT_TRUE(stage.eye->layerCullSpherical);
    global.defaultLayerDistance[15] = 7;
    DestroyImmediate(map);
    EXPECT_EQ(stage.eye->layerCullDistances[15], 7);
    EXPECT_FALSE(stage.eye->layerCullSpherical);
    EXPECT_EQ(stage.eye->farPlane, 1000) << "700, but not less than the tier's 1000";
}

TEST_F(QualityTest, QualityChangeDuringACutSceneReachesTheMapsCamera) {
    stage.Put<R4OMapCameraDistanceLayerGlobalSettings>();
    tiers->settings[0].m_FarClipPlanePercent = 0.5f;
    tiers->settings[0].m_FarClipPlaneMin = 300;
    stage.Put<R4OMapCameraDistanceLayerSettings>(
        [](auto& settings) { settings.m_CameraDistanceLayerProfile = MakeAsset<R4OMapCameraDistanceLayerProfile>(); });
    SceneObject& root = SceneObject::Create("map camera");
    stage.eye->transform().SetParent(&root.transform());
    SceneObject::Create("behind", &root.transform()).AddComponent<VirtualCamera>();
    root.AddComponent<CameraBrain>().defaultBlend.style = BlendStyle::Cut;
    for (const char* shown : {"the one below the brain", "the map's own"}) {
        if (shown == std::string("the map's own"))
            SceneObject::Create(shown).AddComponent<VirtualCamera>().SetPriority(20);
        quality->SetQualitySetting(0);
        stage.world.Frames(2);
        EXPECT_EQ(stage.eye->farPlane, 500) << shown;
        VirtualCamera& story = SceneObject::Create("story").AddComponent<VirtualCamera>();
        story.SetPriority(100);
        stage.world.Frames(2);
        quality->SetQualitySetting(1);
        stage.world.Frames(2);
        DestroyImmediate(story.sceneObject());
        stage.world.Frames(2);
        EXPECT_EQ(stage.eye->farPlane, 1000) << shown;
    }

    // a cut-scene with a camera of its own
    Camera& film = SceneObject::Create("film").AddComponent<Camera>();
    film.sceneObject().SetTag("MainCamera");
    stage.eye->SetEnabled(false);
    quality->SetQualitySetting(0);
    stage.world.Frames(2);
    DestroyImmediate(film.sceneObject());
    stage.eye->SetEnabled(true);
    GameFrame::mapCameraChanged.Fire(&*stage.eye);
    stage.world.Frames(2);
    EXPECT_EQ(stage.eye->farPlane, 500);
}

TEST(GameConfigTest, TextsFindFontsAndSpritesByName) {
    RenderingWorld stage;
    RegisterInterfaceTypes();
    const Strong<GameConfigAsset> config = MakeAsset<GameConfigAsset>();
    const Strong<Font> title = Font::Load({"/usr/share/fonts/truetype/open-sans/OpenSans-Regular.ttf"});
    const Strong<SpriteAtlas> faces = MakeAsset<SpriteAtlas>();
    const Strong<Texture> yellow = Texture::From(Image(8, 8, Color::yellow));
    const Strong<Sprite> smile = Sprite::Make(yellow.get());
    smile->SetName("smile");
    faces->Add(smile);
    config->fontAssetDictionary["title"] = title;
    config->spriteAssetDictionary["faces"] = faces;
    GameConfigAsset::SetGlobalConfig(config);

    auto& text = stage.Put<TextMeshRenderer>();
    text.transform().SetPosition(stage.eye->transform().position() + stage.eye->transform().forward() * 5);
    text.SetFontSize(1);
    text.SetAlignment(TextAnchor::MiddleCenter);
    text.SetColor(Color::red);
    text.SetText(R"(<font="title">MM</font>M<sprite="faces" name="smile">)");
    text.ForceMeshUpdate();
    const TextMeshResult& info = text.textInfo();
    ASSERT_EQ(info.materialCount, 3);
    EXPECT_EQ(info.meshInfo[0].vertexCount, 4);
    EXPECT_EQ(info.meshInfo[1].vertexCount, 2 * 4);
    EXPECT_EQ(info.meshInfo[1].texture.get(), &title->texture(Font::Distances));
    EXPECT_EQ(info.meshInfo[2].texture.get(), yellow.get());
    stage.Frame();
    const auto count = [&](const Color& wanted) {
        int found = 0;
        for (int x = 0; x < stage.picture.width; ++x)
            for (int y = 0; y < stage.picture.height; ++y) found += bool(Near(stage.picture.At(x, y), wanted));
        return found;
    };
    EXPECT_GT(count(Color::red), 20);
    EXPECT_GT(count(Color::yellow), 100);
    EXPECT_EQ(count(Color::white), 0) << "letters must have the text's colour, whichever font draws them";
    GameConfigAsset::SetGlobalConfig(nullptr);
}

}  // namespace
}  // namespace client
