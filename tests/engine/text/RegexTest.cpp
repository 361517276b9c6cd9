#include "engine/text/Regex.h"

#include <gtest/gtest.h>

#include "engine/core/Errors.h"

namespace engine {

TEST(RegexTest, GroupsAreFoundByNumber) {
    auto match = Regex("([a-z]+)(\\d+)(x)?").Search("-ab12");
    ASSERT_TRUE(match);
    EXPECT_EQ(match->groups, (std::vector<std::string>{"ab12", "ab", "12", ""}));
    EXPECT_EQ(match->begin, 1u);
    EXPECT_FALSE(Regex("^\\d").IsMatch("a1"));
    EXPECT_TRUE(Regex("^\\w+$").IsMatch("汉字"));
    EXPECT_TRUE(Regex("É", Regex::IgnoreCase).IsMatch("é"));
}

TEST(RegexTest, SearchAllIncludesEmptyMatches) {
    EXPECT_EQ(Regex("\\d+").SearchAll("1 22 333").size(), 3u);
    EXPECT_EQ(Regex("x*").SearchAll("汉x字").size(), 4u);
}

TEST(RegexTest, CatastrophicPatternsEndSoon) {
    EXPECT_FALSE(Regex("(a+)+$").IsMatch(std::string(40, 'a') + "b"));
    EXPECT_TRUE(Regex("b").IsMatch("\xff\xfe b"));
    EXPECT_THROW(Regex("(a"), FormatError);
    EXPECT_EQ(Regex::Cached("a+"), Regex::Cached("a+"));
}

}  // namespace engine
