// Touches on a canvas before a camera, where one unit is two pixels.
#include "client/gui/GUITypes.h"
#include "client/ui/UITypes.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "client/ui/touch/ClickZoom.h"
#include "client/ui/touch/UIPolygon.h"
#include "engine/input/Input.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

TEST(CameraCanvasTest, PinchesDragsAndPressesFollowTheFingerOnACameraCanvas) {
    TestScreen screen;
    Hands hands;
    Input::Install(screen.world);
    RegisterGUITypes();
    RegisterUITypes();
    Register<PolygonCollider>("engine.PolygonCollider");
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    eye.transform().SetPosition({3, 4, -10});
    eye.transform().SetEulerAngles({10, 20, 0});
    screen.canvas->SetKind(CanvasKind::Camera);
    screen.canvas->SetCamera(&eye);
    screen.canvas->SetScaleFactor(2);
    screen.world.Frame(0.02f);
    const auto seenAt = [&](const Vec2& at, const Transform& what) {
        EXPECT_LT((ScreenPlace::Of(what.position(), &eye) - at).length(), 0.5f) << what.name();
    };
    RectTransform& picture = screen.Add<UIImage>("picture", {50, 50, 200, 200}).rectTransform();
    auto& zoom = picture.sceneObject().AddComponent<ClickZoom>();
    zoom.rectTrans = &picture;
    PointerEventData event;
    seenAt({100, 100}, picture);
    hands.Touch(0, {200, 200});
    hands.Touch(1, {300, 200});
    screen.world.Frame(0.02f);
    hands.Move(1, {340, 200});
    screen.world.Frame(0.02f);
    zoom.OnDrag(event);
    EXPECT_NEAR(picture.localScale().x, 1.1f, 1e-5f);
    seenAt({200, 200}, picture);
    EXPECT_LT((picture.pivot() - Vec2(0.25f, 0.25f)).length(), 0.01f);

    auto& item = screen.Add<UIImage>("item", {0, 0, 25, 25}).sceneObject().AddComponent<CSGUIDragMoveItem>();
    item.m_MoveItem = &screen.Add<UIImage>("moved", {0, 0, 25, 25}).rectTransform();
    item.SetListTargetRectTrans({&screen.Add<UIImage>("far", {300, 250, 25, 25}).rectTransform(),
                                 &screen.Add<UIImage>("near", {150, 150, 25, 25}).rectTransform()});
    int met = -1;
    item.OnOverlapsAction = [&](int target) { met = target; };
    item.OnBeginDrag(event);
    event.position = {290, 290};
    item.OnDrag(event);
    seenAt({290, 290}, *item.m_MoveItem);
    item.OnEndDrag(event);
    EXPECT_EQ(met, 1);

    UIPolygon& valley = screen.Add<UIPolygon>("valley", {50, 50, 50, 50});
    valley.sceneObject().AddComponent<PolygonCollider>().points = {{0, 0}, {50, 0}, {0, 50}};
    EXPECT_TRUE(valley.IsRaycastLocationValid({120, 120}, &eye));
    EXPECT_FALSE(valley.IsRaycastLocationValid({180, 180}, &eye));
    EXPECT_FALSE(valley.IsRaycastLocationValid({90, 120}, &eye));
}

}  // namespace
}  // namespace client
