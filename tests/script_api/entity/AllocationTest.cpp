/*
 * Checks that a script can ask for a creature's speed, death and buff status a hundred times
 * without a counted allocation.
 */
#include "tests/CountAllocations.h"
#include "tests/script_api/entity/EntityScripts.h"

namespace client {

TEST(AllocationTest, QueryingACreatureAllocatesNothing) {
    EntityScripts world;
    Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 34});
    wolf.SetMoveSpeed(2);
    world.scripts.Run(R"(
        function Ask(id)
            local sum = 0
            for i = 1, 100 do
                sum = sum + E.Creature_MoveSpeed(id) + (E.Creature_IsDead(id) and 1 or 0) + E.Creature_GetBuffStatus(id, 3)
            end
            return sum
        end)");
    const ScriptFunction ask = world.scripts.Function("Ask");
    // Runs once before the count is read, so allocations made only on first use are left out of
    // it.
    EXPECT_EQ(ask.Call<int>(wolf.objectLookupID), 100);
    const int64_t before = allocations;
    EXPECT_EQ(ask.Call<int>(wolf.objectLookupID), 100);
    EXPECT_EQ(allocations - before, 0);
}

}  // namespace client
