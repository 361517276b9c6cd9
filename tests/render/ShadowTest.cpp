// Shadows on the ground, checked by pixels.
#include "client/render/shadow/ShadowBlur.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/render/shadow/ShadowNodeManager.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

// Renders a small scene and decides from single pixels whether the ground is shadowed. The fixture
// puts a cube above white ground under a tilted sun, lets ShadowMgr follow a hero and serves round
// shadows from a list that the tests fill. A typical test changes one thing and measures again;
// below 0.8 counts as dark and above 0.95 as lit. Each measurement runs a few frames first, so
// that the change can take effect. Caster records the calls it gets, so their order can be
// compared.
struct Caster : IShadowCaster {
    std::vector<bool> heard;
    void OnProjectorShadowEnable(bool flag) override { heard.push_back(flag); }
};

// A weapon that reaches far out of the bounds that it has at rest.
struct Spear : MeshRenderer {
    // Reports this tiny box whatever mesh is set, so the drawn cube can reach far outside it.
    Bounds localBounds() override { return {{}, Vec3::one * 0.05f}; }
    BOOST_DESCRIBE_CLASS(Spear, (MeshRenderer), (), (), ())
};

// A pointer to the player, as other objects hold it.
struct HeroPtr : IGameEntityPtr, ICachedTransform {
    Transform* place;
    explicit HeroPtr(Transform* place) : place(place) {}
    Transform* cachedTransform() const override { return place; }
    int64_t handle() const override { return 1; }
    Vec3 localHitMassCenter() const override { return {}; }
    Vec3 hitMassCenter() const override { return {}; }
    bool hasEntityCollider3D() const override { return false; }
    int64_t entityID() const override { return 0; }
    int effectLODLevel() const override { return 0; }
    bool isEnableCollideEffect() const override { return false; }
    bool IsInHitMassRadius(const Vec3&) const override { return false; }
    bool canPlayHitEffectFromCaster() const override { return false; }
    Transform* cameraFollowTarget() const override { return nullptr; }
};

struct ShadowTest : testing::Test {
    RenderingWorld stage;
    ShadowMgr* shadows = nullptr;
    MeshRenderer* body = nullptr;
    Transform* hero = nullptr;
    std::vector<RoundShadow> nodes;

    ShadowTest() {
        stage.Ground(Color::white);
        SceneObject& manager = SceneObject::Create("Shadows");
        manager.AddComponent<ShadowNodeManager>([](ShadowNodeManager& made) {
            made.ProjectorSize = 10;
            made.m_ShadowNodeMesh = &Mesh::plane();
            made.m_ShadowNodeMaterial = MakeAsset<Material>(ShaderManager::Find("Shadow/Blob"));
        });
        shadows = &manager.AddComponent<ShadowMgr>([](ShadowMgr& made) {
            made.m_ProjectiveMaterial = MakeAsset<Material>(ShaderManager::Find("Shadow/Receiver"));
            made.m_CastShadowShader = ShaderManager::Find("Shadow/Caster");
            made.m_BlurShader = ShaderManager::Find("Shadow/Blur");
            made.m_EnableShadowBlur = true;
            made.m_TargetOffset = {};
            made.farClipPlane = 40;
        });
        SceneObject& ground = stage.Show(Mesh::plane(), stage.Plain(Color::white), {}).sceneObject();
        ground.AddComponent<ShadowReceiver>();
        // The light falls at 45 degrees towards +z, so the cube's centre at height 1.5 lands on
        // the ground at z = 1.5, where the tests look for its shadow.
        stage.Put<ProjectShadowMapSceneConfig>([](auto& sun) { sun.m_DefaultEulerRotation = {45, 0, 0}; });
        Strong<Material> skin = MakeAsset<Material>(ShaderManager::Find("Scene/Lit"));
        body = &stage.Show(Mesh::cube(), skin, {0, 1.5f, 0});
        body->sceneObject().SetLayer(SceneDefault::LAYER_SHADOWCAST);
        hero = &SceneObject::Create("hero").transform();
        shadows->SetFollowTarget(hero);
        // Reads nodes anew on each call, so tests can swap the list at any time. A false from draw
        // ends the walk.
        ShadowNodeManager::forEachShadowNode = [this](bool, bool, const ShadowNodeVisitor& draw) {
            for (const RoundShadow& node : nodes)
                if (!draw(node)) return;
        };
    }
    // The static callback holds this fixture's address and must not outlive it.
    ~ShadowTest() { ShadowNodeManager::forEachShadowNode = nullptr; }

    float BrightnessAt(const Vec3& place) {
        stage.world.Frames(2);
        stage.Frame();
        const Vec3 seen = stage.eye->WorldToViewport(place);
        return stage.At(seen.x, seen.y).g;
    }
    // Returns the brightness of the ground at this position, in metres from the middle.
    float Ground(float x, float z) { return BrightnessAt({x, 0, z}); }
};

TEST_F(ShadowTest, ShadowsAreProjectedInTheSunsDirection) {
    EXPECT_LT(Ground(0, 1.5f), 0.8f) << "the sun shines at 45 degrees";
    EXPECT_GT(Ground(1.5f, 0), 0.95f);
    shadows->SetPause(true);
    EXPECT_GT(Ground(0, 1.5f), 0.95f);
    shadows->SetPause(false);
    EXPECT_LT(Ground(0, 1.5f), 0.8f);
    R4OQualitySettings tier{.m_EnableProjectiveShadowMap = false};
    R4OQualityGlobalSettings::SetCurrentSetting(&tier);
    R4OQualityGlobalSettings::ApplyCurrentSetting();
    EXPECT_GT(Ground(0, 1.5f), 0.95f);
}

TEST_F(ShadowTest, ModelThatHasVanishedFromTheGroundUpCastsNoShadow) {
    const Strong<Material> skin = MakeAsset<Material>(ShaderManager::Find("Custom/Character/CH_Body"));
    skin->EnableKeyword("ENABLE_HIGHTCLIP");
    body->SetSharedMaterial(skin.get());
    // Without this check, bright ground at the end could also mean that the new material never
    // casts a shadow.
    EXPECT_LT(Ground(0, 1.7f), 0.8f);
    skin->SetFloat("_ClipHeight", 1);
    EXPECT_GT(Ground(0, 1.7f), 0.95f);
}

TEST_F(ShadowTest, OnlyThePartWithShadowsIsBlurred) {
    Register<Spear>("Test.Spear");
    const auto blurredPart = [&] {
        const Camera& sun = *shadows->shadowCamera();
        return sun.GetComponent<ShadowBlur>()->partToChange(sun);
    };
    const auto blurredPixels = [&] { return blurredPart().width * blurredPart().height; };
    EXPECT_GT(Ground(2, 1.5f), 0.95f);
    const int before = blurredPixels();
    EXPECT_GT(before, 0);
    EXPECT_LT(before, 1024 * 1024 / 10);
    // Both are margins: the hand reaches 0.36 beyond the body, and 12 more pixels are left for the
    // blur. Viewport x runs from 0 to 1, so × 1024 turns it into pixels of the shadow map.
    constexpr float hand = 0.5f + 0.36f, spread = 12;  // the body ends at 0.5
    EXPECT_LE(float(blurredPart().x), shadows->shadowCamera()->WorldToViewport({-hand, 1.5f, 0}).x * 1024 - spread)
        << "a striking hand leaves the figure's bounds";
    auto& spear = stage.Put<Spear>([&](Spear& made) {
        made.SetMesh(&Mesh::cube());
        made.SetSharedMaterial(MakeAsset<Material>(ShaderManager::Find("Scene/Lit")).get());
    });
    spear.sceneObject().SetLayer(SceneDefault::LAYER_SHADOWCAST);
    spear.transform().SetPosition({0, 1.5f, 0});
    // The spear now covers x from -3 to 3, so its shadow reaches x = 2, which the cube's doesn't.
    // Its reported box grows only to 0.05 × 6 = 0.3 and stays inside the cube's 0.5, so the
    // blurred part mustn't change.
    spear.transform().SetLocalScale({6, 0.5f, 0.5f});
    EXPECT_LT(Ground(2, 1.5f), 0.8f) << "the spear's shadow stays, although its end isn't blurred";
    EXPECT_EQ(blurredPixels(), before);
}

TEST_F(ShadowTest, SunDirectionIsRestoredWhenItsMapIsDestroyed) {
    EXPECT_LT(Ground(0, 1.5f), 0.8f);
    // The newer sun wins and shines straight down, which moves the cube's shadow under the cube
    // and away from z = 1.5.
    auto& stageSun = stage.Put<ProjectShadowMapSceneConfig>([](auto& sun) { sun.m_DefaultEulerRotation = {90, 0, 0}; });
    EXPECT_GT(Ground(0, 1.5f), 0.95f) << "the sun must be at its highest point";
    DestroyImmediate(stageSun.sceneObject());
    EXPECT_LT(Ground(0, 1.5f), 0.8f) << "the map's own sun must apply again";
    DestroyImmediate(SceneObject::FindComponents<ProjectShadowMapSceneConfig>().front()->sceneObject());
    EXPECT_GT(Ground(0, 1.5f), 0.95f) << "the next map has no sun";
}

TEST_F(ShadowTest, RoundShadowsLieBelowCreaturesUnlessShadowsArePaused) {
    // The creatures stand 3 and 30 metres from the hero; only the near one is to be drawn.
    nodes = {{{3, 0, 0}, 0.1f, true}, {{30, 0, 0}, 0.1f, true}};
    EXPECT_LT(Ground(3, 0), 0.8f);
    EXPECT_EQ(shadows->GetComponent<ShadowNodeManager>()->shadowNodeCount(), 1) << "the other creature is too far away";
    shadows->SetPause(true);
    EXPECT_GT(Ground(3, 0), 0.95f) << "no shadow must stay on the ground";
    shadows->SetPause(false);
    // All 500 ask for a shadow at the same spot, but no more than 128 are drawn.
    nodes.assign(500, {{3, 0, 0}, 0.1f, true});
    EXPECT_LT(Ground(3, 0), 0.8f);
    EXPECT_EQ(shadows->GetComponent<ShadowNodeManager>()->shadowNodeCount(), 128);
    DestroyImmediate(shadows->sceneObject());
    EXPECT_GT(Ground(3, 0), 0.95f);
}

TEST_F(ShadowTest, RoundShadowsDontLieOnRoofsAndWalls) {
    hero->SetPosition({0, 4, 0});
    Strong<Material> paint = MakeAsset<Material>(ShaderManager::Find("Scene/Lit"));
    Transform& board = stage.Show(Mesh::cube(), paint, {}).transform();
    board.SetLocalScale({4, 0.01f, 4});
    // What counts is the creature's own height: a surface slightly above it gets the shadow (4.2
    // for 4), one well above doesn't (6.1 for 4, or 3.1 for 1, although the hero stands at 4). A
    // surface 6 metres below still does, and so does a slope 1.8 metres up if the radius is 3. The
    // steep wall stays free at only 0.5 metres up.
    const struct {
        const char* name;
        float creature, surface, slope;  // heights in metres, and the surface's slope in degrees
        bool isDark;
        float radius = 1;  // of the shadow, in metres
    } cases[] = {
        {"pier", 4, 4.2f, 0, true},
        {"roof", 4, 6.1f, 0, false},
        {"hill above the hero", 7, 7, 20, true},
        {"hill beside a large creature", 4, 5.8f, 20, true, 3},
        {"roof below the hero", 1, 3.1f, 0, false},
        {"ground below a creature that leaps", 7, 1, 0, true},
        {"wall", 4, 4.5f, 80, false},
    };
    for (const auto& each : cases) {
        board.SetPosition({3, each.surface, 0});
        board.SetEulerAngles({0, 0, each.slope});
        nodes.clear();
        // Measured without a shadow for each case, since a tilted board can catch the light
        // differently; dark then means less than 0.8 of this value.
        const float before = BrightnessAt(board.position());
        // The size is a scale where 0.2 makes a radius of 1 metre, so radius 3 becomes 0.6.
        nodes = {{{3, each.creature, 0}, each.radius / 5, true}};
        EXPECT_EQ(BrightnessAt(board.position()) < 0.8f * before, each.isDark) << each.name;
    }
}

TEST_F(ShadowTest, ShadowsStayWhenThePlayerIsReplaced) {
    nodes = {{{3, 0, 0}, 0.1f, true}};
    const auto last = std::make_shared<HeroPtr>(hero), next = std::make_shared<HeroPtr>(hero);
    shadows->SetFollowTarget(last);
    shadows->SetFollowTarget(next);
    // next is followed by now, so a late call for last must be ignored. Both share the transform
    // and the handle, so the objects themselves have to be told apart.
    shadows->StopFollowing(last);
    EXPECT_LT(Ground(3, 0), 0.8f);
    EXPECT_LT(Ground(0, 1.5f), 0.8f);
    shadows->StopFollowing(next);
    EXPECT_GT(Ground(3, 0), 0.95f);
    EXPECT_GT(Ground(0, 1.5f), 0.95f);
    EXPECT_FALSE(shadows->shadowCamera()->activeAndEnabled()) << "without a player there is no shadow to draw";
}

TEST_F(ShadowTest, ShadowAreaGrowsWithTheCamerasDistance) {
    // The half size doesn't grow in proportion: it is a half of the distance at 4, two fifths at
    // 15 and a quarter at 40.
    for (auto [away, half] : {std::pair(4.0f, 2.0f), {15, 6}, {40, 10}}) {
        stage.eye->transform().SetPosition({0, away, 0});
        stage.Frame();
        EXPECT_NEAR(shadows->shadowCamera()->orthographicSize, half, 1e-3f) << away;
    }
}

TEST_F(ShadowTest, ShadowCastersAreNotifiedWhenTheShadowTypeChanges) {
    Caster caster;
    shadows->AddShadowCaster(caster);
    shadows->EnterSceneMap(true);
    // Each change gets its own frames, so the caster hears of every state in turn and not just the
    // last.
    stage.world.Frames(2);
    shadows->SetShadowType(ProjectorShadowType::eNone);
    stage.world.Frames(2);
    shadows->SetShadowType(ProjectorShadowType::eMid);
    stage.world.Frames(2);
    EXPECT_THAT(caster.heard, testing::ElementsAre(true, false, true));
    // caster is a local that goes before the fixture does, so it has to leave the list first.
    shadows->RemoveShadowCaster(caster);
    shadows->NotifyShadowCaster();
    EXPECT_EQ(caster.heard.size(), 3u);
}

}  // namespace
}  // namespace client
