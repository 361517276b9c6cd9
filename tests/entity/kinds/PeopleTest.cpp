// Players: outfits, boats, attackers, and the camps of other players.
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/effects/material/AddonBrisk.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/control/PKModeControl.h"
#include "client/entity/kinds/ActorMoveAsHuman.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/looks/AttachNodeModule.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/scene/SceneModel_M3.h"
#include "client/scene/ground/SEAreaRegionData.h"
#include "client/tables/BuffEffectTables.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct PeopleTest : testing::Test {
    KindsWorld world;
    PlayerAvatar& player = world.player;
    std::vector<std::string> told;

    PeopleTest() {
        for (int id : {1, 2, 100}) world.Behaviour(id);
        for (auto type : {GlobalEventType::MAIN_PLAYER_ATTACKED, GlobalEventType::ATTACK_RELATION_RELIEVE})
            MsgDispatcher::AddEventListener(type, [this, type](const MsgDispatcher::Parms&) {
                told.push_back(type == GlobalEventType::MAIN_PLAYER_ATTACKED ? "attacked" : "relieved");
            });
    }
    OtherPlayer& Other(const std::function<void(actor_attr&)>& fill = {}) {
        return world.MakePerson<OtherPlayer>(TYPE_OTHER_PLAYER, {32, 0, 40}, fill);
    }
};

// An addon of an effect that records the model on which the effect plays.
struct Painter : EM_AddonBriskBehaviour {
    static inline std::shared_ptr<IAddonEnableData> model;
    void EnableAddon(const std::shared_ptr<IAddonEnableData>& bindData) override { model = bindData; }
    void DisableAddon() override { model = nullptr; }
    BOOST_DESCRIBE_CLASS(Painter, (EM_AddonBriskBehaviour), (), (), ())
};

}  // namespace

TEST_F(PeopleTest, EffectsGetTheCreaturesModelEachTimeTheyPlay) {
    Register<Painter>("Painter");
    world.AddEffect(1, world.AddTemplate<ParticleSystemLoopController>("paint", [](auto& controller) {
        controller.m_EMotionAddons = {&controller.sceneObject().template AddComponent<Painter>()};
    }));
    for (int time = 0; time < 2; ++time) {  // The second time, the effect's model is loaded already.
        EffectObject* effect = nullptr;
        ASSERT_TRUE(player.SpawnAndAttachEffect(1, 0, {}, "", effect));
        EXPECT_TRUE(world.RunUntil([&] { return Painter::model != nullptr; }));
        EXPECT_EQ(Painter::model, player.actor()->actorModelBuilder());
        effect->RequestSleep(false);
        EXPECT_TRUE(world.RunUntil([&] { return Painter::model == nullptr; }));
    }
}

// After a teleport or a ride of the local player, the server announces creatures that the client still has.
TEST_F(PeopleTest, PlayerSentAgainByTheServerLooksLikeANewOne) {
    TableOf<buffconfig>().CreateData(0);
    for (int id : {1, 2}) {
        buffconfig row;
        row.id = id;
        row.disableTurn = id;
        TableOf<buffconfig>().Add(std::move(row));
    }
    AttributeTypes types{{creature_def::P_HP, eDataType::UInt64}, {creature_def::P_MAXHP, eDataType::UInt64}};
    const auto asHeIsNow = [&](bool isAlive) {
        return [&types, isAlive](actor_attr& record) {
            record.SetTypelookup(&types);
            record.set_name("Ann");
            record.set_moveSpeed(300);
            record.set_hp(isAlive ? 40 : 0);
            record.set_dir(90);
            record.set_tx(isAlive ? 5000 : 0);
            record.set_ty(isAlive ? 4000 : 0);
            auto buff = otherPlayerbufferStruct::Create();
            buff->id = 2;
            buff->buff_handle = 7;
            record.buffs = {buff};
        };
    };
    const auto stateOf = [](OtherPlayer& who) {
        return fmt::format(
            "{} at {} {}, heading {} for {}, speed {}, health {}, dead {}, selectable {}, turns {}, buffs {}",
            who.entityName(), who.GetPosition3D().x, who.GetPosition3D().z, who.TargetDir(), who.moveTargetPosition().x,
            who.MoveSpeed(), who.HP(), who.IsDead(), who.IsSelectable(), bool(who.SupportChangeDirAnimation),
            who.NetBufferInfo()->size());
    };
    for (const bool isAlive : {true, false, true}) {
        OtherPlayer& known = Other([&](actor_attr& record) { record.SetTypelookup(&types); });
        known.buffs().AddClientBuff(1);
        known.CommandServerWalk({20, 0, 20}, 1, false);
        if (isAlive) known.CommandDead(false, 0, 0);
        const CountedPtr<entity_attr> held(known.EntityAttr());  // A window still holds the old record.
        uint64_t toldHealth = 100;
        held->OnUlongChangeEvent.Add([&](int32_t id, uint64_t now, uint64_t) {
            if (id == creature_def::P_HP) toldHealth = now;
        });

        OtherPlayer& newcomer = Other(asHeIsNow(isAlive));
        auto record = EntityAttribute::Get<actor_attr>();
        newcomer.EntityAttr()->CopyTo(*record);
        asHeIsNow(isAlive)(*record);
        record->set_handle(known.handle());
        const int number = known.objectLookupID;
        EXPECT_FALSE(world.entities->CanEntityCreate(record));
        EXPECT_EQ(stateOf(known), stateOf(newcomer));
        EXPECT_EQ(known.objectLookupID, number) << "scripts must be able to keep their id";
        EXPECT_EQ(held->name(), "Ann");
        EXPECT_EQ(toldHealth, isAlive ? 40u : 0u);
        EXPECT_EQ(EntityManager::GetAttr(known.handle()), held);
    }
    TableOf<buffconfig>().CreateData(0);
}

TEST_F(PeopleTest, HiddenPlayerStaysHiddenWhenTheServerSendsItAgain) {
    OtherPlayer& known = Other();
    known.SetRendererLayerVisible(false, false);  // A cut-scene hides the player.
    world.Frames(2, 0.05f);
    ASSERT_EQ(known.sceneObject().layer(), SceneDefault::LAYER_SCENE_INVISIBLE);
    auto record = EntityAttribute::Get<actor_attr>();
    known.EntityAttr()->CopyTo(*record);
    ASSERT_FALSE(world.entities->CanEntityCreate(record));
    world.Frames(2, 0.05f);
    EXPECT_EQ(known.sceneObject().layer(), SceneDefault::LAYER_SCENE_INVISIBLE);
    known.SetRendererLayerVisible(true, false);
    world.Frames(2, 0.05f);
    EXPECT_EQ(known.sceneObject().layer(), SceneDefault::LAYER_ACTOR);
}

TEST_F(PeopleTest, AttributeMaskHidesPartsOfTheOutfit) {
    OtherPlayer& other = Other([](actor_attr& record) {
        record.set_showInfo(1 << 3);
        record.set_job(12);
    });
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    EXPECT_FALSE(other.IsBodyPartVisible_Internal(eBodyParts(3)));
    EXPECT_FALSE(other.IsBodyPartVisible_Internal(eBodyParts(35)));
    EXPECT_TRUE(other.IsBodyPartVisible_Internal(eBodyParts(4)));
    EXPECT_FLOAT_EQ(other.DefaultMoveSpeed(), 5) << "a job without a row must use the first job's speed";
}

TEST_F(PeopleTest, SwimmersSitInTheBoatThatTheirStateSelects) {
    EntityDefines::entityCommonConfig().swinConfig.emplace();
    OtherPlayer& other = Other();
    auto swims = [&](uint32_t state) {
        other.EntityAttr()->SetUInt(actor_def::P_ACTOR_STATE, state);
        other.ShowSwimState(int(state));
        return other.GetBoatId();
    };
    EXPECT_EQ(swims(0), 0);
    EXPECT_EQ(swims(eActorState::esSwim), 0);
    EXPECT_TRUE(other.m_IsSwimState && !other.m_IsBoat);
    EXPECT_EQ(swims(eActorState::esSwim | 1 << 4), 1005013) << "expected the second boat";
    EXPECT_TRUE(other.m_IsBoat && other.IsRiding());
    EXPECT_EQ(swims(eActorState::esSwim), 0);
    EXPECT_EQ(other.CurrentAnimationPose(), 500) << "must swim where the boat was left";
    EXPECT_FALSE(other.m_IsBoat);
    EXPECT_EQ(swims(eActorState::esSwim | 1 << 4), 1005013);
    EXPECT_EQ(swims(1 << 4), 0) << "must have no boat on land";
    EXPECT_FALSE(other.m_IsSwimState || other.m_IsBoat);

    OtherPlayer& sailor =
        Other([](actor_attr& record) { record.SetUInt(actor_def::P_ACTOR_STATE, eActorState::esSwim | 1 << 4); });
    EXPECT_TRUE(sailor.m_IsBoat) << "must leave the boat in which he came into sight";

    swims(eActorState::esHotspringModel);
    other.actor()->PushAnimatorPose(500, 500, {}, true);
    swims(0);
    other.actor()->PushAnimatorPose(200, 9, {}, true);  // as on a horse
    EXPECT_EQ(other.CurrentAnimationPose(), 200) << "a hot spring must not affect the pose of a later ride";
}

TEST_F(PeopleTest, RestoredHealthRevivesAPlayer) {
    OtherPlayer& other = Other();
    other.attachNode()->billBoardOffset = {0, 2.5f, 0};  // The player's body sets this height for the name.
    other.EntityAttr()->SetULong(creature_def::P_HP, 0, true);
    EXPECT_TRUE(other.IsDead());
    other.EntityAttr()->SetULong(creature_def::P_HP, 30, true);
    EXPECT_EQ(other.RunningMainCommandType(), int(eCommandType::eReliveCommand));
    EXPECT_FLOAT_EQ(other.attachNode()->billBoardOffset.y, 2.5f) << "the name must stay at its height";
    other.StopMainCommand();
    other.EntityAttr()->SetULong(creature_def::P_HP, 60, true);
    EXPECT_EQ(other.RunningMainCommandType(), -1);
    other.EntityAttr()->SetULong(creature_def::P_MAXHP, 0);
    other.EntityAttr()->SetULong(creature_def::P_HP, 0);
    EXPECT_FALSE(other.IsDead()) << "a creature without maximum health can't be dead";
}

TEST_F(PeopleTest, RevivedCreaturesAreSelectableAndShowTheirNames) {
    world.MonsterRow(7, "{delayRemove = 500}");
    const auto make = [&](int kind) {
        return &world.Make(kind, {32, 0, 34}, [&](monster_attr& record) {
            record.set_owner(kind == TYPE_PLAYER_PET ? player.handle() : 0);
            record.set_id(7);
        });
    };
    auto isSeen = [](const Creature& who) { return who.GetHUDEnable() && who.IsSelectable() && !who.IsDead(); };
    for (Creature* each :
         {static_cast<Creature*>(&player), make(TYPE_PLAYER_PET), make(TYPE_MONSTER), make(TYPE_NPC)}) {
        each->EntityAttr()->SetULong(creature_def::P_HP, 0, true);
        each->CommandDead(false, 0, 0);
        world.Frames(2, 0.05f);
        // The death behaviour waits for a body, which the player doesn't have here. So the test does what the behaviour
        // would do.
        if (each == &player) {
            player.SetHUDEnable(false, HideEntityReasonFlag::Dead);
            player.SetSelectableWithLogic(false);
        }
        each->StartSink(2, Ease::Linear, 1);
        EXPECT_FALSE(isSeen(*each)) << each->entityType();
        each->EntityAttr()->SetULong(creature_def::P_HP, 30, true);
        EXPECT_TRUE(isSeen(*each)) << each->entityType();
        EXPECT_TRUE(each->isOnGround() && !each->HasMoveTween()) << "the body was sinking into the ground";
    }
}

TEST_F(PeopleTest, MonsterIsNotInterruptedWhenItsHealthIsRefilledForTheNextPhase) {
    Creature& boss = world.Make(TYPE_MONSTER, {32, 0, 34});
    boss.CommandAny(100, 0);
    boss.SetSelectableWithLogic(false);  // as scripts do between two phases
    const Command* cast = boss.CurrentMainCommand();
    for (uint64_t health : {0, 100}) boss.EntityAttr()->SetULong(creature_def::P_HP, health, true);
    EXPECT_EQ(boss.CurrentMainCommand(), cast);
    EXPECT_FALSE(boss.IsSelectable());
}

TEST_F(PeopleTest, AttackerAndVictimAreRememberedUntilOneIsRemoved) {
    OtherPlayer& other = Other();
    player.SetAggressor(other);
    player.SetAggressor(Other());
    other.SetAggressor(player);
    EXPECT_THAT(told, ElementsAre("attacked", "attacked"));
    EXPECT_TRUE(other.AttackMainPlayer);
    EXPECT_EQ(other.BeAttackeder(), &player);
    told.clear();
    world.Remove(other);
    EXPECT_THAT(told, ElementsAre("relieved", "relieved"));
    EXPECT_EQ(player.BeAttackeder(), nullptr);
    EXPECT_FALSE(player.AttackMainPlayer);
}

TEST_F(PeopleTest, CampsOfOtherPlayersFollowModeTeamAndGuild) {
    OtherPlayer& other = Other([](actor_attr& record) { record.set_teamId(3); });
    EXPECT_EQ(other.campValue(), EntityDefines::MainPlayerAndPetCampValue) << "wrong camp in peaceful mode";
    player.EntityAttr()->SetUInt(actor_def::P_PK_MOD, uint32_t(ePKMode::fpGuild), true);
    EXPECT_EQ(other.campValue(), EntityDefines::EnemyPlayerCampValue);
    player.EntityAttr()->SetUInt(actor_def::P_TEAM_ID, 3, true);
    EXPECT_EQ(other.campValue(), EntityDefines::NeutralCampValue);
    other.EntityAttr()->SetUInt(actor_def::P_TEAM_ID, 4, true);
    EXPECT_EQ(other.campValue(), EntityDefines::EnemyPlayerCampValue);
    const uint64_t guild = uint64_t(1) << 40;
    player.EntityAttr()->SetULong(actor_def::P_GUILD_ID, guild, true);
    other.EntityAttr()->SetULong(actor_def::P_GUILD_ID, guild, true);
    EXPECT_EQ(other.campValue(), EntityDefines::NeutralCampValue) << "guild ids have 64 bits";
    PKModeControl::HandleMainPlayerChangePKModePlinth(ePKMode::fpPeaceful, false);
}

TEST_F(PeopleTest, PlayersInSafeAreasCannotBeAttacked) {
    OtherPlayer& other = Other();
    other.SetCampValue(EntityDefines::EnemyPlayerCampValue);
    EXPECT_TRUE(player.IsAttackable(other));
    TableOf<sceneareaconfig>().CreateData(0);
    sceneareaconfig area;
    area.id = 3;
    area.attributes = {1};
    TableOf<sceneareaconfig>().Add(std::move(area));
    SEAreaRegionData regions(1, "village", 64, 64);
    EXPECT_TRUE(regions.Fill({{30, 38}, {40, 38}, {40, 50}, {30, 50}}, 3));
    SceneModel_M3::Instance().InitAreaRegion(regions);
    EXPECT_FALSE(player.IsEnemy(other) || player.IsAttackable(other));
    EXPECT_TRUE(player.IsFriendly(other));
    other.SetLocationXZ(32, 20);
    EXPECT_TRUE(player.IsEnemy(other)) << "the player has left the safe area";
    SceneModel_M3::Release();
}

TEST_F(PeopleTest, CharacterWalksAlongPointsAndCanPause) {
    engine::SceneObject& figure = engine::SceneObject::Create("figure");
    ActorMoveAsHuman& walker = figure.AddComponent<ActorMoveAsHuman>();
    int arrivals = 0;
    walker.MoveTo({}, 1, 2, [&] { ++arrivals; });
    EXPECT_FALSE(walker.moveing);
    walker.MoveTo({{0, 0, 1}, {2, 0, 1}}, 1, 2, [&] { ++arrivals; });
    world.Frames(10, 0.05f);
    walker.Pause();
    const Vec3 waits = figure.transform().position();
    EXPECT_NEAR(waits.z, 1, 0.15f);
    world.Frame(0.05f);
    EXPECT_EQ(figure.transform().position(), waits);
    walker.Resume();
    world.Frames(30, 0.05f);
    EXPECT_EQ(arrivals, 1);
    EXPECT_NEAR(figure.transform().position().x, 2, 0.15f);
    EXPECT_NEAR(figure.transform().eulerAngles().y, 90, 5);
}

}  // namespace client
