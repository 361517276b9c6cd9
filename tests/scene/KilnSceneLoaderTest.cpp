#include "client/scene/loading/KilnSceneLoader.h"

#include "client/frame/MsgDispatcher.h"
#include "client/scene/SceneTypes.h"
#include "engine/content/SceneFile.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct KilnSceneLoaderTest : testing::Test {
    BundleWorld world;
    KilnSceneLoader* loader;
    std::vector<std::string> events;

    void SetUp() override {
        RegisterSceneTypes();
        world.Add("one.ab", {{"one", "scene", "{}"}});
        world.Add("two.ab", {{"two", "scene", "{}"}});
        world.StartBundles();
        loader = &ManagerRoot::GetOrCreate().AddComponent<KilnSceneLoader>();
        for (int type = int(GlobalEventType::EVT_ACTIVE_SCENE_CHANGE);
             type <= int(GlobalEventType::EVT_ACTIVE_SCENE_UNLOADED_DONE); ++type)
            Listen(type);
        Listen(int(GlobalEventType::EVT_ACTIVE_SCENE_UNLOADED_ERROR));
    }
    void TearDown() override {
        DestroyImmediate(*loader);
        world.Frames(10, 0.11f);
        MsgDispatcher::Instance().OnDestroy();
    }
    void Listen(int type) {
        MsgDispatcher::Instance().AddEvent(type, [this, type](const MsgDispatcher::Parms& parms) {
            std::string text = std::to_string(type);
            for (const Variant& each : parms) text += " " + each.ToText();
            events.push_back(text);
        });
    }
    std::vector<std::string> Load(const std::string& bundle, const std::string& scene, size_t count) {
        events.clear();
        loader->LoadScene(bundle, scene, true, LoadMode::Added, "me");
        return Wait(count);
    }
    std::vector<std::string> Wait(size_t count) {
        EXPECT_TRUE(world.RunUntil([&] {
            MsgDispatcher::Instance().CheckDelay();
            return events.size() >= count;
        }));
        return events;
    }
};

TEST_F(KilnSceneLoaderTest, EachLoadingStepRaisesAnEvent) {
    std::string before = Scenes::active().name();
    EXPECT_EQ(loader->loadProgress(), 1);
    EXPECT_THAT(Load("one.ab", "one", 3), ElementsAre("30 one 1", "29 " + before + " one", "31 one 1 me"));
    EXPECT_EQ(Scenes::active().name(), "one");
    EXPECT_THAT(Load("one.ab", "one", 2), ElementsAre("30 one 1", "31 one 1 me"));
    Load("two.ab", "two", 3);
    events.clear();
    loader->UnLoadScene("two");
    Wait(3);
    EXPECT_EQ(events.back(), "33 two");
    EXPECT_FALSE(Scenes::Find("two"));
    EXPECT_THAT(Load("nowhere.ab", "x", 1)[0], testing::StartsWith("89 x 1 me "));
    EXPECT_THAT(Load("two.ab", "three", 1)[0], testing::StartsWith("89 three 1 me ")) << "a bundle without that scene";
    EXPECT_EQ(loader->loadProgress(), 1);
    world.TakeComplaints();
}

TEST_F(KilnSceneLoaderTest, TwoParallelLoadsBothFinish) {
    loader->LoadScene("one.ab", "one", true, LoadMode::Added, "first");
    loader->LoadScene("two.ab", "two", false, LoadMode::Added, "second");
    ASSERT_TRUE(world.RunUntil([&] {
        MsgDispatcher::Instance().CheckDelay();
        return testing::Matches(testing::IsSupersetOf({"31 one 1 first", "31 two 1 second"}))(events);
    }));
    EXPECT_EQ(loader->loadProgress(), 1);
}

TEST_F(KilnSceneLoaderTest, SceneOfAStoppedLoadDoesNotBecomeActive) {
    const std::string before = Scenes::active().name();
    const SequenceHandle load =
        loader->StartSequence(loader->LoadSceneFromAssetBundle("one.ab", "one", true, LoadMode::Added, ""));
    ASSERT_TRUE(world.RunUntil([&] { return loader->loadProgress() < 1; }));
    load.Stop();
    ASSERT_TRUE(world.RunUntil([] { return Scenes::Find("one") != nullptr; }));
    world.Frames(2);
    EXPECT_EQ(Scenes::active().name(), before);
}

TEST_F(KilnSceneLoaderTest, LastLoadOrUnloadRequestWins) {
    Load("one.ab", "one", 3);
    events.clear();
    loader->UnLoadScene("one");
    loader->LoadScene("one.ab", "one", true, LoadMode::Added, "again");
    ASSERT_TRUE(world.RunUntil([&] {
        MsgDispatcher::Instance().CheckDelay();
        return testing::Matches(testing::Contains("31 one 1 again"))(events);
    }));
    world.Frames(3);
    EXPECT_TRUE(Scenes::Find("one"));
    loader->LoadScene("two.ab", "two", false, LoadMode::Added, "");
    loader->UnLoadScene("two");
    world.Frames(30, 0.05f);
    EXPECT_FALSE(Scenes::Find("two"));
}

}  // namespace
}  // namespace client
