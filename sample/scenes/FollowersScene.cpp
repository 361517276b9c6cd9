// Parts of the UI that follow the 3D world: a name over a walking figure, a ball that fills its frame at any size, and
// a hint that fades out when the camera comes near.
#include "client/frame/GameFrame.h"
#include "client/gui/GUITypes.h"
#include "client/gui/layout/CSGUIFollowTarget.h"
#include "client/scene/camera/MapCameraRoot.h"
#include "sample/scenes/Figure.h"
#include "sample/scenes/InterfaceEye.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// A map camera that moves back and forth.
class Swing : public MainCameraControllerBase {
public:
    static constexpr Vec3 middle{0, 1, 0};
    Camera* targetCamera() const override { return GetComponent<Camera>(); }
    float cameraDistance() const override { return (transform().position() - middle).length(); }
    void Start() override {
        EachFrame(sceneObject(), [this](float time) {
            transform().SetPosition(middle + Vec3{0, 0.2f, -0.98f} * (8.5f + 3.5f * std::cos(time * 0.8f)));
        });
    }
    BOOST_DESCRIBE_CLASS(Swing, (MainCameraControllerBase), (), (), ())
};

void AddName(Transform& screen, const Figure& hero) {
    UIImage& plate = Box(screen, {0, 0, 110, 32}, Skin::ink);
    plate.SetName("Name");
    plate.rectTransform().SetPivot({0.5f, 0});
    Words(plate.transform(), {0, 0, 110, 32}, "Mira", 17, Skin::gold, TextAnchor::MiddleCenter);
    auto& follower = plate.sceneObject().AddComponent<CSGUIFollowTarget>([](CSGUIFollowTarget& made) {
        made.m_isTaget3dCamera = true;
        made.m_selfCameraIdx = 0;
        made.m_offsetPos = {0, 0.9f, 0};  // the component adds the vertical offset twice
    });
    follower.SetData(&hero.object->transform(), nullptr);
}

void AddHint(Transform& screen) {
    UIImage& hint = Box(screen, {24, 24, 330, 56}, Skin::ink);
    hint.SetName("Hint");
    Words(hint.transform(), {18, 0, 300, 56}, "Come nearer and I'm gone", 18);
    hint.sceneObject().AddComponent<CanvasGroup>();
    hint.sceneObject().AddComponent<CSGUIFadeCanvasGroupCameraDistance>();
}

// Adds a frame and a ball that always fills it. The frame lies on a canvas right in front of the map's camera, the ball
// far behind the canvas.
void AddCharm(Camera& eye) {
    constexpr float size = 200, distance = 2;
    Transform& glass = ScreenBefore(eye, "Glass");
    glass.GetComponent<Canvas>()->SetPlaneDistance(distance);
    UIImage& frame = Box(glass, {}, Skin::gold.withAlpha(0.25f));
    frame.SetName("Frame");
    frame.rectTransform().SetAnchors({1, 1}, {1, 1});
    frame.rectTransform().SetPivot({0.5f, 0.5f});
    frame.rectTransform().SetAnchoredPosition({-180, -170});
    MeshRenderer& ball = Put(Mesh::sphere(), Paint("Scene/Lit", Skin::jade), {}, Vec3::one * 0.95f);
    ball.SetName("Ball");
    frame.sceneObject().AddComponent<CSGUIRectTransformWorldPosSnap>([&](CSGUIRectTransformWorldPosSnap& made) {
        made.m_AnchorRectTransform = &frame.rectTransform();
        made.m_Node = &ball.transform();
        made.worldDistanceZ = 5;
        made.defaultRectHeight = 2 * distance * std::tan(eye.fieldOfView * kPi / 360) * size / 600;
    });
    EachFrame(frame.sceneObject(), [&frame](float time) {
        frame.rectTransform().SetSizeDelta(Vec2{1, 1} * size * (1 + 0.3f * std::sin(time * 2)));
    });
}

void Build() {
    RegisterGUITypes();
    Register<Swing>("SampleSwing");
    Camera& eye = Eye({0, 2, -5}, Swing::middle);
    GameFrame::SetMainMapCameraRoot(&eye.sceneObject().AddComponent<Swing>());
    Sun();
    Ground();
    const Figure hero = Figure::Make({});
    hero.KeepWalking();
    EachFrame(*hero.object, [&way = hero.object->transform()](float time) {
        way.SetPosition({1.6f * std::sin(time * 0.7f), 0, 1.6f * std::cos(time * 0.7f)});
        way.SetEulerAngles({0, 90 + time * 0.7f * 180 / kPi, 0});
    });
    Camera& interfaceEye = InterfaceEye();
    GameFrame::UICamera = {};
    GameFrame::UICamera.AddCamera(&interfaceEye);
    Transform& screen = ScreenBefore(interfaceEye);
    AddName(screen, hero);
    AddHint(screen);
    AddCharm(eye);
}

}  // namespace

void AddFollowersScene() {
    SampleScenes::Add("followers", "A name over a walker, a ball that fills its frame, a hint that fades", Build);
}

}  // namespace sample
