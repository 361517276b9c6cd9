#include "client/effects/addons/DrawCardEffect.h"
#include "client/effects/addons/EM_Look.h"
#include "client/effects/addons/EM_ParticleMoveToward.h"
#include "client/effects/addons/EM_Trails.h"
#include "client/effects/addons/EffectModifierFade.h"
#include "client/effects/addons/HeightDissolve.h"
#include "client/effects/addons/PostEffectAnimator.h"
#include "client/frame/GameFrame.h"
#include "client/scene/camera/MapCameraRoot.h"
#include "engine/render/Render.h"
#include "engine/render/Shader.h"
#include "engine/render/ShapeObject.h"
#include "tests/effects/EffectWorld.h"

namespace client {
namespace {

struct AddonsTest : testing::Test {
    NullDevice device;
    EffectWorld world;
    AddonsTest() {
        InstallRender(world, device);
        Register<MapCameraRoot>("MapCameraRoot");
    }
    template <class T>
    T& Make(const char* name = "effect") {
        return SceneObject::Create(name).AddComponent<T>();
    }
    void Wait(float seconds) { world.Frames(int(seconds / 0.05f) + 1, 0.05f); }
};

TEST_F(AddonsTest, TrailsHideWhileTheirObjectJumps) {
    auto& guard = Make<EM_TrailRenderersPositionGuard>();
    TrailRenderer& trail = SceneObject::Create("trail", &guard.transform()).AddComponent<TrailRenderer>();
    world.Frames(3);
    EXPECT_TRUE(trail.enabled());
    guard.transform().SetPosition({4, 0, 0});
    world.Frame(0.02f);
    EXPECT_TRUE(trail.enabled());
    guard.transform().SetPosition({10, 0, 0});
    world.Frame(0.02f);
    EXPECT_FALSE(trail.enabled());
    world.Frame(0.02f);
    EXPECT_TRUE(trail.enabled());
}

TEST_F(AddonsTest, ParticlesGoToTheirTargetAndAreCounted) {
    auto& pull = Make<EM_ParticleMoveToward>();
    ParticleSystem& system = pull.sceneObject().AddComponent<ParticleSystem>();
    system.emission = system.playOnAwake = false;
    system.SetParticles(std::vector<Particle>{{.position = {1, 0, 0}, .remainingLifetime = 9},
                                              {.position = {0.05f, 0, 0}, .remainingLifetime = 9}});
    pull.m_Drift = 2;
    pull.m_LifetimeModifier = EM_ParticleMoveToward::LifetimeModifier::Distance;
    std::vector<int> arrived;
    pull.m_OnArriveEvent.Add(Signal<void(int)>::Listener([&](int count) { arrived.push_back(count); }));
    pull.LateUpdate();
    EXPECT_EQ(arrived, std::vector{1});
    pull.m_DelayedMoveTime = 99;
    pull.LateUpdate();
    EXPECT_EQ(arrived.size(), 1u);
}

TEST_F(AddonsTest, PartsComeAMomentLaterAndGoAtOnce) {
    auto& delay = Make<EM_DelayEnable>();
    Component& glow = Make<EM_RotateThis>("glow");
    glow.SetEnabled(false);
    delay.m_BehaviourArray = {&glow};
    delay.m_DelayEnableWaitDuration = 0.3f;
    delay.SetEnabled(false);
    delay.SetEnabled(true);
    Wait(0.2f);
    EXPECT_FALSE(glow.enabled());
    Wait(0.2f);
    EXPECT_TRUE(glow.enabled());
    delay.SetEnabled(false);
    EXPECT_FALSE(glow.enabled());
}

TEST_F(AddonsTest, AFadeWritesOnlyIntoTheRenderersOwnValues) {
    Strong<Shader> shader = Shader::From(
        "#pragma shader Test/Fade\n#pragma property color _Color 1 1 1 0.5\n#pragma vertex standard\n"
        "#pragma fragment\nvoid main() { fragColor = _Color; }");
    Strong<Material> glass = MakeAsset<Material>(shader.get());
    SceneObject& owner = SceneObject::Create("fade");
    MeshRenderer& renderer = owner.AddComponent<MeshRenderer>();
    renderer.SetSharedMaterials({glass});
    auto& fade = owner.AddComponent<EffectModifierFade>();
    EXPECT_FALSE(fade.enabled());
    fade.m_ChangeRenderer = true;
    fade.Play(0);
    fade.Play(1);
    Wait(0.5f);
    EXPECT_TRUE(fade.enabled()) << "the first call counts";
    Wait(0.7f);
    EXPECT_FALSE(fade.enabled() || renderer.enabled());
    fade.m_Duration = 0;
    fade.Play(1);
    Wait(0.1f);
    EXPECT_TRUE(renderer.enabled());
    EXPECT_FALSE(fade.enabled());
}

TEST_F(AddonsTest, ThePictureIsChangedOnlyWhileSomebodyAsks) {
    MapCameraRoot& root = Make<MapCameraRoot>("root");
    root.ChildCamera = &Make<Camera>("eye");
    GameFrame::SetMainMapCameraRoot(&root);
    auto& pass = root.ChildCamera->sceneObject().AddComponent<PostEffectAnimatorCameraScript>();
    pass.m_TargetMaterial = MakeAsset<Material>(nullptr);
    auto& effect = Make<PostEffectAnimator>();
    effect.Factor = 1;
    effect.Chromatic_Enabled = true;
    effect.Chromatic_Factor = 0.5f;
    effect.Chromatic_VignetteFactor = 0.001f;
    world.Frame(0.02f);
    EXPECT_TRUE(pass.m_TargetMaterial->IsKeywordEnabled("_CHROMATICMODE_ON"));
    effect.Chromatic_VignetteFactor = 0.5f;
    world.Frame(0.02f);
    EXPECT_FALSE(pass.m_TargetMaterial->IsKeywordEnabled("_CHROMATICMODE_ON"));
    EXPECT_TRUE(pass.m_TargetMaterial->IsKeywordEnabled("_CHROMATICMODE_VIGNETTE"));
    effect.SetEnabled(false);
    EXPECT_TRUE(pass.m_TargetMaterial->keywords().empty());
    GameFrame::SetMainMapCameraRoot(nullptr);
}

TEST_F(AddonsTest, AMarkedPlaceShowsEffectsWithoutTheGame) {
    auto& mark = Make<PostEffectAnimatorEditorNode>();
    EXPECT_TRUE(GameFrame::isEditorScene);
    Destroy(mark.sceneObject());
    world.Frame(0.02f);
    EXPECT_FALSE(GameFrame::isEditorScene);
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
}

TEST_F(AddonsTest, ACardSwapsItsFaceWhileItIsFolded) {
    SceneObject& face = SceneObject::Create("face");
    auto& card = Make<DrawCardEffect>();
    card.Draw(&face, false, 0.2f);
    Wait(0.1f);
    EXPECT_TRUE(face.activeSelf());
    Wait(0.2f);
    EXPECT_FALSE(face.activeSelf());
    Wait(0.3f);
    EXPECT_EQ(card.transform().localScale(), Vec3::one);
}

}  // namespace
}  // namespace client
