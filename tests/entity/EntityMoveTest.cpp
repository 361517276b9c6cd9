#include "client/entity/modules/ColliderModule.h"
#include "client/entity/world/EntityMoveExtend.h"
#include "client/entity/world/EntityPhysicsExtend.h"
#include "client/entity/world/Force.h"
#include "client/frame/config/OptionInterface.h"
#include "client/net/NetworkManager.h"
#include "engine/tween/Tween.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

using testing::HasSubstr;

struct EntityMoveTest : testing::Test {
    ManagedWorld world;
    NetWorkService service;
    EntityMoveTest() {
        NetworkManager::Instance().SetNetWorkService(&service);
        OptionInterface::Physics_CastForwardRadiusOffset = 0.5f;
    }
    ~EntityMoveTest() override {
        NetworkManager::Release();
        OptionInterface::Physics_CastForwardRadiusOffset = 1;
    }

    Creature& Stand(const Vec3& place) {
        Creature& made = world.Spawn(TYPE_MONSTER, place);
        made.sceneObject().SetLayer(SceneDefault::LAYER_ACTOR);
        made.colliderModule()->Setup(0, 1, 0, 0.5f, 2);
        return made;
    }
};

}  // namespace

TEST_F(EntityMoveTest, FreePathIsFoundAroundOtherCreatures) {
    Creature& wolf = Stand({20, 0, 20});
    float x = 7, z = 7;
    EXPECT_TRUE(EntityPhysicsExtend::CanPassThroughForward(wolf, Vec3::forward, 10, x, z));
    EXPECT_EQ(x, 7);
    Creature& tree = Stand({20, 0, 25});
    EXPECT_TRUE(EntityPhysicsExtend::CanPassThroughForward(wolf, Vec3::forward, 10, x, z))
        << "the path must end in front of the obstacle";
    EXPECT_NEAR(z, 24, 0.1f);
    EXPECT_TRUE(EntityPhysicsExtend::CanPassThroughForward(wolf, Vec3::forward, 2, x, z));
    x = 7;
    EXPECT_TRUE(EntityPhysicsExtend::CanPassThroughForwardButTarget(wolf, 5, Vec3::forward, 10, x, z));
    EXPECT_EQ(x, 7) << "a creature that isn't the target must not block the path";
    EXPECT_TRUE(EntityPhysicsExtend::CanPassThroughForwardButTarget(wolf, tree.handle(), Vec3::forward, 10, x, z));
    EXPECT_NEAR(x, 20, 0.3f);

    EXPECT_EQ(EntityPhysicsExtend::RayCastPosition(wolf, {20, 0, 25}), &tree);
    EXPECT_EQ(EntityPhysicsExtend::RayCastPosition(wolf, {20, 0, 20}), nullptr);
    Vec3 escape;
    EXPECT_FALSE(EntityPhysicsExtend::GetEscapePos(wolf, escape, 3));
    Stand({20.4f, 0, 20});
    EXPECT_TRUE(EntityPhysicsExtend::GetEscapePos(wolf, escape, 3));
    EXPECT_NEAR(escape.x, -3, 0.01f);
    EXPECT_FALSE(EntityPhysicsExtend::CanPassThroughForward(wolf, Vec3::forward, 10, x, z));
    EXPECT_EQ(z, 0);
    EXPECT_TRUE(wolf.entityCollider3D()->enabled());
}

TEST_F(EntityMoveTest, ThrownCreatureRisesFallsAndBounces) {
    int landed = 0;
    Force blow(0, 2, 0.5f, 0.4f, 5, Ease::Linear, [&] { ++landed; });
    float highest = 0, time = 0;
    std::vector<float> tops;
    for (float last = 0; blow.IsUseful() && time < 10; time += 0.01f) {
        const float height = blow.Tick(0.01f);
        if (height < last && highest > 0) tops.push_back(std::exchange(highest, -1));
        highest = height > last ? height : highest;
        last = height;
    }
    EXPECT_EQ(landed, 1);
    ASSERT_GE(tops.size(), 3u);
    EXPECT_NEAR(tops[0], 2, 0.1f);
    EXPECT_NEAR(tops[1], 0.8f, 0.15f);
    EXPECT_LT(time, 4);
}

TEST_F(EntityMoveTest, EndingAMoveTweenKeepsAWalkInProgress) {
    Creature& wolf = Stand({20, 0, 20});
    for (bool walks : {false, true}) {
        if (walks) wolf.CommandWalk({30, 0, 40}, true, 1);
        wolf.StartMoveTween({24, 0, 20}, Ease::Linear, 4, true);
        EXPECT_TRUE(wolf.IsMoving());
        wolf.EndMoveTween(false);
        EXPECT_EQ(wolf.IsMoving(), walks);
    }
}

TEST_F(EntityMoveTest, JumpLeavesTheGroundAndReturnsToIt) {
    Tweens::Install(world);
    Creature& wolf = Stand({20, 0, 20});
    for (bool forceGround : {false, true}) {
        wolf.StartJumpTween({24, 0, 20}, 2, 1, Ease::Linear, 4, forceGround);
        float highest = 0;
        for (int i = 0; i < 25; ++i) {
            world.Frame(0.05f);
            highest = std::max(highest, wolf.GetPosition3D().y);
        }
        EXPECT_FALSE(wolf.HasMoveTween());
        EXPECT_NEAR(highest, 2, 0.1f) << forceGround;
        EXPECT_TRUE(wolf.isOnGround());
        EXPECT_NEAR(wolf.GetPosition3D().y, 0, 0.01f);
        wolf.SetLocationXZ(20, 20);
    }
}

TEST_F(EntityMoveTest, CreatureComesUpWhereItWasSinking) {
    Tweens::Install(world);
    Creature& wolf = Stand({20, 0, 20});
    wolf.StartSink(2, Ease::Linear, 1);
    world.Frame(0.5f);
    EXPECT_NEAR(wolf.GetPosition3D().y, -0.5f, 0.01f);
    wolf.EndMoveTween(true);
    EXPECT_EQ(wolf.GetPosition3D(), Vec3(20, 0, 20));
}

TEST_F(EntityMoveTest, AllWalkersStopWhenTheMapChanges) {
    Creature& wolf = Stand({20, 0, 20});
    Creature& sheep = Stand({24, 0, 20});
    Creature& goat = Stand({28, 0, 20});
    world.scripts.Run("heard = ''");
    for (Creature* each : {&wolf, &sheep, &goat}) {
        each->SetLuaTable(world.Script("return {OnEntityEvent = function(self, id) heard = heard .. id end}"));
        ASSERT_EQ(each->CommandWalk({30, 0, 40}, true, 1), eWalkCommandResult::eOK);
    }
    DestroyImmediate(sheep.sceneObject());
    goat.StopMove(true, true);
    EntityMoveExtend::StopWalkers();
    EXPECT_EQ(world.scripts.Table("_G").Get<std::string>("heard"), "2") << "only the wolf must be notified";
    EXPECT_FALSE(wolf.IsWalking());
}

TEST_F(EntityMoveTest, DebugViewShowsConditionsAttributesAndBuffs) {
    Creature& wolf = Stand({20, 0, 20});
    wolf.SetIsKickable(true);
    auto buff = otherPlayerbufferStruct::Create();
    buff->id = 12;
    wolf.EntityAttr()->buffs.push_back(buff);
    const std::string view = wolf.GetOpenAttrBufferViewContent();
    EXPECT_THAT(view, HasSubstr("\tAbnormalConditions:eKickable\n"));
    EXPECT_THAT(view, HasSubstr("\t[2]=2000\n"));
    EXPECT_THAT(view, HasSubstr("\thandle = 0 id = 12 count = 0 reset_time = 0 layer = 0\n"));
}

}  // namespace client
