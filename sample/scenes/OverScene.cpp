// Windows and the 3D world together: labels that follow objects, particles between two cards, and a view that burns
// away over another.
#include "client/effects/EffectTypes.h"
#include "client/effects/play/SortOrderedRenderAgent.h"
#include "client/frame/MsgDispatcher.h"
#include "client/ui/UITypes.h"
#include "client/ui/controls/CSGUISampleBurnBlender.h"
#include "client/ui/controls/CircleRoulette2023.h"
#include "client/ui/models/BottomUICameraCtrl.h"
#include "client/ui/models/UI3DWorldToUIPosition.h"
#include "engine/render/effects/ParticleSystem.h"
#include "sample/scenes/Figure.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// ---- labels and sparks

void AddLabel(Transform& screen, const char* anchor, const std::string& text) {
    UIImage& label = Box(screen, {0, 0, 150, 34}, Skin::ink);
    label.rectTransform().SetPivot({0.5f, 0});
    Words(label.transform(), {0, 0, 150, 34}, text, 16, Skin::gold, TextAnchor::MiddleCenter);
    label.sceneObject().AddComponent<UI3DWorldToUIPosition>([&](UI3DWorldToUIPosition& made) {
        made.nodePathName = anchor;
        made.cameraPathName = "Eye";
        made.snapOnce = false;
    });
}

// A camera renders the canvas, so that the particles can be sorted between the canvas's pictures.
void AddCards(Camera& eye) {
    SceneObject& object = SceneObject::Create("Cards");
    Canvas& canvas = object.AddComponent<Canvas>();
    canvas.SetKind(CanvasKind::Camera);
    canvas.SetCamera(&eye);
    canvas.SetPlaneDistance(3);
    SortOrderedRenderAgent::SetRoot(object);
    const auto card = [&](const Vec2& place, const Color& color) {
        UIImage& made = Box(object.transform(), {}, color);
        made.rectTransform().SetAnchors({1, 0}, {1, 0});
        made.rectTransform().SetPivot({0.5f, 0.5f});
        made.rectTransform().SetSizeDelta({150, 190});
        made.rectTransform().SetAnchoredPosition(place);
        made.sceneObject().AddComponent<SortOrderedRenderAgent>(
            [](SortOrderedRenderAgent& agent) { agent.isUI = true; });
        return &made;
    };
    card({-250, 150}, Skin::rose);
    SceneObject& sparks = SceneObject::Create("Sparks", &object.transform());
    RectTransform& place = RectTransform::Of(sparks);
    place.SetAnchors({1, 0}, {1, 0});
    place.SetAnchoredPosition({-205, 130});
    ParticleSystem& shower = sparks.AddComponent<ParticleSystem>([](ParticleSystem& made) {
        made.SetSharedMaterial(Paint("Effect/Particle", Skin::gold, &SoftDot()).get());
        made.rateOverTime = 60;
        made.startLifetime = {0.6f, 1.1f};
        made.startSpeed = {0.2f, 0.5f};
        made.startSize = {0.06f, 0.12f};
        made.radius = 0.1f;
    });
    shower.sceneObject().AddComponent<SortOrderedRenderAgent>();
    card({-160, 110}, Skin::jade);
}

void BuildOver() {
    RegisterUITypes();
    RegisterEffectTypes();
    Camera& eye = Eye({0, 1.8f, -6}, {0, 1, 0});
    eye.sceneObject().AddComponent<UI3DWorldToUIAnchor>();
    Sun();
    Ground();
    Figure hero = Figure::Make({-1.5f, 0, 0});
    hero.KeepWalking();
    MeshRenderer& ball = Put(Mesh::sphere(), Paint("Scene/Lit", Skin::rose), {1, 0.4f, 1}, Vec3::one * 0.8f);
    for (auto [name, parent, height] :
         {std::tuple("Head", &hero.object->transform(), 1.75f), {"Top", &ball.transform(), 0.7f}}) {
        SceneObject& anchor = SceneObject::Create(name, parent);
        anchor.transform().SetLocalPosition({0, height, 0});
        anchor.AddComponent<UI3DWorldToUIAnchor>();
    }
    EachFrame(ball.sceneObject(), [&ball, hero](float time) {
        ball.transform().SetPosition({1 + std::sin(time) * 1.2f, 0.4f, 1});
        hero.object->transform().SetPosition({-1.5f, 0, std::sin(time * 0.7f)});
    });
    // Always points at the place where the ball starts.
    SceneObject& pointer =
        Put(Mesh::cube(), Paint("Scene/Lit", Skin::gold), {0, 0.1f, -1.5f}, {0.12f, 0.12f, 0.9f}).sceneObject();
    pointer.AddComponent<CSGUI3DLockToXZ>().lockDir = {1, 0, 1};
    Transform& screen = Screen();
    AddLabel(screen, "Head", "云游者 Wanderer");
    AddLabel(screen, "Top", "A ball");
    AddCards(eye);
}

// ---- a transition between two views, and a wheel of prizes

void BuildBurn() {
    RegisterUITypes();
    Camera& front = Eye({-2.5f, 1.4f, -4}, {0, 1, 0});
    Sun();
    Ground();
    Figure::Make({0, 0, 0}).KeepWalking();
    Camera& back = SceneObject::Create("Second eye").AddComponent<Camera>();
    back.transform().SetPosition({3, 3, 3});
    back.transform().LookAt({0, 0.8f, 0});
    back.backgroundColor = {0.12f, 0.14f, 0.26f, 1};
    back.clearFlags = CameraClearFlags::SolidColor;
    back.fieldOfView = 40;
    Transform& screen = Screen();
    RawImage& picture = SceneObject::Create("Picture", &screen).AddComponent<RawImage>();
    picture.rectTransform().Fill();
    picture.raycastTarget = false;
    picture.sceneObject().AddComponent<CSGUISampleBurnBlender>([&](CSGUISampleBurnBlender& made) {
        made.m_CameraMode = CSGUISampleBurnBlender::CameraInitMode::InitFrontCameraAsMain;
        made.Material = Paint("Interface/Burn");
        made.FontCamera = &front;
        made.BackCamera = &back;
        made.OutputImage = &picture;
        made.Duration = 2.4f;
        made.m_BlendCurve = AnimationCurve::Linear(0, 0, 1, 1);
    });

    Transform& panel = Panel(screen, {720, 40, 200, 230}, "Wheel 转盘");
    UIImage& wheel = Box(panel, {}, Skin::slate, &Skin::disc());
    wheel.rectTransform().SetAnchors({0, 1}, {0, 1});
    wheel.rectTransform().SetPivot({0.5f, 0.5f});
    wheel.rectTransform().SetSizeDelta({150, 150});
    wheel.rectTransform().SetAnchoredPosition({100, -136});
    for (int i = 0; i < 8; ++i) {
        UIImage& sign = Box(wheel.transform(), {}, Color::white, Skin::signs().GetSprite(i % 3));
        sign.rectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        sign.rectTransform().SetPivot({0.5f, 0.5f});
        sign.rectTransform().SetSizeDelta({26, 26});
        const float turn = float(i) * kPi / 4;
        sign.rectTransform().SetAnchoredPosition({std::sin(turn) * 54, std::cos(turn) * 54});
    }
    auto& turning = wheel.sceneObject().AddComponent<CircleRoulette2023>([](CircleRoulette2023& made) {
        made.speed = 15;
        made.miniCircle = 1;
        made.isOpenDeceleration = true;
        made.clockWise = CircleRoulette2023::Clockwise::顺时针;
    });
    EachFrame(panel.sceneObject(), [&turning, turn = 0](float time) mutable {
        if (time < float(turn) * 4 + 0.4f) return;
        turning.SetAngle(float(++turn % 8) * 45);
        MsgDispatcher::SendMessage(GlobalEventType::EVT_ReStartSampleBurnBlend);
    });
}

}  // namespace

void AddOverScene() {
    SampleScenes::Add("over", "Labels that stay over things of the world, and sparks between two cards", BuildOver);
    SampleScenes::Add("burn", "One view burns away over another, and a wheel of fortune turns to its prize", BuildBurn);
}

}  // namespace sample
