#include "engine/text/Format.h"

#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace engine {

TEST(NumberTest, PlainTextUsesTheFewestDigits) {
    std::pair<double, const char*> cases[] = {{3, "3"},
                                              {0.1, "0.1"},
                                              {-0.0, "0"},
                                              {-2.5, "-2.5"},
                                              {1200, "1200"},
                                              {1e15, "1E+15"},
                                              {123456789012345, "123456789012345"},
                                              {1e-5, "1E-05"},
                                              {0.00012, "0.00012"}};
    for (auto& [value, text] : cases) EXPECT_EQ(PlainText(value), text);
    EXPECT_EQ(PlainText(0.1f), "0.1");
    EXPECT_EQ(PlainText(1 / 0.0f), "Infinity");
}

TEST(NumberTest, NumbersFollowTheirFormat) {
    struct {
        double value;
        const char *form, *text;
    } cases[] = {{2.675, "F2", "2.68"},
                 {2.5, "F0", "3"},
                 {-0.001, "F2", "0.00"},
                 {999.96, "F1", "1000.0"},
                 {0.05, "F1", "0.1"},
                 {0.04, "F1", "0.0"},
                 {1234567.5, "N0", "1,234,568"},
                 {12, "N", "12.00"},
                 {7, "00", "07"},
                 {1234, "00", "1234"},
                 {5, "#000", "005"},
                 {0, "#", ""},
                 {1234.5, "#,##0.00", "1,234.50"},
                 {0.256, "0.#%", "25.6%"},
                 {0.5, "P0", "50%"},
                 {1.5, "0.##", "1.5"},
                 {2, "0.##", "2"},
                 {-3, "00 'm'", "-03 m"},
                 {1.0 / 3, "G3", "0.333"},
                 {5551234, "000-0000", "555-1234"}};
    for (auto& c : cases) EXPECT_EQ(FormatNumber(c.value, c.form), c.text) << c.value << " " << c.form;
    EXPECT_EQ(FormatNumber(-7, "D3"), "-007");
    EXPECT_EQ(FormatNumber(255, "x4"), "00ff");
    EXPECT_EQ(FormatNumber(INT64_MIN, ""), "-9223372036854775808");
    EXPECT_THROW(FormatNumber(1, "Q"), FormatError);
}

TEST(FormatTest, PlaceholdersAreFilled) {
    EXPECT_EQ(FormatText("{0}: {1:F2} of {2:N0} {{x}} {0,4}|{0,-3}|", "汉", 2.5f, 12000),
              "汉: 2.50 of 12,000 {x}    汉|汉  |");
    EXPECT_EQ(FormatText("{0} {1} {2} {3} {4}", true, LogType::Warning, nullptr, std::optional<int>(4), LogType(9)),
              "True Warning  4 9");
    EXPECT_EQ(FormatText("{0:HH:mm} {0}", DateTime::Of(2024, 2, 29, 7, 5)), "07:05 2024/02/29 07:05:00");
}

TEST(FormatTest, FaultyPatternsAreLoggedAndShownUnchanged) {
    int warnings = 0;
    int id = Log::AddListener([&](auto&, auto&, LogType type) { warnings += type == LogType::Warning; });
    const char* bad[] = {"{1}", "{", "}", "{0", "{x}", "{0:Q}", "{0,x}", "{-1}", "{}"};
    for (auto pattern : bad) EXPECT_EQ(FormatText(pattern, 5), pattern);
    Log::RemoveListener(id);
    EXPECT_EQ(warnings, std::ssize(bad));
}

TEST(DateTimeTest, DatesRoundTripThroughText) {
    DateTime leap = DateTime::Of(2024, 2, 29, 23, 5, 9) + std::chrono::milliseconds(120);
    EXPECT_EQ(leap.Text(), "2024/02/29 23:05:09");
    EXPECT_EQ(leap.Text("yy-M-d h:m:s.fff tt, ddd 'on' MMM \\d"), "24-2-29 11:5:9.120 PM, Thu on Feb d");
    EXPECT_EQ(DateTime::Parse(leap.Text("yyyy-MM-ddTHH:mm:ss.fffffff")), leap);
    EXPECT_EQ(DateTime::Parse("2024/3/1"), DateTime::Of(2024, 3, 1));
    for (auto bad : {"", "2023/02/29", "2024/13/01", "2024/01/01 24:00", "2024/01/01 10", "2024/01/01x", "yesterday"})
        EXPECT_EQ(DateTime::Parse(bad), std::nullopt) << bad;
    EXPECT_THROW(DateTime::Of(2023, 2, 29), BadArgument);
}

TEST(DateTimeTest, TicksCountFromYearOne) {
    EXPECT_EQ(DateTime::epoch, DateTime::Of(1970, 1, 1));
    EXPECT_EQ(DateTime::Of(1, 1, 1).ticks.count(), 0);
    EXPECT_EQ(DateTime::Of(1969, 12, 31, 23, 59, 58).second(), 58);
    EXPECT_GT(DateTime::UtcNow(), DateTime::Of(2020, 1, 1));
}

}  // namespace engine
