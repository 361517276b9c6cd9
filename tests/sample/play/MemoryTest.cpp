// What the sample's scripts store on the device.
#include "client/files/FileTypes.h"
#include "client/frame/FrameTypes.h"
#include "client/frame/config/GamePath.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

TEST(ValleyMemory, DamagedFileLosesOnlyItsDamagedValues) {
    TestWorld world;
    ScratchFolder folder;
    GamePath::writablePath = folder.path().string();
    RegisterFrameTypes();
    RegisterFileTypes();
    ScriptState scripts;
    for (ScriptOffer bind : ScriptOffers()) bind();
    scripts.Run("package.preload['base.texts'] = function() return {heroes = {{}, {}, {}}} end");
    const std::string read = ReadTextFile("sample/content/lua/memory.lua");
    scripts.Run("function Read() memory = loadstring(source)() end");
    scripts.Run(R"(function Tell()
        return table.concat({tostring(memory.name), tostring(memory.hero), tostring(memory.quality), tostring(memory.isSilent)}, " ")
    end)");
    scripts.Set("source", read);
    const auto remembers = [&](std::string_view stored) {
        WriteAtomically(folder / "valley.json", stored);
        scripts.Run("Read()");
        return scripts.Function("Tell").Call<std::string>();
    };
    const std::string good = R"({"name":"Mara","hero":2,"quality":3,"isSilent":true})";
    EXPECT_EQ(remembers(good), "Mara 2 3 true");
    EXPECT_EQ(remembers(R"({"name":"Mara","hero":9,"quality":6,"isSilent":"x"})"), "Mara nil nil nil");
    EXPECT_EQ(remembers(R"({"name":{},"hero":1.5,"quality":null})"), "nil nil nil nil");
    for (const char* broken : {"5", "null", "", "{", "[]", "\"x\""}) EXPECT_EQ(remembers(broken), "nil nil nil nil");

    remembers(good);
    scripts.Run("memory.quality = 1 memory.Save() Read()");
    EXPECT_EQ(scripts.Function("Tell").Call<std::string>(), "Mara 2 1 true");
}

}  // namespace client
