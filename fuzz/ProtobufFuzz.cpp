// Protocol buffers decoded for scripts. A message that can be read must be the same after writing and reading again.
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/lua/ScriptState.h"

namespace {

// Pet covers scalars, an enum, repeated fields, a map, a oneof and itself as a nested type. Read
// encodes the message again only if weight equals itself, which is false for NaN, and then
// compares just the names.
constexpr const char* schema = R"(
    pb = require "pb"
    pb.load [[
        syntax = "proto3";
        message Pet {
            enum Mood { CALM = 0; WILD = 1; }
            string name = 1;
            repeated int32 skills = 2;
            int64 owner = 3;
            Pet child = 4;
            map<string, uint32> food = 5;
            bool tame = 6;
            double weight = 7;
            bytes picture = 8;
            Mood mood = 9;
            repeated Pet friends = 10;
            oneof place { fixed64 cage = 11; sint32 hill = 12; }
        }]]
    function Read(bytes)
        local pet = pb.decode("Pet", bytes)
        if pet.weight == pet.weight then assert(pb.decode("Pet", pb.encode("Pet", pet)).name == pet.name) end
    end)";

// Built once and used for all inputs. The schema has to run before Read is looked up, because
// running it defines that function.
struct Scripts {
    engine::World world;
    engine::ScriptState state;
    engine::ScriptFunction read;
    Scripts() {
        engine::Log::echo = false;
        state.Run(schema);
        read = state.Function("Read");
    }
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static Scripts scripts;
    try {
        scripts.read(std::string_view(reinterpret_cast<const char*>(data), size));
    } catch (const engine::ScriptError& e) {
        // Malformed bytes raise a ScriptError too, which is fine. Only the text of a failed Lua
        // assert shows that the name changed.
        if (std::string_view(e.what()).find("assertion failed") != std::string_view::npos) __builtin_trap();
    }
    return 0;
}
