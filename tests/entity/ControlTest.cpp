#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/control/AIControl.h"
#include "client/entity/control/BufferControl.h"
#include "client/entity/control/MoveControl.h"
#include "client/entity/control/PKModeControl.h"
#include "client/entity/models/BufferModel.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/world/SceneHistory.h"
#include "tests/entity/ServerWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct Saw : Creature, IPathFollower {
    std::vector<int> way;
    void RunPath(int ctx, int cty, int stx, int sty, int id, int moved) override {
        way = {ctx, cty, stx, sty, id, moved};
    }
    BOOST_DESCRIBE_CLASS(Saw, (Creature), (), (), ())
};

struct ControlTest : testing::Test {
    ServerWorld world;
    static std::string Bytes32(std::initializer_list<int> values) {
        std::string hex;
        for (int value : values) hex += ToHex(AsBytes(std::string_view(reinterpret_cast<const char*>(&value), 4)));
        return hex;
    }
    // Adds the record of a creature that hasn't been created yet, as when the server has just reported it, and returns
    // the record.
    CountedPtr<monster_attr> Expected(int kind = TYPE_MONSTER) {
        auto record = world.Record(kind, {5, 0, 5});
        EntityManager::AddAttr(record);
        return record;
    }
};

}  // namespace

TEST_F(ControlTest, MoveMessagesUseWholeCentimetres) {
    const Vec3 from{1.239f, 9, -0.015f}, to{2, 9, 3.999f};
    MoveControl::Req_MovePlayer(from, to);
    MoveControl::Req_MovePlayer(from, {std::nanf(""), 0, 0});
    MoveControl::Req_MovePlayer({0, 0, 3e7f}, to);
    MoveControl::dontSendMove = true;
    MoveControl::Req_MovePet(5, from, to);
    MoveControl::dontSendMove = false;
    MoveControl::Req_Turn(90);
    EXPECT_THAT(world.Heard(2), ElementsAre("1.1 " + Bytes32({123, -1, 0, 200, 399, 0}), "1.3 5a00"));
    MoveControl::Req_EntityWalkQueued(7, 1, to);
    EXPECT_THAT(world.Heard(1), ElementsAre("1.5 00000001" + Bytes32({7, 0, 200, 399})));
}

TEST_F(ControlTest, ServerMessagesPlaceAndTurnCreatures) {
    MoveControl::Instance().StartupApplication();
    Creature& wolf = world.Spawn(TYPE_MONSTER, {20, 0, 20});
    world.Receive(0, 8, wolf.handle(), 1500, 1600);
    EXPECT_EQ(wolf.GetPosition3D(), Vec3(15, 0, 16));
    world.Receive(0, 8, world.hero->handle(), 3220, 3200);
    EXPECT_EQ(world.hero->GetPosition3D(), Vec3(32, 0, 32)) << "small corrections must not move the player";
    world.Receive(0, 8, world.hero->handle(), 3300, 3200);
    EXPECT_EQ(world.hero->GetPosition3D(), Vec3(33, 0, 32));
    world.Receive(0, 25, wolf.handle(), uint16_t(90));
    EXPECT_EQ(wolf.TargetDir(), 90);

    // A creature that hasn't been created yet starts where the server saw it last.
    auto record = Expected();
    world.Receive(0, 9, record->handle(), 600, 700, 800, 900);
    EXPECT_EQ(record->x(), 600);
    EXPECT_EQ(record->ty(), 900);
    world.Receive(0, 9, int64_t(5), 1, 2, 3, 4);

    world.Receive(0, 27, wolf.handle(), 0, 4000, 4100, uint16_t(180), uint8_t(1));
    EXPECT_EQ(wolf.GetPosition3D(), Vec3(40, 0, 41));
    EXPECT_EQ(wolf.TargetDir(), 180);
}

TEST_F(ControlTest, TrapsFollowThePathFromTheServer) {
    Register<Saw>("Saw");
    MoveControl::Instance().StartupApplication();
    Saw& saw = world.Create<Saw>(TYPE_OBJ, 77);
    world.entities->AddEntity(77, saw);
    world.Receive(1, 1, int64_t(77), 1, 2, 3, 4, 5, 6);
    EXPECT_THAT(saw.way, ElementsAre(1, 2, 3, 4, 5, 6));
    world.Receive(1, 1, world.hero->handle(), 1, 2, 3, 4, 5, 6);
}

TEST_F(ControlTest, BuffsAreStoredForCreaturesNotYetCreated) {
    BufferControl::Instance().StartupApplication();
    TableOf<buffconfig>().CreateData(0);
    for (int id : {1, 2, 3}) {
        buffconfig row;
        row.id = id;
        row.buffType = id == 3 ? 7 : 4;
        TableOf<buffconfig>().Add(row);
    }
    auto record = Expected();
    auto put = [&](int64_t buff, int id) {
        const uint16_t interval = 0;
        const uint8_t none = 0;
        world.Receive(4, 1, record->handle(), int64_t(0), buff, id, int64_t(-1), interval, none, none, none, none);
    };
    auto ids = [&] {
        std::vector<int> all;
        for (const auto& each : record->buffs) all.push_back(each->id);
        return all;
    };
    put(11, 1);
    put(12, 3);
    put(13, 2);
    put(11, 2);
    put(14, 99);
    EXPECT_THAT(ids(), ElementsAre(2, 3, 2, 99));
    world.Receive(4, 3, record->handle(), uint8_t(4));
    EXPECT_THAT(ids(), ElementsAre(3, 99)) << "a buff without a type must stay";
    world.Receive(4, 2, record->handle(), int64_t(12));
    EXPECT_THAT(ids(), ElementsAre(99));
    world.TakeComplaints();  // Discards the warnings about names, which no script provides here.
    const int64_t made = BufferControl::GenerateClientBufferHandle();
    EXPECT_LT(made, 0);
    EXPECT_EQ(BufferControl::GenerateClientBufferHandle(), made - 1);
}

TEST_F(ControlTest, EffectThatAScriptHasRemovedStaysAwayWhenOtherBuffsEnd) {
    BufferControl::Instance().StartupApplication();
    TableOf<buffconfig>().CreateData(0);
    for (int id : {1, 2, 3}) {
        buffconfig row;
        row.id = row.buffType = id;
        if (id == 1) row.scale = 150;
        row.DoneRead("");
        TableOf<buffconfig>().Add(row);
    }
    Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 34});
    world.Frames(3, 0.05f);
    const uint8_t none = 0;
    for (int id : {1, 2, 3})
        world.Receive(4, 1, wolf.handle(), int64_t(0), int64_t(id), id, int64_t(-1), uint16_t(0), none, none, none,
                      none);
    const auto isShown = [&] {
        world.Frames(3, 0.05f);
        return wolf.stateEffect()->HasEffectSlot(eScaler);
    };
    ASSERT_TRUE(isShown());
    wolf.RemoveEffect({eScaler});
    world.Receive(4, 2, wolf.handle(), int64_t(2));
    EXPECT_FALSE(isShown());
    world.Receive(4, 3, wolf.handle(), uint8_t(3));
    EXPECT_FALSE(isShown());
    wolf.buffs().RevisitBuffer();
    EXPECT_TRUE(isShown());
    world.TakeComplaints();  // Discards the warnings about names, which no script provides here.
}

TEST_F(ControlTest, CreaturesMirrorTheServersAiState) {
    AIControl::Instance().StartupApplication();
    Creature& wolf = world.Spawn(TYPE_MONSTER, {20, 0, 20});
    const int before = wolf.EntityAttr()->entity_ai_state();
    world.Receive(26, 92, wolf.handle(), uint8_t(3), world.hero->handle(), 0);
    EXPECT_EQ(wolf.CurrentTarget(), world.hero.get());
    EXPECT_NE(wolf.EntityAttr()->entity_ai_state(), before);
    world.Receive(26, 93, wolf.handle(), uint8_t(3));
    world.Receive(26, 93, int64_t(5), uint8_t(3));
    EXPECT_EQ(wolf.EntityAttr()->entity_ai_state(), before);
    EXPECT_EQ(wolf.CurrentTarget(), world.hero.get());
}

TEST_F(ControlTest, PlayerKillModeDecidesWhoIsAnEnemy) {
    const int own = EntityDefines::MainPlayerAndPetCampValue, enemy = EntityDefines::EnemyPlayerCampValue,
              neutral = EntityDefines::NeutralCampValue;
    Creature& other = world.Spawn(TYPE_OTHER_PLAYER, {30, 0, 30});
    Creature& wolf = world.Spawn(TYPE_MONSTER, {30, 0, 30});
    wolf.SetCampValue(enemy);
    struct Case {
        ePKMode mode;
        int camp;
    };
    for (auto [mode, camp] : {Case{ePKMode::fpPeaceful, own}, Case{ePKMode::fpTeam, enemy}, Case{ePKMode::fpPK, enemy},
                              Case{ePKMode::fpGoodEvil, neutral}, Case{ePKMode::fpStandPoint, neutral}}) {
        EXPECT_EQ(PKModeControl::MainPlayerChangePkMode(mode), own);
        EXPECT_EQ(other.campValue(), camp) << int(mode);
        EXPECT_EQ(PKModeControl::GetCampType(other), camp);
    }
    EXPECT_EQ(wolf.campValue(), enemy);

    PKModeControl::onMainPlayerPKModeChanged = [](int) { return true; };
    PKModeControl::MainPlayerChangePkMode(ePKMode::fpPK);
    EXPECT_EQ(other.campValue(), neutral) << "the scripts have handled the change";
    PKModeControl::onMainPlayerPKModeChanged = [](int) -> bool { throw InvalidOperation("a script's error"); };
    PKModeControl::MainPlayerChangePkMode(ePKMode::fpPK);
    EXPECT_EQ(other.campValue(), enemy);
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    PKModeControl::onMainPlayerPKModeChanged = nullptr;

    PlayerAvatarControl::SetPlayerAvatar(nullptr);
    PKModeControl::MainPlayerChangePkMode(ePKMode::fpStandPoint);
    EXPECT_EQ(other.campValue(), enemy) << "without a local player nobody's camp must change";
    PKModeControl::MainPlayerChangePkMode(ePKMode::fpPeaceful);
}

TEST_F(ControlTest, RemovedCreaturesAreRememberedForAWhile) {
    SceneHistory& history = SceneObject::Create("services").AddComponent<SceneHistory>();
    Creature& wolf = world.Spawn(TYPE_MONSTER, {20, 0, 20});
    Creature& bag = world.Spawn(TYPE_DROPBAG, {20, 0, 20});
    const int64_t gone = wolf.handle(), dropped = bag.handle();
    world.Remove(wolf);
    world.Remove(bag);
    EXPECT_EQ(history.GetEntityHistoryEntityType(gone), TYPE_MONSTER);
    EXPECT_EQ(history.GetEntityHistoryEntityType(dropped), TYPE_MAX);
    for (int i = 0; i < 69; ++i) world.Remove(world.Spawn(TYPE_NPC, {20, 0, 20}));
    world.Frame(0.01f);
    EXPECT_EQ(history.GetEntityHistoryEntityType(gone), TYPE_MAX)
        << "the oldest entry must be dropped when there are too many";
    const int64_t last = world.Spawn(TYPE_NPC, {20, 0, 20}).handle();
    world.Remove(*world.entities->FindEntity(last));
    world.Frames(10, 0.4f);
    EXPECT_EQ(history.GetEntityHistoryEntityType(last), TYPE_NPC);
    world.Frames(80, 0.1f);
    EXPECT_EQ(history.GetEntityHistoryEntityType(last), TYPE_MAX);
}

}  // namespace client
