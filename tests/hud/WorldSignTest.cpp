// Overhead displays in world space: their parts, bars and buttons.
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/frame/MsgDispatcher.h"
#include "client/hud/world/HUD3DComponentManager.h"
#include "client/hud/world/HUD3DComponentProgressBar.h"
#include "client/hud/world/HUD3DEffectLoader.h"
#include "client/hud/world/HUD3DQuad.h"
#include "engine/ui/text/TextMeshRenderer.h"
#include "tests/SeenTree.h"
#include "tests/hud/HUDStage.h"

namespace client {
namespace {

struct WorldSignTest : testing::Test, HUDStage {
    HUD3DComponentManager* signs;
    Head golem;

    WorldSignTest() {
        SceneObject& templates = SceneObject::Create("templates");
        templates.SetActive(false);
        SceneObject& sign = SceneObject::Create("Sign", &templates.transform());
        Transform& root = SceneObject::Create("root", &sign.transform()).transform();
        signs = &SceneObject::Create("signs").AddComponent<HUD3DComponentManager>([&](HUD3DComponentManager& made) {
            made.m_DistanceAlphaCurve = AnimationCurve::Linear(0, 1, 20, 0);
            made.scaleForFovCurve = AnimationCurve::Constant(0, 180, 1);
            made.m_HUD3DComponent2DTitleAsset = Titles();
            made.HUDPrefabIDList = {{1, &sign, -1}};
            sign.AddComponent<HUD3DComponent>([&](HUD3DComponent& hud) {
                hud.m_BillboardRoot = hud.m_LayoutRoot = &root;
                hud.transforms = {Part<TextMeshRenderer>(root, "name", HUD3D_ComponentType::TextMeshPro, 2, 0.3f),
                                  Part<HUD3DComponentProgressBar>(root, "hp", HUD3D_ComponentType::Progress, 1, 0.2f),
                                  Part<HUD3DEffectLoader>(root, "title", HUD3D_ComponentType::EffectLoader, 3, 0),
                                  Part<HUD3DQuad>(root, "flag", HUD3D_ComponentType::Quad, 4, 0.1f),
                                  Part<HUD3DComponentProgressBar>(root, "mp", HUD3D_ComponentType::Progress, 5, 0),
                                  Part<HUD3DEffectLoader>(root, "halo", HUD3D_ComponentType::EffectLoader, 6, 0)};
                root.Find("halo")->GetComponent<HUD3DEffectLoader>()->preLoadEffectID = 7;
            });
        });
    }
    Strong<HUD3DComponent2DTitleAsset> Titles() {
        auto titles = MakeAsset<HUD3DComponent2DTitleAsset>();
        HUD3DComponent2DTitleCache hero;
        hero.material = MakeAsset<Material>(Shader::Find("Interface/Image"));
        hero.material->SetName("icon_title_7");
        hero.rect = {0, 0, 200, 50};
        titles->m_TitleData.push_back(hero);
        return titles;
    }
    template <class T>
    HUD3D_ComponentInfo Part(Transform& root, const char* name, HUD3D_ComponentType type, int order, float height) {
        SceneObject& part = SceneObject::Create(name, &root);
        if (type != HUD3D_ComponentType::TextMeshPro) part.AddComponent<MeshRenderer>();
        T& made = part.AddComponent<T>();
        if constexpr (!std::is_base_of_v<HUD3DElementInfo, T>) part.AddComponent<HUD3DElementInfo>();
        auto& place = *part.GetComponent<HUD3DElementInfo>();
        place.m_SortOrder = order;
        place.m_Size = {0, height, 0};
        if constexpr (std::is_same_v<T, HUD3DEffectLoader>) {
            SceneObject& title = SceneObject::Create("title template", &part.transform());
            title.SetActive(false);
            title.AddComponent<HUD3DComponent2DTitle>(
                [&](HUD3DComponent2DTitle& it) { it.m_MeshRenderer = &title.AddComponent<MeshRenderer>(); });
            made.m_HUD3DComponent2DTitlePrefab = title.GetComponent<HUD3DComponent2DTitle>();
        }
        HUD3D_ComponentInfo info;
        info.name = name;
        info.comp = &made;
        info.type = type;
        return info;
    }
    HUD3DComponent& Link() {
        HUD3DComponent& sign = *HUD3DComponentManager::LinkActor(golem, 42);
        sign.SetCull(false);
        return sign;
    }
    static float Height(HUD3DComponent& sign, const char* part) {
        return sign.GetComponentsTransform(part)->localPosition().y;
    }
};

TEST_F(WorldSignTest, VisiblePartsAreStackedAndFaceTheCamera) {
    LocalPlayer::SetTransform(nullptr);  // The display must also work before there is a player.
    HUD3DComponent& sign = Link();
    sign.SetName("Golem", false);
    sign.ShowHPBar(0.5f, false);
    Pass(0.1f);
    EXPECT_EQ(sign.transform().position(), golem.place);
    EXPECT_NEAR(Height(sign, "name"), 0.2f, 1e-4f);
    sign.ShowMPBar(0.5f, false);
    sign.HideHP(false);
    EXPECT_FALSE(sign.GetComponentsTransform("mp")->sceneObject().activeSelf());
    Pass(0.1f);
    EXPECT_NEAR(Height(sign, "name"), 0, 1e-4f);
    const Transform& root = *sign.m_BillboardRoot;
    EXPECT_NEAR(root.localScale().x, 4, 1e-3f) << "must grow with the distance";
    EXPECT_NEAR(root.localPosition().y, 2, 1e-3f);
    EXPECT_GT(Dot(root.rotation() * Vec3{0, 0, -1}, Vec3{0, 0, -1}), 0.99f);
    const auto& text = *sign.GetComponentsTransform("name")->GetComponent<TextMeshRenderer>();
    EXPECT_NEAR(text.color().a, 0.45f, 0.05f);
    sign.SetNameColor(Color::red);
    EXPECT_NEAR(text.color().a, 0.45f, 0.05f) << "a new colour must keep the alpha of the distance";
    sign.SetCull(true);
    Pass(0.1f);
    EXPECT_LT(sign.transform().position().y, -1000);
}

TEST_F(WorldSignTest, SignsFaceTheCameraOfACutScene) {
    const Transform& sign = *Link().m_BillboardRoot;
    const Transform& board =
        SceneObject::Create("board").AddComponent<HUD3DBillboardConstraintLateUpdate>().transform();
    SceneObject::Create("film").AddComponent<Camera>().transform().SetEulerAngles({0, 90, 0});
    Pass(0.1f);
    EXPECT_GT(Dot(-sign.forward(), Vec3::left), 0.99f);
    EXPECT_GT(Dot(board.forward(), Vec3::left), 0.99f);
}

TEST_F(WorldSignTest, InvalidPartDoesNotRemoveOthers) {
    SceneObject& root = SceneObject::Create("Sign");
    using enum HUD3D_ComponentType;
    HUD3DComponent& sign = root.AddComponent<HUD3DComponent>([&](HUD3DComponent& made) {
        const auto name = Part<TextMeshRenderer>(root.transform(), "name", TextMeshPro, 1, 0.3f);
        made.transforms = {name,
                           name,
                           {.name = "lost", .comp = nullptr},
                           {.name = "lost text", .type = TextMeshPro},
                           Part<HUD3DComponentProgressBar>(root.transform(), "hp", Progress, 2, 0.2f)};
    });
    EXPECT_THAT(world.TakeComplaints(), testing::SizeIs(3));
    sign.SetName("Golem", false);
    EXPECT_EQ(sign.GetComponentsTransform("name")->GetComponent<TextMeshRenderer>()->text(), "Golem");
    ASSERT_TRUE(sign.GetComponentsTransform("hp"));
    sign.ShowHPBar(0.5f, false);
    sign.HideAll();
    EXPECT_FALSE(sign.GetComponentsTransform("hp")->sceneObject().activeSelf());
}

TEST_F(WorldSignTest, DisplayCreatedWhileHiddenShowsItsNameLater) {
    signs->Pause();
    HUD3DComponent& sign = Link();
    sign.SetName("Golem", false);
    sign.ShowHPBar(0.5f, false);
    Pass(0.1f);
    signs->Resume();
    Pass(0.1f);
    const Transform& name = *sign.GetComponentsTransform("name");
    EXPECT_TRUE(name.sceneObject().activeInHierarchy());
    EXPECT_EQ(name.GetComponent<TextMeshRenderer>()->text(), "Golem");
    EXPECT_EQ(sign.transform().position(), golem.place);
}

TEST_F(WorldSignTest, DestroyingASecondManagerKeepsTheDisplays) {
    SceneObject& second = SceneObject::Create("a scene's own");
    second.AddComponent<HUD3DComponentManager>();
    HUD3DComponent& sign = Link();
    DestroyImmediate(second);
    EXPECT_TRUE(HUD3DComponent2DTitle::Has("icon_title_7"));
    Pass(0.1f);
    EXPECT_EQ(sign.transform().position(), golem.place);
}

// Two displays are used, returned to the pool and used again. The first has shown every part before, the second only a
// title. Now both must look the same.
TEST_F(WorldSignTest, ReusedDisplayShowsNothingOfItsLastCreature) {
    HUD3DComponent &used = Link(), &idle = Link();
    idle.SetTitle(true, "icon_title_7");  // creates the title's object, which reused displays keep
    UseInEveryWay(used, {"name", "hp", "title", "flag"});
    Pass(0.3f);
    for (HUD3DComponent* each : {&idle, &used}) each->UnlinkActor();
    Link();
    Link();
    ASSERT_TRUE(used.isSpawned() && idle.isSpawned());
    for (HUD3DComponent* each : {&idle, &used}) {
        each->SetName("Golem", false);
        each->ShowHPBar(0.5f, false);
        each->ShowMPBar(0.5f, false);  // Parts that are hidden keep their position.
        each->SetComponentVisible("flag", true);
    }
    Pass(0.3f);
    EXPECT_EQ(Differences(SeenOf(used.sceneObject()), SeenOf(idle.sceneObject())), "");
}

TEST_F(WorldSignTest, HealthBarShrinksAtTwoSpeedsAndIsHiddenAtTheEnd) {
    HUD3DComponent& sign = Link();
    auto& bar = *sign.GetComponentsTransform("hp")->GetComponent<HUD3DComponentProgressBar>();
    bar.m_Speed = 100;
    bar.m_SlowSpeed = 50;
    int gone = 0;
    sign.ShowHPBar(0.8f, true);
    const auto corner = [&] { return bar.GetComponent<MeshRenderer>()->mesh()->colors()[0]; };
    EXPECT_EQ(corner().a, 0) << "the first value must not be animated";
    sign.ShowHPBar(0.3f, true);
    bar.AnimationStopCallback = [&, hide = bar.AnimationStopCallback] {
        ++gone;
        hide();
    };
    world.Frame(0);
    Pass(0.2f);
    EXPECT_NEAR(corner().g, 0.4f, 0.01f);
    EXPECT_NEAR(corner().r, 0.3f, 0.01f);
    EXPECT_GT(corner().a, 0.4f);
    Pass(3);
    EXPECT_EQ(gone, 1);
    EXPECT_FALSE(bar.sceneObject().activeSelf());
    sign.UnlinkActor();
    HUD3DComponent& next = Link();
    ASSERT_EQ(&next, &sign);
    next.ShowHPBar(1, false);
    EXPECT_EQ(bar.Value(), 100);
    world.Frame(0.05f);
    EXPECT_EQ(corner().r, 0) << "must not start at the previous creature's value";
}

TEST_F(WorldSignTest, HealthBarShownAfterAHitDisappearsWhileTheCreatureRecovers) {
    HUD3DComponent& sign = Link();
    auto& bar = *sign.GetComponentsTransform("hp")->GetComponent<HUD3DComponentProgressBar>();
    bar.m_Speed = bar.m_SlowSpeed = 100;
    sign.UpdateHPBar(0.9f);
    EXPECT_FALSE(bar.sceneObject().activeSelf());
    sign.ShowHPBar(0.5f, true);
    Pass(0.2f);
    sign.UpdateHPBar(0.6f);
    EXPECT_EQ(bar.Value(), 60);
    Pass(3);
    EXPECT_FALSE(bar.sceneObject().activeSelf());
    sign.UpdateHPBar(0.9f);
    EXPECT_EQ(bar.Value(), 90) << "at the next hit, the bar must shrink from here";
    EXPECT_FALSE(bar.sceneObject().activeSelf());
    sign.ShowHPBar(0.5f, true);
    for (const float health : {0.51f, 0.52f, 0.53f, 0.54f}) {
        sign.UpdateHPBar(health);
        Pass(1);
    }
    EXPECT_FALSE(bar.sceneObject().activeSelf()) << "a slow recovery must not keep the bar";
}

TEST_F(WorldSignTest, HalfEmptyBarIsVisible) {
    const std::string file = "sample/content/preload/shaderloader_pak.ab/hud/WorldBar.glsl";
    const Strong<Shader> shader = Shader::From(ReadTextFile(file), file);
    const auto material = MakeAsset<Material>(shader.get());
    eye->GetComponent<Camera>()->backgroundColor = Color::black;
    eye->GetComponent<Camera>()->clearFlags = CameraClearFlags::SolidColor;
    HUD3DComponent& sign = Link();
    golem.place = {0, -1, 2};
    auto& bar = *sign.GetComponentsTransform("hp")->GetComponent<HUD3DComponentProgressBar>();
    bar.GetComponent<MeshRenderer>()->SetSharedMaterial(material.get());
    sign.ShowHPBar(1, false);
    sign.ShowHPBar(0.5f, false);
    Pass(1);
    Frame();
    EXPECT_GT(At(0.5f, 0.5f).r, 0.5f);
}

TEST_F(WorldSignTest, TitlesAreShownByNameAndNumber) {
    HUD3DComponent& sign = Link();
    Pass(0.1f);
    auto& loader = *sign.GetComponentsTransform("title")->GetComponent<HUD3DEffectLoader>();
    for (int i = 0; i < 2; ++i) {
        sign.SetTitle(true, "icon_title_7");
        auto* title = loader.sceneObject().GetComponentInChildren<HUD3DComponent2DTitle>();
        ASSERT_TRUE(title);
        EXPECT_EQ(title->transform().localScale(), Vec3(2, 0.5f, 1));
        EXPECT_NEAR(loader.m_Size.y, 0.5f, 1e-5f);
        sign.SetTitle(false, "");
        EXPECT_FALSE(loader.sceneObject().GetComponentInChildren<HUD3DComponent2DTitle>());
        EXPECT_EQ(sign.PlayEffectOnComponent("title", 7, 1, "", 0), HUD3DEffectLoader::Title2DHandle);
    }
    EXPECT_EQ(loader.PlayEffect("nonsense", 0, 0), -1);
    EXPECT_EQ(sign.PlayEffectOnComponent("hat", 7, 1, "", 0), -1);
}

TEST_F(WorldSignTest, TemplatesOwnPictureIsShownOnEachReuse) {
    for (int user = 0; user < 3; ++user) {
        HUD3DComponent& sign = Link();
        EXPECT_TRUE(sign.HasMP());
        sign.SetComponentVisible("halo", true);
        Pass(0.1f);
        EXPECT_TRUE(sign.GetComponentsTransform("halo")->sceneObject().GetComponentInChildren<HUD3DComponent2DTitle>())
            << user;
        sign.UnlinkActor();
    }
}

TEST_F(WorldSignTest, TemplatesOwnEffectIsPlayedAtTheBestLevelByDefault) {
    struct Listener : IEffectManager {
        std::vector<int> levels;
        bool PlayEffect(EffectObject*&, int, int level, int, LifeTimeType, eABLoadPriority,
                        const std::string&) override {
            levels.push_back(level);
            return false;
        }
    };
    const auto listener = std::make_shared<Listener>();
    const auto before = std::exchange(EffectSystemLocator::effectManager, listener);
    HUD3DEffectLoader& loader = SceneObject::Create("sign").AddComponent<HUD3DEffectLoader>(
        [](HUD3DEffectLoader& made) { made.preLoadEffectID = 8; });
    Pass(0.1f);
    loader.preLoadEffectLOD = 0;
    loader.OnEnable();
    EXPECT_THAT(listener->levels, testing::ElementsAre(AssetBundleNameLOD::MAX_QUALITY, 0));
    EffectSystemLocator::effectManager = before;
}

TEST_F(WorldSignTest, ButtonCallbackCanReturnItsDisplayToThePool) {
    HUD3DComponent& sign = Link();
    int taps = 0;
    sign.SetComponentBtnListner("flag", [&] { taps += 100; });
    sign.SetComponentBtnListner("flag", [&] {
        ++taps;
        sign.UnlinkActor();
    });
    SceneObject* flag = &sign.GetComponentsTransform("flag")->sceneObject();
    for (int i = 0; i < 2; ++i) MsgDispatcher::SendMessage(GlobalEventType::EVT_CLICK_HUD3D_BUTTON, {flag});
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(sign.isSpawned());

    HUD3DButton& record = HUD3DButton::GetInstance();
    record.Recycle();
    record.Recycle();
    HUD3DButton &first = HUD3DButton::GetInstance(), &second = HUD3DButton::GetInstance();
    EXPECT_EQ(&first, &record);
    EXPECT_NE(&second, &record);
    first.Recycle();
    second.Recycle();
}

}  // namespace
}  // namespace client
