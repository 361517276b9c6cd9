#include "client/entity/kinds/PlayerPet.h"
#include "tests/CountAllocations.h"
#include "tests/gamestate/ai/MindWorld.h"

namespace client {
namespace {

// A pet that only counts its walk commands.
struct Hound : PlayerPet {
    int walks = 0;
    eWalkCommandResult CommandWalk(const Vec3&, bool, int) override {
        ++walks;
        return eWalkCommandResult::eOK;
    }
    BOOST_DESCRIBE_CLASS(Hound, (PlayerPet), (), (), ())
};

}  // namespace

TEST(AllocationTest, ChasingAllocatesNothing) {
    MindWorld world;
    Register<Hound>("Hound");
    auto& hound = world.Create<Hound>(TYPE_PLAYER_PET, 90);
    hound.SetEntityWorld(world.entities.get());
    hound.SetLocationXZ(33, 32);
    hound.InitAIProperty();
    hound.SetCampValue(0);
    world.Teach(hound);
    Creature& wolf = world.Wolf({32, 0, 46});
    world.Battle(&wolf);
    world.Live(0.2f);
    hound.SetCurrentTarget(&wolf, false);
    ASSERT_TRUE(hound.StartAI("chase", 1));
    AIStateManagerGroup& mind = *hound.AIState();
    auto think = [&](int times) {
        for (int i = 0; i < times; ++i) {
            Time::SetRealTime(Time::realTime() + 0.05);
            mind.OnUpdate();
        }
    };
    think(2);
    hound.walks = 0;
    const int64_t before = allocations;
    think(100);
    EXPECT_EQ(allocations - before, 0);
    EXPECT_EQ(hound.walks, 100);
    EXPECT_EQ(hound.CurrentAIState(), "chase");
}

}  // namespace client
