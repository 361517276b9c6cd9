/*
 * Checks that JSON text survives parsing and writing, and that damaged text is refused with a
 * useful message. Round trips compare one written form with the next, since the input may be
 * spelled differently. Further tests cover numbers at their limits, broken Unicode escapes, deep
 * nesting and the typed reading of single members by ReadMember.
 */
#include "engine/json/Json.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/Errors.h"

namespace engine {

TEST(Json, JsonValuesAreReadBackAsWritten) {
    for (const char* text : {R"({"z":1,"a":1.0,"list":[null,true,-9223372036854775808,18446744073709551615],"o":{}})",
                             R"(["quote \" slash \\ line \n bell \u0007 两 \u007f"])", "1e+300", "0.1", "\"\""}) {
        std::string written = WriteJson(ParseJson(text));
        EXPECT_EQ(WriteJson(ParseJson(written)), written);
        EXPECT_EQ(WriteJson(ParseJson(WriteJson(ParseJson(text), JsonStyle::Indented))), written);
    }
    // Members keep their order, and 2.0 keeps its decimal point, so it is still a floating-point
    // number when read again.
    EXPECT_EQ(WriteJson(ParseJson("{\"b\":1,\"a\":2.0,\"n\":-0.5}")), "{\"b\":1,\"a\":2.0,\"n\":-0.5}");
    EXPECT_EQ(WriteJson(ParseJson("{\"a\":[1,{}]}"), JsonStyle::Indented), "{\n  \"a\": [\n    1,\n    {}\n  ]\n}");
    // Numbers too large for a double become infinite and are written as 1e999; those too small
    // become 0.0.
    EXPECT_EQ(WriteJson(ParseJson("[1e999,-1e999,1e-999]")), "[1e999,-1e999,0.0]");
    EXPECT_EQ(JsonNumber(NAN), "null");
}

TEST(Json, DoublesRoundTripExactly) {
    uint64_t bits = 1;
    for (int i = 0; i < 20'000; ++i) {
        // Steps through bit patterns in a fixed sequence, so that a failure can be repeated.
        // Patterns that are infinite or not a number are skipped.
        bits = bits * 6364136223846793005u + 1442695040888963407u;
        double number;
        std::memcpy(&number, &bits, sizeof number);
        if (!std::isfinite(number)) continue;
        ASSERT_EQ(ParseJson(JsonNumber(number)).as_double(), number) << JsonNumber(number);
    }
}

TEST(Json, ByteOrderMarksAreSkippedAndTheLastOfRepeatedKeysCounts) {
    // The repeated "a" keeps its first place but takes the last value.
    EXPECT_EQ(WriteJson(ParseJson("\xEF\xBB\xBF {\"a\":1,\"b\":2,\"a\":3} \n")), "{\"a\":3,\"b\":2}");
    EXPECT_NO_THROW(ParseJson(std::string(100, '[') + std::string(100, ']')));
    // Such deep nesting must end in an error and not exhaust the stack.
    EXPECT_THROW(ParseJson(std::string(100'000, '[')), FormatError);
}

TEST(Json, LoneSurrogatesBecomeReplacementCharacters) {
    for (const auto& [text, read] : {std::pair(R"("a\ud83d")", "a\uFFFD"),
                                     {R"("\ude00b")", "\uFFFDb"},
                                     {R"("\ud83d\ud83d\ude00")", "\uFFFD\U0001F600"},
                                     {R"("\\ud83d\ud83d")", "\\ud83d\uFFFD"}})
        EXPECT_EQ(ParseJson(text).as_string(), read);
}

TEST(Json, ErrorsNameTheFileAndTheLine) {
    for (const char* text : {"{\"a\":1,\n  \"b\":}", "{\"a\":1,\n  \"b\":1} x"}) {
        try {
            ParseJson(text, "my.json");
            FAIL();
        } catch (const FormatError& e) {
            EXPECT_THAT(e.what(), testing::AllOf(testing::HasSubstr("my.json"), testing::HasSubstr("line 2")));
        }
    }
    EXPECT_THROW(ParseJson(""), FormatError);
}

TEST(Json, MembersAreReadByTypeAndAbsentOnesKeepTheDefault) {
    boost::json::value value = ParseJson(R"({"n":5,"big":5000000000,"f":0.5,"s":"x"})");
    int n = 1;
    int64_t big = 0;
    float f = 0;
    std::string s = "old";
    EXPECT_TRUE(ReadMember(value.as_object(), "n", n) && n == 5);
    EXPECT_TRUE(ReadMember(value.as_object(), "big", big) && big == 5'000'000'000);
    EXPECT_TRUE(ReadMember(value.as_object(), "f", f) && f == 0.5f);
    // A whole number may be read into a float, but 5000000000 doesn't fit into an int and throws
    // below.
    EXPECT_TRUE(ReadMember(value.as_object(), "n", f) && f == 5);
    EXPECT_FALSE(ReadMember(value.as_object(), "none", s));
    EXPECT_EQ(s, "old");
    EXPECT_THROW(ReadMember(value.as_object(), "big", n), WrongType);
    EXPECT_THROW(ReadMember(value.as_object(), "s", n), WrongType);
}

}  // namespace engine
