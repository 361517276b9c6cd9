// Every operation that scripts can call, with arguments of every kind: whatever they pass, they get an answer or a
// script error. Files go to a folder of their own; nothing quits the program or speaks with other machines.
#include "client/app/AppTypes.h"
#include "client/app/MsgDispatcher.h"
#include "client/files/GamePath.h"
#include "client/gamestate/GameModeManager.h"
#include "client/net/NetTypes.h"
#include "client/script/ScriptBindings.h"
#include "client/script/ScriptTypes.h"
#include "client/script/TimerHelper.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptState.h"

namespace client {
namespace {

constexpr const char* driver = R"lua(
local skipped = {Reboot = true, SetLogEnabled = true, InvokeMethod = true, InvokeOverloadMethod = true,
    Connect = true, Ping = true, GetFirstIPFromDomain = true, WebRequestLogger_ResetRequest = true}

-- All operations, in an order that never changes.
local operations = {}
local function Collect(class, path)
    local names = {}
    for name, value in pairs(class) do
        if type(name) == "string" and not skipped[name] and (type(value) == "function" or type(value) == "table") then names[#names + 1] = name end
    end
    table.sort(names)
    for _, name in ipairs(names) do
        if type(class[name]) == "function" then operations[#operations + 1] = class[name] else Collect(class[name], path .. name .. ".") end
    end
end
Collect(Lua, "Lua.")
Collect({engine = engine, NetWorkUnit = NetWorkUnit, monster_attr = monster_attr}, "")
assert(#operations > 30, "operations are missing")

local loop = {}
loop[1], loop.x = loop, loop
local failing = function() error("from a callback") end
local waiting = function() coroutine.yield() end

function Fuzz(bytes)
    local at = 0
    local function Next(limit)
        at = at + 1
        return (bytes:byte(at) or 0) % limit
    end
    local function Text()
        local length = Next(24)
        at = at + length
        return bytes:sub(at - length + 1, at)
    end
    local numbers = {0, -1, 1.5, 1e9, 4294967296, -1e300, 0 / 0, 1 / 0, 2 ^ 53}
    local kinds = {
        function() return nil end, function() return Next(2) == 1 end, function() return Next(256) end,
        function() return numbers[Next(#numbers) + 1] end, Text, function() return {} end, function() return {Next(256), Text()} end,
        function() return loop end, function() return failing end, function() return waiting end, function() return tostring end,
        function() return Callback(failing, loop) end, function() return Int64(Next(256)) end, function() return Vector3(Next(256), -1, 0 / 0) end,
        function() return object end, function() return destroyed end, function() return Lua.TimerHelper end,
        function() return coroutine.create(waiting) end, function() return '{"fog": true, "fogColor": [1, 2]}' end,
    }
    while at < #bytes do
        local operation = operations[(Next(256) * 256 + Next(256)) % #operations + 1]
        local arguments, count = {}, Next(8)
        for i = 1, count do arguments[i] = kinds[Next(#kinds) + 1]() end
        local ok, result = pcall(operation, unpack(arguments, 1, count))
        if ok and type(result) == "userdata" then tostring(result) end
    end
end
)lua";

struct Host {
    World world;
    ScratchFolder folder;
    ScriptState scripts;
    ScriptFunction fuzz;

    Host() {
        Log::echo = false;
        RegisterAppTypes();
        RegisterNetTypes();
        RegisterScriptTypes();
        GamePath::writablePath = folder.path().string();
        fs::current_path(folder.path());  // for names without a folder; so give the inputs' own by absolute paths
        SceneObject::Create("managers").AddComponent<TimerHelper>();
        BindHostClasses();
        BindGameClasses();
        scripts.Set("object", &SceneObject::Create("object"));
        SceneObject& gone = SceneObject::Create("gone");
        scripts.Set("destroyed", &gone);
        DestroyImmediate(gone);
        scripts.Run(driver, "driver");
        fuzz = scripts.Function("Fuzz");
    }
};

}  // namespace
}  // namespace client

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace client;
    static Host& host = *new Host;
    host.fuzz(std::string_view(reinterpret_cast<const char*>(data), size));
    host.world.Frame(0.02f);
    if (host.scripts.stackTop() != 0) abort();
    TimerHelper::Instance()->QuitApplication();
    MsgDispatcher::Instance().OnDestroy();
    return 0;
}
