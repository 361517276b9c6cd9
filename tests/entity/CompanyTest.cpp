// Followers walk after their owner, trains carry their riders, and round shadows lie below creatures.
#include "client/assets/pools/PoolManager.h"
#include "client/entity/followers/ClientFollowerManager.h"
#include "client/entity/looks/EntityStaticPrefabs.h"
#include "client/entity/trains/TrainStation.h"
#include "client/net/NetworkManager.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/render/RenderTypes.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct CompanyTest : testing::Test {
    ManagedWorld world;
    Creature& hero = *world.hero;

    NetWorkService service;

    CompanyTest() {
        NetworkManager::Instance().SetNetWorkService(&service);
        Navigation::Install(world);
        Director::Install(world);
        Navigation::Add(NavMeshData::Build({{{0, 0, 0}, {64, 0, 0}, {64, 0, 64}, {0, 0, 64}}, {0, 2, 1, 0, 3, 2}}));
    }
    ~CompanyTest() { NetworkManager::Release(); }
    float Gap(const ClientCreature& follower) const {
        return Distance(follower.transform().position().xz(), hero.GetPosition2D());
    }
};

TEST_F(CompanyTest, FollowerKeepsItsDistanceAndLeavesWithItsOwner) {
    hero.CreateFollower(1, 1, 4, 2, true);
    const Ref<ClientCreature> fox = ClientFollowerManager::Instance().GetFollower(hero.handle(), 1);
    world.TakeComplaints();  // Discards the warning that the follower has no body.
    hero.SetLocationXZ(33.5f, 32);
    world.Frames(20, 0.05f);
    EXPECT_NEAR(Gap(*fox), 1.5f, 0.01f) << "the follower is still close enough to stand";
    hero.SetFollowerSpeed(1, 4.5f);
    EXPECT_FALSE(fox->StateIsMoving()) << "the follower must still stand";
    hero.SetLocationXZ(40, 32);
    world.Frames(20, 0.05f);
    EXPECT_GT(Gap(*fox), 1.6f) << "the follower must have started to walk";
    world.Frames(40, 0.05f);
    EXPECT_NEAR(Gap(*fox), 1.6f, 0.25f);
    hero.EnableAllFollower(false);
    hero.SetLocationXZ(50, 32);
    world.Frames(20, 0.05f);
    EXPECT_GT(Gap(*fox), 9);
    hero.DespawnSelf();
    world.Frames(2, 0.05f);
    EXPECT_FALSE(fox);
}

TEST_F(CompanyTest, FollowerIsVisibleOnlyWithItsOwner) {
    Creature& owner = world.Spawn(TYPE_OTHER_PLAYER, {32, 0, 36});
    owner.CreateFollower(1, 1, 4, 2, true);
    const ClientCreature& fox = *ClientFollowerManager::Instance().GetFollower(owner.handle(), 1);
    world.TakeComplaints();  // Discards the warning that the follower has no body.
    const SceneObject& figure =
        SceneObject::Create("figure", &fox.sceneObject().GetComponentInChildren<Actor>()->modelRoot());
    const auto isSeen = [&] {
        world.Frames(8, 0.05f);
        return figure.activeInHierarchy();
    };
    using enum StealthShowType;
    const std::pair<const char*, std::function<void(bool)>> doors[]{
        {"a story", [&](bool shows) { owner.SetVisible(shows, HideEntityReasonFlag::Story, false); }},
        {"a script", [&](bool shows) { owner.SetRendererLayerVisible(shows, false); }},
        {"few are drawn",
         [&](bool shows) { world.entities->cullManager().SetOtherPlayerCullRule("cull_player", true, shows ? 9 : 0); }},
        {"sneaking", [&](bool shows) { owner.m_StealthShowType = shows ? eOther : eTransparent; }},
        {"rest", [&](bool shows) { owner.sceneObject().SetActive(shows); }}};
    EXPECT_TRUE(isSeen());
    for (const auto& [name, show] : doors) {
        show(false);
        EXPECT_FALSE(isSeen()) << name;
        show(true);
        EXPECT_TRUE(isSeen()) << name;
    }
    owner.SetVisible(false, HideEntityReasonFlag::Story, false);
    owner.SetLocationXZ(40, 36);
    world.Frames(60, 0.05f);
    EXPECT_LT(fox.transform().position().x, 39);
    EXPECT_GT(fox.transform().position().x, 37.5f) << "an invisible follower must keep walking";
}

TEST_F(CompanyTest, FollowerStaysOnTheGroundWhenItsOwnerJumps) {
    hero.CreateFollower(1, 1, 4, 2, true);
    const ClientCreature& fox = *ClientFollowerManager::Instance().GetFollower(hero.handle(), 1);
    world.TakeComplaints();  // Discards the warning that the follower has no body.
    hero.SetOnGround(false, 1);
    hero.transform().SetPosition({38, 3, 32});
    for (int i = 0; i < 10; ++i) {
        world.Frame(0.05f);
        EXPECT_NEAR(fox.transform().position().y, 0, 0.1f);
    }
    EXPECT_THAT(Gap(fox), testing::AllOf(testing::Gt(2), testing::Lt(5.9f)))
        << "the follower must walk at its own speed";
}

TEST_F(CompanyTest, ShadowTemplatesSurviveLowMemory) {
    PoolManager::Create(PreDefinedSpawnPools::ShadowNode);
    Transform& blob = SceneObject::Create("blob").AddComponent<ShadowNode>().transform();
    auto& templates =
        SceneObject::Create("templates").AddComponent<EntityStaticPrefabs>([&](EntityStaticPrefabs& made) {
            made.entityTypeForPrefab = {{TYPE_MONSTER, &blob}};
        });
    PoolManager::ForceClearDespawned(true, {});
    EXPECT_TRUE(templates.CreateShadowNode(0));
    PoolManager::FindSpawnPool(PreDefinedSpawnPools::ShadowNode)->ClearPrefabs();
    EXPECT_FALSE(templates.CreateShadowNode(0));
    EXPECT_THAT(world.TakeComplaints(), testing::Contains(testing::HasSubstr("not in any pool")))
        << "a missing template must only be logged";
}

TEST_F(CompanyTest, RoundShadowsFadeInAndOut) {
    RegisterRenderTypes();
    PoolManager::Create(PreDefinedSpawnPools::ShadowNode);
    const Strong<Shader> shade = Shader::From(
        "#pragma shader Test/Shade\n#pragma property color _TintColor 1 1 1 1\n#pragma vertex standard\n"
        "#pragma fragment\nvoid main() { fragColor = _TintColor; }");
    SceneObject& blob = SceneObject::Create("blob");
    blob.AddComponent<MeshRenderer>().SetSharedMaterial(MakeAsset<Material>(shade.get()).get());
    blob.AddComponent<ShadowNode>([](ShadowNode& made) { made.m_shadowFading = true; });
    auto& templates =
        SceneObject::Create("templates").AddComponent<EntityStaticPrefabs>([&](EntityStaticPrefabs& made) {
            made.entityTypeForPrefab = {{TYPE_MONSTER, &blob.transform()}};
        });
    const SpawnPool& pool = *PoolManager::FindSpawnPool(PreDefinedSpawnPools::ShadowNode);
    for (int life = 0; life < 2; ++life) {
        SceneObject& fox = SceneObject::Create("fox");
        ShadowNode* shadow = templates.CreateShadowNode(0);
        const auto strength = [&] {
            return shadow->GetComponent<Renderer>()->sharedMaterial()->GetColor("_TintColor").a;
        };
        shadow->SetupRoot(fox.transform());
        world.Frames(20, 0.05f);
        EXPECT_NEAR(strength(), 0.5f, 0.05f);
        world.Frames(30, 0.05f);
        EXPECT_EQ(strength(), 1);
        shadow->Despawn();
        DestroyImmediate(fox);
        world.Frames(20, 0.05f);
        EXPECT_NEAR(strength(), 0.5f, 0.05f);
        EXPECT_EQ(pool.Count(), 1);
        world.Frames(30, 0.05f);
        EXPECT_EQ(pool.Count(), 0);
    }
}

TEST_F(CompanyTest, RoundShadowsLieFlatOnTheGround) {
    SceneObject& slope = SceneObject::Create("slope");
    slope.SetLayer(SceneDefault::LAYER_NAV);
    slope.AddComponent<BoxCollider>([](BoxCollider& box) { box.size = {40, 1, 40}; });
    slope.transform().SetPosition({30, -0.5f, 30});
    Transform& somebody = SceneObject::Create("somebody").transform();
    somebody.SetPosition({30, 0, 30});
    Transform& blob =
        SceneObject::Create("blob", &somebody)
            .AddComponent<ShadowNode>([](auto& made) { made.updateType = ShadowNode::UpdateType::Normal; })
            .transform();
    auto liesAlong = [&](const Quat& ground) { return Distance(blob.up(), ground.up()) < 0.01f; };
    world.Frame(0.05f);
    EXPECT_TRUE(liesAlong(Quat::identity));
    const Quat steep = Quat::Euler(30, 0, 0);
    slope.transform().SetRotation(steep);
    world.Frames(20, 0.05f);
    EXPECT_TRUE(liesAlong(steep)) << "the ground moved below a standing creature";
    somebody.SetRotation(Quat::Euler(0, 90, 0));
    world.Frame(0.05f);
    EXPECT_TRUE(liesAlong(steep)) << "the creature turned";
    slope.transform().SetRotation(Quat::identity);
    somebody.SetPosition({31, 0, 30});
    world.Frame(0.05f);
    EXPECT_TRUE(liesAlong(Quat::identity)) << "the creature walked to flat ground";
}

TEST_F(CompanyTest, TrainRideStartsAndEndsOnce) {
    std::vector<std::string> heard;
    MsgDispatcher::AddEventListener(GlobalEventType::GAMELOGIC_TRAIN_START,
                                    [&](const MsgDispatcher::Parms&) { heard.push_back("start"); });
    MsgDispatcher::AddEventListener(GlobalEventType::GAMELOGIC_TRAIN_END, [&](const MsgDispatcher::Parms& parms) {
        heard.push_back(fmt::format("end {}", parms[0].As<int>()));
    });
    SceneObject& stop = SceneObject::Create("stop");
    TrainStation& station = stop.AddComponent<TrainStation>();
    SceneObject& wagon = SceneObject::Create("wagon", &stop.transform());
    wagon.AddComponent<Train>([](Train& made) { made.SetEnabled(false); });
    wagon.SetActive(false);
    Train* train = station.BuyTicket(0);
    ASSERT_NE(train, nullptr);

    hero.SetShadowEnable(false, HideEntityReasonFlag::Lua);
    hero.SetChangeDirOptions(false, true);
    train->GetOn(hero);
    EXPECT_TRUE(hero.isOnTrain());
    EXPECT_FALSE(hero.isOnGround());
    hero.SetShadowEnable(true, HideEntityReasonFlag::Lua);
    hero.SetChangeDirOptions(true, true);
    world.Frame(0.05f);
    EXPECT_FALSE(hero.GetShadowEnable() || hero.SupportChangeDir || hero.SupportChangeDirAnimation)
        << "the ride must keep these settings whatever others set";
    Creature& second = world.Spawn(TYPE_OTHER_PLAYER, {30, 0, 30});
    train->GetOn(second);
    EXPECT_FALSE(hero.isOnTrain());
    EXPECT_TRUE(hero.isOnGround());
    EXPECT_TRUE(hero.GetShadowEnable() && hero.SupportChangeDir && hero.SupportChangeDirAnimation);
    world.Remove(second);
    world.Frame(0.05f);
    EXPECT_FALSE(train->IsRunning());
    train->GetOn(hero);
    train->Arrive();
    train->Arrive();
    EXPECT_FALSE(wagon.activeSelf());
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("start", "end 0", "start", "end 0", "start", "end 1"));
    train->GetOn(hero);
    DestroyImmediate(stop);
    EXPECT_FALSE(hero.isOnTrain()) << "must get off when the map is unloaded";
    EXPECT_THAT(heard, ElementsAre("start", "end 0"));
}

TEST_F(CompanyTest, NextRiderKeepsATrainThatIsDestroyedAfterItsRide) {
    const Ref<Train> train =
        &SceneObject::Create("ferry").AddComponent<Train>([](Train& made) { made.isMainPlayerOnly = false; });
    train->GetOn(world.Spawn(TYPE_OTHER_PLAYER, {30, 0, 30}));
    train->GetOn(hero);
    world.Frames(2, 0.05f);
    EXPECT_TRUE(hero.isOnTrain());
    train->GetOff();
    world.Frame(0.05f);
    EXPECT_FALSE(train);
}

TEST_F(CompanyTest, RidersGetOffWhenTheTrainsPathEnds) {
    SceneObject& boat = SceneObject::Create("boat");
    Train& train = boat.AddComponent<Train>();
    SceneObject& way = SceneObject::Create("way", &boat.transform());
    train.mainPlayerControlNode = train.otherPlayerControlNode = &way;
    const Strong<CutScene> crossing = MakeAsset<CutScene>();
    crossing->duration = 0.3f;
    Director& director = way.AddComponent<Director>([](Director& made) { made.playOnAwake = false; });
    director.SetAsset(crossing);
    for (int ride = 0; ride < 2; ++ride) {
        train.GetOn(hero);
        world.Frames(3, 0.05f);
        director.Pause();
        world.Frames(10, 0.05f);
        EXPECT_TRUE(hero.isOnTrain()) << "a paused train must keep its rider";
        director.Resume();
        world.Frames(8, 0.05f);
        EXPECT_FALSE(hero.isOnTrain()) << "must get off although nothing called Arrive";
        EXPECT_THAT(world.TakeComplaints(),
                    ElementsAre("the train boat reached the end of its path without a call of Arrive"));
    }
    train.GetOn(hero);
    DestroyImmediate(director);
    world.Frame(0.05f);
    EXPECT_FALSE(hero.isOnTrain());
    way.AddComponent<Director>();
    train.GetOn(hero);
    world.Frame(0.05f);
    EXPECT_FALSE(hero.isOnTrain()) << "must get off a train without a path";
    EXPECT_EQ(world.TakeComplaints().size(), 2u);
}

}  // namespace
}  // namespace client
