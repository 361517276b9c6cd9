#include <gmock/gmock.h>

#include <future>
#include <thread>

#include "client/net/NetPoolManager.h"
#include "client/net/NetTCP.h"
#include "client/net/NetWorkService.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "sample/server/GameServer.h"
#include "tests/WaitUntil.h"

namespace client {

using sample::GameServer;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A client's connection service and a real server that echoes every message.
struct ConnectionTest : testing::Test {
    GameServer server{{
        .joined =
            [this](GameServer::Player& player) {
                if (greet) greet(player);
            },
        .received =
            [](GameServer::Player& player, const GameServer::Message& message) {
                player.Send(message.sysId, message.msgId, fmt::format("{}:{}", message.series, message.fields));
            },
    }};
    std::function<void(GameServer::Player&)> greet;

    std::vector<std::string> received, logged;
    std::mutex lock;
    std::vector<std::string> events;
    NetWorkService service;
    int listener = Log::AddListener([this](const std::string& line, const std::string&, LogType type) {
        if (type != LogType::Log) logged.push_back(line);
    });

    ConnectionTest() {
        NetWorkService::s_OnConnected = [this](auto&) { Note("connected"); };
        NetWorkService::s_OnCommunicated = [this](auto&) { Note("communicating"); };
        NetWorkService::s_OnSocketError = [this](auto&, const NetErrorEvent& error) {
            Note(fmt::format("{} {} {}", boost::describe::enum_to_string(error.m_errorType, "?"),
                             NameOf(error.m_errorCode), error.m_errorMsg));
        };
        NetWorkService::OnRecvPacketHandler = [this](auto&, uint8_t sid, uint8_t fid, NetPacket& packet, bool&) {
            received.push_back(fmt::format("{}.{} {}", sid, fid, AsText(packet.rest())));
        };
    }
    ~ConnectionTest() {
        service.Disconnect();
        Log::RemoveListener(listener);
        NetTCP::sendMethodType = NetTCPSendMethodType::QueueSync;
    }

    void Note(std::string event) {
        std::scoped_lock guard(lock);
        events.push_back(std::move(event));
    }
    std::vector<std::string> Events() {
        std::scoped_lock guard(lock);
        return events;
    }
    template <class F>
    bool FramesUntil(F ready) {
        return WaitUntil(ready, [&] {
            service.OnUpdate();
            Log::Drain();
        });
    }
    void Connect() {
        service.Connect("127.0.0.1", server.port());
        ASSERT_TRUE(FramesUntil([&] { return service.isCommunicating(); }));
    }
    void Send(std::string_view text) {
        PacketHolder packet = service.CreatePacket(5, 2);
        for (char c : text) packet->WriteByte(uint8_t(c));
        service.SendPacket(std::move(packet));
    }
    void ExpectEcho(std::vector<std::string> expected) {
        EXPECT_TRUE(FramesUntil([&] { return received.size() >= expected.size(); }));
        EXPECT_EQ(received, expected);
        received.clear();
    }
};

TEST_F(ConnectionTest, MessagesArriveInEverySendMode) {
    Connect();
    EXPECT_TRUE(FramesUntil([&] { return Events().size() == 2; }))
        << "the events must come from the connection's own thread";
    EXPECT_THAT(Events(), ElementsAre("connected", "communicating"));
    std::vector<std::string> expected;
    for (int mode = 0; mode < 4; ++mode) {
        NetTCP::sendMethodType = NetTCPSendMethodType(mode);
        Send("a");
        Send("b");
        expected.push_back(fmt::format("5.2 {}:a", mode * 2 + 1));
        expected.push_back(fmt::format("5.2 {}:b", mode * 2 + 2));
        EXPECT_TRUE(FramesUntil([&] { return received.size() == expected.size(); }));
    }
    EXPECT_EQ(received, expected);
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(ConnectionTest, AtLeastOnePacketIsSentPerFrame) {
    Connect();
    int usual = std::exchange(NetTCP::maxSendBytesPerTick, -1);
    Send("a");
    Send("b");
    ExpectEcho({"5.2 1:a", "5.2 2:b"});
    NetTCP::maxSendBytesPerTick = usual;
}

TEST_F(ConnectionTest, FramesAreReassembledHoweverTheyAreSplit) {
    server.SetFaults({.pace = {.pieceSize = 1}});
    greet = [](GameServer::Player& player) { player.SendBytes(player.Frame(1, 1, "one") + player.Frame(1, 2, "two")); };
    Connect();
    ExpectEcho({"1.1 one", "1.2 two"});

    // Together with its salt, the server sends a whole frame and the first byte of the next one.
    server.SetFaults({.first = std::string("\xee\xcc\0\0\x03\0\0\0\0\0\0\0\x01\x03!\xee", 16)});
    greet = [](GameServer::Player& player) {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        player.SendBytes(player.Frame(1, 4, "split").substr(1));
    };
    Connect();
    ExpectEcho({"1.3 !", "1.4 split"});
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(ConnectionTest, GarbageBeforeAFrameIsLoggedOnce) {
    std::promise<void> isTold;
    greet = [&](GameServer::Player& player) {
        player.SendBytes(player.Frame(1, 1, "a"));
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        player.SendBytes("garbage alone");
        isTold.get_future().wait();
        player.SendBytes("and more");
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        player.SendBytes(player.Frame(1, 2, "b"));
    };
    Connect();
    EXPECT_TRUE(FramesUntil([&] { return !logged.empty(); }));
    isTold.set_value();
    ExpectEcho({"1.1 a", "1.2 b"});
    EXPECT_THAT(logged,
                ElementsAre(HasSubstr("NetPacket no header TAG_VALUE found skip [13] bytes last_sid=1 last_pid=1")));

    logged.clear();
    greet = [](GameServer::Player& player) { player.SendBytes("together with a frame" + player.Frame(1, 3, "c")); };
    Connect();
    ExpectEcho({"1.3 c"});
    EXPECT_THAT(logged, ElementsAre(HasSubstr("skip [21] bytes")));
}

TEST_F(ConnectionTest, FramesWithInvalidLengthsAreSkippedAndCounted) {
    greet = [](GameServer::Player& player) {
        std::string negative("\xee\xcc\0\0\xff\xff\xff\xff\0\0\0\0", 12), huge("\xee\xcc\0\0\0\0\0\x7f\0\0\0\0", 12);
        for (int i = 0; i < 30; ++i) player.SendBytes(negative + huge + player.Frame(1, 1, "good"));
    };
    Connect();
    ExpectEcho(std::vector<std::string>(30, "1.1 good"));
    EXPECT_THAT(logged, ElementsAre(HasSubstr("NetPacket of -1 bytes skipped"), HasSubstr("10 times so far")));
}

TEST_F(ConnectionTest, LargeFramesGrowTheBuffer) {
    std::string large(700000, 'x');
    greet = [&](GameServer::Player& player) { player.Send(1, 1, large); };
    Connect();
    ExpectEcho({"1.1 " + large});
    EXPECT_EQ(FrameReader::MAX_RECV_BUFF, 0x100000);
}

TEST_F(ConnectionTest, LastMessagesArriveBeforeTheDisconnectIsReported) {
    std::atomic<int> farewells = 2;
    greet = [&](GameServer::Player& player) {
        if (farewells-- <= 0) return;
        player.Send(1, 1, "closed for repairs");
        player.SendBytes(player.Frame(1, 2, "half").substr(0, 14));
        player.Break();
    };
    auto beSentAway = [&] {
        service.Connect("127.0.0.1", server.port());
        EXPECT_TRUE(
            WaitUntil([&] { return NetPoolManager::Instance().RecvPacketSize() == 1 && !service.isCommunicating(); }));
    };
    beSentAway();
    EXPECT_THAT(Events(), ElementsAre("connected", "communicating"));
    service.OnUpdate();
    EXPECT_THAT(received, ElementsAre("1.1 closed for repairs"));
    EXPECT_TRUE(FramesUntil([&] { return Events().size() == 3; }));
    EXPECT_EQ(Events().back(), "NS_RET_RECV_REMOTE_CLOSE SocketError closed");

    received.clear();
    beSentAway();
    service.Disconnect();
    service.OnUpdate();
    EXPECT_THAT(received, IsEmpty()) << "after disconnecting itself the client must get no further messages";
    EXPECT_EQ(Events().size(), 5u);

    Connect();
    EXPECT_EQ(service.connectionID(), 3u);
    Send("again");
    ExpectEcho({"5.2 1:again"});
}

// A failed send notices the lost connection first, while the server's last messages still wait to be read.
TEST_F(ConnectionTest, LastMessagesArriveEvenIfASendFailsFirst) {
    greet = [](GameServer::Player& player) {
        player.Send(1, 1, "closed for repairs");
        player.Break();
    };
    constexpr int rounds = 100;
    int heard = 0;
    NetWorkService::OnRecvPacketHandler = [&](auto&, uint8_t, uint8_t, NetPacket&, bool&) { ++heard; };
    for (int i = 0; i < rounds; ++i) {
        const size_t before = Events().size();
        service.Connect("127.0.0.1", server.port());
        EXPECT_TRUE(WaitUntil([&] { return Events().size() >= before + 2; }));
        EXPECT_TRUE(WaitUntil([&] { return Events().size() == before + 3; },
                              [&] {
                                  for (int frame = 0; frame < 20; ++frame) Send("here I am"), service.OnUpdate();
                              }));
    }
    EXPECT_EQ(heard, rounds);
    logged.clear();
}

TEST_F(ConnectionTest, FailedConnectionsReportTheirReason) {
    uint16_t closed = GameServer({}).port();
    service.Connect("127.0.0.1", closed);
    EXPECT_TRUE(FramesUntil([&] { return Events().size() == 1; }));
    service.Connect("not numeric", 1);
    EXPECT_THAT(Events(), ElementsAre("NS_RET_CONNECT_END_ERROR ConnectionRefused Connection refused",
                                      HasSubstr("NS_RET_CONNECT_BEGIN_ERROR SocketError \"not numeric\"")));
}

TEST_F(ConnectionTest, PacketsThatCannotBeSentAreDropped) {
    Send("before any connection");
    server.SetFaults({.silent = true});
    service.Connect("127.0.0.1", server.port());
    Send("before the handshake is over");
    server.SetFaults({});
    Connect();
    PacketHolder broken = service.CreatePacket(5, 2);
    broken->WriteString(std::string(40000, 'x'));
    service.SendPacket(std::move(broken));
    Send("good");
    ExpectEcho({"5.2 2:good"});
    EXPECT_THAT(logged, testing::Contains(HasSubstr("sys=5 func=2 is incomplete")));
}

TEST_F(ConnectionTest, PacketsAreSpreadOverFramesDespiteErrors) {
    Connect();
    int handled = 0;
    Time::SetRealTime(1);
    NetWorkService::OnRecvPacketHandler = [&](auto&, uint8_t, uint8_t, NetPacket&, bool&) {
        Time::SetRealTime(Time::realTime() + 0.01);
        if (++handled == 2) throw std::runtime_error("handler failed");
    };
    for (int i = 0; i < 8; ++i) {
        PacketHolder packet = service.CreatePacket(1, 1);
        // The first packet belongs to an earlier connection.
        packet->connectionID = i == 0 ? 99 : service.connectionID();
        service.AddRecvNetPacket(std::move(packet));
    }
    service.OnUpdate();
    EXPECT_EQ(handled, 4);
    EXPECT_TRUE(FramesUntil([&] { return handled == 7; }));
    Time::SetRealTime({});
    EXPECT_THAT(logged, ElementsAre(HasSubstr("handler failed")));
}

TEST_F(ConnectionTest, ReceivingPausesWhileTheQueueIsFull) {
    constexpr int count = 60, size = 700'000;
    greet = [](GameServer::Player& player) {
        for (int i = 0; i < count; ++i) player.Send(1, 1, std::string(size, 'x'));
    };
    int handled = 0;
    NetWorkService::OnRecvPacketHandler = [&](auto&, uint8_t, uint8_t, NetPacket&, bool&) { ++handled; };
    Connect();
    ASSERT_TRUE(WaitUntil([] { return NetPoolManager::Instance().IsRecvQueueFull(); }));
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    EXPECT_LE(NetPoolManager::Instance().RecvPacketSize(), NetPoolManager::recvQueueByteMax / size + 3);
    EXPECT_TRUE(FramesUntil([&] { return handled == count; }));
}

}  // namespace client
