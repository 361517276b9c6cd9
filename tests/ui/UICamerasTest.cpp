// Cameras for windows, effects between images, and elements that stay over objects in the world.
#include "client/effects/EffectTypes.h"
#include "client/effects/play/SortOrderedRenderAgent.h"
#include "client/frame/GameFrame.h"
#include "client/ui/UITypes.h"
#include "client/ui/models/BottomUICameraCtrl.h"
#include "client/ui/models/FollowCamera.h"
#include "client/ui/models/UI3DWorldToUIPosition.h"
#include "engine/ui/events/EventSystem.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct UICamerasTest : testing::Test {
    TestScreen screen;
    UICamerasTest() {
        RegisterUITypes();
        RegisterEffectTypes();
        Register<SortOrderedRenderAgent>("SortOrderedRenderAgent");
    }
    void Frame() { screen.world.Frame(0.02f); }
};

TEST_F(UICamerasTest, CameraFollowsItsTarget) {
    FollowCamera& camera = SceneObject::Create("eye").AddComponent<FollowCamera>();
    Transform& eye = camera.transform();
    camera.SetCamera(2, {0.5f, 1, 25}, {0, 30, 0}, nullptr);
    EXPECT_EQ(camera.mCamera->orthographicSize, 2);
    EXPECT_LT((eye.localPosition() - Quat::Euler({0, 150, 0}) * Vec3{0.5f, 1, -10}).length(), 1e-5f);
    EXPECT_FALSE(camera.FollowMode());

    Transform& head = SceneObject::Create("head").transform();
    camera.SetCamera(1, {0, 0, 0}, {}, &head);
    const Vec3 before = eye.position();
    head.SetPosition({0.3f, 0, 0});
    Frame();
    EXPECT_EQ(eye.position(), before) << "small movements don't move the camera";
    head.SetPosition({0.5f, 0, 0});
    Frame();
    EXPECT_NEAR(eye.position().x, before.x + 0.5f, 1e-5f);

    Camera& stand = SceneObject::Create("stand").AddComponent<Camera>();
    stand.sceneObject().AddComponent<CSGUI3DDisplayStandFollowCamera>();
    EXPECT_FALSE(stand.orthographic);
    EXPECT_EQ(stand.cullingMask, -1);
}

TEST_F(UICamerasTest, EffectsAndImagesAreSortedByTheHierarchy) {
    screen.canvas->SetSortingOrder(100);
    SortOrderedRenderAgent::SetRoot(screen.canvas->sceneObject());
    UIImage& slot = screen.Add<UIImage>("slot", {100, 100, 100, 100});
    SceneObject& spark = SceneObject::Create("spark", &slot.transform());
    auto& effect =
        spark.AddComponent<SortOrderedRenderAgent>([](SortOrderedRenderAgent& agent) { agent.isUIEffect = true; });
    spark.transform().SetPosition({150, 150, 0});
    UIImage& lid = screen.Add<UIImage>("lid", {140, 140, 20, 20});
    UIImage& other = screen.Add<UIImage>("other", {300, 300, 20, 20});
    auto& bar = screen.Add<UIImage>("bar", {0, 0, 9, 9})
                    .sceneObject()
                    .AddComponent<SortOrderedRenderAgent>([](SortOrderedRenderAgent& agent) { agent.isUI = true; });
    Frame();
    SortOrderedRenderAgent::CheckUIEffectPosCoverUI();
    ASSERT_TRUE(lid.GetComponent<SortOrderedRenderAgent>());
    EXPECT_FALSE(other.GetComponent<SortOrderedRenderAgent>());
    Frame();
    EXPECT_EQ(screen.canvas->GetComponent<SortOrderedRenderAgent>()->order(), 100);
    EXPECT_EQ(effect.order(), 101);
    EXPECT_EQ(lid.GetComponent<SortOrderedRenderAgent>()->order(), 102);
    EXPECT_EQ(bar.GetComponent<Canvas>()->sortingOrder(), 103);
    EXPECT_TRUE(bar.GetComponent<GraphicRaycaster>());
}

TEST_F(UICamerasTest, ElementStaysOverItsObjectInTheWorld) {
    SceneObject &eye = SceneObject::Create("Eye"), &helmet = SceneObject::Create("Helmet");
    Camera& camera = eye.AddComponent<Camera>();
    helmet.transform().SetPosition({0, 0, 10});
    int snaps = 0;
    auto& label = screen.Add<UIImage>("label", {10, 10, 10, 10})
                      .sceneObject()
                      .AddComponent<UI3DWorldToUIPosition>([](UI3DWorldToUIPosition& made) {
                          made.nodePathName = "Helmet";
                          made.cameraPathName = "Eye";
                          made.snapOnce = false;
                      });
    label.m_OnFirstSnap.listeners.Add([&] { ++snaps; });
    Frame();
    EXPECT_EQ(snaps, 0) << "the anchors don't exist yet";
    eye.AddComponent<UI3DWorldToUIAnchor>();
    helmet.AddComponent<UI3DWorldToUIAnchor>();
    Frame();
    const Vec3 middle = label.transform().position();
    EXPECT_NEAR(middle.x, 400, 0.5f);
    helmet.transform().SetPosition({1, 0, 10});
    Frame();
    EXPECT_GT(label.transform().position().x, middle.x + 10);
    const Vec3 last = label.transform().position();
    camera.transform().SetPosition({0, 0, 20});
    Frame();
    EXPECT_EQ(label.transform().position(), last) << "behind the camera, the position would be mirrored";
    EXPECT_EQ(snaps, 1);
}

TEST_F(UICamerasTest, HudCanvasesGetTheLowestCamera) {
    SceneObject& root = SceneObject::Create("root");
    Camera& lowest = SceneObject::Create("camera", &root.transform()).AddComponent<Camera>();
    lowest.sceneObject().AddComponent<BottomUICameraCtrl>().uicamera = &lowest;
    Frame();
    Canvas& names = SceneObject::Create("HUDHPNameCanvas(Clone)", &root.transform()).AddComponent<Canvas>();
    Canvas& numbers =
        SceneObject::Create("preload/hud/hudflowcanvas.ab(Clone)", &root.transform()).AddComponent<Canvas>();
    Frame();
    EXPECT_EQ(names.camera(), &lowest);
    EXPECT_EQ(numbers.camera(), &lowest);
    EXPECT_EQ(names.kind(), CanvasKind::Camera);
    names.SetCamera(nullptr);
    Frame();
    EXPECT_EQ(names.camera(), &lowest);

    CSGUI3DLockToXZ& sign = SceneObject::Create("sign").AddComponent<CSGUI3DLockToXZ>();
    sign.lockDir = {5, 3, 0};
    Frame();
    EXPECT_NEAR(sign.transform().eulerAngles().y, 90, 0.01f);
}

}  // namespace
}  // namespace client
