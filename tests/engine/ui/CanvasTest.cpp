#include "engine/ui/Canvas.h"

#include "engine/platform/DeviceInfo.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/InterfaceTweens.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/TweenAnimation.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

UIImage& Box(TestScreen& screen, const Rect& place, const Color& color, Transform* parent = nullptr) {
    UIImage& box = screen.Add<UIImage>("box", place, parent);
    box.SetColor(color);
    return box;
}

TEST(CanvasTest, LaterSiblingsAreDrawnAboveEarlierOnes) {
    TestScreen screen;
    UIImage& red = Box(screen, {100, 100, 200, 100}, Color::red);
    UIImage& green = Box(screen, {200, 150, 200, 100}, Color::green);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(150, 120), Color::red));
    EXPECT_TRUE(Near(screen.picture.At(250, 180), Color::green)) << "later siblings lie above";
    EXPECT_EQ(red.rectTransform().position(), Vec3(100, 100, 0)) << "world positions are screen pixels";
    EXPECT_LT(red.depth(), green.depth());

    green.transform().SetAsFirstSibling();
    green.transform().SetLocalScale({0, 0, 0});
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(250, 180), Color::red));
    EXPECT_TRUE(Near(screen.picture.At(350, 220), Color::black)) << "scale 0 hides";
    green.transform().SetLocalScale(Vec3::one);
    red.SetEnabled(false);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(250, 180), Color::green));
    EXPECT_TRUE(Near(screen.picture.At(150, 120), Color::black));
}

TEST(CanvasTest, UnchangedScreenRebuildsNothing) {
    TestScreen screen;
    std::vector<UIImage*> boxes;
    for (int i = 0; i < 40; ++i)
        boxes.push_back(&Box(screen, {float(i % 8) * 60, float(i / 8) * 60, 50, 50}, Color::blue));
    screen.Frame();
    const CanvasPicture& picture = screen.canvas->picture();
    EXPECT_EQ(picture.batchCount(), 1u) << "equal materials are drawn in one call";
    const int64_t builds = picture.builds, built = Interface::meshesBuilt();
    screen.Frame();
    screen.Frame();
    EXPECT_EQ(picture.builds, builds);
    EXPECT_EQ(Interface::meshesBuilt(), built);
    boxes[3]->SetColor(Color::red);
    screen.Frame();
    EXPECT_EQ(picture.builds, builds) << "a changed color rebuilds one element alone";
    EXPECT_EQ(Interface::meshesBuilt(), built + 1);
    EXPECT_TRUE(Near(screen.picture.At(200, 20), Color::red));
}

TEST(CanvasTest, GroupsFadeAndMasksClipTheirChildren) {
    TestScreen screen;
    CanvasGroup& group = screen.Add<CanvasGroup>("group", {0, 0, 400, 400});
    group.SetAlpha(0.5f);
    Box(screen, {0, 0, 100, 100}, Color::white, &group.transform());
    RectMask& mask = screen.Add<RectMask>("mask", {200, 0, 50, 50});
    UIImage& cut = Box(screen, {0, 0, 100, 100}, Color::green, &mask.transform());
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::gray));
    EXPECT_TRUE(Near(screen.picture.At(225, 25), Color::green));
    EXPECT_TRUE(Near(screen.picture.At(275, 25), Color::black));
    group.SetEnabled(false);  // A disabled group fades nothing.
    RectTransform::Of(mask.sceneObject()).SetAnchoredPosition({230, 0});
    cut.rectTransform().SetAnchoredPosition({-20, 0});
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::white));
    EXPECT_TRUE(Near(screen.picture.At(225, 25), Color::black));
    EXPECT_TRUE(Near(screen.picture.At(275, 25), Color::green));
}

TEST(CanvasTest, ReplacementOfADestroyedComponentTakesEffectAtOnce) {
    TestScreen screen;
    SceneObject& object = SceneObject::Create("window", &screen.canvas->transform());
    screen.SetPlace(RectTransform::Of(object), {0, 0, 100, 100});
    UIImage& picture = object.AddComponent<UIImage>();
    picture.SetColor(Color::red);
    CanvasGroup& group = object.AddComponent<CanvasGroup>();
    RectMask& mask = object.AddComponent<RectMask>();
    UIImage& inside = Box(screen, {50, 50, 100, 100}, Color::green, &object.transform());
    screen.Frame();
    for (Component* old : std::initializer_list<Component*>{&picture, &group, &mask}) Destroy(*old);
    object.AddComponent<UIImage>().SetColor(Color::blue);
    object.AddComponent<CanvasGroup>().SetAlpha(0.5f);
    object.AddComponent<RectMask>();
    screen.Frame();
    inside.rectTransform().SetAnchoredPosition({60, 60});
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(20, 20), Color::blue * 0.5f));
    EXPECT_TRUE(Near(screen.picture.At(80, 80), {0, 0.5f, 0.25f, 1}));
    EXPECT_TRUE(Near(screen.picture.At(120, 80), Color::black));
}

TEST(CanvasTest, NewTextureOfAMaterialIsShown) {
    TestScreen screen;
    UIImage& box = Box(screen, {0, 0, 100, 100}, Color::white);
    const Strong<Material> own = box.usualLook().Copy();
    const Strong<Texture> red = Texture::From(Image(4, 4, Color::red)), blue = Texture::From(Image(4, 4, Color::blue));
    own->SetTexture("_MainTex", red.get());
    box.SetMaterial(own.get());
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::red));
    own->SetTexture("_MainTex", blue.get());
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::blue));
}

TEST(CanvasTest, SmallMovesAreDrawnOnWorldCanvases) {
    TestScreen screen;
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    eye.orthographic = true;
    eye.orthographicSize = 0.03f;
    eye.nearPlane = 0.01f;
    screen.canvas->SetKind(CanvasKind::World);
    RectTransform& sign = screen.canvas->rectTransform();
    sign.SetSizeDelta({0.08f, 0.06f});
    sign.SetPosition({0, 0, 1});
    sign.SetLocalScale(Vec3::one);
    UIImage& box = Box(screen, {0, 0, 0.01f, 0.06f}, Color::red);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(50, 300), Color::red));
    for (int i = 1; i <= 8; ++i) {
        box.rectTransform().SetAnchoredPosition({0.005f * float(i), 0});
        screen.Frame();
    }
    EXPECT_TRUE(Near(screen.picture.At(450, 300), Color::red));
}

TEST(CanvasTest, CameraCanvasNeedsItsCameraAndSortsNestedCanvases) {
    TestScreen screen;
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    eye.orthographic = true;
    eye.orthographicSize = 5;
    eye.clearFlags = CameraClearFlags::SolidColor;
    eye.backgroundColor = Color::black;
    eye.transform().SetPosition({50, 0, 0});
    screen.canvas->SetKind(CanvasKind::Camera);
    Box(screen, {0, 0, 100, 100}, Color::red);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::black)) << "nothing is drawn while the camera is missing";
    EXPECT_NEAR(screen.canvas->transform().lossyScale().y, 10.0f / 600, 1e-5f)
        << "but the canvas already has its place in the world";
    screen.canvas->SetCamera(&eye);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::red));
    EXPECT_NEAR(screen.canvas->transform().position().x, 50, 1e-3f);
    EXPECT_NEAR(screen.canvas->transform().position().z, 100, 1e-3f);

    // A nested canvas draws at its place among its siblings, until it has a sorting order of its own.
    Canvas& inner = screen.Add<Canvas>("inner", {0, 0, 800, 600});
    inner.transform().SetAsFirstSibling();
    Box(screen, {50, 0, 100, 100}, Color::green, &inner.transform());
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(75, 50), Color::red));
    EXPECT_TRUE(Near(screen.picture.At(125, 50), Color::green));
    inner.SetOverrideSorting(true);
    inner.SetSortingOrder(1);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(75, 50), Color::green));
    inner.sceneObject().SetLayer(21);
    eye.cullingMask = ~(1 << 21);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(75, 50), Color::red)) << "the camera doesn't see the nested canvas's layer";
    screen.canvas->SetPlaneDistance(-1);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(75, 50), Color::black)) << "the canvas lies behind the camera";
}

TEST(CanvasTest, TweensFadeGroupsAndMoveElements) {
    TestScreen screen;
    CanvasGroup& group = screen.Add<CanvasGroup>("group", {0, 0, 100, 100});
    UIImage& box = Box(screen, {0, 0, 100, 100}, Color::white, &group.transform());
    InterfaceTweens::Fade(group, 0, 1).SetEase(Ease::Linear);
    InterfaceTweens::MoveAnchored(box.rectTransform(), {200, 0}, 1).SetEase(Ease::Linear);
    Tweens::Advance(0.5f, 0.5f);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(150, 50), Color::gray));
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::black));
    Destroy(box.sceneObject());
    screen.Frame();
    Tweens::Advance(1, 1);
    EXPECT_EQ(group.alpha(), 0);
}

TEST(CanvasTest, TweenAnimationsPlayForwardAndBackward) {
    TestScreen screen;
    Tweens::Clear();
    UIImage& box = Box(screen, {0, 0, 100, 100}, Color::white);
    TweenAnimation& press = box.sceneObject().AddComponent<TweenAnimation>([](TweenAnimation& made) {
        made.animationType = TweenAnimationType::Scale;
        made.easeType = Ease::Linear;
        made.autoPlay = false;
        made.SetValues(1, 1.2f);
    });
    press.PlayForward();
    Tweens::Advance(0.5f, 0.5f);
    EXPECT_FLOAT_EQ(box.transform().localScale().x, 1.1f);
    Tweens::Advance(1, 1);
    press.PlayBackward();
    Tweens::Advance(0.75f, 0.75f);
    EXPECT_FLOAT_EQ(box.transform().localScale().x, 1.05f);
    press.SetValues(2, 4);
    press.Build();  // Build() applies the new values, but doesn't start the animation.
    Tweens::Advance(1, 1);
    EXPECT_FLOAT_EQ(box.transform().localScale().x, 1.05f);
    press.Play();
    Tweens::Advance(0.5f, 0.5f);
    EXPECT_FLOAT_EQ(box.transform().localScale().x, 3);

    press.animationType = TweenAnimationType::Color;
    press.Build();
    press.Play();
    Tweens::Advance(0.5f, 0.5f);
    EXPECT_EQ(box.color().a, 1) << "a start value for scales is no alpha value";
    press.animationType = TweenAnimationType::PunchScale;
    press.Build();
    press.Play();
    Tweens::Advance(0.05f, 0.05f);
    EXPECT_GT(box.transform().localScale().x, 3.5f) << "a punch starts from the current scale";
}

TEST(CanvasTest, DisabledNestedCanvasShowsNothing) {
    TestScreen screen;
    Canvas& inner = screen.Add<Canvas>("inner", {0, 0, 800, 600});
    Box(screen, {0, 0, 100, 100}, Color::green, &inner.transform());
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::green));
    inner.SetEnabled(false);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::black));
    DestroyImmediate(inner);  // Without the nested canvas, the canvas above it draws the elements.
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::green));
    Render::SetResolution(400, 300);
    screen.Frame();
    EXPECT_EQ(screen.picture.width, 400);
    EXPECT_EQ(screen.canvas->rectTransform().size(), Vec2(400, 300));
    EXPECT_EQ(Render::safeArea().size(), Vec2(400, 300));
    // The safe area is given in the device's own pixels, as a phone reports it.
    Render::SetSafeArea(Rect{100, 0, 700, 600});
    EXPECT_EQ(Render::safeArea().x, 50);
    EXPECT_EQ(Render::safeArea().size(), Vec2(350, 300));
    Render::SetSafeArea({});
    Render::SetResolution(0, 0);
}

TEST(CanvasTest, ScalerFollowsTheScreenSize) {
    TestScreen screen;  // The screen has 800 x 600 pixels.
    CanvasScaler& scaler = screen.canvas->sceneObject().AddComponent<CanvasScaler>();
    scaler.scaleMode = ScaleMode::ScaleWithScreenSize;
    scaler.referenceResolution = {1600, 900};
    struct Case {
        ScreenMatchMode mode;
        float match, factor;
    };
    for (const Case& each : {Case{ScreenMatchMode::MatchWidthOrHeight, 0, 0.5f},
                             {ScreenMatchMode::MatchWidthOrHeight, 1, 2 / 3.0f},
                             {ScreenMatchMode::Expand, 0, 0.5f},
                             {ScreenMatchMode::Shrink, 0, 2 / 3.0f}}) {
        scaler.matchMode = each.mode;
        scaler.match = each.match;
        screen.Frame();
        EXPECT_NEAR(screen.canvas->scaleFactor(), each.factor, 1e-5f);
        EXPECT_NEAR(screen.canvas->rectTransform().size().x, 800 / each.factor, 0.01f);
    }
    scaler.scaleMode = ScaleMode::ConstantPhysicalSize;
    DeviceInfo::dotsPerInch = 144;
    screen.Frame();
    EXPECT_EQ(screen.canvas->scaleFactor(), 2) << "a point is 1/72 inch";
    DeviceInfo::dotsPerInch = 96;
}

}  // namespace
}  // namespace engine
