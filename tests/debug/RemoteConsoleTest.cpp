// The console on the device and a developer's server, over a real connection.
#include "client/debug/console/DebugFiles.h"
#include "engine/core/Time.h"
#include "tests/debug/ConsoleWorld.h"

namespace client {
namespace {

using DebugUtils::Packet;
using DebugUtils::PacketReader;
using DebugUtils::PacketType;
using DebugUtils::PacketWritter;
using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> ReadAll(PacketReader& reader, ByteView bytes) {
    std::vector<std::string> texts;
    reader.Read(bytes, [&](DebugUtils::PacketHolder packet) { texts.push_back(packet->stringData()); });
    return texts;
}

TEST(PacketTest, PacketsAreReassembledWhereverTheyWereCut) {
    PacketWritter writer;
    writer.Write("");
    Bytes stream(writer.buffer().begin(), writer.buffer().end());
    writer.Write("角色");
    stream.insert(stream.end(), writer.buffer().begin(), writer.buffer().end());
    for (size_t cut = 0; cut <= stream.size(); ++cut) {
        PacketReader reader;
        std::vector<std::string> texts = ReadAll(reader, ByteView(stream).first(cut));
        for (const std::string& each : ReadAll(reader, ByteView(stream).subspan(cut))) texts.push_back(each);
        EXPECT_THAT(texts, ElementsAre("", "角色")) << cut;
        EXPECT_EQ(reader.dataSize(), 0u);
    }
}

TEST(PacketTest, GarbageIsDroppedOnceAndTheNextPacketIsRead) {
    PacketWritter writer;
    writer.Write("next");
    PacketReader reader;
    int told = 0;
    reader.errorLogCallback = [&](const std::string& line) { told += line == "panic drop buffer"; };
    Bytes negative(writer.buffer().begin(), writer.buffer().end());
    negative[7] = 0xff;
    for (const Bytes& garbage : {Bytes(40, 'x'), negative}) {
        told = 0;
        EXPECT_TRUE(ReadAll(reader, garbage).empty());
        EXPECT_EQ(told, 1);
        EXPECT_THAT(ReadAll(reader, writer.buffer()), ElementsAre("next"));
    }
}

struct RemoteConsoleTest : testing::Test {
    ConsoleWorld world;
    tools::DebugServer server{0, ConsoleWorld::key, world.Listen()};

    void Join() {
        world.Connect(server);
        ASSERT_TRUE(world.Until([&] { return world.console->isChecked(); }));
    }
};

TEST_F(RemoteConsoleTest, ServerCommandsAreExecuted) {
    world.Start();
    server.Send("phone.mem");
    EXPECT_TRUE(world.Hears("no game is connected"));
    Join();
    server.Send("phone.mem");
    server.Send("$LogFromScript = 6 * 7");
    server.Send("nonsense 1");
    EXPECT_TRUE(world.Until([&] { return world.Hears("[echo]command not found : nonsense 1"); }));
    EXPECT_TRUE(world.Hears("[echo]nonsense 1"));
    EXPECT_TRUE(world.Hears("OnConnected"));
    EXPECT_TRUE(world.Hears("[Log]:GetRAMFreeSpace:"));
    EXPECT_EQ(world.Eval<int>("LogFromScript"), 42);

    server.Send("file.write");  // The command lacks its arguments.
    EXPECT_TRUE(world.Until([&] { return world.Hears("file.write wants at least 1 words"); }));
    world.world.TakeComplaints();
}

TEST_F(RemoteConsoleTest, FilesAreStoredInTheConsolesFolderOnly) {
    Join();
    server.Push("../outside.txt", "no");
    server.Push("maps/a\nb.txt", "no");
    server.Push("maps/notes.txt", "yes");
    const fs::path stored = CacheFile("maps/notes.txt");
    ASSERT_TRUE(world.Until([&] { return fs::exists(stored) && world.Hears("notes.txt"); }));
    EXPECT_EQ(ReadTextFile(stored), "yes");
    EXPECT_FALSE(fs::exists(world.folder / "outside.txt"));
    EXPECT_EQ(ReadTextFile(CacheFile(syncFileList)), stored.string() + "\n");

    WriteAtomically(world.folder / "precious.txt", std::string_view("stay"));
    AppendToFile(CacheFile(syncFileList), AsBytes((world.folder / "precious.txt").string() + "\n"));
    server.Send("clearSyncFiles");
    EXPECT_TRUE(world.Until([&] { return !fs::exists(CacheFile(syncFileList)); }));
    EXPECT_FALSE(fs::exists(stored));
    EXPECT_TRUE(fs::exists(world.folder / "precious.txt"));
    world.world.TakeComplaints();
}

TEST_F(RemoteConsoleTest, ConsoleReconnectsUntilItIsDisconnected) {
    Join();
    server.BreakConnections();
    ASSERT_TRUE(world.Until([&] { return !world.console->isConnected(); }));
    EXPECT_TRUE(world.Until([&] { return world.console->isConnected() && world.console->isChecked(); }));
    world.console->Disconnect();
    world.world.Frames(100, 0.05f);
    EXPECT_FALSE(world.console->isConnected());
    world.world.TakeComplaints();
}

TEST_F(RemoteConsoleTest, DebugServerDropsAClientWhoseOutputItCannotWrite) {
    tools::DebugServer full(0, ConsoleWorld::key, [](const std::string& line) {
        if (line.find("news") != line.npos) throw std::runtime_error("the disk is full");
    });
    const auto isReady = [&] { return world.console->isConnected() && world.console->isChecked(); };
    world.Connect(full);
    ASSERT_TRUE(world.Until(isReady));
    LogWarning("news");
    ASSERT_TRUE(world.Until([&] { return !world.console->isConnected(); }));
    ASSERT_TRUE(world.Until(isReady));
    EXPECT_EQ(full.clientCount(), 1) << "only the new connection";
    world.world.TakeComplaints();
}

TEST_F(RemoteConsoleTest, ConsoleToleratesALongFrameDuringItsKeyCheck) {
    const int64_t before = DebugUtils::DebugTCP::S_DOWNLOADED;
    world.Connect(server);
    ASSERT_TRUE(world.Until([&] { return world.console->isConnected(); }));
    // The client sends its request in this frame.
    world.world.Frame(0.02f);
    ASSERT_TRUE(WaitUntil([&] { return DebugUtils::DebugTCP::S_DOWNLOADED > before; }));  // The answer has arrived.
    Time::SetRealTime(Time::realTime() + 2 * ServerCheck::patience);
    world.world.Frame(0.02f);
    EXPECT_TRUE(world.console->isChecked());
    Time::SetRealTime(std::nullopt);
    world.world.TakeComplaints();
}

TEST_F(RemoteConsoleTest, NothingIsSentToAServerWithoutTheKey) {
    tools::DebugServer stranger(0, std::string(32, 'x'), world.Listen());
    world.Connect(stranger);
    ASSERT_TRUE(world.Until([&] { return world.Hears("OnConnected"); }));
    LogWarning("a secret of the game");
    stranger.Send("$stolen = true");
    EXPECT_TRUE(world.Until([&] { return !world.console->isConnected(); }));
    world.world.Frames(100, 0.05f);
    EXPECT_FALSE(world.console->isConnected()) << "must not reconnect to such a server";
    EXPECT_FALSE(world.Hears("secret"));
    EXPECT_THAT(world.world.TakeComplaints(), testing::Contains(HasSubstr("doesn't know the key")));
}

TEST_F(RemoteConsoleTest, ConsoleDoesNotConnectWithoutAKey) {
    ConsoleWorld::SetKey("short");
    world.Connect(server);
    world.world.Frames(40, 0.05f);
    EXPECT_FALSE(world.console->isConnected());
    EXPECT_FALSE(world.Hears(""));
    world.world.TakeComplaints();
}

}  // namespace
}  // namespace client
