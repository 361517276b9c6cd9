// Components that fade models in and out, move them and change their time scale.
#include "client/actor/animation/AppearAnimationBase.h"
#include "client/actor/animation/FlowObject.h"
#include "client/actor/animation/TimeController.h"
#include "client/actor/slots/FadeAnimation.h"
#include "client/actor/slots/RendererFader.h"
#include "client/actor/slots/WingFaderAnimation.h"
#include "client/steps/DOCreatureFlow.h"
#include "client/steps/StepTypes.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "tests/actor/ActorWorld.h"

namespace client {
namespace {

struct FadersTest : testing::Test {
    ActorWorld world;
    Strong<Shader> tinted = Shader::From(
        "#pragma shader Custom/Character/CH_Fade\n#pragma property color _TintColor\n"
        "#pragma property float _Alpha 1\n#pragma vertex standard\n#pragma fragment\n"
        "void main() { fragColor = _TintColor * _Alpha; }");
    Strong<Material> feathers = MakeAsset<Material>(tinted.get());

    FadersTest() {
        Tweens::Install(world);
        feathers->SetColor("_TintColor", {1, 0.5f, 0, 0.8f});
    }
    // Returns the alpha with which the renderer is drawn.
    static float AlphaOf(const Renderer& renderer) {
        PropertyBlock block;
        renderer.GetPropertyBlock(block);
        return block.Has("_TintColor") ? block.GetColor("_TintColor").a
                                       : renderer.sharedMaterial()->GetColor("_TintColor").a;
    }
    // Creates an actor that wears a wing and returns the wing's renderer.
    Renderer& Wing(Actor*& actor) {
        world.Body(1, "wolf.ab", "HP_WING");
        world.Part("HP_WING", 1, "wing.ab");
        world.Start();
        actor = &world.NewActor();
        actor->LoadMainAsset(1);
        actor->LoadAttachment(eBodyParts::HP_WING, 1);
        EXPECT_TRUE(world.Settle(*actor));
        Renderer& renderer = *actor->GetAttachmentRenderer(eBodyParts::HP_WING);
        renderer.SetSharedMaterial(feathers.get());
        return renderer;
    }
};

TEST_F(FadersTest, WingsFadeInAndOutAndAreResetForTheNextWearer) {
    Actor* actor;
    Renderer& wing = Wing(actor);
    auto* model = actor->GetAttachmentSlot(eBodyParts::HP_WING)->attachmentBehavior();
    auto fader = [&] {
        return dynamic_cast<WingFaderAnimation*>(
            model->GetAttachmentBehaviorModifier(AttachmentBehaviorRuntimeComponentType::WingFader));
    };
    bool isWearerVisible = true;
    fader()->Initialize({.appear = 1, .show = 2, .disappear = 0.5f, .hide = 3}, [&] { return isWearerVisible; });
    fader()->Play(true);
    EXPECT_EQ(fader(), fader()) << "the pooled model must keep a single fader";
    world.Frame(0.5f);
    EXPECT_FLOAT_EQ(AlphaOf(wing), 0.4f);
    world.Frames(3, 0.4f);
    EXPECT_FLOAT_EQ(AlphaOf(wing), 0.8f);
    EXPECT_EQ(fader()->state(), FaderAnimationBase::eFaderState::SHOW);
    world.Frame(2);
    world.Frame(0.6f);
    EXPECT_FALSE(wing.enabled()) << "the wing must be hidden after it faded out";
    world.Frame(3.1f);
    EXPECT_TRUE(wing.enabled());
    EXPECT_EQ(AlphaOf(wing), 0);

    const auto goAway = [&] {
        for (float seconds : {1.1f, 2.1f, 0.6f}) world.Frame(seconds);
        ASSERT_FALSE(wing.enabled());
    };
    goAway();
    model->SetAttachmentBehaviorModifierEnable(false);
    world.Frame(0.1f);
    EXPECT_TRUE(wing.enabled()) << "disabling the fader must show the hidden wing";
    EXPECT_FLOAT_EQ(AlphaOf(wing), 0.8f);
    model->SetAttachmentBehaviorModifierEnable(true);
    goAway();
    actor->RemoveAttachment(eBodyParts::HP_WING);
    EXPECT_TRUE(wing.enabled());
    EXPECT_FALSE(wing.hasPropertyBlock());
}

TEST_F(FadersTest, PooledModelsFadeInEachTimeTheyAreReused) {
    Actor* actor;
    Renderer* wing = &Wing(actor);
    SceneObject& model = actor->GetAttachmentSlot(eBodyParts::HP_WING)->attachmentBehavior()->sceneObject();
    SpawnPool& pool = PoolManager::GetSpawnPool(PreDefinedSpawnPools::Attachments);
    pool.GetPrefab(model)->sceneObject().AddComponent<FadeAnimation>([&](FadeAnimation& fade) {
        fade.m_FadeShader = tinted;
        fade.m_AnimationType = FadeAnimation::AnimationType::Fadein;
    });
    for (int life = 0; life < 2; ++life) {
        actor->RemoveAttachment(eBodyParts::HP_WING);
        actor->LoadAttachment(eBodyParts::HP_WING, 1);
        world.RunUntil([&] { return actor->GetAttachmentRenderer(eBodyParts::HP_WING) != nullptr; });
        ASSERT_EQ(actor->GetAttachmentRenderer(eBodyParts::HP_WING), wing) << "expected the same pooled copy";
        world.Frame(0.25f);
        EXPECT_NEAR(wing->sharedMaterial()->GetFloat("_Alpha"), 0.25f, 0.02f) << life;
        world.Frames(4, 0.25f);
        EXPECT_FLOAT_EQ(wing->sharedMaterial()->GetFloat("_Alpha"), 1) << life;
    }
}

TEST_F(FadersTest, FadeWithoutAShaderLeavesThoseOfOthers) {
    auto& renderer = SceneObject::Create("lamp").AddComponent<MeshRenderer>();
    renderer.SetSharedMaterial(feathers.get());
    const auto proxy = std::make_shared<RendererProxy>(renderer);
    ProxyFade fade(*proxy, MaterialAnimationType::Fade, nullptr);
    fade.Begin(0);
    const Strong<Shader> ice = Shader::From(
        "#pragma shader Ice\n#pragma vertex standard\n#pragma fragment\nvoid main() { fragColor = vec4(1); }");
    proxy->BeginModifyShader(ice.get(), true);
    fade.End();
    EXPECT_EQ(renderer.sharedMaterial()->shader(), ice.get());
}

TEST_F(FadersTest, RendererFaderSetsAlphaAndDisablesTheRenderer) {
    auto& renderer = SceneObject::Create("lamp").AddComponent<MeshRenderer>();
    renderer.SetSharedMaterial(feathers.get());
    auto& fader = renderer.sceneObject().AddComponent<RendererFader>();
    fader.OnUpdate(0.5f);
    EXPECT_FLOAT_EQ(AlphaOf(renderer), 0.4f);
    fader.OnUpdate(2);
    EXPECT_FALSE(renderer.enabled());
    fader.OnUpdate(0);
    EXPECT_FALSE(renderer.enabled());
    EXPECT_FLOAT_EQ(AlphaOf(renderer), 0.8f);
    fader.OnUpdate(-1);
    EXPECT_TRUE(renderer.enabled());
}

TEST_F(FadersTest, ModelsFadeInWhileTheyWalkIntoView) {
    Actor* actor;
    Wing(actor);
    Renderer& body = *actor->GetAttachmentRenderer(eBodyParts::BODY);
    body.SetSharedMaterial(feathers.get());
    auto* appear = actor->GetAppearComponent<MountAnimation>();
    ASSERT_TRUE(appear);
    int ends = 0;
    appear->PlayAnimation({.fade = AppearAnimationType::APPEAR,
                           .material = MaterialAnimationType::Fade,
                           .move = AppearAnimationType::APPEAR},
                          *actor, [&] { ++ends; });
    EXPECT_EQ(actor->modelRoot().localPosition(), Vec3(0, 0, -9));
    EXPECT_EQ(actor->CurrentAnimationID(), ActorAnimationID::walk);
    world.Frame(0.5f);
    EXPECT_EQ(actor->modelRoot().localPosition(), Vec3(0, 0, -4.5f));
    EXPECT_FLOAT_EQ(body.sharedMaterial()->GetFloat("_Alpha"), 0.5f);
    EXPECT_FLOAT_EQ(feathers->GetFloat("_Alpha"), 1) << "other users of the same material must not fade";
    EXPECT_EQ(ends, 0);
    world.Frames(2, 0.3f);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(actor->modelRoot().localPosition(), Vec3::zero);
    EXPECT_EQ(actor->CurrentAnimationID(), ActorAnimationID::stand);

    actor->transform().SetLocalScale({2, 2, 2});
    appear->PlayAnimation(
        {.move = AppearAnimationType::DISAPPEAR, .moveParent = &SceneObject::Create("map").transform()}, *actor, {});
    actor->SetModelRootUnVisible();
    EXPECT_EQ(body.sceneObject().layer(), SceneDefault::LAYER_SCENE_INVISIBLE) << "a script hides it on its way";
    world.Frames(3, 0.5f);
    EXPECT_EQ(actor->modelRoot().localScale(), Vec3::one) << "a tall creature must not grow each time it walks";

    appear->PlayAnimation({.move = AppearAnimationType::APPEAR}, *actor, {});
    actor->SetAnimator(ActorAnimationID::getHit, false);
    appear->EndMove();
    EXPECT_EQ(actor->CurrentAnimationID(), ActorAnimationID::getHit) << "a newer animation must go on";
    appear->PlayAnimation({.move = AppearAnimationType::APPEAR}, *actor, {});
    world.OwnerOf(*actor).moves = true;
    actor->RunAnimator(ActorAnimationID::walk, false, 1.2f);
    appear->EndMove();
    EXPECT_EQ(actor->CurrentAnimationID(), ActorAnimationID::walk) << "the creature walks on";
    EXPECT_EQ(actor->GetSpeed(), 1.2f);
    world.OwnerOf(*actor).moves = false;

    appear->PlayAnimation({.move = AppearAnimationType::DISAPPEAR}, *actor, [&] { ++ends; });
    world.Frame(0.5f);
    actor->OnRecycle();
    world.Frames(3, 0.5f);
    EXPECT_EQ(ends, 1) << "the callback must not be called for the next creature";
    EXPECT_EQ(actor->modelRoot().localPosition(), Vec3::zero);
}

TEST_F(FadersTest, ClockTimeScaleAppliesToAnimatorsAndParticles) {
    SceneObject& stage = SceneObject::Create("stage");
    stage.AddComponent<TimeKeeper>();
    auto& clock = stage.AddComponent<ClockController>([](ClockController& each) { each.clockID = "A"; });
    clock.SetTimeScale(0.5f);
    SceneObject& model = SceneObject::Create("model");
    auto& animator = model.AddComponent<Animator>();
    animator.speed = 1.2f;
    auto& sparks = SceneObject::Create("sparks", &model.transform()).AddComponent<ParticleSystem>();
    TimeControllerUtils::SetTimeController(model, "A");
    EXPECT_FLOAT_EQ(animator.speed, 0.6f);
    EXPECT_FLOAT_EQ(sparks.simulationSpeed, 0.5f);
    clock.SetTimeScale(0);
    EXPECT_EQ(animator.speed, 0);
    TimeControllerUtils::SetTimeController(model, "");
    EXPECT_FLOAT_EQ(animator.speed, 1.2f);
    clock.SetTimeScale(2);
    EXPECT_FLOAT_EQ(animator.speed, 1.2f);
    TimeControllerUtils::SetTimeController(model, "A");
    model.SetActive(false);
    EXPECT_FLOAT_EQ(animator.speed, 1.2f);
    model.SetActive(true);
    EXPECT_FLOAT_EQ(animator.speed, 2.4f);
    DestroyImmediate(stage);
    EXPECT_FLOAT_EQ(animator.speed, 1.2f) << "must not stay slow or frozen without its clock";
    SceneObject& next = SceneObject::Create("next stage");
    next.AddComponent<TimeKeeper>();
    next.AddComponent<ClockController>([](ClockController& each) { each.clockID = "A"; }).SetTimeScale(0.5f);
    EXPECT_FLOAT_EQ(animator.speed, 0.6f) << "must work whichever component is created first";
}

TEST_F(FadersTest, ClockTimeScaleAppliesToNewAnimationsAndParts) {
    SceneObject& stage = SceneObject::Create("stage");
    stage.AddComponent<TimeKeeper>();
    auto& clock = stage.AddComponent<ClockController>([](ClockController& each) { each.clockID = "A"; });
    Actor* onStage;
    Wing(onStage);
    onStage->transform().SetParent(&stage.transform());
    TimeControllerUtils::SetTimeController(stage, "A");
    Actor& withClock = world.NewActor();
    withClock.SetClockID("A");
    withClock.LoadMainAsset(1);
    withClock.LoadAttachment(eBodyParts::HP_WING, 1);
    ASSERT_TRUE(world.Settle(withClock));

    for (Actor* actor : {onStage, &withClock}) {
        const auto animator = [&](eBodyParts part) {
            return actor->GetAttachmentSlot(part)->actorAnimControl()->thisAnimator();
        };
        clock.SetTimeScale(0.5f);
        actor->RunAnimator(ActorAnimationID::walk, false, 3);
        EXPECT_EQ(animator(eBodyParts::BODY)->speed, 1.5f);
        const SceneObject& wing = animator(eBodyParts::HP_WING)->sceneObject();
        actor->RemoveAttachment(eBodyParts::HP_WING);
        EXPECT_EQ(wing.GetComponent<Animator>()->speed, 1) << "the time scale must be reset for the next wearer";
        actor->LoadAttachment(eBodyParts::HP_WING, 1);
        ASSERT_TRUE(world.Settle(*actor));
        EXPECT_EQ(animator(eBodyParts::HP_WING)->speed, 0.5f)
            << "a part that is added later must follow the clock, too";
        clock.SetTimeScale(0);
        EXPECT_EQ(animator(eBodyParts::BODY)->speed + animator(eBodyParts::HP_WING)->speed, 0);
    }
}

TEST_F(FadersTest, FloatingTreasureCirclesAndFollowsItsOwner) {
    SceneObject& hero = SceneObject::Create("hero");
    auto& treasure = SceneObject::Create("treasure").AddComponent<FlowObject>();
    zhibaomodelconfig config;
    config.RevolvePos = {2.0f, 1.0f, 0.5f};
    config.RevolveVel = 90;
    treasure.SetTargetTransform(&hero.transform());
    treasure.SetAroundInfo(config, 0);
    EXPECT_EQ(treasure.transform().position(), Vec3(0, 1, -2)) << "must start right behind its owner";
    world.Frames(40, 0.05f);
    EXPECT_GT(Distance(treasure.transform().position(), {0, 1, -2}), 0.5f) << "must have started to circle";
    hero.transform().SetPosition({10, 0, 0});
    world.Frames(100, 0.05f);
    world.Frame(0);
    hero.transform().SetPosition({10, 0, 0.001f});
    world.Frames(8, 0.05f);
    EXPECT_LT(Distance(treasure.transform().position().xz(), Vec2(10, 0)), 2.6f);
}

TEST_F(FadersTest, TossedCreaturesLandOnTheGround) {
    RegisterStepTypes();
    auto& flow = SceneObject::Create("wolf").AddComponent<DOCreatureFlow>();
    auto height = [&] { return flow.transform().position().y; };
    flow.StartTween({.jumpHeight = 2, .jumpTime = 1});
    world.Frames(10, 0.05f);
    EXPECT_NEAR(height(), 2, 0.2f);
    EXPECT_TRUE(flow.IsFlowing());
    world.Frames(12, 0.05f);
    EXPECT_EQ(height(), 0);
    EXPECT_FALSE(flow.IsFlowing());
    flow.StartTween({.jumpHeight = 1, .jumpTime = 1, .upTimePercent = 0});
    world.Frames(40, 0.05f);
    EXPECT_EQ(height(), 0) << "must land even without time to rise";
    flow.StartTween({});
    world.Frames(5, 0.05f);
    flow.sceneObject().SetActive(false);
    EXPECT_EQ(height(), 0) << "must end on the ground when it is deactivated";
}

}  // namespace
}  // namespace client
