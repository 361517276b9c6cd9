/*
 * Checks that structs described with Boost.Describe are read from JSON and written back without a
 * conversion function of their own. The Pet record gathers members of many kinds, and most tests
 * read it with ReadJson and compare the members, the text written again or the error message.
 * Objects behind a base pointer are stored under their registered type name. ReadJsonStrictly
 * differs from ReadJson in that it refuses unknown members.
 */
#include "engine/json/Records.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/json/StrictRecords.h"
#include "engine/math/Curve.h"
#include "engine/math/Quat.h"

namespace engine {
namespace {

// The values are neither 0-based nor consecutive, so a mix-up of value and index would show. Moods
// are written as numbers but can also be read by name.
enum class Mood { Calm = 1, Wild = 5 };
BOOST_DESCRIBE_ENUM(Mood, Calm, Wild)

struct Weapon {
    // Bows are deleted through pointers to Weapon, and dynamic_cast needs a polymorphic type.
    virtual ~Weapon() = default;
    int range = 1;
    BOOST_DESCRIBE_CLASS(Weapon, (), (range), (), ())
};
struct Bow : Weapon {
    std::string wood;
    // Naming the base here is what brings `range` into a Bow's JSON, ahead of `wood`.
    BOOST_DESCRIBE_CLASS(Bow, (Weapon), (wood), (), ())
};

// Several defaults differ from zero or empty, so that a member that was left alone can be told
// from one that was read. With `title`, for instance, null clears the text while an absent member
// keeps "none".
struct Pet {
    std::string name = "nobody";
    std::optional<std::string> title = "none";
    std::optional<int> rank;
    int64_t id = 0;
    uint8_t age = 3;
    float speed = 1.5f;
    bool tame = false;
    Mood mood = Mood::Calm;
    Vec3 place;
    std::vector<int> skills{1};
    std::array<int, 2> home{};
    std::map<int, std::string> notes;
    std::map<std::string, std::vector<Pet>> family;
    std::vector<std::unique_ptr<Weapon>> weapons;
    Variant anything;
    BOOST_DESCRIBE_CLASS(Pet, (),
                         (name, title, rank, id, age, speed, tame, mood, place, skills, home, notes, family, weapons,
                          anything),
                         (), ())
};

TEST(RecordsTest, RecordsAreReadBackAsWritten) {
    // The JSON names the type of a weapon, so it must be registered before reading.
    Register<Bow>("Test.Bow");
    // Spelled just as the writer does it, without spaces and in the order of the description,
    // because the result is compared as text. Map keys are sorted as numbers, so -5 precedes 4.
    // The pup's empty "skills" shows that a list replaces the default {1} and isn't appended to
    // it.
    std::string text =
        R"({"name":"\"Rex\"\n","title":null,"rank":7,"id":9007199254740993,"age":255,"speed":0.1,"tame":true,"mood":5,)"
        R"("place":{"x":1.0,"y":2.5,"z":-3.0},"skills":[1,2,3,5,8],"home":[3,4],"notes":{"-5":"minus","4":"four"},)"
        R"("family":{"小狗":[{"name":"pup","title":"none","rank":null,"id":0,"age":3,"speed":1.5,"tame":false,"mood":1,)"
        R"("place":{"x":0.0,"y":0.0,"z":0.0},"skills":[],"home":[0,0],"notes":{},"family":{},"weapons":[],"anything":null}]},)"
        R"("weapons":[{"Test.Bow":{"range":20,"wood":"yew"}}],"anything":[1,2.5,"x",18446744073709551615]})";
    Pet pet = ReadJson<Pet>(text);
    EXPECT_EQ(pet.name, "\"Rex\"\n");
    EXPECT_EQ(pet.title, std::nullopt);
    EXPECT_EQ(pet.id, 9007199254740993);
    EXPECT_EQ(pet.notes[-5], "minus");
    EXPECT_EQ(dynamic_cast<Bow&>(*pet.weapons[0]).wood, "yew");
    EXPECT_EQ(WriteJson(pet), text);
}

TEST(RecordsTest, AbsentMembersKeepTheirValueAndUnknownOnesAreSkipped) {
    // The unknown member holds a brace within a text, so skipping it takes more than counting
    // brackets. The mood is given by name, the place as a list and the rank as 5.0, which is whole
    // and fits an int. Null leaves the age at its default.
    Pet pet = ReadJson<Pet>(
        "\xEF\xBB\xBF{\"new\": {\"a\": [1, {\"b\": \"}\"}]}, \"mood\": \"Wild\", \"place\": [1, 2, 3], \"rank\": 5.0, "
        "\"age\": null}");
    EXPECT_EQ(pet.name, "nobody");
    EXPECT_EQ(pet.title, "none");
    EXPECT_EQ(pet.mood, Mood::Wild);
    EXPECT_EQ(pet.place, (Vec3{1, 2, 3}));
    // Three numbers are angles in degrees, so 90 about y turns forward to the right. Four are the
    // components x, y, z, w, and here they make a half turn about y.
    EXPECT_EQ(ReadJson<Quat>("[0, 90, 0]").forward(), Vec3::right);
    EXPECT_EQ(ReadJson<Quat>("[0, 1, 0, 0]").forward(), Vec3::back);
    EXPECT_EQ(pet.rank, 5);
    EXPECT_EQ(ReadJson<std::vector<double>>("[1e999, -1e999, 1e-999]"), (std::vector<double>{INFINITY, -INFINITY, 0}));
    EXPECT_EQ(WriteJson(std::vector<float>{INFINITY, 0.1f}), "[1e999,0.1]")
        << "the infinite tangents of stepped curves can be written";
    EXPECT_EQ(pet.age, 3);
    EXPECT_EQ(pet.skills, std::vector<int>{1});
}

TEST(RecordsTest, InvalidTextIsRefusedWithItsPosition) {
    RegisterCoreTypes();
    struct Case {
        const char *text, *complaint;
    };
    // Column 13 in the first message is just behind the number 256. The key 4294967297 is 2^32 + 1
    // and would wrap around to 1 in 32 bits, and the id 9223372036854775808 is one more than an
    // int64_t holds.
    for (auto& [text, complaint] : std::vector<Case>{
             {"{\n  \"age\": 256}", "pets.json: 256 is not a valid byte at line 2, column 13"},
             {R"({"name": 3})", "expected a text in quotes"},
             {R"({"id": 1.5})", "a number that is out of range or not whole"},
             {R"({"id": 9223372036854775808})", "a number that is out of range or not whole"},
             {R"({"home": [1, 2, 3]})", "more than 2 values"},
             {R"({"speed": nan})", "expected null"},
             {R"({"speed": -inf})", "expected a number"},
             {R"({"speed": -nan(1)})", "expected a number"},
             {R"({"speed": 01.5})", "a leading 0"},
             {R"({"speed": 1.})", "no digits after the decimal point"},
             {R"({"id": -007})", "a leading 0"},
             {R"({"id": 1.})", "no digits after the decimal point"},
             {R"({"mood": "Sad"})", "\"Sad\" is not a valid"},
             {R"({"notes": {"x": ""}})", "the key \"x\" is not a valid int"},
             {R"({"notes": {"4294967297": ""}})", "the key \"4294967297\" is not a valid int"},
             {R"({"weapons": [{"Pet": {}}]})", "\"Pet\" is not a known"},
             {R"({"name": "a)", "a text without a closing quote"},
             {R"({"name": "\u12x4"})", "four hex digits"},
             {R"({"name": "a"} {})", "unexpected text after the end"},
             {R"({"name": "a",})", "expected a text in quotes"},
             {R"({"name": "a" "id": 3})", "expected \",\""},
             {"", "expected an object"},
         }) {
        try {
            ReadJson<Pet>(text, "pets.json");
            // Unlike FAIL(), this lets the remaining cases run.
            ADD_FAILURE() << "accepted: " << text;
        } catch (const FormatError& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(complaint));
        }
    }
    // "x" is no member of Pet, so the limit on nesting must also hold for values that are only
    // skipped.
    EXPECT_THROW(ReadJson<Pet>("{\"x\":" + std::string(100000, '[')), FormatError);
}

TEST(RecordsTest, StrictReadingAcceptsIgnoredNamesAndRefusesTypos) {
    // The name is ignored for Weapon, and this holds for the derived Bow as well.
    Register<Weapon>("Test.Weapon").Ignored("editorColour");
    EXPECT_EQ(ReadJsonStrictly<Bow>(R"({"editorColour": [1, {}], "range": 20})", "bow.json").range, 20);
    // One letter is missing compared with the ignored name, so it is refused as unknown.
    EXPECT_THROW(ReadJsonStrictly<Bow>(R"({"editorColor": 1})", "bow.json"), FormatError);
}

TEST(RecordsTest, EscapedCharactersAndCurvesAreRead) {
    // The first text has a plain character, a surrogate pair that becomes one emoji, and a lone
    // surrogate, which becomes U+FFFD, here written as its three UTF-8 bytes.
    EXPECT_EQ(ReadJson<std::vector<std::string>>(R"(["\u5c0f\ud83d\ude00\ud83d", "\\\/\t", ""])"),
              (std::vector<std::string>{"小😀\xEF\xBF\xBD", "\\/\t", ""}));
    EXPECT_EQ(ReadJson<std::vector<std::string>>(R"(["\ud83d\u5c0f", "\ud83d\ud83d\ude00"])"),
              (std::vector<std::string>{"\uFFFD小", "\uFFFD😀"}))
        << "a lone surrogate becomes one replacement character";
    AnimationCurve curve =
        ReadJson<AnimationCurve>(R"({"keys": [{"time": 1, "value": 2, "outTangent": 1e1}], "postWrapMode": 2})");
    EXPECT_EQ(curve.keys[0].outTangent, 10);
    EXPECT_EQ(curve.postWrapMode, WrapMode::Loop);
}

}  // namespace
}  // namespace engine
