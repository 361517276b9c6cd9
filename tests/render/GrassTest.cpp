// Grass: how clumps are drawn in batches, and how the grass bends.
#include "client/render/grass/ForceMapRenderer.h"
#include "client/render/grass/R4OGenerateGrassInstancingSystem.h"
#include "client/render/quality/R4OMapSettings.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

struct GrassTest : testing::Test {
    RenderingWorld stage;
    SceneObject& object = SceneObject::Create("grass");
    GrassSystemInstancingBuffer* grass = nullptr;
    Strong<R4OGrassInstancingProfile> profile = MakeAsset<R4OGrassInstancingProfile>();

    // Adds clumps at the given distances in front of the camera, each with `plants` plants of type 0.
    void Plant(const std::vector<float>& distances, int plants,
               const std::function<void(GrassSystemInstancingBuffer&)>& fill = {}) {
        stage.eye->transform().SetPosition({0, 1, 0});
        std::vector<BoundingSphereData> clumps;
        for (float away : distances) {
            BoundingSphereData& clump = clumps.emplace_back();
            clump.bounds = {{0, 0.5f, away}, {0.5f, 0.5f, 0.5f}};
            clump.children.assign(size_t(plants), {{0, 0, away}, Vec3::one, {}, 0});
        }
        profile->boundingSphereData = MakeAsset<TextAsset>(GrassTrunkData::Write(clumps));
        const Strong<Material> leaf = stage.Plain(Color::green);
        if (profile->vegetationLODSettings.empty())
            profile->vegetationLODSettings = {{{{&Mesh::cube(), leaf}, {&Mesh::quad(), leaf}}}};
        grass = &object.AddComponent<GrassSystemInstancingBuffer>([&](auto& made) {
            if (fill) fill(made);
        });
        object.AddComponent<R4OGenerateGrassInstancingSystem>([&](auto& made) { made.profile = profile; })
            .OnAfterSceneLoaded(true);
        stage.world.Frames(3);
    }
};

TEST_F(GrassTest, DistantGrassIsThinnedOutAndFarGrassHidden) {
    Plant({10, 40, 70, 200}, 25, [](auto& made) { made.lodSparse3 = 1; });
    EXPECT_EQ(grass->instanceCount(), 25 + 22 + 25)
        << "the second clump must lack one in ten plants: the first, 11th and 21st";
    R4OQualitySettings tier{.vegetationCullGroupDistanceScale = 0.5f, .vegetationLodSparse1 = 5};
    R4OQualityGlobalSettings::SetCurrentSetting(&tier);
    R4OQualityGlobalSettings::ApplyCurrentSetting();
    stage.world.Frames(3);
    EXPECT_EQ(grass->instanceCount(), 20 + 25) << "the other clumps must now be beyond the limit of 45 metres";
}

TEST_F(GrassTest, BatchesHaveAMaximumSizeAndUnknownTypesAreSkipped) {
    Plant({10}, 2500);
    EXPECT_EQ(grass->drawCount(), 3);
    profile->data()[0].m_GrassType[7] = 200;
    grass->SetGrassTrunkData(profile->data());
    stage.world.Frames(3);
    EXPECT_EQ(grass->instanceCount(), 2499);
}

TEST_F(GrassTest, GrassIsDrawnUntilItIsOutOfView) {
    for (bool recorded : {true, false}) {
        if (grass) DestroyImmediate(*grass);
        Plant({5}, 1, [&](auto& made) { made.renderWithCommandBufferToTargetCamera = recorded; });
        stage.world.Frames(5);
        stage.Frame();
        EXPECT_TRUE(Near(stage.At(0.5f, 0.33f), Color::green)) << recorded;
    }
    stage.eye->transform().SetEulerAngles({0, 180, 0});
    stage.world.Frames(3);
    EXPECT_EQ(grass->instanceCount(), 0);
}

TEST_F(GrassTest, FirstPictureAfterACutShowsTheGrass) {
    Plant({5}, 1);
    for (const float yaw : {180.0f, 0.0f}) {
        stage.eye->transform().SetEulerAngles({0, yaw, 0});
        stage.Frame();
        EXPECT_EQ(bool(Near(stage.At(0.5f, 0.33f), Color::green)), yaw == 0);
    }
    const SequenceHandle load = RunSequence(object.AddComponent<R4OMapSettings>().AfterSceneLoaded(true));
    stage.world.Frames(5);
    stage.world.TakeComplaints();
    Camera& film = SceneObject::Create("film").AddComponent<Camera>();
    film.transform().SetPosition({0, 1, 10});
    film.transform().SetEulerAngles({0, 180, 0});
    for (const bool withJob : {false, true}) {
        grass->SetCullingGroupSystemEditor(withJob);
        stage.world.Frames(3);
        for (const bool isOn : {true, false, true, false}) {
            film.SetEnabled(isOn);
            stage.Frame();
            EXPECT_TRUE(Near(stage.At(0.5f, 0.33f), Color::green)) << "a cut-scene's camera is on: " << isOn;
        }
    }
}

TEST_F(GrassTest, GrassReturnsWhenEnabledAgainAndCanBeDestroyedAlone) {
    Plant({10}, 25);
    grass->SetEnabled(false);
    stage.world.Frames(2);
    EXPECT_EQ(grass->instanceCount(), 0);
    grass->SetEnabled(true);
    stage.world.Frames(2);
    EXPECT_EQ(grass->instanceCount(), 25) << "must be drawn again although the camera hasn't moved";
    DestroyImmediate(*grass);
    stage.world.Frames(2);
    stage.eye->transform().SetEulerAngles({0, 180, 0});
    stage.world.Frames(2);  // The clumps are still culled, although the component that draws them is gone.
}

TEST_F(GrassTest, CullingOnWorkerThreadsGivesTheSameResult) {
    Plant({10, 40, 200}, 25);
    const int before = grass->instanceCount();
    grass->SetCullingGroupSystemEditor(true);
    EXPECT_EQ(grass->instanceCount(), 0);
    stage.world.Frames(2);
    EXPECT_EQ(grass->instanceCount(), before);
    grass->SetEnabled(false);
    stage.world.Frames(2);
    DestroyImmediate(object);
    EXPECT_EQ(profile->data()[0].owner, nullptr) << "the clumps must stay with their asset, without an owner";
}

TEST(ForceDataTest, FootstepTrailsFadeAndTheirNumberIsLimited) {
    ForceDataGroup group;
    std::vector<std::shared_ptr<ForceData>> feet;
    for (int i = 0; i < 10; ++i) feet.push_back(group.GetForceData(ForceDataType::Footstep, 1));
    EXPECT_EQ(group.Update(0)->size(), 10u);
    EXPECT_FALSE(group.Update(0)) << "there is nothing new";
    for (int step = 1; step <= 20; ++step)
        for (auto& foot : feet) foot->UpdatePosition({float(step), 0, 0});
    feet[0]->UpdatePosition({20.05f, 0, 0});
    EXPECT_EQ(feet[0]->tailCount(), 20) << "less than a step must not extend the trail";
    EXPECT_EQ(group.Update(0)->size(), 10u + 10 * 11);
    EXPECT_EQ(group.Update(1.1f)->size(), 10u);
    for (auto& foot : feet) foot->Recycle();
    EXPECT_TRUE(group.Update(0)->empty()) << "an empty result must be returned once, to clear the map";
    EXPECT_FALSE(group.Update(0));

    for (int i = 0; i < 300; ++i) group.GetForceData(ForceDataType::Footstep, 1);
    EXPECT_EQ(group.Update(0)->size(), ForceDataGroup::most);
}

TEST(ForceDataTest, FirstStepLeavesNoTrailFromTheOrigin) {
    ForceDataGroup group;
    const auto foot = group.GetForceData(ForceDataType::Footstep, 1);
    foot->UpdatePosition({50, 0, 50});
    EXPECT_EQ(group.Update(0)->size(), 1u);
    foot->UpdatePosition({51, 0, 50});
    EXPECT_EQ(group.Update(0)->size(), 2u);
}

TEST(ForceDataTest, EndedImpactCanNoLongerBeMovedByItsSkill) {
    ForceDataGroup group;
    auto blow = group.AddImpact(ForceDataType::Force, 0, 3, 0.5f, Ease::Linear);
    auto none = group.AddImpact(ForceDataType::Force, 0, 3, 0, Ease::Linear);
    blow->UpdatePosition({1, 0, 0});
    group.AdvanceEases(0.25f);
    EXPECT_EQ(group.count(), 1) << "an impact without a duration must end at once";
    EXPECT_FLOAT_EQ((*group.Update(0))[0].scale().x, 1.5f);
    group.AdvanceEases(0.3f);
    EXPECT_EQ(group.count(), 0);
    auto next = group.GetForceData(ForceDataType::Footstep, 1);
    blow->UpdatePosition({9, 0, 0});  // The skill still moves the impact that has ended.
    EXPECT_EQ(next->center(), Vec3::zero);
}

TEST(ForceMapTest, ForceMapShowsTheFootprintAndEndsWithItsMap) {
    RenderingWorld stage;
    Transform& hero = SceneObject::Create("hero").transform();
    SceneObject& map = SceneObject::Create("map");
    SceneObject& above = SceneObject::Create("above", &map.transform());
    above.transform().SetLocalPosition({0, 5, 0});
    above.transform().SetLocalEulerAngles({90, 0, 0});
    Camera& camera = above.AddComponent<Camera>([](Camera& made) {
        made.orthographic = true;
        made.cullingMask = 0;
        made.backgroundColor = {0.5f, 0.5f, 0, 1};
    });
    auto& force = map.AddComponent<ForceMapRenderer>([&](ForceMapRenderer& made) {
        made.m_TargetCamera = &camera;
        made.m_FootprintMesh = &Mesh::plane();
        made.m_FootprintMaterial = MakeAsset<Material>(ShaderManager::Find("Grass/Footprint"));
    });
    ForceDataTarget::SetTarget(&hero);
    auto& foot = hero.sceneObject().AddComponent<ForceDataSource>();
    stage.world.Frames(3);
    auto pressed = [&] { return force.texture()->Read().At(128, 128).b; };
    EXPECT_GT(pressed(), 0.9f);
    hero.SetPosition({0.05f, 0, 0});  // The hero has moved by less than a step.
    stage.world.Frame(0.04f);
    EXPECT_GT(pressed(), 0.9f) << "the grass must stay bent between two steps";
    NullDevice();  // All objects of the graphics device become invalid.
    stage.world.Frame(0.04f);
    EXPECT_GT(pressed(), 0.9f) << "must also be there after a phone dropped its textures";
    EXPECT_TRUE(Shader::IsKeywordEnabled("R4O_SUPPORT_FORCEMAP"));
    foot.SetEnabled(false);
    stage.world.Frames(2);
    EXPECT_LT(pressed(), 0.1f);
    foot.SetEnabled(true);
    // Another object with a second force map, then one with a single force point, is created and destroyed.
    for (const bool isMap : {true, false}) {
        SceneObject& room = SceneObject::Create("room");
        const auto another = [](ForceMapRenderer& made) {
            made.m_TargetCamera = &made.sceneObject().AddComponent<Camera>();
            made.m_FootprintMesh = &Mesh::plane();
            made.m_FootprintMaterial = MakeAsset<Material>(ShaderManager::Find("Grass/Footprint"));
        };
        isMap ? void(room.AddComponent<ForceMapRenderer>(another)) : void(room.AddComponent<ForcePointBehaviour>());
        stage.world.Frames(2);
        EXPECT_EQ(Shader::IsKeywordEnabled("R4O_SUPPORT_FORCEMAP"), isMap);
        DestroyImmediate(room);
        stage.world.Frames(2);
        EXPECT_GT(pressed(), 0.9f) << "the map's own force map must bend the grass again";
        EXPECT_TRUE(Shader::IsKeywordEnabled("R4O_SUPPORT_FORCEMAP"));
        EXPECT_FALSE(Shader::IsKeywordEnabled("R4O_SUPPORT_POINTFORCE"));
    }
    DestroyImmediate(map);
    EXPECT_FALSE(Shader::IsKeywordEnabled("R4O_SUPPORT_FORCEMAP"));
    EXPECT_FALSE(ForceMapRenderer::isForceMapEnabled());
    foot.SetEnabled(true);
    stage.Frame();
}

TEST_F(GrassTest, GrassSurvivesTheObjectThatCreatedIt) {
    Plant({10}, 25);
    DestroyImmediate(*object.GetComponent<R4OGenerateGrassInstancingSystem>());
    profile = nullptr;
    stage.eye->transform().SetEulerAngles({0, 180, 0});
    stage.world.Frames(3);
    stage.eye->transform().SetEulerAngles({0, 0, 0});
    stage.world.Frames(3);
    EXPECT_EQ(grass->instanceCount(), 25);
    DestroyImmediate(object);
}

}  // namespace
}  // namespace client
