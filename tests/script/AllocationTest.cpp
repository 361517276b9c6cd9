#if !__has_feature(thread_sanitizer)
#include "client/frame/Looper.h"
#include "tests/CountAllocations.h"
#include "tests/script/ScriptWorld.h"

namespace client {

// With waiting timers, listeners and update beats, but no work for scripts, neither the client nor the scripts allocate
// memory.
TEST(Allocations, FramesWithoutScriptWorkAllocateNothing) {
    ScriptWorld client;
    ManagerRoot::GetOrCreate();
    Looper::Create().AddLoopAble(MsgDispatcher::Instance());
    client.Start();
    client.Run(R"(
        for stage = 0, 2 do Lua.TimerHelper.StartTimer(stage, 1000, 0, true, function() end) end
        Lua.MessageInterface.AddEventListener(40, function() end)
        UpdateBeat:Add(function() end)
        StartCoroutine(function() WaitForSeconds(1000) end)
    )");
    client.world.Frames(200);
    int64_t before = allocations;
    double scripts = ScriptState::current().usedKilobytes();
    client.world.Frames(100);
    EXPECT_EQ(allocations - before, 0);
    EXPECT_EQ(ScriptState::current().usedKilobytes(), scripts);
}

}  // namespace client
#endif
