#include "engine/core/MainThread.h"

#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

// Each frame without a length only does one piece of such work.
TEST(MainThreadTest, SpreadWorkRunsInTheOrderOfThoseWhoWaitForIt) {
    TestWorld world;
    world.Frame(0);  // the next frame uses a part of this one's length, which an earlier test may have set
    std::string done;
    const auto work = [&](const char* name) { return [&done, name] { done += name; }; };
    const auto spread = [&](const char* name) { return [=] { MainThread::Spread(work(name)); }; };
    spread("map ")();
    MainThread::Await(2, spread("house "), work("house is there, "));
    MainThread::Await(1, spread("window "), work("window is there, "));
    MainThread::Await(1, [] {}, work("nothing to wait for, "));
    spread("map")();
    world.Frame(0);
    EXPECT_EQ(done, "nothing to wait for, window ");
    world.Frames(5, 0);
    EXPECT_EQ(done, "nothing to wait for, window window is there, house house is there, map map");
}

}  // namespace
}  // namespace engine
