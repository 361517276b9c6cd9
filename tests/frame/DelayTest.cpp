#include "client/frame/FrameTypes.h"
#include "client/frame/MemoryManagerBriskBehaviour.h"
#include "client/frame/time/BriskWithCallback.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct Item : RefObject {
    int deleted = 0;
    std::function<void()> onDelete;
    void DeleteSelf() override {
        ++deleted;
        if (onDelete) onDelete();
    }
};

}  // namespace

TEST(MemoryManager, DelayedReleaseUsesUnscaledTimeAndCanBeForced) {
    Item early, late, chained;
    TestWorld world;
    for (Item* item : {&early, &late, &chained}) item->Retain();
    early.AutoRelease(0.1f);
    late.AutoRelease(10);
    Time::SetScale(0);
    world.Frame(0.09f);
    EXPECT_EQ(early.deleted, 0);
    world.Frame(0.02f);
    Time::SetScale(1);
    EXPECT_EQ(early.deleted, 1);

    late.onDelete = [&] { chained.AutoRelease(0.1f); };
    MemoryManagerBriskBehaviour::Instance().ReleaseAssetBundleReference();
    EXPECT_EQ(late.deleted, 1);
    EXPECT_EQ(chained.deleted, 0);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("should not call auterelease when clearing the pool"));
    world.Frame(0.2f);
    EXPECT_EQ(chained.deleted, 1) << "a release requested during the clean-up must not be lost";
}

TEST(BriskWithCallback, DelayedCallbackRunsTheGivenNumberOfTimes) {
    TestWorld world;
    RegisterFrameTypes();
    std::vector<int> heard;
    auto& delay = SceneObject::Create("delay").AddComponent<BriskWithCallback>();
    auto hear = [&](const Variant::List& args) { heard.push_back(args[0].As<int>()); };
    delay.StartDelayCallback(0.1f, hear, 3, {1});
    world.Frames(20, 0.05f);
    EXPECT_THAT(heard, ElementsAre(1, 1, 1));
    EXPECT_FALSE(delay.HasDelayCallback());
    delay.StartDelayCallback(0.1f, hear, 0, {2});
    world.Frame(0.05f);
    delay.StopDelayCallback();
    world.Frames(5, 0.05f);
    delay.StartDelayCallback(9, hear, 5, {3});
    delay.CallDelayCallback();
    world.Frames(5, 9);
    EXPECT_THAT(heard, ElementsAre(1, 1, 1, 3));
}

}  // namespace client
