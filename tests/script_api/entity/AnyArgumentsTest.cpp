// Scripts may pass any arguments at any time: an operation returns, or fails with a message.
#include "client/script_api/custom/LuaCustomExport.h"
#include "tests/script_api/entity/EntityScripts.h"

namespace client {
namespace {

// Calls random operations with random arguments. These rarely fit, so each argument that an error message rejects is
// replaced by one of the type that the message asks for.
constexpr const char* monkey = R"lua(
    local E, operations = Lua.EntityInterface, {}
    for name, operation in pairs(E) do
        if type(operation) == "function" and name ~= "KillAllEntities" then operations[#operations + 1] = name end
    end
    table.sort(operations)
    local numbers = {0, -1, 1, 2, 7, 300, 1.5, -40, 2 ^ 30}
    local function Any(list) return list[math.random(#list)] end
    local function Fitting(wanted)
        if wanted == "number" then return math.random(3) > 1 and Any(ids) or Any(numbers) end
        if wanted == "boolean" then return math.random(2) == 1 end
        if wanted == "string" then return Any({"", "idle", "^", "^HP", "{}", "[1", "x"}) end
        if wanted == "64-bit integer" then return Any(handles) end
        if wanted == "function" then return Any({function() error("from a callback") end, function() return 1 end, function() E.KillEntity(Any(handles)) end}) end
        if wanted == "array" or wanted == "table" then return Any({{}, {1}, {1, 2, 3}, {"x"}, {{1, 2}}}) end
        if wanted:match("^Vector") then return Any({Vector3(32, 0, 33), Vector3(-500, 9, 7000)}) end
        return nil
    end
    function Play(rounds)
        local refusals = 0
        for _ = 1, rounds do
            local operation, arguments, count = E[Any(operations)], {Any(ids)}, math.random(0, 6)
            for i = 2, count do arguments[i] = Any(numbers) end
            for attempt = 1, 10 do
                local ok, text = pcall(operation, unpack(arguments, 1, count))
                if ok then break end
                if type(text) ~= "string" or text == "" then error("a refusal without words") end
                refusals = refusals + 1
                local place, wanted = text:match("argument (%d+) has to be an? (.-), not")
                local takes = text:match("takes (%d+) arguments")
                if place then arguments[tonumber(place)] = Fitting(wanted)
                elseif takes then count = tonumber(takes)
                else break end
            end
        end
        return refusals
    end)lua";

TEST(AnyArgumentsTest, EntityOperationsSurviveRandomArguments) {
    EntityScripts world;
    world.Options(TYPE_MONSTER).spawnSteps = std::vector<bool>(6, true);
    world.scripts.Run(monkey);
    int refusals = 0;
    for (int seed = 1; seed <= 40; ++seed) {
        Creature& gone = world.Spawn(TYPE_MONSTER, {30, 0, 30});
        const int ended = gone.objectLookupID;
        world.Remove(gone);
        Creature &first = world.Spawn(TYPE_MONSTER, {32, 0, 34}), &second = world.Spawn(TYPE_MONSTER, {33, 0, 34});
        world.scripts.Run(
            fmt::format("ids = {{{}, {}, {}, 0}} handles = {{Int64({}), Int64({}), Int64(5)}} "
                        "math.randomseed({})",
                        first.objectLookupID, second.objectLookupID, ended, first.handle(), second.handle(), seed));
        refusals += world.Eval<int>("Play(300)");
        world.Frames(2, 0.05f);
        world.TakeComplaints();
    }
    EXPECT_GT(refusals, 100);
    EXPECT_EQ(world.scripts.stackTop(), 0);
}

}  // namespace
}  // namespace client
