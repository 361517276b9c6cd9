// Monsters and other creatures controlled by the server: how their rows set them up, whom they fight, and how they are
// born and die.
#include "client/entity/commands/AnyCommand.h"
#include "client/entity/kinds/CollectableCreature.h"
#include "client/frame/config/SceneDefault.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/gui/display/EXPGetEffect.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/camera/CineMapCamera.h"
#include "engine/core/Scene.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct MonstersTest : testing::Test {
    KindsWorld world;
    EXPGetEffect* gains;

    MonstersTest() {
        for (int id : {1, 20, 50, 60}) world.Behaviour(id);
        RegisterInterfaceTypes();
        RegisterSceneCameraTypes();
        SceneDefault::DeclareNames();
        Register<EXPGetEffect>("EXPGetEffect");
        SceneObject& interface = SceneObject::Create("interface");
        interface.SetTag("UI_Camera");
        Camera& camera = interface.AddComponent<Camera>();
        SceneObject& root = SceneObject::Create("map camera");
        root.SetActive(false);
        MapCameraLocator::SetMapCamera(
            &root.AddComponent<CineMapCamera>([&](CineMapCamera& made) { made.ChildCamera = &camera; }));
        SceneObject& screen = SceneObject::Create("gains");
        RectTransform::Of(screen);
        gains = &screen.AddComponent<EXPGetEffect>([](EXPGetEffect& made) {
            made.effectPrefab = &RectTransform::Of(SceneObject::Create("icon"));
            made.validScenes = {Scenes::active().name()};
        });
    }
    ~MonstersTest() override { MapCameraLocator::SetMapCamera(nullptr); }

    template <class Kind = Monster>
    Kind& Beast(int row, int kind = TYPE_MONSTER, const std::function<void(monster_attr&)>& more = {}) {
        return world.Make<Kind>(kind, {32, 0, 36}, [&](monster_attr& record) {
            record.set_id(row);
            if (more) more(record);
        });
    }
};

}  // namespace

TEST_F(MonstersTest, EachKindOfRecordCreatesTheRightCreatureClass) {
    const int64_t mine = world.player.handle();
    struct Case {
        int kind;
        bool isRobot, isMine;
        const char* made;
    };
    for (const Case& each : {Case{TYPE_MONSTER, false, false, "Monster"},
                             {TYPE_MONSTER, true, false, "MonsterRobot"},
                             {TYPE_MONSTER, false, true, "Summon"},
                             {TYPE_HUMAN_MONSTER, false, false, "HumanMonster"},
                             {TYPE_NPC, false, false, "NPC"},
                             {TYPE_NPC, true, false, "NPCRobot"},
                             {TYPE_COLLECTABLE, false, false, "CollectableCreature"},
                             {TYPE_TELEPORT, false, false, "MapObject"},
                             {TYPE_OBJ, false, false, "SceneTrap"},
                             {TYPE_PET, false, false, "OtherPet"},
                             {TYPE_PET, true, false, "PlayerPetRobot"},
                             {TYPE_PLAYER_PET, false, true, "PlayerPet"},
                             {TYPE_OTHER_PLAYER, false, false, "OtherPlayer"},
                             {TYPE_OTHER_PLAYER, true, false, "PlayerAvatarRobot"}}) {
        auto fill = [&](auto& record) {
            record.set_is_robot(each.isRobot);
            if (each.isMine) record.set_owner(mine);
        };
        const bool isPerson = each.kind == TYPE_OTHER_PLAYER;
        const Creature& made =
            isPerson ? world.MakePerson(each.kind, {32, 0, 36}, fill) : world.Make(each.kind, {32, 0, 36}, fill);
        EXPECT_THAT(engine::NameOf(typeid(made)), testing::EndsWith(each.made));
    }
}

TEST_F(MonstersTest, ScriptErrorIsNotCachedAsAMissingRow) {
    MonsterModel& monsters = MonsterModel::Instance();
    world.scripts.Run(
        "Right = Answer function Answer(...) if not isReady then error('not yet') end return Right(...) end");
    PlinthConfigLookup::SetConfigSource(world.scripts.Function("Answer"));
    world.MonsterRow(9, "{volume = 3}");
    EXPECT_EQ(monsters.GetMonster(9), nullptr);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("not yet")));
    world.scripts.Run("isReady = true");
    EXPECT_NE(monsters.GetMonster(9), nullptr);
}

TEST_F(MonstersTest, MonsterRowsSetSizeSpeedAndSelection) {
    world.MonsterType(2).priority_switch = 9;
    world.MonsterRow(7,
                     "{monsterType = 2, volume = 3, selectionScale = 100, moveSpeed = 250, turnSpeed = 90, "
                     "bodySpeedWeight = 40}");
    const Monster& wolf = Beast(7);
    EXPECT_FLOAT_EQ(wolf.m_RadiusForSkillCollision, 2.5f);
    EXPECT_FLOAT_EQ(wolf.selectionScale(), 5);
    EXPECT_FLOAT_EQ(wolf.DefaultMoveSpeed(), 2.5f);
    EXPECT_FLOAT_EQ(wolf.TurnSpeed(), 90);
    EXPECT_FLOAT_EQ(wolf.BodySpeedWeight, 40);
    EXPECT_EQ(wolf.GetSwitchPriority(), 9);
    EXPECT_TRUE(wolf.IsSelectable());

    world.MonsterType(3).selectable = false;
    world.MonsterRow(8, "{monsterType = 3}");
    EXPECT_FALSE(Beast(8).IsSelectable());

    const Monster& unknown = Beast(99);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("unable to find monster config id 99"));
    EXPECT_TRUE(unknown.IsSelectable());
    EXPECT_EQ(unknown.campValue(), EntityDefines::EnemyNPCValue);
}

TEST_F(MonstersTest, SidesOfMonsterAndPlayerDetermineTheCamp) {
    const int enemy = EntityDefines::EnemyNPCValue, neutral = EntityDefines::NeutralCampValue;
    world.MonsterType(0);
    world.MonsterType(2).camp = 5;
    world.MonsterRow(7, "{monsterType = 0}");
    world.MonsterRow(8, "{monsterType = 2}");
    struct Case {
        int row, kind, side, playersSide, camp;
    };
    for (const Case& each : {Case{7, TYPE_MONSTER, 0, 0, enemy},
                             {8, TYPE_MONSTER, 0, 0, 1 << 5},
                             {7, TYPE_HUMAN_MONSTER, 0, 0, neutral},
                             {8, TYPE_MONSTER, 3, 3, neutral},
                             {8, TYPE_MONSTER, 3, 4, enemy},
                             {8, TYPE_HUMAN_MONSTER, 3, 0, enemy}}) {
        world.player.EntityAttr()->SetInt(creature_def::P_STAND_POINT, each.playersSide, true);
        const Monster& beast =
            Beast(each.row, each.kind, [&](monster_attr& record) { record.set_standPoint(each.side); });
        EXPECT_EQ(beast.campValue(), each.camp) << each.row << " " << each.side << " " << each.playersSide;
        EXPECT_TRUE(beast.IsCollider2DLogicFlag(1 << each.kind));
    }

    // The player joins the monster's side, then the monster changes to another one.
    Monster& wolf = Beast(7, TYPE_MONSTER, [](monster_attr& record) { record.set_standPoint(6); });
    world.player.EntityAttr()->SetInt(creature_def::P_STAND_POINT, 6, true);
    EXPECT_EQ(wolf.campValue(), neutral);
    wolf.EntityAttr()->SetInt(creature_def::P_STAND_POINT, 1, true);
    EXPECT_EQ(wolf.campValue(), enemy);
}

TEST_F(MonstersTest, BirthBehaviourPlaysOncePerCreature) {
    world.AddEffect(9, world.AddTemplate<ParticleSystemLoopController>("glow"));
    world.MonsterRow(7, "{bornBehavior = 50, playTime = 1000, footEffect = 9}");
    Monster& wolf = Beast(7, TYPE_MONSTER, [](monster_attr& record) { record.set_entity_ai_state(1 << 8); });
    EXPECT_FALSE(wolf.CommandBorn()) << "the body hasn't loaded yet";
    wolf.m_HasBodyLoaded = true;
    EXPECT_TRUE(wolf.CommandBorn());
    EXPECT_EQ(wolf.RunningMainCommandType(), int(eCommandType::eBornCommand));
    wolf.StopMainCommand();
    EXPECT_FALSE(wolf.CommandBorn());
    EXPECT_EQ(world.effects->EffectObjectCount(), 1) << "the foot effect must play from birth on";
    wolf.SetVisible(false, HideEntityReasonFlag::Story, false);
    world.Frames(3, 0.1f);
    EXPECT_THAT(wolf.sceneObject().GetComponentsInChildren<EffectObject>(), testing::IsEmpty())
        << "the effect must be hidden with the creature";

    Monster& next = Beast(7, TYPE_MONSTER, [](monster_attr& record) { record.set_entity_ai_state(1 << 8); });
    next.m_HasBodyLoaded = true;
    next.CommandBorn();
    world.Remove(next);
    world.Remove(wolf);
    EXPECT_EQ(world.effects->EffectObjectCount(), 0);
}

TEST_F(MonstersTest, EffectsOfARemovedCorpseFadeOutInTheirPlace) {
    world.AddEffect(9, world.AddTemplate<ParticleSystemLoopController>("smoke"));
    world.MonsterRow(7, "{}");
    Monster& wolf = Beast(7);
    EffectObject* smoke = nullptr;
    ASSERT_TRUE(wolf.SpawnAndAttachEffect(9, 0, {}, "", smoke));
    world.Frames(3, 0.02f);
    const Vec3 place = smoke->transform().position();
    EXPECT_EQ(place.xz(), Vec2(32, 36));
    world.Remove(wolf);
    EXPECT_EQ(world.effects->EffectObjectCount(), 1);
    EXPECT_EQ(smoke->transform().position(), place);
}

TEST_F(MonstersTest, DeadCreatureRunsNoFurtherBehaviour) {
    world.MonsterRow(7, "{deadBehavior = 60, delayRemove = 3000}");
    world.MonsterRow(8, "{deadBehavior = 60, delayRemove = 0}");
    Monster& wolf = Beast(7);
    wolf.CommandDead(false, 0, world.player.handle());
    EXPECT_EQ(gains->flying(), 1u);
    EXPECT_EQ(wolf.RunningMainCommandType(), int(eCommandType::eDeadCommand));
    EXPECT_TRUE(wolf.IsDead());
    const Command* death = wolf.CurrentMainCommand();
    wolf.CommandAny(50, 0);
    EXPECT_EQ(wolf.CurrentMainCommand(), death) << "a dead creature must not start another behaviour";

    Monster& hare = Beast(8);
    hare.CommandDead(false, 0, 12345);
    EXPECT_EQ(hare.CurrentMainCommand(), nullptr);
    EXPECT_EQ(gains->flying(), 1u) << "another creature has killed it, so the player gains nothing";
    EXPECT_NO_THROW(Beast(99).CommandDead(false, 0, 0)) << "must work without a row";
    world.TakeComplaints();

    // The reused creature must be alive.
    world.Remove(hare);
    Monster& next = Beast(7);
    EXPECT_EQ(&next, &hare);
    EXPECT_FALSE(next.IsDead());
}

TEST_F(MonstersTest, HitReactionHasACoolDown) {
    world.MonsterType(2).hitreact_delay = 500;
    world.MonsterRow(7, "{monsterType = 2}");
    Monster& wolf = Beast(7);
    auto isShaken = [&] {
        const double before = wolf.m_NextHitReactTime;
        wolf.OnRecvDamage(1);
        return wolf.m_NextHitReactTime != before;
    };
    world.Frame(0.1f);
    EXPECT_TRUE(isShaken());
    world.Frame(0.3f);
    EXPECT_FALSE(isShaken());
    world.Frame(0.3f);
    wolf.SetIsMoving(true);
    EXPECT_FALSE(isShaken()) << "a moving creature must not react";
    wolf.SetIsMoving(false);
    EXPECT_TRUE(isShaken());
}

TEST_F(MonstersTest, SummonFacesItsOwnersDirection) {
    world.player.ChangeDir(90, true);
    const Summon& wolf =
        Beast<Summon>(0, TYPE_MONSTER, [&](monster_attr& record) { record.set_owner(world.player.handle()); });
    EXPECT_NEAR(wolf.TargetDir(), 90, 0.1f);
    EXPECT_EQ(wolf.campValue(), EntityDefines::NeutralCampValue);
    EXPECT_EQ(wolf.m_AIGroupID, EntityDefines::AIGroupNone);
}

TEST_F(MonstersTest, DyingNpcStartsNoOtherBehaviour) {
    NPC& smith = world.Make<NPC>(TYPE_NPC, {32, 0, 36});
    EXPECT_EQ(smith.campValue(), EntityDefines::NeutralCampValue);
    smith.CommandDead(false, 0, 0);
    const Command* death = smith.CurrentMainCommand();
    smith.CommandAny(50, 0);
    EXPECT_EQ(smith.CurrentMainCommand(), death);
}

}  // namespace client
