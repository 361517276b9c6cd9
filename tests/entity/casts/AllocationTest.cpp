// Once they have been played a few times, a monster's cast and its result must not allocate memory.
#include "client/entity/casts/SkillControlActionRunner.h"
#include "tests/CountAllocations.h"
#include "tests/entity/SkillWorld.h"

namespace client {
namespace {

TEST(SkillAllocationTest, MonsterAttackAllocatesNothing) {
    SkillWorld world;
    world.Skill(
        7,
        [](skillconfig& skill, skillaction& action) {
            skill.delayTime = {{0, 100}, {0, 200}};
            action.effid = {99};
        },
        R"({"Sequence": [{"Wait": {"waitTime": 0.1}}, {"Wait": {"waitTime": 0.1}}]})");
    world.AddEffect(99, "");  // without a bundle: playing a real effect would allocate memory
    Creature& wolf = world.Wolf({36, 0, 32});
    const auto cast = [&](NetPacket& packet) {
        packet.WriteInt64(wolf.handle());
        packet.WriteUShort(7);
        packet.WriteByte(1);
        packet.WriteUShort(180);
        packet.WriteByte(0);
        packet.WriteInt(3600);
        packet.WriteInt(3200);
    };
    const auto result = [&](NetPacket& packet) {
        packet.WriteInt(7);
        packet.WriteInt(7);
        packet.WriteInt64(wolf.handle());
        packet.WriteUShort(90);
        packet.WriteInt(3200);
        packet.WriteInt(3200);
        packet.WriteInt(1);
        packet.WriteInt64(world.fighter->handle());
    };
    int casts = 0, results = 0;
    auto blow = [&] {
        world.Tell(13, std::cref(cast));
        casts += wolf.RunningSkillCommand() != nullptr;
        world.Tell(9, std::cref(result));
        world.Frame(0.05f);
        const auto* host = world.entities->GetComponent<SkillControlActionRunnerBriskBehaviour>();
        results += host ? host->runningCount() : 0;
        world.Frames(10, 0.05f);
    };
    for (int i = 0; i < 5; ++i) blow();
    const int64_t before = allocations;
    blow();
    EXPECT_EQ(allocations - before, 0);
    EXPECT_GT(before, 0);
    EXPECT_EQ(casts, 6);
    EXPECT_EQ(results, 6);
}

}  // namespace
}  // namespace client
