#include "engine/lua/ScriptState.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {

TEST(ProtobufModule, TablesBecomeMessagesAndComeBack) {
    TestWorld world;
    ScriptState scripts;
    scripts.Run(R"(
        pb = require "pb"
        pb.load [[
            syntax = "proto3";
            package pets;
            message Pet {
                message Toy { string name = 1; double weight = 2; }
                string name = 1;
                repeated int32 skills = 2;
                int64 owner = 3;
                Toy toy = 4;
                map<string, uint32> food = 5;
                bool tame = 6;
            }]]
        local bytes = pb.encode("pets.Pet", {name = "Rex", skills = {3, 300}, owner = Int64("9007199254740993"),
                                             toy = {name = "ball", weight = 0.5}, food = {bone = 7}})
        length = #bytes
        pet = pb.decode("pets.Pet", bytes)
        function Tell()
            return table.concat({pet.name, pet.skills[2], tostring(pet.owner), pet.toy.weight, pet.food.bone,
                                 tostring(pet.tame)}, " ")
        end
        function Refuses(name, value) return not pcall(pb.encode, name, value) end
        function Length() return length end)");
    EXPECT_EQ(scripts.Function("Tell").Call<std::string>(), "Rex 300 9007199254740993 0.5 7 false");
    EXPECT_EQ(scripts.Function("Length").Call<int>(), 46) << "as every other implementation writes them";
    scripts.Run("unknown = Refuses('pets.Cat', {}) and Refuses('pets.Pet', {wings = 2}) and Refuses('pets.Pet', 5)");
    scripts.Run("function Unknown() return unknown and not pcall(pb.decode, 'pets.Pet', '\\255\\255') end");
    EXPECT_TRUE(scripts.Function("Unknown").Call<bool>());
    EXPECT_THROW(scripts.Run("pb.load 'message {'"), ScriptError);
}

}  // namespace engine
