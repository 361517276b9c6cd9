#include <gmock/gmock.h>

#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "client/net/IEntityReceiver.h"
#include "client/net/NetTypes.h"
#include "client/net/NetWorkProtocolParser.h"
#include "client/net/NetworkManager.h"
#include "client/net/eEntityType.h"
#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptState.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/net/SampleProtocol.h"

namespace client {

using enum eDataType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct Entities : SampleProtocol {
    Entities() {
        info.protocolXMLFileMD5 = "0123abcd";
        std::vector<ProtocelParams> monster{Field("handle", Int64, -1),
                                            Field("name", String, -2),
                                            Field("type", Char, -3),
                                            Field("owner", Int64, -5),
                                            Field("level", UShort, 8),
                                            Field("hp", UInt64, 9),
                                            If(eSkipMethod::eContain, -3, {1, 13}, Field("weapon", Int, 63)),
                                            End(),
                                            Field("unread", Int, 99)};
        Receive(0, 2, "monster", monster);
        Receive(0, 52, "monster", {Field("handle", Int64, -1)});
        Receive(15, 2, "monster", {Field("handle", Int64, -1), Field("type", Int, -3)});
        Receive(0, 3, "actor", {{}, {}, {}, {}, Field("vip", UInt, 86)});
        Receive(0, 4, "actor", {Field("handle", Int64, -1), Field("name", String, -2)});
        info.attrstruct.recv.Add({.name = "actor", .id = 1, .args = {Field("x", Int, 2), Field("height", Float, 300)}});
        info.attrstruct_typelookup["actor"] = {{8, Int}};
        info.attrstruct_typelookup["monster"] = {{9, UInt64}};
    }
};

TEST(NetWorkProtocolInfo, DescriptionIsReadBackAsWritten) {
    Entities source;
    source.info.netstruct.recv.Add({.name = "place", .id = 10001});
    source.info.netstruct.send.Add({.name = "place", .id = 10001, .args = {{}}});
    source.info.gameattr.recv.Add({.id = 3000});
    TestWorld world;
    auto info = source.Loaded();
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("NetWorkProtocolParser struct dup place"));
    EXPECT_EQ(info->protocolXMLFileMD5, "0123abcd");
    const PFunction* monster = info->FindRecv(0, 2);
    ASSERT_TRUE(monster);
    EXPECT_EQ(monster->args[6].condition_args.args, (std::vector<int32_t>{1, 13}));
    EXPECT_EQ(info->FindRecv(0, 99), nullptr);
    EXPECT_EQ(info->FindSend(99, 0), nullptr);
    EXPECT_EQ(info->int_structLookup.at(10001)->args.size(), 1u) << "the struct for sending must replace the other";
    EXPECT_EQ(info->int_variableLookup.at(3000)->name, "");
    EXPECT_EQ(info->attrLookup.at("actor")->typelookup->at(8), Int);
}

TEST(NetWorkProtocolInfo, DamagedDescriptionsThrow) {
    Bytes file = Entities().file();
    for (size_t size = 0; size < file.size(); ++size)
        EXPECT_THROW(NetWorkProtocolInfo::CreateNetWorkProtocolInfo(ByteView(file).first(size)), Failure) << size;
    FunctionTable table;
    table.Add({.id = 1});
    EXPECT_THROW(table.Add({.id = 1}), DuplicateKey);
}

TEST(NetWorkProtocolParser, DescriptionLoadsFromTheWritableFolder) {
    TestWorld world;
    ScratchFolder folder;
    GamePath::writablePath = folder.path().string();
    DataLoader::loadFromBundle = false;
    NetWorkProtocolParser parser;
    parser.Load(NetWorkProtocolParser::cDataPath);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("no protocol description")));
    WriteAtomically(folder / NetWorkProtocolParser::cDataPath, Entities().file());
    std::vector<std::string> lines;
    const int listener =
        Log::AddListener([&](const std::string& line, const std::string&, LogType) { lines.push_back(line); });
    parser.Load(NetWorkProtocolParser::cDataPath);
    Log::RemoveListener(listener);
    EXPECT_THAT(lines, testing::Contains("ProtocolXMLFileMD5 MD5 <0123abcd>"));
    DataLoader::loadFromBundle = true;
}

struct EntityDecodeTest : testing::Test, IEntityReceiver {
    TestWorld world;
    NetWorkProtocolParser parser;
    ScriptState scripts;
    std::vector<CountedPtr<entity_attr>> toScripts, toHost;
    std::set<int32_t> madeByHost;
    int64_t living = 0;
    static inline std::vector<CountedPtr<entity_attr>>* kept = nullptr;

    EntityDecodeTest() {
        parser.Use(Entities().Loaded());
        RegisterNetTypes();
        BindNetTypes();
        scripts.Run(R"(function OnRecvPacket(sid, pid, handle, name, id, type, record, text)
            Keep(record)
            if record.handle ~= handle or record.name ~= name or record.type ~= type then error("another record") end
            got = name .. " " .. text
        end)");
        kept = &toScripts;
        scripts.SetFunction("Keep", [](lua_State* state) {
            kept->push_back(script::Get<CountedPtr<entity_attr>>(state, 1));
            return 0;
        });
        parser.Init();
        IEntityReceiver::Provide(this);
    }
    ~EntityDecodeTest() {
        IEntityReceiver::Provide(nullptr);
        parser.OnLuaQuit();
        NetworkManager::Release();
    }

    std::optional<bool> CreateEntityInLua(int32_t type) override {
        if (type == 99) return {};
        return !madeByHost.contains(type);
    }
    int64_t MainPlayerHandle() override { return 7; }
    bool CanEntityCreate(const CountedPtr<actor_attr>& record) override { return record->handle() != living; }
    void SpawnAndAddCreature(const CountedPtr<monster_attr>& record, int32_t) override { toHost.push_back(record); }

    bool Parse(uint8_t sid, uint8_t pid, const std::function<void(NetPacket&)>& write) {
        NetPacket packet;
        packet.BeginWrite_Test();
        write(packet);
        packet.BeginRead_Test(sid, pid);
        return parser.ParseAttr(sid, pid, packet);
    }
    bool Monster(int8_t type, int64_t owner = 0) {
        return Parse(0, 2, [&](NetPacket& p) {
            p.WriteInt64(1234567890123);
            p.WriteString("Guard\\Elite\\3");
            p.WriteSByte(type);
            p.WriteInt64(owner);
            p.WriteUShort(12);
            p.WriteUInt64(99);
            if (type == 1) {
                p.WriteInt(5);
                p.WriteByte(1);
                for (int i = 0; i < 34; ++i) p.WriteByte(0);  // The buff has no effects.
            }
        });
    }
};

TEST_F(EntityDecodeTest, MonsterNameIsSplitIntoItsPartsBeforeScriptsGetIt) {
    EXPECT_TRUE(Monster(1));
    ASSERT_EQ(toScripts.size(), 1u);
    auto& monster = dynamic_cast<monster_attr&>(*toScripts[0]);
    EXPECT_EQ(monster.handle(), 1234567890123);
    scripts.Run("function Got() return got end");
    EXPECT_EQ(scripts.Function("Got").Call<std::string>(), "Guard 1234567890123");
    EXPECT_EQ(monster.name(), "Guard");
    EXPECT_EQ(monster.GetString(-301), "Elite");
    EXPECT_EQ(monster.GetString(-302), "3");
    EXPECT_EQ(monster.GetUInt(monster_def::P_LEVEL), 12u);
    EXPECT_EQ(monster.hp(), 99u);
    EXPECT_EQ(monster.monster_weapon(), 5);
    EXPECT_EQ(monster.buffs.size(), 1u);
    EXPECT_EQ(monster.typelookup()->at(9), UInt64);
}

TEST_F(EntityDecodeTest, FieldsAfterAFailedConditionAreNotRead) {
    EXPECT_TRUE(Monster(2));
    EXPECT_FALSE(toScripts.at(0)->ContainsKey(monster_def::P_MONSTER_WEAPON));
    EXPECT_THAT(toScripts.at(0)->buffs, IsEmpty());
}

TEST_F(EntityDecodeTest, OnlySomeEntityTypesAreCreatedByScripts) {
    madeByHost = {TYPE_NPC};
    Monster(TYPE_NPC);
    ASSERT_EQ(toHost.size(), 1u);
    EXPECT_EQ(toHost[0]->name(), "Guard\\Elite\\3") << "only scripts must get the name split";
    Monster(TYPE_PET, 7);
    Monster(TYPE_PET, 8);
    Monster(99);
    Parse(0, 52, [](NetPacket& p) { p.WriteInt64(1); });
    Parse(15, 2, [](NetPacket& p) {
        p.WriteInt64(1);
        p.WriteInt(3);
    });
    std::vector<int> types;
    for (auto& record : toScripts) types.push_back(record->type());
    EXPECT_THAT(types, ElementsAre(TYPE_PLAYER_PET, TYPE_PET, TYPE_HUMAN_MONSTER, TYPE_DROPBAG));
    EXPECT_EQ(toScripts.back()->name(), "dropitem");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("unknown entity type 99"));
}

TEST_F(EntityDecodeTest, PlayersHaveTheirOwnMessageLayouts) {
    EXPECT_TRUE(Parse(0, 3, [](NetPacket& p) {
        p.WriteInt64(7);
        p.WriteUShort(0);
        p.WriteInt(40);
        p.WriteFloat(1.5f);
        p.WriteString("Hero");
        p.WriteUInt(3);
    }));
    auto other = [](NetPacket& p) {
        p.WriteInt64(8);
        p.WriteString("Other");
        p.WriteByte(0);
    };
    EXPECT_TRUE(Parse(0, 4, other));
    living = 8;
    EXPECT_TRUE(Parse(0, 4, other)) << "an existing entity must take the record itself";
    ASSERT_EQ(toScripts.size(), 2u);
    auto& hero = dynamic_cast<actor_attr&>(*toScripts[0]);
    EXPECT_EQ(fmt::format("{} {} {} {} {}", hero.handle(), hero.name(), hero.x(), hero.GetFloat(300), hero.vipLv()),
              "7 Hero 40 1.5 3");
}

TEST_F(EntityDecodeTest, MessagesOfWrongLengthAndUndescribedOnesAreReported) {
    try {
        Parse(0, 2, [](NetPacket& p) {
            p.WriteInt64(1);
            p.WriteUShort(500);
        });
        FAIL();
    } catch (const PastTheEnd& error) {
        EXPECT_THAT(error.what(), HasSubstr("attribute=-2"));
    }
    EXPECT_TRUE(Parse(0, 4, [](NetPacket& p) {
        p.WriteInt64(8);
        p.WriteString("Other");
        p.WriteShort(0);
    }));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("message 0 4 is 1 bytes longer than expected"));
    EXPECT_FALSE(Parse(5, 2, [](NetPacket&) {}));
    parser.Use(SampleProtocol().Loaded());
    EXPECT_TRUE(Parse(0, 2, [](NetPacket&) {}));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("NonPlayerRecvAttr not sid 0 pid 2"));
}

}  // namespace client
