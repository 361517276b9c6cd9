#include "client/entity/world/EntityPool.h"

#include "client/actor/ActorTypes.h"
#include "client/assets/AssetTypes.h"
#include "client/assets/pools/ContainerObjectPoolManager.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/creature/Creature.h"
#include "engine/core/TransformClaim.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct Monster : Component, IPooledEntity {
    int64_t id = 0;
    bool dying = false;
    int despawned = 0, respawned = 0;
    int entityType() const override { return TYPE_MONSTER; }
    int64_t entityID() const override { return id; }
    bool isRunningMainCommand() const override { return dying; }
    void OnDespawn() override {
        if (++despawned < 9) {
            DespawnSelf();
            DespawnSelf(1);
        }
    }
    void OnRespawn() override { ++respawned; }
    BOOST_DESCRIBE_CLASS(Monster, (Component), (), (), ())
};

struct EntityPoolTest : testing::Test {
    EntityPoolTest() {
        RegisterAssetTypes();
        RegisterActorTypes();
        RegisterEntityTypes();
        Register<Monster>("Test.Monster");
        pool = &SceneObject::Create("pool").AddComponent<EntityPool>();
    }
    Monster* Create() { return EntityPool::CreateEntity<Monster>(TYPE_MONSTER); }

    TestWorld world;
    Ref<EntityPool> pool;
};

TEST_F(EntityPoolTest, LastReturnedEntityIsReusedAndReset) {
    Monster* first = Create();
    EXPECT_EQ(first->poolID, TYPE_MONSTER);
    first->transform().SetPosition({5, 0, 0});
    first->transform().SetLocalScale({2, 2, 2});
    TransformClaim<&Transform::position, &Transform::SetPosition> told;  // A cut-scene claims the position.
    told.Set(first->transform(), {9, 0, 0});
    Claim<bool> hidden;
    ClaimSwitch(hidden, first->sceneObject(), false);
    first->DespawnSelf();
    first->DespawnSelf();
    EXPECT_EQ(first->despawned, 1) << "must be returned once, even if requested again from the hook";
    EXPECT_FALSE(first->sceneObject().activeInHierarchy());
    EXPECT_EQ(Create(), first);
    EXPECT_TRUE(first->sceneObject().activeInHierarchy());
    EXPECT_EQ(first->respawned, 1);
    first->transform().SetPosition({3, 0, 0});
    told.End();
    EXPECT_EQ(first->transform().position(), Vec3(3, 0, 0));
    EXPECT_EQ(first->transform().localScale(), Vec3::one);
    EXPECT_NE(Create(), first);
    world.Frames(2, 1);
    EXPECT_FALSE(first->isInPool()) << "a request from the previous use must not affect this one";
}

TEST_F(EntityPoolTest, DyingEntityIsReturnedWhenItsActionEnds) {
    Monster* quick = Create();
    Monster* slow = Create();
    quick->dying = slow->dying = true;
    slow->id = 7;
    for (Monster* each : {quick, slow, slow}) each->DespawnSelf(2);
    world.Frames(5, 0.1f);
    quick->dying = false;
    world.Frame(0.1f);
    EXPECT_EQ(quick->despawned, 1);
    EXPECT_EQ(slow->despawned, 0);
    EXPECT_EQ(EntityPool::FindEntityTypeID(-1, TYPE_MONSTER), slow);
    EXPECT_EQ(EntityPool::FindEntityTypeID(8, TYPE_MONSTER), nullptr);
    world.Frames(20, 0.1f);
    EXPECT_EQ(slow->despawned, 1);

    Monster* again = Create();
    again->dying = true;
    again->DespawnSelf(2);
    again->DespawnSelf();  // Returns the creature immediately instead of waiting.
    EXPECT_EQ(Create(), again);
    world.Frames(30, 0.1f);
    EXPECT_TRUE(again->sceneObject().activeInHierarchy()) << "the cancelled return must not affect the next use";

    again->DespawnSelf(2);
    EntityPool::RemoveAllDelayDestroy();
    EXPECT_EQ(EntityPool::FindEntityTypeID(-1, TYPE_MONSTER), nullptr);
}

TEST_F(EntityPoolTest, DelayedReturnWaitsForItsFullDelay) {
    Monster* idle = Create();
    idle->DespawnSelf(2);
    world.Frame(0.1f);
    idle->DespawnSelf(2);  // A second request must not change the delay.
    world.Frames(18, 0.1f);
    EXPECT_EQ(idle->despawned, 0);
    world.Frames(3, 0.1f);
    EXPECT_EQ(idle->despawned, 1);
}

TEST_F(EntityPoolTest, EntitiesArePreloadedOnePerFrame) {
    pool->mEntityPoolProp = {{TYPE_MONSTER, 2}, {TYPE_MAIN_PLAYER, 2}, {TYPE_MONSTER, 1}};
    SequenceHandle preload = pool->Preload();
    std::vector<int> free;
    for (; !preload.isDone(); world.Frame(0.1f)) free.push_back(pool->TransformCount());
    EXPECT_THAT(free, ElementsAre(1, 2, 3));
    EXPECT_TRUE(EntityPool::CreateEntity<Creature>(TYPE_MONSTER));
    EXPECT_EQ(pool->TransformCount(), 2);
}

TEST_F(EntityPoolTest, SurplusFreeEntitiesAreDestroyedTwoAtATime) {
    std::vector<Monster*> all;
    for (int i = 0; i < 11; ++i) all.push_back(Create());
    for (Monster* each : all) each->DespawnSelf();
    std::vector<int> left;
    for (int second = 0; second < 100; ++second, world.Frame(1))
        if (left.empty() || left.back() != pool->TransformCount()) left.push_back(pool->TransformCount());
    EXPECT_THAT(left, ElementsAre(11, 9, 8));

    DestroyImmediate(all[7]->sceneObject());
    EXPECT_TRUE(Create()) << "a new entity must replace the destroyed one";
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre("TransformPoolBase:GetPooledTransform 1 pooledTransform is already deleted"));
    pool->ClearTransform();
    EXPECT_EQ(pool->TransformCount(), 0);
}

TEST_F(EntityPoolTest, ImmediateReturnCancelsADelayedOne) {
    TransformPool& effects = SceneObject::Create("effects").AddComponent<TransformPool>();
    auto make = [](int) { return &SceneObject::Create("effect").AddComponent<Monster>(); };
    Monster* effect = effects.Spawn<Monster>(0, make);
    effects.Despawn(*effect, 1);
    EXPECT_EQ(effect->transform().parent(), &effects.transform());
    EXPECT_EQ(effect->despawned, 0);
    effects.Despawn(*effect);
    EXPECT_EQ(effects.Spawn<Monster>(0, make), effect);
    world.Frames(20, 0.1f);
    EXPECT_FALSE(effect->isInPool());
    EXPECT_EQ(effects.Spawn<Monster>(1), nullptr);
}

TEST(ContainerObjectPool, SmallObjectsArePooledByClass) {
    struct Freeze : IRecyclableObject {
        int strength = 3;
        void OnRecycle() override { strength = 0; }
    };
    struct Burn : Freeze {};
    using Pools = ContainerObjectPoolManager;
    std::unique_ptr<Burn> burn = Pools::AllocPoolAbleObject<Burn>();
    const void* same = burn.get();
    Pools::Free(std::move(burn));
    EXPECT_EQ(Pools::AllocPoolAbleObject<Freeze>()->strength, 3);
    std::unique_ptr<Burn> again = Pools::AllocPoolAbleObject<Burn>();
    EXPECT_EQ(again.get(), same);
    EXPECT_EQ(again->strength, 0);
}

}  // namespace
}  // namespace client
