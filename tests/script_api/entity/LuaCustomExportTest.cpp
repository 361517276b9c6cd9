#include "client/script_api/custom/LuaCustomExport.h"

#include "client/net/NetWorkProtocolParser.h"
#include "tests/script_api/entity/EntityScripts.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct LuaCustomExportTest : testing::Test {
    EntityScripts world;
    LuaCustomExportTest() {
        auto protocol = std::make_unique<NetWorkProtocolInfo>();
        protocol->attrstruct_typelookup["monster"] = {{5, eDataType::Int}, {-2, eDataType::String}};
        NetWorkProtocolParser::Instance().Use(std::move(protocol));
        LuaCustomExport::Bind();
        for (int kind : {TYPE_NPC, TYPE_OTHER_PLAYER}) world.Options(kind);
        world.scripts.Run("record = E.GenMonsterAttr('Guard', 12, 32, 34, 0, 7, 0)");
    }
    ~LuaCustomExportTest() override { NetWorkProtocolParser::Release(); }
};

TEST_F(LuaCustomExportTest, ScriptsCreateEntitiesWithTheirOwnTables) {
    world.scripts.Run("Guard = {name = 'guard'} id = CS.CreateNPC(record, 2, 2, -1, -1, Guard)");
    Creature* guard = world.entities->FindEntity(world.Handle(world.Eval<int>("id")));
    ASSERT_TRUE(guard);
    EXPECT_EQ(guard->entityType(), TYPE_NPC);
    world.scripts.Set("handle", guard->handle());
    world.scripts.Set("hero", world.hero->handle());
    EXPECT_EQ(world.Eval("CS.FindEntity(handle).name"), "guard");
    EXPECT_EQ(world.Eval<int>("select('#', CS.FindEntity(hero))"), 0);  // The player has no script table.

    const size_t before = world.entities->entities().size();
    EXPECT_THAT(world.Refusal("CS.CreateNPC(record, 0, 2, -1, -1, {})"),
                HasSubstr("Unknow EntityType TYPE_OTHER_PLAYER"));
    EXPECT_THAT(world.Refusal("CS.CreateNPC(record, 7, 2, -1, -1, {})"), HasSubstr("Unknow EntityType 7"));
    EXPECT_THAT(world.Refusal("CS.CreateNPC(record, 2, 2, -1, -1, 5)"), HasSubstr("a table"));
    EXPECT_THAT(world.Refusal("CS.CreateNPC(record)"), HasSubstr("6 arguments, 1 were given"));
    EXPECT_EQ(world.entities->entities().size(), before);
}

TEST_F(LuaCustomExportTest, AttributesAndBuffsAreReturnedAsTables) {
    world.scripts.Run(R"(
        E.SetEntityDataControl(2, {5, -2, 99}, nil)
        E.SetEntityBuffControl(2, {30, 32}, nil, nil)
        id = CS.CreateNPC(record, 2, 2, -1, -1, {}))");
    entity_attr& record = *world.entities->FindEntity(world.Handle(world.Eval<int>("id")))->EntityAttr();
    for (int id : {30, 31, 32}) {
        auto buff = otherPlayerbufferStruct::Create();
        buff->id = id;
        buff->layer = 2;
        record.buffs.push_back(buff);
    }
    world.scripts.Run("t = CS.entity_attr_totable(record, 2, 1)");
    EXPECT_EQ(world.Eval("t[5] .. t[-2] .. t.buffs[1].id .. tostring(t.buffs[2]) .. t.buffs[3].layer"),
              "12Guard30nil2");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("unable to find attr from lookup 99 of entity 2")));
    EXPECT_EQ(world.Eval("tostring(CS.entity_attr_totable(record, 2, 0).buffs)"), "nil");
    world.scripts.Run("E.SetEntityDataControl(2, {}, nil)");
    EXPECT_EQ(world.Eval<int>("CS.entity_attr_totable(record, 2, 1).buffs[3].id"), 32)
        << "an empty list of attributes leaves the buffs";
    world.TakeComplaints();
    EXPECT_THAT(world.Refusal("CS.entity_effs_totable(record, 1)"), HasSubstr("not implemented"));
    EXPECT_THAT(world.Refusal("CS.entity_handle_totable(Int64(5), 1, 1)"), HasSubstr("no entity 5"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("key was 0")));
}

TEST_F(LuaCustomExportTest, ScriptsFindNearbyEntities) {
    Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 35});
    wolf.SetCollider2DFlag(1 << TYPE_MONSTER);
    world.scripts.Set("hero", world.hero->handle());
    EXPECT_EQ(world.Eval<int>("select('#', CS.DetectEntityInCircle(hero, 2, 2, true, true, true))"), 0);
    EXPECT_EQ(world.Eval<int>("CS.DetectEntityInCircle(hero, 2, 5, true, true, true)[1][6]"), 35);
    EXPECT_EQ(world.Eval<int>("CS.DetectEntityInFan(hero, 2, 5, 90, true, true, false)[1][2]"), 3);
    EXPECT_EQ(world.Eval<int>("select('#', CS.DetectEntityInCircle(Int64(5), 2, 5, true, true, true))"), 0);
    world.Spawn(TYPE_MONSTER, {32, 0, 33}).SetCollider2DFlag(1 << TYPE_MONSTER);
    EXPECT_EQ(world.Eval<int>("CS.DetectEntityInCircle(hero, 2, 5, true, true, true)[1][6]"), 33) << "nearest first";
}

}  // namespace
}  // namespace client
