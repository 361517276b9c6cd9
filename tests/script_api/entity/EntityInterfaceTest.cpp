#include "client/script_api/entity/EntityInterface.h"

#include "tests/script_api/entity/EntityScripts.h"

namespace client {
namespace {

using testing::HasSubstr;

struct EntityInterfaceTest : testing::Test {
    EntityScripts world;
    EntityInterfaceTest() { world.Options(TYPE_MONSTER); }
};

TEST_F(EntityInterfaceTest, ScriptsCreateAndRemoveTheirOwnEntities) {
    EntityInterface::s_handles = 0;
    EXPECT_TRUE(world.Eval<bool>("E.GenerateClientHandle() == Int64('1970324836974593')"));
    world.scripts.Run(R"(
        record = E.GenMonsterAttr("Wolf", 120, 1.5, -2.25, 90.7, 7, 1)
        Wolf = {OnRemove = function() gone = true end}
        wolf = E.CreateClientEntity(record, Wolf, false)
        drop = E.GenClientDropAttr("clientDropObject", 1, 30, 5, 1200, 800, 15))");
    EXPECT_EQ(world.Eval("record.name .. record.body .. ' ' .. record.x .. ' ' .. record.y .. ' ' .. record.dir"),
              "Wolf120 150 -225 90");
    EXPECT_EQ(world.Eval("drop.x .. ' ' .. drop.drop_award_id .. ' ' .. drop.drop_count"), "1200 30 5");
    EXPECT_TRUE(world.Eval<bool>("E.IsCreatureValid(wolf)"));
    Creature* wolf = world.entities->FindEntity(EntityInterface::firstClientHandle + 2);
    ASSERT_TRUE(wolf);
    EXPECT_EQ(wolf->lifeCycleState(), LifeCycleState::Active);

    world.scripts.Run("E.RemoveClientEntity(wolf, 0)");
    EXPECT_TRUE(world.Eval<bool>("gone and not E.IsCreatureValid(wolf)"));
    world.scripts.Run("E.RemoveClientEntity(wolf, 0)");
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(HasSubstr("RemoveClientNPC object not found :")));
    EXPECT_THAT(world.Refusal("E.CreateEntity(nil, -1)"), HasSubstr("without a record"));
}

TEST_F(EntityInterfaceTest, SecondCheckedEntityWithTheSameHandleIsRefused) {
    world.scripts.Run(R"(
        record = E.GenMonsterAttr("Wolf", 120, 32, 34, 0, 7, 1)
        always = E.CreateClientEntity(record, false)
        checked = E.CreateClientEntity(record, true))");  // replaces the first one
    EXPECT_TRUE(world.Eval<bool>("not E.IsCreatureValid(always) and E.IsCreatureValid(checked)"));
    const size_t before = world.entities->entities().size();
    EXPECT_THAT(world.Refusal("E.CreateClientEntity(record, true)"), HasSubstr("already"));
    EXPECT_EQ(world.entities->entities().size(), before);
    world.scripts.Run("E.RemoveAllClientEntity()");
    EXPECT_FALSE(world.Eval<bool>("E.IsCreatureValid(checked)"));
}

TEST_F(EntityInterfaceTest, ScriptsGetEntitiesAsTables) {
    Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 35});
    wolf.EntityAttr()->SetInt(creature_def::P_LEVEL, 12);
    wolf.EntityAttr()->set_name("Wolf");
    wolf.SetCollider2DFlag(1 << TYPE_MONSTER);
    world.scripts.Set("hero", world.hero->handle());
    world.scripts.Run(R"(
        E.SetEntityResultAttr(1, {6, 8, 14, -2, 10, 5})
        E.SetEntityResultAttr(2, {6})
        near, way = E.CollideClosestEntity(hero, 1, 2, true, true, 100)
        none, far = E.CollideClosestEntity(hero, 1, 2, true, false, 100)
        all = E.CollideEntity(1, 2, false, true, true, 0, 0))");
    EXPECT_EQ(world.Eval("near[8] .. near[-2] .. tostring(near[5]) .. near.pos.z .. ' ' .. way"), "12Wolfnil35 9");
    EXPECT_EQ(world.Eval<int>("near.cid"), wolf.objectLookupID);
    EXPECT_EQ(world.Eval("tostring(none) .. far .. #all .. #E.CollideEntity(1, 2, false, true, false, 0, 0)"),
              "nil10010");
    EXPECT_THAT(world.Refusal("E.GetEntityAttr(hero, 3, true)"), HasSubstr("there is no entity result 3"));
    EXPECT_NE(world.Refusal("E.GetEntityAttr(hero, 2, true)"), "");
    EXPECT_EQ(world.Eval("tostring(E.GetEntityAttr(Int64(5), 1, true))"), "nil");
}

}  // namespace
}  // namespace client
