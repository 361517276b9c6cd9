#include "client/entity/culling/EntityCullerSubSystem.h"

#include "client/actor/model/Actor.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/culling/OtherCullRules.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/scene/camera/SeeThrough.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "tests/entity/ManagedWorld.h"
#include "tests/entity/SignStandIn.h"

namespace client {
namespace {

using testing::ElementsAre;

struct EntityCullingTest : testing::Test {
    ManagedWorld world;
    EntityCullManager& rules = world.entities->cullManager();

    ~EntityCullingTest() override { OtherCullRules::Release(); }
    void Settle() { world.Frames(6, 0.05f); }
    static void GiveBody(Creature& creature, float radius, float height) {
        creature.colliderModule()->Setup(0, height / 2, 0, radius, height);
        creature.m_HitMassRaduis = radius;
    }
    // Returns a digit per creature: 1 if it is visible.
    static std::string Seen(std::initializer_list<Creature*> creatures) {
        std::string seen;
        for (Creature* each : creatures) seen += each->IsVisible() ? '1' : '0';
        return seen;
    }
};

}  // namespace

TEST_F(EntityCullingTest, CreaturesInFrontOfTheCameraAndNearAreVisible) {
    Creature& near = world.Spawn(TYPE_MONSTER, {32, 0, 36});
    Creature& behind = world.Spawn(TYPE_MONSTER, {32, 0, 10});
    Creature& far = world.Spawn(TYPE_MONSTER, {32, 0, 62});
    world.config->entityQualityConfig()->SetLODDistances({5, 10, 20});
    EXPECT_EQ(Seen({&near, &*world.hero}), "00") << "visibility hasn't been determined yet";
    Settle();
    EXPECT_EQ(Seen({&near, &behind, &far, &*world.hero}), "1001");
    EXPECT_EQ(near.lodSetting()->distanceIndex, 2) << "wrong level of detail for the distance from the camera";
    EXPECT_FLOAT_EQ(near.distance2PlayerSQ, 16);
    far.SetLocationXZ(32, 40);
    near.SetVisible(false, HideEntityReasonFlag::Lua, true);
    Settle();
    EXPECT_EQ(Seen({&near, &far}), "01");
    near.SetVisible(true, HideEntityReasonFlag::Lua, true);
    Settle();
    EXPECT_EQ(Seen({&near}), "1") << "must be visible once its only reason to be hidden is taken back";
    behind.SetAlwaysVisible(true, true, false, true);
    EXPECT_EQ(behind.lifeCycleState(), LifeCycleState::Active);
    Settle();
    EXPECT_EQ(Seen({&behind}), "1");
}

TEST_F(EntityCullingTest, CutSceneWithItsOwnCameraShowsCreaturesBehindTheMapsCamera) {
    Creature& near = world.Spawn(TYPE_MONSTER, {32, 0, 36});
    Creature& behind = world.Spawn(TYPE_MONSTER, {32, 0, 14});
    auto& film = SceneObject::Create("film").AddComponent<Camera>();
    film.transform().SetPosition({32, 2, 20});
    film.transform().SetEulerAngles({0, 180, 0});
    for (const bool isOn : {false, true, false}) {
        film.SetEnabled(isOn);
        world.camera->SetEnabled(!isOn);
        Settle();
        EXPECT_EQ(Seen({&near, &behind}), isOn ? "11" : "10");
        if (isOn) EXPECT_LT(behind.distance2CameraSQ, 7 * 7) << "its name must be as clear as near the film's camera";
    }
}

TEST_F(EntityCullingTest, DistantCreaturesShowTheirFaceIfTheLastLevelAllowsIt) {
    EntityQualityConfigAsset::lowestLOD->isFaceModelVisible = true;
    EXPECT_TRUE(world.Spawn(TYPE_MONSTER, {32, 0, 62}).isFaceModelVisible());
}

TEST_F(EntityCullingTest, OnlyTheNearestPlayersAndTheirPetsAreShown) {
    rules.SetOtherPlayerCullRule("cull_player", true, 1);
    Creature& first = world.Spawn(TYPE_OTHER_PLAYER, {32, 0, 34});
    Creature& second = world.Spawn(TYPE_OTHER_PLAYER, {32, 0, 38});
    Creature& firstPet = world.Spawn(TYPE_PET, {32, 0, 35});
    Creature& secondPet = world.Spawn(TYPE_PET, {32, 0, 35});
    firstPet.EntityAttr()->set_owner(first.handle());
    secondPet.EntityAttr()->set_owner(second.handle());
    Settle();
    EXPECT_EQ(Seen({&first, &second, &firstPet, &secondPet}), "1010");
    second.SetLocationXZ(32, 33.9f);
    Settle();
    EXPECT_EQ(Seen({&first, &second}), "10") << "a slightly smaller distance must not change the order";
    second.SetLocationXZ(32, 33);
    Settle();
    EXPECT_EQ(Seen({&first, &second, &firstPet, &secondPet}), "0101");
    first.cullModule()->OnSelected(true);
    Settle();
    EXPECT_EQ(Seen({&first, &second}), "11") << "a selected player must not count towards the limit";
}

TEST_F(EntityCullingTest, CreatureThatHidesThePlayerBecomesTransparent) {
    Creature& golem = world.Spawn(TYPE_MONSTER, world.hero->GetPosition3D() + Vec3::forward * 3);
    Creature& comrade = world.Spawn(TYPE_OTHER_PLAYER, golem.GetPosition3D());
    Creature& fox = world.Spawn(TYPE_MONSTER, world.hero->GetPosition3D() + Vec3{0.65f, 0, 1});
    GiveBody(fox, 0.4f, 1);
    Settle();
    Register<VirtualCamera>("VirtualCamera");
    Register<MapCameraSeeThrough>("MapCameraSeeThrough");
    SceneObject& view = SceneObject::Create("view");
    auto& camera = view.AddComponent<VirtualCamera>();
    camera.SetFollow(&world.hero->transform());
    auto& sight = view.AddComponent<MapCameraSeeThrough>();
    const auto isSeenThrough = [&](const Vec3& from) {
        for (int i = 0; i < 20; ++i) {  // Fading back in takes a while.
            CameraPose pose{.position = world.hero->GetPosition3D() + from};
            sight.AfterStage(camera, RigStage::Finalize, pose, 0);
            world.Frame(0.05f);
        }
        return golem.stateEffect()->HasEffectSlot(eGridFade);
    };
    EXPECT_FALSE(isSeenThrough(Vec3{0, 1, -7})) << "the creature is behind the player";
    EXPECT_TRUE(isSeenThrough(Vec3{0, 1, 7}));
    EXPECT_FALSE(fox.stateEffect()->HasEffectSlot(eGridFade)) << "the fox doesn't cover the player";
    EXPECT_TRUE(golem.GetHUDEnable());
    EXPECT_TRUE(isSeenThrough(Vec3{0, 1, 4})) << "a creature right in front of the camera must fade";
    EXPECT_FALSE(golem.GetHUDEnable()) << "its name must be hidden, too";
    EXPECT_FALSE(isSeenThrough(Vec3{7, 1, 0})) << "the camera looks from the side";
    EXPECT_TRUE(golem.GetHUDEnable());
    EXPECT_FALSE(isSeenThrough(Vec3{0, 20, 7})) << "the camera looks from above";
    GiveBody(golem, 1.5f, 3.2f);
    EXPECT_FALSE(isSeenThrough(Vec3{0, 1, -7})) << "a large creature close behind the player must not fade";
    golem.SetLocationXZ(world.hero->GetPosition3D().x, world.hero->GetPosition3D().z + 0.8f);
    EXPECT_TRUE(isSeenThrough(Vec3{0, 1, -7})) << "a creature that surrounds the player must fade";
    EXPECT_TRUE(isSeenThrough(Vec3{0, 1, 7}));
    EXPECT_TRUE(comrade.stateEffect()->HasEffectSlot(eGridFade));
    comrade.SetAbnormalCondition(eAbnormalConditions::eTeleported, true, false);
    world.Remove(comrade);  // A creature that is being teleported is kept for a moment, because it may return.
    world.Frames(20, 0.05f);
    EXPECT_FALSE(golem.stateEffect()->HasEffectSlot(eGridFade)) << "must fade back when another camera takes over";
    EXPECT_FALSE(comrade.stateEffect()->HasEffectSlot(eGridFade));
}

TEST_F(EntityCullingTest, WallsHideNamesButHedgesDoNot) {
    std::vector<Ref<Sign>> signs;
    Sign::Provide(signs);
    Creature& boar = world.Spawn(TYPE_MONSTER, {32, 0, 40});
    boar.SetHUDName("Boar", false);
    SceneObject& wall = SceneObject::Create("wall");
    wall.SetLayer(SceneDefault::LAYER_WALL);
    wall.transform().SetPosition((boar.GetPosition3D() + world.camera->transform().position()) / 2);
    wall.AddComponent<BoxCollider>().size = {6, 20, 0.5f};
    const auto isHidden = [&] {
        Settle();
        const std::vector<std::string> told = signs.at(0)->Take();
        const auto last =
            std::find_if(told.rbegin(), told.rend(), [](auto& each) { return each.starts_with("occluded"); });
        return last != told.rend() && *last == "occluded true";
    };
    EXPECT_TRUE(isHidden());
    Register<NavMeshObstacle>("engine.NavMeshObstacle");
    wall.AddComponent<NavMeshObstacle>();
    EXPECT_FALSE(isHidden()) << "a hedge that only blocks the way";
    Sign::ProvideNone();
}

TEST_F(EntityCullingTest, CulledModelIsHiddenInTheNextUpdate) {
    Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 36});
    SceneObject& figure = SceneObject::Create("figure", &wolf.actor()->modelRoot());
    Settle();
    EXPECT_TRUE(figure.activeInHierarchy());
    wolf.SetCullGroupState(false);
    wolf.SetCullGroupState(true);
    EXPECT_TRUE(wolf.cullModule()->isCulled()) << "a change must not apply immediately after another";
    wolf.skipFrustumCull = true;
    EXPECT_TRUE(figure.activeInHierarchy());
    world.Frame(0.02f);
    EXPECT_FALSE(figure.activeInHierarchy());
    world.Remove(wolf);
    EXPECT_TRUE(figure.activeSelf()) << "the model must be visible for the creature's next use";

    Creature& behind = world.Spawn(TYPE_MONSTER, {32, 0, 10});
    SceneObject& unseen = SceneObject::Create("figure", &behind.actor()->modelRoot());
    Settle();
    EXPECT_FALSE(unseen.activeInHierarchy()) << "a creature that is culled from its arrival on must be hidden, too";
}

TEST_F(EntityCullingTest, BlockRulesHideCreaturesAndShowThemAgain) {
    EntityEvalFunction::Instance().DefineFunction<bool>("test_low", 1,
                                                        [](ICreature& each) { return each.entityID() < 5; });
    Creature& low = world.Spawn(TYPE_MONSTER, {32, 0, 36});
    rules.SetBlockRule("low", TYPE_MONSTER, "test_low", 1);
    Creature& late = world.Spawn(TYPE_MONSTER, {32, 0, 36});
    EXPECT_FALSE(low.isHiddenByLogic()) << "a rule must only affect new creatures until it is applied";
    EXPECT_TRUE(late.isHiddenByLogic() && !late.GetHUDEnable() && late.GetShadowEnable());
    rules.ApplyRules();
    EXPECT_TRUE(low.isHiddenByLogic());

    // Creatures that no longer match the rule are shown again, and so are all when the rule is disabled.
    auto record = world.Record(TYPE_MONSTER, {32, 0, 36});
    record->set_id(9);
    low.InitWithAttr(record);
    rules.ApplyRules();
    EXPECT_FALSE(low.isHiddenByLogic());
    EXPECT_TRUE(late.isHiddenByLogic());
    rules.EnableBlockRule("low", false);
    rules.ApplyRules();
    EXPECT_TRUE(!late.isHiddenByLogic() && late.GetHUDEnable());

    // A second rule takes over creatures that the first one hid completely.
    rules.SetBlockRule("all", TYPE_MONSTER, {}, 0);
    rules.EnableBlockRule("low", true);
    rules.ApplyRules();
    EXPECT_FALSE(late.GetHUDEnable());
    late.InitWithAttr(record);
    rules.ApplyRules();
    EXPECT_TRUE(late.isHiddenByLogic() && late.GetHUDEnable());
    rules.EnableBlockRule("all", false);
    rules.ApplyRules();
    EXPECT_FALSE(late.isHiddenByLogic());

    rules.SetBlockAllEntity(true, true, false);
    EXPECT_TRUE(low.isHiddenByLogic() && !world.hero->isHiddenByLogic());
    EXPECT_TRUE(world.Spawn(TYPE_NPC, {30, 0, 30}).isHiddenByLogic());
    rules.SetBlockAllEntity(false, true, false);
    EXPECT_FALSE(low.isHiddenByLogic());
    EntityEvalFunction::Release();
}

TEST_F(EntityCullingTest, CullRulesDisableEffectsAndHideOutfits) {
    Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 36});
    Creature& player = world.Spawn(TYPE_OTHER_PLAYER, {32, 0, 36});
    OtherCullRules::Instance().ApplyEffectRule(true);
    EXPECT_TRUE(wolf.disableEffect && player.disableEffect && !world.hero->disableEffect);
    OtherCullRules::Instance().SetEnableEffectRuleMonsterType({TYPE_MONSTER});
    OtherCullRules::Instance().ApplyEffectRule(true);
    EXPECT_FALSE(wolf.disableEffect);
    OtherCullRules::Instance().ApplyOutfitRule({6});
    EXPECT_THAT(player.m_InvisbleOutfit, ElementsAre(6));
    EXPECT_TRUE(wolf.m_InvisbleOutfit.empty());
    EXPECT_THAT(world.Spawn(TYPE_OTHER_PLAYER, {32, 0, 36}).m_InvisbleOutfit, ElementsAre(6));
    rules.SetBlockAllEntity(true, true, false);
    const Creature& late = world.Spawn(TYPE_OTHER_PLAYER, {32, 0, 36});
    rules.SetBlockAllEntity(false, true, false);
    EXPECT_TRUE(late.disableEffect && !late.IsOutfitVisible(6)) << "came while all creatures were hidden";
}

}  // namespace client
