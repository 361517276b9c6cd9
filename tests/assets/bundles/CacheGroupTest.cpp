/*
 * Checks when cache groups take and drop references to bundles. The tests report loads to a group
 * through OnAssetLoad and OnAssetRefLoaded, then ask fake bundles whether their reference count is
 * above zero. A plain group holds the bundles whose names are registered; a smart group chooses by
 * the number of loads.
 */
#include "client/assets/bundles/AssetRefCacheGroup.h"
#include "engine/content/TextAsset.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::HasSubstr;

// DeleteSelf does nothing because the tests own these objects and still examine them after the
// last reference is gone.
struct FakeBundle : IAssetRef {
    std::string label;
    explicit FakeBundle(std::string label) : label(std::move(label)) {}
    const std::string& name() const override { return label; }
    void DeleteSelf() override {}
    bool isHeld() const { return ReferencedCount() > 0; }
};

TEST(AssetRefCacheGroup, RegisteredBundlesAreKeptWithTheirAssets) {
    TestWorld world;
    FakeBundle sword("sword.ab"), other("other.ab");
    AssetRefCacheGroupManager manager;
    AudioClipCacheGroup& group = manager.CreateAudioClipCacheGroup("Sounds", false);
    EXPECT_THROW(manager.CreateAudioClipCacheGroup("Sounds", true), DuplicateKey);
    Strong<TextAsset> hit = MakeAsset<TextAsset>(Bytes());
    group.Register("sword.ab");
    group.OnAssetLoad("other.ab", "hit", hit.get(), &other);
    group.OnAssetRefLoaded("sword.ab", &sword);
    EXPECT_FALSE(other.isHeld());
    // The bundle is known by now, but its asset hasn't been reported, so the lookup returns one
    // without the other.
    EXPECT_FALSE(group.GetFromCache<TextAsset>("sword.ab", "hit").asset);
    EXPECT_EQ(group.GetFromCache<TextAsset>("sword.ab", "hit").assetRef, &sword);
    group.OnAssetLoad("sword.ab", "hit", hit.get(), &sword);
    EXPECT_EQ(group.GetFromCache<TextAsset>("sword.ab", "hit").asset, hit.get());
    EXPECT_THAT(manager.Report(), HasSubstr("Sounds\n\tsword.ab\n\t\thit\n\tSmartAudioClipCacheGroup:\n"));
    // Clear releases the bundle but keeps its registration, so the next load takes a reference
    // again. UnRegister ends both.
    group.Clear();
    EXPECT_FALSE(sword.isHeld());
    group.OnAssetRefLoaded("sword.ab", &sword);
    EXPECT_TRUE(sword.isHeld()) << "a bundle that is still registered must be held";
    group.UnRegister("sword.ab");
    EXPECT_FALSE(sword.isHeld());
}

TEST(AssetRefCacheGroup, SmartGroupsKeepTheMostOftenLoadedBundles) {
    TestWorld world;
    SmartAssetRefCacheGroup group;
    group.maxCacheCount = 2;
    std::deque<FakeBundle> bundles;
    // A deque builds the fakes in place and doesn't move them when it grows, so the pointers in
    // the group stay valid.
    for (const char* name : {"a", "b", "c"}) bundles.emplace_back(name);
    auto load = [&](int which, int times) {
        for (int i = 0; i < times; ++i) {
            world.Frame(1.1f);
            group.OnAssetRefLoaded(bundles[size_t(which)].label, &bundles[size_t(which)]);
        }
    };
    // Three loads are too few to be held, five are enough. With "a" at 5 and "b" at 6 the group is
    // full. "c" doesn't displace "a" with 5 loads, a tie, but does with its sixth.
    load(0, 3);
    EXPECT_FALSE(bundles[0].isHeld());
    load(0, 2);
    EXPECT_TRUE(bundles[0].isHeld());
    load(1, 6);
    EXPECT_TRUE(bundles[1].isHeld());
    load(2, 5);
    EXPECT_FALSE(bundles[2].isHeld());
    load(2, 1);
    EXPECT_TRUE(bundles[2].isHeld());
    EXPECT_TRUE(bundles[1].isHeld());
    EXPECT_FALSE(bundles[0].isHeld()) << "the least often loaded bundle must be released";
    group.Clear();
    for (FakeBundle& bundle : bundles) EXPECT_FALSE(bundle.isHeld());
}

}  // namespace
}  // namespace client
