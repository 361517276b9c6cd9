#include "client/assets/pools/SpawnPool.h"

#include "client/assets/AssetTypes.h"
#include "client/assets/pools/PoolManager.h"
#include "client/assets/pools/PooledAsset.h"
#include "engine/core/Instantiate.h"
#include "engine/core/TransformClaim.h"
#include "engine/render/Light.h"
#include "engine/render/RenderTypes.h"
#include "engine/render/Renderer.h"
#include "engine/tween/Tween.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Records the callbacks from the pool.
struct Diary : Component, IPooledAssetSpawnPoolEventListener {
    static inline std::vector<std::string> lines;
    static inline std::function<void()> onDisable;
    void OnDisable() override {
        if (onDisable) onDisable();
    }
    void OnCreateFromSpawnPool(PooledAsset& pa) override { lines.push_back("create " + name()); }
    void OnRespawnFromSpawnPool() override { lines.push_back("respawn " + name()); }
    void OnDespawnToSpawnPool() override {
        lines.push_back("despawn " + name());
        if (name() == "child") throw Failure("a listener's error");
    }
    BOOST_DESCRIBE_CLASS(Diary, (Component), (), (), ())
};

struct SpawnPoolTest : testing::Test {
    SpawnPoolTest() {
        RegisterAssetTypes();
        Register<Diary>("Test.Diary");
        PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
        Diary::lines.clear();
        pool = &PoolManager::Create("[Pool]Test");
        spark = &SceneObject::Create("spark").transform();
        spark->SetPosition({1, 2, 3});
    }
    PrefabPool& Add(Transform& prefab, const std::function<void(PrefabPool&)>& fill = nullptr) {
        auto made = std::make_unique<PrefabPool>(prefab);
        made->prefabPoolName = prefab.name();
        pool->SetupPrefabPool(*made);
        if (fill) fill(*made);
        return pool->CreatePrefabPool(std::move(made));
    }
    std::shared_ptr<AttachmentPooledAsset> Wrap(Transform& instance) {
        return PooledAsset::Create<AttachmentPooledAsset>(*pool, instance.sceneObject());
    }
    int free() const { return int(pool->GetPrefabPool("spark")->despawned().size()); }

    TestWorld world;
    Ref<SpawnPool> pool;
    Ref<Transform> spark;
};

TEST_F(SpawnPoolTest, LastReturnedCopyIsReusedFirst) {
    Add(*spark);
    pool->transform().SetPosition({7, 0, 0});
    Transform* first = pool->Spawn(*spark);
    Transform* second = pool->Spawn(*spark, {0, 5, 0});
    EXPECT_EQ(first->position(), Vec3(7, 0, 0)) << "a new copy without a position must be placed at the pool";
    EXPECT_EQ(second->parent(), pool->group());
    pool->Despawn(*second);
    pool->Despawn(*first);
    EXPECT_FALSE(first->sceneObject().activeInHierarchy());
    EXPECT_EQ(pool->Spawn(*spark), first);
    EXPECT_EQ(first->position(), Vec3::zero);
    EXPECT_TRUE(first->sceneObject().activeInHierarchy());
    EXPECT_EQ(pool->Count(), 1);
    EXPECT_EQ(pool->GetPrefab(second->sceneObject()), spark.get());

    pool->Despawn(*second);
    pool->Despawn(*spark);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("already been despawned"), HasSubstr("not found")));
    EXPECT_THROW(pool->Spawn(*first), NotImplemented) << "expected an error, since this is a copy and not a template";
    EXPECT_THROW(Add(*spark), DuplicateKey);
}

TEST_F(SpawnPoolTest, SpawnAtTheLimitReturnsNullOrReusesTheOldest) {
    PrefabPool& limited = Add(*spark, [](PrefabPool& each) {
        each.limitInstances = true;
        each.limitAmount = 2;
    });
    Transform* oldest = pool->Spawn(*spark);
    pool->Spawn(*spark);
    EXPECT_EQ(pool->Spawn(*spark), nullptr);
    limited.limitFIFO = true;
    EXPECT_EQ(pool->Spawn(*spark, {4, 0, 0}), oldest);
    EXPECT_EQ(oldest->position(), Vec3(4, 0, 0));
    EXPECT_EQ(pool->Count(), 2);
}

TEST_F(SpawnPoolTest, UnusedCopiesAreCulledInStepsAndThenTheTemplate) {
    pool->prefabPoolConfig.cullMaxPerPass = 2;
    Add(*spark);
    for (int i = 0; i < 3; ++i) pool->Spawn(*spark);
    EXPECT_EQ(pool->GetPrefabPool("spark")->runtimeCullDelay(), 30 + 3 * 3) << "the delay must grow with each use";
    pool->DespawnAll();
    std::vector<int> left;
    for (int second = 0; second < 100 && pool->GetPrefabPool("spark"); ++second) {
        if (left.empty() || left.back() != free()) left.push_back(free());
        world.Frame(1);
    }
    EXPECT_THAT(left, ElementsAre(3, 1, 0));
    EXPECT_FALSE(pool->GetPrefabPool("spark"));
}

TEST_F(SpawnPoolTest, DestroyedCopiesAreRemovedFromThePool) {
    Add(*spark);
    PooledAssetPtr used = Wrap(*pool->Spawn(*spark));
    Transform* forgotten = pool->Spawn(*spark);
    Transform* free = pool->Spawn(*spark);
    pool->Despawn(*free);
    DestroyImmediate(used->gameObject());
    EXPECT_EQ(pool->Count(), 1);
    used->Despawn();  // The object is gone already; this must do nothing.
    DestroyImmediate(free->sceneObject());
    EXPECT_THROW(pool->Spawn(*spark), MissingObject);
    EXPECT_TRUE(pool->Spawn(*spark)) << "the next spawn must succeed";
    pool->DespawnAll();
    DestroyImmediate(forgotten->sceneObject());
    world.TakeComplaints();
    PoolManager::ClearDespawned();
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("Inst already Destroy spark"));
    EXPECT_THAT(pool->PrefabPools(), IsEmpty());
}

TEST_F(SpawnPoolTest, WrapperIsReusedWithItsCopyAndNotifiesListeners) {
    spark->sceneObject().AddComponent<Diary>();
    SceneObject::Create("child", spark.get()).AddComponent<Diary>();
    Add(*spark);
    std::shared_ptr<AttachmentPooledAsset> wrapped = Wrap(*pool->Spawn(*spark));
    for (int i = 0; i < 2; ++i) {
        wrapped->needKillTween = true;
        wrapped->transform().SetLocalScale({3, 3, 3});
        wrapped->Despawn();
        wrapped->Despawn();
        EXPECT_FALSE(wrapped->isSpawned());
        EXPECT_EQ(Wrap(*pool->Spawn(*spark)), wrapped);
        EXPECT_EQ(wrapped->transform().localScale(), Vec3::one) << "an object that was moved by tweens must be reset";
    }
    EXPECT_EQ(wrapped->SpawnCount(), 3u);
    std::string copy = wrapped->name();
    EXPECT_THAT(Diary::lines,
                ElementsAre("create " + copy, "create child", "despawn child", "despawn " + copy, "create " + copy,
                            "create child", "despawn child", "despawn " + copy, "create " + copy, "create child"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("use LoadAssetAsGameObject instead"),
                                                    HasSubstr("a listener's error"), HasSubstr("a listener's error")));
    EXPECT_EQ(&wrapped->GetOrAddRuntimeComponent<Diary>(), wrapped->gameObject().GetComponent<Diary>());

    PooledAsset::IsApplicationQuited = true;
    wrapped->Despawn();
    EXPECT_EQ(pool->Count(), 1);
    PooledAsset::IsApplicationQuited = false;
}

// A component with state that isn't in its template.
struct Lantern : Component {
    Ref<Transform> flame;
    Ref<Lantern> next;
    int oil = 7;
    int burnt = 0;
    void Awake() override { SceneObject::Create("glow", &transform()); }
    BOOST_DESCRIBE_CLASS(Lantern, (Component), (flame, next, oil), (), ())
};

TEST_F(SpawnPoolTest, ReusedCopiesAreReset) {
    Register<Lantern>("Test.Lantern");
    RegisterRenderTypes();
    Lantern& lantern = spark->sceneObject().AddComponent<Lantern>();
    Transform& flame = SceneObject::Create("flame", spark.get()).transform();
    Strong<Material> red = MakeAsset<Material>(nullptr), blue = MakeAsset<Material>(nullptr);
    flame.sceneObject().AddComponent<MeshRenderer>().SetSharedMaterial(red.get());
    lantern.flame = &flame;
    lantern.next = &flame.sceneObject().AddComponent<Lantern>();
    // Removes the child that Awake has created on the template, since each copy creates its own.
    spark->Find("glow")->SetParent(nullptr);
    flame.Find("glow")->SetParent(nullptr);
    Add(*spark);

    Transform* copy = pool->Spawn(*spark);
    const Ref<Lantern> last = copy->GetComponent<Lantern>(), lastNext = last->next;
    last->oil = last->burnt = 3;
    MeshRenderer& drawn = *last->flame->GetComponent<MeshRenderer>();
    drawn.SetSharedMaterial(blue.get());
    drawn.material();
    drawn.SetEnabled(false);
    drawn.sceneObject().SetActive(false);
    drawn.sceneObject().SetLayer(5);
    drawn.transform().SetLocalPosition({0, 9, 0});
    drawn.transform().SetParent(&SceneObject::Create("hand").transform());
    drawn.sceneObject().AddComponent<Diary>();
    SceneObject::Create("left behind", copy);
    pool->Despawn(*copy);
    EXPECT_FALSE(last);
    EXPECT_FALSE(lastNext);

    ASSERT_EQ(pool->Spawn(*spark), copy);
    const Lantern& now = *copy->GetComponent<Lantern>();
    EXPECT_EQ(now.oil, 7);
    EXPECT_EQ(now.burnt, 0);
    EXPECT_EQ(now.flame.get(), &drawn.transform());
    EXPECT_EQ(now.next.get(), drawn.GetComponent<Lantern>());
    EXPECT_EQ(drawn.sharedMaterial(), red.get());
    EXPECT_EQ(&drawn.transform(), copy->Find("flame"));
    EXPECT_EQ(drawn.transform().localPosition(), Vec3::zero);
    EXPECT_TRUE(drawn.activeAndEnabled());
    EXPECT_EQ(drawn.sceneObject().layer(), 0);
    EXPECT_FALSE(drawn.GetComponent<Diary>());
    EXPECT_FALSE(copy->Find("left behind"));
    EXPECT_EQ(copy->childCount(), 2) << "expected the flame and a single glow";

    DestroyImmediate(drawn.sceneObject());
    pool->Despawn(*copy);
    Transform* other = pool->Spawn(*spark);
    EXPECT_NE(other, copy) << "a copy that has lost a part must not be reused";
    EXPECT_TRUE(other->Find("flame"));
}

Sequence Grow(Ref<Transform> part) {
    for (;; co_await NextFrame()) part->SetLocalScale(part->localScale() * 2.0f);
}

TEST_F(SpawnPoolTest, TweensAndDelayedChangesEndWhenACopyReturnsToThePool) {
    Tweens::Install(world);
    RegisterRenderTypes();
    SceneObject::Create("flame", spark.get()).AddComponent<MeshRenderer>();
    Add(*spark);
    Transform* copy = pool->Spawn(*spark);
    Transform& flame = *copy->Find("flame");
    Destroy(copy->sceneObject(), 0.1f);
    Destroy(*flame.GetComponent<MeshRenderer>(), 0.1f);
    Tweens::NewSequence().Append(Tweens::MoveLocal(flame, Vec3::one, 0.2f));
    Tweens::RotateLocal(*copy, {0, 90, 0}, 0.2f);
    flame.StartSequence(Grow(&flame));
    pool->Despawn(*copy, 0.1f);
    Claim<bool> hidden, dark;
    ClaimSwitch(hidden, copy->sceneObject(), false);
    ClaimSwitch(dark, *flame.GetComponent<MeshRenderer>(), false);
    ScaleClaim tall;
    tall.Set(flame, {1, 3, 1});
    pool->Despawn(*copy);
    // Changes the object in the pool while the claims above are still held.
    flame.GetComponent<MeshRenderer>()->SetEnabled(false);
    flame.SetLocalPosition({0, 5, 0});
    flame.sceneObject().SetActive(false);
    copy->SetName("mine");

    ASSERT_EQ(pool->Spawn(*spark), copy);
    EXPECT_NE(copy->name(), "mine");
    world.Frames(10, 0.05f);
    ASSERT_TRUE(pool->IsSpawned(*copy));
    EXPECT_TRUE(flame.GetComponent<MeshRenderer>()->activeAndEnabled());
    copy->sceneObject().SetActive(false);
    hidden.End();
    tall.End();
    EXPECT_FALSE(copy->sceneObject().activeSelf());
    copy->sceneObject().SetActive(true);
    EXPECT_EQ(flame.localPosition(), Vec3::zero);
    EXPECT_EQ(flame.localScale(), Vec3::one);
    EXPECT_EQ(copy->localEulerAngles(), Vec3::zero);

    pool->Despawn(*copy);
    DestroyImmediate(flame.sceneObject());
    EXPECT_NE(pool->Spawn(*spark), copy) << "a copy that has lost a part must not be reused";
}

// Records which of its hooks ran, in order.
struct Witness : Component {
    static inline std::string heard;
    void OnEnable() override { heard += "on "; }
    void OnDisable() override { heard += "off "; }
    void OnDestroy() override { heard += "end "; }
    BOOST_DESCRIBE_CLASS(Witness, (Component), (), (), ())
};

TEST_F(SpawnPoolTest, ReturnedCopiesAreDisabledOnce) {
    Register<Witness>("Test.Witness");
    RegisterRenderTypes();
    spark->sceneObject().AddComponent<Diary>();
    for (const char* name : {"flame", "smoke"}) {
        SceneObject& part = SceneObject::Create(name, spark.get());
        part.AddComponent<Witness>();
        part.AddComponent<Light>();
        part.AddComponent<MeshRenderer>();
    }
    Add(*spark);
    SceneObject& stock = SceneObject::Create("stock");
    stock.SetActive(false);
    spark->SetParent(&stock.transform());
    SceneObject& hand = SceneObject::Create("hand");
    Claim<bool> shown;
    const std::pair<const char*, std::function<void(Transform&)>> ways[] = {
        {"plainly", [&](Transform& copy) { pool->Despawn(copy); }},
        {"while somebody wants it on",
         [&](Transform& copy) {
             ClaimSwitch(shown, copy.sceneObject(), true);
             pool->Despawn(copy);
         }},
        {"while it is being switched off",
         [&](Transform& copy) {
             Diary::onDisable = [&] { pool->Despawn(copy); };
             hand.SetActive(false);
             Diary::onDisable = nullptr;
             hand.SetActive(true);
         }},
        {"in another order", [&](Transform& copy) {
             copy.Child(1).SetAsFirstSibling();
             pool->Despawn(copy);
         }}};
    Transform* first = nullptr;
    for (const auto& [name, goBack] : ways) {
        SCOPED_TRACE(name);
        Witness::heard.clear();
        Transform* copy = pool->Spawn(*spark, {}, {}, &hand.transform());
        if (!first) first = copy;
        EXPECT_EQ(copy, first) << "expected the copy to be reused";
        EXPECT_EQ(copy->Child(0).name(), "flame");
        EXPECT_EQ(Light::all().size(), 2u);
        goBack(*copy);
        EXPECT_EQ(Witness::heard, "on on off off end end ");
        EXPECT_TRUE(Light::all().empty());
    }
    EXPECT_EQ(pool->Spawn(*spark)->Child(0).name(), "flame");
}

// Calls the function `last` when it is disabled or destroyed, and so also while its object returns to the pool.
struct Restless : Component {
    static inline std::function<void(Restless&)> last;
    void OnDisable() override {
        if (last) last(*this);
    }
    void OnDestroy() override { OnDisable(); }
    BOOST_DESCRIBE_CLASS(Restless, (Component), (), (), ())
};

TEST_F(SpawnPoolTest, CopyThatUsesThePoolWhileReturningDoesNoHarm) {
    Register<Restless>("Test.Restless");
    spark->sceneObject().AddComponent<Restless>();
    Add(*spark);
    PooledAssetPtr wrapped;
    const std::initializer_list<std::function<void(Restless&)>> deeds = {
        [&](Restless& self) { pool->Despawn(self.transform()); },
        [&](Restless&) { wrapped->Despawn(); },
        [&](Restless& self) { Destroy(self.sceneObject()); },
        [&](Restless& self) { DestroyImmediate(self.sceneObject()); },
        [&](Restless& self) { self.sceneObject().SetActive(true); },
        [&](Restless& self) { self.sceneObject().AddComponent<Diary>(); },
        [&](Restless&) { PoolManager::ClearDespawned(); },
        [&](Restless&) {
            Restless::last = nullptr;
            Wrap(*pool->Spawn(*spark));
        },
    };
    int deed = 0;
    for (const auto& each : deeds) {
        SCOPED_TRACE(deed++);
        wrapped = Wrap(*pool->Spawn(*spark));
        const int before = pool->Count();
        Restless::last = each;
        wrapped->Despawn();
        Restless::last = nullptr;
        world.Frame(0.1f);
        EXPECT_FALSE(wrapped->isSpawned());
        PooledAssetPtr next = Wrap(*pool->Spawn(*spark));
        EXPECT_TRUE(next->isSpawned() && next->gameObject().activeInHierarchy());
        EXPECT_TRUE(next->gameObject().GetComponent<Restless>());
        EXPECT_FALSE(next->gameObject().GetComponent<Diary>());
        EXPECT_EQ(pool->Count(), before + (deed == 8)) << "only the last case spawns another copy";
        next->Despawn();
        world.TakeComplaints();
    }
}

TEST_F(SpawnPoolTest, DelayedDespawnIsSkippedForInactiveCopies) {
    Add(*spark);
    Transform* seen = pool->Spawn(*spark);
    Transform* hidden = pool->Spawn(*spark);
    for (Transform* each : {seen, hidden}) pool->Despawn(*each, 0.5f);
    hidden->sceneObject().SetActive(false);
    world.Frames(4, 0.1f);
    EXPECT_EQ(pool->Count(), 2);
    world.Frames(3, 0.1f);
    EXPECT_TRUE(pool->IsSpawned(*hidden));
    EXPECT_FALSE(pool->IsSpawned(*seen));
}

TEST_F(SpawnPoolTest, CopiesArePreloadedAtOnceOrOverTime) {
    Add(*spark, [](PrefabPool& each) { each.preloadAmount = 3; });
    EXPECT_EQ(free(), 3);
    Transform& slow = SceneObject::Create("slow").transform();
    PrefabPool& overTime = Add(slow, [](PrefabPool& each) {
        each.preloadTime = true;
        each.preloadAmount = 3;
    });
    std::vector<int> made;
    for (int i = 0; i < 4; ++i, world.Frame(0.1f)) made.push_back(overTime.totalCount());
    EXPECT_THAT(made, ElementsAre(0, 1, 2, 3));
}

TEST_F(SpawnPoolTest, PreloadingEndsAlsoIfNoCopyCanBeReused) {
    Register<Restless>("Test.Restless");
    int made = 0;
    Restless::last = [&](Restless& self) {
        if (self.transform().childCount() == 0) return;
        ++made;
        DestroyImmediate(self.transform().Child(0).sceneObject());
    };
    for (const bool overTime : {false, true}) {
        SceneObject& prefab = SceneObject::Create(overTime ? "slow" : "fast");
        prefab.AddComponent<Restless>();
        SceneObject::Create("child", &prefab.transform());
        Add(prefab.transform(), [&](PrefabPool& each) {
            each.preloadTime = overTime;
            each.preloadAmount = 3;
        });
    }
    world.Frames(10, 0.1f);
    Restless::last = nullptr;
    EXPECT_EQ(made, 6);
}

TEST_F(SpawnPoolTest, TemplateOfASceneThatLoadsAgainReplacesTheOldOne) {
    Add(*spark, [](PrefabPool& each) { each.staysWhenEmpty = true; });
    Transform *used = pool->Spawn(*spark), *idle = pool->Spawn(*spark);
    pool->Despawn(*idle);
    DestroyImmediate(spark->sceneObject());
    Transform& again = SceneObject::Create("spark").transform();
    Add(again);
    EXPECT_TRUE(pool->Spawn(again));
    world.Frame(0.1f);
    EXPECT_TRUE(pool->IsSpawned(*used)) << "copies of the old template may still be in use";
    pool->Despawn(*used);
    world.Frame(0.1f);
    EXPECT_EQ(pool->PrefabPools().size(), 1u);
}

TEST_F(SpawnPoolTest, CopyCanClearAllPoolsWhileReturning) {
    spark->sceneObject().AddComponent<Diary>();
    Add(*spark);
    Transform* copy = pool->Spawn(*spark);
    Diary::onDisable = [] { PoolManager::ForceClearDespawned(true, {}); };
    pool->Despawn(*copy);
    Diary::onDisable = nullptr;
    PoolManager::ForceClearDespawned(true, {});
    EXPECT_THAT(pool->PrefabPools(), IsEmpty());
}

TEST_F(SpawnPoolTest, PreloadedCopyCanClearAllPools) {
    pool->instantiateDelegates = [](const SceneObject& original, const Vec3&, const Quat&) -> SceneObject& {
        PoolManager::ForceClearDespawned(true, {});
        return Instantiate(original);
    };
    Add(*spark, [](PrefabPool& each) { each.preloadAmount = 2; });
    EXPECT_TRUE(pool->Spawn(*spark));
}

TEST_F(SpawnPoolTest, OldUnusedTemplatesAreReleasedFirst) {
    for (const char* name : {"old", "young", "used"}) {
        Transform& prefab = SceneObject::Create(name).transform();
        Add(prefab, [](PrefabPool& each) { each.preloadAmount = 1; });
        if (name == std::string("used")) pool->Spawn(prefab);
        world.Frame(1);
    }
    PoolManager::SearchOldPrefabPoolAndClear(1);
    EXPECT_FALSE(pool->GetPrefabPool("old"));
    EXPECT_TRUE(pool->GetPrefabPool("young"));

    pool->GetPrefabPool("young")->culling.cullSelfWhenEmpty = false;
    PoolManager::ForceClearDespawned(true, {"[Pool]Other"});
    EXPECT_TRUE(pool->GetPrefabPool("young"));
    PoolManager::ForceClearDespawned(true, {"[Pool]Test"});
    EXPECT_FALSE(pool->GetPrefabPool("young"));
    EXPECT_TRUE(pool->GetPrefabPool("used")) << "a template in use must be kept";
}

TEST_F(SpawnPoolTest, PoolsAreCreatedFoundAndDestroyedByName) {
    int created = 0;
    PoolManager::AddOnCreatedDelegate("[Pool]X", [&](SpawnPool&) { ++created; });
    SpawnPool& x = PoolManager::Create("[Pool]X");
    PoolManager::Create("[Pool]X");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("'[Pool]X' already exists")));
    EXPECT_EQ(&PoolManager::GetSpawnPool("[Pool]X"), &x);
    EXPECT_EQ(created, 1);
    EXPECT_THROW(PoolManager::GetSpawnPool("[Pool]Y"), KeyNotFound);
    EXPECT_FALSE(PoolManager::Destroy("[Pool]Y"));
    world.TakeComplaints();

    Add(*spark);
    PooledAssetPtr outside = Wrap(*pool->Spawn(*spark, {}, {}, &SceneObject::Create("hand").transform()));
    EXPECT_TRUE(PoolManager::Destroy("[Pool]Test"));
    world.Frames(2);
    EXPECT_FALSE(PoolManager::FindSpawnPool("[Pool]Test"));
    EXPECT_EQ(SceneObject::Find("hand/spark(Clone)"), nullptr)
        << "copies must be destroyed with their pool, even elsewhere in the scene";
    world.TakeComplaints();
}

TEST_F(SpawnPoolTest, RemovingATemplateSettingRestoresThePreviousOne) {
    SceneObject::Create("<Lua>", &pool->transform()).AddComponent<RuntimePrefabPoolOptionBehaviour>([](auto& option) {
        option.m_RuntimePrefabPoolConfig.cullAbove = 9;
    });
    world.Frame(0.1f);
    PrefabPool& sparks = Add(*spark);
    pool->SetupPrefabPool("spark", "<Lua>");
    EXPECT_EQ(sparks.culling.cullAbove, 9);
    pool->runtimePrefabPoolConfig["<Creature>"].cullAbove = 5;
    pool->SetupPrefabPool("spark", "<Creature>");
    EXPECT_EQ(sparks.culling.cullAbove, 5);
    pool->SetupPrefabPool("spark", "<Creature>", false);
    EXPECT_EQ(sparks.culling.cullAbove, 9) << "removing one setting must restore the other";
    pool->Despawn(*pool->Spawn(*spark));
    pool->ClearRuntimePrefabPoolConfigOfPrefab();
    EXPECT_EQ(sparks.culling.cullAbove, 0);
    world.Frames(100, 1);
    EXPECT_THAT(pool->PrefabPools(), IsEmpty()) << "the copy that the setting has kept must be destroyed now";
}

}  // namespace
}  // namespace client
