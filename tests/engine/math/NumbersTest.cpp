#include "engine/math/Numbers.h"

#include <gtest/gtest.h>

#include "engine/math/Random.h"

namespace engine {

TEST(NumbersTest, ConversionsHandleFractionsAndOverflow) {
    EXPECT_EQ(ToInt(-3.9), -3);
    EXPECT_EQ(ToInt(2147483647.5), INT_MAX);
    EXPECT_EQ(ToInt(2147483648.0), INT_MIN);
    EXPECT_EQ(ToInt(NAN), INT_MIN);
    EXPECT_EQ(ToInt64(9.3e18), INT64_MIN);
    EXPECT_EQ(RoundToInt(0.5), 0);
    EXPECT_EQ(RoundToInt(1.5), 2);
    EXPECT_EQ(RoundToInt(-2.5), -2);
    EXPECT_EQ(LowBits<uint8_t>(-1), 255);
    EXPECT_EQ(LowBits<int>(3.9), 3);
    EXPECT_EQ(LowBits<int>(4294967301.0), 5);
    EXPECT_EQ(LowBits<uint64_t>(1e19), 10000000000000000000u);
}

TEST(NumbersTest, IntegersWrapAroundAndShiftByTheirWidth) {
    EXPECT_EQ(WrapAdd(INT_MAX, 1), INT_MIN);
    EXPECT_EQ(WrapMul(65537, 65537), 131073);
    EXPECT_EQ(ShiftLeft(1, 33), 2);
    EXPECT_EQ(ShiftLeft(1, -1), INT_MIN);
    EXPECT_EQ(ShiftRight(-8, 33), -4);
    EXPECT_EQ(ShiftLeft(int64_t{1}, 33), int64_t{1} << 33);
    EXPECT_EQ(Divide(INT_MIN, -1), INT_MIN);
    EXPECT_THROW(Divide(5, 0), BadArgument);
    EXPECT_THROW(Remainder(5, 0), BadArgument);
}

TEST(RandomTest, SameSeedGivesTheSameNumbers) {
    Random a(7), b(7);
    for (int i = 0; i < 100; ++i) ASSERT_EQ(a.Next(), b.Next());
    b.Seed(8);
    EXPECT_NE(a.Next(), b.Next());
}

TEST(RandomTest, RangesIncludeTheirStartButNotTheirEnd) {
    Random random(1);
    std::map<int, int> seen;
    for (int i = 0; i < 6000; ++i) ++seen[random.Range(-2, 4)];
    EXPECT_EQ(seen.size(), 6u);
    EXPECT_EQ(seen.begin()->first, -2);
    for (auto& [value, count] : seen) EXPECT_NEAR(count, 1000, 150) << value;
    EXPECT_EQ(random.Range(5, 5), 5);
    for (int i = 0; i < 1000; ++i) {
        int wide = random.Range(INT_MIN, INT_MAX);
        ASSERT_LT(wide, INT_MAX);
        ASSERT_NEAR(random.OnUnitSphere().length(), 1, 1e-5f);
        ASSERT_LE(random.InsideUnitCircle().length(), 1.0001f);
    }
}

TEST(RandomTest, UniqueIdsDiffer) {
    std::set<std::string> texts;
    for (int i = 0; i < 100; ++i) texts.insert(UniqueId::New().Text());
    EXPECT_EQ(texts.size(), 100u);
    EXPECT_EQ(texts.begin()->size(), 36u);
}

}  // namespace engine
