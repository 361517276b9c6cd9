#include "engine/text/Text.h"

#include <gtest/gtest.h>

#include "engine/text/ColorText.h"
#include "engine/text/Unicode.h"

namespace engine {

TEST(UnicodeTest, ConversionsReplaceInvalidCharacters) {
    std::string text = "aé汉😀";
    EXPECT_EQ(ToUtf16(text), u"aé汉😀");
    EXPECT_EQ(ToUtf8(ToUtf16(text)), text);
    EXPECT_EQ(ToUtf8(ToUtf32(text)), text);
    EXPECT_EQ(Utf16Length(text), 5u);
    // A lone continuation byte, an overlong slash, a truncated character, an encoded surrogate.
    for (std::string bad : {"\x80", "\xC0\xAF", "\xE6\xB1", "\xED\xA0\x80"}) {
        EXPECT_FALSE(IsValidUtf8(bad));
        EXPECT_TRUE(IsValidUtf8(ToUtf8(ToUtf32("x" + bad + "y"))));
        EXPECT_TRUE(ToUtf8(ToUtf32("x" + bad + "y")).ends_with("\xEF\xBF\xBDy"))
            << "reading goes on behind the invalid bytes";
    }
    EXPECT_EQ(ToUtf8(std::u16string{u'a', char16_t(0xD83D)}), "a\xEF\xBF\xBD");
}

TEST(UnicodeTest, Utf16SubstringNeverSplitsACharacter) {
    EXPECT_EQ(Utf16Substring("汉字😀x", 1, 1), "字");
    EXPECT_EQ(Utf16Substring("汉字😀x", 1, 2), "字");
    EXPECT_EQ(Utf16Substring("汉字😀x", 1, 3), "字😀");
    EXPECT_EQ(Utf16Substring("汉字😀x", 3), "x");
}

TEST(TextTest, LowerCaseWorksInAllLanguages) {
    EXPECT_EQ(ToLower("ÄB汉Σ"), "äb汉σ");
    EXPECT_TRUE(EqualsIgnoreCase("École", "éCOLE"));
    EXPECT_FALSE(EqualsIgnoreCase("ab", "abc"));
}

TEST(TextTest, SortsByLetterBeforeCase) {
    std::vector<std::string> words{"B", "ab", "A", "b", "a", "_", "7", "Ab", "汉"};
    std::sort(words.begin(), words.end(), [](auto& a, auto& b) { return CompareForReaders(a, b) < 0; });
    EXPECT_EQ(words, (std::vector<std::string>{"_", "7", "a", "A", "ab", "Ab", "b", "B", "汉"}));
}

TEST(TextTest, NumberParsersRefuseTrailingText) {
    EXPECT_EQ(ParseNumber<int>(" +12 "), 12);
    EXPECT_EQ(ParseNumber<int>("12a"), std::nullopt);
    EXPECT_EQ(ParseNumber<int>("2147483648"), std::nullopt);
    EXPECT_EQ(ParseNumber<int>("+-1"), std::nullopt);
    EXPECT_EQ(ParseNumber<float>("-1.5e2"), -150);
    EXPECT_EQ(ParseBool(" TRUE"), true);
    EXPECT_EQ(ParseBool("1"), std::nullopt);
}

TEST(TextTest, TextsAreSplitReplacedAndTrimmed) {
    EXPECT_EQ(Split("a,,b,", ','), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(Split("", ','), (std::vector<std::string>{""}));
    EXPECT_EQ(ReplaceAll("a//b/", "/", "//"), "a////b//");
    EXPECT_EQ(Trim(" \t\r\n"), "");
}

TEST(TextTest, UrlEscapingRoundTrips) {
    std::string text = "a b+c/汉?%";
    EXPECT_EQ(EscapeUrl(text), "a%20b%2Bc%2F%E6%B1%89%3F%25");
    EXPECT_EQ(UnescapeUrl(EscapeUrl(text)), text);
    EXPECT_EQ(UnescapeUrl("a+b%zz%4"), "a b%zz%4");
}

TEST(ColorTextTest, HexAndNamedColorsAreParsed) {
    EXPECT_EQ(ParseColor("#ff8000"), Color::FromBytes(255, 128, 0));
    EXPECT_EQ(ParseColor("#F80"), Color::FromBytes(255, 136, 0));
    EXPECT_EQ(ParseColor("#00000080"), Color::FromBytes(0, 0, 0, 128));
    EXPECT_EQ(ParseColor("Navy"), Color::FromBytes(0, 0, 128));
    for (auto bad : {"", "#", "#12", "#12345", "#gg0000", "#-12345", "#ff00000000", "nocolor"})
        EXPECT_EQ(ParseColor(bad), std::nullopt) << bad;
    EXPECT_EQ(ColorText(Color::FromBytes(255, 128, 0)), "#ff8000ff");
}

}  // namespace engine
