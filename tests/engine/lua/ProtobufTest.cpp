/*
 * Checks the script module `pb` by sending tables through a protobuf schema and back. Scripts load
 * a schema, encode, decode and keep the outcome in globals, which later scripts and host calls
 * read. The second test runs two rounds in one world, each with a new script state, and feeds the
 * encoder host containers where the first gave it tables.
 */
#include "engine/lua/ScriptClass.h"
#include "engine/lua/ScriptState.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {

TEST(ProtobufModule, TablesRoundTripThroughMessages) {
    TestWorld world;
    ScriptState scripts;
    // `owner` is 2^53 + 1, which a double can't hold, so it has to pass as an Int64.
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
    // Name 5 bytes, packed skills 5, owner 9, toy 17 and food 10 make 46; the unset `tame` adds
    // nothing.
    EXPECT_EQ(scripts.Function("Length").Call<int>(), 46) << "the length that any protobuf encoder gives";
    scripts.Run("unknown = Refuses('pets.Cat', {}) and Refuses('pets.Pet', {wings = 2}) and Refuses('pets.Pet', 5)");
    // Both bytes have the continuation bit set, so the first tag never ends and decoding has to
    // fail.
    scripts.Run("function Unknown() return unknown and not pcall(pb.decode, 'pets.Pet', '\\255\\255') end");
    EXPECT_TRUE(scripts.Function("Unknown").Call<bool>());
    EXPECT_THROW(scripts.Run("pb.load 'message {'"), ScriptError);
}

struct Basket {
    std::vector<int> eggs{3, 5};
    std::map<int, std::string> names{{1, "Ann"}};
    BOOST_DESCRIBE_CLASS(Basket, (), (eggs, names), (), ())
};

TEST(ProtobufModule, HostMapsAndListsAreEncodedLikeTables) {
    TestWorld world;
    // The schema stays loaded after the first round; loading it again must be no error.
    for (int start = 0; start < 2; ++start) {
        ScriptState scripts;
        // Binds into the current script state, so it follows the creation of `scripts` and is
        // repeated in each round.
        BindClass<Basket>("Basket");
        scripts.Set("basket", std::make_shared<Basket>());
        // The key -(2^53 + 1) fits no Lua number and comes back as text, while 7 comes back as a
        // number. The doubled round trip shows that the encoder also accepts such a text as an
        // int64 key.
        scripts.Run(R"(
            pb = require "pb"
            pb.load 'syntax = "proto3"; message Nest { repeated int32 eggs = 1; map<int64, string> names = 2; }'
            function Refuses(names) return not pcall(pb.encode, "Nest", {names = names}) end
            assert(Refuses(5) and Refuses("Ann") and Refuses({[{}] = "Ann"}) and Refuses({x = "Ann"}))
            local nest = pb.decode("Nest", pb.encode("Nest", {eggs = basket.eggs, names = basket.names}))
            assert(nest.eggs[1] == 3 and nest.eggs[2] == 5 and nest.names[1] == "Ann")
            nest.names = {[7] = "Bob", [Int64("-9007199254740993")] = "Cid"}
            nest = pb.decode("Nest", pb.encode("Nest", pb.decode("Nest", pb.encode("Nest", nest))))
            assert(nest.names[7] == "Bob" and nest.names["-9007199254740993"] == "Cid"))");
    }
}

}  // namespace engine
