// Graphs play effects and take them away again.
#include "client/action/leaves/Leaves.h"
#include "tests/action/GraphWorld.h"
#include "tests/effects/EffectWorld.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {
namespace {

struct EffectLeavesTest : testing::Test {
    WithGraphs<WithEntities<EffectWorld>> world;
    Creature& hero = world.Create();

    EffectLeavesTest() { world.AddEffect(7, world.AddTemplate<ParticleSystemLoopController>("spark")); }
    int Playing() {
        world.Frames(3, 0.2f);  // what sleeps is gone by then
        return world.effects->EffectObjectCount();
    }
};

TEST_F(EffectLeavesTest, AnEffectStaysAsLongAsItsNodeSays) {
    world.Run(R"({"PlayEffectOnPosition": {"EffectID": 7, "Position": [3, 0, 4], "DelayRemoveTime": 1}})", &hero);
    EXPECT_EQ(world.Tick(), ActionStatus::Running);
    ASSERT_EQ(world.effects->EffectObjectCount(), 1);
    EXPECT_EQ(world.Tick(0.5f), ActionStatus::Running);
    EXPECT_EQ(world.Tick(0.6f), ActionStatus::Success);
    EXPECT_EQ(Playing(), 0);
}

TEST_F(EffectLeavesTest, AnotherNodeOfTheRunStopsIt) {
    world.Run(R"({"Sequence": [
        {"PlayEffectOnPosition": {"EffectID": 7, "EffectHandle": "#EFFECT_HANDLE"}},
        {"Wait": {"waitTime": 0.5}},
        {"StopEffect": {"EffectHandle": "#EFFECT_HANDLE", "DestroyEffect": true}}]})",
              &hero);
    world.Tick();
    EXPECT_EQ(Playing(), 1);
    for (int i = 0; i < 5; ++i) world.Tick(0.3f);
    EXPECT_EQ(Playing(), 0);
}

TEST_F(EffectLeavesTest, ItGoesWithTheRun) {
    world.Run(R"({"Parallel": [{"PlayEffectOnPosition": {"EffectID": 7, "RemoveWhenComplete": true}},
                               {"PlayEffectOnPosition": {"EffectID": 7}}, {"Idle": {}}]})",
              &hero);
    world.Tick();
    EXPECT_EQ(Playing(), 2);
    world.runner->Disable();
    EXPECT_EQ(Playing(), 1);
}

}  // namespace
}  // namespace client
