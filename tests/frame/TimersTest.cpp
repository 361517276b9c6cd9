#include "client/common/CommonTypes.h"
#include "client/common/RunnableActionModule.h"
#include "client/common/Scheduler.h"
#include "client/frame/FrameTypes.h"
#include "client/frame/time/FrameTimeCounter.h"
#include "client/frame/time/TimerComponent.h"
#include "client/frame/time/TimerManager.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct TimersTest : testing::Test {
    TestWorld world;
    std::vector<std::string> calls;
    TimersTest() {
        RegisterFrameTypes();
        RegisterCommonTypes();
    }
    TimerManager::Callback Note() {
        return
            [this](TimerObject& timer) { calls.push_back(fmt::format("{}:{}", timer.TimerGuid(), timer.CurTick())); };
    }
};

}  // namespace

TEST_F(TimersTest, DelayTimerFiresOnceAndCountdownReportsRemainingTime) {
    TimerManager& timers = TimerManager::Instance();
    world.Frame(0);
    int delay = timers.RegisterDelayTimer(1, Note(), false);
    timers.RegisterTimerTrigger(3, 0, Note(), true);
    world.Frames(3, 0.5f);
    EXPECT_THAT(calls, ElementsAre("1:3", "1:3", "0:1", "1:2", "1:2"));
    EXPECT_EQ(timers.GetTimerObject(delay), nullptr);
    calls.clear();
    world.Frames(9, 0.5f);
    EXPECT_THAT(calls, ElementsAre("1:1", "1:1", "1:0"));
}

TEST_F(TimersTest, TimerKeepsMissedPeriodsAndCallsOncePerUpdate) {
    TimerManager& timers = TimerManager::Instance();
    world.Frame(0);
    int count = 0;
    int guid = timers.RegisterTimerTrigger(0, 10, 0.1f, [&](TimerObject&) { ++count; }, false);
    world.Frames(3, 0.25f);
    EXPECT_EQ(count, 3);
    timers.GetTimerObject(guid)->Pause();
    world.Frames(3, 0.25f);
    EXPECT_EQ(count, 3);
    timers.GetTimerObject(guid)->Play();
    world.Frame(0.001f);
    EXPECT_EQ(count, 4) << "450 ms were still due";
    EXPECT_TRUE(timers.RemoverTimer(guid));
    EXPECT_FALSE(timers.RemoverTimer(guid));
    world.Frame(1);
    EXPECT_EQ(count, 4);
}

TEST_F(TimersTest, FailingTimerDoesNotStopOthersAndStillEnds) {
    TimerManager& timers = TimerManager::Instance();
    world.Frame(0);
    int behind = 0, rounds = 0;
    auto fail = [](auto&&...) { throw std::runtime_error("broken"); };
    timers.RegisterDelayTimer(0.1f, fail, false);
    timers.RegisterTickTimer([&](TimerObject&) { ++behind; });
    timers.RegisterTimerTrigger(
        0, 10,
        [&](TimerObject& timer) {
            ++rounds;
            timer.Over();
        },
        false);
    auto& widget = SceneObject::Create("widget").AddComponent<TimerComponent>();
    widget.StartTimer(0.1f, 1, fail);
    widget.StartTimer(0.1f, 0, [&](uint32_t, float, uint32_t) { ++behind; });
    world.Frames(3, 0.2f);
    EXPECT_EQ(behind, 6);
    EXPECT_EQ(rounds, 2) << "a timer declared over must be called once more and then removed";
    EXPECT_THAT(world.TakeComplaints(), testing::SizeIs(2));
}

TEST_F(TimersTest, TimersCountWholeMilliseconds) {
    world.Frame(0);
    int ended = 0;
    TimerManager::Instance().RegisterDelayTimer(0.16f, [&](TimerObject&) { ++ended; }, false);
    world.Frames(9, 0.0167f);
    EXPECT_EQ(ended, 0);
    world.Frame(0.0167f);
    EXPECT_EQ(ended, 1) << "must end after ten frames of 16 ms";
}

TEST_F(TimersTest, ComponentTimersCountDownAndCanStopThemselves) {
    auto& timers = SceneObject::Create("widget").AddComponent<TimerComponent>();
    world.Frame(0);
    timers.StartTimer(0.5f, 3, [&](uint32_t id, float, uint32_t left) {
        calls.push_back(fmt::format("{}/{}", id, left));
        if (left == 2) timers.StartTimer(0, 1, [&](uint32_t, float, uint32_t) { calls.push_back("new"); });
    });
    uint32_t infinite = timers.StartTimer(1, 0, [&](uint32_t, float, uint32_t) { calls.push_back("endless"); });
    world.Frames(6, 0.25f);
    EXPECT_THAT(calls, ElementsAre("1/3", "1/2", "endless", "new", "1/1"));
    timers.StopTimer(infinite);
    timers.StartTimer(0.1f, 0, [&](uint32_t, float, uint32_t) {
        calls.push_back("last");
        timers.StopAllTimers();
    });
    calls.clear();
    world.Frames(8, 0.25f);
    EXPECT_THAT(calls, ElementsAre("last"));
}

TEST_F(TimersTest, FrameRateIgnoresImpossibleFrameTimes) {
    FrameTimeCounter counter;
    for (float seconds : {0.02f, 0.04f, 0.005f}) {
        world.Frame(seconds);
        counter.Update();
    }
    EXPECT_EQ(counter.currentFPS(), 25);
    EXPECT_EQ(counter.averageFPS(), 33);
    counter.Reset();
    world.Frame(0.02f);
    counter.Update();
    EXPECT_EQ(counter.averageFPS(), 50);
    EXPECT_FLOAT_EQ(counter.averageUnscaledDeltaTime(), 0.02f);
    for (int i = 0; i < 1024; ++i) {
        world.Frame(1 / 144.0f);
        counter.Update();
    }
    EXPECT_GE(counter.averageFPS(), 119) << "a fast screen must not count as a slow device";
}

TEST_F(TimersTest, SchedulerRunsInOrderAndSleepsWhenIdle) {
    auto& scheduler = SceneObject::Create("mode").AddComponent<Scheduler>();
    world.Frame(0);
    scheduler.AddDelayCallback(0, [&] {
        calls.push_back("first");
        scheduler.AddDelayCallback(0, [&] { calls.push_back("later"); });
    });
    scheduler.AddDelayCallback(0, [&] { calls.push_back("second"); });
    world.Frame(0.1f);
    EXPECT_THAT(calls, ElementsAre("first", "second"));
    EXPECT_TRUE(scheduler.enabled());
    world.Frame(0.1f);
    EXPECT_THAT(calls, ElementsAre("first", "second", "later"));
    EXPECT_FALSE(scheduler.enabled());

    scheduler.AddDelayCallback(0, [&] { scheduler.CleanupScheduler(); });
    scheduler.AddDelayCallback(0, [&] { calls.push_back("cleared"); });
    world.Frames(3);
    EXPECT_EQ(calls.size(), 3u);
}

TEST_F(TimersTest, RunnableActionsCallTheirPhasesInOrder) {
    auto note = [this](const char* what) { return [this, what](int&) { calls.push_back(what); }; };
    RunnableActionModule<int> module(
        note("spawn"), note("start"),
        [](int& left) { return --left > 0 ? UpdateMode::Updating : UpdateMode::Finished; }, note("end"));
    module.Spawn(0.5f, 10, 2);
    module.Spawn(0, 0, 9);
    for (int i = 0; i < 5; ++i) {
        world.Frame(0.3f);
        module.Update();
        calls.push_back("|");
    }
    EXPECT_THAT(calls, ElementsAre("spawn", "spawn", "end", "|", "start", "|", "|", "end", "|", "|"));
    EXPECT_EQ(module.updatingCount(), 0);
}

}  // namespace client
