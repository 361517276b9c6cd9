/*
 * Runs asset release through simulated frames and checks which assets, pools and reference counts
 * survive. Each test gets a fresh AssetWorld, adds the component under test to a new scene object,
 * then steps frames so that deferred work can happen before the expectations. Garbage is observed
 * through weak references, which turn false once the asset is gone. Some state, such as the
 * current effect assets, is static and outlives a single world, so a test that replaces it must
 * put it back.
 */
#include "client/assets/IEffectAssets.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/bundles/AssetBundleNameReferenceManager.h"
#include "client/assets/bundles/ReleaseAssetController.h"
#include "client/assets/bundles/TimebasedAssetUsageManager.h"
#include "client/assets/pools/PoolManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/device/PhoneNativeHelper.h"
#include "engine/content/Assets.h"
#include "engine/content/TextAsset.h"
#include "engine/input/Input.h"
#include "tests/assets/AssetWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct ReleaseTest : testing::Test {
    AssetWorld world;
    // Creates an asset without references; it exists until unused assets are unloaded.
    Ref<Asset> Litter() {
        // The strong reference ends with this function, so the returned Ref observes the asset
        // without keeping it alive.
        Strong<Asset> asset = MakeAsset<TextAsset>(Bytes());
        Assets::Keep(asset);
        return asset.get();
    }
};

TEST_F(ReleaseTest, UnusedAssetsAreUnloadedWhenIdleOrAfterClosingWindows) {
    Input::Install(world);
    ReleaseManagerFace& face = SceneObject::Create("Release").AddComponent<ReleaseManagerFace>();
    face.isOnReleaseByTime = false;
    face.releaseActionIntervalTime = 30;
    world.Frame(1);
    Ref<Asset> litter = Litter();
    // Together with the frame above this makes 1 + 59 = 60 seconds, the edge of the idle minute,
    // so the asset must still exist. The four frames after it leave room for the unload to start
    // and finish.
    world.Frames(59, 1);
    EXPECT_TRUE(litter);
    world.Frames(4, 1);
    EXPECT_FALSE(litter) << "must be unloaded after a minute without input";

    litter = Litter();
    MsgDispatcher::SendMessage(GlobalEventType::EVT_UI_WINDOW_DESTROY);
    world.Frames(3, 1);
    EXPECT_TRUE(litter) << "the last unload was too recent";
    // Seventy seconds exceed both the 30 second interval and the idle minute. Survival therefore
    // shows that input holds off the idle unload, and the next window message is no longer too
    // soon after the last one.
    for (int i = 0; i < 70; ++i) {
        Input::Take({.kind = i % 2 ? InputEvent::KeyUp : InputEvent::KeyDown, .id = int(KeyCode::A)});
        world.Frame(1);
    }
    EXPECT_TRUE(litter) << "must not be unloaded while the player is active";
    MsgDispatcher::SendMessage(GlobalEventType::EVT_UI_WINDOW_DESTROY);
    world.Frames(3, 1);
    EXPECT_FALSE(litter);
}

TEST_F(ReleaseTest, SimultaneousUnloadRequestsShareOneUnload) {
    SceneObject::Create("Release").AddComponent<ReleaseAssetController>();
    ReleaseAssetRequest first = ReleaseAssetController::UnloadUnusedAssets();
    ReleaseAssetRequest second = ReleaseAssetController::UnloadUnusedAssets();
    // No frame has run since the requests, so both must still be pending. The same three frames
    // then have to complete both.
    EXPECT_FALSE(first.isDone() || second.isDone());
    world.Frames(3);
    EXPECT_TRUE(first.isDone() && second.isDone());
}

TEST_F(ReleaseTest, UnloadRequestDuringAReleaseStillUnloadsNewGarbage) {
    auto& controller = SceneObject::Create("Release").AddComponent<ReleaseAssetController>();
    controller.releaseIntervalTime = 0;
    world.Frame(1);
    controller.DoReleaseAsset();
    world.Frame(1);  // The running unload has checked all assets by now, so it misses the one that is created next.
    const Ref<Asset> litter = Litter();
    // Merely joining the running unload would complete this request with the litter still loaded,
    // so another pass has to follow.
    const ReleaseAssetRequest request = ReleaseAssetController::UnloadUnusedAssets();
    EXPECT_FALSE(request.isDone());
    world.Frames(3, 1);
    EXPECT_TRUE(request.isDone());
    EXPECT_FALSE(litter);

    ReleaseAssetController::UnloadUnusedAssets();
    controller.sceneObject().SetActive(false);
    EXPECT_TRUE(request.isDone()) << "a deactivated controller must not keep callers waiting";
    const Ref<Asset> more = Litter();
    // No frame runs before the check: with its controller inactive, the request has to unload
    // within the call itself.
    ReleaseAssetController::UnloadUnusedAssets();
    EXPECT_FALSE(more);
}

TEST_F(ReleaseTest, LowMemoryClearsAllPools) {
    SpawnPool& pool = PoolManager::Create("[Pool]Test");
    // The pool is named before the move, because the unique_ptr is null afterwards.
    auto lamps = std::make_unique<PrefabPool>(SceneObject::Create("lamp").transform());
    lamps->prefabPoolName = "lamp";
    pool.CreatePrefabPool(std::move(lamps));
    Transform& sign = SceneObject::Create("sign").transform();
    auto signs = std::make_unique<PrefabPool>(sign);
    signs->prefabPoolName = "sign";
    signs->staysWhenEmpty = true;
    pool.CreatePrefabPool(std::move(signs));
    EXPECT_EQ(pool.PrefabPools().size(), 2u);
    AssetClearController::ClearAssetImmediate(1, true, {});
    EXPECT_EQ(pool.PrefabPools().size(), 2u) << "unused copies may stay without pressure";
    AssetClearController::ClearAssetImmediate(-1, true, {});
    // Three frames of 40 seconds give delayed cleanup 120 seconds. Only the sign pool remains, as
    // it is marked to stay when empty, so index 0 below refers to it.
    world.Frames(3, 40);
    ASSERT_EQ(pool.PrefabPools().size(), 1u);
    EXPECT_EQ(pool.PrefabPools()[0]->totalCount(), 0) << "unused copies must be destroyed";
    EXPECT_TRUE(pool.Spawn(sign)) << "the template must stay, since nothing would load it again";
    LowMemoryChecker& checker = SceneObject::Create("Memory").AddComponent<LowMemoryChecker>();
    EXPECT_EQ(checker.CheckSystemMemory(), 60) << "60 stands for an unknown amount of free memory";
}

TEST_F(ReleaseTest, AssetsAreRetainedUntilTheirLastUseEnds) {
    struct Effects : IEffectAssets {
        std::vector<std::string> calls;
        void RegisterAssetCache(int id, const std::string& option, const std::string&) override {
            calls.push_back(fmt::format("+{} {}", id, option));
        }
        void UnRegisterAssetCache(int id, const std::string& option, const std::string&) override {
            calls.push_back(fmt::format("-{} {}", id, option));
        }
    };
    auto effects = std::make_shared<Effects>();
    auto before = std::exchange(IEffectAssets::current, effects);
    auto isKept = [] { return AssetBundleNameReferenceManager::Instance().IsRetained("wolf.ab"); };

    auto& usages = SceneObject::Create("Usages").AddComponent<TimebasedAssetUsageManager>();
    AssetUsagePtr wolf = usages.UseAssetBundleRef("wolf.ab");
    // Dropping the returned pointer does not end the use. The count goes to 2 here and back to 1
    // with the release by name, which is the useCount=1 expected in the log.
    usages.UseAssetBundleRef("wolf.ab");
    AssetUsagePtr spark = usages.UseEffect(5, "<Lua>");
    usages.UnuseAssetBundleRef("wolf.ab");
    // This bundle was never used, and releasing it must leave the other counts alone.
    usages.UnuseAssetBundleRef("bear.ab");
    world.Frames(2, 0.5f);
    EXPECT_TRUE(isKept());
    EXPECT_THAT(usages.LogUsage(), HasSubstr("\tname=wolf.ab useCount=1 time=-"));
    wolf->Unuse();
    spark->Unuse();
    world.Frames(2, 0.5f);
    EXPECT_FALSE(isKept());
    EXPECT_THAT(effects->calls, ElementsAre("+5 <Lua>", "-5 <Lua>"));
    usages.UseAssetBundleRef("wolf.ab");
    // Drops the reference at once, although the use above was never ended and no frame has passed.
    usages.ReleaseAssetBundleReference();
    EXPECT_FALSE(isKept());
    IEffectAssets::current = before;
}

TEST_F(ReleaseTest, UsingAnAssetOfAMissingPoolThrowsButReleasingItDoesNot) {
    AssetBundleNameLOD::Instance().Initialize({"wolf.ab"});
    auto& usages = SceneObject::Create("Usages").AddComponent<TimebasedAssetUsageManager>();
    EXPECT_THROW(usages.UsePooledObject("[Pool]X", "wolf.ab", "<Lua>"), KeyNotFound);
    // Frames must still run normally after the failed use.
    world.Frames(2, 0.5f);
    SceneObject& pool = PoolManager::Create("[Pool]X").sceneObject();
    usages.UsePooledObject("[Pool]X", "wolf.ab", "<Lua>");
    DestroyImmediate(pool);
    // The pool of the recorded use is already destroyed. There is no expectation because an
    // escaping exception would fail the test.
    usages.ReleaseAssetBundleReference();
}

}  // namespace
}  // namespace client
