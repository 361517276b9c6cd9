#include "client/common/JobThread.h"

#include "client/common/DisposableObject.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

TEST(JobThread, JobFinishesEvenIfItThrows) {
    TestWorld world;
    auto wait = [](JobThreadRequest& request) { return WaitUntil([&] { return request.IsDone.load(); }); };
    const auto here = std::this_thread::get_id();
    std::thread::id there = here;
    EXPECT_TRUE(wait(*JobThread::DOJob([&](JobThreadRequest&) { there = std::this_thread::get_id(); })));
    EXPECT_TRUE(there != here);
    EXPECT_TRUE(wait(*JobThread::DOJob([](JobThreadRequest&) { throw std::runtime_error("broken"); })));
    world.Frame(0.1f);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("broken")));
}

TEST(DisposableObject, DisposeRunsOnce) {
    struct Counted : DisposableObject {
        int ended = 0;
        void DODispose() override { ++ended; }
    } counted;
    counted.Dispose();
    counted.Dispose();
    EXPECT_EQ(counted.ended, 1);
}

}  // namespace client
