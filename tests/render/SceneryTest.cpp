// Scenery that appears near the player, mirrors, merged meshes, and depth textures.
#include "client/render/R4OSystem.h"
#include "client/render/shadow/DepthRenderer.h"
#include "client/render/shadow/MobileShadowMapManager.h"
#include "client/render/terrain/BillboardConstraintLateUpdate.h"
#include "client/render/terrain/QuadTreeOnceBuilder.h"
#include "client/render/terrain/R4OMapOptimizationOption.h"
#include "client/render/terrain/R4ORuntimeStaticBatching.h"
#include "client/render/terrain/R4OTiledMeshCutter.h"
#include "client/render/water/DepthCamera.h"
#include "client/render/water/R4OGlassPlane.h"
#include "client/render/water/R4OWaterDepthRenderer.h"
#include "client/scene/camera/CineMapCamera.h"
#include "engine/files/BinaryWriter.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/rig/CameraRig.h"
#include "engine/tween/Tween.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

struct SceneryTest : testing::Test {
    RenderingWorld stage;

    Strong<Material> Lit() { return MakeAsset<Material>(ShaderManager::Find("Scene/Lit")); }
    MeshRenderer& Cube(const Vec3& position) { return stage.Show(Mesh::cube(), Lit(), position); }
};

// ---- scenery that appears around the player

struct RevealTest : SceneryTest {
    struct Place : Hearthkit::Quadtree::IHasRect {
        int number = 0;
        Rect rect;
        int id() const override { return number; }
        Rect Rectangle() const override { return rect; }
    };
    std::vector<MeshRenderer*> trees;
    Transform& hero = SceneObject::Create("hero").transform();

    RevealTest() {
        Tweens::Install(stage.world);
        auto& view = stage.Put<VirtualCamera>();
        stage.Put<CineMapCamera>([&](CineMapCamera& made) { made.defaultVcam = &view; }).SetFollowTarget(&hero);
    }

    QuadTreeOnceBuilderBehaviour& Grow(bool damaged = false) {
        std::vector<Place> places(12);
        Hearthkit::Quadtree::QuadTree<Place> tree(Rect{0, 0, 500, 500});
        for (int i = 0; i < 12; ++i) {
            const float x = 30 + 30 * float(i);
            trees.push_back(&Cube({x, 1, 50}));
            places[size_t(i)].number = i;
            places[size_t(i)].rect = {x - 0.5f, 49.5f, 1, 1};
            tree.Insert(&places[size_t(i)]);
        }
        trees.push_back(trees[2]);  // This tree is below two of the collected roots.
        Place again = places[2];
        again.number = 12;
        tree.Insert(&again);
        BinaryWriter file;
        for (float value : {0.0f, 0.0f, 500.0f}) file.Write<float>(value);
        tree.root().WriteToFile(file);
        Bytes bytes = file.Take();
        if (damaged) bytes.resize(bytes.size() - 3);
        return stage.Put<QuadTreeOnceBuilderBehaviour>([&](QuadTreeOnceBuilderBehaviour& made) {
            for (MeshRenderer* each : trees) made.m_TargetRenderers.emplace_back(each);
            made.m_QuadTreeData = MakeAsset<TextAsset>(bytes);
        });
    }
    void Walk(const Vec3& to) {
        hero.SetPosition(to);
        stage.world.Frames(40, 0.05f);
    }
    std::vector<int> Seen() {
        std::vector<int> seen;
        for (int i = 0; i < 12; ++i)
            if (trees[size_t(i)]->transform().localScale() == Vec3::one) seen.push_back(i);
        return seen;
    }
};

TEST_F(RevealTest, SceneryAppearsOnceThePlayerIsNearAndStays) {
    auto& scenery = Grow();
    stage.world.Frames(3, 0.05f);
    EXPECT_EQ(Seen(), std::vector<int>{});
    Walk({90, 0, 50});
    EXPECT_EQ(Seen(), std::vector<int>{2});
    EXPECT_EQ(trees[2]->transform().position(), Vec3(90, 1, 50));
    Walk({330, 0, 50});
    EXPECT_EQ(Seen(), (std::vector<int>{2, 10}));
    scenery.Restart();
    EXPECT_EQ(Seen(), std::vector<int>{});
    Walk({90, 0, 50});
    EXPECT_EQ(Seen(), std::vector<int>{2});
}

TEST_F(RevealTest, LayerSetWhileHiddenAppliesOnceSceneryAppears) {
    Grow();
    stage.world.Frames(3, 0.05f);
    const SceneObject& tree = trees[2]->sceneObject();
    const int unseen = tree.layer();
    EXPECT_NE(unseen, 0);
    trees[2]->sceneObject().AddComponent<R4OCustomCameraDistanceCull>();
    stage.world.Frames(3, 0.05f);
    EXPECT_EQ(tree.layer(), unseen);
    Walk({90, 0, 50});
    EXPECT_EQ(tree.layer(), 18);
}

TEST_F(RevealTest, DamagedSceneryFileHidesNothing) {
    Grow(true);
    Walk({90, 0, 50});
    EXPECT_EQ(Seen().size(), 12u);
    EXPECT_FALSE(stage.world.TakeComplaints().empty());
}

// ---- objects that follow the camera

TEST_F(SceneryTest, BillboardsAreNotSeenEdgewaysInCutScenes) {
    auto& sign = stage.Put<BillboardConstraintLateUpdate>();
    auto& film = SceneObject::Create("film").AddComponent<Camera>();
    film.transform().SetEulerAngles({0, 90, 0});
    for (const bool isOn : {true, false}) {
        film.SetEnabled(isOn);
        stage.Frame();
        EXPECT_NEAR(sign.transform().eulerAngles().y, isOn ? 270 : 180, 0.01f);
    }
}

TEST_F(SceneryTest, MirrorsBillboardsAndDepthCamerasFollowTheCamera) {
    stage.eye->sceneObject().AddComponent<CameraBrain>();
    SceneObject& rig = SceneObject::Create("rig");
    rig.AddComponent<VirtualCamera>();
    R4OGlassPlane::globalReflectionMode = PlaneReflectionMode::Screen;
    MeshRenderer& pond = stage.Show(Mesh::plane(), stage.Plain(Color::blue), {});
    auto& mirrored = SceneObject::Create("mirrored").AddComponent<Camera>();
    auto& surface = pond.sceneObject().AddComponent<R4OGlassPlane>([&](R4OGlassPlane& made) {
        made.m_ReflectionCamera = &mirrored;
        made.m_GlassPlanes = {Ref<Renderer>(&pond)};
    });
    auto& depth = SceneObject::Create("depth").AddComponent<Camera>();
    depth.sceneObject().AddComponent<DepthCamera>();
    auto& sign = stage.Put<BillboardConstraintLateUpdate>();
    for (int i = 1; i < 4; ++i) {
        rig.transform().SetPosition({float(i), 5, 0});
        rig.transform().SetEulerAngles({30, float(i) * 20, 0});
        stage.Frame();
    }
    EXPECT_EQ(stage.eye->transform().position(), Vec3(3, 5, 0));
    EXPECT_LT(Distance(mirrored.transform().position(), {3, -5 + 2 * 0.07f, 0}), 1e-3f);
    EXPECT_EQ(depth.transform().position(), Vec3(3, 5, 0));
    EXPECT_NEAR(sign.transform().eulerAngles().y, 240, 0.01f);

    const auto addAbove = [](float height, int layers) -> Camera& {
        auto& made = SceneObject::Create("camera").AddComponent<Camera>();
        made.transform().SetPosition({0, height, 0});
        made.transform().SetEulerAngles({90, 0, 0});
        made.cullingMask = layers;
        return made;
    };
    addAbove(9, 1 << 5).depth = 50;  // shows windows only
    addAbove(7, -1);
    for (const bool mapsIsOn : {true, false}) {
        rig.transform().SetEulerAngles({-90, 0, 0});
        stage.eye->SetEnabled(mapsIsOn);
        stage.Frame();
        EXPECT_LT(Distance(mirrored.transform().position(), {0, -7 + 2 * 0.07f, 0}), 1e-3f)
            << "a cut-scene's camera sees the pond";
    }
    stage.eye->SetEnabled(true);
    rig.transform().SetEulerAngles({90, 0, 0});
    addAbove(8, -1);
    stage.Frame();
    EXPECT_LT(Distance(mirrored.transform().position(), {0, -8 + 2 * 0.07f, 0}), 1e-3f)
        << "a cut-scene's camera is drawn over the map's";

    const Strong<Material> water = pond.sharedMaterial();
    EXPECT_TRUE(water->GetTexture("_ReflectionTex"));
    DestroyImmediate(surface);
    EXPECT_FALSE(water->GetTexture("_ReflectionTex")) << "the texture must be released with its surface";
}

TEST_F(SceneryTest, FogDepthIsDrawnFromTheShownCamera) {
    R4OSupportSystem::SetTargetMapCameraTransform(&stage.eye->transform());
    auto& authors = SceneObject::Create("author's camera").AddComponent<Camera>();
    authors.transform().SetPosition({9, 9, 9});
    auto& depth = SceneObject::Create("depth").AddComponent<Camera>();
    depth.sceneObject().AddComponent<DepthCamera>([&](DepthCamera& made) { made.m_SourceCamera = &authors; });
    for (const bool isCutScene : {false, true, false}) {
        authors.SetEnabled(isCutScene);
        stage.Frame();
        EXPECT_EQ(depth.transform().position(), (isCutScene ? authors : *stage.eye).transform().position());
    }
}

TEST_F(SceneryTest, SceneryIsPutOnTheConfiguredLayers) {
    std::vector<SceneObject*> pieces;
    const auto below = [&](Component& chosen) {
        pieces.push_back(&Cube({}).sceneObject());
        pieces.back()->transform().SetParent(&chosen.transform());
        SceneObject::Create("sparks", &chosen.transform()).AddComponent<ParticleSystem>();
    };
    below(stage.Put<R4OMapOptimizationOption>([](R4OMapOptimizationOption& made) {
        made.distanceCullType = R4OMapOptimizationOption::DistanceCullType::Middle;
    }));
    below(stage.Put<R4OMapOptimizationOption>());
    below(stage.Put<R4OCustomCameraDistanceCull>());
    below(stage.Put<R4OWaterReflectRoot>());
    stage.Frame();
    std::vector<int> layers;
    for (const SceneObject* piece : pieces) layers.push_back(piece->layer());
    EXPECT_THAT(layers, testing::ElementsAre(17, 0, 18, 11));
    EXPECT_EQ(pieces[0]->transform().parent()->Find("sparks")->sceneObject().layer(), 0);
}

// ---- merged meshes

TEST_F(SceneryTest, OnlySuitableMaterialsAreMerged) {
    MeshRenderer& cube = Cube({});
    Material& paint = *cube.sharedMaterial();
    std::string reason;
    EXPECT_TRUE(R4OSystemBatchingUtils::ShouldBatching(paint, cube, 9, reason));
    EXPECT_FALSE(R4OSystemBatchingUtils::ShouldBatching(paint, cube, 8, reason));
    EXPECT_EQ(reason, "");
    EXPECT_FALSE(R4OSystemBatchingUtils::ShouldBatching(paint, cube, 1, reason));
    EXPECT_NE(reason, "");
    paint.instancing = true;
    EXPECT_FALSE(R4OSystemBatchingUtils::ShouldBatching(paint, cube, 9, reason));
    cube.transform().SetLocalScale({-1, 1, 1});
    EXPECT_TRUE(R4OSystemBatchingUtils::ShouldBatching(paint, cube, 9, reason))
        << "a mirrored renderer can't be instanced, so it must be merged";
    cube.sceneObject().AddComponent<R4ORuntimeStaticBatchingConfig>();
    EXPECT_FALSE(R4OSystemBatchingUtils::ShouldBatching(paint, cube, 9, reason)) << "this object is merged separately";
}

TEST_F(SceneryTest, GroundTilesReplaceTheUndividedMeshAfterLoading) {
    SceneObject& root = SceneObject::Create("ground");
    MeshRenderer &whole = Cube({}), &left = Cube({-1, 0, 0}), &right = Cube({1, 0, 0});
    for (MeshRenderer* tile : {&left, &right}) tile->transform().SetParent(&root.transform());
    auto& cutter = root.AddComponent<R4OTiledMeshCutter>([&](R4OTiledMeshCutter& made) {
        made.meshFilter = &whole;
        made.m_TiledMeshRenderers = {Ref(&left), Ref(&right)};
        made.m_TiledMeshRenderersLightMapData = {{1, {0.5f, 0.5f, 0, 0}}, {2, {0.5f, 0.5f, 0.5f, 0}}};
        made.runTimeBatching = true;
    });
    cutter.OnAfterSceneLoaded(false);
    EXPECT_FALSE(whole.sceneObject().activeSelf());
    EXPECT_EQ(right.lightmapIndex(), 2);
    EXPECT_TRUE(left.isStaticPiece() && right.isStaticPiece());
}

// ---- depth textures

TEST_F(SceneryTest, OnlyTheLatestLightCastsShadowsInSingleMode) {
    auto& manager = stage.Put<MobileShadowMapManager>();
    std::vector<Light*> lights;
    for (int i = 0; i < 3; ++i) {
        SceneObject& object = SceneObject::Create("light");
        lights.push_back(&object.AddComponent<Light>());
        object.AddComponent<MobileShadowLight>();
    }
    auto casting = [&] {
        std::string all;
        for (Light* light : lights)
            all += light->activeAndEnabled() && light->shadows != LightShadows::None ? 'x' : '-';
        return all;
    };
    EXPECT_EQ(casting(), "xxx");
    manager.SetSingleMode(true);
    EXPECT_EQ(casting(), "--x");
    lights[2]->sceneObject().SetActive(false);
    EXPECT_EQ(casting(), "-x-");
    manager.SetSingleMode(false);
    manager.EnableShadowMap(0.5f);
    EXPECT_EQ(casting(), "---");
    stage.world.Frames(8, 0.1f);
    EXPECT_EQ(casting(), "xx-");
    manager.DisableShadowMap();
    EXPECT_EQ(casting(), "---");
    std::vector<SceneObject*> rooms{&SceneObject::Create("hall"), &SceneObject::Create("court")};
    for (SceneObject* room : rooms)
        room->AddComponent<EnableMobileShadowMapBehaviour>().m_TriggerDisableMobileShadowMap = true;
    rooms[0]->SetActive(false);
    EXPECT_EQ(casting(), "xx-") << "the other room still exists";
    DestroyImmediate(*rooms[1]);
    EXPECT_EQ(casting(), "---");
    // This shadow manager belongs to a scene that is loaded in addition.
    auto& visitor = stage.Put<MobileShadowMapManager>();
    EXPECT_EQ(casting(), "xx-");
    DestroyImmediate(visitor.sceneObject());
    EXPECT_EQ(casting(), "---") << "the first manager must be in charge again";
    manager.EnableShadowMap(0);
    lights[2]->sceneObject().SetActive(true);
    EXPECT_EQ(casting(), "xxx");
}

TEST_F(SceneryTest, StageShowsTheShadowSeenByADepthCamera) {
    Strong<Material> floor = MakeAsset<Material>(ShaderManager::Find("Scene/ShadowedStage"));
    stage.eye->transform().SetPosition({0, 10, 0});
    stage.eye->transform().SetEulerAngles({90, 0, 0});
    stage.eye->depth = 1;
    SceneObject& ground = stage.Show(Mesh::plane(), floor, {}).sceneObject();
    MeshRenderer& cube = Cube({0, 2, 0});
    SceneObject& lamp = SceneObject::Create("lamp");
    lamp.transform().SetPosition({-8, 10, 0});
    lamp.transform().SetEulerAngles({45, 90, 0});
    auto& camera = lamp.AddComponent<Camera>();
    camera.orthographic = true;
    camera.orthographicSize = 6;
    camera.farPlane = 30;
    auto& shadow = lamp.AddComponent<DepthRenderer>([&](DepthRenderer& made) {
        made.m_DetectGameObjectRoot = &ground;
        made.m_ShadowIntensity = 0.8f;
    });
    auto darkest = [&] {
        stage.Frame();
        stage.Frame();
        float least = 1;
        for (int x = 40; x < 120; ++x) least = std::min(least, stage.picture.At(x, 60).g);
        return least;
    };
    // The shadows of a lamp are rendered with a perspective camera, those of the sun with an orthographic one.
    for (bool isLamp : {false, true}) {
        camera.orthographic = !isLamp;
        shadow.m_ShadowIntensity = 0.8f;
        const float dark = darkest();
        EXPECT_LT(dark, 0.5f) << isLamp;
        shadow.m_ShadowIntensity = 0;
        EXPECT_GT(darkest(), dark + 0.3f) << isLamp;
    }
    shadow.m_ShadowIntensity = 0.8f;
    const float dark = darkest();
    cube.shadowCastingMode = ShadowCastingMode::ShadowsOnly;
    EXPECT_LT(darkest(), dark + 0.1f) << "an object of which only the shadow is visible";
    DestroyImmediate(lamp);
    EXPECT_GT(darkest(), dark + 0.3f) << "the last shadow must not stay on the ground";
}

TEST_F(SceneryTest, WaterMaskContainsDepthAndFoam) {
    MeshRenderer& water = stage.Show(Mesh::plane(), stage.Plain(Color::blue), {});
    Cube({-3, -4, 0}).transform().SetLocalScale({4, 1, 10});    // deep water: the ground is 3.5 below the surface
    Cube({3, -0.6f, 0}).transform().SetLocalScale({4, 1, 10});  // the shore: 0.1 below the surface
    auto& depth = stage.Put<R4OWaterDepthRenderer>([&](R4OWaterDepthRenderer& made) {
        made.m_TargetWater = &water;
        made.m_ChannelMixingMaterial = MakeAsset<Material>(ShaderManager::Find("Hidden/MixChannels"));
        made.m_WaterBodyDeepOffset = made.m_WaterBodyFoamOffset = 0;
        made.m_WaterDeepHeight = 4;
        made.m_PixelPerMeter = 4;
    });
    for (const bool isAnew : {false, true}) {
        SCOPED_TRACE(isAnew);
        if (isAnew) NullDevice();  // All objects of the graphics device become invalid.
        stage.Frame();
        ASSERT_TRUE(depth.mask());
        const Image mask = depth.mask()->Read();
        const float metre = 4, middle = float(mask.height) / 2;
        const Vec3 corner = water.bounds().min();
        auto at = [&](float x) { return mask.At(int((x - corner.x) * metre), int(middle)); };
        EXPECT_NEAR(at(-3).r, 3.5f / 4, 0.03f);
        EXPECT_NEAR(at(-3).g, 0, 0.03f);
        EXPECT_NEAR(at(3).r, 0.1f / 4, 0.03f);
        EXPECT_NEAR(at(3).g, 0.9f, 0.03f);
    }
}

TEST_F(SceneryTest, PondIsDarkWhereItIsDeepAtEveryResolutionOfItsMask) {
    Strong<Material> pond = MakeAsset<Material>(ShaderManager::Find("Scene/Pond"));
    pond->EnableKeyword("REFLECTIVE_OFF");
    MeshRenderer& water = stage.Show(Mesh::plane(), pond, {});
    stage.eye->transform().SetPosition({0, 10, 0});
    stage.eye->transform().SetEulerAngles({90, 0, 0});
    Cube({-3, -4, 0}).transform().SetLocalScale({4, 1, 10});
    Cube({3, -0.6f, 0}).transform().SetLocalScale({4, 1, 10});
    auto& depth = stage.Put<R4OWaterDepthRenderer>([&](R4OWaterDepthRenderer& made) {
        made.m_TargetWater = &water;
        made.m_ChannelMixingMaterial = MakeAsset<Material>(ShaderManager::Find("Hidden/MixChannels"));
        made.m_WaterBodyDeepOffset = made.m_WaterBodyFoamOffset = 0;
        made.m_WaterFoamHeight = 0.3f;
    });
    for (const float pixels : {1.0f, 4.0f, 10.0f}) {
        depth.m_PixelPerMeter = pixels;
        depth.Rebuild();
        depth.Bake();
        stage.Frame();
        auto at = [&](float x) {
            const Vec3 place = stage.eye->WorldToViewport({x, 0, 0});
            return stage.At(place.x, place.y).g;
        };
        EXPECT_LT(at(-3), 0.6f) << "deep water, with " << pixels << " pixels per metre";
        EXPECT_GT(at(3), at(-3) + 0.25f) << "the shore, with " << pixels << " pixels per metre";
    }
}

TEST_F(SceneryTest, EffectsAreVisibleAboveBothHalvesOfThePond) {
    Strong<Material> pond = MakeAsset<Material>(ShaderManager::Find("Scene/Pond"));
    pond->EnableKeyword("REFLECTIVE_OFF");
    stage.Show(Mesh::plane(), pond, {});
    stage.eye->transform().SetPosition({0, 6, -8});
    stage.eye->transform().SetEulerAngles({35, 0, 0});
    const Strong<Material> glow = MakeAsset<Material>(ShaderManager::Find("Custom/Common/TransparentColor"));
    glow->SetColor("_Color", Color::red);
    for (const Vec3& place : {Vec3(0, 0.5f, -3), Vec3(0, 0.5f, 3)}) {
        stage.Show(Mesh::cube(), glow, place);
        stage.Frame();
        const Vec3 seen = stage.eye->WorldToViewport(place);
        EXPECT_TRUE(Near(stage.At(seen.x, seen.y), Color::red)) << place.z;
    }
}

TEST_F(SceneryTest, FogDepthContainsTheObjectsWithinIt) {
    SceneObject& cloud = SceneObject::Create("cloud");
    SceneObject& plane = stage.Show(Mesh::plane(), stage.Plain(Color::white), {}).sceneObject();
    SceneObject& rocks = SceneObject::Create("rocks");
    for (const Vec3& place : {Vec3(0, 0, 6), Vec3(0, 20, 6), Vec3(900, 0, 0)})
        Cube(place).transform().SetParent(&rocks.transform());
    auto& camera = SceneObject::Create("eye", &cloud.transform()).AddComponent<Camera>();
    auto& depth = camera.sceneObject().AddComponent<DepthCamera>(
        [](DepthCamera& made) { made.m_RenderLayerName = "R4O_REFLECTIVE_1"; });
    cloud.AddComponent<HeightFogMeshCloudSettings>([&](HeightFogMeshCloudSettings& made) {
        made.m_RenderingGameObjects = {Ref(&rocks), Ref(&rocks.transform().Child(0).sceneObject())};
        made.m_Plane = &plane;
    });
    stage.Frame();
    stage.Frame();
    EXPECT_EQ(depth.rendererCount(), 2) << "expected a single rock, although two roots contain it";
    const Image seen = depth.texture()->Read();
    EXPECT_NEAR(seen.At(seen.width / 2, seen.height / 2).r, 0.055f, 0.01f);
    EXPECT_GT(seen.At(0, 0).r, 0.99f);
    EXPECT_EQ(rocks.transform().Child(0).sceneObject().layer(), 0);
}

}  // namespace
}  // namespace client
