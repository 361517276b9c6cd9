#include "client/common/CommonTypes.h"
#include "client/effects/play/EffectAlarmRegion.h"
#include "client/effects/play/EffectUtils.h"
#include "client/effects/play/SharedEffects.h"
#include "client/effects/play/UIEffectController.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/shader/ShaderManager.h"
#include "engine/render/RenderTypes.h"
#include "engine/render/Renderer.h"
#include "tests/effects/EffectWorld.h"

namespace client {
namespace {

using testing::HasSubstr;

struct PlayTest : testing::Test {
    EffectWorld world;
    std::string spark = world.AddTemplate<ParticleSystemLoopController>("spark");
    GameEffectMgr& effects = *world.effects;

    PlayTest() {
        world.AddEffect(1, spark);
        world.AddEffect(2, spark, 1000);
    }
    void Wait(float seconds) { world.Frames(int(seconds / 0.05f) + 1, 0.05f); }
};

TEST_F(PlayTest, EffectFadesOutAndReturnsToItsPool) {
    EffectObject* first = world.Play(1);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->Handle(), 1);
    world.Frames(2);
    ASSERT_TRUE(first->hasRenderObject());
    const std::shared_ptr<EffectPtr> life = first->ThisWeakPtr();
    SceneObject* picture = &first->parSysCtrl()->sceneObject();

    effects.SleepEffect(1);
    EXPECT_TRUE(life->IsVaild()) << "the effect must still be fading";
    Wait(0.2f);
    EXPECT_FALSE(life->IsVaild());
    EXPECT_EQ(effects.EffectObjectCount(), 0);
    EXPECT_FALSE(picture->activeSelf());

    EffectObject* second = world.Play(1);
    EXPECT_EQ(second, first) << "expected the object to be reused";
    EXPECT_EQ(second->Handle(), 2);
    EXPECT_FALSE(life->IsVaild());
    effects.StopEffect(1);
    EXPECT_EQ(effects.EffectObjectCount(), 1) << "the old handle must not stop the new effect";
}

TEST_F(PlayTest, EffectWithoutALayerKeepsThatOfItsTemplate) {
    EffectObject* effect = nullptr;
    ASSERT_TRUE(effects.IEffectManager::PlayEffect(effect, 1, 0, Vec3::zero, -1));
    std::optional<int> layer;
    effect->onAssetLoadFinishAction = [&](SceneObject& picture) { layer = picture.layer(); };
    world.Frames(2);
    EXPECT_EQ(layer, 0) << "must be loaded on the template's layer";
}

TEST_F(PlayTest, LoopingEffectEndsAfterItsLifetime) {
    world.Play(2, LifeTimeType::Loop);
    Wait(0.8f);
    EXPECT_EQ(effects.EffectObjectCount(), 1);
    Wait(0.3f);
    EXPECT_EQ(effects.EffectObjectCount(), 0);
    world.Play(1, LifeTimeType::Loop);
    Wait(5);
    EXPECT_EQ(effects.EffectObjectCount(), 1) << "without a lifetime it must go on";
}

TEST_F(PlayTest, EffectStoppedBeforeItsTemplateLoadsLeavesNothing) {
    EffectObject* effect = world.Play(1);
    effects.StopEffect(effect->Handle());
    world.Frames(3);
    EXPECT_EQ(effects.EffectObjectCount(), 0);
    EXPECT_EQ(PoolManager::GetSpawnPool("[Pool]GameEffect").Count(), 0);
}

TEST_F(PlayTest, UnknownOrUnsuitableEffectsAreNotPlayed) {
    world.AddEffect(3, "");
    world.AddEffect(4, spark).LODFlag = LODFlagMask::LOD1;
    EffectObject* effect = nullptr;
    struct {
        int id, lod;
        bool plays;
    } cases[] = {{0, 0, false}, {99, 0, false},  {3, 0, false}, {4, 0, false},
                 {4, 1, true},  {4, -255, true}, {1, -1, false}};
    for (auto& each : cases)
        EXPECT_EQ(effects.IEffectManager::PlayEffect(effect, each.id, each.lod, Vec3::zero), each.plays)
            << each.id << " at " << each.lod;
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("there is no effect 99 in the table effectconfig"));
}

TEST_F(PlayTest, ScriptsSetTheLifetimeOfEffects) {
    WritableTable<EffectInfo>(effects.EffectInfoDict()).WriteRow(R"({"id": 50, "lifetime": 300})");
    EXPECT_EQ(effects.EffectInfoDict().Get(50)->lifetime, 300);
}

TEST_F(PlayTest, GroupsAndCollectionsOfEffectsEndTogether) {
    for (int i = 0; i < 3; ++i) effects.SetEffectGroupID(world.Play(1)->Handle(), i < 2 ? "hit" : "aura");
    EXPECT_EQ(effects.CountEffectByGroupID("hit"), 2);
    effects.StopEffectByGroupID("");
    effects.StopEffectByGroupID("hit");
    EXPECT_EQ(effects.EffectObjectCount(), 1);
    effects.CollectEffect(true);
    world.Play(1);
    world.Play(1);
    effects.CollectEffect(false);
    world.Play(1);
    EXPECT_EQ(effects.EffectObjectCount(), 2);
    effects.StopAllEffect();
    EXPECT_EQ(effects.EffectObjectCount(), 0);
}

TEST_F(PlayTest, UnregisteringAnEffectKeepsPoolSettingsThatAnotherNeeds) {
    SpawnPool& pool = PoolManager::GetSpawnPool(effects.poolname);
    pool.runtimePrefabPoolConfig["<Skill>"].cullAbove = 9;
    pool.runtimePrefabPoolConfig["<Model>"].cullAbove = 5;
    const auto kept = [&] { return pool.GetPrefabPool(spark)->culling.cullAbove; };
    const int usual = kept();
    for (int id : {1, 2}) effects.RegisterAssetCache(id, "<Skill>", "");
    effects.RegisterAssetCache(1, "<Model>", "");
    EXPECT_EQ(kept(), 5);
    effects.UnRegisterAssetCache(1, "<Model>", "");
    EXPECT_EQ(kept(), 9);
    effects.UnRegisterAssetCache(1, "<Skill>", "");
    EXPECT_EQ(kept(), 9) << "the other effect in the same bundle still needs it";
    effects.UnRegisterAssetCache(2, "<Skill>", "");
    EXPECT_EQ(kept(), usual);
}

TEST_F(PlayTest, EffectAttachesToTheNamedNodeOfAModel) {
    SceneObject& model = SceneObject::Create("model");
    SceneObject& hand = SceneObject::Create("hand", &model.transform());
    EffectObject* effect = nullptr;
    auto load = [&](const char* where, int lod) {
        return EffectUtils::LoadEffect(model.transform(), effect, 1, where, {0, 1, 0}, 0, nullptr, nullptr, lod);
    };
    EXPECT_FALSE(load("tail", 0));
    EXPECT_FALSE(load("hand", -1));
    EXPECT_EQ(effects.EffectObjectCount(), 0);
    ASSERT_TRUE(load("hand", 0));
    EXPECT_EQ(effect->transform().parent(), &hand.transform());
    world.Frames(2);
    // The model is destroyed; the effect must fade out where it was.
    effects.SleepEffect(effect->Handle());
    DestroyImmediate(model);
    Wait(0.3f);
    EXPECT_EQ(effects.EffectObjectCount(), 0);
}

TEST_F(PlayTest, EffectCanEndInsideItsOwnCallback) {
    EffectObject* effect = world.Play(1);
    effect->onAssetLoadFinishAction = [effect](SceneObject&) { effect->DestroyEffect(); };
    world.Frames(3);
    EXPECT_EQ(effects.EffectObjectCount(), 0);
}

TEST_F(PlayTest, WarningAreaEndsAtTheFirstOfTwoRequestedTimes) {
    EXPECT_FALSE(GameEffectMgr::CreateAlarmFan(Vec3::zero, 3, 90, 1)) << "the table has no such area";
    world.TakeComplaints();
    TableOf<alarmconfig>().CreateData(4);
    alarmconfig row;
    row.id = 30000902;
    row.assetbundleName = spark;
    TableOf<alarmconfig>().Add(row);
    EffectAlarmRegion* fan = GameEffectMgr::CreateAlarmFan({1, 2, 3}, 3, 90, 2);
    ASSERT_TRUE(fan);
    EXPECT_EQ(fan->transform().position(), Vec3(1, 2.1f, 3));
    EXPECT_EQ(fan->transform().localScale(), Vec3(3, 1, 3));
    const uint32_t id = fan->AlarmID;
    EXPECT_EQ(EffectAlarmRegion::FindActiveAlarm(id), fan);
    fan->RequestSleepDelay(0.5f, false);
    fan->RequestSleepDelay(5, false);
    Wait(0.6f);
    EXPECT_FALSE(EffectAlarmRegion::FindActiveAlarm(id));
    EXPECT_EQ(effects.EffectObjectCount(), 0);
}

// ---- controllers

TEST_F(PlayTest, EachControllerEndsItsEffectOnce) {
    int ended = 0;
    auto make = [&]<class T>(T*) -> T& {
        T& made = SceneObject::Create("effect").AddComponent<T>();
        made.SleepDelay = 0.5f;
        made.SleepHandler = [&](ParticleSystemController&) { ++ended; };
        return made;
    };
    auto& plain = make((ParticleSystemController*)nullptr);
    plain.Wakeup(-1, false);
    plain.Wakeup(-1, false);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("effect has already awaken"));
    plain.Sleep();
    EXPECT_EQ(ended, 1);
    plain.Sleep();
    EXPECT_EQ(ended, 1);

    auto& life = make((ParticleSystemLifeController*)nullptr);
    life.Wakeup(0.3f, false);
    Wait(0.2f);
    EXPECT_EQ(ended, 1);
    Wait(0.2f);
    EXPECT_EQ(ended, 2);

    auto& arrow = make((ParticleSystemArrowController*)nullptr);
    arrow.mArrow = &SceneObject::Create("arrow");
    arrow.mDelayHideArrowTime = 0.1f;
    arrow.Wakeup(-1, false);
    arrow.Sleep();
    Wait(0.2f);
    EXPECT_FALSE(arrow.mArrow->activeSelf());
    arrow.Wakeup(-1, false);
    Wait(1);
    EXPECT_EQ(ended, 2) << "it was woken up before its end";
    arrow.Sleep();
    arrow.SetEnabled(false);
    Wait(1);
    EXPECT_EQ(ended, 3);
}

TEST_F(PlayTest, GlobalLevelOfDetailSelectsTheShownParts) {
    SceneObject& body = SceneObject::Create("effect");
    SceneObject &core = SceneObject::Create("core"), &sparks = SceneObject::Create("sparks");
    auto& lod = body.AddComponent<ParticleSystemControllerLOD>();
    lod.m_LODGroup = {{{&core, &sparks}}, {{&core}}};
    for (auto [level, coreOn, sparksOn] :
         {std::tuple{1, true, false}, {0, true, true}, {2, false, false}, {-1, false, false}}) {
        EffectSystemLocator::OnEffectLODChanged(level, 3);
        EXPECT_EQ(core.activeSelf(), coreOn) << level;
        EXPECT_EQ(sparks.activeSelf(), sparksOn) << level;
    }
    EffectSystemLocator::OnEffectLODChanged(0, 1);
}

TEST_F(PlayTest, ReactivatingAnEffectCancelsItsDelayedDeactivation) {
    SceneObject& marker = SceneObject::Create("marker");
    marker.AddComponent<ParticleSystemController>();
    RefHolderParticle& shared = marker.AddComponent<RefHolderParticle>();
    shared.DelayGotoSleep(0.2f);
    shared.Wakeup(-1);
    Wait(0.5f);
    EXPECT_EQ(shared.state(), eEffectState::eAwaken);
    shared.DelayGotoSleep(0.2f);
    Wait(0.3f);
    EXPECT_EQ(shared.state(), eEffectState::eSleeping);
    EXPECT_FALSE(marker.activeSelf());
    shared.Wakeup(-1);
    EXPECT_TRUE(marker.activeSelf());
}

TEST_F(PlayTest, EffectsInWindowsFollowTheQualityTier) {
    world.AddEffect(1, world.AddTemplate<ParticleSystemLoopController>("spark"));
    AssetBundleNameLOD::Instance().Initialize({"spark.ab", "spark-lod1.ab"});
    Transform& window = SceneObject::Create("window").transform();
    for (const auto& [tier, bundle] : {std::pair(3, "spark.ab"), {0, "spark-lod1.ab"}}) {
        EffectSystemLocator::OnEffectLODChanged(tier, 3);
        const EffectObject* effect = world.effects->PlayUIEffect(1, window, Placement::World, LifeTimeType::Once,
                                                                 IEffectManager::Priority::eNormal, 0);
        EXPECT_EQ(effect->assetbundleName, bundle);
    }
}

TEST_F(PlayTest, EffectsInWindowsUseTheWindowsLayerAndShader) {
    RegisterRenderTypes();
    TableOf<uishaderreplayconfig>().CreateData(2);
    uishaderreplayconfig row;
    row.defaultKey = "Test/Plain";
    row.replayKey = "Test/Window";
    TableOf<uishaderreplayconfig>().Add(row);
    UIEffectController::Release();
    const auto shader = [](const char* name) {
        return Shader::From(
            fmt::format("#pragma shader {}\n#pragma vertex standard\n#pragma fragment\n"
                        "void main() {{ fragColor = vec4(1); }}",
                        name));
    };
    const Strong<Shader> plain = shader("Test/Plain"), inWindows = shader("Test/Window"), other = shader("Test/Other");
    ShaderManager::AddShader(inWindows.get());

    world.AddEffect(70, world.AddTemplate<ParticleSystemLoopController>("halo", [](ParticleSystemController& halo) {
        SceneObject::Create("spark", &halo.transform()).SetLayer(4);
    }));
    SceneObject& window = SceneObject::Create("window");
    window.AddComponent<UIEffectChecker>();
    for (int life = 0; life < 2; ++life) {
        EffectObject* effect = world.Play(70, LifeTimeType::Loop);
        ASSERT_TRUE(effect && world.RunUntil([&] { return effect->hasRenderObject(); }));
        const Ref<SceneObject> halo = &effect->parSysCtrl()->sceneObject();
        SceneObject& spark = halo->transform().Child(0).sceneObject();
        EXPECT_EQ(spark.layer(), 4) << life;
        effect->transform().SetParent(&window.transform());
        world.Frame(0.02f);
        EXPECT_EQ(halo->layer(), SceneDefault::LAYER_3DGUI) << life;
        EXPECT_EQ(spark.layer(), SceneDefault::LAYER_3DGUI);
        EffectSystemLocator::effectManager->StopEffect(effect->Handle());
        world.Frame(0.02f);
        ASSERT_TRUE(halo) << "the model must stay in its pool";
    }

    auto& renderer = window.AddComponent<MeshRenderer>();
    renderer.SetSharedMaterials({MakeAsset<Material>(plain.get()), MakeAsset<Material>(other.get())});
    auto& mark = window.AddComponent<UIEffectMark>();
    UIEffectController::Instance().ReplayEffectShader(window, mark);
    EXPECT_EQ(renderer.materials()[0]->shader(), inWindows.get());
    EXPECT_THAT(world.TakeComplaints(), testing::Contains("UI Effect Replay Warning,Want Replay Name:Test/Other"));
    mark.ResetToDefaullt();
    EXPECT_EQ(renderer.materials()[0]->shader(), plain.get());
    UIEffectController::Release();
    ShaderManager::Release();
    TableOf<uishaderreplayconfig>().CreateData(0);
}

TEST_F(PlayTest, WarningAreasFollowTheSlopeOfTheGround) {
    RegisterRenderTypes();
    struct Slope : IEffectWorld {
        std::shared_ptr<IEffectWorld> flat = EffectSystemLocator::world;
        TransformPool* GetEffectObjectPool() override { return flat->GetEffectObjectPool(); }
        bool DetectGround(float x, float, float& y) override {
            y = x < 4 ? x / 2 : 50;  // The ground has a slope and a wall.
            return true;
        }
    };
    EffectSystemLocator::world = std::make_shared<Slope>();
    Strong<Mesh> flat = MakeAsset<Mesh>();
    flat->SetPositions({{0, 0, -1}, {0, 0, 1}, {1, 0, 0}});
    flat->SetTriangles({0, 1, 2});
    TableOf<alarmconfig>().CreateData(4);
    alarmconfig row;
    row.id = 40000001;
    row.assetbundleName =
        world.AddTemplate<ParticleSystemLoopController>("ring", [&](ParticleSystemLoopController& made) {
            made.sceneObject().AddComponent<MeshRenderer>().SetMesh(flat.get());
        });
    TableOf<alarmconfig>().Add(row);
    for (int round = 0; round < 2; ++round) {  // The second round reuses the object from its pool.
        EffectAlarmRegion* ring = GameEffectMgr::CreateAlarmCircle({1, 0.5f, 0}, 2, 1);
        ASSERT_TRUE(ring);
        world.Frames(3);
        auto* drawn = ring->sceneObject().GetComponentInChildren<MeshRenderer>();
        ASSERT_TRUE(drawn);
        const auto corner = [&](size_t i) { return drawn->transform().TransformPoint(drawn->mesh()->positions()[i]); };
        EXPECT_NEAR(corner(0).y, 0.6f, 1e-4f);
        EXPECT_NEAR(corner(2).y, 1.6f, 1e-4f) << "must lie two metres up the slope";
        ring->transform().SetRotation(Quat::Euler(0, 180, 0));
        world.Frame(0.02f);
        EXPECT_NEAR(corner(2).y, -0.4f, 1e-4f);
        ring->transform().SetPosition({3, 1.6f, 0});
        ring->transform().SetRotation(Quat::identity);
        world.Frame(0.02f);
        EXPECT_NEAR(corner(2).y, 1.6f, 1e-4f) << "must not climb a wall";
        ring->transform().SetPosition({1, 0.6f, 0});
        for (const float size : {0.0f, 0.5f, 1.0f}) {  // The area grows until the attack hits.
            drawn->transform().SetLocalScale({size, 1, size});
            world.Frame(0.02f);
            EXPECT_NEAR(corner(2).y, 0.6f + size, 1e-4f);
        }
        ring->RequestSleep(false);
        world.Frames(2);
        EXPECT_EQ(drawn->mesh(), flat.get());
    }
}

}  // namespace
}  // namespace client
