/*
 * Checks how templates from bundles reach a spawn pool, how settings find their prefab pool, and
 * how loaders give bundles up again. The fixture sets up a few tiny bundles; pooled spawns report
 * through a callback that appends to arrived, and tests run frames until enough entries are there.
 * Afterwards the fixture hands back what arrived and expects that no bundle reference, bundle or
 * prefab pool remains.
 */
#include "client/assets/loaders/AssetPoolLoader.h"

#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/bundles/IPerformanceSetting.h"
#include "client/assets/loaders/AssetRefLoader.h"
#include "client/assets/pools/PoolManager.h"
#include "engine/content/Assets.h"
#include "engine/math/Random.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct AssetPoolLoaderTest : testing::Test {
    BundleWorld world;
    Ref<SpawnPool> pool;
    std::vector<PooledAssetPtr> arrived;

    void SetUp() override {
        world.Add("common.ab", {{"x", "text", "1"}});
        world.Add("wolf.ab", {{"wolf", "template", "{}"}, {"cub", "template", "{}"}}, {"common.ab"});
        world.Add("wolf-lod2.ab", {{"wolf", "template", "{}"}});
        world.Add("fox.ab", {{"fox", "template", "{}"}}, {"common.ab"});
        world.Add("broken.ab", {{"fox", "template", "{}"}});
        world.StartBundles();
        // The file is spoiled after StartBundles, so broken.ab is known by name while its single
        // byte can't be loaded as a bundle. Spawns from it must yield null.
        WriteAtomically(world.folder / "shipped/broken.ab", std::string_view("x"));
        AssetBundleNameLOD::Instance().Initialize(AssetBundleCacheManager::Instance().GetAllAssetBundlesNames());
        pool = &PoolManager::Create("[Pool]Test");
    }
    // Runs after the locals of the test body are gone, so loaders declared there have already let
    // go. The performance setting is global and must be put back, since a test replaces it.
    void TearDown() override {
        GiveBackAll();
        EXPECT_EQ(AssetBundleRef::count(), 0u);
        EXPECT_THAT(Bundle::All(), IsEmpty());
        EXPECT_THAT(pool->PrefabPools(), IsEmpty());
        AssetBundleSystemLocator::performanceSetting = std::make_shared<IPerformanceSetting>();
    }
    // Returns all objects to the pool, including those that worker threads are still loading.
    void GiveBackAll() {
        world.Frames(30, 0.11f);
        // The condition does the cleaning itself. Exchange empties arrived before the despawns, so
        // an entry is handed back once, and objects that arrive later are picked up on the next
        // pass. Clearing comes last because it acts on despawned objects.
        world.RunUntil([&] {
            for (const PooledAssetPtr& each : std::exchange(arrived, {}))
                if (each) each->Despawn();
            PoolManager::ForceClearDespawned(true, {});
            return AssetBundleRef::count() == 0 && Bundle::All().empty() && pool->PrefabPools().empty();
        });
    }
    AssetPoolLoader::Callback Keep() {
        return [this](const PooledAssetPtr& asset) { arrived.push_back(asset); };
    }
    void WaitFor(size_t count) {
        ASSERT_TRUE(world.RunUntil([&] { return arrived.size() >= count; }));
    }
};

TEST_F(AssetPoolLoaderTest, FirstSpawnLoadsTheTemplateAndKeepsItsBundle) {
    AssetPoolLoader::SpawnGameObject("[Pool]Test", "wolf.ab", "cub", Keep());
    WaitFor(1);
    ASSERT_TRUE(arrived[0]);
    EXPECT_EQ(arrived[0]->name(), "cub(Clone)");
    // The key of a prefab pool is the bundle name with the asset name appended, here "wolf.ab" and
    // "cub".
    EXPECT_TRUE(pool->GetPrefab("wolf.abcub"));
    world.Frames(20, 0.11f);
    EXPECT_TRUE(Bundle::Find("wolf.ab"));
    Assets::UnloadUnreferenced();

    struct Direct : IPerformanceSetting {
        // With 0 here the second spawn is expected to call back before SpawnGameObject returns,
        // which is why no frame runs before the count is checked.
        int poolInstantiateMaxCount() const override { return 0; }
    };
    AssetBundleSystemLocator::performanceSetting = std::make_shared<Direct>();
    AssetPoolLoader::SpawnGameObject("[Pool]Test", "wolf.ab", "cub", Keep());
    EXPECT_EQ(arrived.size(), 2u) << "must be spawned at once, since the template is loaded";
}

TEST_F(AssetPoolLoaderTest, CallbackIsCalledOncePerSpawn) {
    // An unknown pool throws and must not call back as well, or arrived would end up with five
    // entries.
    EXPECT_THROW(AssetPoolLoader::SpawnGameObject("[Pool]None", "wolf.ab", "", Keep()), KeyNotFound);
    AssetPoolLoader::SpawnGameObject("[Pool]Test", "broken.ab", "", Keep());
    AssetPoolLoader::SpawnGameObject("[Pool]Test", "wolf.ab", "missing", Keep());
    WaitFor(2);
    AssetPoolLoader::SpawnGameObject("[Pool]Test", "wolf.ab", "", Keep());
    WaitFor(3);
    PrefabPool* wolves = pool->GetPrefabPool("wolf.ab");
    wolves->limitInstances = true;
    // The wolf in arrived[2] is still out, so a limit of one is used up and the next spawn must
    // deliver null.
    wolves->limitAmount = 1;
    AssetPoolLoader::SpawnGameObject("[Pool]Test", "wolf.ab", "", Keep());
    WaitFor(4);
    EXPECT_THAT(arrived, ElementsAre(nullptr, nullptr, testing::Ne(nullptr), nullptr));
    EXPECT_THAT(world.TakeComplaints(), testing::Contains("unable to spawn wolf.ab"));
}

TEST_F(AssetPoolLoaderTest, SpawnerDeliversOnlyItsLatestRequest) {
    auto spawner = std::make_unique<GameObjectSpawner>("[Pool]Test");
    spawner->SpawnGameObject("wolf.ab", "", Keep());
    spawner->SpawnGameObject("fox.ab", "", Keep());
    WaitFor(1);
    world.Frames(10);
    ASSERT_EQ(arrived.size(), 1u);
    EXPECT_EQ(arrived[0]->name(), "fox(Clone)");
    spawner->SpawnGameObject("wolf.ab", "", Keep());
    // Destroying the spawner must withdraw its pending wolf request. The fox stays out, which
    // makes the count 1.
    spawner.reset();
    world.Frames(10);
    EXPECT_EQ(arrived.size(), 1u);
    EXPECT_EQ(pool->Count(), 1) << "the other objects must be back in the pool";
}

TEST_F(AssetPoolLoaderTest, PoolSettingsApplyToATemplateWithOrWithoutItsAssetName) {
    pool->runtimePrefabPoolConfig["<Lua>"].cullAbove = 9;
    pool->runtimePrefabPoolConfig["<Other>"].cullAbove = 5;
    AssetPoolLoader::SpawnGameObject("[Pool]Test", "wolf.ab", "", Keep());
    WaitFor(1);
    const PrefabPoolConfig& culling = pool->GetPrefabPool("wolf.ab")->culling;
    AssetPoolLoader::SetCache("[Pool]Test", "<Lua>", "wolf.ab", "wolf");
    AssetPoolLoader::SpawnGameObject("[Pool]Test", "wolf.ab", "wolf", Keep());
    WaitFor(2);
    EXPECT_EQ(culling.cullAbove, 9);
    // The setting was stored with the asset name and is now replaced without it, so both forms
    // must lead to the same entry: 9 becomes 5, then 9 again.
    AssetPoolLoader::SetCache("[Pool]Test", "<Other>", "wolf.ab");
    EXPECT_EQ(culling.cullAbove, 5) << "the latest setting must apply";
    AssetPoolLoader::SetCache("[Pool]Test", "<Lua>", "wolf.ab", "wolf");
    EXPECT_EQ(culling.cullAbove, 9);
    AssetPoolLoader::SetCache("[Pool]Test", "", "wolf.ab");
    EXPECT_EQ(culling.cullAbove, 0) << "the setting must be removed for both names";
    AssetPoolLoader::ClearAllCache();
}

TEST_F(AssetPoolLoaderTest, PoolSettingsApplyToReducedQualityVariants) {
    pool->runtimePrefabPoolConfig["<Lua>"].cullAbove = 9;
    for (const char* bundle : {"wolf.ab", "wolf-lod2.ab"}) AssetPoolLoader::Preload("[Pool]Test", bundle);
    ASSERT_TRUE(world.RunUntil([&] { return pool->PrefabPools().size() == 2; }));
    EXPECT_EQ(pool->GetPrefabPool("wolf.ab")->despawned().size(), 1u);
    auto cullAbove = [&](const char* name) { return pool->GetPrefabPool(name)->culling.cullAbove; };
    // Setting the plain name must reach the pool of wolf-lod2.ab too: 9 + 9 = 18.
    EXPECT_TRUE(AssetPoolLoader::SetCache("[Pool]Test", "<Lua>", "wolf.ab"));
    EXPECT_EQ(cullAbove("wolf.ab") + cullAbove("wolf-lod2.ab"), 18);
    AssetPoolLoader::ClearAllCache();
    EXPECT_EQ(cullAbove("wolf.ab") + cullAbove("wolf-lod2.ab"), 0);
    EXPECT_FALSE(AssetPoolLoader::SetCache("[Pool]Test", "<Lua>", "bear.ab"));
    world.TakeComplaints();
}

TEST_F(AssetPoolLoaderTest, LoadersHoldTheBundleOfTheirLatestAssetOnly) {
    AssetRefGameObjectLoader single;
    std::vector<std::string> names;
    Ref<Template> latest;
    auto note = [&](Template* loaded) {
        names.push_back(loaded ? loaded->name() : "none");
        latest = loaded;
    };
    single.LoadAsset("wolf.ab", "", note);
    // Follows at once, so the loader must drop the wolf request: no callback comes for it, and its
    // bundle has to go.
    single.LoadAsset("fox.ab", "", note);
    ASSERT_TRUE(world.RunUntil([&] { return !names.empty(); }));
    world.Frames(20, 0.11f);
    EXPECT_THAT(names, ElementsAre("fox"));
    EXPECT_TRUE(world.RunUntil([] { return !Bundle::Find("wolf.ab"); }));
    EXPECT_TRUE(Bundle::Find("fox.ab"));
    Assets::UnloadUnreferenced();
    EXPECT_TRUE(latest);
    single.LoadAsset("broken.ab", "", note);
    ASSERT_TRUE(world.RunUntil([&] { return names.size() == 2; }));
    EXPECT_FALSE(single.assetRef());
    world.TakeComplaints();

    AssetMultiGameObjectRefLoader slots;
    std::vector<int> ids;
    // Packs slot and outcome into one number: slot 2 gives 21 when its template has loaded and 20
    // when it hasn't.
    auto noteSlot = [&](int id, Template* loaded) { ids.push_back(id * 10 + bool(loaded)); };
    slots.LoadGameObject("wolf.ab", "", 1, noteSlot);
    slots.LoadGameObject("fox.ab", "", 2, noteSlot);
    slots.LoadGameObject("fox.ab", "", 3, noteSlot);
    slots.UnloadAssetRef(3);
    ASSERT_TRUE(world.RunUntil([&] { return ids.size() == 2; }));
    EXPECT_THAT(ids, testing::UnorderedElementsAre(11, 21));
    slots.OnDespawn();
}

// Loads, spawns, returns and destroys objects and changes scenes in random order. TearDown checks that nothing is left.
TEST_F(AssetPoolLoaderTest, NothingIsLeakedAfterRandomLoadsAndSpawns) {
    // The seed is fixed, but a step draws one more number when arrived isn't empty, so the
    // sequence also depends on when loads finish.
    Random random(7);
    const std::vector<std::string> bundles{"wolf.ab", "fox.ab", "wolf-lod2.ab", "broken.ab"};
    pool->prefabPoolConfig.cullDelay = 1;
    // Called before counting, so that objects it may create on first use aren't taken for a leak.
    AssetLoader::GetInstance();
    const size_t before = world.objectCount();
    {
        // A deque builds its elements in place and doesn't move them as it grows. The enclosing
        // block destroys the spawners and the loader before the final count.
        std::deque<GameObjectSpawner> owners;
        for (int i = 0; i < 4; ++i) owners.emplace_back("[Pool]Test");
        AssetRefGameObjectLoader loader;
        for (int step = 0; step < 6000; ++step) {
            const std::string& bundle = bundles[size_t(random.Range(0, 4))];
            const size_t some = arrived.empty() ? 0 : size_t(random.Range(0, int(arrived.size())));
            // The upper bound is exclusive, so 0 to 12 can come up. Cases 0 to 9 take one number
            // each and the default takes 10, 11 and 12: returning an object is three times as
            // likely as any other single action, which keeps arrived from growing without end.
            switch (random.Range(0, 13)) {
                case 0:
                    AssetPoolLoader::SpawnGameObject("[Pool]Test", bundle, "", Keep());
                    break;
                case 1:
                    owners[size_t(random.Range(0, 4))].SpawnGameObject(bundle, "", Keep());
                    break;
                case 2:
                    owners[size_t(random.Range(0, 4))].Reset();
                    break;
                case 3:
                    AssetPoolLoader::Preload("[Pool]Test", bundle);
                    break;
                case 4:
                    loader.LoadAsset(bundle, "", [](Template*) {});
                    break;
                case 5:
                    loader.Clear();
                    break;
                case 6:
                    PoolManager::ForceClearDespawned(random.Range(0, 2), {});
                    break;
                case 7:
                    PoolManager::SearchOldPrefabPoolAndClear(1);
                    break;
                case 8:
                    Assets::UnloadUnreferenced();
                    break;
                case 9:
                    if (!arrived.empty() && arrived[some] && arrived[some]->isSpawned())
                        Destroy(arrived[some]->gameObject());
                    break;
                default:
                    if (arrived.empty()) break;
                    if (arrived[some]) arrived[some]->Despawn();
                    arrived.erase(arrived.begin() + std::ptrdiff_t(some));
            }
            // A frame runs on every third step, 2000 in total, so several requests can pile up
            // between two frames.
            if (step % 3 == 0) world.Frame(0.05f);
        }
    }
    GiveBackAll();
    EXPECT_EQ(world.objectCount(), before);
    // broken.ab is requested on purpose, so complaints that name it are expected and others count
    // as failures.
    for (const std::string& complaint : world.TakeComplaints())
        EXPECT_TRUE(complaint.find("broken.ab") != std::string::npos) << complaint;
}

TEST_F(AssetPoolLoaderTest, MainTemplateUsesOnePoolWithOrWithoutItsAssetName) {
    // The three requests follow each other without a wait, so both forms of the name must share
    // one pool even while the template is loading.
    for (const char* asset : {"", "wolf", ""}) AssetPoolLoader::SpawnGameObject("[Pool]Test", "wolf.ab", asset, Keep());
    WaitFor(3);
    EXPECT_THAT(arrived, testing::Each(testing::Ne(nullptr)));
    EXPECT_EQ(pool->PrefabPools().size(), 1u);
}

}  // namespace
}  // namespace client
