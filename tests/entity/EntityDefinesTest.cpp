#include "client/entity/world/EntityDefines.h"

#include "client/frame/config/OptionInterface.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct EntityDefinesTest : testing::Test {
    ManagedWorld world;
    Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 36});
    bool Misses(bool ignoreDead = false, bool ignoreSelf = true, int flag = EntityDefines::EnemyNPCValue) {
        return EntityDefines::IsNotCollidable(*world.hero, wolf, flag, ignoreDead, ignoreSelf, 0, 5);
    }
};

}  // namespace

TEST_F(EntityDefinesTest, CampsCanBeHostileInOneDirectionOnly) {
    wolf.SetCampValue(EntityDefines::EnemyNPCValue);
    EXPECT_TRUE(world.hero->IsEnemy(wolf));
    EXPECT_EQ(wolf.SelectEffectType, 1);
    EXPECT_FALSE(wolf.IsEnemy(*world.hero));
    EntityDefines::SetEntityRelationFlags(7, EntityDefines::EnemyNPCValue, EntityDefines::MainPlayerAndPetCampValue);
    EXPECT_TRUE(wolf.IsEnemy(*world.hero) && wolf.IsAttackable(*world.hero));
    EntityDefines::SetEntityRelationFlags(7, EntityDefines::EnemyNPCValue, 0);
    EXPECT_EQ(EntityDefines::CheckEnemyByStandPoint(0, 0), 0);
    EXPECT_EQ(EntityDefines::CheckEnemyByStandPoint(3, 3), 2);
    EXPECT_EQ(EntityDefines::CheckEnemyByStandPoint(3, 4), 1);
}

TEST_F(EntityDefinesTest, AttacksMissUnsuitableTargets) {
    wolf.SetCampValue(EntityDefines::EnemyNPCValue);
    EXPECT_FALSE(Misses());
    EXPECT_TRUE(Misses(false, true, EntityDefines::NeutralCampValue));
    EXPECT_FALSE(Misses(false, true, 1 << TYPE_MONSTER)) << "creature types must work as flags, too";
    wolf.transform().SetPosition({32, 6, 36});
    EXPECT_TRUE(Misses()) << "the target is too high";
    wolf.transform().SetPosition({32, 0, 36});
    world.hero->SetLuaTable(
        world.Script("return {OnCheckIsNotCollidable = function(self, handle) asked = handle return 1 end}"));
    EXPECT_TRUE(Misses());
    EXPECT_EQ(world.scripts.Table("_G").Get<int64_t>("asked"), wolf.handle());
    world.hero->OnLuaDispose();
    wolf.SetSelectableWithLogic(false);
    EXPECT_TRUE(Misses());

    EntityDefines::SetEntityCollideFilterLuaFunc({[&](const std::string& attacker, const std::string&, uint8_t) {
        return attacker == world.hero->stringHandle();
    }});
    EXPECT_TRUE(EntityDefines::IsNotAttackable(*world.hero, wolf));
    EXPECT_FALSE(EntityDefines::IsNotAttackable(wolf, *world.hero));
    EntityDefines::SetEntityCollideFilterLuaFunc(
        {[](const std::string&, const std::string&, uint8_t) -> bool { throw InvalidOperation("broken"); }});
    EXPECT_FALSE(EntityDefines::IsNotAttackable(*world.hero, wolf))
        << "a filter without an answer must not stop the attack";
    world.TakeComplaints();
    EntityDefines::SetEntityCollideFilterLuaFunc(nullptr);
    EXPECT_FALSE(EntityDefines::IsNotAttackable(*world.hero, wolf));
}

TEST_F(EntityDefinesTest, FreePositionsOnRingsAreFound) {
    const auto places = EntityDefines::GetMutilCirclePositionList(0.5f, 12);
    std::map<int, int> perRing;
    for (const Vec3& place : places) ++perRing[int(std::lround(place.length()))];
    EXPECT_THAT(perRing, ElementsAre(std::pair(1, 3), std::pair(2, 7), std::pair(3, 2)));
    EXPECT_EQ(EntityDefines::GetAttackPort(12).size(), 32u);
    EXPECT_FLOAT_EQ(EntityDefines::GetAttackPort(12)[0].x, 12.5f);
    EXPECT_EQ(EntityDefines::GetAttackPort(0).size(), 3u);
    EXPECT_EQ(EntityDefines::GetCirclePosition(0.25f, 2), Vec3(0, 0, 2));

    world.LayGround([](float x, float) { return x < 30 ? std::optional(0.0f) : std::nullopt; });
    const Vec2 near = EntityDefines::GetNearbyPos(40, 30, 30, 30, 5, 8);
    EXPECT_LE(near.x, 30) << "must find the nearest position with ground";
    EXPECT_EQ(EntityDefines::GetNearbyPos(40, 30, 50, 30, 5, 8), Vec2::zero);
    wolf.transform().SetPosition({-0.5f, 0, 36});
    EXPECT_EQ(EntityDefines::GetTileDistance(wolf.transform(), world.hero->transform()), 32);
    EXPECT_FLOAT_EQ(EntityDefines::GetOverHeadNodePos(wolf).y, 0.25f);
}

TEST_F(EntityDefinesTest, EntityConfigurationIsLoadedAndApplied) {
    EXPECT_EQ(Creature::stateFlagID, 1001);
    EXPECT_EQ(EntityDefines::entityCommonConfig().mainPlayerRelatedEntityTypes, std::vector{TYPE_PLAYER_PET});
    EXPECT_EQ(world.config->m_EntityCommonTextAsset, nullptr);
    EXPECT_THROW(world.config->ApplyHUDStyle(3, wolf), KeyNotFound);
    world.config->ApplyHUDStyle(10001, wolf);
    EXPECT_FALSE(wolf.GetHUDEnable());

    creature_def::SetSource({{"P_LEVEL", 77}, {"P_NOBODY", 1}});
    EXPECT_EQ(creature_def::P_LEVEL, 77);
    EXPECT_EQ(actor_def::P_LEVEL, 8) << "each kind of record must have its own numbers";
    auto record = EntityAttribute::Get<creature_attr>();
    record->set_level(5);
    EXPECT_EQ(record->GetInt(77), 5);
    creature_def::SetSource({{"P_LEVEL", 8}});
}

}  // namespace client
