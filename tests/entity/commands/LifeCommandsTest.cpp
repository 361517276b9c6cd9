// Behaviours for special occasions: a script's request, a hit, birth and death.
#include "client/entity/commands/LifeCommands.h"

#include "client/entity/commands/AnyCommand.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/tables/SharedTable.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct LifeCommandsTest : testing::Test {
    ActingWorld world;
    TestHero& hero = world.hero;
    ActionRunner& runner = *hero.mainActionRunner();

    LifeCommandsTest() {
        for (int id : {1, 7, 10, 13}) world.AddBehaviour(id, R"({"UntilTrue": {"BoolValue": "#CAST"}})");
        EntityLookup& lookup = SceneObject::Create("world").AddComponent<EntityLookup>();
        lookup.AddEntity(hero.handle(), hero);
    }
};

TEST_F(LifeCommandsTest, CallerIsNotifiedWhenItsBehaviourEnds) {
    std::vector<std::string> told;
    hero.CommandAny(7, 0, nullptr, [&] { told.push_back("end"); }, [&] { told.push_back("complete"); });
    world.Frame(0.1f);
    EXPECT_THAT(told, IsEmpty());
    runner.SetSharedVariable(B_CAST, true);
    world.Frames(2);
    EXPECT_THAT(told, ElementsAre("end", "complete"));

    hero.CommandAny(7, 0, nullptr, [&] { told.push_back("end"); }, [&] { told.push_back("complete"); });
    world.Frame(0.1f);
    hero.StopMainCommand();
    EXPECT_THAT(told, ElementsAre("end", "complete", "complete"));
    EXPECT_EQ(runner.CurrentTaskStatus(), ActionStatus::Inactive);

    int ticks = 0;
    // This behaviour doesn't exist.
    hero.CommandAny(999, 0, [&](AnyCommand&) { return ++ticks == 3; }, nullptr, nullptr);
    world.Frames(5);
    EXPECT_EQ(ticks, 3);
    hero.CommandAny(999, 0);
    world.Frame(0.1f);
    EXPECT_TRUE(hero.IsIdle());
}

TEST_F(LifeCommandsTest, HitReactionDoesNotInterruptOtherBehaviours) {
    hero.CommandHitReact(false);
    EXPECT_EQ(hero.CurrentMainCommand()->CommandTag(), eCommandTag::eHitReact);
    world.Frame(0.1f);
    hero.CommandHitReact(false);
    EXPECT_THAT(hero.TakeDone(), ElementsAre(fmt::format("animation {} x1.00", ActorAnimationID::getHit)));
    hero.CommandTurn(90);
    EXPECT_EQ(hero.CurrentMainCommand()->CommandTag(), eCommandTag::eTurn);
    hero.StopMainCommand();
    hero.CommandAny(7, 0);
    EXPECT_EQ(hero.CurrentMainCommand()->CommandTag(), eCommandTag::eNone);
}

TEST_F(LifeCommandsTest, DeathBehaviourWaitsForTheBodyToLoad) {
    hero.isBodyLoaded = false;
    hero.CommandDead(false, 0, 0);
    world.Frames(3);
    EXPECT_TRUE(hero.m_IsDeadCommandRunning && !runner.isUpdating());
    hero.isBodyLoaded = true;
    world.Frames(2);
    EXPECT_TRUE(runner.isUpdating());
    EXPECT_FALSE(hero.GetSelectableWithLogic());
    runner.SetSharedVariable(B_CAST, true);
    world.Frames(2);
    EXPECT_FALSE(hero.m_IsDeadCommandRunning);
}

TEST_F(LifeCommandsTest, DeadCreatureCanBeThrownAwayByItsKiller) {
    TestHero& killer = world.Create<TestHero>();
    EntityLookup& lookup = SceneObject::Create("stage").AddComponent<EntityLookup>();
    for (TestHero* each : {&hero, &killer}) {
        lookup.AddEntity(each->handle(), *each);
        each->SetEntityWorld(&lookup);
    }
    hero.SetLocationXZ(10, 10);
    hero.BodySpeedWeight = 20;
    auto die = [&](float x, float z, int type, int distance) {
        killer.SetLocationXZ(x, z);
        killer.SetDir(90);
        auto death = CommandPool::Spawn<DeadCommand>();
        death->Init(
            hero, 1, 1000,
            {.SkillID = 5, .skillBehaviorID = 7, .KickDis = distance, .KickType = type, .killer = killer.handle()});
        hero.RunCommand(std::move(death));
        return runner.GetSharedVariable<bool>(B_ISMOVE) ? runner.GetSharedVariable<Vec3>(V_MOVETO) : Vec3::zero;
    };
    EXPECT_LT(Distance(die(10, 4, 1, 300), {10, 0, 12.4f}), 0.001f);
    EXPECT_LT(Distance(die(10, 4, 0, 300), {12.4f, 0, 10}), 0.001f);
    EXPECT_EQ(die(10.05f, 10, 1, 300), Vec3::zero);
    EXPECT_EQ(die(10, 4, 1, 0), Vec3::zero);
    EXPECT_EQ(runner.GetSharedVariable<int>(N_BEHAVIORID), 1);
    lookup.RemoveEntity(killer.handle(), 0, false);
    EXPECT_EQ(die(10, 4, 1, 300), Vec3::zero);
}

TEST_F(LifeCommandsTest, NewbornCreatureCannotBeSelected) {
    monstertype type;
    type.id = 3;
    type.born_invincible = true;
    TableOf<monstertype>().CreateData(0);
    TableOf<monstertype>().Add(type);
    hero.config.emplace().monsterType = 3;
    auto born = CommandPool::Spawn<BornCommand>();
    born->Init(hero, 13, 700, 2.5f, 0, 44);
    hero.RunCommand(std::move(born));
    EXPECT_EQ(runner.GetSharedVariable<float>(F_WAIT), 2.5f);
    EXPECT_EQ(runner.GetSharedVariable<int>(N_SOUNDID), 44);
    EXPECT_FALSE(hero.IsSelectable());
    runner.SetSharedVariable(B_CAST, true);
    world.Frames(2);
    EXPECT_TRUE(hero.IsIdle() && hero.IsSelectable());
}

}  // namespace
}  // namespace client
