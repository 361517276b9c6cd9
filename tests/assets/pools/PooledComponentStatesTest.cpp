#include "client/assets/pools/PooledComponentStates.h"

#include "client/common/CommonTypes.h"
#include "client/common/components/MotionComponents.h"
#include "engine/render/RenderTypes.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

struct PooledComponentStatesTest : testing::Test {
    PooledComponentStatesTest() {
        RegisterRenderTypes();
        RegisterCommonTypes();
        Animator::Install(world);
        lamp = &SceneObject::Create("lamp");
        glow = &SceneObject::Create("glow", &lamp->transform()).AddComponent<ParticleSystem>();
        smoke = &SceneObject::Create("smoke", &lamp->transform()).AddComponent<ParticleSystem>();
        glass = &lamp->AddComponent<MeshRenderer>();
        turn = &lamp->AddComponent<EasyRotation>();
        animator = &lamp->AddComponent<Animator>();
    }
    TestWorld world;
    SceneObject* lamp;
    ParticleSystem *glow, *smoke;
    MeshRenderer* glass;
    EasyRotation* turn;
    Animator* animator;
};

TEST_F(PooledComponentStatesTest, ComponentStatesAreRestoredOnRespawn) {
    smoke->emission = false;
    smoke->Stop();
    glass->SetEnabled(false);
    GameObjectSpawnHandler states;
    states.Collect(*lamp);
    states.Despawn();
    EXPECT_FALSE(glow->isPlaying() || turn->enabled() || animator->enabled());
    states.Spawn();
    EXPECT_TRUE(glow->isEmitting() && turn->enabled() && animator->enabled());
    EXPECT_FALSE(smoke->isPlaying() || glass->enabled());
}

TEST_F(PooledComponentStatesTest, ParticlesAreStoppedByDeactivatingTheirObjects) {
    smoke->sceneObject().SetActive(false);
    std::unique_ptr<PooledRenderableCache> cache = ObjectRecyclablePool<PooledRenderableCache>::Get();
    cache->OnCreate(*lamp, {.particlesByActive = true});
    cache->OnDespawn();
    EXPECT_FALSE(glow->sceneObject().activeSelf() || turn->enabled());
    cache->OnRespawn();
    EXPECT_TRUE(glow->sceneObject().activeSelf() && turn->enabled());
    EXPECT_FALSE(smoke->sceneObject().activeSelf());
    ObjectRecyclablePool<PooledRenderableCache>::Recycle(std::move(cache));
}

TEST_F(PooledComponentStatesTest, UpdatingComponentsAreFoundAndEnabledOrDisabledTogether) {
    PooledComponentCache cache;
    cache.OnInitializeEditorOnly(*turn);
    EXPECT_EQ(cache.m_UpdatingBriskBehaviour.size(), 1u);
    cache.OnCreate(*turn);
    EXPECT_EQ(cache.m_UpdatingAnimators.size(), 1u) << "components found in the editor must be used";
    for (bool on : {false, true}) {
        cache.SetEnable(on);
        EXPECT_EQ(turn->enabled(), on);
        EXPECT_EQ(glow->isPlaying(), on);
    }
}

}  // namespace
}  // namespace client
