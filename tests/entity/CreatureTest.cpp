/*
 * Follows a creature through updates, despawning, reuse and destruction, and checks its modules,
 * movement, animator events and handles. The fixture creates one wolf in a test world, and frames
 * are advanced by hand, so the expected times and angles can be worked out. Modules and parts
 * write to one shared log, which the fixture clears first and each TakeDone empties, so an
 * expectation covers only the steps since the last one. Modules added with AddClock belong to the
 * wolf and end with it.
 */
#include "client/entity/creature/Creature.h"

#include "client/actor/animation/StateMachineBehaviourEventReceivers.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/modules/EntityModuleFactory.h"
#include "client/entity/modules/StateModule.h"
#include "engine/physics/Collider.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Kept outside the modules that write to it, so that what they record while being destroyed can
// still be read afterwards.
std::vector<std::string> done;
std::vector<std::string> TakeDone() {
    return std::exchange(done, {});
}

// Records its updates.
struct Clock : IEntityModule,
               EntitySystem::EntityModule::IUpdateEvent,
               EntitySystem::EntityModule::ILateUpdateEvent,
               IOnDestroyEvent {
    Creature& owner;
    int order;
    // Runs in the middle of the update, after the entry is written, so a test can disturb the
    // creature at just that point.
    std::function<void()> extra;
    Clock(Creature& owner, int order) : owner(owner), order(order) {}
    // All clocks return the same type, yet one creature can have several: modules added directly
    // are not limited to one per type.
    EntityModuleType typeID() const override { return EntityModuleType::LingZhuModule; }
    int executionOrder() const override { return order; }
    void OnUpdate() override {
        // The time is the creature's own, which covers everything since its last update and not
        // just the current frame.
        done.push_back(fmt::format("{} {:.2f}", order, owner.localDeltaTime()));
        if (extra) extra();
    }
    void OnLateUpdate() override { done.push_back(fmt::format("late {}", order)); }
    void OnRemove() override { done.push_back("removed"); }
    void OnRecycle() override { done.push_back("recycled"); }
    void OnDestroy() override { done.push_back("destroyed"); }
};

// Two module classes with the same type number. EntityModuleType has no name for this number.
struct Whistle : IEntityModule {
    // The last number that still has a place among the modules.
    static constexpr auto kind = EntityModuleType(entityModulePlaces - 1);
    explicit Whistle(Creature&) {}
    EntityModuleType typeID() const override { return kind; }
};
// Inherits the number together with the constructor, which is what causes the conflict.
struct Drum : Whistle {
    using Whistle::Whistle;
};

struct Sword : StateMachineBehaviourEventReceiverAttachment {
    void Act(bool) override { done.push_back("drawn"); }
    BOOST_DESCRIBE_CLASS(Sword, (StateMachineBehaviourEventReceiverAttachment), (), (), ())
};
// Records the built-in handling, so a test can see whether a script has left the work to it.
struct Dressed : Creature {
    void InvakeBodyPartsDirtyPlinthHandler() override { done.push_back("dressed"); }
    BOOST_DESCRIBE_CLASS(Dressed, (Creature), (), (), ())
};

struct CreatureTest : testing::Test {
    EntityTestWorld world;
    Creature& wolf = world.Create();
    Strong<EntityLODSettingData> level = new EntityLODSettingData;

    CreatureTest() {
        done.clear();
        // Intervals of 0 update the wolf in each frame, whether it is culled or not. The wolf
        // keeps using this object, so a test can still change the intervals later.
        level->updateInterval = level->culledUpdateInterval = 0;
        wolf.SetLODSetting(level);
    }
    // The creature owns the clock. The returned reference is valid only as long as the creature
    // keeps the module.
    Clock& AddClock(int order) {
        return static_cast<Clock&>(wolf.AddEntityModule(std::make_unique<Clock>(wolf, order)));
    }
};

}  // namespace

TEST_F(CreatureTest, ModulesAreUpdatedInOrderAndAtTheCreaturesInterval) {
    // Both intervals are set, so the result doesn't depend on whether the wolf is visible.
    level->updateInterval = level->culledUpdateInterval = 0.1f;
    AddClock(900);
    AddClock(200);
    // The frames add up to 0.08 seconds, less than the interval of 0.1. The third one reaches
    // 0.12, and the modules get all of it, so no time is lost. The order number decides who comes
    // first, not the order of adding.
    world.Frames(2, 0.04f);
    EXPECT_THAT(TakeDone(), IsEmpty());
    world.Frame(0.04f);
    EXPECT_THAT(TakeDone(), ElementsAre("200 0.12", "900 0.12", "late 200", "late 900"));
    AddClock(300);
    world.Frames(3, 0.04f);
    EXPECT_THAT(TakeDone(), ElementsAre("200 0.12", "300 0.12", "900 0.12", "late 200", "late 300", "late 900"));
}

TEST_F(CreatureTest, ModuleCanFailAddOthersOrDespawnTheCreature) {
    Clock& first = AddClock(100);
    AddClock(200);
    first.extra = [&] {
        first.extra = nullptr;
        AddClock(50);
        throw std::runtime_error("stumbled");
    };
    world.Frame(0.02f);
    // An exception in one module must not stop the others: 200 is updated although 100 has thrown.
    // The new module 50 misses the update, but already takes part in the late update of the same
    // frame.
    EXPECT_THAT(TakeDone(), ElementsAre("100 0.02", "200 0.02", "late 50", "late 100", "late 200"))
        << "a module created during the update must wait for the next one";
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("stumbled")));

    first.extra = [&] { wolf.OnDespawn(); };
    world.Frame(0.02f);
    // The wolf despawns during the update of 100, so 200 is no longer updated and there is no late
    // update. All three modules are still recycled.
    EXPECT_THAT(TakeDone(), ElementsAre("50 0.02", "100 0.02", "recycled", "recycled", "recycled"));
}

TEST_F(CreatureTest, ReusedCreatureGetsANewIdAndPointer) {
    const int id = wolf.objectLookupID;
    // Kept beyond the despawning, as other code might do, to see that it never leads to the reused
    // creature.
    const std::shared_ptr<CreaturePtr> pointer = wolf.creaturePtr();
    EXPECT_EQ(pointer->handle(), wolf.handle());
    Creature* found = nullptr;
    EXPECT_TRUE(Creature::GetObject(id, found) && found == &wolf);

    // These values differ from the defaults, so that the respawned creature shows whether each of
    // them has been reset.
    wolf.SetMoveSpeed(9);
    wolf.SetChangeDirOptions(false, false);
    wolf.SetAbnormalCondition(eAbnormalConditions::eRestats, true);
    wolf.m_EntityNameColor = Color::red;
    wolf.OnDespawn();
    EXPECT_EQ(pointer->handle(), 0);
    EXPECT_EQ(pointer->entityType(), TYPE_MONSTER) << "the type must still be known";
    EXPECT_FALSE(Creature::GetObject(id, found));

    wolf.OnRespawn();
    // A new and higher id keeps code that remembers the old one from finding the creature in its
    // next life.
    EXPECT_GT(wolf.objectLookupID, id);
    EXPECT_FALSE(Creature::GetObject(id, found));
    EXPECT_FALSE(pointer->IsVaild());
    EXPECT_EQ(wolf.MoveSpeed(), EntityDefines::DEFAULT_MOVESPEED);
    EXPECT_TRUE(wolf.SupportChangeDir && wolf.SupportChangeDirAnimation && !wolf.IsRestats());
    EXPECT_EQ(wolf.m_EntityNameColor, Color::white);
    // Preloaded creatures are respawned without having been used; their first id must become invalid, too.
    wolf.OnRespawn();
    EXPECT_EQ(ICreature::sLookup().size(), 1u);
}

TEST_F(CreatureTest, ModuleTypesNeedUniqueNumbers) {
    EntityModuleFactory::Provide<Whistle>();
    EXPECT_FALSE(wolf.FindModule<Whistle>());
    // FindModule only searches, while Module creates what is missing. The call on the left has to
    // come first, and && guarantees that.
    EXPECT_TRUE(wolf.Module<Whistle>() && wolf.FindModule<Whistle>() == wolf.GetEntityModule(Whistle::kind));
    try {
        EntityModuleFactory::Provide<Drum>();
        ADD_FAILURE() << "accepted a number that another module has";
    } catch (const BadArgument& e) {
        // Caught by hand instead of with EXPECT_THROW, because the message must name both classes
        // for the conflict to be found.
        EXPECT_THAT(e.what(), testing::AllOf(HasSubstr("Whistle"), HasSubstr("Drum")));
    }
    EntityModuleFactory::Provide<Whistle>();  // The same type may be registered again.
}

TEST_F(CreatureTest, ModulesAreCreatedByTheirProviders) {
    // Questions must not create modules; they get a default answer instead. Setting a value, as in
    // the next line, does create the module.
    EXPECT_FALSE(wolf.hasStateModule() || wolf.GetAbnormalCondition(1) || wolf.hasEntityCollider3D());
    wolf.SetIsKickable(true);
    EXPECT_TRUE(wolf.hasStateModule() && wolf.IsKickable());
    EXPECT_EQ(wolf.GetEntityModule(EntityModuleType::StateModule), wolf.stateModule());

    // Without a collider module the radius is 1. After Setup it is the last argument, 3.
    EXPECT_EQ(wolf.boundingSphere().w, 1);
    wolf.colliderModule()->Setup(0, 1, 0, 0.5f, 3);
    EXPECT_EQ(wolf.boundingSphere().w, 3);
    wolf.InitPhysic(-1);
    // With -1 the collider is created but stays disabled.
    EXPECT_FALSE(wolf.entityCollider3D()->enabled());

    AddClock(1);
    DestroyImmediate(wolf.sceneObject());
    // Destroying is not despawning: the module hears only OnDestroy, and is neither recycled nor
    // removed first.
    EXPECT_THAT(TakeDone(), ElementsAre("destroyed"));
    EXPECT_EQ(ICreature::sLookup().size(), 0u);
}

TEST_F(CreatureTest, CreatureTurnsAndStandsOnTheGround) {
    // The height is half of x up to x = 10, and there is no ground beyond. At 400 cm the wolf
    // stands at x = 4 and so at height 2.
    world.LayGround([](float x, float) { return x < 10 ? std::optional(x / 2) : std::nullopt; });
    wolf.SetLocationXZCMeter(400, 300);
    EXPECT_EQ(wolf.GetPosition3D(), Vec3(4, 2, 3));
    wolf.SetLocationXZ(12, 3);
    EXPECT_EQ(wolf.GetPosition3D(), Vec3(12, 0, 3)) << "must be at height 0 where there is no ground";

    wolf.SetLocationXZ(0, 0);
    // The point lies at 90 degrees, and the wolf turns by 180 degrees per second: a quarter of a
    // second brings it to 45. The following second would be enough for 180 more, but it must stop
    // at 90.
    wolf.FaceToXZ(5, 0, 180);
    world.Frame(0.25f);
    EXPECT_NEAR(wolf.Dir(), 45, 0.01f);
    world.Frame(1);
    EXPECT_NEAR(wolf.Dir(), 90, 0.01f);
    EXPECT_EQ(wolf.TurnTo(-90), 1) << "must return the difference without taking the shorter way: " << wolf.TargetDir();
    // Directions are kept from 0 to 360, so -90 becomes 270.
    EXPECT_EQ(wolf.TargetDir(), 270);
    // The point lies at 0 degrees. The offset adds 10 and the last argument half a turn, which
    // makes 190.
    wolf.FaceToXZNowWithOffset(0, 5, 10, true);
    EXPECT_NEAR(wolf.Dir(), 190, 0.01f);
    wolf.ChangeDir(45, true);
    wolf.SetChangeDirOptions(false, true);
    // Changing direction has been switched off, so this call is ignored and the wolf stays at 45.
    wolf.ChangeDir(20, true);
    EXPECT_NEAR(wolf.Dir(), 45, 0.01f);

    Creature& sheep = world.Create();
    sheep.SetLocationXZ(0, 5);
    Vec3 place;
    // The two are 5 m apart. The place 2 m from the sheep towards the wolf is at z = 3, and the
    // result is the remaining 3 m.
    EXPECT_FLOAT_EQ(sheep.GetNearestPosition(wolf, 2, place), 3);
    EXPECT_EQ(place, Vec3(0, 0, 3));
    // 7 m is more than the distance between them, so there is no such place: the result is -1 and
    // the position is set to zero.
    EXPECT_EQ(sheep.GetNearestPosition(wolf, 7, place), -1);
    EXPECT_EQ(place, Vec3::zero);
}

TEST_F(CreatureTest, CreatureTiltsWithTheGroundUpToALimit) {
    wolf.sampleHeightFromTile = false;
    wolf.EntityAttr()->SetInt(creature_def::P_STATE, 1 << 2);  // The creature is riding.
    wolf.detectGroundXZRotationSpeed = 1;
    SceneObject& hill = SceneObject::Create("hill");
    hill.SetLayer(SceneDefault::LAYER_NAV);
    hill.AddComponent<BoxCollider>([](BoxCollider& box) { box.size = {20, 1, 20}; });
    // Tilts the ground, lets one second pass and returns how far the wolf leans. As the frame
    // lasts a second, the rotation speed is also the largest change in one call.
    auto slope = [&](float degrees) {
        hill.transform().SetEulerAngles({degrees, 0, 0});
        world.Frame(1);
        return Angle(wolf.transform().up(), Vec3::up);
    };
    EXPECT_NEAR(slope(10), 0, 0.01f) << "must not tilt at a rotation speed of 1";
    wolf.detectGroundXZRotationSpeed = 5;
    // The ground leans by 10 degrees, but at 5 degrees per second the wolf has got only halfway.
    EXPECT_NEAR(slope(10), 5, 0.01f);
    wolf.detectGroundXZRotationSpeed = 180;
    EXPECT_NEAR(slope(10), 10, 0.01f);
    // The speed would allow the full 30 degrees, so it is the limit of about 18 that stops the
    // wolf.
    EXPECT_NEAR(slope(30), 18, 0.5f);
    world.LayGround([](float, float) { return 7.0f; });
    wolf.SetLocationXZ(1, 1);
    EXPECT_NEAR(wolf.GetPosition3D().y, 7, 0.01f) << "must stand on the ground";
    wolf.SetOnGround(false, 1);
    EXPECT_NEAR(slope(0), 18, 0.5f) << "must keep its tilt while it is off the ground";
}

TEST_F(CreatureTest, AnimatorStateEventsReachPartsAndScripts) {
    Register<Sword>("Sword");
    wolf.SetLuaTable(
        world.Script("return {StateMachineBehaviourEvent = function(self, ...) "
                     "heard = table.concat({...}, ' ') end}"));
    SceneObject& model = SceneObject::Create("model", &wolf.transform());
    // The key equals that of the event sent below, and the sword is nested under the model to show
    // that events reach deeper children.
    SceneObject::Create("hand", &model.transform()).AddComponent<Sword>([](Sword& sword) { sword.stateKey = "fight"; });
    // Searches upwards from the model, as the receiver is on the wolf above it. The wolf passes
    // the event on to the parts and to its script.
    auto* receiver = model.GetComponentInParent<IStateMachineBehaviourEventReceiver>(true);
    ASSERT_TRUE(receiver);
    receiver->OnStateMachineBehaviourEvent({StateMachineBehaviourState::OnStateEnter, "fight", 7, "left"});
    EXPECT_THAT(TakeDone(), ElementsAre("drawn"));
    // The state arrives in the script as a number: the leading 0 is OnStateEnter.
    EXPECT_EQ(world.scripts.Table("_G").Get<std::string>("heard"), "0 fight 7 left");
}

TEST_F(CreatureTest, ScriptsCanHandleBodyPartChangesThemselves) {
    Register<Dressed>("Dressed");
    auto& fox = world.Create<Dressed>();
    // Only true means that the script has done the work. With false, or with no result at all, the
    // built-in handling must still run.
    for (auto [answer, isLeftToUs] : {std::pair("true", false), {"false", true}, {"nil", true}}) {
        fox.SetLuaTable(world.Script(fmt::format("return {{OnBodyPartsDirty = function() return {} end}}", answer)));
        fox.OnBodyPartsDirty();
        EXPECT_EQ(TakeDone().size(), size_t(isLeftToUs)) << answer;
    }
}

TEST_F(CreatureTest, WorldFindsCreaturesByHandle) {
    auto& stage = SceneObject::Create("stage").AddComponent<EntityLookup>();
    stage.AddEntity(5, wolf);
    Creature& sheep = world.Create();
    stage.AddEntity(6, sheep);
    // The owner is stored as a handle, so finding it depends on the wolf being entered under 5.
    sheep.EntityAttr()->set_owner(5);
    Creature* owner = nullptr;
    EXPECT_TRUE(sheep.FindOwner(owner) && owner == &wolf);
    sheep.SetCurrentTarget(5, false);
    EXPECT_EQ(sheep.CurrentTarget(), &wolf);
    EXPECT_TRUE(sheep.FaceToEntityNow(5));
    // No creature has the handle 77, so the target must become null and not remain the wolf.
    sheep.SetCurrentTarget(77, false);
    EXPECT_EQ(sheep.CurrentTarget(), nullptr);
    sheep.SetCurrentTarget(&wolf, false);
    wolf.OnDespawn();
    EXPECT_EQ(sheep.currentTargetHandle(), 0) << "a despawned target must be cleared";

    // The handle 5 belonged to the wolf, which has despawned. The new entry must take its place,
    // although the sheep is also entered under 6.
    stage.AddEntity(5, sheep);
    EXPECT_EQ(stage.FindEntity(5), &sheep);
    stage.ClearResoure();
    // The results are checked after one more frame, so objects whose destruction is put off to the
    // end of a frame are gone as well.
    world.Frame(0.02f);
    EXPECT_EQ(stage.entities().size(), 0u);
    EXPECT_EQ(ICreature::sLookup().size(), 0u);
}

}  // namespace client
