/*
 * Exercises a value that temporary claims can cover: reading gives the latest claim's wish, and
 * ending claims uncovers earlier ones or the plain value below. The tests end and destroy claims
 * and values in different orders, also from inside the value's own listener. The last one shows
 * that reflection reads, writes and copies the plain value only.
 */
#include "engine/core/Claimed.h"

#include "TestWorld.h"

namespace engine {
namespace {

TEST(ClaimedTest, LatestClaimWinsAndEndingAClaimLeavesTheOthers) {
    for (const bool firstEndsFirst : {true, false}) {
        SCOPED_TRACE(firstEndsFirst);
        Claimed<float> pace = 1;
        Claim<float> first, second;
        first.Set(pace, 0.5f);
        second.Set(pace, 0.2f);
        EXPECT_EQ(pace, 0.2f);
        EXPECT_EQ(second.Below(pace), 0.5f);
        first.Set(pace, 0.4f);
        EXPECT_EQ(pace, 0.2f) << "a changed claim keeps its place in the order";
        // The write goes beneath the claims, so reading still gives 0.2; the 2 shows once both
        // claims have ended.
        pace = 2;
        EXPECT_EQ(pace, 0.2f);
        (firstEndsFirst ? first : second).End();
        EXPECT_EQ(pace, firstEndsFirst ? 0.2f : 0.4f);
        (firstEndsFirst ? second : first).End();
        EXPECT_EQ(pace, 2) << "the plain value that was set while claims held";
    }
}

TEST(ClaimedTest, ClaimsAndClaimedValuesMayBeDestroyedInAnyOrder) {
    Claimed<int> value = 1;
    std::vector<Claim<int>> claims;
    for (int wish : {2, 3, 4}) claims.emplace_back(value, wish);
    // Erasing the middle claim moves the one for 4 into its slot, so a moved claim must keep its
    // hold and its rank.
    claims.erase(claims.begin() + 1);
    EXPECT_EQ(value, 4);
    claims.pop_back();
    EXPECT_EQ(value, 2);
    {
        Claimed<int> other = 5;
        claims[0].Set(other, 6);
        EXPECT_EQ(value, 1) << "claiming another value releases the first";
        const Claimed<int> copy = other;
        EXPECT_EQ(copy, 5) << "a copy has the value, not the claims";
    }
    EXPECT_FALSE(claims[0]);
    claims[0].Set(value, 7);
    EXPECT_EQ(value, 7);
}

TEST(ClaimedTest, ListenerHearsEachChangeOnceEvenIfItClaimsOrThrows) {
    TestWorld world;
    std::vector<int> told;
    Claim<int> inside;
    Claimed<int>* self = nullptr;
    Claimed<int> value(1, [&](int now) {
        told.push_back(now);
        // Claiming 3 while hearing of 2 causes a nested call, hence 2, 3. The end of the outer
        // claim changes nothing, as 3 still covers it.
        if (now == 2) inside.Set(*self, 3);
        if (now == 1) throw BadArgument("the listener fails");
    });
    self = &value;
    {
        Claim<int> claim(value, 1);
        EXPECT_TRUE(told.empty()) << "the same value is no change";
        claim.Set(value, 2);
        value = 1;
    }
    EXPECT_EQ(told, (std::vector{2, 3}));
    inside.End();
    EXPECT_EQ(told, (std::vector{2, 3, 1}));
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("the listener fails")));
}

TEST(ClaimedTest, ValueMayBeDestroyedInItsOwnListener) {
    Claim<int> first, second;
    std::unique_ptr<Claimed<int>> value;
    value = std::make_unique<Claimed<int>>(2, [&](int now) {
        if (now != 2) return;
        // Ending the claim for 3 brings back 2 and leads here. The value dies during its own call,
        // and then a claim on it ends.
        value.reset();
        first.End();
    });
    first.Set(*value, 2);
    second.Set(*value, 3);
    second.End();
    EXPECT_FALSE(value);
    EXPECT_FALSE(first);
}

struct Lamp {
    Claimed<float> brightness = 1;
    BOOST_DESCRIBE_CLASS(Lamp, (), (brightness), (), ())
};

TEST(ClaimedTest, ReflectedFieldIsSavedAndCopiedWithoutItsClaims) {
    const Type& type = TypeOf<Lamp>();
    Lamp lamp, copy;
    ASSERT_TRUE(type.FindField("brightness"));
    type.FindField("brightness")->Set(&lamp, 0.5f);
    Claim<float> claim(lamp.brightness, 9);
    type.Copy(&copy, &lamp);
    EXPECT_EQ(copy.brightness, 0.5f);
    EXPECT_EQ(type.FindField("brightness")->Get(&lamp).As<float>(), 0.5f);
}

}  // namespace
}  // namespace engine
