// Small displays, mirrored images, materials of graphics, animated icons, and scratch cards.
#include "client/effects/addons/EM_RotateAroundWithEasyTouch.h"
#include "client/frame/GameFrame.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/SceneDefault.h"
#include "client/gui/GUITypes.h"
#include "client/gui/display/EXPGetEffect.h"
#include "client/gui/screen/GUIRoot.h"
#include "client/net/ConnectionState.h"
#include "client/ui/UITypes.h"
#include "client/ui/display/GraphicMaterials.h"
#include "client/ui/display/MirrorUVImage.h"
#include "client/ui/display/NumberScroll.h"
#include "client/ui/display/SmallDisplays.h"
#include "client/ui/touch/ClickZoom.h"
#include "client/ui/touch/ScratchCard.h"
#include "client/ui/touch/UIPolygon.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

using testing::ElementsAre;

struct Shown : ReverseSlicedImage {
    using ReverseSlicedImage::OnPopulateMesh;
    BOOST_DESCRIBE_CLASS(Shown, (ReverseSlicedImage), (), (), ())
};

struct DisplayTest : testing::Test {
    TestScreen screen;
    Hands hands;

    DisplayTest() {
        Input::Install(screen.world);
        Tweens::Install(screen.world);
        SceneDefault::DeclareNames();
        RegisterGUITypes();
        RegisterUITypes();
        Register<PolygonCollider>("engine.PolygonCollider");
        Register<EM_RotateAroundWithEasyTouch>("EM_RotateAroundWithEasyTouch");
    }
    ~DisplayTest() { MsgDispatcher::Instance().OnDestroy(); }
    void Frame(float seconds = 0.02f) { screen.world.Frame(seconds); }

    static VertexHelper PlainImage() {
        VertexHelper mesh;
        mesh.AddQuad(Rect{0, 0, 10, 20}, Rect{0, 0, 1, 1}, {255, 255, 255, 255});
        return mesh;
    }
};

TEST_F(DisplayTest, NumbersCountUpToTheirNewValue) {
    std::vector<std::string> told;
    auto& count = SceneObject::Create("count").AddComponent<NumberScroll>();
    count.SetTextCallback(
        [&](double value, bool done) { told.push_back(fmt::format("{}{}", value, done ? "!" : "")); });
    count.RefreshValue(5);
    for (int i = 0; i < 8; ++i) Frame(0.11f);
    EXPECT_THAT(told, ElementsAre("1", "2", "3", "4", "5!"));
    told.clear();
    count.RefreshValue(1005);
    Frame(0.11f);
    count.RefreshValue(3);
    EXPECT_THAT(told, ElementsAre("105", "3!")) << "a second change jumps to its value";
    count.SleepTime = 0;
    count.RefreshValue(9);
    EXPECT_EQ(told.back(), "9!");

    Text& ping = screen.Add<Text>("ping", {0, 0, 80, 20});
    auto& line = ping.sceneObject().AddComponent<PingUI>([&](PingUI& made) { made.ping = &ping; });
    struct {
        uint32_t time;
        const char* text;
        Color color;
    } cases[] = {
        {0, "1ms", {0, 1, 0, 1}}, {29, "29ms", {0, 1, 0, 1}}, {30, "30ms", Color::white}, {900, "400ms", {1, 0, 0, 1}}};
    for (const auto& each : cases) {
        ConnectionState::PingTime = each.time;
        line.ChangeText();
        EXPECT_EQ(ping.text(), each.text);
        EXPECT_EQ(ping.color(), each.color) << each.time;
    }
    ConnectionState::PingTime = 0;
}

TEST_F(DisplayTest, MirroredImagesHaveTheRightCorners) {
    UIImage& image = screen.Add<UIImage>("image", {0, 0, 10, 20});
    const Strong<Texture> texture = Texture::From(Image(100, 50, Color::white));
    const Strong<Sprite> plain = Sprite::Make(texture.get());
    image.SetSprite(plain.get());
    auto& mirror = image.sceneObject().AddComponent<MirrorUVImage>();
    VertexHelper mesh = PlainImage();
    mirror.ModifyMesh(mesh);
    ASSERT_EQ(mesh.vertexCount(), 6);
    EXPECT_EQ(mesh.Vertex(2).position, Vec3(5, 20, 0));
    EXPECT_NEAR(mesh.Vertex(2).uv[0].x, 0.999f, 1e-6f);
    EXPECT_EQ(mesh.Vertex(4).uv[0], Vec2(0, 1));
    mirror.horizontal = false;
    mirror.flip = true;
    mesh = PlainImage();
    mirror.ModifyMesh(mesh);
    EXPECT_EQ(mesh.Vertex(0).position, Vec3(0, 10, 0));
    EXPECT_NEAR(mesh.Vertex(0).uv[0].y, 0.999f, 1e-6f);
    EXPECT_EQ(mesh.Vertex(5).uv[0], Vec2(1, 0));
    mirror.ModifyMesh(mesh);
    EXPECT_EQ(mesh.vertexCount(), 6) << "a mesh that is no plain image is left alone";

    DestroyImmediate(mirror);
    auto& quarters = image.sceneObject().AddComponent<QuadUVImage>();
    mesh = PlainImage();
    quarters.ModifyMesh(mesh);
    ASSERT_EQ(mesh.vertexCount(), 9);
    EXPECT_EQ(mesh.Vertex(3).position, Vec3(5, 10, 0));
    EXPECT_EQ(mesh.Vertex(8).uv[0], Vec2(0, 1));

    Register<Shown>("Shown");
    Shown& reverse = screen.Add<Shown>("reverse", {0, 0, 200, 50});
    reverse.SetImageType(ImageType::Sliced);
    VertexHelper stretched;
    reverse.OnPopulateMesh(stretched);
    EXPECT_EQ(stretched.vertexCount(), 0);
    for (const auto& [border, middle] :
         {std::pair(Vec4{20, 20, 20, 20}, Rect{70, 20, 60, 10}), {Vec4{20, 0, 20, 0}, Rect{70, 0, 60, 50}}}) {
        const Strong<Sprite> sprite = Sprite::Make(texture.get(), {0, 0, 100, 50}, {.border = border});
        reverse.SetSprite(sprite.get());
        reverse.OnPopulateMesh(stretched);
        ASSERT_EQ(stretched.vertexCount(), 36);
        EXPECT_EQ(stretched.Vertex(0).position.xy(), middle.min());
        EXPECT_EQ(stretched.Vertex(2).position.xy(), middle.max());
    }
}

TEST_F(DisplayTest, TextureScrollRestartsAndTouchMaskExpires) {
    RawImage& water = screen.Add<RawImage>("water", {0, 0, 2, 100});
    water.sceneObject().AddComponent<RawImgUVAnimated>()._offsetXSpeed = 1000;
    Frame(0.1f);
    EXPECT_NEAR(water.uvRect().x, 100, 0.01f);
    Frame(0.15f);
    EXPECT_EQ(water.uvRect().x, 0) << "the offset starts again, since large ones lose precision";

    SceneObject& mask = SceneObject::Create("mask");
    mask.AddComponent<WndTouchMask>();
    Frame(0.9f);
    EXPECT_TRUE(mask.activeSelf());
    Frame(0.2f);
    EXPECT_FALSE(mask.activeSelf());

    SceneObject& root = SceneObject::Create("root");
    SceneObject::Create("a", &root.transform());
    SceneObject::Create("a", &root.transform()).SetActive(false);
    auto& panel = root.AddComponent<ShowGamObjectNodeActiveState>();
    std::vector<std::string> paths;
    for (auto& [path, node] : panel.nodes()) paths.push_back(path);
    EXPECT_THAT(paths, ElementsAre("root", "root/a", "root/a_2"));

    const Strong<Sprite> thin = Sprite::Make(&Texture::white(), {0, 0, 0.5f, 9});
    screen.Add<UIImage>("thin", {0, 0, 9, 9}).SetSprite(thin.get());
    screen.Add<UIImage>("none", {0, 0, 9, 9});
    auto& developer = screen.canvas->sceneObject().AddComponent<GUIRoot>();
    developer.FindEmptySprite();
    ASSERT_EQ(developer.m_ImageWithEmptySprites.size(), 1u);
    EXPECT_EQ(developer.m_ImageWithEmptySprites[0]->name(), "thin");
}

TEST_F(DisplayTest, KeywordsAreSetOnAGraphicsOwnMaterial) {
    const Strong<Material> shared = MakeAsset<Material>(Shader::Find("Interface/Default"));
    UIImage &image = screen.Add<UIImage>("image", {0, 0, 9, 9}), &other = screen.Add<UIImage>("other", {9, 9, 9, 9});
    image.SetMaterial(shared.get());
    other.SetMaterial(shared.get());
    auto& effect = image.sceneObject().AddComponent<Custom_UIEffect_CommonCtrl>(
        [](Custom_UIEffect_CommonCtrl& made) { made.changedList = {"_Brightness", "nothing"}; });
    effect._Brightness = 3;
    effect.AddChangeList({"_MainColor"});
    effect._MainColor = {1, 0, 0, 1};
    Frame();
    EXPECT_EQ(shared->GetFloat("_Brightness"), 3);
    EXPECT_EQ(shared->GetColor("_MainColor"), Color(1, 0, 0, 1));

    auto& own = image.sceneObject().AddComponent<SetGraphicMaterialProperty>();
    own.SetKeyword("_GLOW", true);
    EXPECT_TRUE(image.material()->IsKeywordEnabled("_GLOW"));
    EXPECT_FALSE(shared->IsKeywordEnabled("_GLOW"));
    own.SetMaterial("unknown");
    EXPECT_EQ(image.material(), nullptr);
    own.SetKeyword("_GLOW", true);
    ASSERT_TRUE(image.material());
    EXPECT_TRUE(image.material()->IsKeywordEnabled("_GLOW"));
    const Strong<Material> glass = MakeAsset<Material>(nullptr);
    for (const Strong<Material>& another : {glass, Strong<Material>(), shared}) {
        image.SetMaterial(another.get());
        own.SetKeyword("_GLOW", true);
        ASSERT_TRUE(image.material());
        EXPECT_TRUE(image.material()->IsKeywordEnabled("_GLOW"))
            << "the keyword stays when the graphic gets another material, or none";
    }
    EXPECT_FALSE(shared->IsKeywordEnabled("_GLOW"));
    auto& later = image.sceneObject().AddComponent<SetGraphicMaterialProperty>();
    for (auto* each : {&later, &own, &later}) each->SetKeyword("_RIM", true);
    DestroyImmediate(own);
    EXPECT_TRUE(image.material()->IsKeywordEnabled("_RIM"));
    DestroyImmediate(later);
    EXPECT_EQ(image.material(), shared.get());
    TextMeshGraphic& words = screen.Add<TextMeshGraphic>("words", {0, 0, 100, 20});
    words.SetOutline(Color::red, 0.5f);
    const Material* outlined = &words.fontSharedMaterial();
    auto& glow = words.sceneObject().AddComponent<SetGraphicMaterialProperty>();
    glow.SetKeyword("_GLOW", true);
    EXPECT_TRUE(words.fontSharedMaterial().IsKeywordEnabled("_GLOW"));
    DestroyImmediate(glow);
    EXPECT_EQ(&words.fontSharedMaterial(), outlined);

    auto& setter = image.sceneObject().AddComponent<ImageMaterialSetter>();
    setter.m_Image = &image;
    setter.m_PropertyKey = "_Share";
    setter.SetProperty(0.5f, false);
    EXPECT_EQ(shared->GetFloat("_Share"), 0.5f);
}

TEST_F(DisplayTest, ScratchCardsAreRubbedByTouchesAndByThemselves) {
    std::vector<float> told;
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_UPDATE_SCRATCH_PROGRESS,
                                    {[&](auto& parms) { told.push_back(parms[0].template As<float>()); }, {1, 0}});
    const Strong<Texture> surface = Texture::From(Image(100, 50, Color::gray), false);
    ScratchCard& card =
        SceneObject::Create("card", &screen.canvas->transform()).AddComponent<ScratchCard>([&](ScratchCard& made) {
            made.SetTexture(surface.get());
        });
    screen.SetPlace(card.rectTransform(), {100, 100, 200, 100});
    auto& prize = card.sceneObject().AddComponent<ScratchCardOspreyCompoment>();
    prize.manager = &card;
    prize.curve = AnimationCurve::Constant(0, 1, 0.5f);
    Frame();
    EXPECT_EQ(card.progress(), 0);
    PointerEventData finger;
    finger.position = {200, 150};
    card.OnPointerDown(finger);
    EXPECT_NEAR(told.back(), 9, 1) << "a disc of 24 pixels";
    EXPECT_EQ(surface->Read().At(50, 25).a, 1) << "the shared texture must not change";
    finger.position = {300, 150};
    finger.delta = {100, 0};
    card.OnDrag(finger);
    EXPECT_GT(told.back(), 25);
    prize.Clear();
    EXPECT_EQ(told.back(), 0);
    prize.StartAuto();
    for (int i = 0; i < 50; ++i) Frame(0.05f);
    EXPECT_NEAR(told.back(), 47, 4) << "a stroke across the card";
    const size_t count = told.size();
    Frame();
    EXPECT_EQ(told.size(), count) << "the automatic rubbing stops by itself";
    prize.Fill();
    EXPECT_EQ(told.back(), 100);
}

TEST_F(DisplayTest, SwipesRotateObjectsAndPinchesZoomImages) {
    SceneObject::Create("gestures").AddComponent<Gestures>();
    auto& turner = SceneObject::Create("globe").AddComponent<EM_RotateAroundWithEasyTouch>();
    turner.m_RotateSpeed = 1;
    turner.m_SmoothTime = 0.3f;
    Gesture swipe;
    swipe.deltaPosition = {20, 0};
    Gestures::swipe.Fire(swipe);
    Frame();
    EXPECT_GT(std::abs(turner.transform().localRotation().y), 0.01f);
    turner.SetEnabled(false);
    EXPECT_EQ(turner.transform().localRotation(), Quat());
    EXPECT_FALSE(Gestures::alwaysSendsSwipes);

    SceneObject& eye = SceneObject::Create("eye");  // the camera of character previews, which the canvas doesn't need
    eye.SetTag("UI_Camera");
    eye.AddComponent<Camera>();
    RectTransform& picture = screen.Add<UIImage>("picture", {100, 100, 400, 400}).rectTransform();
    auto& zoom = picture.sceneObject().AddComponent<ClickZoom>();
    zoom.rectTrans = &picture;
    PointerEventData event;
    hands.Touch(0, {200, 200});
    hands.Touch(1, {300, 200});
    Frame();
    hands.Move(1, {340, 200});
    Frame();
    zoom.OnDrag(event);
    EXPECT_NEAR(picture.localScale().x, 1.1f, 1e-5f);
    EXPECT_LT(Distance(picture.position(), Vec3(200, 200, 0)), 0.1f) << "the point under the finger stays in place";
    float finger = 340;
    for (float expected : {1.0f, 0.9f, 0.9f}) {
        hands.Move(1, {finger -= 10, 200});
        Frame();
        zoom.OnDrag(event);
        EXPECT_NEAR(picture.localScale().x, expected, 1e-5f);
    }
}

TEST_F(DisplayTest, FingerRemainingAfterAPinchMovesTheMap) {
    SceneObject::Create("events").AddComponent<EventSystem>();
    screen.canvas->sceneObject().AddComponent<GraphicRaycaster>();
    RectTransform& view = screen.Add<UIImage>("view", {0, 0, 800, 600}).rectTransform();
    RectTransform& map = screen.Add<UIImage>("map", {-400, -300, 1600, 1200}, &view).rectTransform();
    ClickZoom& zoom = map.sceneObject().AddComponent<ClickZoom>();
    zoom.rectTrans = &map;
    zoom.scrollRect = &view.sceneObject().AddComponent<ScrollRect>([&](ScrollRect& made) { made.content = &map; });
    Frame();
    for (int finger : {0, 1}) hands.Touch(finger, {300 + 100 * float(finger), 300});
    Frame();
    for (int finger : {0, 1}) hands.Move(finger, {250 + 200 * float(finger), 300});
    Frame();
    EXPECT_GT(map.localScale().x, 1);
    hands.Lift(1);
    Frame();
    hands.Move(0, {260, 300});
    Frame();
    const float before = map.position().x;
    hands.Move(0, {290, 300});
    Frame();
    EXPECT_NEAR(map.position().x, before + 30, 0.1f);
}

TEST_F(DisplayTest, PolygonButtonsReactOnlyInsideTheirOutline) {
    int clicks = 0;
    // The interface has a camera, which this canvas doesn't use.
    GameFrame::UICamera.AddCamera(&SceneObject::Create("eye").AddComponent<Camera>());
    UIPolygon& valley = screen.Add<UIPolygon>("valley", {100, 100, 100, 100});
    valley.sceneObject().AddComponent<PolygonCollider>().points = {{0, 0}, {100, 0}, {0, 100}};
    auto& button = screen.Add<UIImage>("button", {0, 0, 9, 9}).sceneObject().AddComponent<UIPolygonButton>();
    button.onClick.Add([&] { ++clicks; });
    PointerEventData event;
    button.OnPointerClick(event);
    EXPECT_THAT(screen.world.TakeComplaints(), ElementsAre("polygon not have reference"));
    button.polygon = {&valley};
    EXPECT_FALSE(valley.IsRaycastLocationValid({180, 180}, nullptr));
    button.OnPointerClick(event);
    EXPECT_EQ(clicks, 0);
    EXPECT_TRUE(valley.IsRaycastLocationValid({120, 120}, nullptr));
    button.polygon = {&valley, &valley};
    button.OnPointerClick(event);
    EXPECT_EQ(clicks, 1) << "one click, however many shapes were hit";
}

}  // namespace
}  // namespace client
