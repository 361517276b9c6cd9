// Dynamic resolution, and the panels on which developers try quality settings.
#include "client/render/quality/CustomQuality.h"
#include "client/render/quality/DynamicResolutionManager.h"
#include "client/render/quality/QualityUIControl.h"
#include "client/render/quality/R4OQualitySettingsUIBehaviour.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/text/Text.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

struct QualityPanelsTest : testing::Test {
    RenderingWorld stage;
    QualityPanelsTest() { RegisterInterfaceTypes(); }
    ~QualityPanelsTest() {
        DynamicResolution::isSupported = false;
        DynamicResolution::widthScale = DynamicResolution::heightScale = 1;
        DynamicResolution::timings.clear();
        Quality::SetLevel(Quality::level());
    }
};

TEST_F(QualityPanelsTest, ResolutionIsReducedWhileFramesTakeLong) {
    EXPECT_FALSE(stage.Put<DynamicResolutionManager>().isSupport());
    stage.Frame();
    EXPECT_FALSE(DynamicResolutionManager::Instance()->enabled()) << "this device doesn't support it";

    DynamicResolution::isSupported = true;
    auto& manager = stage.Put<DynamicResolutionManager>([](auto& made) { made.m_AutoDynamicResolution = true; });
    manager.m_DynamicResolutionLevel.back().scale = 0.3f;
    DynamicResolution::timings = {{.cpu = 90, .gpu = 90}, {}};
    double gpu, cpu;
    EXPECT_FALSE(manager.GetLatestTimings(gpu, cpu));
    EXPECT_FALSE(manager.GetLatestTimings(gpu, cpu)) << "the first two timings must be ignored";
    struct {
        double gpu, cpu;
        int level;
        float scale;
    } cases[] = {{30, 50, 2, 0.8f}, {33, 33, 1, 0.9f}, {95, 95, 5, 0.5f}, {20, 20, 0, 1}};
    for (const auto& each : cases) {
        DynamicResolution::timings = {{.cpu = each.cpu, .gpu = each.gpu}, {}};
        manager.DetermineResolution();
        EXPECT_EQ(manager.scaleIndex(), each.level) << each.gpu;
        EXPECT_EQ(DynamicResolution::widthScale, each.scale) << each.gpu;
    }
    manager.DynamicResolutionDown();
    EXPECT_EQ(manager.resolutionScale(), 0.9f);
    EXPECT_FALSE(manager.m_AutoDynamicResolution);
    for (float nonsense : {0.0f, -1.0f, NAN}) manager.ResizeBuffers(nonsense);
    EXPECT_EQ(manager.resolutionScale(), 0.9f);
    stage.world.TakeComplaints();
}

TEST_F(QualityPanelsTest, SliderChangesTheCurrentQualityTier) {
    R4OQualitySettings tier{.name = "tried", .m_FarClipPlaneMin = 10};
    R4OQualityGlobalSettings::SetCurrentSetting(&tier);
    stage.Put<R4OMapCameraDistanceLayerGlobalSettings>();
    SceneObject& panel = SceneObject::Create("panel");
    SceneObject& root = SceneObject::Create("Root", &panel.transform());
    SceneObject& section = SceneObject::Create("farClipPlaneRate", &root.transform());
    Slider& slider = SceneObject::Create("Slider", &section.transform()).AddComponent<Slider>();
    Text& told = SceneObject::Create("Desc", &section.transform()).AddComponent<Text>();
    SceneObject& switches = SceneObject::Create("switches", &root.transform());
    Toggle& gloss = SceneObject::Create("enableGloss", &switches.transform()).AddComponent<Toggle>();
    CanvasGroup& group = root.AddComponent<CanvasGroup>();
    panel.AddComponent<R4OQualitySettingsUIBehaviour>();
    stage.Frame();
    slider.SetValue(0.6f);
    gloss.SetIsOn(false);
    stage.Frame();
    EXPECT_EQ(stage.eye->farPlane, 180);
    EXPECT_THAT(told.text(), testing::HasSubstr(".farClipPlane=180"));
    EXPECT_FALSE(tier.enableGloss);

    R4OQualityGlobalSettings::SetTemperatureSettings({.farClipPlanePercent = 0.3f}, 1);
    panel.GetComponent<R4OQualitySettingsUIBehaviour>()->RefreshUI();
    stage.Frame();
    EXPECT_NEAR(slider.value(), 0.3f, 1e-5f);
    EXPECT_EQ(tier.m_FarClipPlanePercent, 0.6f) << "the limit for a hot phone must not change the tier's own value";
    R4OQualityGlobalSettings::SetTemperatureSettings({}, 0);
    group.SetAlpha(0);
    stage.Frame();
    EXPECT_FALSE(root.activeSelf());
    R4OQualityGlobalSettings::SetCurrentSetting(nullptr);
}

TEST_F(QualityPanelsTest, EngineQualityPanelSetsTexturesAndAntiAliasing) {
    Slider& textures = SceneObject::Create("textures").AddComponent<Slider>();
    textures.SetMaxValue(3);
    Toggle& smooth = SceneObject::Create("smooth").AddComponent<Toggle>();
    stage.Put<QualityUIControl>([&](QualityUIControl& made) {
        made.m_TextureSlider = &textures;
        made.m_AliasingToggle = &smooth;
    });
    EXPECT_EQ(textures.value(), float(CustomQuality::textureQuality()));
    textures.SetValue(1);
    EXPECT_EQ(Quality::current().textureLimit, 2);
    smooth.SetIsOn(!smooth.isOn());
    EXPECT_EQ(CustomQuality::antiAliasing(), smooth.isOn());
}

}  // namespace
}  // namespace client
