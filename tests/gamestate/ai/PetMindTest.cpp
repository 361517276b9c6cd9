#include "tests/gamestate/ai/MindWorld.h"

namespace client {

struct PetMindTest : testing::Test {
    MindWorld world;
};

TEST_F(PetMindTest, FollowsItsOwner) {
    for (int machine : {0, 1}) {
        Creature& pet = world.Pet({38, 0, 32});
        EXPECT_TRUE(pet.StartAI("idle", machine));
        world.Live(6);
        EXPECT_LT(pet.Distance2D(world.player), 1) << machine;
        EXPECT_EQ(pet.CurrentAIState(), "idle");
        world.player.SetLocationXZ(28, 40);
        world.Live(8);
        EXPECT_LT(pet.Distance2D(world.player), 1) << machine;
        EXPECT_FALSE(pet.IsMoving());
        world.player.SetLocationXZ(32, 32);
        world.Remove(pet);
    }
}

}  // namespace client
