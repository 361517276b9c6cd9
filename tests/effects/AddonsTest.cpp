#include "client/effects/addons/DrawCardEffect.h"
#include "client/effects/addons/EM_Look.h"
#include "client/effects/addons/EM_ParticleMoveToward.h"
#include "client/effects/addons/EM_Trails.h"
#include "client/effects/addons/EffectModifierFade.h"
#include "client/effects/addons/HeightDissolve.h"
#include "client/effects/addons/PostEffectAnimator.h"
#include "client/frame/GameFrame.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/scene/camera/MapCameraRoot.h"
#include "engine/core/Naming.h"
#include "engine/render/Render.h"
#include "engine/render/Shader.h"
#include "engine/render/ShapeObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/effects/EffectWorld.h"

namespace client {
namespace {

struct Counter : Component {
    std::vector<int> arrived;
    void Count(int arrivals) { arrived.push_back(arrivals); }
    BOOST_DESCRIBE_CLASS(Counter, (Component), (Count), (), ())
};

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

TEST_F(AddonsTest, TrailIsHiddenForAFrameWhenItsObjectMovesFar) {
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

TEST_F(AddonsTest, ParticlesReachTheirTargetAndAreCounted) {
    auto& pull = Make<EM_ParticleMoveToward>();
    ParticleSystem& system = pull.sceneObject().AddComponent<ParticleSystem>();
    system.emission = system.playOnAwake = false;
    system.SetParticles(std::vector<Particle>{{.position = {1, 0, 0}, .remainingLifetime = 9},
                                              {.position = {0.05f, 0, 0}, .remainingLifetime = 9}});
    pull.m_Drift = 2;
    pull.m_LifetimeModifier = EM_ParticleMoveToward::LifetimeModifier::Distance;
    Register<Counter>("test.Counter");
    auto& counter = Make<Counter>();
    const std::vector<int>& arrived = counter.arrived;
    pull.m_OnArriveEvent.calls = {{&counter, "Count", {}}};
    pull.LateUpdate();
    EXPECT_EQ(arrived, std::vector{1});
    // The particles fade as they approach the target.
    pull.m_LifetimeModifier = EM_ParticleMoveToward::LifetimeModifier::DistanceCurve;
    pull.m_LifetimeDistanceAnimationCurve = AnimationCurve::Linear(0, 0, 1, 1);
    system.SetParticles(std::vector<Particle>(2, {.position = {0.5f, 0, 0}, .remainingLifetime = 9}));
    world.Frames(20, 0.05f);
    EXPECT_EQ(arrived, (std::vector{1, 2})) << "each particle must be counted once";
    pull.m_DelayedMoveTime = 99;
    pull.LateUpdate();
    EXPECT_EQ(arrived.size(), 2u);
}

TEST_F(AddonsTest, ParticlesFindTheirTargetInBothSpaces) {
    Transform& goal = SceneObject::Create("goal").transform();
    goal.SetPosition({10, 5, 0});
    for (const ParticleSpace space : {ParticleSpace::Local, ParticleSpace::World})
        for (Transform* target : {&goal, static_cast<Transform*>(nullptr)}) {
            auto& pull = Make<EM_ParticleMoveToward>();
            pull.transform().SetPosition({10, 0, 0});
            pull.m_MoveTargetTransform = target;
            pull.m_Drift = 99;
            ParticleSystem& system = pull.sceneObject().AddComponent<ParticleSystem>();
            system.emission = system.playOnAwake = false;
            system.simulationSpace = space;
            system.SetParticles(std::vector<Particle>{{.position = {1, 0, 0}, .remainingLifetime = 9}});
            world.Frames(5, 0.1f);
            const Vec3 place = system.particles()[0].position;
            EXPECT_EQ(space == ParticleSpace::Local ? pull.transform().TransformPoint(place) : place,
                      (target ? *target : pull.transform()).position());
        }
}

TEST_F(AddonsTest, ParticlesWithALocalTargetIgnoreTheObjectThatTheyFollow) {
    auto& pull = Make<EM_ParticleMoveToward>();
    Transform& goal = SceneObject::Create("goal").transform();
    goal.SetPosition({10, 5, 0});
    pull.m_MoveTargetTransform = &goal;
    pull.m_MoveTargetPos = {0, 1, 0};
    pull.m_PositionMode = EM_ParticleMoveToward::PositionMode::Local;
    pull.m_Drift = 99;
    ParticleSystem& system = pull.sceneObject().AddComponent<ParticleSystem>();
    system.emission = system.playOnAwake = false;
    system.SetParticles(std::vector<Particle>{{.position = {1, 0, 0}, .remainingLifetime = 9}});
    world.Frames(5, 0.1f);
    EXPECT_EQ(system.particles()[0].position, Vec3(0, 1, 0));
}

TEST_F(AddonsTest, DelayedPartsAppearLaterAndHideAtOnce) {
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

TEST_F(AddonsTest, FadeChangesOnlyItsOwnRenderer) {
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
    EXPECT_TRUE(fade.enabled()) << "only the first call must count";
    Wait(0.7f);
    EXPECT_FALSE(fade.enabled() || renderer.enabled());
    fade.m_Duration = 0;
    fade.Play(1);
    Wait(0.1f);
    EXPECT_TRUE(renderer.enabled());
    EXPECT_FALSE(fade.enabled());
    const auto alpha = [&] {
        PropertyBlock block;
        renderer.GetPropertyBlock(block);
        return block.GetColor("_Color").a;
    };
    for (const float duration : {0.0f, 0.5f})
        for (const int fadesIn : {0, 1}) {
            fade.m_Duration = duration;
            fade.Play(fadesIn);
            world.Frames(5, 0.17f);
            EXPECT_EQ(alpha(), fadesIn ? 0.5f : 0) << "a fade must reach its end, however long the frames take";
        }
    fade.Play(0);
    world.Frames(5, 0.17f);
    fade.m_IsFadeOut = false;
    fade.SetEnabled(true);
    world.Frame(0.17f);
    EXPECT_TRUE(renderer.enabled()) << "another component may enable the fade, too";
    EXPECT_NEAR(alpha(), 0.17f, 0.01f);
    world.Frames(5, 0.17f);
    auto& blinking = owner.AddComponent<EffectModifierFadeLoop>();
    blinking.showTime = blinking.hideTime = blinking.appearTime = 0.5f;
    blinking.disappearTime = 0.3f;
    blinking.Play(0);
    world.Frames(3 + 2 + 3, 0.17f);  // to stay, to disappear and to stay hidden
    EXPECT_EQ(alpha(), 0) << "it mustn't flash when it reappears";
    world.Frames(3, 0.17f);
    EXPECT_EQ(alpha(), 0.5f);
}

TEST_F(AddonsTest, VerticesArePulledOnlyWhileTheirCentreIsThere) {
    const auto range = [&] {
        world.Frame(0.02f);
        return Shader::globals().GetFloat("_Attract_Range");
    };
    Tags::Declare({"hole"});
    SceneObject& hole = SceneObject::Create("hole");
    hole.SetTag("hole");
    auto& first = Make<EM_Attract>();
    first.m_Attract_Range = 1;
    first.m_AttractCenterTag = "hole";
    EXPECT_EQ(range(), 1);
    auto& second = Make<EM_Attract>();
    second.m_Attract_Range = 2;
    EXPECT_EQ(range(), 2);
    second.SetEnabled(false);
    EXPECT_EQ(range(), 1);
    DestroyImmediate(hole);
    EXPECT_EQ(range(), 0);
}

TEST_F(AddonsTest, PostEffectsApplyOnlyWhileTheyAreEnabled) {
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
    // A second effect with half the strength flashes meanwhile.
    auto& flash = Make<PostEffectAnimator>();
    flash.Factor = 0.5f;
    flash.FlashColor_Enabled = true;
    flash.Flash_Factor = 0.8f;
    world.Frames(2, 0.02f);
    const Material& both = *pass.m_TargetMaterial;
    EXPECT_TRUE(both.IsKeywordEnabled("_CHROMATICMODE_VIGNETTE") && both.IsKeywordEnabled("_FLASHCOLORMODE_ON"));
    EXPECT_FLOAT_EQ(both.GetFloat("_Factor") * both.GetFloat("_Flash_Factor"), 0.4f);
    EXPECT_FLOAT_EQ(both.GetFloat("_Factor") * both.GetFloat("_Chromatic_Factor"), 0.5f);
    flash.SetEnabled(false);
    EXPECT_THAT(both.keywords(), testing::ElementsAre("_CHROMATICMODE_VIGNETTE"))
        << "ending an effect must only remove its own keyword";
    effect.SetEnabled(false);
    EXPECT_TRUE(pass.m_TargetMaterial->keywords().empty());
    GameFrame::SetMainMapCameraRoot(nullptr);
}

TEST_F(AddonsTest, OnlyDistantFightsLeaveThePictureAsItIs) {
    MapCameraRoot& root = Make<MapCameraRoot>("root");
    root.ChildCamera = &Make<Camera>("eye");
    root.ChildCamera->transform().SetPosition({100, 0, 0});
    GameFrame::SetMainMapCameraRoot(&root);
    auto& pass = root.ChildCamera->sceneObject().AddComponent<PostEffectAnimatorCameraScript>();
    pass.m_TargetMaterial = MakeAsset<Material>(nullptr);
    Transform& hero = SceneObject::Create("hero").transform();
    hero.SetPosition({100, 0, 30});
    LocalPlayer::SetTransform(&hero);
    const std::string flash = world.AddTemplate<ParticleSystemController>("flash", [](auto& made) {
        auto& effect = made.sceneObject().template AddComponent<PostEffectAnimator>();
        effect.Flash_Factor = 1;
        effect.FlashColor_Enabled = true;
    });
    world.AddEffect(1, flash).localPosition = {0.0f, 1.0f, 0.0f};
    const auto isShown = [&](EffectObject* effect) {
        world.Frame(0.02f);
        effect->sceneObject().GetComponentInChildren<PostEffectAnimator>()->Factor = 1;  // by the effect's animation
        world.Frames(2, 0.02f);
        const bool shown = pass.m_TargetMaterial->IsKeywordEnabled("_FLASHCOLORMODE_ON");
        effect->DestroyEffect();
        return shown;
    };
    const auto at = [&](const Vec3& place) {
        EffectObject* effect = nullptr;
        world.effects->IEffectManager::PlayEffect(effect, 1, 0, place);
        return effect;
    };
    EXPECT_FALSE(isShown(at({100, 0, 59}))) << "a fight in the distance";
    EXPECT_TRUE(isShown(at({100, 0, -15}))) << "beside the camera";
    EXPECT_TRUE(isShown(at({100, 0, 35}))) << "beside a hero whom the camera sees from afar";
    root.ChildCamera->transform().SetEulerAngles({0, 180, 0});
    EXPECT_FALSE(isShown(at({100, 0, 35}))) << "beside the hero, while a cut-scene shows another place";
    EXPECT_TRUE(isShown(world.Play(1))) << "a script plays it without a place";
    RegisterInterfaceTypes();
    Canvas& window = Make<Canvas>("window");
    window.transform().SetPosition({640, 360, 0});
    EXPECT_TRUE(isShown(world.effects->PlayUIEffect(1, window.transform(), Placement::World, LifeTimeType::Once,
                                                    IEffectManager::Priority::eNormal, 0)));
    Camera& stage = Make<Camera>("stage");
    stage.transform().SetPosition({0, 300, 0});
    GameFrame::SetUISceneCamera(&stage);
    EXPECT_TRUE(isShown(at({0, 300, 5}))) << "beside a figure in a window";
    auto& volcano = Make<PostEffectAnimator>("volcano");  // belongs to the map, not to a fight
    volcano.transform().SetPosition({900, 0, 0});
    volcano.Factor = volcano.Flash_Factor = 1;
    volcano.FlashColor_Enabled = true;
    world.Frames(2, 0.02f);
    EXPECT_TRUE(pass.enabled());
    LocalPlayer::SetTransform(nullptr);
    GameFrame::SetMainMapCameraRoot(nullptr);
}

TEST_F(AddonsTest, EditorNodeShowsPostEffectsWithoutTheGame) {
    auto& mark = Make<PostEffectAnimatorEditorNode>();
    EXPECT_TRUE(GameFrame::isEditorScene);
    Destroy(mark.sceneObject());
    world.Frame(0.02f);
    EXPECT_FALSE(GameFrame::isEditorScene);
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
}

TEST_F(AddonsTest, DrawnCardShowsOrHidesItsFaceDuringTheFlip) {
    SceneObject& face = SceneObject::Create("face");
    auto& card = Make<DrawCardEffect>();
    card.Draw(&face, false, 0.2f);
    Wait(0.1f);
    EXPECT_TRUE(face.activeSelf());
    Wait(0.2f);
    EXPECT_FALSE(face.activeSelf());
    Wait(0.3f);
    EXPECT_EQ(card.transform().localScale(), Vec3::one);
    SceneObject& back = SceneObject::Create("back");
    card.Draw(&face, true, 0.2f);
    card.Draw(&back, false, 0.2f);
    Wait(0.6f);
    EXPECT_TRUE(face.activeSelf() && !back.activeSelf()) << "both requests must be executed";
}

TEST_F(AddonsTest, BodyMaterialIsRestoredAfterADissolve) {
    struct Model : IAddonEnableData {
        Renderer* body;
        Renderer* targetMainRenderer() const override { return body; }
        bool GetHardPoint(const std::string&, Transform*&, bool, bool) override { return false; }
    };
    auto model = std::make_shared<Model>();
    MeshRenderer& body = Make<MeshRenderer>("body");
    body.SetSharedMaterial(MakeAsset<Material>(nullptr).get());
    const Strong<Material> own(&body.material());
    own->SetInt("_Cull", 1);
    model->body = &body;
    const auto isAsBefore = [&] {
        return body.sharedMaterials() == std::vector{own} && own->keywords().empty() && own->GetInt("_Cull") == 1;
    };
    const auto begin = [&]() -> EM_HeightDissolveController& {
        auto& dissolve = Make<EM_HeightDissolveController>();
        dissolve.m_DissolveMaterial = MakeAsset<Material>(nullptr);
        dissolve.EnableAddon(model);
        return dissolve;
    };
    EM_HeightDissolveController& dissolve = begin();
    EXPECT_TRUE(own->IsKeywordEnabled("ENABLE_HIGHTCLIP"));
    EXPECT_EQ(body.sharedMaterials().size(), 2u);
    dissolve.DisableAddon();
    EXPECT_TRUE(isAsBefore());

    for (bool firstEndsFirst : {true, false}) {  // Two simultaneous buffs dissolve the body and end in either order.
        EM_HeightDissolveController &first = begin(), &second = begin();
        EM_HeightDissolveController &ending = firstEndsFirst ? first : second, &last = firstEndsFirst ? second : first;
        ending.DisableAddon();
        EXPECT_TRUE(body.sharedMaterial()->IsKeywordEnabled("ENABLE_HIGHTCLIP"));
        EXPECT_TRUE(Contains(body.sharedMaterials(), last.m_DissolveMaterial));
        last.DisableAddon();
        EXPECT_TRUE(isAsBefore()) << firstEndsFirst;
    }
}

TEST_F(AddonsTest, AnimatedPostEffectsStartFromTheProfilesValues) {
    auto& volume = Make<PostProcessVolume>();
    const Strong<PostProcessProfile> shared = volume.profile = MakeAsset<PostProcessProfile>();
    volume.profile->bloom.emplace().intensity.value = 2;
    volume.profile->depthOfField.emplace().focusDistance.value = 7;
    auto& effect = volume.sceneObject().AddComponent<EM_PostEffect>();
    effect.m_BloomIsAnimated = effect.m_DOFIsAnimated = true;
    effect.m_DOFAperture = 3;
    world.Frame(0.02f);
    EXPECT_EQ(volume.profile->bloom->intensity.value, 2);
    EXPECT_EQ(volume.profile->depthOfField->focusDistance.value, 7);
    EXPECT_EQ(volume.profile->depthOfField->aperture.value, 3);
    effect.m_BloomIntensity = 10;
    world.Frame(0.02f);
    EXPECT_EQ(volume.profile->bloom->intensity.value, 10);
    EXPECT_EQ(shared->bloom->intensity.value, 2) << "the shared profile must not change";
    const Strong<PostProcessProfile> other = volume.profile = MakeAsset<PostProcessProfile>();
    other->bloom.emplace();
    world.Frame(0.02f);
    EXPECT_EQ(volume.profile->bloom->intensity.value, 10);
    EXPECT_EQ(other->bloom->intensity.value, 0) << "the profile that follows must not change either";
    volume.profile = shared;
    effect.SetEnabled(false);
    EXPECT_EQ(volume.profile, shared) << "the profile must be restored when the effect ends";
}

TEST_F(AddonsTest, OverlappingPostEffectsRestoreOnlyTheirOwnValues) {
    for (bool firstEndsFirst : {true, false}) {
        auto& volume = Make<PostProcessVolume>();
        const Strong<PostProcessProfile> own = volume.profile = MakeAsset<PostProcessProfile>();
        own->bloom.emplace().intensity.value = 2;
        own->depthOfField.emplace().focusDistance.value = 7;
        auto& glow = volume.sceneObject().AddComponent<EM_PostEffect>();
        glow.m_BloomIsAnimated = true;
        glow.m_BloomIntensity = 10;
        world.Frame(0.02f);
        auto& focus = volume.sceneObject().AddComponent<EM_PostEffect>();
        EXPECT_EQ(focus.m_BloomIntensity, 2) << "must start from the original value, not from the other effect's";
        focus.m_DOFIsAnimated = true;
        focus.m_DOFFocusDistance = 3;
        world.Frame(0.02f);
        EXPECT_EQ(volume.profile->bloom->intensity.value, 10);
        EXPECT_EQ(volume.profile->depthOfField->focusDistance.value, 3);
        (firstEndsFirst ? glow : focus).SetEnabled(false);
        world.Frame(0.02f);
        EXPECT_EQ(volume.profile->bloom->intensity.value, firstEndsFirst ? 2 : 10);
        EXPECT_EQ(volume.profile->depthOfField->focusDistance.value, firstEndsFirst ? 3 : 7);
        (firstEndsFirst ? focus : glow).SetEnabled(false);
        EXPECT_EQ(volume.profile, own);
        EXPECT_EQ(own->bloom->intensity.value, 2);
    }
}

}  // namespace
}  // namespace client
