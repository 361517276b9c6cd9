#include "client/entity/world/EntityManager.h"

#include "client/entity/ai/AITeam.h"
#include "client/entity/world/EntityFactory.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

std::vector<std::string> done;
std::vector<std::string> TakeDone() {
    return std::exchange(done, {});
}

// Records its callbacks and can postpone a removal.
struct Watcher : SubSystemBase, EntitySystem::SubSystem::IUpdateEvent {
    bool holdsBack = false;
    void OnRemoveEntity(int64_t, float, bool isClearing) override { done.push_back(isClearing ? "cleared" : "remove"); }
    void OnEnterEntityWorld(Creature& creature) override {
        done.push_back(fmt::format("enter {}", creature.entityType()));
    }
    void OnKillAllEntities() override { done.push_back("kill all"); }
    bool CanEntityRemove(const Creature&) override { return done.push_back("may it go?"), !holdsBack; }
    SubSystemRet OnTeleportFinish(int64_t handle) override {
        return handle == 5 ? SubSystemRet::EntityRemoved : SubSystemRet::None;
    }
    void OnUpdate() override { done.push_back("update"); }
};

// Records the steps of its creation.
struct Steps : Creature {
    static inline std::string fails;
    void Write(const char* what) {
        if (fails == what) throw InvalidOperation(fails + " fails");
        done.push_back(what);
    }
    void InitPhysic(int collider3D) override { Write(collider3D ? "physic" : "no physic"); }
    void InitProperty() override { Write("property"); }
    void InitAIProperty() override { Write("ai"); }
    void SetCampValue(int) override { Write("camp"); }
    void InitializeShadowType(int) override { Write("shadow"); }
    void OnInitVisible() override { Write("visible"); }
    void InitFinish() override { Write("finish"); }
    BOOST_DESCRIBE_CLASS(Steps, (Creature), (), (), ())
};

struct EntityManagerTest : testing::Test {
    ManagedWorld world;
    Watcher& watcher = world.entities->AddSubSystem(std::make_unique<Watcher>());
    EntityManagerTest() { done.clear(); }
    std::vector<int> Kinds() {
        std::vector<int> kinds;
        for (auto& [handle, creature] : world.entities->entities()) kinds.push_back(creature->entityType());
        return kinds;
    }
};

}  // namespace

TEST_F(EntityManagerTest, CreatureIsCreatedUpdatedAndRemoved) {
    std::vector<int64_t> gone;
    world.entities->onEntityRemoveEvent.Add([&](int64_t handle) { gone.push_back(handle); });
    world.Options(TYPE_DROPBAG);
    auto record = world.Record(TYPE_DROPBAG, {5, 0, 5});
    Creature& bag =
        *EntityManager::CreateEntity(record, world.Script("return {OnRemove = function() heard = 'removed' end}"));
    const int id = bag.objectLookupID;
    EXPECT_THAT(TakeDone(), ElementsAre("enter 6"));
    EXPECT_EQ(bag.lifeCycleState(), LifeCycleState::WaitingForFirstFrustumCulling);
    EXPECT_EQ(bag.transform().parent(), world.entities->entityRoot());
    EXPECT_EQ(bag.entityWorld(), &*world.entities);
    EXPECT_EQ(world.entities->dropObjectCount(), 1);
    EXPECT_EQ(EntityManager::GetAttr(record->handle()), record);
    world.Frame(0.02f);
    EXPECT_THAT(TakeDone(), ElementsAre("update"));

    world.Remove(bag);
    EXPECT_EQ(world.scripts.Table("_G").Get<std::string>("heard"), "removed");
    EXPECT_THAT(gone, ElementsAre(record->handle()));
    EXPECT_EQ(world.entities->dropObjectCount(), 0);
    EXPECT_EQ(EntityManager::GetAttr(record->handle()), nullptr);
    world.entities->RemoveEntity(record->handle(), 0, false);
    EXPECT_THAT(TakeDone(), ElementsAre("remove", "remove")) << "services must also be notified of unknown handles";

    Creature& next = *EntityManager::CreateEntity(world.Record(TYPE_DROPBAG, {5, 0, 5}));
    EXPECT_EQ(&next, &bag) << "expected the creature to be reused from the pool";
    EXPECT_GT(next.objectLookupID, id);
}

TEST_F(EntityManagerTest, NewCreatureIsStunnedOrHiddenAsItsRecordSays) {
    const auto record = world.Record(TYPE_MONSTER, {32, 0, 36});
    record->SetInt(creature_def::P_STATE, eEntityState::esBeYingzhi | eEntityState::esStateHide);
    const Creature& wolf = *EntityManager::CreateEntity(record);
    EXPECT_TRUE(wolf.IsRestats() && wolf.m_IsStealth);
}

// Creatures of different kinds share pooled objects, but each kind has its own rules.
TEST_F(EntityManagerTest, PooledCreatureUsesTheOutfitRulesOfItsNewKind) {
    constexpr int clothes = 60;
    auto* rules = new RefreshAllBodyPartsModuleConfigAsset;
    world.config->refreshAllBodyPartsModuleConfigAsset = rules;
    RefreshAllBodyPartsModuleConfig& people = rules->npc.emplace_back();
    people.entityType = TYPE_NPC;
    people.attrs = {{.attrID = clothes}};
    world.scripts.Run("dressed = 0");
    const auto changesClothes = [&](int kind) {
        Creature& made = world.Spawn(kind, {32, 0, 34});
        made.SetLuaTable(world.Script("return {OnBodyPartsDirty = function() dressed = dressed + 1 return true end}"));
        world.Frames(3, 0.05f);
        world.scripts.Run("dressed = 0");
        made.EntityAttr()->SetInt(clothes, 5, true);
        made.EntityAttr()->SetInt(clothes, 6, true);
        world.Frames(3, 0.05f);
        world.Remove(made);
        return std::pair(&made, world.scripts.Table("_G").Get<int>("dressed"));
    };
    const auto [robot, dressed] = changesClothes(TYPE_ROTBOT);
    EXPECT_EQ(dressed, 0);
    EXPECT_EQ(changesClothes(TYPE_NPC), std::pair(robot, 1));
    EXPECT_EQ(changesClothes(TYPE_ROTBOT), std::pair(robot, 0));
}

TEST_F(EntityManagerTest, RemovalCanOnlyBePostponedForPlayers) {
    Creature& player = world.Spawn(TYPE_OTHER_PLAYER, {30, 0, 30});
    Creature& wolf = world.Spawn(TYPE_MONSTER, {31, 0, 30});
    const int64_t handle = player.handle();
    watcher.holdsBack = true;
    world.Remove(wolf);
    world.Remove(player);
    EXPECT_EQ(world.entities->FindEntity(handle), &player);
    EXPECT_EQ(EntityManager::GetAttr(handle), nullptr) << "the record must be removed at once";

    // While a player's removal is postponed, the player keeps the old record, which takes the values of a new one.
    auto record = EntityAttribute::Get<actor_attr>();
    record->set_handle(handle);
    record->set_type(TYPE_OTHER_PLAYER);
    record->set_level(12);
    EXPECT_FALSE(world.entities->CanEntityCreate(record));
    EXPECT_EQ(player.GetAttrInt(creature_def::P_LEVEL), 12);
    EXPECT_EQ(EntityManager::GetAttr(handle).get(), player.EntityAttr());

    // If another creature gets the player's handle, the postponed removal happens at once.
    Creature& heir = *EntityPool::CreateEntity<Creature>(TYPE_MONSTER);
    world.entities->AddEntity(handle, heir);
    EXPECT_EQ(world.entities->FindEntity(handle), &heir);
    EXPECT_TRUE(player.IsKilled() || player.isInPool());
    PlayerAvatarControl::SetPlayerAvatar(nullptr);
    Creature& second = world.Spawn(TYPE_OTHER_PLAYER, {30, 0, 30});
    world.Remove(second);
    EXPECT_EQ(world.entities->FindEntity(second.handle()), nullptr)
        << "without a local player a removal must not be postponed";
    EXPECT_TRUE(world.entities->OnTeleportFinish(5));
    EXPECT_FALSE(world.entities->OnTeleportFinish(6));
}

TEST_F(EntityManagerTest, CreaturesCanBeRemovedDuringARemoval) {
    Creature& wolf = world.Spawn(TYPE_MONSTER, {30, 0, 30});
    Creature& sheep = world.Spawn(TYPE_MONSTER, {30, 0, 31});
    const int64_t handle = wolf.handle();
    std::vector<int64_t> gone;
    world.entities->onEntityRemoveEvent.Add([&](int64_t each) { gone.push_back(each); });
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_ENTITY_UNSELECTABLE, {[&](const MsgDispatcher::Parms&) {
                                        world.entities->RemoveEntity(handle, 0, false);
                                        world.Remove(sheep);
                                    }});
    world.entities->RemoveEntity(handle, 0, false);
    EXPECT_EQ(gone.size(), 2u);
    EXPECT_THAT(Kinds(), ElementsAre(TYPE_MAIN_PLAYER));
    EXPECT_EQ(ICreature::sLookup().size(), 1u);
}

TEST_F(EntityManagerTest, LeavingTheGameRemovesAllCreatures) {
    for (int i = 0; i < 3; ++i) world.Spawn(TYPE_MONSTER, {20, 0, 20}).OnLuaDispose();
    TakeDone();
    world.entities->LeaveGameState();
    EXPECT_THAT(TakeDone(), ElementsAre("kill all", "cleared", "cleared", "cleared", "cleared"));
    EXPECT_THAT(Kinds(), IsEmpty());
    EXPECT_EQ(EntityManager::MainPlayer(), nullptr);
    EXPECT_EQ(ICreature::sLookup().size(), 0u);
}

TEST_F(EntityManagerTest, SpawnStepsRunInOrderEvenIfOneFails) {
    Register<Steps>("Steps");
    entityscriptoptions& options = world.Options(TYPE_OBJ);
    Creature& plain = world.Spawn(TYPE_OBJ, {20, 0, 20});
    EXPECT_EQ(TakeDone(), std::vector<std::string>{"enter 5"});
    EXPECT_EQ(plain.lifeCycleState(), LifeCycleState::WaitingForFirstFrustumCulling);
    options.spawnSteps = std::vector<bool>(6, true);
    options.collider3D = 1;
    Steps& wolf = world.Create<Steps>(TYPE_OBJ);
    EntityFactory::InitializeWithEntityOption(wolf, TYPE_OBJ, EntityDefines::AIGroupPlayer);
    world.entities->AddEntity(wolf.handle(), wolf);
    EXPECT_THAT(TakeDone(), ElementsAre("physic", "property", "ai", "camp", "shadow", "visible", "finish", "enter 5"));
    const AITeam& team = *AITeam::GetTeam(EntityDefines::AIGroupPlayer);
    EXPECT_THAT(team.Members(), ElementsAre(&wolf));
    world.Remove(wolf);
    EXPECT_THAT(team.Members(), IsEmpty());

    TakeDone();
    Steps::fails = "shadow";
    EntityFactory::InitializeWithEntityOption(world.Create<Steps>(TYPE_OBJ), TYPE_OBJ, -2);
    Steps::fails.clear();
    EXPECT_THAT(TakeDone(), ElementsAre("physic", "property", "ai", "camp", "visible", "finish"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("shadow fails")));

    // Invalid options, however, make the creation fail.
    options.spawnSteps = std::vector<bool>(3, true);
    const size_t before = ICreature::sLookup().size();
    EXPECT_EQ(EntityManager::CreateEntity(world.Record(TYPE_OBJ, {20, 0, 20})), nullptr);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("of kind 5")));
    EXPECT_EQ(ICreature::sLookup().size(), before);
}

TEST_F(EntityManagerTest, ClosestCreaturesAreFound) {
    Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 34});
    Creature& sheep = world.Spawn(TYPE_MONSTER, {32, 0, 35});
    Creature& elder = world.Spawn(TYPE_NPC, {32, 0, 33});
    for (Creature* each : {&wolf, &sheep, &elder}) each->SetCampValue(EntityDefines::EnemyNPCValue);
    const int64_t hero = world.hero->handle();
    float distance = 0;
    EXPECT_EQ(world.entities->FindClosestEntity(hero, 1 << TYPE_MONSTER, 100, distance), &wolf);
    EXPECT_FLOAT_EQ(distance, 4);
    EXPECT_EQ(world.entities->FindClosestEntity(hero, 1 << TYPE_MONSTER, 3, distance), nullptr);
    EXPECT_FLOAT_EQ(distance, 3);
    EXPECT_EQ(world.entities->FindClosestEntity(7, -1, 3, distance), nullptr);
    EXPECT_FLOAT_EQ(distance, -1);
    wolf.SetSelectableWithLogic(false);
    EXPECT_EQ(world.entities->CollideClosestEntity(hero, 1 << TYPE_MONSTER, 100, true, distance), &sheep);
    EXPECT_EQ(world.entities->CollideClosestEntity(hero, 1 << TYPE_MONSTER, 100, false, distance), &wolf);
    std::vector<Creature*> list;
    world.entities->FindClosestEntitiesByType_All(sheep.handle(), TYPE_MONSTER, list, -1);
    EXPECT_THAT(list, ElementsAre(&wolf));
    EXPECT_EQ(world.entities->FindEntityTypeID(-1, {TYPE_NPC}), &elder);

    wolf.SetCurrentTarget(&sheep, false);
    world.entities->ClearCurrentTarget(sheep.handle());
    EXPECT_EQ(wolf.CurrentTarget(), nullptr);

    Vec3 touched;
    Vec2 way;
    const Transform& feet = world.hero->transform();
    EXPECT_TRUE(world.entities->GetTouchPosition(feet, {{32, 5, 40}, Vec3::down}, touched));
    EXPECT_NEAR(touched.z, 40, 0.01f);
    EXPECT_TRUE(world.entities->GetTouchDirection(feet, {{40, 5, 32}, Vec3::down}, way));
    EXPECT_NEAR(way.x, 1, 0.01f);
    EXPECT_FALSE(world.entities->GetTouchPosition(feet, {{32, 5, 40}, Vec3::forward}, touched));
}

}  // namespace client
