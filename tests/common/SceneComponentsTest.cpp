#include "client/common/CommonTypes.h"
#include "client/common/components/BulletTimeObj.h"
#include "client/common/components/CameraComponents.h"
#include "client/common/components/DebugOnGUI.h"
#include "client/common/components/LifetimeComponents.h"
#include "client/common/components/MotionComponents.h"
#include "client/common/components/SwitchComponents.h"
#include "client/common/components/TransitionEffect.h"
#include "engine/ui/Interface.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct Colored : Component {
    float value = 0;
    Color color;
    int calls = 0;
    void Called() { ++calls; }
    BOOST_DESCRIBE_CLASS(Colored, (Component), (value, color, Called), (), ())
};

struct SceneComponentsTest : testing::Test {
    TestWorld world;
    SceneComponentsTest() {
        RegisterCommonTypes();
        Register<Colored>("Colored");
    }
};

struct Yes : ScriptableCondition {
    bool answer;
    explicit Yes(bool answer) : answer(answer) {}
    bool Eval() const override { return answer; }
};

}  // namespace

TEST_F(SceneComponentsTest, ObjectsAppearAndAreDestroyedAfterTheirDelay) {
    SceneObject& late = SceneObject::Create("late");
    late.AddComponent<DelayActiveObj>([](DelayActiveObj& delay) { delay.ActiveTime = 2; });
    EXPECT_FALSE(late.activeSelf());
    world.Frames(3, 0.5f);
    EXPECT_FALSE(late.activeSelf());
    world.Frames(2, 0.5f);
    EXPECT_TRUE(late.activeSelf());
    for (int i = 0; i < 2; ++i) {
        late.GetComponent<DelayActiveObj>()->Init();
        world.Frames(3, 0.5f);
        EXPECT_FALSE(late.activeSelf()) << "each initialisation must restart the delay";
    }

    Colored& listener = SceneObject::Create("listener").AddComponent<Colored>();
    Ref<SceneObject> brief = &SceneObject::Create("brief");
    brief->AddComponent<GameObjectDelayDestroy>([&](GameObjectDelayDestroy& destroy) {
        destroy.delay = 1;
        destroy.onDestroy.calls = {{&listener, "Called"}};
    });
    world.Frames(2, 0.4f);
    EXPECT_TRUE(brief);
    world.Frame(0.4f);
    EXPECT_FALSE(brief);
    EXPECT_EQ(listener.calls, 1);
}

TEST_F(SceneComponentsTest, AcceleratorCallsItsActionNoFasterThanItsLimit) {
    Colored& listener = SceneObject::Create("listener").AddComponent<Colored>();
    auto& repeat = SceneObject::Create("repeat").AddComponent<Accelerator>();
    repeat.action.calls = {{&listener, "Called"}};
    repeat.OnStart();
    std::vector<int> at;
    for (int second = 1, before = 0; second <= 22; ++second) {
        world.Frame(1);
        if (std::exchange(before, listener.calls) != listener.calls) at.push_back(second);
    }
    EXPECT_THAT(at, ElementsAre(1, 11, 21));
}

TEST_F(SceneComponentsTest, OverlappingSlowMotionsCanEndInAnyOrder) {
    for (const bool firstEndsFirst : {true, false}) {
        SCOPED_TRACE(firstEndsFirst);
        BulletTimeObj& first = SceneObject::Create("first").AddComponent<BulletTimeObj>();
        SceneObject& second = SceneObject::Create("second");
        first.StartBulletTime(0.2f, 9);
        second.AddComponent<TimeScaleProperty>().timeScale = 0.5f;
        world.Frame(0.1f);
        EXPECT_EQ(Time::scale(), 0.5f);
        DestroyImmediate(firstEndsFirst ? first.sceneObject() : second);
        EXPECT_EQ(Time::scale(), firstEndsFirst ? 0.5f : 0.2f);
        DestroyImmediate(firstEndsFirst ? second : first.sceneObject());
        EXPECT_EQ(Time::scale(), 1);
    }
    SceneObject& off = SceneObject::Create("off");
    off.SetActive(false);
    off.AddComponent<BulletTimeObj>().StartBulletTime(0.2f, 1);
    EXPECT_EQ(Time::scale(), 1) << "an inactive object must not start slow motion: nothing would end it";
}

TEST_F(SceneComponentsTest, CurvesAnimateFieldsByName) {
    Colored& target = SceneObject::Create("target").AddComponent<Colored>();
    AnimationCurveReflectionData data;
    data.m_AnimationCurve = AnimationCurve::Linear(0, 0, 1, 1.5f);
    data.m_Target = &target;
    data.m_TweenValueName = "value";
    data.m_TweenValueType = AnimationCurveReflectionData::TweenValueType::field;
    AnimationCurveReflectionData color = data;
    color.m_TweenValueName = "color";
    color.m_TweenValueValueType = AnimationCurveReflectionData::TweenValueValueType::colorValue;
    color.colorArray = {Color::black, Color::red};
    SceneObject::Create("curves").AddComponent<AnimationCurveReflection>(
        [&](AnimationCurveReflection& curves) { curves.m_AnimationCurveReflectionData = {data, color}; });
    world.Frame(1);
    EXPECT_FLOAT_EQ(target.value, 1.5f);
    EXPECT_EQ(target.color, Color::red) << "colours must be limited to the last one";
}

TEST_F(SceneComponentsTest, ConditionsEnableOrDisableObjectsAndComponents) {
    auto both = MakeAsset<ScriptableAndCondition>(), none = MakeAsset<ScriptableAndCondition>();
    auto either = MakeAsset<ScriptableOrCondition>();
    EXPECT_TRUE(none->Eval());
    EXPECT_FALSE(either->Eval());
    both->m_ScriptableConditions = either->m_ScriptableConditions = {MakeAsset<Yes>(false), MakeAsset<Yes>(true)};
    EXPECT_FALSE(both->Eval());
    EXPECT_TRUE(either->Eval());
    SceneObject& shown = SceneObject::Create("shown");
    Colored& component = SceneObject::Create("other").AddComponent<Colored>();
    SceneObject::Create("switch").AddComponent<ActiveGameObjectWithCondition>([&](ActiveGameObjectWithCondition& made) {
        made.m_ScriptableCondition = both;
        made.m_TargetGameObjects = {&shown};
        made.m_TargetComponents = {&component};
    });
    EXPECT_FALSE(shown.activeSelf());
    EXPECT_FALSE(component.enabled());
}

TEST_F(SceneComponentsTest, FollowerIgnoresSmallHeightChanges) {
    Transform& leader = SceneObject::Create("leader").transform();
    auto& follower = SceneObject::Create("follower").AddComponent<FollowPositionY>();
    follower.followNode = &leader;
    std::vector<float> heights;
    for (float y : {0.0f, 0.2f, 0.4f, 0.6f}) {
        leader.SetPosition({0, y, 0});
        world.Frame(0.1f);
        heights.push_back(follower.transform().position().y);
    }
    EXPECT_THAT(heights, ElementsAre(0, 0, 0.4f, 0.4f));
}

TEST_F(SceneComponentsTest, ComponentIsAddedByNameOnlyOnce) {
    auto& loader = SceneObject::Create("loader").AddComponent<RuntimeComponent>([](RuntimeComponent& made) {
        made.m_loadFlag = RuntimeComponent::RuntimeComponentLoadFlag::Enable;
        made.m_loadClassName = "Colored";
    });
    loader.SetEnabled(false);
    loader.SetEnabled(true);
    EXPECT_EQ(loader.sceneObject().GetComponents<Colored>().size(), 1u);
    EXPECT_EQ(loader.loadedComponent(), loader.GetComponent<Colored>());
}

TEST_F(SceneComponentsTest, CamerasAdaptToTheScreenShape) {
    Register<Camera>("Camera");
    auto camera = [](bool wide) -> Camera& {
        return SceneObject::Create("camera").AddComponent<Camera>(
            [&](Camera& made) { made.SetAspect(wide ? 2 : 4 / 3.f); });
    };
    for (auto [size, wanted] : {std::pair{10.f, 7.f}, {5.f, 5.f}}) {
        Camera& flat = camera(false);
        flat.orthographicSize = size;
        flat.sceneObject().AddComponent<OrthographicCameraSizeContoller>([](auto& made) { made.DesignWidth = 20; });
        EXPECT_FLOAT_EQ(flat.orthographicSize, wanted);
    }
    for (bool wide : {false, true}) {
        Camera& deep = camera(wide);
        deep.fieldOfView = 60;
        deep.sceneObject().AddComponent<PerspectiveFOVContoller>([](auto& made) { made.DesignAspect = 1.5f; });
        EXPECT_FLOAT_EQ(deep.fieldOfView, wide ? 45 : 60);
    }
    SceneObject::Create("no camera").AddComponent<PerspectiveFOVContoller>();
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
}

TEST_F(SceneComponentsTest, RenderersBlinkAndLayerSettingsAreReverted) {
    Register<MeshRenderer>("MeshRenderer");
    SceneObject& model = SceneObject::Create("model");
    SceneObject& part = SceneObject::Create("part", &model.transform());
    MeshRenderer& renderer = part.AddComponent<MeshRenderer>();
    model.AddComponent<MeshRenderer>();
    part.SetLayer(4);
    auto& layers = model.AddComponent<GameObjectLayerSetting>();
    layers.Apply(9);
    layers.Init();
    EXPECT_EQ(part.layer() + model.layer(), 18);
    layers.Revert();
    EXPECT_EQ(part.layer(), 4);
    EXPECT_EQ(model.layer(), 0);

    model.AddComponent<RendererEnableToggle>([](auto& made) { made.enableTime = 0.5f; });
    std::string seen;
    for (int i = 0; i < 13; ++i) {
        world.Frame(0.25f);
        seen += renderer.enabled() ? '#' : '.';
    }
    EXPECT_EQ(seen, "....###.....#");
}

TEST_F(SceneComponentsTest, DebugDrawersAreRemovedWithTheirTargets) {
    InstallInterface(world);
    std::vector<std::string> drawn;
    auto add = [&](const char* name) -> SceneObject& {
        Component& target = SceneObject::Create(name).AddComponent<Colored>();
        DebugOnGUI::AddDebugOnGUI(target, [&drawn, name] { drawn.push_back(name); });
        return target.sceneObject();
    };
    SceneObject &first = add("first"), &second = add("second");
    add("third");
    world.Frame(0.1f);
    EXPECT_THAT(std::exchange(drawn, {}), ElementsAre("first", "second", "third"));
    first.SetActive(false);
    DestroyImmediate(second);
    world.Frame(0.1f);
    EXPECT_THAT(std::exchange(drawn, {}), ElementsAre());
    world.Frame(0.1f);
    EXPECT_THAT(drawn, ElementsAre("third"));
}

// The controller's clip lasts one second and shows the effect after half of it.
TEST_F(SceneComponentsTest, SceneTransitionShowsItsEffectAndEnds) {
    Animator::Install(world);
    auto clip = MakeAsset<AnimationClip>();
    clip->SetName("SwitchSceneAnim");
    clip->length = 1;
    auto controller = MakeAsset<AnimatorController>();
    AnimatorState state;
    state.name = "SwitchSceneAnim";
    state.clip = clip;
    AnimatorLayer layer;
    layer.machine.states = {state};
    controller->ChangeLayers() = {layer};
    controller->ChangeParameters() = {{"timeScale", ParameterType::Float, 0.5f}};

    SceneObject& object = SceneObject::Create("transition");
    auto& effect = SceneObject::Create("camera").AddComponent<CameraImageEffect>();
    Animator& animator = object.AddComponent<Animator>();
    animator.SetController(controller);
    auto& transition =
        object.AddComponent<CameraImageEffectAnimatorController>([&](CameraImageEffectAnimatorController& made) {
            made.m_TargetAnimator = &animator;
            made.m_TargetCameraImageEffect = &effect;
        });
    EXPECT_FALSE(object.activeSelf());
    transition.EnableEffect();
    transition.m_EnableTargetCameraImageEffect = true;
    world.Frames(5, 0.1f);
    EXPECT_TRUE(effect.enabled());
    world.Frames(7, 0.1f);
    EXPECT_FALSE(object.activeSelf());
    EXPECT_FALSE(effect.enabled());
    transition.EnableEffect("unknown", 0);
    world.Frame(0.1f);
    EXPECT_FALSE(object.activeSelf());

    SceneObject& saved = SceneObject::Create("saved inactive");
    saved.SetActive(false);
    Animator& its = saved.AddComponent<Animator>();
    its.SetController(controller);
    saved
        .AddComponent<CameraImageEffectAnimatorController>([&](auto& made) {
            made.m_TargetAnimator = &its;
            made.m_Timeout = 0.5f;
        })
        .EnableEffect();
    world.Frame(0.1f);
    EXPECT_TRUE(saved.activeSelf()) << "the template's duration must count";
}

}  // namespace client
