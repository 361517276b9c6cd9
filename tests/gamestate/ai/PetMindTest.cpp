#include "tests/gamestate/ai/MindWorld.h"

namespace client {

struct PetMindTest : testing::Test {
    MindWorld world;
};

TEST_F(PetMindTest, PetFollowsItsOwner) {
    for (int machine : {0, 1}) {
        Creature& pet = world.Pet({38, 0, 32});
        EXPECT_TRUE(pet.StartAI("idle", machine));
        world.Live(6);
        EXPECT_LT(pet.Distance2D(world.player), 1) << machine;
        EXPECT_EQ(pet.CurrentAIState(), "idle");
        PlayerAvatarControl::SetPlayerAvatar(&world.player);  // the server may announce the player again
        world.player.SetLocationXZ(28, 40);
        world.Live(8);
        EXPECT_LT(pet.Distance2D(world.player), 1) << machine;
        EXPECT_FALSE(pet.IsMoving());
        world.player.SetLocationXZ(32, 32);
        world.Remove(pet);
    }
}

// Its own speed is 6 metres per second.
TEST_F(PetMindTest, PetWalksAndStopsWithItsOwner) {
    for (int machine : {0, 1}) {
        for (const float pace : {2.0f, 5.0f}) {
            world.player.SetLocationXZ(32, 10);
            Creature& pet = world.Pet({32, 0, 10});
            pet.StartAI("idle", machine);
            world.Live(1);
            world.player.SetMoveSpeed(pace);
            world.player.CommandWalk({32, 0, 32}, 1);
            world.Live(1);
            float slowest = pace, farthest = 0;
            Vec3 before = pet.GetPosition3D();
            world.Live(3, [&] {
                slowest = std::min(slowest, Distance(before, pet.GetPosition3D()) / 0.05f);
                farthest = std::max(farthest, pet.Distance2D(world.player));
                before = pet.GetPosition3D();
            });
            EXPECT_GT(slowest, pace * 0.8f) << machine << " " << pace;
            EXPECT_LT(farthest, 0.7f) << machine << " " << pace;
            world.player.StopMove(true, true);
            world.Live(0.1f);
            before = pet.GetPosition3D();
            world.Live(1);
            EXPECT_LT(Distance(before, pet.GetPosition3D()), 0.01f) << "must stop with its owner, too";
            world.Remove(pet);
        }
    }
}

TEST_F(PetMindTest, PetKeepsUpWithAnOwnerWhoTurnsAllTheTimeAndLooksElsewhere) {
    world.player.SetMoveSpeed(4);
    world.player.SetChangeDirOptions(false, false);
    for (int machine : {0, 1}) {
        Creature& pet = world.Pet(world.player.GetPosition3D());
        pet.StartAI("idle", machine);
        float heading = 0, farthest = 0;
        int paths = 0, last = 0;
        world.Live(4, [&] {
            const Vec3 way = HeadingDirection(heading += 9);
            world.player.CommandWalk(world.player.GetPosition3D() + way * 4, true, 1);
            farthest = std::max(farthest, pet.Distance2D(world.player));
            const Command* walk = pet.RunningMoveCommand();
            paths += walk && std::exchange(last, walk->guid) != walk->guid;
        });
        EXPECT_LT(farthest, 1) << machine;
        EXPECT_LE(paths, 21) << "the server hears of each";
        world.player.StopMove(true, true);
        world.Remove(pet);
    }
}

TEST_F(PetMindTest, PetStaysOnItsOwnersSideOfAWall) {
    SceneObject& wall = SceneObject::Create("wall");
    wall.transform().SetPosition({32, 0, 40});
    wall.AddComponent<NavMeshObstacle>([](NavMeshObstacle& each) { each.size = {50, 4, 0.5f}; });
    world.Live(1);
    for (int machine : {0, 1}) {
        world.player.SetLocationXZ(32, 30);
        Creature& pet = world.Pet({32, 0, 30});
        pet.StartAI("idle", machine);
        world.player.CommandWalk({32, 0, 39}, 1);
        float farthest = 0;
        world.Live(3, [&] { farthest = std::max(farthest, pet.Distance2D(world.player)); });
        EXPECT_LT(farthest, 1) << machine;
        world.Remove(pet);
    }
    DestroyImmediate(wall);
}

TEST_F(PetMindTest, PetKeepsUpWithAnOwnerWhoWalksAroundAWall) {
    SceneObject& wall = SceneObject::Create("wall");
    wall.transform().SetPosition({32, 0, 40});
    wall.AddComponent<NavMeshObstacle>([](NavMeshObstacle& each) { each.size = {50, 4, 0.5f}; });
    world.Live(1);
    for (int machine : {0, 1}) {
        world.player.SetLocationXZ(55, 38);
        Creature& pet = world.Pet({55, 0, 38});
        pet.StartAI("idle", machine);
        world.player.CommandWalk({25, 0, 43}, 1);
        world.Live(3);
        EXPECT_GT(world.player.GetPosition3D().z, 40) << "must be on the last part of his way";
        float farthest = 0;
        world.Live(1, [&] { farthest = std::max(farthest, pet.Distance2D(world.player)); });
        EXPECT_LT(farthest, 1) << machine;
        world.player.StopMove(true, true);
        world.Remove(pet);
    }
    DestroyImmediate(wall);
}

// Otherwise, it would freeze in mid-stride.
TEST_F(PetMindTest, PetStandsWhileItsOwnerComesToIt) {
    world.player.SetMoveSpeed(3);
    for (int machine : {0, 1}) {
        world.player.SetLocationXZ(32, 10);
        Creature& pet = world.Pet({32, 0, 20});
        pet.StartAI("idle", machine);
        world.player.CommandWalk({32, 0, 32}, 1);
        world.Live(1);
        EXPECT_FALSE(pet.IsMoving()) << machine;
        world.Live(4);
        EXPECT_LT(pet.Distance2D(world.player), 1) << machine << ": it goes along as soon as he is there";
        world.player.StopMove(true, true);
        world.Remove(pet);
    }
}

TEST_F(PetMindTest, PetThatWaitsForASlowOwnerStopsWithHim) {
    world.player.SetMoveSpeed(0.2f);
    for (int machine : {0, 1}) {
        world.player.SetLocationXZ(32, 10);
        Creature& pet = world.Pet({32, 0, 10});
        pet.StartAI("idle", machine);
        world.player.CommandWalk({32, 0, 32}, 1);
        world.Live(3);
        const Vec3 ahead = pet.GetPosition3D() + Vec3{0, 0, 0.9f};
        pet.SetLocationXZ(ahead.x, ahead.z);
        world.Live(0.3f);
        world.player.StopMove(true, true);
        world.Live(3);
        EXPECT_FALSE(pet.IsMoving()) << machine;
        world.Remove(pet);
    }
}

TEST_F(PetMindTest, PetStandsElsewhereIfItsPlaceIsUnreachable) {
    world.player.SetLocationXZ(64.3f, 32);
    Creature& pet = world.Pet({64, 0, 32});
    pet.StartAI("idle", 0);
    world.Live(4);
    EXPECT_FALSE(pet.IsMoving());
    EXPECT_GT(pet.Distance2D(world.player), 0.8f) << "the pet must not stand inside its owner";
    world.Remove(pet);
}

TEST_F(PetMindTest, PetFollowsItsOwnerWhileThereIsNoEnemy) {
    Creature& villager = world.Wolf({34, 0, 34});
    villager.SetCampValue(EntityDefines::MainPlayerAndPetCampValue);
    for (int option : {0, 1}) {
        world.player.SetCurrentTarget(option == 1 ? &villager : nullptr, false);
        // The villager is no enemy. In the first round the player fights it, in the second it is only the selected
        // target.
        world.Battle(option == 0 ? &villager : nullptr);
        Creature& pet = world.Pet({33, 0, 32});
        pet.StartAI("idle", 1);
        pet.AIState()->SetAIOption(1, AIDefines::option_aggressive, option);
        world.player.SetLocationXZ(32, 44);
        world.Live(6);
        EXPECT_LT(pet.Distance2D(world.player), 1) << option;
        world.player.SetLocationXZ(32, 32);
        world.Remove(pet);
    }
}

TEST_F(PetMindTest, PausedPetStaysPausedAfterATeleport) {
    BehaviorActionConfig::Instance().commonBehaviorConfig->CreateData(0);
    Creature& pet = world.Pet({36, 0, 32});
    for (bool stays : {true, false}) {
        pet.StartAI("idle", 0);
        if (stays) pet.PauseAI();
        pet.CommandTeleport(30, 30, 0, 1, 0, -1, false);
        EXPECT_TRUE(pet.IsTeleporting() && pet.HasAIModuleRunning() < 0)
            << "the AI must be stopped during the teleport";
        world.Live(0.2f);
        ASSERT_FALSE(pet.IsTeleporting());
        EXPECT_EQ(pet.HasAIModuleRunning() < 0, stays);
    }
    world.Remove(pet);
}

TEST_F(PetMindTest, PetChoosesItsTargetByItsAggressionSetting) {
    Creature& pet = world.Pet({33, 0, 32});
    Creature& attacked = world.Wolf({32, 0, 40});
    Creature& selected = world.Wolf({26, 0, 32});
    struct Case {
        int option;
        bool isInBattle, hasSelected;
        const Creature* target;
    };
    const Case cases[] = {{0, true, true, &attacked},  {0, false, true, nullptr}, {2, true, true, nullptr},
                          {1, false, true, &selected}, {1, true, false, nullptr}, {3, false, true, &selected},
                          {3, false, false, &selected}};  // Without a selected target, the pet takes the closer enemy.
    for (const Case& each : cases) {
        world.player.SetCurrentTarget(each.hasSelected ? &selected : nullptr, false);
        world.Battle(each.isInBattle ? &attacked : nullptr);
        pet.StartAI("idle", 1);
        pet.AIState()->SetAIOption(1, AIDefines::option_aggressive, each.option);
        const Creature* found = nullptr;
        pet.SetAIStateEventCallback(1, "idle", nullptr, [&] { found = pet.CurrentTarget(); }, nullptr);
        world.Live(0.2f);
        if (!found) found = pet.CurrentTarget();
        EXPECT_EQ(found, each.target) << &each - cases;
        pet.StopAI();
    }
}

TEST_F(PetMindTest, PetFightsBesideItsOwnerAndReturns) {
    Creature& pet = world.Pet({33, 0, 32});
    world.Teach(pet);
    Creature& wolf = world.Wolf({32, 0, 44});
    world.Battle(&wolf);
    pet.StartAI("idle", 1);
    EXPECT_GE(world.Casts(pet, 8).size(), 2u);
    EXPECT_EQ(pet.CurrentTarget(), &wolf);
    EXPECT_GT(pet.Distance2D(world.player), 4);

    // When the owner is too far away, the pet must stop fighting.
    world.player.SetLocationXZ(32, 12);
    std::vector<std::string> states;
    world.Live(9, [&] {
        if (states.empty() || states.back() != pet.CurrentAIState()) states.push_back(pet.CurrentAIState());
    });
    EXPECT_THAT(states, testing::Contains("escape_follow"));
    world.Battle(nullptr);
    world.Live(9);
    EXPECT_EQ(pet.CurrentAIState(), "idle");
    EXPECT_LT(pet.Distance2D(world.player), 1);
}

TEST_F(PetMindTest, DeadPetStaysWhereItFell) {
    Creature& wolf = world.Wolf({32, 0, 40});
    world.Battle(&wolf);
    for (int machine : {0, 1}) {
        Creature& pet = world.Pet({33, 0, 38});
        world.Teach(pet);
        pet.StartAI("idle", machine);
        world.Live(1);
        pet.CommandDead(false, 0, 0);
        pet.OnCommandDeadComplete();  // as at the end of a death behaviour
        const Vec3 place = pet.GetPosition3D();
        EXPECT_THAT(world.Casts(pet, 4), testing::IsEmpty()) << machine;
        EXPECT_LT(Distance(pet.GetPosition3D(), place), 0.01f) << machine;
        pet.CommandRelive();
        EXPECT_EQ(world.Casts(pet, 4).empty(), machine == 0) << "only a companion that fights goes on fighting";
        world.TakeComplaints();  // This world has no behaviour for the revival.
        world.Remove(pet);
    }
}

TEST_F(PetMindTest, PetHealsTheWoundedAndNotTheFallen) {
    Creature& healer = world.Pet({32, 0, 40});
    Creature& other = world.Pet({33, 0, 40});
    for (Creature* member : std::vector<Creature*>{&healer, &other, &world.player}) {
        member->EntityAttr()->SetULong(creature_def::P_MAXHP, 100);
        member->EntityAttr()->SetULong(creature_def::P_HP, member == &healer ? 100 : 50);
        AITeam::Register(EntityDefines::AIGroupPlayer, *member);
    }
    const AITeam& team = *AITeam::GetTeam(EntityDefines::AIGroupPlayer);
    EXPECT_EQ(team.FindTeammateByHPRate(healer, 0.8f), &other);
    other.CommandDead(false, 0, 0);
    EXPECT_EQ(team.FindTeammateByHPRate(healer, 0.8f), &world.player);
    world.Remove(healer);
    world.Remove(other);
}

}  // namespace client
