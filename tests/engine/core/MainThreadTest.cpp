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
    const auto priority = [](int number) { return std::make_shared<std::atomic<int>>(number); };
    const Priority ofHero = priority(3);
    MainThread::Await(priority(2), spread("house "), work("house is there, "));
    MainThread::Await(ofHero, spread("hero "), work("hero is there, "));
    MainThread::Await(priority(1), spread("window "), work("window is there, "));
    MainThread::Await(priority(1), [] {}, work("nothing to wait for, "));
    spread("map")();
    world.Frame(0);
    EXPECT_EQ(done, "nothing to wait for, window ");
    *ofHero = 1;
    world.Frames(7, 0);
    EXPECT_EQ(done, "nothing to wait for, window hero hero is there, window is there, house house is there, map map");
}

}  // namespace
}  // namespace engine
