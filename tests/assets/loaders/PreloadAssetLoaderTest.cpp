/*
 * Checks what is loaded ahead of its use: models put into a spawn pool from a list of ids, and
 * action and behaviour data loaded by sequences at start-up. The code under test takes its
 * configuration and delivers its results through static functions that the tests replace, so each
 * replacement must be undone before the locals it captures are gone.
 */
#include "client/assets/loaders/PreloadAssetLoader.h"

#include "client/assets/loaders/ActionDataSourceLoader.h"
#include "client/assets/pools/PoolManager.h"
#include "client/tables/ModelTables.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct PreloadAssetLoaderTest : testing::Test {
    BundleWorld world;
    void SetUp() override {
        AddBehaviourKinds();
        world.Add("wolf.ab", {{"wolf", "template", "{}"}});
        world.Add("fur.ab", {{"fur", "template", "{}"}});
        world.Add("actions.ab", {{"jump", "text", "1"}, {"run", "text", "2"}});
        world.Add("behavior.ab", {{"hunt", "behaviour", "{}"}, {"broken", "behaviour", "?"}});
        world.StartBundles();
    }
};

TEST_F(PreloadAssetLoaderTest, NewPreloadListReleasesModelsItDoesNotContain) {
    SpawnPool& pool = PoolManager::Create(PreDefinedSpawnPools::Attachments);
    charModelInfo body;
    body.AssetbundleName = "wolf.ab";
    body.SkinAB = "fur.ab";
    // The old function is kept in before and restored at the end, because the new one refers to
    // the local body.
    auto before = std::exchange(BodyConfigs::GetBodyConfig,
                                [&](int id) -> const IAttachment* { return id == 10 ? &body : nullptr; });
    auto& loader = PreloadModelAssetLoader::Instance();
    loader.PreloadModelAssetList({10, 11});
    // Id 10 fills two pools, one for the body's bundle and one for its skin. Id 11 has no
    // configuration and adds none.
    ASSERT_TRUE(world.RunUntil([&] { return pool.PrefabPools().size() == 2; }));
    EXPECT_EQ(pool.GetPrefabPool("fur.ab")->despawned().size(), 1u);
    loader.PreloadModelAssetList({11});
    // Checked without running a frame: the pools must be gone when the call with the new list
    // returns.
    EXPECT_THAT(pool.PrefabPools(), IsEmpty());

    loader.PreloadModelAssetList({10});
    ASSERT_TRUE(world.RunUntil([&] { return pool.PrefabPools().size() == 2; }));
    loader.PreloadModelAssetList({10});
    world.Frames(5);
    EXPECT_EQ(pool.GetPrefabPool("fur.ab")->totalCount(), 1) << "the model must be kept instead of being created again";

    EXPECT_EQ(AssetPreloadController::AddPreloadGroup({10, 12}, {1}) + 1,
              AssetPreloadController::AddPreloadGroup({}, {}));
    // Neither an unknown group nor a body without configuration, such as 12 above, may throw; both
    // are just logged.
    AssetPreloadController::Remove(77);
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre("PreloadModel No Config Defined body 12", "Not exit AssetPreloadGroup:77"));
    BodyConfigs::GetBodyConfig = before;
    PreloadModelAssetLoader::Release();
}

TEST_F(PreloadAssetLoaderTest, ActionsAndBehavioursLoadByName) {
    std::vector<std::string> actions;
    ActionDataSourceLoader::createActionDataSources = [&](const std::vector<TextAsset*>& all) {
        for (TextAsset* each : all) actions.push_back(each->name());
    };
    EXPECT_FALSE(ExternalBehaviorTreeManager::GetExternalBehaviorTree("hunt"));
    // Both sequences are started before either is waited for, so they have to get along side by
    // side.
    SequenceHandle loads[] = {RunSequence(ActionDataSourceLoader::Load()),
                              RunSequence(ExternalBehaviorTreeManager::Load())};
    ASSERT_TRUE(world.RunUntil([&] { return loads[0].isDone() && loads[1].isDone(); }));
    EXPECT_THAT(actions, ElementsAre("jump", "run"));
    world.Frames(30, 0.11f);
    Strong<ExternalBehaviour> hunt = ExternalBehaviorTreeManager::GetExternalBehaviorTree("hunt");
    ASSERT_TRUE(hunt) << "the bundle must be held as long as its behaviours";
    EXPECT_TRUE(hunt->initialised());
    // Load has finished in spite of the unreadable entry. Its error appears when that entry is
    // asked for, whereas an unknown name gives null.
    EXPECT_THROW(ExternalBehaviorTreeManager::GetExternalBehaviorTree("broken"), FormatError);
    EXPECT_FALSE(ExternalBehaviorTreeManager::GetExternalBehaviorTree("fly"));
    ExternalBehaviorTreeManager::Clear();
    ActionDataSourceLoader::createActionDataSources = nullptr;

    ExternalBehaviorTreeManager::Write({"a", "bc"}, world.folder / "trees");
    // The file starts with the number of names in four bytes, lowest first. Each name follows with
    // its length in front: 1 and "a", then 2 and "bc".
    EXPECT_EQ(ReadFile(world.folder / "trees"), (Bytes{2, 0, 0, 0, 1, 'a', 2, 'b', 'c'}));
    EXPECT_THAT(ExternalBehaviorTreeManager::Read(world.folder / "trees"), ElementsAre("a", "bc"));
}

TEST_F(PreloadAssetLoaderTest, StartUpContinuesWithoutTheActionsBundle) {
    // Spoiled after StartBundles, so the bundle is still listed but fails to load. The sequence
    // must finish all the same.
    WriteAtomically(world.folder / "shipped/actions.ab", std::string_view("x"));
    SequenceHandle load = RunSequence(ActionDataSourceLoader::Load());
    EXPECT_TRUE(world.RunUntil([&] { return load.isDone(); }));
    EXPECT_THAT(world.TakeComplaints(),
                testing::Contains("bundle actions.ab can't be loaded; start-up continues without it"));
}

}  // namespace
}  // namespace client
