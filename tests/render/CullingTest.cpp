// Culling groups notify their listeners when objects enter or leave the camera's view.
#include "client/render/culling/FrustumCullingManager.h"
#include "client/render/culling/JobCullingGroup.h"
#include "client/render/culling/R4OEffectCullGroupSphereManager.h"
#include "client/render/quality/R4OMapSettings.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

TEST(JobCullingGroupTest, VisibleSpheresAreListedWithinTheDistanceBands) {
    RenderingWorld stage;
    auto& host = stage.Put<JobCullingGroupSystemBriskBehaviour>();
    JobCullingGroupProxy& trees = host.GetJobCullingGroupProxy("trees");
    EXPECT_EQ(&host.GetJobCullingGroupProxy("trees"), &trees);
    JobCullingGroup& group = trees.jobCullingGroup;
    group.TargetCamera = stage.eye;
    group.DistanceBandList = {20, 50};
    group.ProcessStateEvent = true;
    std::vector<int> changed;
    group.OnStateChanged = [&](const JobCullingGroupEvent& event) { changed.push_back(event.Index); };
    for (Vec4 place : {Vec4{0, 0, 10, 1}, {0, 0, -10, 1}, {0, 0, 20, 1}, {0, 0, 60, 1}, {0, 0, 5, 1}})
        group.BundingSphereInfoList.push_back({.BoundingSphere = place});
    stage.Frame();
    EXPECT_THAT(group.VisibleCellIndexList, ElementsAre(0, 2, 4));
    EXPECT_EQ(group.BundingSphereInfoList[2].CurrentDistanceBand, 1)
        << "a sphere on the border belongs to the farther band";
    group.ProcessEvents();
    EXPECT_THAT(changed, ElementsAre(0, 2, 4));
    group.BundingSphereInfoList[0].Enabled = false;
    group.cameraCullingMode = CameraCullingMode::Complete360;
    stage.Frame();
    EXPECT_THAT(group.VisibleCellIndexList, ElementsAre(1, 2, 4));
    group.TargetCamera = nullptr;
    stage.Frame();
    EXPECT_THAT(group.VisibleCellIndexList, ElementsAre()) << "without a camera nothing must be visible";
    group.ProcessStateEvent = false;
    EXPECT_THROW(group.ProcessEvents(), InvalidOperation);
}

TEST(FrustumCullingManagerTest, VisibilityChangesAreReportedAndDetailLevelsFoundByHandle) {
    RenderingWorld stage;
    EXPECT_THROW(FrustumCullingManager::QueryLOD(1), InvalidOperation);
    stage.Put<FrustumCullingManager>([&](auto& made) { made.mapCamera = stage.eye; });
    std::vector<bool> told;
    const FrustumCullingStruct house{{{0, 0, 10}, Vec3::one}, 1, {{5, 20}}, [&](bool seen) { told.push_back(seen); }};
    FrustumCullingManager::Add(house);
    FrustumCullingManager::Add(house);
    FrustumCullingManager::UpdateBounds(7, {});
    stage.Frame();
    EXPECT_EQ(stage.world.TakeComplaints().size(), 2u) << "expected warnings about a duplicate and an unknown handle";
    EXPECT_EQ(FrustumCullingManager::QueryLOD(1), 1);
    FrustumCullingManager::UpdateBounds(1, {{0, 0, -10}, Vec3::one});
    stage.Frame();
    EXPECT_EQ(FrustumCullingManager::QueryLOD(1), FrustumCullingManager::OUTSIDE);
    EXPECT_THAT(told, ElementsAre(true, false));
    FrustumCullingManager::Remove(1);
    stage.Frame();
    EXPECT_EQ(FrustumCullingManager::QueryLOD(1), FrustumCullingManager::NOTFOUND);
    FrustumCullingManager::Add(house);
    FrustumCullingManager::Remove(1);
    stage.Frame();
    EXPECT_EQ(FrustumCullingManager::QueryLOD(1), FrustumCullingManager::NOTFOUND)
        << "must be gone after adding and removing it in one frame";
}

TEST(EffectSpheresTest, EffectsOutOfViewDoNotEmitParticles) {
    RenderingWorld stage;
    ParticleSystem& smoke = SceneObject::Create("smoke").AddComponent<ParticleSystem>();
    auto& manager = stage.Put<R4OEffectCullGroupSphereManager>([&](auto& made) {
        R4OCullGroupSphereData& sphere = made.m_R4OCullGroupSphereData.emplace_back();
        sphere.Init(smoke.sceneObject(), true, false);
        sphere.m_Position = {0, 0, 10};
    });
    EXPECT_EQ(manager.m_R4OCullGroupSphereData[0].m_Radius, 2);
    manager.OnAfterSceneLoaded(true);
    EXPECT_FALSE(smoke.emission);
    stage.Frame();
    EXPECT_TRUE(smoke.emission);
    stage.eye->transform().SetEulerAngles({0, 180, 0});
    stage.Frame();
    EXPECT_FALSE(smoke.emission);
}

TEST(EffectSpheresTest, EffectsAndSnowAppearForTheCameraOfACutScene) {
    RenderingWorld stage;
    ParticleSystem& smoke = SceneObject::Create("smoke").AddComponent<ParticleSystem>();
    Register<TransformSync>("TransformSync");
    auto& snow = SceneObject::Create("snow").AddComponent<R4OCameraEffect>();
    auto& map = stage.Put<R4OMapSettings>([&](R4OMapSettings& made) { made.cameraEffectSceneObject = &snow; });
    map.sceneObject().AddComponent<R4OEffectCullGroupSphereManager>([&](auto& made) {
        R4OCullGroupSphereData& sphere = made.m_R4OCullGroupSphereData.emplace_back();
        sphere.Init(smoke.sceneObject(), true, false);
        sphere.m_Position = {0, 0, -900};
    });
    const SequenceHandle load = RunSequence(map.AfterSceneLoaded(true));
    stage.world.Frames(5, 0.02f);
    ASSERT_TRUE(load.isDone());
    auto& film = SceneObject::Create("film").AddComponent<Camera>();
    film.transform().SetPosition({0, 0, -910});
    for (const bool isOn : {false, true, false}) {
        film.SetEnabled(isOn);
        stage.Frame();
        EXPECT_EQ(smoke.emission, isOn);
        EXPECT_EQ(snow.transform().position(), (isOn ? film : *stage.eye).transform().position());
    }
    stage.world.TakeComplaints();
}

TEST(EffectSpheresTest, CloseEffectsAreCulledTogether) {
    RenderingWorld stage;
    auto at = [](float x, int id, float radius) {
        SceneObject& effect = SceneObject::Create("effect");
        effect.transform().SetPosition({x, 0, 0});
        effect.AddComponent<ParticleSystem>().emission = false;
        R4OCullGroupSphere& mark = *R4OCullGroupSphere::TryAddComponent(effect);
        mark.Init(true, true);
        mark.m_Data.id = id;
        mark.m_Data.m_Radius = radius;
        return &mark;
    };
    R4OCullGroupSphere *fire = at(0, 1, 3), *smoke = at(2, 2, 1), *far = at(9, 3, 1);
    R4OCullGroupSphereData group = fire->m_Data;
    EXPECT_FALSE(group.TryAdd(far->m_Data, 10));
    EXPECT_TRUE(group.TryAdd(smoke->m_Data, 10));
    EXPECT_EQ(group.m_Position, Vec3(1, 0, 0));
    EXPECT_EQ(group.m_Radius, 5);
    EXPECT_EQ(group.particleSystems.size(), 2u);
    EXPECT_FALSE(group.TryAdd(at(1, 4, 1)->m_Data, 4)) << "the group has reached its maximum size";
    EXPECT_TRUE(group.TryContain(smoke->m_Data));
    EXPECT_EQ(group.particleSystems.size(), 2u) << "an effect that is in the group must not be added again";
    EXPECT_TRUE(smoke->m_Data.particleSystems.empty());

    const ParticleSystem& burning = *fire->GetComponent<ParticleSystem>();
    auto& manager = stage.Put<R4OEffectCullGroupSphereManager>();
    manager.m_R4OCullGroupSphereData = {group};
    std::vector<ParticleSystem*> alone = SceneObject::FindComponents<ParticleSystem>();
    manager.Check(alone);
    EXPECT_EQ(alone.size(), 2u);
    manager.Restore();
    EXPECT_TRUE(burning.emission);
    EXPECT_TRUE(SceneObject::FindComponents<R4OCullGroupSphere>().empty());
}

}  // namespace
}  // namespace client
