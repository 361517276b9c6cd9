// Creates creatures from the server's announcements, with their records, kinds, table rows and positions.
#include "client/entity/kinds/PlayerPet.h"
#include "client/entity/kinds/SceneTrap.h"
#include "client/net/NetWorkProtocolParser.h"
#include "tests/entity/kinds/KindsWorld.h"
#include "tests/net/SampleProtocol.h"

namespace client {
namespace {

struct Announcements : SampleProtocol {
    Announcements() {
        using enum eDataType;
        Receive(0, 2, "monster",
                {Field("handle", Int64, -1), Field("name", String, -2), Field("type", Char, -3),
                 Field("owner", Int64, -5), Field("id", Int64, 0), Field("x", Int, 2), Field("y", Int, 3),
                 Field("hp", UInt64, 9), Field("maxhp", UInt64, 13), End()});
        info.attrstruct_typelookup["monster"] = {{9, UInt64}};
    }
};

}  // namespace

TEST(ServersAnnouncements, SpawnMessagesOfTheServerCreateCreatures) {
    KindsWorld world;
    world.MonsterRow(7, "{volume = 2, moveSpeed = 300}");
    NetWorkProtocolParser parser;
    parser.Use(Announcements().Loaded());
    auto announce = [&](int64_t handle, int kind, int64_t owner, const char* name = "Wolf") -> Creature* {
        world.Options(kind).spawnSteps = std::vector<bool>(6, true);
        NetPacket packet;
        packet.BeginWrite_Test();
        packet.WriteInt64(handle);
        packet.WriteString(name);
        packet.WriteSByte(int8_t(kind));
        packet.WriteInt64(owner);
        packet.WriteInt64(7);
        packet.WriteInt(3000);
        packet.WriteInt(3600);
        packet.WriteUInt64(50);
        packet.WriteUInt64(80);
        packet.WriteByte(0);
        packet.BeginRead_Test(0, 2);
        EXPECT_TRUE(parser.ParseAttr(0, 2, packet));
        return world.entities->FindEntity(handle);
    };
    const auto* wolf = dynamic_cast<Monster*>(announce(900, TYPE_MONSTER, 0));
    ASSERT_TRUE(wolf);
    EXPECT_EQ(wolf->entityName(), "Wolf");
    EXPECT_EQ(wolf->GetPosition2D(), Vec2(30, 36));
    EXPECT_FLOAT_EQ(wolf->HPRatio(), 0.625f);
    EXPECT_FLOAT_EQ(wolf->DefaultMoveSpeed(), 3);
    EXPECT_TRUE(dynamic_cast<SceneTrap*>(announce(901, TYPE_OBJ, 0)));
    EXPECT_TRUE(dynamic_cast<Summon*>(announce(902, TYPE_MONSTER, world.player.handle())));

    // The player's own pet must be a PlayerPet from the start.
    const Creature* pet = announce(903, TYPE_PET, world.player.handle());
    ASSERT_TRUE(dynamic_cast<const PlayerPet*>(pet));
    EXPECT_TRUE(pet->IsEntityOf(TYPE_PLAYER_PET));
    EXPECT_EQ(pet->entityName(), "Wolf") << "the options of its announced type must set it up";

    // A pet's name comes from its owner and loses its markup, a monster's comes from the server.
    EXPECT_EQ(announce(904, TYPE_PET, 5, "<size=600>Rex")->entityName(), "＜size=600＞Rex");
    EXPECT_EQ(announce(905, TYPE_MONSTER, 0, "<b>Golem</b>")->entityName(), "<b>Golem</b>");
}

}  // namespace client
