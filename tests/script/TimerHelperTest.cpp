#include "client/script/TimerHelper.h"

#include "ScriptWorld.h"

namespace client {
namespace {

struct TimerHelperTest : testing::Test {
    ScriptWorld client;
    TimerHelperTest() {
        client.Start();
        client.Run("T = Lua.TimerHelper log = '' function Note(id, now, left) log = log .. left .. ' ' end");
    }
    std::string log() { return client.Eval("log"); }
};

TEST_F(TimerHelperTest, TimersRunAsOftenAsRequested) {
    client.Run("id = T.StartTimer(1, 1, 3, true, Note)");
    client.world.Frames(2, 0.4f);
    EXPECT_EQ(log(), "");
    client.world.Frames(10, 0.4f);
    EXPECT_EQ(log(), "3 2 1 ");
    EXPECT_TRUE(client.Eval<bool>("T.IsDead(id)"));
    // With an interval of 0, the timer fires in every frame.
    client.Run("log = '' forever = T.StartTimer(2, 0, 0, true, Note)");
    client.world.Frames(2);
    EXPECT_EQ(log(), "2147483647 2147483646 ");
}

TEST_F(TimerHelperTest, MissedPeriodsAreSkippedOrCaughtUp) {
    client.Run(
        "T.StartTimer(1, 1, 0, true, function(id, now) skip = (skip or '') .. math.floor(now - start + 0.6) .. ' ' end)"
        "T.StartTimer(1, 1, 4, false, function(id, now, left) make = (make or '') .. left .. ' ' end)");
    ScriptState::current().Set("start", Time::time());
    client.world.Frame(3.5f);
    client.world.Frames(3, 0.25f);
    // The timer fires once at 3.5 seconds, although three periods have passed, and then on time at 4.
    EXPECT_EQ(client.Eval("skip"), "4 4 ");
    EXPECT_EQ(client.Eval("make"), "4 3 2 1 ");
}

TEST_F(TimerHelperTest, TimersMayBeStoppedStartedAndPausedInsideCallbacks) {
    client.Run(R"(
        local mine
        mine = T.StartTimer(1, 0, 0, true, function() log = log .. "a " T.StopTimer(mine) T.StartTimer(1, 0, 1, true, Note) end)
        paused = T.StartTimer(1, 0, 0, true, Note)
        T.PauseTimer(paused, true))");
    client.world.Frame(0.02f);
    EXPECT_EQ(log(), "a ");
    client.world.Frame(0.02f);
    EXPECT_EQ(log(), "a 1 ");
    EXPECT_TRUE(client.Eval<bool>("T.IsPause(paused) and not T.IsDead(paused)"));
    EXPECT_EQ(client.Eval<int>("#T.GetRunningID()"), 1);
    client.Run("T.StopAllTimer() T.StartTimer(1, 0, 1, true, Note)");
    client.world.Frame(0.02f);
    EXPECT_EQ(log(), "a 1 1 ");
    EXPECT_EQ(client.Eval<int>("#T.GetRunningID()"), 0);
    EXPECT_FALSE(client.Eval<bool>("T.IsPause(paused)"))
        << "a stopped timer must release its function, although paused";
}

TEST_F(TimerHelperTest, FailingCallbackEndsOnlyItsOwnTimer) {
    client.Run(
        "bad = T.StartTimer(1, 0, 0, true, function() error('bad timer') end) T.StartTimer(1, 0, 0, true, Note)");
    client.world.Frames(3);
    EXPECT_EQ(client.world.TakeComplaints().size(), 1u);
    EXPECT_EQ(log(), "2147483647 2147483646 ");
    EXPECT_TRUE(client.Eval<bool>("T.IsDead(bad)"));
    EXPECT_THAT(client.Eval("select(2, pcall(T.StartTimer, 1, 1, 1, true, Nte))"),
                testing::HasSubstr("a timer needs a function"));
    EXPECT_EQ(client.Eval<int>("T.StartTimer(7, 1, 1, true, Note)"), 0);
    EXPECT_EQ(client.world.TakeComplaints().size(), 1u);
}

}  // namespace
}  // namespace client
