// Every function that C++ offers to scripts, called with arguments of all types, including creatures that are alive,
// pooled or destroyed. Each call must return or raise a script error with a message. Files are written to a temporary
// folder, nothing can quit the program, and web requests fail immediately.
#include "client/Client.h"
#include "client/assets/patch/UpdateCacheManager.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/assets/patch/WWWRequest.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/GamePath.h"
#include "client/scene/SceneModel.h"
#include "client/script/EngineClasses.h"
#include "client/script/TimerHelper.h"
#include "client/script_api/entity/EntityDetector.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/SkillTables.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

// Runs once, after the bindings, and takes the globals missing from known as what the host added.
// Collect sorts the names because pairs has no fixed order, and the same bytes must pick the same
// operations in each run. Fuzz spends the input through Next, which gives 0 past the end. Two
// bytes pick an operation: 1 and 44 make 1 * 256 + 44 = 300, which with 200 operations is number
// 300 % 200 + 1 = 101. Userdata that a call returns goes into made and can become an argument of
// later calls in the same input.
constexpr const char* driver = R"lua(
local skipped = {Reboot = true, SetLogEnabled = true, InvokeMethod = true, InvokeOverloadMethod = true,
    Connect = true, Ping = true, GetFirstIPFromDomain = true, WebRequestLogger_ResetRequest = true}

-- All operations of what the host added, in an order that never changes.
local operations = {}
local function Collect(class)
    local names = {}
    for name, value in pairs(class) do
        if type(name) == "string" and not skipped[name] and (type(value) == "function" or type(value) == "table") then names[#names + 1] = name end
    end
    table.sort(names)
    for _, name in ipairs(names) do
        if type(class[name]) == "function" then operations[#operations + 1] = class[name] else Collect(class[name]) end
    end
end
local added = {}
for name, value in pairs(_G) do
    if not known[name] then added[name] = value end
end
Collect(added)
for _, needed in ipairs({Lua.ResourceHelper.HttpGetRequest, Lua.TimerHelper.StartTimer, SceneObject.AddComponent,
        Lua.EntityInterface.Creature_Mount, Lua.GameInterface.PlayerUseSkillSlot, CS.CreateNPC}) do
    local isThere = false
    for _, each in ipairs(operations) do isThere = isThere or each == needed end
    assert(isThere, "operations are missing")
end

local loop = {}
loop[1], loop.x = loop, loop
local failing = function() error("from a callback") end
local waiting = function() coroutine.yield() end

-- Random arguments rarely fit. What the error asks for is put in their place, so that the operation itself runs too.
local function Call(operation, arguments, count, Fitting)
    local offset, raw = 0, 0
    for attempt = 1, 16 do
        local ok, result = pcall(operation, unpack(arguments, 1, count))
        if ok then return result end
        if type(result) ~= "string" or result == "" then error("a refusal without words") end
        local place, wanted = result:match("argument (%-?%d+) has to be an? (.-), not")
        local owner = result:match("^(.+)%.[^.]+ was called without its object")
        local takes = result:match("takes (%d+) arguments")
        local rawWanted = result:match("^a script value has to be an? (.-), not")
        if place == "0" then offset = 1 end
        if place then arguments[place + offset] = Fitting(wanted)
        elseif owner then arguments[1], offset, count = Fitting(owner), 1, math.max(count, 1)
        elseif takes then count = takes + offset
        elseif rawWanted and raw < count then  -- functions written by hand don't say which
            if raw == 0 then arguments = {} end
            raw = raw + 1
            arguments[raw] = Fitting(rawWanted)
        elseif result:find("already despawn", 1, true) then arguments[1] = ids[1]
        else return end
    end
end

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
    local records = {Lua.EntityInterface.NewMonsterAttr(), Lua.EntityInterface.NewPlayerAttr()}
    local words = {"engine.Light", "engine.Text", "Transform", "Setting", "file:x", "http://x/y?z", "{}", "int"}
    local numbers = {0, -1, 1.5, 1e9, 4294967296, -1e300, 0 / 0, 1 / 0, 2 ^ 53}
    local kinds = {
        function() return nil end, function() return Next(2) == 1 end, function() return Next(256) end,
        function() return numbers[Next(#numbers) + 1] end, Text, function() return {} end, function() return {Next(256), Text()} end,
        function() return loop end, function() return failing end, function() return waiting end, function() return tostring end,
        function() return Callback(failing, loop) end, function() return Int64(Next(256)) end, function() return Vector3(Next(256), -1, 0 / 0) end,
        function() return object end, function() return select(2, pcall(object.transform, object)) end, function() return destroyed end,
        function() return words[Next(#words) + 1] end, function() return Lua.TimerHelper end,
        function() return ids[Next(#ids) + 1] end, function() return handles[Next(#handles) + 1] end,
        function() return coroutine.create(waiting) end, function() return '{"fog": true, "fogColor": [1, 2]}' end,
    }
    local made = {object, select(2, pcall(object.transform, object)), creature}
    local function Fitting(wanted)
        if wanted == "boolean" then return Next(2) == 1 end
        if wanted == "number" then
            local lists = {ids, ids, numbers, {Next(256)}}
            local list = lists[Next(#lists) + 1]
            return list[Next(#list) + 1]
        end
        if wanted == "string" then return Next(2) == 1 and Text() or words[Next(#words) + 1] end
        if wanted == "64-bit integer" then return Next(4) == 1 and Int64(Next(256)) or handles[Next(#handles) + 1] end
        if wanted == "function" then return Next(2) == 1 and failing or waiting end
        if wanted == "array" or wanted == "table" then return {Next(2) == 1 and Next(256) or Text()} end
        if wanted:match("_attr$") or wanted:match("Attribute") then return records[Next(#records) + 1] end
        if _G[wanted] and _G[wanted].New then
            local ok, value = pcall(_G[wanted].New, Next(256), 0 / 0, -1)
            if ok then return value end
        end
        return made[Next(#made) + 1]
    end
    while at < #bytes do
        local operation = operations[(Next(256) * 256 + Next(256)) % #operations + 1]
        local arguments, count = {}, Next(8)
        for i = 1, count do arguments[i] = kinds[Next(#kinds) + 1]() end
        local result = Call(operation, arguments, count, Fitting)
        if type(result) == "userdata" then tostring(result) made[#made + 1] = result end
    end
end
)lua";

// Silences the log and sets the proxy before the client is installed. As a base of Host, it is
// complete before Host's constructor adds managers and bindings.
struct ClientWorld : World {
    ClientWorld() {
        Log::echo = false;
        // Directs web clients that honour this variable to the local machine, so that requests
        // from scripts don't reach real servers.
        setenv("all_proxy", "http://127.0.0.1:9", 1);
        InstallClient();
    }
};

// The one world that all inputs share. The constructor does the setup once, and Run creates and
// removes what belongs to a single input. Members are destroyed before base classes, so the
// function reference is released while the inherited script state still exists.
struct Host : WithManagedEntities<ClientWorld> {
    ScratchFolder folder;
    // The driver's Fuzz. It tries an operation up to 16 times and after a refusal supplies what
    // the message asks for: "argument 2 has to be a number, not" puts a number in the second
    // place. If a message names argument 0, the object counts as place 0, and from then on places
    // shift by one. The driver therefore depends on the wording of the binding errors. If that
    // wording changes, its patterns stop matching and most operations are given up after the first
    // refusal.
    ScriptFunction fuzz;

    Host() {
        // Both paths are set before the managers exist, so that these start with the scratch
        // folder.
        GamePath::writablePath = folder.path().string();
        GamePath::writableAssetBundlePath = (folder / "bundles").string();
        // keeps files that scripts write to relative paths in this folder; so the fuzz inputs must be given with
        // absolute paths
        fs::current_path(folder.path());
        SceneObject& managers = SceneObject::Create("managers");
        managers.AddComponent<TimerHelper>();
        managers.AddComponent<UpdateManager>();
        managers.AddComponent<WWWLoader>();
        managers.AddComponent<WWWRequest>();
        managers.AddComponent<UpdateCacheManager>();
        managers.AddComponent<EntityDetector>();
        CreateTables<sceneconfig, teleportconfig, camera_config, skillconfig, skillaction, buffconfig>();
        entities->KillAllEntities();
        // Run destroys the roots of the active scene after each input, so the managers created
        // here have to be kept out of that. The list is copied first because the call may change
        // the roots while the loop walks them.
        for (SceneObject* each : std::vector(Scenes::active().roots())) each->KeepAcrossScenes();
        // Notes the globals that exist before the bindings. The table lists its own name too, so
        // that it isn't taken for something the host added. This has to stay ahead of the two
        // binding steps below, or their operations would count as known and never be called.
        scripts.Run("known = {known = true} for name in pairs(_G) do known[name] = true end");
        BindEngineClasses();
        for (ScriptOffer bind : ScriptOffers()) bind();
        SceneObject& gone = SceneObject::Create("gone");
        // The value has to be handed over while the object is alive. After the next line the
        // script holds a reference whose object is gone.
        scripts.Set("destroyed", &gone);
        DestroyImmediate(gone);
        // Comes after the bindings, because the driver collects the operations while it loads. It
        // also asserts that some chosen ones are among them, so a lost binding fails here and not
        // silently.
        scripts.Run(driver, "driver");
        fuzz = scripts.Function("Fuzz");
    }

    template <class... Rows>
    static void CreateTables() {
        (TableOf<Rows>().CreateData(0), ...);
    }

    // Creates the local player, some other creatures, one that was returned to its pool and one that was destroyed.
    void SpawnCreatures() {
        std::vector<int> ids;
        std::vector<int64_t> handles;
        // Spawns a creature and notes its id and handle at once. The entries stay when the
        // creature is removed or destroyed later, which gives the scripts stale ids and handles to
        // pass.
        const auto add = [&](int kind, const Vec3& place) -> Creature& {
            Options(kind).spawnSteps = std::vector<bool>(6, true);
            Creature& made = Spawn(kind, place);
            ids.push_back(made.objectLookupID);
            handles.push_back(made.handle());
            return made;
        };
        // The player has to be added first. Lua counts from 1, and the driver puts ids[1] in place
        // of the first argument when an operation reports that a creature has already despawned.
        hero = &add(TYPE_MAIN_PLAYER, {32, 0, 32});
        PlayerAvatarControl::SetPlayerAvatar(hero.get());
        scripts.Set("creature", &add(TYPE_MONSTER, {32, 0, 34}));
        // The kind also serves as the z coordinate, so kinds with different values stand at
        // different places.
        for (int kind : {TYPE_NPC, TYPE_OTHER_PLAYER, TYPE_PLAYER_PET, TYPE_OBJ}) add(kind, {30, 0, float(kind)});
        Remove(add(TYPE_MONSTER, {33, 0, 33}));
        DestroyImmediate(add(TYPE_MONSTER, {34, 0, 33}).sceneObject());
        // Both lists hold eight entries in the same order: player, monster, the four kinds of the
        // loop, the removed monster and the destroyed one. A script that draws 6 reads ids[7], the
        // removed monster.
        scripts.Set("ids", ids);
        scripts.Set("handles", handles);
    }

    // Runs one input from fresh creatures to an empty scene. Inputs share the world, so whatever
    // is left behind here could change the result of the next one.
    void Run(std::string_view bytes) {
        // The object of the previous input was destroyed with the other roots, so each input needs
        // a new one.
        scripts.Set("object", &SceneObject::Create("object"));
        SpawnCreatures();
        // A script error that leaves Fuzz is not caught here or by the caller, so the driver's own
        // "a refusal without words" ends the process.
        fuzz(bytes);
        // Lets work that the calls have put off to later frames run while the creatures and the
        // object still exist.
        for (int i = 0; i < 3; ++i) Frame(0.05f);
        // Calls between C++ and Lua must leave the stack as they found it. A value left over would
        // pile up from input to input.
        if (scripts.stackTop() != 0) abort();
        entities->KillAllEntities();
        // The timer component and the dispatcher outlive the input, so they are told to finish
        // before the remaining roots are destroyed.
        TimerHelper::Instance()->QuitApplication();
        MsgDispatcher::Instance().OnDestroy();
        while (!Scenes::active().roots().empty()) DestroyImmediate(*Scenes::active().roots().back());
        scripts.Collect();  // the leak check can't see references held by Lua
    }
};

}  // namespace
}  // namespace client

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // static, so that its members are destroyed in order at exit and the leak check finds nothing
    static client::Host host;
    host.Run(std::string_view(reinterpret_cast<const char*>(data), size));
    return 0;
}
