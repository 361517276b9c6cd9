#include <gmock/gmock.h>

#include "client/common/CommonHelper.h"
#include "client/common/DateTimeFormatterUtils.h"
#include "client/common/StringTools.h"
#include "client/common/UnixHelper.h"

namespace client {

using Helpers::UIHelper;
using Helpers::UnixHelper;
using testing::ElementsAre;

TEST(UnixHelperTest, UnixTimeRoundsHalfToEvenAndRejectsOverflow) {
    const DateTime epoch = DateTime::epoch;
    EXPECT_EQ(UnixHelper::ToUnixTimeSec(epoch + std::chrono::milliseconds(500)), 0);
    EXPECT_EQ(UnixHelper::ToUnixTimeSec(epoch + std::chrono::milliseconds(1500)), 2);
    EXPECT_EQ(UnixHelper::ToUnixTimeSec(epoch - std::chrono::seconds(1)), -1);
    EXPECT_EQ(UnixHelper::ToUnixTimeSec(DateTime::Of(2038, 1, 20)), 2147558400);
    EXPECT_EQ(UnixHelper::ToDateTime(UnixHelper::ToUnixTime(DateTime::Of(2038, 1, 20))), DateTime::Of(2038, 1, 20));
    EXPECT_THROW(UnixHelper::ToDateTime(INT64_MAX), OutOfRange);
}

TEST(UnixHelperTest, ShortTimestampsUseServerTime) {
    EXPECT_EQ(UnixHelper::ShortUnixTimeToDateTime(86400), DateTime::Of(2010, 1, 2));
    auto ahead = UnixHelper::ShortUnixTimeToDateTime(UnixHelper::UnixShortTimestamp()) - DateTime::UtcNow();
    EXPECT_NEAR(std::chrono::duration<double>(ahead).count(), 8 * 3600, 2);
}

TEST(StringToolsTest, RegexMatchAndDisplayWidthOfATextAreFound) {
    EXPECT_EQ(StringTools::GetFirstMatch("a/b.tar.gz", "\\.[^.]*$"), ".gz");
    EXPECT_EQ(StringTools::GetFirstMatch("abc", "x"), std::nullopt);
    EXPECT_EQ(StringTools::GetFirstMatch("abc", "x*"), std::nullopt) << "an empty match must count as no match";
    EXPECT_EQ(UIHelper::GetStrShowLength("ab"), 2);
    EXPECT_EQ(UIHelper::GetStrShowLength("汉字"), 4);
    EXPECT_EQ(UIHelper::GetStrShowLength("\u4E00"), 1);
}

TEST(DateTimeFormatterTest, FormattedTimeIsCachedWithinTheSecond) {
    DateTimeFormatterUtils::Initialize({"HH:mm:ss", "yyyy-MM-dd"});
    const std::string* first = &DateTimeFormatterUtils::Format(0, 7, 8, 9);
    EXPECT_EQ(*first, "07:08:09");
    EXPECT_EQ(&DateTimeFormatterUtils::Format(0, 7, 8, 9), first);
    EXPECT_EQ(DateTimeFormatterUtils::Format(1, 2024, 2, 29, 0, 0, 0), "2024-02-29");
    EXPECT_THROW(DateTimeFormatterUtils::Format(1, 2023, 2, 29, 0, 0, 0), BadArgument);
    EXPECT_THROW(DateTimeFormatterUtils::Format(2, 7, 8, 9), OutOfRange);
}

TEST(CommonHelperTest, TextHelpersComparePrefixesSplitAndFormatSizes) {
    EXPECT_TRUE(CommonHelper::QEndsWith("ab", "xab") && CommonHelper::QEndsWith("xab", "ab") &&
                CommonHelper::QEndsWith("a", ""));
    EXPECT_FALSE(CommonHelper::QStartsWith("ab", "abc"));
    EXPECT_THAT(CommonHelper::QSplit_S(",", ','), ElementsAre("", ""));
    EXPECT_EQ(CommonHelper::FormatSize(1023), "1023B");
    EXPECT_EQ(CommonHelper::FormatSize(1024), "1.0000KB");
    EXPECT_EQ(CommonHelper::FormatSize(1048576 * 5 / 2), "2.5000M");
}

TEST(CommonHelperTest, FuzzySearchRanksBySimilarity) {
    std::tuple<const char*, const char*, int> cases[] = {{"abc", "abc", 310}, {"abc", "xbc", 210}, {"abc", "cab", 130},
                                                         {"a b", "ab", 149},  {"", "ab", 0},       {"字", "汉字", 49}};
    for (auto& [keyword, text, score] : cases)
        EXPECT_EQ(CommonHelper::QuickFuzzyString_Impl(keyword, text), score) << text;

    std::vector<std::string> texts{"zzz", "cab", "abc", "bca"};
    EXPECT_THAT(CommonHelper::QuickSearchFuzzyStrings("abc", std::span<const std::string>(texts)),
                ElementsAre(2, 1, 3));
    EXPECT_THAT(CommonHelper::QuickSearchFuzzyStrings("abc", texts, true), ElementsAre("abc", "cab", "bca"));
    EXPECT_EQ(texts[0], "zzz");
    CommonHelper::QuickSearchFuzzyStrings("abc", texts, false);
    EXPECT_THAT(texts, ElementsAre("abc", "cab", "bca", "zzz"));
}

}  // namespace client
