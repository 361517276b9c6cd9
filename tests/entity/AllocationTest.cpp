#include "tests/CountAllocations.h"

#include "tests/entity/MonsterMarch.h"

namespace client {

TEST(EntityAllocation, IdleAndWalkingMonstersAllocateNothing) {
    MonsterMarch<TestWorld> march(60);
    auto walk = [&] {
        for (int i = 0; i < 2 * march.framesOfAWalk; ++i) march.Step();
    };
    walk();
    const int arrivals = march.CountOf("arrivals");
    const int64_t before = allocations;
    walk();
    EXPECT_EQ(allocations - before, 0);
    EXPECT_EQ(march.CountOf("arrivals") - arrivals, 60) << "thirty monsters must arrive twice";
}

}  // namespace client
