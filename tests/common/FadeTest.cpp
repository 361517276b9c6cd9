// Fading, level of detail and property animation with real materials.
#include "client/common/CommonTypes.h"
#include "client/common/components/MaterialPropertyProxy.h"
#include "client/common/components/PropertyCurves.h"
#include "client/common/components/RendererLOD.h"
#include "client/common/components/UIGraphicMaterialProperty.h"
#include "client/common/components/VisionBlocker.h"
#include "engine/core/Naming.h"
#include "engine/physics/Collider.h"
#include "engine/render/BuiltInShaders.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/UIImage.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

struct FadeTest : testing::Test {
    TestWorld world;
    FadeTest() {
        RegisterCommonTypes();
        Physics::Install(world);
        BuiltInShaders::Install();
        Register<MeshRenderer>("MeshRenderer");
        Tags::Declare({"Player"});
    }
    Strong<Material> Plain(const Color& color) {
        auto material = MakeAsset<Material>(Shader::Find("Color"));
        material->SetColor("_Color", color);
        return material;
    }
    MeshRenderer& Visible(const char* name, const Strong<Material>& material) {
        MeshRenderer& renderer = SceneObject::Create(name).AddComponent<MeshRenderer>();
        renderer.SetSharedMaterial(material.get());
        return renderer;
    }
};

}  // namespace

TEST_F(FadeTest, SceneryInFrontOfThePlayerFadesOutAndBack) {
    Transform& player = SceneObject::Create("player").transform();
    player.sceneObject().SetTag("Player");
    player.sceneObject().AddComponent<BoxCollider>();
    const auto watch = [&](SceneObject& from) -> VisionBlockerDetector& {
        return from.AddComponent<VisionBlockerDetector>([&](VisionBlockerDetector& made) {
            made.m_target = &player;
            made.m_RaycastLayerMask = made.m_VisionBlockLayerMask = -1;
            made.m_interval = 0.1f;
        });
    };
    VisionBlockerDetector &detector = watch(player.sceneObject()), &second = watch(SceneObject::Create("second"));
    // Blockers that never started must not be counted when they are destroyed.
    for (int i = 0; i < 2; ++i)
        DestroyImmediate(SceneObject::Create("bare").AddComponent<VisionBlocker>().sceneObject());
    auto profile = MakeAsset<MaterialFadeProfile>();
    profile->m_Mode = MaterialFadeProfile::Mode::ColorAlpha;
    profile->m_AlphaPropName = "_Color";
    profile->m_Color = {0, 0, 0, 0.2f};

    auto shared = Plain({1, 0.5f, 0, 1});
    auto wall = [&](const char* name, float z) -> VisionBlocker& {
        MeshRenderer& renderer = Visible(name, shared);
        renderer.transform().SetPosition({0, 0, z});
        renderer.sceneObject().AddComponent<BoxCollider>();
        return renderer.sceneObject().AddComponent<VisionBlocker>([&](VisionBlocker& made) {
            MaterialFadeProerty fade;
            fade.m_renderer = &renderer;
            fade.m_Profiles = {{profile}};
            made.m_MaterialFadeProerty = {fade};
        });
    };
    VisionBlocker &before = wall("before", -20), &behind = wall("behind", 20);
    auto seen = [&](VisionBlocker& blocker) {
        return blocker.GetComponent<Renderer>()->sharedMaterial()->GetColor("_Color");
    };

    world.Frames(12, 0.1f);
    EXPECT_NEAR(seen(before).a, 0.2f, 0.01f);
    EXPECT_FLOAT_EQ(seen(before).r, 1) << "only the alpha must fade";
    EXPECT_FLOAT_EQ(seen(behind).a, 1) << "an object behind the player must not fade";
    EXPECT_FLOAT_EQ(shared->GetColor("_Color").a, 1) << "the shared material must not change";

    before.transform().SetPosition({50, 0, 0});
    world.Frames(12, 0.1f);
    EXPECT_EQ(before.GetComponent<Renderer>()->sharedMaterial(), shared.get())
        << "the original material must be restored";
    EXPECT_FALSE(before.enabled());

    before.transform().SetPosition({0, 0, -20});
    world.Frames(12, 0.1f);
    DestroyImmediate(second);
    world.Frames(12, 0.1f);
    EXPECT_NEAR(seen(before).a, 0.2f, 0.01f) << "another detector still has it in its way";
    for (bool isGone : {false, true}) {
        detector.m_target = &player;
        world.Frames(12, 0.1f);
        EXPECT_NEAR(seen(before).a, 0.2f, 0.01f);
        isGone ? DestroyImmediate(detector) : void(detector.m_target = nullptr);
        world.Frames(12, 0.1f);
        EXPECT_FLOAT_EQ(seen(before).a, 1) << "no detector is left, so it must be opaque again";
    }

    behind.m_duration = 0;
    behind.Block(0);
    world.Frames(2, 0.01f);
    EXPECT_FLOAT_EQ(seen(behind).a, 0.2f) << "must fade at once";
    behind.m_duration = 0.5f;
    behind.UnBlock();
    world.Frames(4, 0.3f);
    behind.Block(0);
    world.Frames(4, 0.3f);
    EXPECT_FLOAT_EQ(seen(behind).a, 0.2f) << "must fade out completely in slow frames, too";
}

TEST_F(FadeTest, ValuesFadeFromTheirCurrentValueOrDefault) {
    MeshRenderer& renderer = Visible("a", Plain({0.5f, 0, 0, 1}));
    RendererRuntimeColor color;
    color.m_renderer = &renderer;
    color.m_nameHashString = "_Color";
    color.GetDefaultNameHashValue();
    color.m_nameHashColor = {0, 0, 0, 0};
    EXPECT_TRUE(color.DOIntialize());
    auto red = [&] { return renderer.material().GetColor("_Color").r; };
    color.OnBeforeFade(true);
    color.ChangeValue(0.5f);
    EXPECT_FLOAT_EQ(red(), 0.25f);
    color.ChangeValue(7);
    EXPECT_FLOAT_EQ(red(), 0);
    color.m_valueSource = RendererRuntimeProperty::eValueSource::Input;
    color.OnBeforeFade(false);
    color.ChangeValue(0);
    EXPECT_FLOAT_EQ(red(), 0.5f);
}

TEST_F(FadeTest, FadeToleratesFewerMaterialsThanAtItsStart) {
    MeshRenderer& renderer = Visible("a", Plain({1, 0, 0, 1}));
    renderer.SetSharedMaterials({Plain({1, 0, 0, 1}), Plain({1, 0, 0, 1}), Plain({1, 0, 0, 1})});
    auto profile = MakeAsset<MaterialFadeProfile>();
    profile->m_Mode = MaterialFadeProfile::Mode::Color;
    profile->m_AlphaPropName = "_Color";
    profile->m_Color = {0, 0, 0, 0};
    MaterialFadeProerty fade;
    fade.m_renderer = &renderer;
    fade.m_Profiles = {{profile}, {profile}, {profile}};
    EXPECT_TRUE(fade.DOIntialize());
    renderer.SetSharedMaterials({Plain({1, 0, 0, 1})});
    fade.OnBeforeFade(true);
    fade.ChangeValue(0.5f);
    ASSERT_EQ(renderer.sharedMaterials().size(), 1u);
    EXPECT_FLOAT_EQ(renderer.sharedMaterials()[0]->GetColor("_Color").r, 0.5f);
}

TEST_F(FadeTest, LevelOfDetailDecidesWhichObjectsAreShown) {
    SceneObject& part = SceneObject::Create("part");
    auto& lod = SceneObject::Create("model").AddComponent<GameObjectStateByLOD>([&](GameObjectStateByLOD& made) {
        made.m_maxSceneViewLOD = 3;
        made.m_maxPreviewLOD = 2;
        made.gameObjects = {&part};
    });
    struct Case {
        int level;
        bool shown;
    };
    // A level of 10 or more starts a preview: 35 means preview level 3, which is limited to 2 here. During a preview,
    // scene levels (1 to 9) are ignored. A level of 0 or less ends it and selects the global level, 2.
    for (Case c : std::initializer_list<Case>{
             {1, false}, {3, true}, {0, false}, {35, true}, {1, true}, {-5, false}, {7, true}}) {
        lod.SetLOD(c.level);
        EXPECT_EQ(part.activeSelf(), c.shown) << c.level;
    }
    lod.SetEnabled(false);
    RendererLODManager::Instance().SetGlobalLOD(1);
    EXPECT_FALSE(part.activeSelf()) << "must follow the global level even while disabled";
    RendererLODManager::Release();
}

TEST_F(FadeTest, MaterialPropertySlotsApplyUpToTheFirstEmptyOne) {
    auto shared = Plain(Color::white);
    auto& proxy = SceneObject::Create("proxy").AddComponent<MaterialPropertyAdvanceProxy>(
        [&](MaterialPropertyAdvanceProxy& made) {
            made.m_TargetMaterial = shared;
            made.m_UseMaterialInstance = true;
            made.m_FloatPropertyName0 = "_A";
            made.m_FloatPropertyName2 = "_C";
            made.m_ColorPropertyName0 = "_Color";
        });
    proxy.m_FloatProperty0 = 3;
    proxy.m_FloatProperty2 = 4;
    proxy.m_ColorProperty0 = Color::red;
    world.Frame(0.1f);
    Material& animated = *proxy.animatedMaterial();
    EXPECT_FLOAT_EQ(animated.GetFloat("_A"), 3);
    EXPECT_FALSE(animated.Has("_C"));
    EXPECT_EQ(animated.GetColor("_Color"), Color::red);
    EXPECT_EQ(shared->GetColor("_Color"), Color::white);

    RegisterInterfaceTypes();
    UIImage& image = SceneObject::Create("image").AddComponent<UIImage>();
    auto& worn = image.sceneObject().AddComponent<UIGraphicMaterialProperty>([&](UIGraphicMaterialProperty& made) {
        made.m_TargetMaterial = shared;
        made.m_UseMaterialInstance = true;
    });
    EXPECT_NE(image.material(), shared.get());
    EXPECT_EQ(image.material(), worn.animatedMaterial());
    worn.OnInstanceMaterialCreate();
    EXPECT_NE(image.material(), worn.animatedMaterial());
    worn.OnGraphicChanged();
    EXPECT_EQ(image.material(), worn.animatedMaterial());
}

TEST_F(FadeTest, PropertyCurvesAffectOneRendererOnly) {
    auto curve = MakeAsset<MaterialPropertyBlockVector4AnimationCurve>();
    curve->propertyName = "_Wave";
    curve->m_AnimationCurveX = AnimationCurve::Constant(0, 1, 2);
    MeshRenderer& renderer = Visible("flag", Plain(Color::white));
    renderer.sceneObject().AddComponent<MaterialPropertyAnimationBehaviour>(
        [&](MaterialPropertyAnimationBehaviour& made) {
            made.m_MaterialPropertyBlockAnimationCurve = {curve};
            made.m_ValueScale = 3;
        });
    auto& idle = SceneObject::Create("nothing to see").AddComponent<MaterialPropertyAnimationBehaviour>();
    world.Frame(0.1f);
    PropertyBlock block;
    renderer.GetPropertyBlock(block);
    EXPECT_FLOAT_EQ(block.GetFloat("_Wave"), 6);
    EXPECT_FALSE(idle.enabled());
}

}  // namespace client
