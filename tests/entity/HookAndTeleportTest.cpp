// Creatures that are carried by others or teleported. A creature that the server removes meanwhile stays until it has
// been put down or has arrived.
#include "client/common/components/TransformHook.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/BufferModel.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/subsystems/EntityTeleportSubSystem.h"
#include "engine/tween/Tween.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct Mule : Creature {
    bool hasActor() const override { return true; }
    BOOST_DESCRIBE_CLASS(Mule, (Creature), (), (), ())
};

struct Thrown : Creature {
    int behaviour = 0;
    bool CommandTeleport(float, float, int, int bid, float, float, bool) override { return behaviour = bid; }
    BOOST_DESCRIBE_CLASS(Thrown, (Creature), (), (), ())
};

struct Walker : Creature {
    int stops = 0;
    void SendMoveToServer(const Vec3&, const Vec3&, bool stopMove) override { stops += stopMove; }
    BOOST_DESCRIBE_CLASS(Walker, (Creature), (), (), ())
};

struct HookAndTeleportTest : testing::Test {
    ManagedWorld world;
    EntityManager& entities = *world.entities;

    HookAndTeleportTest() {
        Register<Mule>("Mule");
        TableOf<buffconfig>().CreateData(0);
        TableOf<skillaction>().CreateData(0);
        buffconfig row;
        row.id = 7;
        row.jsonData = R"({"hookHP": "saddle"})";
        row.DoneRead("");
        TableOf<buffconfig>().Add(std::move(row));
    }
    ~HookAndTeleportTest() {
        EntityTeleportSubSystem::entityTeleportCallback = nullptr;
        BufferModel::Release();
    }
    void Teleport(const Creature& who, EntityTeleportSubSystem::Teleport teleport) {
        entities.SubSystem<EntityTeleportSubSystem>()->HandleEntityTeleport(who.handle(), teleport);
    }
};

TEST_F(HookAndTeleportTest, BuffAttachesItsTargetToTheCaster) {
    Mule& mule = world.Create<Mule>(TYPE_NPC, 500);
    Creature& rider = world.Spawn(TYPE_MONSTER, {40, 0, 32});
    auto buff = otherPlayerbufferStruct::Create();
    buff->buff_handle = 1;
    buff->id = 7;
    buff->src_handle = 500;
    rider.buffs().AddBuffer(buff);
    EXPECT_TRUE(rider.GetAbnormalCondition(eAbnormalConditions::eBuffOnMountSeat));
    world.Frame(0.04f);
    entities.AddEntity(500, mule);
    world.Frame(0.04f);
    EXPECT_TRUE(rider.isOnGround()) << "the hook doesn't exist yet";
    auto& saddle = SceneObject::Create("saddle", &mule.transform()).AddComponent<TransformHook>();
    world.Frame(0.04f);
    EXPECT_EQ(saddle.targetNode(), &rider.transform());
    EXPECT_FALSE(rider.isOnGround());
    mule.SetLocationXZ(30, 30);
    world.Frames(100, 0.04f);
    EXPECT_EQ(rider.GetPosition2D(), mule.GetPosition2D());

    rider.buffs().RemoveBuffer(1, true);
    EXPECT_EQ(saddle.targetNode(), nullptr);
    EXPECT_TRUE(rider.isOnGround());
    EXPECT_FALSE(rider.GetAbnormalCondition(eAbnormalConditions::eBuffOnMountSeat));
}

TEST_F(HookAndTeleportTest, CreatureStopsWalkingWhenItIsCarried) {
    Mule& mule = world.Create<Mule>(TYPE_NPC, 500);
    SceneObject::Create("saddle", &mule.transform()).AddComponent<TransformHook>();
    Creature& rider = world.Spawn(TYPE_MONSTER, {40, 0, 32});
    rider.SetMoveSpeed(5);
    ASSERT_TRUE(rider.CommandServerWalk({50, 0, 32}, 1, false));
    world.Frames(2, 0.04f);
    ASSERT_TRUE(mule.Hook(0, rider, 0, "saddle"));
    world.Frames(2, 0.04f);
    EXPECT_FALSE(rider.IsWalking());
    EXPECT_FALSE(rider.IsMoving());
}

TEST_F(HookAndTeleportTest, CarriedCreatureIsAttachedAgainWhenItsCarrierReappears) {
    Mule& mule = world.Create<Mule>(TYPE_NPC, 500);
    entities.AddEntity(500, mule);
    auto& saddle = SceneObject::Create("saddle", &mule.transform()).AddComponent<TransformHook>();
    const auto hang = [&](Creature& who, int64_t handle) {
        auto buff = otherPlayerbufferStruct::Create();
        buff->buff_handle = handle;
        buff->id = 7;
        buff->src_handle = 500;
        who.buffs().AddBuffer(buff);
        world.Frames(2, 0.04f);
    };
    Creature &rider = world.Spawn(TYPE_MONSTER, {40, 0, 32}), &second = world.Spawn(TYPE_MONSTER, {41, 0, 32});
    hang(rider, 1);
    ASSERT_FALSE(rider.isOnGround());
    saddle.sceneObject().SetActive(false);  // The carrier is hidden.
    world.Frames(2, 0.04f);
    EXPECT_TRUE(rider.isOnGround());
    saddle.sceneObject().SetActive(true);
    world.Frames(2, 0.04f);
    EXPECT_EQ(saddle.targetNode(), &rider.transform());
    EXPECT_FALSE(rider.isOnGround());

    hang(second, 2);
    EXPECT_EQ(saddle.targetNode(), &second.transform());
    EXPECT_TRUE(rider.isOnGround()) << "another creature has taken the hook";
    rider.buffs().RevisitBuffer();
    world.Frames(3, 0.04f);
    EXPECT_EQ(saddle.targetNode(), &second.transform());
    rider.buffs().RemoveBuffer(1, true);
    EXPECT_EQ(saddle.targetNode(), &second.transform()) << "the first creature wasn't hooked any more";
    EXPECT_FALSE(second.isOnGround());

    entities.RemoveEntity(500, 0, false);
    EXPECT_TRUE(second.isOnGround());
    Mule& again = world.Create<Mule>(TYPE_NPC, 500);
    auto& next = SceneObject::Create("saddle", &again.transform()).AddComponent<TransformHook>();
    entities.AddEntity(500, again);
    world.Frames(2, 0.04f);
    EXPECT_EQ(next.targetNode(), &second.transform()) << "must be hooked again when the carrier returns";
}

// The server may add the next buff before it removes the previous one.
TEST_F(HookAndTeleportTest, CreatureStaysAttachedToItsCarrierUntilBothBuffsEnd) {
    Mule &mule = world.Create<Mule>(TYPE_NPC, 500), &other = world.Create<Mule>(TYPE_NPC, 501);
    std::map<int64_t, TransformHook*> saddles;
    for (Mule* each : {&mule, &other}) {
        const int64_t handle = each == &mule ? 500 : 501;
        entities.AddEntity(handle, *each);
        saddles[handle] = &SceneObject::Create("saddle", &each->transform()).AddComponent<TransformHook>();
    }
    for (const int64_t next : {500, 501}) {
        Creature& rider = world.Spawn(TYPE_MONSTER, {40, 0, 32});
        int64_t handle = 0;
        for (const int64_t carrier : {int64_t(500), next}) {
            auto buff = otherPlayerbufferStruct::Create();
            buff->buff_handle = ++handle;
            buff->id = 7;
            buff->src_handle = carrier;
            rider.buffs().AddBuffer(buff);
            world.Frames(2, 0.04f);
        }
        EXPECT_EQ(saddles[500]->targetNode() != nullptr, next == 500) << "only the latest carrier may hold it";
        rider.buffs().RemoveBuffer(1, true);
        world.Frames(2, 0.04f);
        EXPECT_EQ(saddles[next]->targetNode(), &rider.transform()) << next;
        EXPECT_FALSE(rider.isOnGround()) << next;
        EXPECT_TRUE(rider.GetAbnormalCondition(eAbnormalConditions::eBuffOnMountSeat)) << next;
        rider.buffs().RemoveBuffer(2, true);
        world.Frames(2, 0.04f);
        EXPECT_EQ(saddles[next]->targetNode(), nullptr);
        EXPECT_TRUE(rider.isOnGround());
    }
}

TEST_F(HookAndTeleportTest, CarrierOfThePlayerIsDrawnInAnyCrowd) {
    LocalPlayer::SetCreature(world.hero);
    Mule& mule = world.Create<Mule>(TYPE_NPC, 500);
    for (const char* point : {"hand", "saddle"})
        SceneObject::Create(point, &mule.transform()).AddComponent<TransformHook>();
    for (const char* point : {"hand", "saddle"}) {
        ASSERT_TRUE(mule.Hook(0, *world.hero, 0, point));
        EXPECT_FALSE(mule.enableDistanceEntityCountCull()) << point;
    }
}

TEST_F(HookAndTeleportTest, ReusedCreatureIsNotAttachedToItsFormerCarrier) {
    Mule& mule = world.Create<Mule>(TYPE_NPC, 500);
    auto& saddle = SceneObject::Create("saddle", &mule.transform()).AddComponent<TransformHook>();
    Creature& rider = world.Spawn(TYPE_MONSTER, {32, 0, 32});
    ASSERT_TRUE(mule.Hook(0, rider, 0, "saddle"));
    world.Frames(2, 0.04f);
    world.Remove(rider);
    Creature& next = world.Spawn(TYPE_MONSTER, {40, 0, 40});
    ASSERT_EQ(&next, &rider) << "expected the creature to be reused from the pool";
    next.SetLuaTable(world.Script("return {OnEntityEvent = function(self, id) heard = id end}"));
    world.Frames(20, 0.04f);
    EXPECT_EQ(next.GetPosition2D(), Vec2(40, 40));
    EXPECT_EQ(saddle.targetNode(), nullptr);
    EXPECT_EQ(world.scripts.Table("_G").Get<int>("heard"), 0)
        << "must not be notified of what happened to the previous use";
}

TEST_F(HookAndTeleportTest, TeleportEndsAWalkWithoutReportingAPosition) {
    Register<Walker>("Walker");
    Walker& wolf = world.Create<Walker>(TYPE_MONSTER, 500);
    entities.AddEntity(500, wolf);
    wolf.SetMoveSpeed(5);
    wolf.SetLocationXZ(20, 20);
    ASSERT_EQ(wolf.CommandWalk({40, 0, 20}, true, 1), eWalkCommandResult::eOK);
    world.Frames(3, 0.1f);
    Teleport(wolf, {.x = 1000, .z = 1000});
    EXPECT_EQ(wolf.GetPosition2D(), Vec2(10, 10));
    EXPECT_EQ(wolf.stops, 0) << "a reported position would make the server put the creature back";
    wolf.CommandWalk({40, 0, 20}, true, 1);
    world.Frames(3, 0.1f);
    wolf.ResetLocationFromServer(12, 12);
    EXPECT_EQ(wolf.stops, 0);
}

TEST_F(HookAndTeleportTest, ScriptsCanChangeOrHandleATeleport) {
    Creature& wolf = world.Spawn(TYPE_MONSTER, {34, 0, 32});
    std::optional<std::vector<int>> answer;
    EntityTeleportSubSystem::entityTeleportCallback = [&](int64_t, int, int, int, int, int) { return answer; };
    Teleport(wolf, {.x = 1000, .z = 1200, .endDir = 90});
    EXPECT_EQ(wolf.GetPosition2D(), Vec2(34, 32)) << "the script handles the teleport itself";
    answer = {0, 2000, 2200, 180, 0};
    Teleport(wolf, {.x = 1000, .z = 1200, .endDir = 90});
    EXPECT_EQ(wolf.GetPosition2D(), Vec2(20, 22));
    EXPECT_NEAR(wolf.Dir(), 180, 0.1f);
    answer = {0, 1, 2};
    EXPECT_THROW(Teleport(wolf, {.x = 1000, .z = 1200}), OutOfRange);
    EXPECT_EQ(wolf.GetPosition2D(), Vec2(20, 22));
}

TEST_F(HookAndTeleportTest, TeleportBehaviourPlaysForPlayerAndThrownCreatures) {
    skillaction action;
    action.id = 5;
    action.targetBehavior = 1200;
    action.DoneRead("");
    TableOf<skillaction>().Add(std::move(action));
    Register<Thrown>("Thrown");
    Thrown& wolf = world.Create<Thrown>(TYPE_MONSTER, 500);
    entities.AddEntity(500, wolf);
    Teleport(wolf, {.actionID = 5, .x = 1000, .z = 1000});
    EXPECT_EQ(wolf.GetPosition2D(), Vec2(10, 10));
    Teleport(wolf, {.actionID = 5, .x = 2000, .z = 2000, .type = EntityTeleportSubSystem::byKick});
    EXPECT_EQ(wolf.behaviour, 1200);
    EXPECT_EQ(wolf.GetPosition2D(), Vec2(10, 10)) << "the behaviour must move the creature there";
}

TEST_F(HookAndTeleportTest, ConfirmationDoesNotInterruptATeleportThatIsAlreadyPlaying) {
    Tweens::Install(world);
    auto& hero = world.Create<PlayerAvatar>(TYPE_MAIN_PLAYER, 500);
    entities.AddEntity(500, hero);
    hero.SetLocationXZ(20, 32);
    hero.teleportCommandAHeadID = 5;
    hero.StartJumpTween({30, 0, 32}, 2, 1, Ease::Linear, 5, true);
    world.Frames(5, 0.1f);
    Teleport(hero, {.actionID = 5, .x = 3000, .z = 3200, .type = EntityTeleportSubSystem::byPointAndResetCamera});
    EXPECT_EQ(hero.teleportCommandAHeadID, 0);
    world.Frames(20, 0.1f);
    EXPECT_NEAR(hero.GetPosition2D().x, 30, 0.01f);
}

TEST_F(HookAndTeleportTest, CreatureRemovedDuringATeleportStaysUntilItsEnd) {
    Creature& other = world.Spawn(TYPE_OTHER_PLAYER, {34, 0, 32});
    const int64_t handle = other.handle();
    world.hero->SetAbnormalCondition(eAbnormalConditions::eTeleported, true);
    entities.RemoveEntity(handle, 0, false);
    entities.RemoveEntity(handle, 0, false);
    EXPECT_NE(entities.FindEntity(handle), nullptr);
    auto again = EntityAttribute::Get<actor_attr>();
    again->set_type(TYPE_OTHER_PLAYER);
    again->set_handle(handle);
    EXPECT_FALSE(entities.CanEntityCreate(again));
    world.hero->SetAbnormalCondition(eAbnormalConditions::eTeleported, false);
    entities.OnPlayerTeleportFinish();
    EXPECT_NE(entities.FindEntity(handle), nullptr) << "the server has sent the creature again";

    other.SetAbnormalCondition(eAbnormalConditions::eTeleported, true);
    entities.RemoveEntity(handle, 0, false);
    other.TeleportImmediate(0, 10, 10, -1, false);
    other.SetAbnormalCondition(eAbnormalConditions::eTeleported, false);
    entities.OnPlayerTeleportFinish();
    EXPECT_EQ(entities.FindEntity(handle), nullptr);
}

}  // namespace
}  // namespace client
