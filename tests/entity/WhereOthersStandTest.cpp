// Other creatures must be where the server has them, whatever the client showed when the message arrived.
#include "client/common/components/TransformHook.h"
#include "client/entity/commands/CastSkillCommand.h"
#include "client/entity/control/EntityMessages.h"
#include "client/entity/control/MoveControl.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/net/Protocols.h"
#include "tests/entity/SkillWorld.h"

namespace client {
namespace {

struct WhereOthersStand : testing::Test {
    SkillWorld world;
    Creature& boar = world.Wolf({20, 0, 20});

    WhereOthersStand() {
        MoveControl::Instance().StartupApplication();
        EntityMessages::Register();
        boar.SetMoveSpeed(2);
    }
    template <class... T>
    void Hear(uint8_t system, uint8_t message, const T&... fields) {
        PacketHolder packet = world.service.CreatePacket(system, message);
        (Protocols::Write(*packet, fields), ...);
        packet = packet->Copy();
        packet->Seek(SEEK_SET, 6);
        bool isExpensive = false;
        NetWorkService::OnRecvPacketHandler(world.service, system, message, *packet, isExpensive);
    }
    void Walks(Vec2 from, Vec2 to) {
        Hear(0, 9, boar.handle(), int(from.x * 100), int(from.y * 100), int(to.x * 100), int(to.y * 100));
    }
    // (0, 0): the cast doesn't move the boar.
    void Casts(uint16_t skill, Vec2 to) {
        Hear(5, 13, boar.handle(), skill, uint8_t(1), uint16_t(90), uint8_t(0), int(to.x * 100), int(to.y * 100));
    }
    float Off(Vec2 place) const { return Distance(boar.GetPosition2D(), place); }
};

TEST_F(WhereOthersStand, MisplacedCreatureIsMovedToTheServersPosition) {
    Walks({20.3f, 20}, {20.3f, 20});
    EXPECT_EQ(Off({20, 20}), 0) << "a small difference must not be corrected";
    Walks({24, 20}, {24, 20});
    EXPECT_EQ(Off({24, 20}), 0);
    Walks({30, 20}, {30, 40});
    world.Frames(10, 0.05f);
    EXPECT_NEAR(Off({30, 21}), 0, 0.11f) << "must walk on from the server's position";
    Walks({30, 18.5f}, {30, 40});
    EXPECT_NEAR(Off({30, 21}), 0, 0.11f) << "a difference that network delay explains must not be corrected";
    Walks({30, 17.5f}, {30, 40});
    EXPECT_NEAR(Off({30, 17.5f}), 0, 0.01f);
}

// The network delays some messages more than others, so that the boar is ahead of its stop, or hasn't reached it yet.
TEST_F(WhereOthersStand, CreatureReachesItsStopWithoutAJump) {
    for (const float off : {-0.8f, 0.8f}) {
        Walks({20, 20}, {30, 20});
        world.Frames(16, 0.05f);
        Vec2 before = boar.GetPosition2D();
        const Vec2 stop = before + Vec2{off, 0};
        Walks(stop, stop);
        for (int i = 0; i < 10; ++i) {
            world.Frame(0.05f);
            EXPECT_LT(Off(std::exchange(before, boar.GetPosition2D())), 0.11f) << off;
            EXPECT_NEAR(boar.TargetDir(), 90, 1) << "must not turn round for it";
        }
        EXPECT_NEAR(Off(stop), 0, 0.01f) << off;
        EXPECT_FALSE(boar.IsMoving());
        boar.SetLocationXZ(20, 20);
    }
    boar.SetLocationXZ(21.9f, 20);
    Walks({20, 20}, {22, 20});
    Walks({21, 20}, {21, 20});
    world.Frames(10, 0.05f);
    EXPECT_NEAR(Off({21, 20}), 0, 0.01f) << "must reach its stop even if it was far ahead";
    boar.SetLocationXZ(20, 20);
    Walks({20, 20}, {30, 20});
    world.Frames(16, 0.05f);
    Walks({20.8f, 20}, {20.8f, 20});
    boar.StopMove(true, true);
    EXPECT_EQ(Off({20.8f, 20}), 0) << "must be there if something interrupts it, such as a cast";
    Walks({20, 20}, {30, 20});
    world.Frames(16, 0.05f);
    Walks({20.8f, 20}, {20.8f, 20});
    world.Frame(0.05f);
    Walks({20.8f, 20}, {20.8f, 40});
    world.Frames(6, 0.05f);
    EXPECT_GT(boar.GetPosition2D().y, 20.5f) << "must walk on at once after a short stop";
    boar.SetLocationXZ(20, 20);
    Walks({20, 20}, {30, 20});
    world.Frames(16, 0.05f);
    Walks({20.8f, 20}, {20.8f, 20});
    boar.SetMoveSpeed(0);
    world.Frame(0.05f);
    EXPECT_EQ(Off({20.8f, 20}), 0) << "must not wait there if it can't walk any more";
    EXPECT_FALSE(boar.IsMoving());
}

TEST_F(WhereOthersStand, CreatureThatIsMovedOnTheWayToItsStopDoesNotWalkBack) {
    world.Add("leap", R"({"JumpToTarget": {"TargetPoint": [26, 0, 20], "ForwardSpeed": 9}})");
    common_behavior_config leap;
    leap.id = 10;
    leap.behavior = "leap";
    BehaviorActionConfig::Instance().commonBehaviorConfig->Add(leap);
    auto& carrier = engine::SceneObject::Create("carrier").AddComponent<TransformHook>();
    carrier.transform().SetPosition({26, 0, 20});
    const struct {
        const char* name;
        std::function<void()> moves;
        int animation;  // plays in the end
    } cases[] = {
        {"push", [&] { boar.StartMoveTween({26, 0, 20}, Ease::Linear, 8, true); }, ActorAnimationID::stand},
        {"leap", [&] { boar.DoBehavior(10); }, ActorAnimationID::jump},
        {"script", [&] { boar.SetLocationXZ(26, 20); }, ActorAnimationID::stand},
        {"carrier", [&] { carrier.SetTargetNode(&boar.transform()); }, ActorAnimationID::stand},
    };
    for (const auto& [name, moves, animation] : cases) {
        boar.SetLocationXZ(20, 20);
        Walks({20, 20}, {30, 20});
        world.Frames(16, 0.05f);
        Walks({20.8f, 20}, {20.8f, 20});
        world.Frame(0.05f);
        moves();
        world.Frames(60, 0.05f);
        EXPECT_NEAR(Off({26, 20}), 0, 0.01f) << name;
        EXPECT_FALSE(boar.IsMoving()) << name;
        EXPECT_EQ(boar.CurrentAnimationID(), animation) << name;
    }
}

TEST_F(WhereOthersStand, PushedCreatureStopsWhereTheServerSaysEvenIfItWasWalking) {
    Walks({20, 20}, {30, 20});
    world.Frames(4, 0.05f);
    boar.StartMoveTween({20, 0, 26}, Ease::Linear, 8, true);
    boar.StopMoveCommand(false);
    world.Frames(2, 0.05f);
    const Vec2 stop = boar.GetPosition2D();
    Walks(stop, stop);
    world.Frames(20, 0.05f);
    EXPECT_NEAR(Off(stop), 0, 0.02f);
}

// The companion of another player keeps its owner's pace, which is slower than its own, and reports a new path several
// times a second.
TEST_F(WhereOthersStand, CreatureThatWalksSlowerThanItCouldDoesNotWaitForItsNextPath) {
    boar.SetMoveSpeed(4);
    float slowest = 1;
    for (int i = 0; i < 120; ++i) {
        const float x = 20 + 0.16f * float(i);
        if (i % 5 == 0) Walks({x, 20}, {x + 2.4f, 20});
        const Vec2 before = boar.GetPosition2D();
        world.Frame(0.05f);
        slowest = std::min(slowest, Off(before));
    }
    EXPECT_GT(slowest, 0.1f);
    EXPECT_NEAR(Off({20 + 0.16f * 120, 20}), 0, 0.8f);
}

TEST_F(WhereOthersStand, HiddenCastStillMovesItsCasterToTheTarget) {
    world.Skill(7, {}, R"({"MoveTweenTo": {"TargetPoint": "#MOVETO", "MoveSpeed": 8, "IsOnGround": true}})");
    for (const bool walked : {false, true}) {
        walked ? Walks(boar.GetPosition2D(), {26, 20}) : Casts(7, {26, 20});
        world.Frames(4, 0.05f);
        EntityCullManager::m_IgnoreSkillNetPacket = true;
        Casts(7, {20, 26});
        EntityCullManager::m_IgnoreSkillNetPacket = false;
        world.Frames(80, 0.05f);
        EXPECT_EQ(Off({20, 26}), 0) << walked;
    }
}

// A stalled connection delivers the orders of a whole second in one frame.
TEST_F(WhereOthersStand, CastThatIsReplacedAtOnceStillMovesItsCasterToTheTarget) {
    for (int skill : {7, 8}) world.Skill(skill);
    Casts(7, {26, 20});
    Casts(8, {});
    EXPECT_EQ(Off({26, 20}), 0);
    Casts(7, {});
    Casts(8, {20, 26});
    Walks({20, 26}, {20, 30});
    world.Frame(0.05f);
    EXPECT_LT(Off({20, 26}), 0.2f);
}

TEST_F(WhereOthersStand, ChargedSkillMovesItsCasterOnlyWhenItIsReleased) {
    for (int skill : {7, 8}) world.Skill(skill, {}, R"({"Idle": {}})");
    boar.skills().CommandServerSkill(7, 1, 0, 26, 20, 0.5f, 0);
    world.Frame(0.05f);
    EXPECT_NEAR(boar.Dir(), 90, 1) << "must aim at the point";
    EXPECT_FALSE(boar.RunningSkillCommand()->isMoving());
    Casts(7, {20, 26});
    Casts(8, {});
    EXPECT_EQ(Off({20, 26}), 0) << "must get there even if the next cast arrives at once";
}

// A creature out of sight is updated once a second, but gets new paths more often.
TEST_F(WhereOthersStand, CreatureOutOfSightWalksAtTheRightSpeed) {
    world.Frames(3, 0.05f);
    EntityLODSettingData* level = boar.lodSetting();
    for (const int before : {3, 9, 16}) {  // how many frames after an update the first path arrives
        level->updateInterval = level->culledUpdateInterval = 1;
        boar.SetLocationXZ(20, 20);
        world.Frames(20 + before, 0.05f);
        for (int i = 0; i < 10; ++i) {
            Walks({20 + 0.6f * float(i), 20}, {60, 20 + float(i % 2)});
            world.Frames(6, 0.05f);
        }
        level->updateInterval = level->culledUpdateInterval = 0;
        world.Frame(0.05f);
        EXPECT_NEAR(Off({20, 20}), 3.05f * boar.MoveSpeed(), 0.1f) << before;
        Walks({20, 20}, {20, 20});
    }
}

// The server relies on the positions of creatures that this client controls, so these are updated in every frame, even
// out of sight.
TEST_F(WhereOthersStand, OwnPetOutOfSightWalksAtItsReportedSpeed) {
    Creature& pet = world.Spawn(TYPE_PLAYER_PET, {20, 0, 30});
    pet.SetMoveSpeed(4);
    world.Frames(3, 0.05f);
    EntityLODSettingData* level = pet.lodSetting();
    level->updateInterval = level->culledUpdateInterval = 1;
    ASSERT_EQ(pet.CommandWalk({50, 0, 30}, true, 1), eWalkCommandResult::eOK);
    for (int i = 1; i < 30; ++i) {
        world.Frame(0.05f);
        EXPECT_NEAR(pet.Distance2D(Vec3(20, 0, 30)), 0.2f * float(i), 0.01f);
    }
    pet.StopMove(true, true);
}

// The warning of an attack and the attacker itself have to be there before the damage.
TEST_F(WhereOthersStand, CreatureOutOfSightChargesInTime) {
    world.Skill(7, {}, R"({"Sequence": [{"Wait": {"waitTime": 0.3}},
                           {"MoveTweenTo": {"TargetPoint": "#MOVETO", "MoveSpeed": 16, "IsOnGround": true}}]})");
    world.Frames(3, 0.05f);
    EntityLODSettingData* level = boar.lodSetting();
    level->updateInterval = level->culledUpdateInterval = 1;
    world.Frames(3, 0.05f);
    EntityCullManager::m_IsCullSkill = false;
    Hear(5, 13, boar.handle(), uint16_t(7), uint8_t(1), uint16_t(90), uint8_t(0), 2600, 2000);
    EntityCullManager::m_IsCullSkill = true;
    world.Frames(18, 0.05f);
    EXPECT_EQ(Off({26, 20}), 0);
}

TEST_F(WhereOthersStand, ThrownCreatureIsThrownFromWhereItStands) {
    world.Skill(7, {}, R"({"Sequence": [{"Wait": {"waitTime": 1}},
                           {"MoveTweenTo": {"TargetPoint": "#MOVETO", "MoveSpeed": 16, "IsOnGround": true}}]})");
    Hear(5, 13, boar.handle(), uint16_t(7), uint8_t(1), uint16_t(90), uint8_t(0), 2600, 2000);
    world.Frames(4, 0.05f);
    ASSERT_TRUE(boar.CurrentMainCommand());
    Hear(0, 8, boar.handle(), 2000, 2000);
    Hear(26, 12, world.fighter->handle(), boar.handle(), 7, 0);
    world.Frames(40, 0.05f);
    EXPECT_EQ(Off({20, 20}), 0);
}

TEST_F(WhereOthersStand, TurningCreatureIsVisibleAsSoonAsTheCameraSeesIt) {
    EntityQualityConfigAsset& quality = *world.config->entityQualityConfigAsset;
    for (auto& level : quality.m_EntityLODSettingDataGroup[0]->m_EntityLODSettingDatas)
        level->culledUpdateInterval = 0.5f;
    quality.m_OutOfFrustumLOD->culledUpdateInterval = 0.5f;
    world.Frames(20, 0.05f);
    ASSERT_FALSE(boar.IsVisible());
    world.camera->transform().SetPosition({20, 2, 10});
    for (int i = 0; i < 5; ++i) {
        Walks(boar.GetPosition2D(), {20 + float(i % 2), 40});
        world.Frames(4, 0.05f);
    }
    EXPECT_TRUE(boar.IsVisible());
}

TEST_F(WhereOthersStand, StandingCreatureIsVisibleSoonAfterTheCameraHasTurned) {
    Transform& eye = world.camera->transform();
    eye.SetPosition({20, 2, 10});
    world.Frames(10, 0.05f);
    ASSERT_TRUE(boar.IsVisible());
    boar.lodSetting()->culledUpdateInterval = 0.5f;
    world.config->entityQualityConfigAsset->m_OutOfFrustumLOD->culledUpdateInterval = 0.5f;
    for (const int before : {2, 5, 9}) {  // how many frames after an update the camera turns
        eye.SetEulerAngles({0, 180, 0});
        world.Frames(20 + before, 0.05f);
        ASSERT_FALSE(boar.IsVisible());
        eye.SetEulerAngles({});
        world.Frames(4, 0.05f);
        EXPECT_TRUE(boar.IsVisible()) << before;
    }
}

// Rules for crowds hide only the bodies of other heroes, whose names and shadows stay.
TEST_F(WhereOthersStand, NameOfAHiddenCreatureWalksSmoothly) {
    world.camera->transform().SetPosition({20, 2, 10});
    world.Frames(10, 0.05f);
    ASSERT_TRUE(boar.IsVisible());
    boar.lodSetting()->culledUpdateInterval = 0.5f;
    boar.SetModelVisible(false, HideEntityReasonFlag::BlockRule, false);
    Walks({20, 20}, {20, 40});
    for (int i = 1; i < 20; ++i) {
        world.Frame(0.05f);
        EXPECT_NEAR(Off({20, 20}), 0.1f * float(i), 0.01f);
    }
}

TEST_F(WhereOthersStand, TrapOutOfSightWalksFromItsReportedPosition) {
    Creature& trap = world.Spawn(TYPE_OBJ, {20, 0, 30});
    trap.SetMoveSpeed(4);
    world.Frames(3, 0.05f);
    EntityLODSettingData* level = trap.lodSetting();
    ASSERT_TRUE(level);
    level->updateInterval = level->culledUpdateInterval = 1;
    world.Frames(16, 0.05f);
    trap.CommandServerWalk({50, 0, 30}, 1, false);
    world.Frames(10, 0.05f);
    level->updateInterval = level->culledUpdateInterval = 0;
    world.Frame(0.05f);
    EXPECT_NEAR(trap.Distance2D(Vec3(20, 0, 30)), 0.55f * 4, 0.01f);
}

TEST_F(WhereOthersStand, CastContinuesIfTheServersPositionMatches) {
    world.Skill(7, {}, R"({"Sequence": [
        {"MoveTweenTo": {"TargetPoint": "#MOVETO", "MoveSpeed": 16, "IsOnGround": true}}, {"Wait": {"waitTime": 1}}]})");
    Hear(5, 13, boar.handle(), uint16_t(7), uint8_t(1), uint16_t(90), uint8_t(0), 2600, 2000);
    world.Frames(4, 0.05f);
    Hear(0, 8, boar.handle(), 2603, 2000);
    EXPECT_TRUE(boar.CurrentMainCommand());
    Hear(0, 8, boar.handle(), 2000, 2000);
    EXPECT_FALSE(boar.CurrentMainCommand());
    EXPECT_EQ(Off({20, 20}), 0);
}

}  // namespace
}  // namespace client
