// Windows that blur their background, checked by pixels: one half of the screen is white, the other black.
#include "client/frame/GameFrame.h"
#include "client/frame/config/SceneDefault.h"
#include "client/gui/GUITypes.h"
#include "client/gui/blur/CSGUBlurScreenCanvas.h"
#include "client/gui/blur/CSGUIBlurScreenShotCanvas.h"
#include "client/gui/blur/CSGUIGrabPassBlur.h"
#include "client/gui/blur/CSGUIRenderTextureBurn.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/gui/masks/GUIMasks.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/live/MapManager.h"
#include "engine/content/Template.h"
#include "engine/core/Instantiate.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct BlurTest : testing::Test {
    TestScreen screen{160, 120};
    Camera* eye;

    BlurTest() {
        Tweens::Install(screen.world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        eye = &SceneObject::Create("eye").AddComponent<Camera>();
        eye->clearFlags = CameraClearFlags::SolidColor;
        eye->backgroundColor = Color::black;
        GameFrame::UICamera = {};
        GameFrame::UICamera.AddCamera(eye);
        Canvas& wall = SceneObject::Create("wall").AddComponent<Canvas>();
        wall.SetKind(CanvasKind::Camera);
        wall.SetCamera(eye);
        UIImage& white = SceneObject::Create("white", &wall.transform()).AddComponent<UIImage>();
        white.rectTransform().SetAnchors({0, 0}, {0.5f, 1});
        white.rectTransform().SetSizeDelta({});
        white.rectTransform().SetAnchoredPosition({});
    }
    ~BlurTest() override { GameFrame::UICamera = {}; }
    // Returns the brightness right beside the middle, on the dark side.
    float edge() { return screen.At(0.51f, 0.5f).r; }
};

TEST_F(BlurTest, LiveBlurGrowsAndEndsWithItsWindow) {
    // This component is left over from an earlier window.
    eye->sceneObject().AddComponent<CSGUIGaussianBlurScreenShot>().SetEnabled(false);
    screen.Frame();
    EXPECT_LT(edge(), 0.05f);
    auto& window = SceneObject::Create("window").AddComponent<CSGUBlurScreenCanvas>(
        [](CSGUBlurScreenCanvas& made) { made.m_CameraMode = CameraMode::UICamera; });
    for (int i = 0; i < 30; ++i) screen.Frame();
    EXPECT_GT(edge(), 0.1f);
    EXPECT_NEAR(eye->sceneObject().GetComponents<GaussianBlurEffect>().back()->amount, 1, 0.05f);
    auto& over = SceneObject::Create("over it").AddComponent<CSGUBlurScreenCanvas>(
        [](CSGUBlurScreenCanvas& made) { made.m_CameraMode = CameraMode::UICamera; });
    over.SetEnabled(false);
    screen.Frame();
    EXPECT_GT(edge(), 0.1f) << "the first window is still open";
    window.SetEnabled(false);
    screen.Frame();
    EXPECT_LT(edge(), 0.05f);
}

TEST_F(BlurTest, HiddenWindowDoesNotBlur) {
    auto& window = SceneObject::Create("window").AddComponent<CSGUIWindowLua>();
    SceneObject::Create("back", &window.transform()).AddComponent<CSGUBlurScreenCanvas>([](CSGUBlurScreenCanvas& made) {
        made.m_CameraMode = CameraMode::UICamera;
    });
    for (const bool isShown : {true, false, true, false}) {
        window.SetVisible(isShown);
        for (int i = 0; i < 30; ++i) screen.Frame();
        EXPECT_EQ(edge() > 0.1f, isShown);
    }
    const auto page = Template::FromJson(R"({"components": {"Lua.CSGUIWindowLua": {}}, "children": [
        {"components": {"CSGUI.CSGUBlurScreenCanvas": {"m_CameraMode": "UICamera"}}}]})");
    Instantiate(page->root(), {.parent = &window.transform()});
    for (int i = 0; i < 30; ++i) screen.Frame();
    EXPECT_LT(edge(), 0.1f) << "a page may be loaded after its window has been hidden";
    DestroyImmediate(window.sceneObject());
    screen.Frame();
    EXPECT_LT(edge(), 0.1f);
}

TEST_F(BlurTest, MaskedWindowsDoNotBlurWheneverTheyWereOpened) {
    constexpr int windows = int(GUIWindowType::WindowUI), dialogs = int(GUIWindowType::DialogUI);
    auto& masks = SceneObject::Create("masks").AddComponent<CSGUIMaskManager>();
    SceneObject& layer = SceneObject::Create("windows");
    SceneObject& inner = SceneObject::Create("dialogs", &layer.transform());
    layer.AddComponent<GUIMaskByScale>([](GUIMaskByScale& made) { made.windowType = windows; });
    inner.AddComponent<GUIMaskByScale>([](GUIMaskByScale& made) { made.windowType = dialogs; });
    screen.Frame();
    const auto isBlurred = [&] {
        for (int i = 0; i < 30; ++i) screen.Frame();
        return edge() > 0.1f;
    };
    const auto window = Template::FromJson(R"({"components": {"Lua.CSGUIWindowLua": {}}, "children": [
        {"components": {"CSGUI.CSGUBlurScreenCanvas": {"m_CameraMode": "UICamera"}}}]})");
    for (const int masked : {0, windows, dialogs, 0}) {
        masks.MaskWindow(masked);
        Instantiate(window->root(), {.parent = &inner.transform()});
        EXPECT_EQ(isBlurred(), masked == 0) << masked;
        masks.UnMaskWindow(masked);
    }
    masks.MaskWindow(windows);
    masks.MaskWindow(dialogs);
    masks.UnMaskWindow(windows);
    EXPECT_FALSE(isBlurred()) << "the other layer is still masked";
    for (CSGUIWindowLua* each : inner.GetComponentsInChildren<CSGUIWindowLua>()) each->SetVisible(false);
    masks.UnMaskWindow(dialogs);
    EXPECT_FALSE(isBlurred()) << "a script has hidden the windows meanwhile";
}

TEST_F(BlurTest, BlurredScreenshotIsTakenAndTheCameraRestored) {
    RawImage& shown = screen.Add<RawImage>("shown", {0, 0, 160, 120});
    eye->cullingMask = 0xFF;
    auto& window =
        SceneObject::Create("window").AddComponent<CSGUIBlurScreenShotCanvas>([&](CSGUIBlurScreenShotCanvas& made) {
            made.m_CameraMode = CameraMode::UICamera;
            made.m_RawImage = &shown;
            made.m_IsExcludeLayers = true;
            made.m_ExcludeLayers = 0x180;
        });
    EXPECT_EQ(eye->cullingMask, 0x17F) << "the excluded layers must be inverted";
    screen.Frame();
    EXPECT_EQ(eye->cullingMask, 0xFF);
    ASSERT_TRUE(shown.texture());
    EXPECT_EQ(shown.texture()->width(), 80);
    for (const bool isAnew : {false, true}) {
        SCOPED_TRACE(isAnew);
        // All objects of the graphics device become invalid, as when a phone drops its textures.
        if (isAnew) NullDevice();
        for (int i = 0; i < 2; ++i) screen.Frame();
        EXPECT_GT(edge(), 0.1f);
    }
    window.SetEnabled(false);
    window.SetEnabled(true);
    window.SetEnabled(false);
    EXPECT_EQ(eye->cullingMask, 0xFF) << "the window was closed before the end of the frame";
}

TEST_F(BlurTest, MapIsDrawnAgainWhileItsBlurredPictureFadesOut) {
    SceneDefault::DeclareNames();
    Register<MapManager>("MapManager");
    Register<CineMapCamera>("CineMapCamera");
    MapManager::Instance();
    SceneObject& camera = SceneObject::Create("map camera");
    eye->transform().SetParent(&camera.transform());
    camera.AddComponent<CineMapCamera>();
    auto& window = SceneObject::Create("window").AddComponent<CSGUIWindowLua>();
    RawImage& shown = screen.Add<RawImage>("shown", {0, 0, 160, 120});
    SceneObject::Create("back", &window.transform()).AddComponent<CSGUIBlurScreenShotCanvas>([&](auto& made) {
        made.m_CameraMode = CameraMode::UICamera;
        made.m_RawImage = &shown;
    });
    for (int i = 0; i < 2; ++i) screen.Frame();
    EXPECT_FALSE(eye->enabled());
    window.WindowKillTime = 1;
    for (int time = 0; time < 2; ++time) {
        window.Close();
        screen.Frame();
        EXPECT_TRUE(eye->enabled());
        window.Show();
        screen.Frame();
        EXPECT_FALSE(eye->enabled()) << "the window covers the map again";
    }
}

TEST_F(BlurTest, WindowsOpenedTogetherShareOneScreenshot) {
    eye->cullingMask = 0xFF;
    std::vector<RawImage*> shown;
    std::vector<CSGUIBlurScreenShotCanvas*> windows;
    for (const char* name : {"first", "second", "third"}) {
        shown.push_back(&screen.Add<RawImage>(name, {0, 0, 160, 120}));
        windows.push_back(&SceneObject::Create(name).AddComponent<CSGUIBlurScreenShotCanvas>([&](auto& made) {
            made.m_CameraMode = CameraMode::UICamera;
            made.m_RawImage = shown.back();
            made.m_IsExcludeLayers = true;
            made.m_ExcludeLayers = 0x80;
        }));
    }
    EXPECT_EQ(eye->cullingMask, 0x7F);
    windows[0]->SetEnabled(false);  // The other two windows still wait for the screenshot.
    screen.Frame();
    EXPECT_EQ(eye->cullingMask, 0xFF);
    EXPECT_FALSE(eye->GetComponent<CSGUIGaussianBlurScreenShot>()->enabled());
    EXPECT_TRUE(shown[1]->texture());
    EXPECT_TRUE(shown[2]->texture());
}

TEST_F(BlurTest, ShadowsReturnAfterTheLastScreenshot) {
    Register<ShadowMgr>("ShadowMgr");
    Register<ShadowReceiver>("ShadowReceiver");
    SceneObject::Create("shadows").AddComponent<ShadowMgr>().SetShadowType(ProjectorShadowType::eNone);
    SceneObject &ground = SceneObject::Create("ground"), &unseen = SceneObject::Create("hidden by its map");
    for (SceneObject* each : {&ground, &unseen}) {
        each->AddComponent<MeshRenderer>();
        each->AddComponent<ShadowReceiver>();
    }
    unseen.SetActive(false);
    std::vector<CSGUIBlurScreenShotCanvas*> windows;
    for (const char* name : {"first", "second"})
        windows.push_back(&SceneObject::Create(name).AddComponent<CSGUIBlurScreenShotCanvas>([&](auto& made) {
            made.m_CameraMode = CameraMode::UICamera;
            made.m_RawImage = &screen.Add<RawImage>(name, {0, 0, 160, 120});
            made.m_HideShadows = true;
        }));
    EXPECT_FALSE(ground.activeSelf());
    windows[0]->SetEnabled(false);
    EXPECT_FALSE(ground.activeSelf()) << "the other window is still waiting";
    windows[1]->SetEnabled(false);
    EXPECT_TRUE(ground.activeSelf());
    EXPECT_FALSE(unseen.activeSelf());
}

TEST_F(BlurTest, BackgroundCameraStaysEnabledUntilItsLastRelease) {
    SceneObject& object = SceneObject::Create("background");
    Camera& camera = object.AddComponent<Camera>();
    auto& manager = object.AddComponent<CSGUIGrabPassBlurManager>();
    EXPECT_FALSE(camera.enabled());
    manager.UnuseBackgroundCamera();
    manager.UseBackgroundCamera();
    manager.UseBackgroundCamera();
    manager.UnuseBackgroundCamera();
    EXPECT_TRUE(camera.enabled());
    manager.UnuseBackgroundCamera();
    EXPECT_FALSE(camera.enabled());
}

TEST_F(BlurTest, DrawnBackgroundIsGrabbedAndBlurred) {
    RawImage &grab = screen.Add<RawImage>("grab", {0, 0, 1, 1}),
             &shown = screen.Add<RawImage>("shown", {0, 0, 160, 120});
    shown.SetEnabled(false);
    const Strong<Shader> grabs = Shader::From(
        "#pragma shader Test/Grab\n#pragma grab _UIBackgroundTexture\n#pragma queue transparent\n#pragma blend alpha\n"
        "#pragma vertex\nvoid main() { gl_Position = vec4(0.0); }\n#pragma fragment\nvoid main() { fragColor = "
        "vec4(0.0); }\n",
        "test");
    GaussianBlurEffect& blur = SceneObject::Create("blur").AddComponent<GaussianBlurEffect>();
    Shader::globals().SetTexture("_UIBackgroundTexture", &Texture::white());  // left over from an earlier window
    auto& window = SceneObject::Create("window").AddComponent<CSGUIGrabPassBlur>([&](CSGUIGrabPassBlur& made) {
        made.m_GrabPassRawImage = &grab;
        made.m_RenderingRawImage = &shown;
        made.m_GrabPassMaterial = MakeAsset<Material>(grabs.get());
        made.m_BlurMaterial = &blur.blurMaterial();
        made.m_RenderOnce = true;
        made.m_FadeInTime = 0.01f;
    });
    Render::draws = false;  // as in a minimized window
    for (int i = 0; i < 4; ++i) screen.world.Frame(0.02f);
    EXPECT_FALSE(shown.texture());
    Render::draws = true;
    for (const bool isAnew : {false, true}) {
        SCOPED_TRACE(isAnew);
        if (isAnew) NullDevice();  // All objects of the graphics device become invalid.
        for (int i = 0; i < 4; ++i) screen.Frame();
        EXPECT_FALSE(grab.enabled());
        ASSERT_TRUE(shown.texture());
        EXPECT_EQ(shown.texture()->width(), 80);
        EXPECT_GT(edge(), 0.05f);
    }
    window.SetEnabled(false);
    EXPECT_FALSE(shown.texture());
}

TEST_F(BlurTest, BurnEffectUsesItsOwnMaterial) {
    const Strong<Material> source = MakeAsset<Material>(nullptr);
    source->SetFloat("_BurnAmount", 0.25f);
    UIImage& paper = screen.Add<UIImage>("paper", {0, 0, 10, 10});
    auto& burn = paper.sceneObject().AddComponent<CSGUIRenderTextureBurn>(
        [&](CSGUIRenderTextureBurn& made) { made.m_SrcMaterial = source; });
    EXPECT_EQ(burn.m_BurnAmount, 0.25f);
    burn.m_BurnAmount = 0.75f;
    screen.Frame();
    EXPECT_EQ(paper.material()->GetFloat("_BurnAmount"), 0.75f);
    EXPECT_EQ(source->GetFloat("_BurnAmount"), 0.25f);
}

}  // namespace
}  // namespace client
