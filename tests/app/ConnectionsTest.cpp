#include "client/app/Connections.h"

#include "client/assets/patch/UpdateManager.h"
#include "engine/lua/ScriptState.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

// Scripts may request a garbage collection after a given number of downloaded files.
TEST(ConnectionsTest, DownloadsTriggerLuaGarbageCollection) {
    TestWorld world;
    ScriptState scripts;
    scripts.Run(R"(
        kept = setmetatable({}, {__mode = "v"})
        kept[1] = {}
        function isKept() return kept[1] ~= nil end)");
    ConnectModules();
    EXPECT_TRUE(scripts.Function("isKept").Call<bool>());
    UpdateManager::collectGarbage();
    EXPECT_FALSE(scripts.Function("isKept").Call<bool>());
}

}  // namespace
}  // namespace client
