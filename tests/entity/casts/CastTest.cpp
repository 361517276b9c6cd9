// Running casts: aiming, dashes, charges, and messages to the server.
#include "client/entity/commands/PlayerSkillCommand.h"
#include "client/entity/culling/EntityCullManager.h"
#include "client/entity/kinds/MonsterKinds.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/net/Protocols.h"
#include "client/tables/TableHost.h"
#include "engine/files/Checksum.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/RenderTypes.h"
#include "engine/render/effects/LineRenderer.h"
#include "sample/server/GameServer.h"
#include "tests/WaitUntil.h"
#include "tests/entity/SkillWorld.h"

namespace client {
namespace {

using sample::GameServer;
using testing::ElementsAre;
using testing::SizeIs;

struct CastTest : testing::Test {
    SkillWorld world;
    Fighter& hero = *world.fighter;

    // What the server receives of each cast: skill, position and number of targets.
    struct Heard {
        int skill = 0, x = 0, moveX = 0, targets = 0;
        bool operator==(const Heard&) const = default;
    };
    std::vector<Heard> heard;
    GameServer server{{.received = [](GameServer::Player& player, const GameServer::Message& message) {
        player.Send(message.sysId, message.msgId, message.fields);
    }}};

    void Connect() {
        NetworkManager& network = NetworkManager::Instance();
        network.onSocketReceviePacketDelegate = [this](uint8_t, uint8_t message, NetPacket& packet, bool&) {
            Heard cast;
            if (message != 2) return true;
            cast.skill = packet.ReadUShort();
            packet.ReadInt64();
            cast.x = packet.ReadInt();
            packet.ReadInt();
            cast.moveX = packet.ReadInt();
            packet.ReadInt();
            packet.ReadUShort();
            packet.ReadByte();
            cast.targets = packet.ReadByte();
            heard.push_back(cast);
            return true;
        };
        network.Connect("127.0.0.1", server.port());
        ASSERT_TRUE(Until([&] { return network.SocketState() == eSocketHelperState::eCommunication; }));
    }
    template <class Ready>
    bool Until(Ready ready) {
        return WaitUntil(ready, [&] {
            MsgDispatcher::Instance().OnUpdate();
            world.service.OnUpdate();
        });
    }
    std::vector<Heard> TakeHeard(size_t count = 1) {
        Until([&] { return heard.size() >= count; });
        return std::exchange(heard, {});
    }
    bool Cast(int skill, const Creature* target = nullptr) {
        return hero.skills().CommandClientSkill(skill, 1, true, target ? target->handle() : 0, -1, -1);
    }
    // Reports another creature's cast to the client, as the server does.
    void Casts(const Creature& who, int skill, int x = 0, int z = 0) {
        world.Tell(13, [&](NetPacket& packet) {
            packet.WriteInt64(who.handle());
            packet.WriteUShort(uint16_t(skill));
            packet.WriteByte(1);
            packet.WriteUShort(180);
            packet.WriteByte(0);
            packet.WriteInt(x);
            packet.WriteInt(z);
        });
    }
};

TEST_F(CastTest, CastHitsCreaturesAroundTheTargetAndIsSent) {
    Connect();
    world.Skill(7);
    Creature& wolf = world.Wolf({36, 0, 32});
    world.Wolf({38, 0, 32});
    world.Wolf({50, 0, 32});
    ASSERT_TRUE(Cast(7, &wolf));
    world.Frame(0.05f);
    EXPECT_THAT(TakeHeard(), ElementsAre(Heard{7, 0, 0, 2}));
    EXPECT_NEAR(hero.Dir(), 90, 0.1f);
    ASSERT_NE(hero.RunningSkillCommand(), nullptr);
    EXPECT_EQ(hero.RunningSkillCommand()->SkillID(), 7);
    world.Frames(30, 0.05f);
    EXPECT_EQ(hero.RunningSkillCommand(), nullptr);
}

TEST_F(CastTest, HitOnAnAdditionalAreaOfAMonsterIsReportedForTheMonster) {
    Connect();
    int64_t target = 0, hit = 0;
    NetworkManager::Instance().onSocketReceviePacketDelegate = [&](uint8_t, uint8_t, NetPacket& packet, bool&) {
        packet.Seek(SEEK_CUR, 2);
        target = packet.ReadInt64();
        packet.Seek(SEEK_CUR, 19);
        if (packet.ReadByte() == 1) hit = packet.ReadInt64();
        return true;
    };
    world.Skill(7);
    Monster& dragon = dynamic_cast<Monster&>(world.Wolf({50, 0, 32}));
    auto& tail = world.Create<MonsterHitTestCreature>(TYPE_MONSTER, 88);
    world.entities->AddEntity(88, tail);
    tail.SetLocationXZ(36, 32);
    tail.SetCampValue(EntityDefines::EnemyNPCValue);
    tail.parentMonster = &dragon;
    tail.useParentMonsterData = true;
    ASSERT_TRUE(Cast(7, &tail));
    world.Frame(0.05f);
    Until([&] { return hit != 0; });
    EXPECT_EQ(hit, dragon.handle());
    EXPECT_EQ(target, dragon.handle());
    dragon.EntityAttr()->SetULong(creature_def::P_MAXHP, 9);
    EXPECT_TRUE(tail.IsDead()) << "nobody may go on attacking a monster without health";
    hero.SetCurrentTarget(&tail, false);
    world.entities->ClearCurrentTarget(dragon.handle());
    EXPECT_EQ(hero.CurrentTarget(), nullptr);
}

TEST_F(CastTest, DebugViewShowsTheAreaOfASkill) {
    struct Area {
        int shape;
        std::vector<int> sizes;
        Vec3 size;
    };
    RegisterRenderTypes();
    hero.EnableRuntimeDebugUpdate();
    for (const Area& each : {Area{skillaction::circle, {500}, {10, 0, 10}},
                             {skillaction::fan, {400, 180}, {8, 0, 4}},
                             {skillaction::rectangle, {200, 600}, {2, 0, 6}}}) {
        const int id = each.shape;
        world.Skill(id, [&](skillconfig& skill, skillaction& action) {
            skill.needTarget = 0;
            action.rangeType = each.shape;
            action.RangeParam = each.sizes;
        });
        hero.SetDir(0);
        Cast(id);
        world.Frame(0.05f);
        const SceneObject* area = SceneObject::Find("skill area");
        ASSERT_TRUE(area && area->GetComponent<LineRenderer>()->positionCount() > 0) << each.shape;
        Vec3 low = area->GetComponent<LineRenderer>()->positions()[0], high = low;
        for (const Vec3& point : area->GetComponent<LineRenderer>()->positions()) {
            low = Min(low, point);
            high = Max(high, point);
        }
        EXPECT_LT(Distance(high - low, each.size), 0.1f) << each.shape;
        world.Frames(30, 0.05f);
        EXPECT_FALSE(SceneObject::Find("skill area")) << "the area must disappear after a while";
    }
}

TEST_F(CastTest, DashEndsAtTheWall) {
    Connect();
    Navigation::Install(world);
    Navigation::Add(NavMeshData::Build({{{0, 0, 0}, {36, 0, 0}, {36, 0, 64}, {0, 0, 64}}, {0, 2, 1, 0, 3, 2}}));
    world.Skill(7, [](skillconfig& skill, skillaction&) {
        skill.moveDis = 1000;
        skill.movePass = 2;
    });
    hero.ChangeDir(90, true);
    ASSERT_TRUE(Cast(7));
    world.Frame(0.05f);
    const std::vector<Heard> told = TakeHeard();
    ASSERT_THAT(told, SizeIs(1));
    EXPECT_GT(told[0].moveX, 3300);
    EXPECT_LT(told[0].moveX, 3650);
    world.Frames(30, 0.05f);
    EXPECT_NEAR(hero.GetPosition3D().x, told[0].moveX / 100.0f, 0.1f);
}

TEST_F(CastTest, ChargedCastIsSentWhenItsTimeIsOver) {
    Connect();
    world.Skill(
        7, [](skillconfig& skill, skillaction&) { skill.spellTime = {500}; },
        R"({"Sequence": [{"UntilTrue": {"BoolValue": "#END_CHARGE"}}, {"Wait": {"waitTime": 0.2}}]})");
    world.Wolf({33, 0, 32});
    ASSERT_TRUE(Cast(7));
    world.Frame(0.05f);
    EXPECT_THAT(TakeHeard(), ElementsAre(Heard{7, 0, 0, 0}));
    world.Frames(8, 0.05f);
    EXPECT_TRUE(heard.empty());
    world.Frames(6, 0.05f);
    EXPECT_THAT(TakeHeard(), SizeIs(1));
    world.Frames(20, 0.05f);
    EXPECT_EQ(hero.RunningSkillCommand(), nullptr);
}

TEST_F(CastTest, RiderDismountsBeforeEachKindOfCast) {
    Connect();
    std::vector<std::string> told;
    NetworkManager::Instance().onSocketReceviePacketDelegate = [&](uint8_t system, uint8_t message, NetPacket&, bool&) {
        told.push_back(fmt::format("{}.{}", system, message));
        return true;
    };
    world.Skill(7);
    world.Skill(8, [](skillconfig& skill, skillaction&) { skill.spellTime = {500}; });
    hero.EntityAttr()->SetInt(actor_def::P_MOUNT, 2);
    for (int skill : {7, 8}) {
        ASSERT_TRUE(Cast(skill));
        world.Frame(0.05f);
        Until([&] { return told.size() >= 2; });
        EXPECT_THAT(std::exchange(told, {}), ElementsAre("19.11", "5.2")) << skill;
        world.Frames(30, 0.05f);
    }
}

TEST_F(CastTest, InterruptedChargeEndsWithoutACast) {
    Connect();
    auto charge = [](skillconfig& skill, skillaction&) { skill.spellTime = {300}; };
    const char* graph = R"({"UntilTrue": {"BoolValue": "#BREAK_CHARGE"}})";
    world.Skill(7, charge, graph);
    world.Skill(8);
    auto stop = [](Creature& who) {
        who.SendCommandMessage(eCommandType::eCastSkillWithTimeCommand, eCommandMessage::eStopCast, 7, 0);
    };
    ASSERT_TRUE(Cast(7));
    world.Frame(0.05f);
    EXPECT_THAT(TakeHeard(), SizeIs(1));
    stop(hero);
    EXPECT_EQ(hero.RunningSkillCommand(), nullptr) << "the player must be free to act";
    world.Frames(20, 0.05f);
    EXPECT_EQ(hero.CurrentMainCommand(), nullptr);
    EXPECT_TRUE(heard.empty()) << "an interrupted charge must not be cast";

    ASSERT_TRUE(Cast(7));
    world.Frame(0.05f);
    hero.mainActionRunner()->Disable();
    world.Frames(2, 0.05f);
    EXPECT_EQ(hero.CurrentMainCommand(), nullptr) << "another behaviour must interrupt the charge, too";

    Creature& wolf = world.Wolf({36, 0, 32});
    wolf.skills().CommandServerSkill(7, 1, 0, -1, -1, 0.3f, 0);
    world.Frame(0.05f);
    stop(wolf);
    wolf.skills().CommandServerSkill(8, 1, 0, -1, -1, 0, 0);
    world.Frame(0.05f);
    const auto* cast = dynamic_cast<const CastSkillCommand*>(wolf.CurrentMainCommand());
    ASSERT_NE(cast, nullptr);
    EXPECT_EQ(cast->SkillID(), 8) << "the next cast must not be taken for the end of the charge";
}

// While a window covers the map, skills aren't played.
TEST_F(CastTest, ChargedSkillEndsEvenIfAWindowCoveredItsStartOrEnd) {
    world.Skill(
        7, [](skillconfig& skill, skillaction&) { skill.spellTime = {300}; },
        R"({"Sequence": [{"UntilTrue": {"BoolValue": "#END_CHARGE"}}, {"Wait": {"waitTime": 0.2}}]})");
    world.Skill(8);
    Creature& friendly = world.Wolf({36, 0, 32});
    const auto begins = [&] {
        world.Tell(11, [&](NetPacket& packet) {
            packet.WriteInt64(friendly.handle());
            packet.WriteUShort(7);
            packet.WriteByte(1);
            packet.WriteInt(300);
        });
        world.Frame(0.05f);
    };
    const auto isBrokenOff = [&] {
        world.Tell(12, [&](NetPacket& packet) {
            packet.WriteInt64(friendly.handle());
            packet.WriteUShort(7);
            packet.WriteByte(0);
        });
    };
    const auto behindAWindow = [](const auto& happens) {
        EntityCullManager::m_IgnoreSkillNetPacket = true;
        happens();
        EntityCullManager::m_IgnoreSkillNetPacket = false;
    };
    begins();
    behindAWindow([&] { Casts(friendly, 7); });
    world.Frames(10, 0.05f);
    EXPECT_EQ(friendly.CurrentMainCommand(), nullptr);
    behindAWindow(begins);
    Casts(friendly, 7);
    world.Frames(10, 0.05f);
    EXPECT_EQ(friendly.CurrentMainCommand(), nullptr);
    begins();
    behindAWindow(isBrokenOff);
    Casts(friendly, 8);
    world.Frame(0.05f);
    const auto* next = dynamic_cast<const CastSkillCommand*>(friendly.CurrentMainCommand());
    ASSERT_NE(next, nullptr);
    EXPECT_EQ(next->SkillID(), 8);
}

TEST_F(CastTest, ComboSkillIsFollowedByTheNextSkill) {
    Connect();
    world.Skill(8);
    world.Skill(7, [](skillconfig&, skillaction& action) { action.resultType = int(eSkillResultType::comboSkill); });
    TableHost::supportComboSkill = true;
    TableHost::GetSkillActionValue = [](int, int, int) { return std::optional(std::vector{8, 300}); };
    ASSERT_TRUE(Cast(7));
    world.Frames(4, 0.05f);
    EXPECT_THAT(hero.TakeDone(), testing::IsEmpty());
    world.Frames(6, 0.05f);
    EXPECT_THAT(hero.TakeDone(), ElementsAre("next 8"));
    TableHost::supportComboSkill = false;
    TableHost::GetSkillActionValue = nullptr;
}

TEST_F(CastTest, ServerCastMovesItsCaster) {
    world.Skill(7, {},
                R"({"Sequence": [{"IFCondition": {"IsTrue": "#ISMOVE", "children": [{"Wait": {"waitTime": 0.2}}]}}]})");
    Creature& wolf = world.Wolf({36, 0, 32});
    Casts(wolf, 7, 3000, 3100);
    EXPECT_NEAR(wolf.Dir(), 180, 0.1f);
    ASSERT_NE(wolf.RunningSkillCommand(), nullptr);
    world.Frames(20, 0.05f);
    EXPECT_EQ(wolf.RunningSkillCommand(), nullptr);
    EXPECT_EQ(wolf.GetPosition2D(), Vec2(30, 31));

    Creature& trap = world.Wolf({40, 0, 32});
    trap.SetChangeDirOptions(false, false);
    Casts(trap, 7);
    EXPECT_EQ(trap.Dir(), 0) << "a creature that can't turn keeps its direction";
    trap.SetChangeDirOptions(false, true);  // as with a buff that forbids turning, which allows aiming
    Casts(trap, 7);
    EXPECT_NEAR(trap.Dir(), 180, 0.1f);
}

TEST_F(CastTest, CastsOfOtherPlayersAreNeverSent) {
    world.Skill(7);
    Creature& other = world.Spawn(TYPE_OTHER_PLAYER, {30, 0, 30});
    EXPECT_THROW(SkillControl::SendUseSkillServer(other, {.skillID = 7}), InvalidOperation);
}

}  // namespace
}  // namespace client
