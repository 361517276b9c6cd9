// The client's demo components: the part of the ground that a camera sees, click to move, and floating texts.
#include "client/assets/pools/PoolManager.h"
#include "client/debug/demo/CSGUIHUDTextCanvasDemo.h"
#include "client/debug/demo/OverdrawGameCamera.h"
#include "client/debug/demo/R4ODemoActor.h"
#include "client/debug/demo/R4ODemoThirdCamera.h"
#include "client/debug/demo/TrapezoidAOIDemo.h"
#include "client/debug/preview/DebugGraph.h"
#include "client/debug/preview/PreviewManager.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "engine/physics/Collider.h"
#include "engine/ui/CanvasScaler.h"
#include "sample/scenes/Figure.h"
#include "sample/scenes/InterfaceEye.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;
using namespace client::R4OSupport::SceneNavigation;

// ---- what a camera sees of the ground

// Shows from above which part of the ground a camera sees. The inset shows that camera's picture.
void BuildSight() {
    Eye({0, 34, -20}, {0, 0, 4}, 45);
    Sun();
    Ground();
    const Figure hero = Figure::Make({0, 0, -12});
    hero.KeepWalking();
    // Lies at y = -5, below the ground, so that the template itself stays out of the picture.
    SceneObject& marker =
        Put(Mesh::sphere(), Paint("Scene/Lit", Skin::gold), {0, -5, 0}, Vec3::one * 0.6f).sceneObject();
    SceneObject& behind = SceneObject::Create("Behind");
    behind.transform().SetPosition({0, 1.6f, -16});
    Camera& seen = behind.AddComponent<Camera>([](Camera& camera) {
        camera.depth = 1;
        camera.fieldOfView = 40;
        camera.farPlane = 22;
        // The inset ends at 0.68 + 0.3 = 0.98 across and 0.66 + 0.32 = 0.98 up, which leaves a
        // margin of 2 % of the screen on both axes.
        camera.viewport = {0.68f, 0.66f, 0.3f, 0.32f};
    });
    SceneObject::Create("Sight").AddComponent<TrapezoidAOIDemo>([&](TrapezoidAOIDemo& demo) {
        demo.camera = &seen;
        demo.player = &hero.object->transform();
        demo.sphereTemplate = &marker;
    });
    // Camera and figure get the same sideways offset, between -9 and 9, so the figure stays four
    // units in front of the camera. The callback belongs to the camera's object; the figure is
    // another object with its own lifetime, hence the Ref and the test before each use.
    EachFrame(behind, [&behind, player = Ref(&hero.object->transform())](float time) {
        const float side = 9 * std::sin(time * 0.5f);
        behind.transform().SetPosition({side, 1.6f, -16});
        if (player) player->SetPosition({side, 0, -12});
    });
}

// ---- click to move

void AddWalker() {
    // The actor sits on an outer object and the animator on the figure below it, so the walk
    // across the ground and the movement of the limbs act on separate transforms.
    SceneObject& hero = SceneObject::Create("Hero");
    const Figure figure = Figure::Make({});
    figure.object->transform().SetParent(&hero.transform());
    // Turns a movement of the figure into a named state with a looping clip. "ready" ignores the
    // time and records Walk(0) throughout, which gives a still pose; "walk" passes the time on.
    const auto pose = [&](const char* name, auto move) {
        AnimatorState state{.name = name, .clip = figure.Record(kPi / 3, move)};
        state.clip->loop = true;
        return state;
    };
    Strong<AnimatorController> steps = MakeAsset<AnimatorController>();
    // The layer has to exist before it is indexed in the next statement.
    steps->ChangeLayers().resize(1);
    steps->ChangeLayers()[0].machine.states = {pose("ready", [&](float) { figure.Walk(0); }),
                                               pose("walk", [&](float time) { figure.Walk(time); })};
    // The controller is given to the animator only once its layer and both states are filled in.
    figure.object->AddComponent<Animator>().SetController(steps);
    figure.object->AddComponent<R4ODemoBodyParent>();
    hero.AddComponent<R4ODemoActor>([](R4ODemoActor& actor) {
        actor.MoveSpeed = 2.5f;
        actor.createMarker = true;
        actor.autoRendererLayer = false;  // no layer for shadow casters is needed, since the scene has no shadows
        actor.touchLayerMask = Physics::allLayers;
    });
}

// Debug views, which the list on the left switches on.
void AddViews(Camera& eye) {
    SceneObject& views = SceneObject::Create("Views");
    // Each view gets its own child object, which is switched off before the caller adds the
    // component to it. No view therefore runs until its object is activated.
    const auto add = [&](const char* name) -> SceneObject& {
        SceneObject& view = SceneObject::Create(name, &views.transform());
        view.SetActive(false);
        return view;
    };
    add("Overdraw").AddComponent<EffectDebugUtils::OverdrawGameCamera>([&](EffectDebugUtils::OverdrawGameCamera& view) {
        view.m_Shader = Shader::Find("Debug/Overdraw");
        view.m_Cameras.push_back({.camera = &eye,
                                  .clearFlags = CameraClearFlags::SolidColor,
                                  .postEffectMaterial = MakeAsset<Material>(Shader::Find("Debug/Heat")),
                                  .addPostEffect = true});
    });
    add("Network").AddComponent<DebugNetworkGraph>();
    // Sits on the parent, which stays active while the views below it are off, and is added once
    // both views exist as children.
    views.AddComponent<PreviewManager>();
}

void BuildStroll() {
    Camera& eye = Eye({0, 3, -8}, {0, 1, 0}, 45);
    Sun();
    // Gives the ground a collider, which a click needs in order to hit it; the mesh alone is only
    // drawn.
    Ground().sceneObject().AddComponent<BoxCollider>([](BoxCollider& box) { box.size = {10, 0.02f, 10}; });
    // Strews bodies along a spiral. Steps of 2.4 radians are close to the golden angle, so
    // neighbours in the sequence land far apart. The distance grows from 4 to 4 + 23 * 0.5 = 15.5,
    // which keeps the middle free, where the walker starts.
    for (int i = 0; i < 24; ++i) {
        const float turn = float(i) * 2.4f, away = 4 + float(i) * 0.5f;
        Put(i % 3 ? Mesh::cube() : Mesh::sphere(), Paint("Scene/Lit", i % 2 ? Skin::jade : Skin::rose),
            {away * std::sin(turn), 0.5f, away * std::cos(turn)});
    }
    AddWalker();
    // The third-person camera component moves the rig, and the eye only hangs on it. Clearing the
    // eye's local position and rotation after the change of parent drops the pose that Eye gave
    // it; otherwise that pose would be added to the rig's.
    SceneObject& rig = SceneObject::Create("Rig");
    rig.transform().SetEulerAngles({20, 0, 0});
    eye.transform().SetParent(&rig.transform());
    eye.transform().SetLocalPosition({});
    eye.transform().SetLocalRotation({});
    rig.AddComponent<R4ODemoThirdCamera>([](R4ODemoThirdCamera& camera) {
        camera.distance = 9;
        camera.lookAtOffset = 1;
    });
    AddViews(eye);
}

// ---- floating texts

CSGUIHUDController& FlyingText(Transform& kinds, const char* name, const Color& color, int size) {
    // Builds one kind of text as a template: a sized object with the letters as its child and the
    // controller on top. The controller points at those letters, so both have to stay in the same
    // tree.
    SceneObject& object = SceneObject::Create(name, &kinds);
    RectTransform::Of(object).SetSizeDelta({300, 60});
    Text& letters = Words(object.transform(), {0, 0, 300, 60}, "", size, color, TextAnchor::MiddleCenter);
    return object.AddComponent<CSGUIHUDController>([&](CSGUIHUDController& text) {
        text.HUDText = &letters;
        text.BaseColor = color;
        text.m_DirBaseMoveDuration = text.m_MoveDuration = 0.9f;
        text.m_MoveDelay = 0;
        text.m_FadeoutDelay = 0.7f;
        text.m_FadeoutDuration = 0.4f;
    });
}

void BuildFloatingTexts() {
    Eye({0, 2.6f, -8}, {0, 1.2f, 0}, 45);
    Camera& interfaceEye = InterfaceEye();
    Sun();
    Ground();
    SceneObject& demo = SceneObject::Create("Demo");
    demo.AddComponent<CSGUIHUDTextCanvasDemo>([&](CSGUIHUDTextCanvasDemo& made) {
        made.UICameras = {&interfaceEye};
        // The Figure is a temporary, but its object belongs to the scene, so the pointer to the
        // transform outlives this statement.
        made.player = &Figure::Make({0, 0, -2}).object->transform();
        // Three creatures stand in a row beyond the player and are turned by 180 degrees to face
        // it. Their head bones are the targets, not their roots, so the texts start at the height
        // of the heads.
        for (float x : {-2.5f, 0.0f, 2.5f}) {
            const Figure target = Figure::Make({x, 0, 1.5f});
            target.object->transform().SetEulerAngles({0, 180, 0});
            made.targets.emplace_back(&target.bone(Figure::Head));
        }
    });
    PoolManager::Create(PreDefinedSpawnPools::HUDText);
    SceneObject& kinds = SceneObject::Create("Kinds");
    // The templates hang below an inactive object, so they are never shown or animated themselves.
    kinds.SetActive(false);
    SceneObject& canvas = SceneObject::Create("Texts");
    canvas.SetLayer(interfaceLayer);
    canvas.AddComponent<Canvas>([&](Canvas& made) {
        made.SetCamera(&interfaceEye);
        made.SetKind(CanvasKind::Camera);
        made.SetPlaneDistance(90);
    });
    canvas.AddComponent<CanvasScaler>([](CanvasScaler& scaler) {
        scaler.scaleMode = ScaleMode::ScaleWithScreenSize;
        scaler.referenceResolution = {1280, 720};
    });
    canvas.AddComponent<CSGUIHUDTextCanvas>([&](CSGUIHUDTextCanvas& made) {
        // Adds an entry and fills it at once. The reference to the entry is used up within this
        // call, before the next call makes the list grow and perhaps move.
        const auto add = [&](SkillDamageType type, const char* name, const Color& color, int size) {
            HUDControllerPrefab& kind = made.SpriteTextPrefabsData.emplace_back();
            kind.prefab = &FlyingText(kinds.transform(), name, color, size);
            kind.type = type;
        };
        add(SkillDamageType::eNormal, "Hit", Skin::paper, 30);
        add(SkillDamageType::eCritical, "Critical", Skin::gold, 46);
        add(SkillDamageType::eHeal, "Healing", Skin::jade, 30);
    });
    // Has to come after the canvas component is added: its initialiser creates the templates below
    // this object, and an earlier pass would leave them off the interface layer.
    kinds.ForEachInTree([](SceneObject& each) { each.SetLayer(interfaceLayer); });
}

}  // namespace

// Only hands over names and build functions; no object of a scene is created here.
void AddDemoScenes() {
    SampleScenes::Add("sight", "The cells of a grid that a camera sees", BuildSight);
    SampleScenes::Add("stroll", "Click and it walks there; the right button looks around, the list shows other views",
                      BuildStroll);
    SampleScenes::Add("floating", "A button for each kind of text that flies up over creatures", BuildFloatingTexts);
}

}  // namespace sample
